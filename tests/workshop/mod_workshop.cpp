// The workshop: a short chapter of two rooms in which the whole house is tried out. The lamp over
// the harbour has gone out, and a boat is still at sea; find a wick and a light, and bring her
// home.
#include "game/levels/common/hud.h"
#include "game/levels/common/motion/anim.h"
#include "game/shared/chapters.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/profiles.h"
#include "game/shared/save.h"

namespace game {
namespace {

class Workshop : public ChapterModule {
 public:
  explicit Workshop(Game& game) : ChapterModule(game, "workshop") {}

  void Start(const std::optional<std::string>& parameter) override {
    game_.chapter = {
        .name = "workshop",
        .progress = "std",
        .room_names = {"rm_yard", "rm_attic", "ho_shelf", "mg_stones", "rm_lumber",
                       "ho_collectionho"},
        .progress_names = {"dlg_yard_bruno", "get_horn", "clk_bench", "get_scissors",
                           "use_scissors", "get_box", "win_stones", "opn_shelf", "win_shelf",
                           "win_lamp", "use_wick", "use_box", "use_horn", "dlg_yard_thanks"}};
    game_.chapters->SetCheaterKeyF(1, {"workshop", std::nullopt, std::nullopt});
    game_.chapters->SetCheaterKeyF(2, {"workshop", "win_stones", "rm_yard"});
    game_.chapters->SetCheaterKeyF(3, {"workshop", "win_lamp", "rm_attic"});
    game_.chapters->SetCheaterKeyF(4, {"workshop", "dlg_yard_thanks", "rm_yard"});
    // What no story uses: the lumber room, and the shelf with a task header, which must come first.
    game_.chapters->SetCheaterKeyF(5, {"workshop", "opn_shelf", "rm_lumber"});
    game_.chapters->SetCheaterKeyF(6, {"workshop", "opn_shelf", "rm_attic"});
    game_.chapters->SetCheaterKeyF(7, {"workshop", "clk_parlour_providence_1", "rm_parlour"});
    if (parameter == "6") game_.iface->WidgetAdd("int_taskheader", 12);
    game_.iface->WidgetsAdd();
    if (parameter == "7" || HasBeenInParlour()) AddParlour();
    game_.hud->tutorial.click = [this] { game_.iface->TutorialHide(); };
    game_.chapters->LevelLoad("rm_yard", parameter);
    game_.events->CallEventHandler("LevelLoaded");
    CallIfLoaded(game_, "int_simon", "LoadAnotherPrg");
    for (Object* object : game_.scene.All()) React(*object);
  }

 private:
  bool HasBeenInParlour() const {
    return game_.profiles->Load() && game_.save.Event("std", "use_elf_shelf");
  }

  /// An epilogue for the widgets that need steps of a story.
  void AddParlour() {
    Chapter& chapter = game_.chapter;
    chapter.room_names.insert(chapter.room_names.end(), {"rm_parlour", "mg_casket"});
    chapter.progress_names.insert(
        chapter.progress_names.end(),
        {"clk_parlour_providence_1", "use_elf_shelf", "get_casket", "use_elf_drawer",
         "get_casketkey", "use_casketkey", "clk_casketlid", "win_casket", "get_mouse"});
    game_.iface->WidgetAdd("int_button_diary", 0);
    game_.iface->WidgetAdd("int_diary", 16);
    game_.iface->WidgetAdd("int_button_providence", 12);
    game_.iface->WidgetAdd("int_panelsgm", 12);
    game_.iface->WidgetAdd("int_simon", 14);
    game_.iface->WidgetAdd("int_cube", -999);
  }

  /// What can be clicked says so.
  void React(Object& object) {
    if (!object.on_press || object.on_enter) return;
    const bool grows = object.kind() == engine::Kind::kSprite;
    object.on_enter = [this, grows](const engine::Pointer& pointer) {
      game_.engine.ChooseCursor(CURSOR_HAND);
      if (grows) game_.anim->Scale(pointer.sender->name(), 1.08);
    };
    object.on_leave = [this, grows](const engine::Pointer& pointer) {
      game_.engine.ChooseCursor(CURSOR_DEFAULT);
      if (grows) game_.anim->Scale(pointer.sender->name(), 1);
    };
  }
};

const Registration kModule("assets/levels/workshop/mod_workshop", Make<Workshop>);

}  // namespace
}  // namespace game
