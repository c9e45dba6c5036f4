// The trophy cabinet: which badges the player has won, and what earns the others.

#include <algorithm>
#include <span>

#include "game/levels/common/library.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/timers.h"
#include "game/levels/menu/collections/collection_screen.h"
#include "game/shared/interface/iface.h"

namespace game::achievements {
namespace {

// Each name is a key in the saved flags and also part of the names of the badge's objects in the
// scene, so the two must agree.
constexpr const char* kSingles[] = {
    "ho_complete_task_3",  "ho_complete_task_5", "ho_complete_task_10",
    "ho_less_1min",        "ho_more_10min",      "ho_without_hint_all",
    "mg_without_skip_all", "miniature_all",      "morph_all",
    "puzzle_all",          "coll_all",           "mg_less_1min",
    "sgm_wingame"};
// One badge stands for each pair of a streak and a step, named like "ho_less_3min_5".
constexpr std::pair<const char*, double Streaks::*> kStreaks[] = {
    {"ho_without_hint", &Streaks::ho_without_hint},
    {"mg_without_skip", &Streaks::mg_without_skip},
    {"ho_less_3min", &Streaks::ho_less_3min}};
constexpr int kSteps[] = {1, 3, 5, 10};

// PreOpen lists the won badges and shows them, and Open goes through that list to celebrate those
// not seen here before. A click on a badge fills the one panel that all of them share.
class Cabinet : public CollectionScreen {
 public:
  explicit Cabinet(Game& game) : CollectionScreen(game, "achievements") {
    RegisterOperations(
        *this, {{"ClkAch", &Cabinet::ClkAch},
                {"AchMouseEnter", [this](const std::string& badge) { Glow(badge, true); }},
                {"AchMouseLeave", [this](const std::string& badge) { Glow(badge, false); }}});
  }

  void Init() override {
    const std::string language = game_.port->ios_lang();
    // These two languages get a font size of their own; the rest keep what the scene sets.
    if (language != "de" && language != "fr") return;
    Part("txt", "name").fontsize = Part("txt", "description").fontsize = 20;
  }

  void PreOpen() override {
    achievements_show_ = false;
    // An animation still running from the last visit would otherwise go on changing the scale
    // after it is set to 0.
    Panel().StopAnimation("scale_xy");
    Panel().scale_x = Panel().scale_y = 0;
    ShowBadges();
    game_.sounds->SoundTheme(kTheme, true);
  }

  void Open() override {
    ShowWidgets(false);
    game_.sounds->SoundEnv("reserved/aud_achievements_env");
    // Relies on the list that PreOpen has just built, so only won badges can be marked as shown.
    for (const std::string& badge : first_list_) MarkIfNew(badge);
  }

  void Close() override { ShowWidgets(true); }

 private:
  Object& Panel() const { return Part("spr", "achievement_back"); }
  void Glow(const std::string& badge, bool on) const {
    game_.library->Focus(Part("spr", badge + "_focus").name(), on);
  }

  void ShowWidgets(bool on) const {
    // Open and Close both pass this test, so widgets that were not hidden are not switched on
    // either. The test for the menu is needed here as well, since ShowHud's own covers only its
    // own widgets.
    if (game_.is_inmenunow || game_.chapter.Replays()) return;
    ShowHud(on);
    game_.iface->WidgetSetVisible("int_dialog_task", on, true);
    game_.iface->WidgetSetInput("int_dialog_task", on);
  }

  void ShowBadges() {
    // The module outlives a visit, and without this the badges would be listed twice the next
    // time.
    first_list_.clear();
    const auto show = [this](const std::string& badge, bool won) {
      Part("spr", badge).alp = won;
      if (won) first_list_.push_back(badge);
    };
    const Achievements& saved = Collected();
    for (const char* badge : kSingles) {
      // Looked up with find, so a badge without an entry counts as not won and none is added to
      // the save.
      const auto flag = saved.flag.find(badge);
      show(badge, flag != saved.flag.end() && flag->second);
    }
    for (const auto& [streak, counter] : kStreaks) {
      for (const int step : kSteps) {
        // A counter of 4 wins the badges for 1 and 3, but not those for 5 and 10. The inner
        // parentheses make a string first; two plain character pointers could not be added.
        show(streak + ("_" + std::to_string(step)), saved.counter.*counter >= step);
      }
    }
  }

  void MarkIfNew(const std::string& badge) {
    // Indexing creates the entry if there is none, and whatever is not true counts as new. Badges
    // seen before have their sparks switched off.
    Value& shown = Collected().done[badge];
    Object& sparks = Part("fx", badge);
    sparks.active = sparks.visible = shown != true;
    if (shown == true) return;
    shown = true;
    sparks.StartEmitter();
    // Sparks start for each new badge, but those marked within the same half second share one
    // sound.
    if (std::exchange(sounding_, true)) return;
    game_.timers->StartTimer(0.5, [this] { sounding_ = false; });
    game_.sounds->SoundSfx("reserved/aud_show_achievement_room");
  }

  void ClkAch(const std::string& badge) {
    // The panel grows on the first click of a visit. Later clicks only change its text.
    if (!std::exchange(achievements_show_, true)) {
      Panel().Animate("scale_xy", {{.a = 0, .b = 0}, {.time = 0.5, .a = 1, .b = 1}});
    }
    Part("txt", "name").text = "str_achievement_" + badge;
    Part("txt", "description").text = "str_achievement_" + badge + "_description";
    // Runs after the usual description is set, because TellHowMany replaces it only while the
    // collection is incomplete.
    if (badge == "morph_all") TellHowMany("morphtrash", Collected().morphtrash);
    if (badge == "coll_all") TellHowMany("card", Collected().card);
    if (badge == "puzzle_all") TellHowMany("puzzle", Collected().puzzle);
    ClickSound();
  }

  /// While some are missing.
  void TellHowMany(const std::string& kind, std::span<const bool> found) const {
    // With 7 of 12 found, the text gets "7" and "12" as its parameters. With all found it returns
    // early and the usual description stays.
    const auto count = std::ranges::count(found, true);
    if (count == std::ssize(found)) return;
    Object& text = Part("txt", "description");
    text.text = "str_achievement_" + kind;
    text.param0 = std::to_string(count);
    text.param1 = std::to_string(found.size());
  }

  std::vector<std::string> first_list_;  // the badges that are won
  bool achievements_show_ = false;       // the panel is open
  bool sounding_ = false;                // many new badges sound as one
};

const Registration kModule("assets/levels/menu/rm_achievements/mod_achievements", Make<Cabinet>);

}  // namespace
}  // namespace game::achievements
