#include "game/shared/interface/iface.h"

#include <algorithm>

#include "game/shared/save.h"

namespace game {

// There are no widgets yet. What the story relies on works: held items, charges, input blockers and
// the way out of a zone. Texts go to the log.
struct Iface::Widgets {
  std::vector<std::string> items;
  std::string picked;  // the scene object of the last item
  bool autohide = false;
  double hint = 0, skip = 0;  // shares of a full recharge
};

namespace {

constexpr const char* kFrame = "int_frame_subroom";
constexpr const char* kFrameButton = "obj_int_frame_subroom_button";

/// A layer that catches every click while its input is on; made on first use.
Object& Blocker(Scene& scene, const std::string& layer) {
  const bool own_name = !layer.empty() && layer != "room" && layer != "task";
  const std::string name =
      "obj_int_lock" + (layer.empty() ? "" : (own_name ? "_custom_" : "_") + layer);
  if (!scene.Exists(name)) {
    Object& blocker = scene.Create(name, engine::Kind::kGroup);
    blocker.SetInputRect({-171, 0, 1366, 768});
    blocker.input = false;
    blocker.pos_z = 1490;
    blocker.AttachTo(scene.interface_hub());
  }
  return scene[name];
}

void Show(Game& game, const char* widget, const std::string& text_key) {
  game.LogTrace({std::string(widget) + ": " + game.engine.strings.Find(text_key)});
}

}  // namespace

Iface::Iface(Game& game) : game_(game), widgets_(std::make_unique<Widgets>()) {
  inventory_item_add = [this](const std::string& item, const std::string& from, Callback end) {
    if (!from.empty() && from == widgets_->picked) {
      game_.LogTrace({"WARNING: " + from + " was picked up already"});
      return;
    }
    widgets_->picked = from;
    game_.scene[from].Delete();
    if (!InventoryHas(item)) widgets_->items.push_back(item);
    if (end) game_.engine.timeline.Soon(std::move(end));
  };
  for (const char* layer : {"", "room", "task"}) Blocker(game.scene, layer);
}

Iface::~Iface() = default;

void Iface::InventoryItemRemove(const std::string& item) { std::erase(widgets_->items, item); }

bool Iface::InventoryHas(const std::string& item) const {
  const auto& items = widgets_->items;
  return std::find(items.begin(), items.end(), item) != items.end();
}

std::vector<std::string> Iface::InventoryItems() const { return widgets_->items; }

void Iface::InventoryShowObject(const std::string&) {}
void Iface::InventoryOpen() {}
void Iface::InventoryClose() {}

void Iface::InventoryAutoHideSet(bool on, bool) { widgets_->autohide = on; }
bool Iface::InventoryAutoHideGet() const { return widgets_->autohide; }
void Iface::InventoryAutoHideLoad() { InventoryAutoHideSet(game_.save.inventory_autohide, true); }
void Iface::InventoryAutoHideSave() { game_.save.inventory_autohide = InventoryAutoHideGet(); }

void Iface::InventorySetInput(bool) {}
void Iface::InventorySetVisible(bool, bool) {}

std::string Iface::GetCurrentComplexInv() const { return ""; }
void Iface::ComplexInvShow(const std::string&) {}
void Iface::ComplexInvHide() {}

void Iface::ButtonHintShow() {}
void Iface::ButtonHintHide() {}
void Iface::ButtonHintReload(double fraction) { widgets_->hint = fraction; }
void Iface::ButtonHintSpend() {}
double Iface::ButtonHintGetTime() const { return widgets_->hint; }
void Iface::ButtonSkipShow() {}
void Iface::ButtonSkipHide() {}
void Iface::ButtonSkipReload(double fraction, double multiplier) {
  widgets_->skip = fraction * multiplier;
}
double Iface::ButtonSkipGetTime() const { return widgets_->skip; }
void Iface::ButtonInfoShow(const std::string&) {}
void Iface::ButtonInfoHide() {}
void Iface::ButtonInfoUpdate() {}
std::string Iface::ButtonInfoFor() const { return ""; }
void Iface::ButtonResetShow() {}
void Iface::ButtonResetHide() {}
void Iface::MapShow() {}
void Iface::UpdateGameMode(int, int) {}

void Iface::BBTShow(const std::string& text_key, const Value&) {
  Show(game_, "narration", text_key);
}
void Iface::BBTHide() {}
void Iface::HideLipSink(const std::string&) {}
void Iface::DialogShow(const std::string& text_key, Point) { Show(game_, "dialog", text_key); }
void Iface::DialogHoShow(const std::string& scene) { Show(game_, "scene complete", scene); }
void Iface::DialogHintShow(const std::string& room) { Show(game_, "hint leads to", room); }
void Iface::PopupShow(const std::string& text_key) { Show(game_, "popup", text_key); }
void Iface::PopupHide() {}
void Iface::TutorialHide(bool) {}
void Iface::StrategyGuideShow(std::optional<int>) {}
void Iface::OptionsShow() {}

void Iface::ConstructFrameSubroom(double width, double height, bool) {
  Scene& scene = game_.scene;
  if (!scene.Exists(kFrame)) {
    Object& frame = scene.Create(kFrame, engine::Kind::kGroup);
    frame.AttachTo(scene.interface_hub());
    Object& button = scene.Create(kFrameButton, engine::Kind::kSprite);
    button.width = button.height = 48;
    button.on_press = [this](const engine::Pointer&) { FrameButtonCloseClick(); };
    button.AttachTo(frame);
  }
  scene[kFrameButton].pos_x = width / 2;
  scene[kFrameButton].pos_y = -height / 2;
}

void Iface::ShowFrameSubroom(const WidgetKeys& keys) {
  Object& frame = game_.scene[kFrame];
  frame.visible = frame.active = true;
  frame.input = false;
  frame.Animate("pos_xy", keys.position);
  frame.Animate("scale_xy", keys.scale);
  frame.Animate("alp", keys.alpha, [&frame] { frame.input = true; });
}

void Iface::HideFrameSubroom(const WidgetKeys& keys) {
  Object& frame = game_.scene[kFrame];
  frame.input = false;
  frame.Animate("pos_xy", keys.position);
  frame.Animate("scale_xy", keys.scale);
  frame.Animate("alp", keys.alpha, [&frame] { frame.visible = frame.active = false; });
}

void Iface::FrameButtonCloseClick() { game_.engine.messages.Send("Event_FrameSubroom_Click"); }

void Iface::TaskPanelHide() {}
void Iface::TaskPanelHoHintShow() {}
void Iface::TaskPanelTaskComplete(const std::string&, const std::string&, const std::string&,
                                  bool) {}
void Iface::TaskPanelTaskUnmark(const std::string&, const std::string&) {}
void Iface::ItemPanelHide() {}
void Iface::ItemPanelHoHintShow() {}
void Iface::ItemPanelItemRemove(const std::string&) {}

void Iface::LockShow(const std::string& layer) { Blocker(game_.scene, layer).input = true; }
void Iface::LockHide(const std::string& layer) { Blocker(game_.scene, layer).input = false; }

void Iface::TaskUpdate(const std::string&) {}
void Iface::CheckInvPlus() {}
void Iface::AchievementsTimersSave() {}
void Iface::Destroy() {}

}  // namespace game
