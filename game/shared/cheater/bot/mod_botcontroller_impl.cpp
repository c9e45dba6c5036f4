// The events of the main story that no hint record can lead the bot through: puzzles that have to
// be solved, and calls through an item that can't be dragged.

#include "game/shared/cheater/bot/bot.h"
#include "game/shared/operations.h"

namespace game::bot {
namespace {

class OwnActions : public engine::Module {
 public:
  explicit OwnActions(Game& game) : Module(game.engine.modules, "botcontroller_impl"), game_(game) {
    RegisterOperations(*this, {{"Init", &OwnActions::Init}});
  }

 private:
  void Init() {
    Bot& bot = dynamic_cast<Bot&>(*game_.engine.modules.Find("botcontroller"));
    const auto call = [&](const std::string& module, const std::string& event,
                          const engine::Arguments& arguments = {}) {
      bot.AddActionHandler(event, [=, this] {
        game_.engine.log.Write("AddActionHandler " + event + "!");
        CallIfLoaded(game_, module, event, arguments);
        return true;
      });
    };
    cipher_steps_ = 0;
    call("level_inv", "use_eyepiece");
    bot.AddActionHandler(kCipher, [this, &bot] { return Cipher(bot); });
    call("rm_class", "clk_combination");
    call("rm_teacheroffice", "clk_schoolcup");
    call("rm_teacheroffice", "clk_towerdoor");
    call("rm_rocks", "dlg_rocks_professor4");
    call("rm_nearcastle", "dlg_nearcastle_professor5");
    call("rm_castlecorridor", "clk_niche", {true});  // whatever its runes show
  }

  /// Five presses, and if the casket is still shut then, it is opened.
  bool Cipher(Bot& bot) {
    constexpr Point kButtons[] = {{500, 310}, {570, 340}, {430, 280}, {460, 290}, {530, 320}};
    const size_t step = cipher_steps_++;
    game_.engine.log.Write("AddActionHandler " + std::string(kCipher) + "! (" +
                           std::to_string(cipher_steps_) + ")");
    if (step < std::size(kButtons)) {
      bot.BotMouseClick(kButtons[step]);
    } else {
      CallIfLoaded(game_, "rm_zavezegretaroom", kCipher);
    }
    return true;
  }

  static constexpr const char* kCipher = "win_zavezecascetcipher";

  Game& game_;
  size_t cipher_steps_ = 0;
};

const Registration kOwnActions("assets/shared/cheater/mod_botcontroller_impl", Make<OwnActions>);

}  // namespace
}  // namespace game::bot
