// Every event of the chapter in its order. A click brings the story to that event.
#include <algorithm>
#include <map>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/record_list.h"
#include "game/shared/names.h"

namespace game::cheater {
namespace {

Colour Darker(Colour colour, double by) {
  const auto lower = [by](double channel) { return channel > by ? channel - by : channel; };
  return {lower(colour.r), lower(colour.g), lower(colour.b)};
}

Colour ColourOfEvent(const std::string& event, bool done) {
  static const std::map<std::string, Colour> kByKind = {
      {"use_", {1, 0.8, 0.8}},   {"get_", {0.8, 1, 0.8}},   {"opn_", {0, 0, 0}},
      {"win_", {0.9, 0.3, 0.9}}, {"mmg_", {1, 0.65, 0.65}}, {"dlg_", {0, 0.8, 0.8}}};
  // The first four characters decide, and an unknown kind gets the default colour. A done "get_"
  // event goes from (0.8, 1, 0.8) to (0.4, 0.6, 0.4).
  const auto kind = kByKind.find(event.substr(0, 4));
  const Colour colour = kind == kByKind.end() ? Colour{} : kind->second;
  return done ? Darker(colour, 0.4) : colour;
}

/// "get_plank" of "get_plank2"; nothing without a number.
std::optional<std::string> WithoutNumber(const std::string& event) {
  // For "get_plank2" this is 9 of 10 characters. If there are only digits, npos plus one wraps to
  // 0 and the base is empty.
  const size_t end = event.find_last_not_of("0123456789") + 1;
  if (end == event.size()) return std::nullopt;
  return event.substr(0, end);
}

// Fill makes the records for one window of the event list, and each record carries its own click
// and hover handlers. The colours are kept aside so that hovering can shade records and restore
// them.
class ProgressList : public RecordList {
 public:
  ProgressList(Game& game, Cheater& console)
      : RecordList(game, console, "progress", console.column.progress) {
    RegisterOperations(console,
                       {{"ShowProgress", [this](std::optional<int> shift) { Show(shift); }},
                        {"ProgressCheckDown", [this] { ProgressCheckDown(); }}});
  }

 private:
  bool Fill(int shift) override {
    console_.executor().InsertFastExecuter = false;
    // The shift counts in columns, and the window holds COLUMN_MAX_COUNT of them. With 10 lines, 3
    // columns and shift 1 it would span numbers 11 to 40.
    const int first = Cheater::LINE_MAX_COUNT * shift + 1;
    const int last = Cheater::LINE_MAX_COUNT * (shift + Cheater::COLUMN_MAX_COUNT);
    colours_.clear();
    int position = 0, listed = 0;
    for (const std::string& event : game_.chapter.progress_names) {
      // The position counts all events, while the listed number counts only those not left out.
      // They differ as soon as a done event is hidden.
      ++position;
      const bool done = game_.flags->Done(event);
      if (done && !console_.is_show_done) continue;
      ++listed;
      if (listed >= first && listed <= last) AddEvent(event, done, position, listed);
    }
    // The number of events left out, which is 0 while done ones are shown.
    console_.column.done_amount = position - listed;
    // A former call that listed more events may have left records under these numbers.
    for (int left_over = listed + 1; left_over <= position; ++left_over) DetachRecord(left_over);
    // True when events remain beyond the window.
    return listed > last;
  }

  void AddEvent(const std::string& event, bool done, int position, int number) {
    colours_[number] = ColourOfEvent(event, done);
    CreateRecord({.obj_num = number,
                  .text = event,
                  .colour = colours_[number],
                  .text_colour = event.starts_with("opn_") ? Colour{} : Colour{0, 0, 0},
                  .letters = Letters(event),
                  .framed = GivesComplexItem(event),
                  .place = console_.IsLdCheater() ? PlaceOf(event) : "",
                  .press =
                      [this, position] {
                        Executor& executor = console_.executor();
                        // The target is the position in the chapter's full order, not the number
                        // in the list, which would be too low with done events hidden.
                        executor.ProgressExecute(executor.ProgressFind(), position);
                        console_.ButtonDown("progress");
                      },
                  .hover = [this, number](bool over) { ProgressMouseOver(number, over); }});
  }

  /// Shades what a click would execute.
  void ProgressMouseOver(int hovered, bool over) {
    for (const auto& [number, colour] : colours_) {
      // Hovering record 5 shades records 1 to 5 as far as they are in the window; leaving it gives
      // the same records their stored colours back.
      if (number <= hovered) Paint(RecordBack(number), over ? Darker(colour, 0.2) : colour);
    }
    scene["spr_cheater_progress_arrow_left"].color_r = over ? 0 : 1;
  }

  void ProgressCheckDown() {
    console_.is_show_done = !console_.is_show_done;
    scene["txt_cheater_progress_check"].text = console_.is_show_done ? "hide done" : "show done";
    Show(std::nullopt);
  }

  std::string PlaceOf(const std::string& event) const {
    // A hint decides alone, even when it leads to the inventory and so to no place; the search by
    // name below is for events without one.
    if (const HintRecord* hint = game_.hints->Find(event)) {
      return hint->place().starts_with("inv") ? "" : hint->place();
    }
    if (!event.starts_with("opn_")) return "";
    const std::string name = StringDivide(event)[1];
    for (const char* kind : {"rm_", "ho_", "mg_"}) {
      // "opn_attic" tries "rm_attic", "ho_attic" and "mg_attic" in turn and takes the first that
      // the game knows.
      if (game_.Place(kind + name)) return kind + name;
    }
    return "";
  }

  // --- marks

  /// D: in a close-up; *: in the diary; M: an item with several uses, or a part of one.
  std::string Letters(const std::string& event) const {
    const HintRecord* hint = game_.hints->Find(event);
    if (!hint) return "";
    const std::string where = hint->room == kCloseUpRoom  ? "D"
                              : hint->room == "int_diary" ? "*"
                                                          : "";
    // An event that uses an item is marked if two or more hints name that item; one that uses none
    // is marked if it gives a part. Both marks can meet: "DM" is such an event in a close-up.
    const bool many = hint->inv_obj.empty() ? GivesPart(event) : Naming(hint->inv_obj) >= 2;
    return many ? where + "M" : where;
  }

  std::ptrdiff_t Naming(const std::string& item) const {
    return std::ranges::count_if(game_.hints->All(), [&](const std::string& event) {
      return game_.hints->Find(event)->inv_obj == item;
    });
  }

  bool GivesPart(const std::string& event) const {
    const auto base = WithoutNumber(event);
    if (!base || !base->starts_with("get")) return false;
    // "get_plank2" counts as a part if at least two hinted events reduce to "get_plank" and some
    // hint uses "inv_plank". Events without a number reduce to nothing, so they don't match the
    // base.
    return std::ranges::count(game_.hints->All(), base, WithoutNumber) >= 2 &&
           Naming("inv" + base->substr(3)) > 0;
  }

  bool GivesComplexItem(const std::string& event) const {
    const auto pieces = StringDivide(event);
    // "get_lamp" qualifies if the scene has "inv_complex_lamp"; a name that divides into more than
    // two pieces doesn't.
    return pieces.size() == 2 && pieces[0] == "get" && scene.Exists("inv_complex_" + pieces[1]);
  }

  std::map<int, Colour> colours_;  // of the records in the window, unshaded
};

}  // namespace

ToolPtr MakeProgressList(Game& game, Cheater& console) {
  return std::make_unique<ProgressList>(game, console);
}

}  // namespace game::cheater
