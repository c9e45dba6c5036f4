// Which text is set in which of the game's fonts.
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/object_walk.h"
#include "game/shared/cheater/tools/tool.h"

namespace game::cheater {
namespace {

constexpr std::string_view kGameFonts = "assets/fonts/";

// The first ChangeFontForScreenObjs saves the level's texts and writes font names over them; the
// next puts them back. Whether swapped_ holds a value tells which turn it is.
class FontTools : public ConsoleTool {
 public:
  FontTools(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console,
                       {{"ChangeFontForScreenObjs", [this] { swapped_ ? Restore() : Swap(); }},
                        {"ShowAllObjectsWithFonts", [this] { ShowAllObjectsWithFonts(); }}});
  }

 private:
  // Objects are kept by name and looked up again in Restore.
  struct Shown {
    std::string object, text;
    bool raw;
  };

  void ForEachText(const Object& root, const std::function<void(Object&)>& visit) {
    WalkObjects(game_, root.name(), [&](Object& object) {
      const bool text =
          object.kind() == engine::Kind::kText || object.kind() == engine::Kind::kEdit;
      // The prefix test also lets Swap cut the prefix off without a check of its own.
      if (text && object.font.starts_with(kGameFonts)) visit(object);
    });
  }

  void Swap() {
    game_.LogTrace({">>>> ChangeFontForScreenObjs"});
    // Set before the walk, so a level without such texts counts as swapped too, and the next call
    // restores.
    swapped_.emplace();
    ForEachText(scene.level(), [this](Object& text) {
      // Saved before the next two lines overwrite it.
      swapped_->push_back({text.name(), text.text, text.disprawtext});
      text.disprawtext = true;
      // A font "assets/fonts/main.ttf" shows as "[MAIN.TTF]".
      text.text = "[" + engine::UpperCase(text.font.substr(kGameFonts.size())) + "]";
    });
    game_.LogTrace({"<<<< ChangeFontForScreenObjs"});
  }

  void Restore() {
    game_.LogTrace({">>>> ChangeFontForScreenObjs >>>> RETURN FONTS AND VALUES"});
    for (const Shown& before : *swapped_) {
      Object& text = scene[before.object];
      text.text = before.text;
      text.disprawtext = before.raw;
    }
    // Without a value here the next call swaps again and saves the texts afresh.
    swapped_.reset();
  }

  void ShowAllObjectsWithFonts() {
    game_.LogTrace({">>>> ShowAllObjectsWithFonts"});
    for (const Object* root : {&scene.application(), &scene.storage()}) {
      ForEachText(*root, [this](Object& text) {
        game_.LogTrace({"\t\t" + text.name() + "\t\t" + text.font});
      });
    }
    game_.LogTrace({"<<<< ShowAllObjectsWithFonts"});
  }

  std::optional<std::vector<Shown>> swapped_;  // while the fonts' names stand in for the texts
};

}  // namespace

ToolPtr MakeFontTools(Game& game, Cheater& console) {
  return std::make_unique<FontTools>(game, console);
}

}  // namespace game::cheater
