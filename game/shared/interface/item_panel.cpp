/*
 * Runs the row of pictures for a search scene. Show fills it, DeleteObject takes found things out,
 * and TryCompleteHo reports an empty row with the same message that the developer key sends.
 * ShowHoHint compares the full list in items_ with what is left in the row and passes one random
 * item with enabled hint objects to the interface.
 */
#include "game/shared/interface/item_panel.h"

#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"

namespace game {

void ItemPanel::Init(double depth) {
  SlotBar::Init(depth);
  On("Event_Developer_Key", [this](const Value& record) {  // the space bar ends a scene
    if (engine::AsNumber(engine::Field(record, "key")) != ' ') return;
    game_.engine.messages.Send("Event_DialogHo_Show");
  });
  game_.iface->item_panel = this;
}

void ItemPanel::Show(const std::string& scene_name, std::vector<SceneItem> items) {
  Clear(home_);  // an earlier scene may still be on its way out
  // Set after Clear, which still needs the home of the earlier scene.
  home_ = "obj_" + scene_name + "_items";
  items_ = std::move(items);
  for (const SceneItem& item : items_) Append(item.name);
  Layout();
  Widget::Show();
}

void ItemPanel::Hide() {
  if (IsOpen()) Widget::Hide();
}

void ItemPanel::TryCompleteHo() {
  if (IsOpen() && Items().empty()) game_.engine.messages.Send("Event_DialogHo_Show");
}

void ItemPanel::ShowHoHint() {
  if (!IsOpen()) return;
  struct Step {
    std::string item;
    std::vector<std::string> objects;
  };
  std::vector<Step> steps;
  for (const SceneItem& item : items_) {
    // items_ isn't shortened when a thing is found, so what has left the row is passed over here.
    if (!Has(item.name)) continue;
    Step step{item.name, item.hint};
    std::erase_if(step.objects, [this](const std::string& o) { return !Enabled(scene[o]); });
    if (!step.objects.empty()) steps.push_back(std::move(step));
  }
  if (steps.empty()) {
    game_.engine.messages.Send("Event_HoHint_NoObjects");
    return;
  }
  // steps isn't empty here; three steps give indices 0 to 2.
  const int last = static_cast<int>(steps.size()) - 1;
  const Step& step = steps[static_cast<size_t>(game_.engine.random.Whole(0, last))];
  // The picture only sparkles when the thing itself can be clicked.
  const std::string thing = ShortName(step.item);
  const bool there =
      Enabled(scene.Optional("obj_" + thing)) || Enabled(scene.Optional("spr_" + thing));
  game_.iface->ShowHoHint(step.objects, there ? step.item : "");
}

}  // namespace game
