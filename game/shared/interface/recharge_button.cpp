/*
 * One button class serves both the hint and the skip button; a Kind holds what differs between
 * them. Reload starts the charge from a share of FullTime, and the timer turns the button back to
 * ready. GetTime gives the share that is left, which UpdateGameMode uses to carry a running charge
 * over to another mode. A click sends its message whether or not the button is ready, and it
 * doesn't start a new charge.
 */
#include "game/shared/interface/recharge_button.h"

#include <cmath>

#include "game/levels/common/port/port.h"
#include "game/shared/interface/iface.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"

namespace game {

struct RechargeButton::Kind {
  const char *name, *message, *state;
  int key;                        // makes the button ready
  const char *casual, *advanced;  // seconds in the configuration
  bool CustomMode::*allowed;      // in a mode of the player's own
  double CustomMode::*seconds;
  RechargeButton* Iface::*place;
  void (*press)(Game& game);  // before the message
};

const RechargeButton::Kind RechargeButton::kHint{
    .name = "int_button_hint",
    .message = "Event_ButtonHint_Click",
    .state = "hint_state",
    .key = 'H',
    .casual = "hint_casual",
    .advanced = "hint_adv",
    .allowed = &CustomMode::hint,
    .seconds = &CustomMode::hint_value,
    .place = &Iface::button_hint,
    .press = [](Game& game) {
      if (game.port->inDevices()) game.engine.services->Analytics(19, "");
      game.port->Scale(game.rooms->GetCurrent());  // out of a pinch zoom: the hint may lie anywhere
    }};
const RechargeButton::Kind RechargeButton::kSkip{
    .name = "int_button_skip",
    .message = "Event_ButtonSkip_Click",
    .state = "skip_ready",
    .key = 'S',
    .casual = "skip_casual",
    .advanced = "skip_adv",
    .allowed = &CustomMode::skip,
    .seconds = &CustomMode::skip_value,
    .place = &Iface::button_skip,
    .press = [](Game& game) { game.port->skip_mg = true; }};

RechargeButton::RechargeButton(Game& game, const Kind& kind)
    : Widget(game, kind.name), kind_(kind) {
  RegisterOperations(*this, {{"MouseDown", &RechargeButton::MouseDown},
                             {"Reload", &RechargeButton::Reload},
                             {"GetTime", &RechargeButton::GetTime}});
}

void RechargeButton::Init(double depth) {
  Widget::Init(depth);
  PauseWithLevel();
  On("Event_Developer_Key", [this](const Value& record) {
    if (engine::AsNumber(engine::Field(record, "key")) == kind_.key) Reload(0);
  });
  // The member pointer in the Kind picks the field of Iface in which this button registers itself.
  game_.iface.get()->*kind_.place = this;
  ChangeToStatic();
}

Object& RechargeButton::timer() const { return Part("tmr", "reload"); }

// A configured 60 means 30 seconds in casual mode and 60 in the others. A custom mode that allows
// the button uses its own seconds unchanged.
double RechargeButton::FullTime() const {
  const SaveTable& save = game_.save;
  const CustomMode& custom = save.gamemode_custom;
  if (save.gamemode == kCustom && custom.*kind_.allowed) return custom.*kind_.seconds;
  const bool casual = save.gamemode == kCasual;
  const double seconds = game_.engine.config.Number(casual ? kind_.casual : kind_.advanced, 60);
  return casual ? seconds / 2 : seconds;
}

void RechargeButton::Reload(double fraction) {
  constexpr double kRounding = 1e-6;  // a saved share of 40 s is 40 s again
  const double full = FullTime();
  // Whole seconds: a share of 0.3 of 40 gives 12, while 0.01 gives 0 and makes the button ready at
  // once.
  const double remain = std::floor(fraction * full + kRounding);
  charging_ = full > 0 && remain > 0;
  if (!charging_) {
    timer().StopTimer();
    return ChangeToStatic();
  }
  const bool from_begin = remain == full;
  // With a full time of 40 and an opening animation of 1, full_ is 39, so GetTime falls to 1 just
  // as the animation's time is over. The lower bound keeps the divisor above zero.
  full_ = from_begin ? std::max(full - RELOAD_BEGIN_ANIM_TIME, 0.03) : full;
  timer().StartTimer(remain, [this] {
    charging_ = false;
    ChangeToStatic();
  });
  ChangeToReload(from_begin);
}

double RechargeButton::GetTime() const { return charging_ ? timer().Remaining() / full_ : 0; }

void RechargeButton::UpdateGameMode(int mode, int realmode) {
  SetHardcore(mode == kHardcore ||
              (realmode == kCustom && !(game_.save.gamemode_custom.*kind_.allowed)));
  // The share is kept, not the seconds: 0.5 of 60 becomes 15 when the new full time is 30.
  // FullTime reads the save, which must hold the new mode by now.
  if (mode != kHardcore && charging_) Reload(GetTime());
}

void RechargeButton::MouseDown() {
  kind_.press(game_);
  // The flag is true when the button was ready, so a click during the charge can be told apart.
  game_.engine.messages.Send(kind_.message, {{kind_.state, !charging_}});
}

}  // namespace game
