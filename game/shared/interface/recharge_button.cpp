#include "game/shared/interface/recharge_button.h"

#include <cmath>

#include "game/levels/common/port.h"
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
};

const RechargeButton::Kind RechargeButton::kHint{
    "int_button_hint", "Event_ButtonHint_Click", "hint_state",       'H', "hint_casual", "hint_adv",
    &CustomMode::hint, &CustomMode::hint_value,  &Iface::button_hint};
const RechargeButton::Kind RechargeButton::kSkip{
    "int_button_skip", "Event_ButtonSkip_Click", "skip_ready",       'S', "skip_casual", "skip_adv",
    &CustomMode::skip, &CustomMode::skip_value,  &Iface::button_skip};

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
  game_.iface.get()->*kind_.place = this;
  ChangeToStatic();
}

Object& RechargeButton::timer() const { return Part("tmr", "reload"); }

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
  const double remain = std::floor(fraction * full + kRounding);
  charging_ = full > 0 && remain > 0;
  if (!charging_) {
    timer().StopTimer();
    return ChangeToStatic();
  }
  const bool from_begin = remain == full;
  full_ = from_begin ? std::max(full - RELOAD_BEGIN_ANIM_TIME, 0.03) : full;
  timer().StartTimer(remain, [this] {
    charging_ = false;
    ChangeToStatic();
  });
  ChangeToReload(from_begin, full_, remain);
}

double RechargeButton::GetTime() const { return charging_ ? timer().Remaining() / full_ : 0; }

void RechargeButton::UpdateGameMode(int mode, int realmode) {
  SetHardcore(mode == kHardcore ||
              (realmode == kCustom && !(game_.save.gamemode_custom.*kind_.allowed)));
  if (mode != kHardcore && charging_) Reload(GetTime());
}

void RechargeButton::MouseDown() {
  if (&kind_ == &kHint) {
    if (game_.port->inDevices()) game_.engine.services->Analytics(19, "");
    game_.port->Scale(game_.rooms->GetCurrent());  // out of a pinch zoom: the hint may lie anywhere
  } else {
    game_.port->skip_mg = true;
  }
  game_.engine.messages.Send(kind_.message, {{kind_.state, !charging_}});
}

}  // namespace game
