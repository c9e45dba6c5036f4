// A scroll on the rail of the inventory: there while there is something to do.

#include "game/shared/interface/level_task.h"

namespace game {

static const Registration kModule("assets/interface/int_button_task/int_button_task",
                                  Make<TaskButton>);

}  // namespace game
