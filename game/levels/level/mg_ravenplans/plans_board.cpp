/*
 * Shows the pile of three sheets and leads from a move to the next sheet. Begin takes the lock for
 * a move, and Check ends it: an unsolved sheet is saved and unlocked, a solved one goes on to
 * Emerge, which shows its plan and waits for a click. The click raises the level in the rules,
 * saves, and has Build set up whatever lies on top now. Build works from the level alone, so it
 * serves a loaded game as well.
 */
#include "game/levels/level/mg_ravenplans/plans_board.h"

#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"

namespace game::ravenplans {
namespace {

constexpr const char* kResetButton = "int_button_reset";

std::string Paper(int level) { return "anm_ravenplans_level" + std::to_string(level); }
std::string Turning(int level) { return "sheet" + std::to_string(level); }

}  // namespace

Object& PlansBoard::Sheet(int level, const std::string& part) const {
  return scene_["obj_ravenplans_level" + std::to_string(level) + part];
}

std::optional<std::string> PlansBoard::GetInfoId() const {
  // A won game has level 4, which is held at 3 here, the last sheet's text.
  return "ifo_ravenplans_" + std::to_string(std::min(rules_.level(), Plans::kSheets));
}

void PlansBoard::LayOut() {
  Build();
  if (rules_.IsWon() && CanBePlayed()) won();  // the game was closed just before its win
}

void PlansBoard::Build() {
  const int level = rules_.level();
  for (int turned = 1; turned < level; ++turned) PutAway(turned);
  if (rules_.IsWon()) {
    // The third sheet has to stay, since PutPaintsAway still reaches for one of its objects.
    Sheet(1).Delete();
    Sheet(2).Delete();
    return PutPaintsAway();
  }
  Sheet(level).input = true;
  Sheet(level).pos_z = 30;
  Sheet(level, "_objs").alp = 1;
  if (level == 1) SetUpPieces();
  if (level == 2) SetUpFigures();
  if (level == 3) SetUpPainting();
}

void PlansBoard::PutAway(int level) {
  Sheet(level).alp = Sheet(level).pos_z = 0;
  Sheet(level).input = false;
  scene_[Paper(level)].Show(Turning(level), 999);
}

void PlansBoard::Show(Callback end) {
  if (rules_.level() == 1) ShowPieces(end);
  if (rules_.level() == 2) ShowFigures(end);
  if (rules_.level() == 3) ShowPainting(end);
}

// --- from a move to the next sheet

bool PlansBoard::Begin() { return CanBePlayed() && game_.locks->Lock(true); }

void PlansBoard::Check() {
  // A solved sheet is neither saved nor unlocked here. Plans::Load refuses such a state, and
  // Emerge releases the lock once the click is ready.
  if (rules_.IsSheetSolved()) return Emerge();
  Keep();
  game_.locks->Lock(false);
}

void PlansBoard::Emerge() {
  const int level = rules_.level();
  Sheet(level, "_objs").pos_z = 0;
  Sheet(level, "_objs").input = false;
  if (level == 3) PutPaintsAway();
  const Action emergence{Meanwhile({Wait(0.6), Fade(Sheet(level, "_words").name(), 1, 0.8)}),
                         Play(Paper(level), Turning(level) + "emergence")};
  Perform(game_, emergence, [=, this] {
    Object& click = Sheet(level, "_click");
    click.input = true;
    click.on_press = [this](const engine::Pointer&) { TurnSheet(); };
    game_.library->BindCursor(click, CURSOR_HAND);
    game_.locks->Lock(false);
    // The third sheet's objects have to be there before the second one is turned away from over
    // them.
    if (level == 2) Sheet(3, "_objs").alp = 1;
    ShowResetButton(false);
    game_.sounds->SoundVoice("aud_ravenplans_raven_" + std::to_string(level) + "_voc");
  });
}

void PlansBoard::TurnSheet() {
  Turn([this](const Callback& end) {
    const int level = rules_.level();
    game_.sounds->SoundVoiceStop();
    Sheet(level).input = false;
    game_.sounds->SoundSfxGame("aud_turn_page_ravenplans");
    const Action turning{Remove(Sheet(level, "_click").name()),
                         Alpha("spr_ravenplans_level" + std::to_string(level) + "_back", 0),
                         Alpha(Sheet(level, "_objs").name(), 0),
                         Meanwhile({Fade(Sheet(level, "_words").name(), 0, 0.2)}),
                         Play(Paper(level), Turning(level))};
    Perform(game_, turning, [=, this] {
      // The order matters: saved before the level rises, the game would be refused by Load, and
      // Build needs the new level to know which sheet to set up.
      rules_.TurnSheet();
      Keep();  // the last one too
      Build();
      if (rules_.level() == 2) {
        Sheet(2, "_objs").Animate("alp", {{.a = 0}, {.time = 0.3, .a = 1}});
      }
      game_.hud->UpdateInfoText();
      if (!rules_.IsWon()) ShowResetButton(true);
      end();
    });
  });
}

// --- the buttons

void PlansBoard::Reset() {
  // A solved sheet already shows its plan and waits for the click, so clearing the rules beneath
  // it would leave the two at odds.
  if (!rules_.IsSheetSolved()) BoardPuzzle::Reset();
}

// Skips one step, not the whole puzzle. On an open sheet it solves that sheet and lets Check bring
// out the plan; on a solved one it does what the click would do.
void PlansBoard::BeginSkip() {
  if (rules_.IsSheetSolved()) return TurnSheet();
  if (!Begin()) return;
  ShowResetButton(false);
  rules_.SolveSheet();
  Show([this] { Check(); });
}

void PlansBoard::Shown() {
  // The board may have been left while a solved sheet waited for its click, and Reset does nothing
  // then.
  if (rules_.IsSheetSolved()) ShowResetButton(false);
  if (rules_.level() == 3) FollowCursor();
}

void PlansBoard::Hidden() {
  StopBrush();
  scene_.Optional(kResetButton).alp = 1;  // for the next puzzle that shows it
}

void PlansBoard::ShowResetButton(bool on) {
  game_.iface->WidgetSetVisible(kResetButton, on, false);  // also ends its own fading in
  game_.iface->WidgetSetInput(kResetButton, on);
}

}  // namespace game::ravenplans
