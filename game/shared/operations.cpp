/*
 * Builds the modules through which scene data, scripts and the console call the game by name. Each
 * operation is a small adapter: it fills in defaults for arguments that were left out, completes
 * shortened names, and passes the call to the part of the game that does the work. The modules are
 * made one after another, and helpers add further groups to the one made last, so the order in
 * NamedOperations matters. CallIfLoaded goes the other way and lets code call an operation of a
 * module that may not be there.
 */
#include "game/shared/operations.h"

#include "game/levels/common/awards/awards.h"
#include "game/levels/common/awards/collectibles.h"
#include "game/levels/common/debug/debug_aids.h"
#include "game/levels/common/hint/hint_button.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/hint/sparkle.h"
#include "game/levels/common/hud.h"
#include "game/levels/common/library.h"
#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/find_effect.h"
#include "game/levels/common/motion/props.h"
#include "game/levels/common/motion/transitions.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/providence/providence.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/levels/common/search/finds.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/speech/dialogue.h"
#include "game/levels/common/speech/narration.h"
#include "game/levels/common/story/current_interface.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/items.h"
#include "game/levels/common/story/notes.h"
#include "game/levels/common/story/places.h"
#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/end_action.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/level_task.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/widget_types.h"
#include "game/shared/menu_commands.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/screen.h"
#include "game/shared/zones.h"
#include "platform/statement.h"

namespace game {
namespace {

using std::optional;
using std::string;
using Operations = std::initializer_list<engine::Named<engine::Module>>;

// Callers get a size as a record with the fields w and h, but a point as a list with x first.
Value Record(engine::Size size) { return {{"w", size.w}, {"h", size.h}}; }
Value Pair(Point point) { return {point.x, point.y}; }

/// An object with all that hangs below it, one line each. With one property its value follows, with
/// several theirs in columns.
string ObjectTree(const Object& object, const Value& properties, const string& indent = "") {
  // Each level adds "| " in front, so a grandchild of the first object begins with "| | ". The
  // indent is passed down and never put into the properties.
  string text = indent + object.name();
  // A single name gives " = " and the value after three spaces. A list gives one tab and one
  // semicolon for each property. Anything else, null included, prints names only.
  if (properties.is_string()) {
    const string name = properties.get<string>();
    text += "   " + name + " = " + engine::ToText(object.Get(name));
  } else if (properties.is_array()) {
    for (const Value& each : properties) {
      const string name = engine::ToText(each);
      text += "\t" + name + " = " + engine::ToText(object.Get(name)) + ";";
    }
  }
  text += "\n";
  for (const Object* child : object.Children()) {
    text += ObjectTree(*child, properties, indent + "| ");
  }
  return text;
}

/// What the library says and shows between two clicks.
void AddTellingOperations(Game& game, engine::Module& library) {
  // Both parts of a speaker are optional; a missing one becomes an empty text, so the narration
  // code gets a complete Speaker each time.
  const auto who = [](const optional<string>& character, const optional<string>& voice) {
    return Speaker{.character = character.value_or(""), .voice = voice.value_or("")};
  };
  using Text = optional<string>;
  using Number = optional<double>;
  engine::RegisterOperations(
      library,
      {{"ShowBbt",  // so many variants, perhaps by chance; or a speaker, perhaps with a voice
        [&game, who](string id, Value count_or_speaker, Value random_or_voice) {
          // One name serves two calls, and the type of the second argument chooses. A number means
          // a count of variants, and the third argument is then read as a flag; otherwise the
          // second and third are read as the speaker's character and voice.
          if (count_or_speaker.is_number()) {
            return game.narration->ShowBbtOf(id, count_or_speaker.get<int>(),
                                             engine::IsSet(random_or_voice));
          }
          game.narration->ShowBbt(
              id, who(engine::AsString(count_or_speaker), engine::AsString(random_or_voice)));
        }},
       {"ShowBbtIfExist",
        [&game, who](string id, Text speaker, Text voice) {
          return game.narration->ShowBbtIfExist(id, who(speaker, voice));
        }},
       {"ShowBbtOpn",
        [&game, who](string room, Text speaker, Text voice) {
          return game.narration->ShowBbtOpn(room, who(speaker, voice));
        }},
       {"ShowBbtAfter",
        [&game, who](string event, Text speaker, Text voice) {
          return game.narration->ShowBbtAfter(event, who(speaker, voice));
        }},
       {"WrongApply", [&game] { game.narration->WrongApply(); }},
       {"ChangeCharacters",
        [&game](string dialogue, Text from, string to) {
          game.dialogue->ChangeCharacters(dialogue, from.value_or(""), to);
        }},
       {"ContinueClick", [&game] { game.dialogue->ContinueClick(); }},
       {"SkipClick", [&game] { game.dialogue->SkipClick(); }},
       {"MicroClick",
        [&game](string kind, Number depth, Number interval, optional<int> most, Number life) {
          // A default Puff supplies the values for what the caller leaves out, so the defaults
          // stay in one place. Only the limit has no default here and goes on as an optional.
          const Puff usual;
          MicroClick(game, kind,
                     {depth.value_or(usual.depth), interval.value_or(usual.interval), most,
                      life.value_or(usual.life)});
        }},
       {"FxFind", [&game](string object, Text res) { FxFind(game, object, res); }},
       {"HideCurrentInterface", [&game] { HideCurrentInterface(game); }},
       {"ShowCurrentInterface", [&game](Value /*clue*/) { ShowCurrentInterface(game); }},
       {"TagedObjDel", [&game](string object) { TagedObjDel(game, object); }}});
}

void AddSoundOperations(Game& game, engine::Module& library) {
  // Without a name, or with 0, what plays stops.
  const auto named = [](const Value& name) { return engine::AsString(name).value_or(""); };
  engine::RegisterOperations(
      library, {{"SoundSfx",
                 [&game, named](Value name, optional<double> fade, optional<bool> stream) {
                   // A fade that was left out is passed on as missing when a sound starts, so the
                   // sound code can choose. When the sounds stop it becomes 0.5.
                   if (const string sound = named(name); !sound.empty()) {
                     return game.sounds->SoundSfx(sound, fade, stream.value_or(false));
                   }
                   game.sounds->SoundSfxStopAll(fade.value_or(0.5));
                 }},
                {"SoundVoice",
                 [&game, named](Value name, optional<double> fade) {
                   if (const string voice = named(name); !voice.empty()) {
                     // A voice starts without a fade unless one is given, but stops over 0.5.
                     return game.sounds->SoundVoice(voice, fade.value_or(0));
                   }
                   game.sounds->SoundVoiceStop(fade.value_or(0.5));
                 }},
                {"SoundTheme",
                 [&game, named](Value name, optional<bool> loop) {
                   if (const string theme = named(name); !theme.empty()) {
                     return game.sounds->SoundTheme(theme, loop.value_or(false));
                   }
                   game.sounds->SoundThemeStop();
                 }},
                {"SoundEnv", [&game, named](Value name, optional<int> add) {
                   const string ambience = named(name);
                   // An empty name stops the ambience whatever the second argument says, so this
                   // test has to come first.
                   if (ambience.empty()) return game.sounds->SoundEnvStop();
                   // Without a second argument the named ambience replaces the present one. With
                   // it, 1 adds, 0 removes and -1 exchanges; other numbers do nothing. A missing
                   // argument must be caught here, as it differs from 0.
                   if (!add) return game.sounds->SoundEnv(ambience);  // alone
                   if (add == 1) game.sounds->SoundEnvAdd(ambience);
                   if (add == 0) game.sounds->SoundEnvRemove(ambience);
                   if (add == -1) game.sounds->SoundEnvExchange(ambience);
                 }}});
}

/// Ways from place to place, and questions about them.
void AddPlaceOperations(Game& game, engine::Module& library) {
  // Makes an operation for one kind of place. GotoRm with "hall" goes to "rm_hall", while GotoMg
  // with the same word goes to "mg_hall". The kind is a literal, so keeping the pointer is enough.
  // A fade is accepted and ignored.
  const auto go = [&game](const char* kind) {
    return [&game, kind](string place, Value /*fade*/) {
      game.sparkle->DeleteHintFx();
      game.navigation->GotoRoom(kind + place);
    };
  };
  // A question without a zone is about the one on top. With none open the name is empty, and the
  // answer is left to the place code.
  const auto open_zone = [&game](const optional<string>& zone) {
    return zone.value_or(game.navigation->GetCurrentSubRoom().value_or(""));
  };
  engine::RegisterOperations(
      library,
      {{"GotoRm", go("rm_")},
       {"GotoHo", go("ho_")},
       {"GotoMg", go("mg_")},
       {"GotoZz",
        [&game](string zone, optional<double> x, optional<double> y) {
          // Both coordinates are needed. With only one, or none, GotoSubRoom takes the cursor as
          // the point from which the zone grows.
          game.navigation->GotoSubRoom("zz_" + zone,
                                       x && y ? optional(Point{*x, *y}) : std::nullopt);
        }},
       {"GateMouseEnter",
        [&game](string id, optional<int> cursor) {
          // The popup's name is the id with "pop_" in front, so the id "hall" shows "pop_hall".
          // GateMouseLeave takes back both steps, cursor and popup.
          game.engine.ChooseCursor(cursor.value_or(CURSOR_DEFAULT));
          game.iface->PopupShow("pop_" + id);
        }},
       {"GateMouseLeave",
        [&game] {
          game.engine.ChooseCursor(CURSOR_DEFAULT);
          game.iface->PopupHide();
        }},
       {"CurrentParent", [&game] { return game.places->Parent(game.rooms->GetCurrent()); }},
       {"Opened",
        [&game](string room) { return game.flags->CheckRequirements({"opn_" + ShortName(room)}); }},
       {"IsZz", [](optional<string> name) { return name && name->starts_with("zz"); }},
       {"Parent", [&game, open_zone](
                      optional<string> zone) { return game.places->ZoneParent(open_zone(zone)); }},
       {"Gate", [&game, open_zone](
                    optional<string> zone) { return game.places->ZoneGate(open_zone(zone)); }},
       {"ZzIsStarted", [&game](string place) { return game.places->ZzIsStarted(place); }},
       {"SmartHint_GetNearestPrg_Full", [&game](optional<string> room, Value /*from*/) {
          // The hints are brought up to date before the question, so that the answer fits the
          // present progress. Without a room the one on screen counts, and not the one last asked
          // for.
          game.smart_hint->Refresh();
          return game.smart_hint->GetNearestPrg_InRoom(room.value_or(game.rooms->GetCurrent()));
        }}});
}

void AddAwardOperations(Game& game, engine::Module& facade) {
  using Number = optional<int>;
  engine::RegisterOperations(
      facade, {{"AchShow",
                [&game](Value /*kind*/, optional<string> text, Number count, Number num) {
                  // An achievement without a text shows nothing. The two numbers stay optional, so
                  // the awards code can tell a missing one from 0.
                  if (text) game.awards->AchShow(*text, count, num);
                }},
               {"GetAchievement", [&game](string name) { game.awards->GetAchievement(name); }},
               {"ArrPuzzles", [&game] { game.collectibles->ArrPuzzles(); }},
               {"ArrCards", [&game] { game.collectibles->ArrCards(); }},
               {"CheckPuzzles", [&game] { game.collectibles->CheckPuzzles(); }},
               {"CheckCards", [&game] { game.collectibles->CheckCards(); }},
               {"CheckMorphing", [&game] { game.collectibles->CheckMorphing(); }},
               {"GetPuzzle", [&game](string object) { game.collectibles->GetPuzzle(object); }},
               {"GetCard", [&game](string object) { game.collectibles->GetCard(object); }},
               {"GetMorphing", [&game](string object, optional<bool> simple) {
                  game.collectibles->GetMorphing(object, simple.value_or(false));
                }}});
}

}  // namespace

// For operations of modules that a chapter may not have. A missing module or operation gives an
// empty Value without a word in the log, so callers need no check of their own. An error during
// the call is logged and the answer so far is returned.
Value CallIfLoaded(const Game& game, const string& module, const string& operation,
                   const engine::Arguments& arguments) {
  const engine::Module* found = game.engine.modules.Find(module);
  // Both checks come before the statement is run, since there a missing name would be an error to
  // report, while here it is an ordinary case.
  if (!found || !found->FindOperation(operation)) return {};
  string error;
  Value answer = engine::RunStatement({.calls = {{module, operation, arguments}}},
                                      game.engine.modules, &error);
  if (!error.empty()) game.engine.log.Write("ERROR: " + error);
  return answer;
}

// The caller owns the modules. Their operations keep a reference to the game, so the game must
// outlive them.
std::vector<std::unique_ptr<engine::Module>> NamedOperations(Game& game) {
  std::vector<std::unique_ptr<engine::Module>> modules;
  // Makes a module and fills it at once, which also leaves it at the back of the vector. Later
  // steps use modules.back() to add to it. The list of operations lives only for the duration of
  // the call and must not be kept.
  const auto module = [&](const char* name, Operations operations) {
    modules.push_back(std::make_unique<engine::Module>(game.engine.modules, name));
    engine::RegisterOperations(*modules.back(), operations);
  };

  // Built anew on each call, so the coordinates follow the present size of the screen and not the
  // size at the start.
  const auto screen = [&game] { return Screen(game.engine.ScreenSize()); };
  // Most of these operations go straight to navigation, dialogs, events or the screen. The next
  // module, "common_impl", has some of the same names with other work behind them, such as
  // CloseSubRoom, so it matters in which module an operation stands.
  module("common",
         {{"GotoRoom",  // the transition is the same for every fade
           [&game](string room, Value /*fade*/, optional<bool> dontsave) {
             game.navigation->GotoRoom(room, dontsave.value_or(false));
           }},
          {"GotoStartRoom",
           [&game](string room, optional<bool> forcibly) {
             game.navigation->GotoStartRoom(room, forcibly.value_or(false));
           }},
          {"GotoSubRoom",
           [&game](string zone, optional<double> x, optional<double> y) {
             // A point counts only when both numbers are there; x alone is dropped.
             game.navigation->GotoSubRoom(zone, x && y ? optional(Point{*x, *y}) : std::nullopt);
           }},
          {"CloseSubRoom", [&game] { game.navigation->CloseSubRoom(); }},
          {"GetCurrentRoom", [&game] { return game.navigation->GetCurrentRoom(); }},
          {"GetPrevRoom", [&game] { return game.navigation->GetPrevRoom(); }},
          {"GetCurrentSubRoom", [&game] { return game.navigation->GetCurrentSubRoom(); }},
          {"GetPrevSubRoom", [&game] { return game.navigation->GetPrevSubRoom(); }},
          {"IsInSubRoom", [&game] { return game.navigation->IsInSubRoom(); }},
          {"GetGameMode", [&game] { return game.navigation->GetGameMode(); }},
          {"LevelSwitch",
           [&game](string chapter, optional<string> parameter) {
             game.chapters->LevelSwitch(chapter, parameter);
           }},
          {"ProfileSetIos",
           [&game](string name, optional<bool> skip_check) {
             game.profiles->ProfileSet(name, skip_check.value_or(false));
           }},
          {"DialogWindowShow",
           [&game](string dialog, optional<string> parameter, optional<bool> from_cursor) {
             game.dialogs->DialogWindowShow(dialog, parameter.value_or(""),
                                            from_cursor.value_or(false));
           }},
          {"ButtonMouseDown",
           [&game](string dialog, string button, optional<string> parameter) {
             game.dialogs->ButtonMouseDown(dialog, button, parameter.value_or(""));
           }},
          {"DialogWindowHide", [&game](string dialog) { game.dialogs->DialogWindowHide(dialog); }},
          {"MenuPlay", [&game] { MenuPlay(game); }},
          {"MenuOptions", [&game] { MenuOptions(game); }},
          {"MenuProfile", [&game] { MenuProfile(game); }},
          {"MenuQuit", [&game] { MenuQuit(game); }},
          {"MenuExtra", [&game] { MenuExtra(game); }},
          {"MenuAchievements", [&game] { MenuAchievements(game); }},
          {"MenuSneakPeak", [&game] { MenuSneakPeak(game); }},
          {"MenuCredits", [&game](optional<string> /*sender*/) { MenuCredits(game); }},
          {"AddSubscribersToQueue",
           [&game](string event) { game.events->AddSubscribersToQueue(event); }},
          {"CallRoomEventHandlers",
           [&game](string place) { game.events->CallRoomEventHandlers(place); }},
          {"CallEventHandler",
           [&game](string event, optional<string> place, Value /*unused*/) {
             // Without a place the event is taken to have happened in the room on screen. The
             // third argument is accepted and not used.
             game.events->CallEventHandler(event, place.value_or(game.rooms->GetCurrent()));
           }},
          {"SoundtrackStream",
           [&game](string path, optional<bool> loop, optional<double> fade) {
             // Without further arguments the file plays once, at once and without a fade, in the
             // channel "sfx".
             game.engine.audio.Play({.path = path,
                                     .channel = "sfx",
                                     .loop = loop.value_or(false),
                                     .fade_in = fade.value_or(0)});
           }},
          {"GetScreenSize", [&game] { return Record(game.engine.ScreenSize()); }},
          {"GetGameFieldSize", [] { return Record(Screen::kField); }},
          {"GetInterfaceScale", [screen] { return screen().InterfaceScale(); }},
          {"CorrectCoords",
           [screen](double x, double y) {
             return Pair(screen().CorrectCoords({x, y}));
           }},
          {"CorrectCoordsTutorial",
           [screen](double x, double y) {
             return Pair(screen().CorrectCoordsTutorial({x, y}));
           }},
          {"CorrectInterfaceScale",
           [screen](double x, double y) {
             return Pair(screen().CorrectInterfaceScale({x, y}));
           }},
          {"GetObjectName", [](string object) { return GetObjectName(object); }},
          {"GetObjectPrefix", [](string object) { return GetObjectPrefix(object); }},
          {"CheckRmMgZz", [](string name) { return CheckRmMgZz(name); }},
          {"GetObjParamsForSet",
           [&game](string name) {
             const Object& object = game.scene.Optional(name);
             // For an object that does not exist the answer is an empty Value and not an error, so
             // callers can use this to ask whether it is there.
             return object ? object.All() : Value();
           }},
          {"ApplyObj",
           [&game](string object, string target, optional<bool> in_zone, optional<string> parent) {
             // Without in_zone the target is taken to lie in the room, so ApplyObj says no while a
             // zone is open. The test by edge is not offered here and keeps its default of false.
             return game.navigation->ApplyObj(object, target, in_zone.value_or(false),
                                              parent.value_or(""));
           }}});
  // Added by hand, because the typed lambdas above have a fixed number of arguments. The check
  // returns an empty text, meaning no objection, and the values reach the log as they came.
  modules.back()->AddOperation({.name = "LogTrace",  // of any number of values
                                .allowed = SIZE_MAX,
                                .check = [](const engine::Arguments&) { return ""; },
                                .call =
                                    [&game](const engine::Arguments& values) {
                                      game.LogTrace(values);
                                      return Value();
                                    }});

  // Builds the name of the highlight from the part's own: "options_check" becomes
  // "spr_dialog_options_check_focus". The operations for checks, sliders and profile rows all use
  // it, so their objects must be named in this way.
  const auto glow = [&game](const string& part, bool on) {
    game.library->Focus("spr_dialog_" + part + "_focus", on);
  };
  // This module is the largest and is filled in several steps: the list here, CreateObj after it,
  // then the helpers for telling, sounds, places and providence. All of them must come before the
  // next module is made.
  module(
      "common_impl",
      {{"SetEventDone", [&game](string event) { game.flags->SetEventDone(event); }},
       {"IsEventDone", [&game](string event) { return game.flags->IsEventDone(event); }},
       {"SetEventStart", [&game](string event) { game.flags->SetEventStart(event); }},
       {"IsEventStart", [&game](string event) { return game.flags->IsEventStart(event); }},
       {"InitHo", [&game](string scene) { game.flags->InitHo(scene); }},
       {"SetMarkedTask",
        [&game](string scene, string task) { game.flags->SetMarkedTask(scene, task); }},
       {"IsMarkedTask",
        [&game](string scene, string task) { return game.flags->IsMarkedTask(scene, task); }},
       {"UnmarkTask", [&game](string scene, string task) { game.flags->UnmarkTask(scene, task); }},
       {"IsUnmarkedTask",
        [&game](string scene, string task) { return game.flags->IsUnmarkedTask(scene, task); }},
       {"IsFindedTask",
        [&game](string scene, string name) { return game.flags->IsFindedTask(scene, name); }},
       {"GetFindedTaskCount",
        [&game](string scene, string task) { return game.flags->GetFindedTaskCount(scene, task); }},
       {"IsLdCheater", [&game] { return IsLdCheater(game); }},
       {"CopyObj",
        [&game](string source, string name, optional<string> type, optional<string> parent) {
          // A copy is a "spr" unless a type is named. An empty parent stands for one that was not
          // given.
          game.timers->CopyObj(source, name, type.value_or("spr"), parent.value_or(""));
        }},
       {"Lock", [&game](bool on) { return game.locks->Lock(on); }},
       {"LockRm", [&game](bool on) { game.locks->LockRm(on); }},
       {"LockTask", [&game](bool on) { game.locks->LockTask(on); }},
       {"LockCustom", [&game](string layer, bool on) { game.locks->LockCustom(layer, on); }},
       {"CloseSubRoom", [&game] { game.places->CloseSubRoom(); }},
       {"AnimPlay",
        [&game](string anim, string function, Value func_end, optional<string> sound) {
          Callback end;  // no literal is an operation
          // A function cannot be written as a literal, so any text or number here is a mistake in
          // the data. It is not run; the animation still plays and the error is logged in place of
          // the end action. Null and "" mean that nothing is to follow.
          if (!func_end.is_null() && func_end != "") {
            end = [&game] { game.LogTrace({"ERROR: trying use STRING instead FUNCTION"}); };
          }
          game.anim->AnimPlay(anim, function, std::move(end), sound.value_or(""));
        }},
       {"ShowObjTree",
        [&game](string object, Value properties) {
          // The tree goes to the log as one text, with a line break in front so that its first
          // line starts at the margin like the others.
          game.LogTrace({"\n" + ObjectTree(game.scene[object], properties)});
        }},
       {"UseItem", [&game](string item) { game.items->UseItem(item); }},
       {"Gate_MDown", [&game](string gate) { game.items->Gate_MDown(gate); }},
       {"Gate_MEnter",
        [&game](string gate, optional<int> cursor) { game.items->Gate_MEnter(gate, cursor); }},
       {"Gate_MLeave",
        [&game](string gate, optional<int> cursor) { game.items->Gate_MLeave(gate, cursor); }},
       {"ShowComplexItem", [&game](string item) { game.places->ShowComplexItem(item); }},
       {"HideComplexItem", [&game] { game.places->HideComplexItem(); }},
       {"GetCurrentPlace", [&game] { return game.places->GetCurrentPlace(); }},
       {"ZzCompleteCheck", [&game](string event) { return game.places->ZzCompleteCheck(event); }},
       {"HoTaskFind",
        [&game](string object, optional<string> task, optional<bool> no_animation,
                optional<double> depth) {
          // The item is found with its animation and at depth 1 unless the caller says otherwise.
          // A missing task is passed on as an empty text.
          game.finds->HoTaskFind(object, task.value_or(""), no_animation.value_or(false),
                                 depth.value_or(1));
        }},
       {"HoItemFind",
        [&game](string object, optional<string> panel_item) {
          game.finds->HoItemFind(object, panel_item.value_or(""));
        }},
       {"HintShowAnm",
        [&game](string target, optional<bool> close_up_layer) {
          game.sparkle->HintShowAnm(target, close_up_layer.value_or(false));
        }},
       {"HintAdditionalFunc", [&game](string place) { game.sparkle->DeleteZzHintFx(place); }},
       {"ButtonHint_Click", [&game](bool charged) { game.hint_button->Click(charged); }},
       {"ButtonInfoHint_Click", [&game] { game.hud->ButtonInfoHint_Click(); }},
       {"UpdateInfoText", [&game] { game.hud->UpdateInfoText(); }},
       {"PanelNotification_Click",
        [&game](string type) { game.hud->PanelNotification_Click(type); }},
       {"Tutorial_Click", [&game](string button) { game.hud->Tutorial_Click(button); }},
       {"SmartHint_GetNearestPrg", [&game] { return game.smart_hint->GetNearestPrg(); }},
       {"mmgZoomShow", [&game](string event) { game.puzzles->mmgZoomShow(event); }},
       {"NoteScale",
        [&game](const string& word, const string& small) {
          // Only the exact word "open" opens the note; any other word counts as the opposite.
          game.notes->NoteScale(word == "open", small);
        }},
       {"ButtonInfoLong_Click", [&game] { game.hud->ButtonInfoLong_Click(); }},
       {"UseItemWrong", [&game](string item) { game.items->UseItemWrong(item); }},
       {"IsSubscribersIncluded", [] { return true; }},
       {"SetWidgetsVisible",
        [&game](string widgets, optional<bool> visible, optional<bool> fast) {
          // Left out, visible means false: a call with nothing but the widgets hides them.
          game.places->SetWidgetsVisible(widgets, visible.value_or(false), fast.value_or(false));
        }},
       {"InventoryComplexItemAdd",
        [&game](string item, optional<string> from, optional<string> then) {
          // The text of the end action is turned into a callback here, as the inventory expects
          // code and not a name.
          game.iface->InventoryItemAdd(item, from.value_or(""), EndAction(game, then));
          // Set after the item has been added, so that the adding does not have the last word. A
          // complex item is not to be dragged.
          game.scene[item].candrag = false;
        }},
       {"InvSetDropable",
        [&game](string item, bool dropable, optional<bool> once) {
          // The inventory is a module that may be missing, so the call goes by name; without it
          // nothing happens. A missing last flag is sent as false, which gives the operation all
          // three arguments.
          CallIfLoaded(game, "int_inventory", "InvSetDropable",
                       {item, dropable, once.value_or(false)});
        }},
       {"NoteHide", [&game] { game.notes->NoteHide(); }},
       {"PopupShow", [&game](string id) { game.iface->PopupShow("pop_" + id); }},
       {"PopupHide", [&game] { game.iface->PopupHide(); }},

       // Hover and click of the dialog windows.
       {"AndroidBackPressed", [&game] { game.port->AndroidBackPressed(); }},
       {"EnableAndroidBackButton",
        [&game](optional<bool> on) { game.port->EnableAndroidBackButton(on.value_or(false)); }},
       {"DialogButtonMouseDown",
        [&game](Value /*dialog*/, Value /*button*/, Value /*parameter*/) {
          // The arguments are accepted because scene data sends them, but the library's reaction
          // does not depend on which button was pressed.
          game.library->DialogButtonMouseDown();
        }},
       {"DialogButtonMouseEnter",
        [&game](string dialog, string side, optional<bool> no_text, optional<string> style) {
          game.library->DialogButtonMouseEnter(dialog, side, no_text.value_or(false),
                                               style.value_or(""));
        }},
       {"DialogButtonMouseLeave",
        [&game](string dialog, string side, optional<bool> no_text, optional<string> style) {
          game.library->DialogButtonMouseLeave(dialog, side, no_text.value_or(false),
                                               style.value_or(""));
        }},
       {"DialogCheckMouseEnter", [glow](string name) { glow(name + "_check", true); }},
       {"DialogCheckMouseLeave", [glow](string name) { glow(name + "_check", false); }},
       {"DialogOptionsScrollMouseEnter",
        [glow](string dialog, string slider) {
          // For the dialog "options" and the slider "music" the highlight is
          // "spr_dialog_options_music_scroll_slider_focus".
          glow(dialog + "_" + slider + "_scroll_slider", true);
        }},
       {"DialogOptionsScrollMouseLeave",
        [glow](string dialog, string slider) {
          glow(dialog + "_" + slider + "_scroll_slider", false);
        }},
       {"DialogProfileMouseEnter",
        [glow](int row) { glow("profile_names_" + std::to_string(row), true); }},
       {"DialogProfileMouseLeave",
        [glow](int row) { glow("profile_names_" + std::to_string(row), false); }}});

  // Registered by hand because the properties can be of any number. Three arguments are required,
  // and pairs may follow without a limit.
  modules.back()->AddOperation(
      {.name = "CreateObj",  // name, type, parent; then property, value, ...
       .required = 3,
       .allowed = SIZE_MAX,
       .check =
           [](const engine::Arguments& given) {
             // Three fixed arguments and whole pairs always make an odd number: 3 and 5 pass,
             // while 4 means that the last property has no value. An empty text stands for no
             // objection.
             return given.size() % 2 ? "" : "a property lacks its value";
           },
       .call =
           [&game](const engine::Arguments& given) {
             using engine::ToText;
             Object& object =
                 game.scene.Create(ToText(given[0]), engine::KindNamed(ToText(given[1])));
             // Starts behind the three fixed arguments and takes two at a time. With five given it
             // runs once, setting the property in given[3] to given[4].
             for (size_t i = 3; i + 1 < given.size(); i += 2)
               object.Set(ToText(given[i]), given[i + 1]);
             // Attached last, so the object already has its properties when it joins its parent.
             object.AttachTo(ToText(given[2]));
             return Value();
           }});
  // These four add to "common_impl", which is still the last module. Moved below the next
  // push_back they would fill another one.
  AddTellingOperations(game, *modules.back());
  AddSoundOperations(game, *modules.back());
  AddPlaceOperations(game, *modules.back());
  AddProvidenceOperations(game, *modules.back());
  // From here on the last module is no longer "common_impl".
  modules.push_back(Make<Clock>(game));
  modules.push_back(Make<Debag>(game));

  // The name of the room is copied into a string of its own for the answer. Define hangs a room
  // below the hub of Rooms, so the object must exist by then.
  module("room", {{"GetCurrent", [&game] { return string(game.rooms->GetCurrent()); }},
                  {"Define", [&game](string room) { game.scene[room].AttachTo(Rooms::kHub); }}});

  module("room_impl", {{"Zoom", [&game](string room, string target, optional<bool> in,
                                        Value /*end*/, optional<double> scale) {
                          // The end argument is accepted, but an empty callback is passed in its
                          // place, so nothing runs after a zoom started from data. Without a scale
                          // 1.1 is used, and without in the zoom goes out.
                          game.room_transitions->Zoom(room, target, in.value_or(false), {},
                                                      scale.value_or(1.1));
                        }}});

  module(
      "subroom",
      {{"GetSubRoomOpened", [&game] { return game.zones->GetSubRoomOpened(); }},
       {"GetSubRoomExitButton",
        [&game](optional<string> zone) {
          // Without a zone the overload without arguments is called, which leaves the choice of
          // the zone to Zones.
          return zone ? game.zones->GetSubRoomExitButton(*zone)
                      : game.zones->GetSubRoomExitButton();
        }},
       {"GetSubRoomOwner", [&game](string zone) { return game.zones->GetSubRoomOwner(zone); }},
       {"IsSubRoomOwned",
        [&game](optional<string> zone) {
          Zones& zones = *game.zones;
          // Without a zone the question is about the one that is open. If none is, an empty name
          // is asked about.
          return zones.IsSubRoomOwned(zone.value_or(zones.GetSubRoomOpened().value_or("")));
        }},
       {"Close",
        [&game](optional<string> zone) { zone ? game.zones->Close(*zone) : game.zones->Close(); }},
       {"CloseAll", [&game] { game.zones->CloseAll(); }}});

  // Finds the highlight of a button from its name unless one is given: "spr_map_open" leads to
  // "spr_map_open_focus", and "gfx_map_open" to the same, because the prefix is replaced by "spr".
  // A sender without an underscore has no name part and gives "spr__focus". One helper serves both
  // entering and leaving, so the two cannot pick different objects.
  const auto hover = [&game](const string& sender, const optional<string>& focus, bool on) {
    Hover(game, {focus.value_or("spr_" + GetObjectName(sender).value_or("") + "_focus")}, on);
  };
  // Mostly calls to Iface, with defaults for what is left out. The widget and award operations
  // join this module further down.
  module(
      "interface",
      {{"InterfaceSetInput", [&game](bool on) { game.iface->InterfaceSetInput(on); }},
       {"InterfaceSetVisible",
        [&game](bool visible, optional<bool> fade) {
          // Without a fade argument the interface changes at once.
          game.iface->InterfaceSetVisible(visible, fade.value_or(false));
        }},
       {"GetGlobalVector",
        [&game](string one, string other) {
          const Object &a = game.scene[one], &b = game.scene[other];
          // The distance between the objects' own positions: with differences of 3 and 4 it is 5.
          // No parent is taken into account, so the number means a distance on screen only if both
          // hang in the same frame.
          return std::hypot(a.pos_x - b.pos_x, a.pos_y - b.pos_y);
        }},
       {"CheaterStep", [&game](Value /*room*/) { AskConsole(game, "Step"); }},
       {"CheaterUpdateRoom", [&game](string room) { AskConsole(game, "UpdateRoom", {room}); }},
       {"CheaterUpdateSubroom", [&game](string place) { CheaterUpdateSubroom(game, place); }},
       {"BlockSubroomClose", [&game](bool block) { game.iface->BlockSubroomClose(block); }},
       {"InventoryOpen", [&game] { game.iface->InventoryOpen(); }},
       {"InventoryClose", [&game] { game.iface->InventoryClose(); }},
       {"InventoryShowObject", [&game](string item) { game.iface->InventoryShowObject(item); }},
       {"InventoryItemAdd",
        [&game](string item, optional<string> from) {
          // The item comes without an end action here; InventoryComplexItemAdd is the one that
          // takes an action to follow.
          game.iface->InventoryItemAdd(item, from.value_or(""));
        }},
       {"InventoryItemRemove", [&game](string item) { game.iface->InventoryItemRemove(item); }},
       {"InventoryAutoHideSet", [&game](bool on) { game.iface->InventoryAutoHideSet(on); }},
       {"InventoryAutoHideGet", [&game] { return game.iface->InventoryAutoHideGet(); }},
       {"ComplexInvShow", [&game](string close_up) { game.iface->ComplexInvShow(close_up); }},
       {"ComplexInvHide", [&game] { game.iface->ComplexInvHide(); }},
       {"GetCurrentComplexInv", [&game] { return game.iface->GetCurrentComplexInv(); }},
       {"TaskPanelTaskMark",
        [&game](string scene, string task) { game.iface->TaskPanelTaskMark(scene, task); }},
       {"TaskPanelTaskUnmark",
        [&game](string scene, string task) { game.iface->TaskPanelTaskUnmark(scene, task); }},
       {"TaskPanelHoHintShow", [&game] { game.iface->TaskPanelHoHintShow(); }},
       {"ItemPanelHoHintShow", [&game] { game.iface->ItemPanelHoHintShow(); }},
       {"ItemPanelTryToComplete", [&game] { game.iface->ItemPanelTryToComplete(); }},
       {"EnableZoom", [&game](bool on) { game.iface->EnableZoom(on); }},
       {"EnableHoZoom",
        [&game](string object, bool on, optional<bool> only_object) {
          game.iface->EnableHoZoom(object, on, only_object.value_or(false));
        }},
       {"ButtonHintReload", [&game](double fraction) { game.iface->ButtonHintReload(fraction); }},
       {"ButtonHintGetTime", [&game] { return game.iface->ButtonHintGetTime(); }},
       {"ButtonSkipReload",
        [&game](double fraction, optional<double> multiplier) {
          // Without a multiplier 1 is used, which leaves the reload at its usual pace.
          game.iface->ButtonSkipReload(fraction, multiplier.value_or(1));
        }},
       {"ButtonSkipGetTime", [&game] { return game.iface->ButtonSkipGetTime(); }},
       {"SetTask",
        [&game](string task) {
          // The pointer is null when there is no such widget, and the call is then dropped. The
          // two key task operations and DialogTaskShow keep to the same rule, so data can call
          // them without asking first.
          if (auto* button = game.iface->button_task) button->SetTask(task);
        }},
       {"KeyTaskAdd",
        [&game](string task, Value /*runtime*/, optional<string> end) {
          if (auto* button = game.iface->button_task) {
            // The end action is made only if the button exists. Without the button it is not run
            // either, so nothing important may depend on it alone. The runtime argument is
            // ignored.
            button->KeyTaskAdd(task, EndAction(game, end));
          }
        }},
       {"KeyTaskDone",
        [&game](optional<bool> tell) {
          if (auto* button = game.iface->button_task) button->KeyTaskDone(tell.value_or(false));
        }},
       {"KeyUpdate", [&game] { game.iface->KeyUpdate(); }},
       {"DialogTaskShow",
        [&game](optional<string> task, optional<string> state, optional<string> end) {
          if (auto* popup = game.iface->dialog_task) {
            // A missing state becomes "current_task", while a missing task is passed on as such
            // for the popup to deal with.
            popup->DialogTaskShow(task, state.value_or("current_task"), EndAction(game, end));
          }
        }},
       {"DialogTaskHide", [&game] { game.iface->DialogTaskHide(); }},
       {"MapShow", [&game] { game.iface->MapShow(); }},
       {"LockMapRm", [&game](string room, bool lock) { game.iface->LockMapRm(room, lock); }},
       {"DialogHintShow", [&game](string room) { game.iface->DialogHintShow(room); }},
       {"DialogHintHide", [&game] { game.iface->DialogHintHide(); }},
       {"BBTShow", [&game](string text) { game.iface->BBTShow(text); }},
       {"BBTHide", [&game] { game.iface->BBTHide(); }},
       {"DialogShow", [&game](string text) { game.iface->DialogShow(text); }},
       {"DialogHide", [&game] { game.iface->DialogHide(); }},
       {"PopupShow", [&game](string text) { game.iface->PopupShow(text); }},
       {"PopupHide", [&game] { game.iface->PopupHide(); }},
       {"TutorialShow",
        [&game](string text, optional<bool> lock) {
          // The text is shown without a lock on the game unless one is asked for.
          game.iface->TutorialShow({.text = text, .lock = lock.value_or(false)});
        }},
       {"TutorialHide",
        [&game](optional<bool> force) { game.iface->TutorialHide(force.value_or(false)); }},
       {"PanelNotificationShow",
        [&game](string text, optional<int> count) {
          // The count stays optional, so a note without a number differs from one that shows 0.
          game.iface->PanelNotificationShow({.text = text, .count = count});
        }},
       {"PanelNotificationHide", [&game] { game.iface->PanelNotificationHide(); }},
       {"ButtonMouseEnterAnim", [hover](string sender, optional<string>,
                                        optional<string> focus) { hover(sender, focus, true); }},
       {"ButtonMouseLeaveAnim", [hover](string sender, optional<string>,
                                        optional<string> focus) { hover(sender, focus, false); }},
       {"StrategyGuideShow",
        [&game](optional<int> page) { game.iface->StrategyGuideShow(page); }}});

  // Both helpers add to "interface", so they must stand between that module and the next.
  AddWidgetOperations(game, *modules.back());
  AddAwardOperations(game, *modules.back());

  // Keeps the counting of achievements apart from the operations that show or collect them, which
  // were added to "interface" just above.
  module(
      "interface_impl",
      {{"StartHoAchievements", [&game](string scene) { game.awards->StartHoAchievements(scene); }},
       {"StartMgAchievements", [&game](string name) { game.awards->StartMgAchievements(name); }},
       {"CountTaskHoAchievement", [&game] { game.awards->CountTaskHoAchievement(); }},
       {"CountHintHoAchievement", [&game] { game.awards->CountHintHoAchievement(); }},
       {"TaskHoWithoutHintFailed", [&game] { game.awards->TaskHoWithoutHintFailed(); }},
       {"StopHoAchievements", [&game] { game.awards->StopHoAchievements(); }},
       {"ShowHoAchievements", [&game] { game.awards->ShowHoAchievements(); }},
       {"CountSkipMgAchievement", [&game] { game.awards->CountSkipMgAchievement(); }},
       {"ShowMgAchievements", [&game] { game.awards->ShowMgAchievements(); }},
       {"LastHoCheckAchievement", [&game] { game.awards->LastHoCheckAchievement(); }},
       {"LastMgCheckAchievement", [&game] { game.awards->LastMgCheckAchievement(); }},
       {"SaveAchievementsTimers", [&game](optional<string> room) {
          // Without a room an empty name is passed, and Iface decides what it stands for.
          game.iface->SaveAchievementsTimers(room.value_or(""));
        }}});

  // Holds what depends on the device. Only TapDown, Scale and LogEvent change their arguments on
  // the way.
  module("port",
         {{"TapDown",
           [&game](optional<double> seconds) { game.port->TapDown(seconds.value_or(0.7)); }},
          {"TapDownLocker", [&game](bool on) { game.port->TapDownLocker(on); }},
          {"TapDownEnd", [&game] { game.port->TapDownEnd(); }},
          {"GrmEventLightOn", [&game](string glow) { game.port->GrmEventLightOn(glow); }},
          {"GrmEventLightOff", [&game](string glow) { game.port->GrmEventLightOff(glow); }},
          {"Scale",
           [&game](Value enable, optional<string> room) {
             // The recorded room serves as the default when scaling is switched on without a room.
             // Before any room is recorded it is "rm_intro".
             const string recorded = game.navigation->GetCurrentRoom().value_or("rm_intro");
             // Only the number 1 switches scaling on. For any other value the room is ignored and
             // an empty name is sent, the same that GotoSubRoom uses to clear the scale.
             game.port->Scale(enable == 1 ? room.value_or(recorded) : "");
           }},
          {"ShowPopUpHO", [&game](string text) { game.port->ShowPopUpHO(text); }},
          {"DebugEndTimer", [&game] { game.LogTrace({"DebugEndTimer"}); }},
          {"LogEvent",
           [&game](string event, string status, Value result) {
             // A result that was left out is logged as "close". Other values, 0 and false
             // included, are kept as they are, because only null is replaced.
             game.port->LogEvent(event, status, result.is_null() ? Value("close") : result);
           }},
          {"topParentIsStorage",
           [&game](string object) { return game.port->topParentIsStorage(object); }},
          {"isPortable", [&game] { return game.port->isPortable(); }},
          {"inDevices", [&game] { return game.port->inDevices(); }},
          {"isTablet", [&game] { return game.port->isTablet(); }},
          {"ios_lang", [&game] { return game.port->ios_lang(); }}});

  // Both have a GotoRoom and a CloseSubRoom, so the order counts.
  game.engine.modules.Alias("cmn", {"common", "common_impl"});
  // The reverse order of "cmn". For CloseSubRoom "cmn" thus means the one that goes to navigation,
  // and "ld" the one that goes to the places of a story.
  game.engine.modules.Alias("ld", {"common_impl", "common"});
  game.engine.modules.Alias("int", {"interface"});
  game.engine.modules.Alias("level_inv", {"levelext_inv", "levelscr_inv"});  // of any chapter
  // Handing over the vector moves only the pointers, so the modules stay at the addresses they
  // were made at.
  return modules;
}

}  // namespace game
