#include "game/levels/level/tutorial.h"

#include <algorithm>

#include "game/levels/common/hud.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/timers.h"
#include "game/shared/events.h"
#include "game/shared/interface/complex_inv.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/inventory.h"
#include "game/shared/interface/tutorial_panel.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"

namespace game {
namespace {

using Arrows = std::vector<TutorialBubble::Arrow>;
using Names = std::vector<std::string>;

constexpr const char* kQuestion = "tutorial_question";
constexpr const char* kTimes = "times";  // that it was left unread; kept with its event
/// Of the lessons that are asked for as a zone closes. He may look at something else by then.
constexpr const char* kHall = "rm_entrypoint";

// Three places teach to take things and three to use them; the first that the player finds does.
const Names kTaught{kQuestion};
const Names kGets{"tutorial_get1", "tutorial_get2", "tutorial_get3"};
const Names kUses{"tutorial_use1", "tutorial_use2", "tutorial_use3"};

Names And(std::string event, Names others) {
  others.push_back(std::move(event));
  return others;
}

const Names kCuts = And("use_scissors_classdoor", And("use_scissors_lumberroom", kUses));

}  // namespace

struct Tutorial::Step {
  std::string name;
  Point at;
  Arrows arrows = {};
  Names after = {}, before = {};  // its moment: these are done, and none of those
  std::string place = {};         // where it is told, if that isn't where it is asked for

  std::string item = {};  // the first arrow hangs over it, if it is there
  double wide = 0;        // the bubble keeps to an edge of the screen

  bool CustomMode::*setting = nullptr;  // that has to be on in a game of one's own rules
  bool lock = false;
  const char* of = nullptr;  // the widget that it speaks of; the others speak of a place
  bool special = false;      // told even to those who skip the rest
  void (Tutorial::*then)() = nullptr;

  static Step Notice(const std::string& name) {
    return {.name = name,
            .at = {512, 300},
            .arrows = {{{-300, -50}, 0.785}},
            .after = kTaught,
            .of = "int_panel_notification",
            .special = true};
  }
};

const std::vector<Tutorial::Step>& Tutorial::Steps() {
  static const std::vector<Step> steps{
      {.name = kQuestion,
       .at = {500, 180},
       .after = {"opn_entrypoint"},
       .before = kTaught,
       .lock = true,
       .then = &Tutorial::AfterQuestion},
      {.name = "tutorial_dialog",
       .at = {470, 100},
       .arrows = {{{-20, 235}, -2.2}},
       .after = kTaught,
       .before = {"dlg_entrypoint_zaveze1"}},
      {.name = "tutorial_deploy",
       .at = {515, 390},
       .arrows = {{{-230, 250}, 3.14}},
       .after = {"dlg_entrypoint_zaveze1"},
       .before = {"tutorial_deploy"},
       .item = "zavezebag",
       .setting = &CustomMode::plus_inv,
       .special = true,
       .then = &Tutorial::AfterDeploy},
      {.name = "tutorial_use1",
       .at = {450, 100},
       .arrows = {{{-320, 500}, 3.14}, {{110, 240}, 3.14}},
       .after = {"get_schoolicon"},
       .before = And("use_schoolicon", kUses),
       .item = "schoolicon"},
      {.name = "tutorial_get1",
       .at = {300, 100},
       .arrows = {{{250, 200}, -2.36}},
       .after = {"clk_zavezebagnote"},
       .before = And("get_schoolemblem1", kGets)},
      {.name = "tutorial_zz",
       .at = {750, 450},
       .arrows = {{{-420, -120}, 1.9}},
       .after = {"tutorial_deploy"},
       .before = {"tutorial_zz"}},
      {.name = "tutorial_get2",
       .at = {645, 100},
       .arrows = {{{125, 300}, -0.785}},
       .before = And("get_scissors", kGets)},
      {.name = "tutorial_use2",
       .at = {750, 100},
       .arrows = {{{-620, 500}, 3.14}, {{-390, 200}, 1.57}},
       .after = {"get_scissors"},
       .before = kCuts,
       .item = "scissors"},
      {.name = "tutorial_use3",
       .at = {550, 100},
       .arrows = {{{-420, 500}, 3.14}, {{-200, 245}, 2.36}},
       .after = {"get_scissors"},
       .before = kCuts,
       .item = "scissors"},
      {.name = "tutorial_get3",
       .at = {730, 150},
       .arrows = {{{30, 320}, -2.36}},
       .before = And("get_notebook", kGets)},
      {.name = "tutorial_hint",
       .at = {568, 430},
       .arrows = {{{260, 170}, -2.32}},
       .after = kTaught,
       .place = kHall,
       .wide = 1,
       .setting = &CustomMode::hint},
      {.name = "tutorial_mg",
       .at = {531, 380},
       .arrows = {{{232, 240}, 3.14}, {{309, 230}, -2.12, 1}},
       .after = {"use_schoolemblem1", "use_schoolemblem2"},
       .before = {"win_lattice"},
       .place = "mg_lattice",  // opens by itself a moment after the second emblem
       .setting = &CustomMode::skip},
      {.name = "tutorial_gate",
       .at = {250, 100},
       .arrows = {{{345, 215}, -1.75}},
       .after = {"win_lattice"},
       .before = {"opn_corridor"},
       .place = kHall},
      {.name = "tutorial_map1",
       .at = {400, 350},
       .arrows = {{{-210, 250}, 2.36}},
       .after = kTaught,
       .before = {"tutorial_map1"},
       .wide = -1},
      {.name = "tutorial_map2",
       .at = {700, 200},
       .after = kTaught,
       .of = "int_map",
       .then = &Tutorial::AfterMap},
      {.name = "tutorial_hosparkles",
       .at = {250, 250},
       .arrows = {{{630, 185}, -2.2}},
       .after = {"clk_birdpaw"},
       .before = {"win_understairs"},
       .place = kHall,
       .setting = &CustomMode::sparkle_area},
      {.name = "tutorial_ho", .at = {512, 320}, .arrows = {{{0, 270}, 3.14}}, .after = kTaught},
      {.name = "tutorial_miniho",
       .at = {512, 320},
       .arrows = {{{0, 270}, 3.14}},
       .after = And("clk_cellardoor", kTaught),
       .special = true},
      {.name = "tutorial_newho1",
       .at = {512, 320},
       .arrows = {{{0, 270}, 3.14}},
       .after = kTaught,
       .special = true},
      {.name = "tutorial_newho2",
       .at = {512, 320},
       .arrows = {{{0, 270}, 3.14}},
       .after = kTaught,
       .special = true},
      {.name = "tutorial_newho3",
       .at = {512, 320},
       .arrows = {{{0, 270}, 3.14}, {{360, -110}, 4.71}},
       .after = kTaught,
       .special = true},
      {.name = "tutorial_newho4",
       .at = {512, 320},
       .arrows = {{{0, 270}, 3.14}},
       .after = kTaught,
       .special = true},
      {.name = "tutorial_hopair", .at = {512, 320}, .after = kTaught, .special = true},
      {.name = "tutorial_btndiary",
       .at = {580, 350},
       .arrows = {{{260, 270}, -2.36}},
       .after = {"get_diary"},
       .wide = 1,
       .special = true},
      {.name = "tutorial_diary",
       .at = {450, 350},
       .after = And("tutorial_btndiary", kTaught),
       .wide = 1,
       .special = true},
      Step::Notice("tutorial_ach"),
      Step::Notice("tutorial_puzzle"),
      Step::Notice("tutorial_morph"),
      Step::Notice("tutorial_card"),
  };
  return steps;
}

Tutorial::Tutorial(Game& game) : game_(game) {
  for (const Step& step : Steps()) game.chapter.progress_names.push_back(step.name);
  game.hud->tutorial = {.first = [this](const std::string& step) { First(step); },
                        .click = [this] { Click(); },
                        .disable = [this] { TutorialDisable(); },
                        .special_disable = [this] { TutorialSpecialDisable(); }};
  game.events->AddSubscriber("hide_dialog_task", [this] {
    Turns& turns = game_.iface->turns;
    const engine::Input& input = game_.engine.input;  // a lesson sends home what is in the hand
    turns.When(
        Turns::kFirstLessons, [&turns, &input] { return turns.IsInRoom() && !input.dragged(); },
        [this] {
          First(kQuestion);
          First("tutorial_deploy");
        });
  });
  game.events->AddSubscriber("show_map", [this] { First("tutorial_map2"); });
}

// --- is this the moment?

void Tutorial::First(const std::string& name) {
  const auto step = std::find_if(Steps().begin(), Steps().end(),
                                 [&](const Step& each) { return each.name == name; });
  if (step == Steps().end()) return game_.LogTrace({"ERROR: there is no step " + name});
  if (name == kQuestion && !game_.save.HasLessons()) return TutorialDisable();
  if (name == "tutorial_hint" && game_.hud->Panel_NotificationClk) return;
  if (!IsMoment(*step)) return;
  const Rooms& rooms = *game_.rooms;
  const std::string here = rooms.leaving() ? rooms.GetCurrent() : game_.iface->turns.Place();
  Wait(*step, step->place.empty() ? here : step->place);
}

bool Tutorial::IsMoment(const Step& step) const {
  const Flags& flags = *game_.flags;
  return flags.CheckRequirements(step.after) && flags.CountRequirements(step.before) == 0;
}

/// It would send home what he holds, and come in front of what is opening. And who is just using a
/// thing needn't be told how.
bool Tutorial::IsInTheMiddle(const Step& step) const {
  const ComplexInv* close_up = game_.iface->complex_inv;
  const bool moves = close_up && !close_up->IsOnScreen() && !close_up->GetCurrentName().empty();
  const bool uses = !step.item.empty() && game_.iface->turns.deed().dropped == "inv_" + step.item;
  return moves || uses || game_.engine.input.dragged();
}

/// It would cover nothing that he has to see, such as an open note or what a hint points at. A
/// notice goes only with the lesson that speaks of it.
bool Tutorial::Fits(const Step& step, const std::string& place) const {
  const Turns& turns = game_.iface->turns;
  if (turns.IsCovered() || turns.IsOpen("int_dialog_task")) return false;
  if (game_.rooms->switching() || turns.IsPointing()) return false;
  if (!game_.notes->NoteOpened.empty()) return false;
  if (step.of) return turns.IsOpen(step.of);
  return turns.Where() == place && !turns.IsThere("int_panel_notification");
}

/// Until he stands where it was asked for, though he may have left meanwhile. By then he may have
/// found it out by himself. A lesson that a hint drove away would cover the same thing again before
/// he has done anything.
void Tutorial::Wait(const Step& step, const std::string& place, std::optional<int> last_deed) {
  if (!IsWanted(step)) return game_.flags->SetEventDone(step.name);
  if (WasLeft(step)) return Finish(step);
  Turns& turns = game_.iface->turns;
  turns.When(
      step.of ? Turns::kWidgetLesson : Turns::kLesson + step.name,
      [=, this, &step, &turns] {
        return turns.deed().number != last_deed && Fits(step, place) && !IsInTheMiddle(step) &&
               !turns.IsThere("int_tutorial");
      },
      [this, &step, place] {
        IsWanted(step) ? Show(step, place) : game_.flags->SetEventDone(step.name);
      });
}

bool Tutorial::IsWanted(const Step& step) const { return IsMoment(step) && !IsRefused(step); }

/// By the rules of the game that is played, or because the player has said no.
bool Tutorial::IsRefused(const Step& step) const {
  const SaveTable& save = game_.save;
  if (!save.HasLessons()) return true;
  if (save.gamemode == kCustom && step.setting && !(save.gamemode_custom.*step.setting)) {
    return true;
  }
  return step.name != kQuestion && (game_.flags->Done(step.name) || !game_.flags->Done(kQuestion));
}

Progress& Tutorial::Record(const Step& step) const {
  return game_.save.progress[game_.chapter.progress].events[step.name];
}

double Tutorial::Times(const Step& step) const {
  return engine::AsNumber(engine::Field(Record(step).more, kTimes)).value_or(0);
}

/// Who leaves it unread twice doesn't want it. But the question needs an answer.
bool Tutorial::WasLeft(const Step& step) const { return !step.lock && Times(step) >= 2; }

// --- a step

void Tutorial::Show(const Step& step, const std::string& place) {
  SetCurrent(&step);
  TutorialBubble bubble{.text = "str_" + step.name,
                        .at = step.at,
                        .wide = step.wide,
                        .arrows = step.arrows,
                        .lock = step.lock,
                        .skip = !sp_skiped_};
  const Object& slot = game_.scene.Optional("hub_int_inventory_" + step.item);
  if (slot.exists()) bubble.arrows.front().at.x = slot.ScenePosition().x - bubble.at.x;
  bubble.fits = [this, &step, place] { return Fits(step, place) && IsWanted(step); };
  bubble.missed = [this, &step, place] {
    Record(step).more[kTimes] = Times(step) + 1;
    SetCurrent(nullptr);
    if (step.of) return;  // it comes again with what it speaks of
    const Turns& turns = game_.iface->turns;
    Wait(step, place, turns.IsPointing() ? std::optional(turns.deed().number) : std::nullopt);
  };
  game_.iface->TutorialShow(bubble);
}

/// The bar that one step held open may close when it isn't the current one any more.
void Tutorial::SetCurrent(const Step* step) {
  const auto points_at_item = [](const Step* each) { return each && !each->item.empty(); };
  if (Inventory* bar = game_.iface->inventory) {
    if (points_at_item(step)) {
      bar->TempLock(true);
    } else if (points_at_item(current_)) {
      bar->TempLock(false);
    }
  }
  current_ = step;
}

void Tutorial::Click() {
  const Step* step = current_;
  SetCurrent(nullptr);
  game_.iface->TutorialHide();
  if (step) Finish(*step);
}

void Tutorial::Finish(const Step& step) {
  game_.flags->SetEventDone(step.name);
  if (step.then) (this->*step.then)();
}

void Tutorial::AfterQuestion() { First("tutorial_dialog"); }

void Tutorial::AfterDeploy() {
  game_.timers->StartTimer("tmr_tutorial_zz", 0.2, [this] {
    const ComplexInv* close_up = game_.iface->complex_inv;
    if (close_up && !close_up->GetCurrentName().empty()) return;  // also while it still grows
    if (!game_.zones->open_anim()) First("tutorial_zz");
  });
}

void Tutorial::AfterMap() { game_.flags->SetEventDone("tutorial_map1"); }

// --- no, thank you

void Tutorial::TutorialDisable() {
  Disable([](const Step&) { return true; });
}

void Tutorial::TutorialSpecialDisable() {
  sp_skiped_ = true;
  Disable([this](const Step& step) { return !step.special || &step == current_; });
}

void Tutorial::Disable(const std::function<bool(const Step&)>& which) {
  for (const Step& step : Steps()) {
    if (which(step)) game_.flags->SetEventDone(step.name);
  }
  SetCurrent(nullptr);
}

}  // namespace game
