// The attic behind the bookcase, where the school keeps what has been played. Three drawers choose
// what the crooked frame shows: a minigame, a hidden-object scene or the secret game.

#include "game/levels/common/library.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/levelscr/rm_secretroomscr/replays.h"
#include "game/levels/levelscr/rm_secretroomscr/secret_game.h"
#include "game/shared/chapters.h"
#include "game/shared/dialogs/dialogs.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"
#include "game/shared/place.h"
#include "game/shared/save.h"

namespace game::secretroom {
namespace {

constexpr double kPanelTime = 0.5, kArrowsTime = 0.2, kPreviewTime = 0.3;
constexpr const char* kHiddenWidgets[] = {"int_inventory", "int_button_hint", "int_button_guide",
                                          "int_button_menu", "int_itempanel"};

std::string OutOfAll(int index) { return std::to_string(index) + "/" + std::to_string(kEntries); }

// Furnishes the room at its first opening, then reacts to operations that are registered by name.
// Tabs and previews are swapped by fades, and the room's input stays off while one runs, so that a
// second click can't start another halfway. state_ holds the choice, and a change of tab or page
// goes to the save as soon as it is made.
class Hub : public PlaceModule {
 public:
  explicit Hub(Game& game) : PlaceModule(game, kHub), replays_(game, state_), secret_game_(game) {
    RegisterHub();
    RegisterGames();
  }

  void Init() override {}

  void PreOpen() override {
    game_.sounds->SoundTheme("reserved/aud_ho_mus", true);
    game_.sounds->SoundEnvStop();
    // The room can open more than once in a chapter load, and the previews must not be created
    // twice. LoadState comes first because the panel, the captions and the previews are all set
    // from state_.
    if (!std::exchange(furnished_, true)) {
      LoadState();
      ShowOpenTab();
      CreatePreviews(kScenesTab, kScenes, "hidden_object");
      CreatePreviews(kMinigamesTab, kMinigames, "mini_games");
    }
    ShowWidgets(false);
    game_.iface->BBTHide();  // or a line about the game that was left follows into all the others
    StyleCaptions();
  }

  void Open() override {
    game_.iface->WidgetSetInput("int_button_hint", false);
    if (const auto times = secret_game_.TakeResult()) ShowTime(*times);
  }

  // The time panel may still be up when the player leaves; detached here, it isn't left over at
  // the next opening.
  void Close() override {
    game_.sounds->SoundThemeStop();
    ShowWidgets(true);
    Part("obj", "time").Detach();
  }

 private:
  void RegisterHub() {
    using Seconds = std::optional<double>;
    RegisterOperations(*this, {{"UpdateScr", &Hub::UpdateScr},
                               {"CloseScr", &Hub::CloseScr},
                               {"ActivateScr", &Hub::ActivateScr},
                               {"ClkArrow", &Hub::ClkArrow},
                               {"MgNext", [this](int step) { Page(kMinigamesTab, step); }},
                               {"HoNext", [this](int step) { Page(kScenesTab, step); }},
                               {"Play", &Hub::Play},
                               {"Reset", &Hub::ResetSelected},
                               {"ButtonDownExit", &Hub::ButtonDownExit},
                               {"ButtonMouseEnter", &Hub::ButtonMouseEnter},
                               {"ButtonMouseLeave", &Hub::ButtonMouseLeave},
                               {"ClkTimeBtn", &Hub::ClkTimeBtn},
                               {"HideTime", &Hub::HideTime},
                               {"ShowTime", [this](Seconds old_time, Seconds new_time,
                                                   Seconds cur_time, std::optional<bool> first) {
                                  ShowTime({old_time, new_time, cur_time, first.value_or(false)});
                                }}});
  }

  void RegisterGames() {
    RegisterOperations(*this, {{"PlayMg", [this] { replays_.PlayMg(); }},
                               {"PlayHo", [this] { replays_.PlayHo(); }},
                               {"ReloadMg", [this] { replays_.ReloadMg(); }},
                               {"GetCurrentRoom", [this] { return replays_.GetCurrentRoom(); }},
                               {"PlaySg", [this] { secret_game_.PlaySg(); }},
                               {"FailedWithoutHint", [this] { secret_game_.FailedWithoutHint(); }},
                               {"FailedLess6min", [this] { secret_game_.FailedLess6min(); }},
                               {"FailedLess12min", [this] { secret_game_.FailedLess12min(); }},
                               {"GrantResults", [this] { secret_game_.GrantResults(); }}});
    // The library calls these from gates and wins.
    DefineAction("GotoRoom", [this](const std::string& room) { replays_.GotoRoom(room); });
    // The argument is ignored: the reset goes to the selected entry, so the selection has to stay
    // the same while its game is played.
    DefineAction("ResetMgGame", [this](const std::string&) { replays_.ResetMgGame(); });
    DefineAction("ResetHoGame", [this](const std::string&) { replays_.ResetHoGame(); });
  }

  /// "obj_secretroomscr_arrows" for "obj" and "arrows".
  static std::string Name(const std::string& kind, const std::string& part) {
    return kind + "_secretroomscr_" + part;
  }
  Object& Part(const std::string& kind, const std::string& part) const {
    return scene[Name(kind, part)];
  }
  Object& Room() const { return scene[kHub]; }
  Object& Panel(Tab tab) const { return Part("obj", NameOf(tab)); }
  Object& TabButton(Tab tab) const { return Part("spr", "button_" + NameOf(tab)); }
  static std::string Preview(Tab tab, int index) {
    return Name("spr", NameOf(tab) + "_" + std::to_string(index));
  }
  void Click() { game_.sounds->SoundSfx("reserved/aud_click_menu"); }

  // --- coming in

  Value& SavedState() const { return game_.save.progress["scr"].events[kHubEvent].state; }
  void SaveState() { SavedState() = state_.Save(); }

  void LoadState() {
    state_ = HubState::Load(SavedState());
    // Load replaces a bad number, so saving its result again and comparing shows whether it had
    // to: a stored tab of 7 comes back as 1. Null means that nothing has been stored yet, which
    // deserves no warning.
    if (!SavedState().is_null() && SavedState() != state_.Save()) {
      game_.LogTrace({"WARNING: the saved state of the secret room is damaged"});
    }
    SaveState();
  }

  // Sets at once what UpdateScr reaches by fades, and needs state_ to be loaded. The button of the
  // open tab takes no input, because there is nothing to switch to.
  void ShowOpenTab() {
    const Tab tab = state_.tab_current;
    Object& panel = Panel(tab);
    panel.AttachTo(Room());
    panel.visible = panel.input = true;
    panel.alp = 1;
    Part("obj", "arrows").alp = Announce(tab);
    TabButton(tab).input = false;
  }

  // The previews of a tab lie on one another at the same place, and just the selected one is
  // opaque, so paging only has to fade two of them.
  void CreatePreviews(Tab tab, const Catalogue& entries, const std::string& folder) {
    int index = 0;
    for (const Entry& entry : entries) {
      Object& preview = scene.Create(Preview(tab, ++index), engine::Kind::kSprite);
      preview.res = "assets/levels/levelscr/rm_secretroomscr/" + folder + "/" + entry.module;
      Put(preview, {664, 440});
      preview.ang = 0.07;
      preview.width = 440;
      preview.height = 330;
      preview.alp = index == state_.Selection(tab);
      preview.input = false;
      preview.AttachTo(Panel(tab));
    }
    WriteCaption(tab);
    Part("txt", NameOf(tab) + "_counter").text = OutOfAll(state_.Selection(tab));
  }

  // For the tabs with a list only: any tab but the minigames is taken for the scenes.
  void WriteCaption(Tab tab) {
    const Entry& entry = tab == kMinigamesTab ? state_.Minigame() : state_.Scene();
    Part("txt", NameOf(tab) + "_caption").text = "pop_" + ShortName(entry.module);
  }

  void ShowWidgets(bool on) {
    for (const char* widget : kHiddenWidgets) {
      game_.iface->WidgetSetVisible(widget, on, false);
      game_.iface->WidgetSetInput(widget, on);
    }
  }

  void StyleCaptions() {
    std::vector<std::pair<std::string, std::optional<double>>> texts;
    for (const std::string button :
         {"minigames", "hogames", "play", "secretgame", "reset", "secretgame_time"}) {
      texts.emplace_back(Name("txt", "button_" + button), std::nullopt);
    }
    const auto [outline, colour] = Library::ButtonTextOutlineColor();
    game_.library->SetButtonTextColor(texts, {.size = 18, .outline = outline, .colour = colour});
  }

  // --- tabs

  static bool IsTab(int index) { return index >= kMinigamesTab && index <= kSecretGameTab; }

  /// Title, counter and the input of the arrows. True when the tab has a list for them.
  bool Announce(Tab tab) {
    Part("txt", "panel").text = "str_secretgame_" + NameOf(tab);
    const bool list = tab != kSecretGameTab;
    if (list) Part("txt", "arrow_counter").text = OutOfAll(state_.Selection(tab));
    return Part("obj", "arrows").input = list;
  }

  void ActivateScr(bool input, std::optional<std::string> object) {
    Part("obj", "buttons").input = input;
    if (object) scene[*object].input = input;
  }

  void UpdateScr(int index) {
    // The open tab is refused, since old and new would be the same panel and the end of the fade
    // would detach it.
    if (!IsTab(index) || index == state_.tab_current) return;
    const Tab old = state_.tab_current, tab = static_cast<Tab>(index);
    Click();
    ActivateScr(false, kHub);
    FadeTo(Part("obj", "arrows"), Announce(tab), kArrowsTime);
    Panel(tab).visible = true;
    Panel(tab).AttachTo(Room());
    Fade(Panel(tab), {0, 1, kPanelTime, 0});
    // tab_current follows only when the old panel has faded, so the state, the save and the input
    // of the panels change together. Until then the room's input is off, and no click can start a
    // second switch from the old tab_current.
    Fade(Panel(old), {0.5, 0, kPanelTime, 0}, [this, old, tab] {
      ActivateScr(true, kHub);
      Panel(tab).input = TabButton(old).input = true;
      Panel(old).input = TabButton(tab).input = false;
      Panel(old).Detach();
      state_.tab_current = tab;
      SaveState();
    });
  }

  void CloseScr(int index) {
    if (!IsTab(index)) return;
    Click();
    Room().input = false;
    Object& panel = Panel(static_cast<Tab>(index));
    // panel refers to an object of the scene, not to a local one, so the callback can use it after
    // CloseScr has returned.
    FadeTo(panel, 0, kPanelTime, 0, [this, &panel] {
      panel.visible = panel.input = false;
      panel.AttachTo("hub_secretroomscr");
      Room().input = true;
    });
  }

  void ClkArrow(int step) {
    // The secret game has no list, and Selection would give it the index of the scenes.
    if (state_.tab_current != kSecretGameTab) Page(state_.tab_current, step);
  }

  void Page(Tab tab, int step) {
    Click();
    // Copied into the callback of the fade, as it is needed after Page has returned.
    const auto let_click = [this](bool on) {
      ActivateScr(on, Name("obj", "arrows"));
      Room().input = on;
    };
    let_click(false);
    int& index = state_.Selection(tab);
    // Only the sign of step counts, and 0 goes forward. Adding kEntries keeps the left side of %
    // from being negative: with 13 entries, a step back from 1 gives (0 + 13 - 1) % 13 + 1 = 13,
    // and a step on from 13 gives 26 % 13 + 1 = 1.
    const int old =
        std::exchange(index, (index - 1 + kEntries + (step < 0 ? -1 : 1)) % kEntries + 1);
    Fade(scene[Preview(tab, index)], {0, 1, kPreviewTime, 0});
    // Clicks return when the old preview has gone; otherwise two fades could run against each
    // other on the same preview.
    Fade(scene[Preview(tab, old)], {1, 0, kPreviewTime, 0}, [let_click] { let_click(true); });
    Part("txt", "arrow_counter").text = OutOfAll(index);
    WriteCaption(tab);
    SaveState();
  }

  // --- buttons

  void Play() {
    switch (state_.tab_current) {
      case kMinigamesTab:
        return replays_.PlayMg();
      case kScenesTab:
        return replays_.PlayHo();
      case kSecretGameTab:
        return secret_game_.PlaySg();
    }
  }

  // The resets in Replays do nothing without a win, so GiveUp records one first. That way a game
  // left half played is cleared too, and the chapter is reloaded.
  void ResetSelected() {
    Click();
    switch (state_.tab_current) {
      case kMinigamesTab:
        replays_.GiveUp(state_.Minigame());
        return replays_.ResetMgGame();
      case kScenesTab:
        replays_.GiveUp(state_.Scene());
        return replays_.ResetHoGame();
      case kSecretGameTab:
        return secret_game_.AskToReset();
    }
  }

  void ButtonDownExit() {
    Click();
    game_.dialogs->Leave([this] {
      game_.engine.ChooseCursor(CURSOR_DEFAULT);
      game_.save.is_scr = true;
      game_.chapters->LevelSwitch("menu", "game");
    });
  }

  void ButtonMouseEnter(const std::string& button) {
    game_.sounds->SoundSfx("reserved/aud_guidance");
    game_.library->Hover("secretroomscr_button_" + button, true, Library::ButtonTextColorEnter());
  }

  void ButtonMouseLeave(const std::string& button) {
    game_.library->Hover("secretroomscr_button_" + button, false, Library::ButtonTextColorLeave());
  }

  // --- the times of the secret game

  void ClkTimeBtn() {
    Click();
    const auto best = secret_game_.BestTime();
    // Without a best time the panel would have nothing to show, so a dialog takes its place.
    if (!best) return game_.iface->DialogShow("str_dialog_common_not_start_sgm");
    ShowTime({.cur_time = best});
  }

  void ShowTime(const Times& times) {
    // The panel is used again for different results, so each text is shown or hidden every time:
    // from ClkTimeBtn just cur_time has a value.
    for (const auto& [key, time] : {std::pair{"old_time", times.old_time},
                                    {"new_time", times.new_time},
                                    {"cur_time", times.cur_time}}) {
      Object& text = Part("txt", key);
      text.visible = time.has_value();
      if (time) text.param0 = MinutesAndSeconds(*time);
    }
    // Set in both cases, or the place from an earlier result would remain.
    Part("txt", "new_time").pos_y = times.first ? 0 : -50;
    Object &panel = Part("obj", "time"), &button = Part("spr", "button_time");
    panel.AttachTo(Room());
    // The button takes clicks only when the panel has faded in, so a click on it can't start the
    // opposite fade during this one.
    button.input = false;
    Fade(panel, {0, 1, kPanelTime, 0}, [&button] { button.input = true; });
  }

  void HideTime() {
    Click();
    // Off at once, so that a second click doesn't start the fade again; ShowTime gives it back.
    Part("spr", "button_time").input = false;
    Object& panel = Part("obj", "time");
    Fade(panel, {1, 0, kPanelTime, 0}, [&panel] { panel.Detach(); });
  }

  // replays_ reads the selection through a reference to this object, so LoadState assigns to it in
  // place. It is declared before replays_ and so outlives it.
  HubState state_;
  Replays replays_;
  SecretGame secret_game_;
  bool furnished_ = false;  // in this chapter load
};

const Registration kHubModule("assets/levels/levelscr/rm_secretroomscr/mod_secretroomscr",
                              Make<Hub>);

}  // namespace
}  // namespace game::secretroom
