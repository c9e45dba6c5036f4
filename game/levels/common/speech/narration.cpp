/*
 * Picks the narrator's text for an id, checks that it may be shown and hands it to the black bar.
 * The public methods come down to Show, which logs a missing text and tells the developer's
 * console before the bar appears. Which of several texts comes next is kept in the save, so the
 * turn goes on after a load.
 */
#include "game/levels/common/speech/narration.h"

#include <algorithm>

#include "game/levels/common/story/flags.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/save.h"

namespace game {

bool Narration::TextsOn() const {
  return game_.save.gamemode != kCustom || game_.save.gamemode_custom.text;
}

// Draws until the number differs from the last one. With a last number within 1 to count, count
// has to be at least 2 or the loop never ends; a last number of 0 rules nothing out.
int Narration::Another(int count, int last) const {
  int number;
  do {
    number = game_.engine.random.Whole(1, count);
  } while (number == last);
  return number;
}

/// A developer sees which place wanted an item, or is taken to the moment before its use.
void Narration::TellConsole(const std::string& id) {
  if (!game_.engine.modules.Find("cheater")) return;
  const bool need = id.starts_with("need_");
  // "need_rope" becomes "use_rope", the event that the missing item belongs to.
  const std::string event = need ? "use_" + id.substr(5) : id;
  const bool known = game_.save.Event(game_.save.currentprogress, event);
  if (!engine::IsSet(AskConsole(game_, "InsertFastExecuter"))) {
    if (need && known) AskConsole(game_, "BbtPrg", {event});
    return;
  }
  game_.LogTrace({"cheater.InsertFastExecuterFunc", event});
  if (known) {
    AskConsole(game_, "InsertFastExecuterFunc", {event});
  } else {
    game_.LogTrace({"ERROR: cheater.InsertFastExecuterFunc prg not finded -> " + event});
    AskConsole(game_, "InsertFastExecuter", {false});
  }
}

void Narration::Show(const std::string& id, const std::string& key, const Speaker& speaker) {
  if (!game_.engine.strings.Has(key)) {
    game_.LogTrace({"WARNING: not TEXT <" + key + "> in string"});
  }
  TellConsole(id);
  game_.iface->BBTShow(key, speaker);
}

void Narration::ShowBbt(const std::string& id, const Speaker& speaker) {
  // Words with a face beside them are shown even where custom mode has turned the texts off.
  if (speaker.character.empty() && !TextsOn()) return;
  Show(id, "bbt_" + id, speaker);
}

void Narration::ShowBbtOf(const std::string& id, int count, bool random) {
  if (count <= 1) return ShowBbt(id);
  if (!TextsOn()) return;
  const std::string key = "bbt_" + id;
  double& saved = game_.save.bbt.try_emplace(key, 1).first->second;
  // The saved number may be higher than the count of texts there are now, hence the clamp.
  int number = static_cast<int>(std::clamp(saved, 1.0, static_cast<double>(count)));
  if (random) {
    saved = number = Another(count, number);
  } else {
    // In turn, the save holds the text to show next: of 3 texts, 2 is shown and 3 saved, then 3 is
    // shown and 3 % 3 + 1 = 1 saved.
    saved = number % count + 1;  // the next one
  }
  Show(id, key + "_" + std::to_string(number));
}

// True means that the text exists, even if custom mode keeps it from being shown.
bool Narration::ShowBbtIfExist(const std::string& id, const Speaker& speaker) {
  if (!game_.engine.strings.Has("bbt_" + id)) return false;
  ShowBbt(id, speaker);
  return true;
}

bool Narration::ShowBbtOpn(const std::string& room, const Speaker& speaker) {
  return ShowBbtIfExist("opn_" + ShortName(room), speaker);
}

bool Narration::ShowBbtAfter(const std::string& event, const Speaker& speaker) {
  return ShowBbtIfExist("after_" + event, speaker);
}

void Narration::WrongApply() {
  double& last = game_.save.wrongapply["wrongapply"];
  // A new save starts at 0, so the first time any of the four can come.
  last = Another(4, static_cast<int>(std::clamp(last, 0.0, 4.0)));
  ShowBbt("wrongapply_" + std::to_string(static_cast<int>(last)));
}

}  // namespace game
