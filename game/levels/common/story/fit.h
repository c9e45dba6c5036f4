#pragma once

#include <string>
#include <utility>

#include "game/levels/common/story/story.h"

namespace game {

/// What most items do: a prop plays and stays as it is then; without the item something only stirs.
/// The sounds are "aud_use_ITEM_ROOM" and "aud_xx_ITEM_ROOM".
inline Use FitIn(const std::string& room, const std::string& item, const std::string& prop,
                 const std::string& function, Need need, Effects end, Effects logic) {
  const std::string sound = item + "_" + room;
  end.insert(end.begin(), LastFrame(prop, function));
  need.sound = "aud_xx_" + sound;
  return {.event = "use_" + item,
          .action = {Play(prop, function, "aud_use_" + sound)},
          .end = std::move(end),
          .logic = std::move(logic),
          .need = std::move(need)};
}

}  // namespace game
