#include "game/levels/common/anim.h"
#include "game/levels/common/flags.h"
#include "game/levels/common/hud.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "tests/workshop/workshop.h"

namespace workshop {
namespace {

const game::Registration kModule("assets/levels/workshop/mod_workshop", game::Make<Workshop>);

/// Where an item belongs.
struct Use {
  const char *item, *target, *room, *event;
};
constexpr Use kUses[] = {
    {"inv_scissors", "gfx_shed_scissors_zone", "rm_yard", "use_scissors_shed"},
    {"inv_wick", "gfx_lamp_wick_zone", "rm_attic", "use_wick_lamp"},
    {"inv_box", "gfx_lamp_wick_zone", "rm_attic", "use_box_lamp"},
};

}  // namespace

Workshop::Workshop(game::Game& game) : ChapterModule(game, "workshop") {
  RegisterOperations(*this, {{"Next", &Workshop::Next}, {"Drop", &Workshop::Drop}});
}

void Workshop::Start(const std::optional<std::string>& parameter) {
  game_.scene["grp_workshop_words"].AttachTo(game_.scene.interface_hub());
  Next();

  game_.chapter = {
      .name = "workshop",
      .progress = "std",
      .room_names = {"rm_yard", "rm_attic", "ho_shelf", "mg_stones"},
      .progress_names = {"dlg_yard_bruno", "get_horn", "clk_bench", "get_scissors",
                         "use_scissors_shed", "clk_note", "win_stones", "opn_shelf", "win_shelf",
                         "win_lamp", "use_wick_lamp", "use_box_lamp", "use_horn_boat",
                         "dlg_yard_thanks"}};
  game_.chapters->SetCheaterKeyF(1, {"workshop", std::nullopt, std::nullopt});
  game_.chapters->SetCheaterKeyF(2, {"workshop", "win_stones", "rm_yard"});
  game_.chapters->SetCheaterKeyF(3, {"workshop", "win_lamp", "rm_attic"});
  game_.chapters->SetCheaterKeyF(4, {"workshop", "dlg_yard_thanks", "rm_yard"});
  game_.iface->WidgetsAdd();
  game_.hud->tutorial.click = [this] { game_.iface->TutorialHide(); };
  game_.chapters->LevelLoad("rm_yard", parameter);
  for (Object* object : game_.scene.All()) React(*object);
}

/// What can be clicked says so.
void Workshop::React(Object& object) {
  if (!object.on_press || object.on_enter) return;
  const bool grows = object.kind() == engine::Kind::kSprite;
  object.on_enter = [this, grows](const engine::Pointer& pointer) {
    game_.engine.ChooseCursor(game::CURSOR_HAND);
    if (grows) game_.anim->Scale(pointer.sender->name(), 1.08);
  };
  object.on_leave = [this, grows](const engine::Pointer& pointer) {
    game_.engine.ChooseCursor(game::CURSOR_DEFAULT);
    if (grows) game_.anim->Scale(pointer.sender->name(), 1);
  };
}

void Workshop::Say(std::deque<std::string> texts, Callback end) {
  texts_ = std::move(texts);
  said_ = std::move(end);
  Next();
}

void Workshop::Next() {
  Object& words = game_.scene["grp_workshop_words"];
  words.visible = words.active = !texts_.empty();
  if (!texts_.empty()) {
    game_.scene["txt_workshop_words"].text = texts_.front();
    texts_.pop_front();
  } else if (const Callback end = std::exchange(said_, {})) {
    end();
  }
}

void Workshop::Drop(const std::string& item) {
  for (const Use& use : kUses) {
    if (use.item == item && game_.navigation->ApplyObj(item, use.target, true)) {
      return game_.Place(use.room)->Do(use.event, item);
    }
  }
}

// --- places

void Place::PreOpen() {
  const bool room = module_name().starts_with("rm_");
  game_.iface->InventorySetInput(room);
  game_.iface->InventorySetVisible(room, true);
}

void Place::After(const std::string& event, Callback change) {
  game_.events->AddSubscriber(event, std::move(change), module_name());
}

void Place::AtOnce(const std::string& event, Callback change) {
  game_.events->AddSubscriber(event, std::move(change));
}

void Place::Finish(const std::string& event) {
  game_.flags->SetEventDone(event);
  game_.events->CallEventHandler(event);
}

bool Place::Done(const std::string& event) const { return game_.flags->Done(event); }

void Place::Give(const std::string& item, const std::string& from) {
  game_.iface->InventoryItemAdd(item, from);
}

void Place::TakeAway(const std::string& item) { game_.iface->InventoryItemRemove(item); }

void Place::Say(std::deque<std::string> texts, Callback end) {
  dynamic_cast<Workshop&>(*game_.engine.modules.Find("workshop"))
      .Say(std::move(texts), std::move(end));
}

}  // namespace workshop
