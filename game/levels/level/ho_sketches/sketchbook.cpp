/*
 * Keeps track of which of the twelve sketches are still missing and tells the player where to look
 * next. The set found is the one source: the counts compare it with kSketches on each call, and
 * Save writes them out though Load never reads them back. Load takes page and leaf and leaves
 * found alone. Hint goes from the leaf to the open page and then to the nearer page with something
 * missing.
 */
#include "game/levels/level/ho_sketches/sketchbook.h"

#include <algorithm>

namespace game::sketches {
namespace {

// The pointer to a member lets one loop serve pages and groups. A number that no sketch has gives
// 0.
int CountMissing(const Sketchbook& book, int Sketch::*field, int number) {
  return static_cast<int>(std::ranges::count_if(kSketches, [&](const Sketch& sketch) {
    return sketch.*field == number && !book.found.contains(sketch.task);
  }));
}

/// Pages to turn that way until something is missing; more than there are when nothing is.
int Distance(const Sketchbook& book, int way) {
  // Page 0 or 5 has nothing missing, so the walk needs no check of its ends.
  for (int turns = 1; turns < kPages; ++turns) {
    if (book.MissingOnPage(book.page + way * turns) > 0) return turns;
  }
  return kPages;
}

}  // namespace

const std::array<Sketch, kPages * kGroups> kSketches{{{"aaa", 2, 2},
                                                      {"bbb", 3, 1},
                                                      {"ccc", 4, 2},
                                                      {"ddd", 1, 3},
                                                      {"eee", 4, 3},
                                                      {"fff", 2, 3},
                                                      {"ggg", 3, 2},
                                                      {"hhh", 1, 2},
                                                      {"iii", 1, 1},
                                                      {"jjj", 4, 1},
                                                      {"kkk", 3, 3},
                                                      {"lll", 2, 1}}};

void Sketchbook::Load(const engine::Value& saved) {
  page = 1;
  // Comparing with each valid page leaves 1 for anything else, such as 0 or 5.
  for (int number = 1; number <= kPages; ++number) {
    if (engine::Field(saved, "page") == number) page = number;
  }
  leaf_lifted = engine::IsSet(engine::Field(saved, "unmark"));
}

engine::Value Sketchbook::Save() const {
  engine::Value state{{"page", page}, {"unmark", leaf_lifted}, {"count", Missing()}};
  for (const Sketch& sketch : kSketches) {
    state["isTaskDone"][sketch.task] = found.contains(sketch.task);
  }
  for (int group = 1; group <= kGroups; ++group) state["group"].push_back(MissingInGroup(group));
  for (int number = 1; number <= kPages; ++number) {
    state["count_in_pages"].push_back(MissingOnPage(number));
  }
  return state;
}

// Here found must hold nothing but tasks of kSketches, or this total no longer fits the sums by
// page.
int Sketchbook::Missing() const { return static_cast<int>(kSketches.size() - found.size()); }
int Sketchbook::MissingOnPage(int number) const {
  return CountMissing(*this, &Sketch::page, number);
}
int Sketchbook::MissingInGroup(int group) const {
  return CountMissing(*this, &Sketch::group, group);
}

std::string Sketchbook::Hint() const {
  if (page == 1 && !leaf_lifted) return "leaf";
  for (const Sketch& sketch : kSketches) {
    if (sketch.page == page && !found.contains(sketch.task)) return sketch.task;
  }
  // On page 2 with something missing on page 4 alone, left gives 4 and right 2, so it is "right".
  // A tie goes left.
  return page == 1 || Distance(*this, -1) > Distance(*this, 1) ? "right" : "left";
}

}  // namespace game::sketches
