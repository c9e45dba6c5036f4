/*
 * Takes a widget through its four states. Show and Hide set the state, switch the input off and
 * start an animation; its end leads to Finish, which settles the state and calls ShowEnd or
 * HideEnd. The root is active only while the widget isn't hidden and its level isn't paused.
 */
#include "game/shared/interface/widget.h"

#include <algorithm>

namespace game {
namespace {

/// Some phones have a strip below the field. These are squeezed to stay above it, dialogs cover it.
constexpr std::string_view kAboveStrip[] = {
    "int_button_diary",       "int_button_guide", "int_button_hint",
    "int_button_info",        "int_button_map",   "int_button_menu",
    "int_button_providence",  "int_button_reset", "int_button_skip",
    "int_inventory",          "int_itempanel",    "int_taskpanel",
    "int_panel_notification", "int_panelhopair",  "int_panelsgm",
    "int_taskheader",         "int_cube",         "int_simon"};

bool IsSqueezed(const engine::Machine& machine, const std::string& widget) {
  return machine.platform == "ios" && machine.model == "iPhone X" &&
         std::find(std::begin(kAboveStrip), std::end(kAboveStrip), widget) != std::end(kAboveStrip);
}

}  // namespace

Widget::Widget(Game& game, const std::string& name)
    : Module(game.engine.modules, name), game_(game), scene(game.scene) {}

void Widget::Init(double depth) {
  Object& object = root();
  state_ = object.active ? State::kShown : State::kHidden;
  object.AttachTo(scene.Optional(holder_));  // a chapter may lack the widget that it hangs in
  object.pos_z = depth;
  if (IsSqueezed(game_.engine.machine, module_name())) {
    object.croprect_w = 1024;
    object.croprect_h = 768;
    object.croprect_on = true;
    object.scale_y = 0.96;
  }
  Place();
  On("Command_Interface_UpdateTextures", [this](const Value&) { Place(); });
}

// With a scene 1366 wide, Beyond() is 171: a skin at POSITION 900 and DIRECTION 1 goes to 1071.
// With DIRECTION 0 its x is left alone.
void Widget::Place() {
  if (DIRECTION != 0) skin().pos_x = POSITION + DIRECTION * Beyond();
  WideScreenUpdate();
}

void Widget::Wake() { root().active = state_ != State::kHidden && !paused_; }

// The state is set before SetInput, since overrides read it there. An animation that ends at once
// leaves the widget shown on return.
void Widget::Show() {
  state_ = State::kShowing;
  root().visible = true;
  Wake();
  SetInput(false);
  ShowAnim(EndOfStep());
}

void Widget::Hide() {
  state_ = State::kHiding;
  SetInput(false);
  HideAnim(EndOfStep());
}

// If Show takes step 1 and Hide step 2 before it ends, the end of 1 no longer matches and is
// dropped. Otherwise it would finish the hide too early, as Finish goes by the state alone.
Callback Widget::EndOfStep() {
  return [this, step = ++step_] {
    if (step == step_) Finish();
  };
}

// Does nothing when no show or hide is under way, so an animation's end that comes after a call
// from outside is harmless.
void Widget::Finish() {
  if (state_ == State::kShowing) {
    state_ = State::kShown;
    SetInput(true);
    ShowEnd();
  } else if (state_ == State::kHiding) {
    state_ = State::kHidden;
    root().visible = false;
    Wake();
    HideEnd();
  }
}

Object& Widget::Part(const std::string& kind, const std::string& part) const {
  return scene.Optional(kind + "_" + module_name() + "_" + part);
}

engine::Module& Widget::facade() const { return *game_.engine.modules.Find("interface"); }

void Widget::On(std::string_view message, std::function<void(const Value& record)> receiver) {
  subscriptions_.push_back(game_.engine.messages.Subscribe(message, std::move(receiver)));
}

// The state still changes during a pause: a widget shown then becomes active when the level goes
// on.
void Widget::PauseWithLevel() {
  On("Command_Level_Pause", [this](const Value& record) {
    paused_ = engine::IsSet(engine::Field(record, "pause"));
    Wake();
  });
}

}  // namespace game
