// The phone menu whose example button names the events that no hint leads to.
#include "game/levels/common/hint/hints.h"
#include "game/levels/common/port/port.h"
#include "game/shared/cheater/phone/menu.h"

namespace game::cheater::phone {
namespace {

class OlderMenu : public Menu {
 public:
  explicit OlderMenu(Game& game) : Menu(game, "assets/levels/common/") {
    RegisterOperations(*this, {{"CheIOS_example", [this] { game_.port->AndroidBackPressed(); }}});
  }

 private:
  void example_function() override {
    Menu::example_function();
    checkProgresshint();
  }

  void checkProgresshint() const {
    for (const std::string& event : game_.chapter.progress_names) {
      if (!game_.hints->Find(event)) game_.LogTrace({"prg:" + event + " hint NOT FOUND"});
    }
  }
};

const Registration kOlder(kOlderMenu, Make<OlderMenu>);

}  // namespace
}  // namespace game::cheater::phone
