// Harold's notebook: three pages with four things to find on each. The last of them turns the page.

#include <algorithm>
#include <array>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/moves.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/levelext/levelext_inv.h"
#include "game/shared/events.h"
#include "game/shared/interface/iface.h"
#include "game/shared/save.h"

namespace game {
namespace harold_notes {
namespace {

// Together they make the 12 rows of the task list: page 1 has rows 1 to 4, page 2 has 5 to 8 and
// page 3 has 9 to 12.
constexpr int kPages = 3, kPerPage = 4;
constexpr const char* kWin = "win_haroldnotesext";
constexpr const char* kBook = "obj_haroldnotesext_ho";
constexpr const char* kTurning = "anm_haroldnotesext_ho";
// The fifth letter is a Cyrillic one.
constexpr const char* kCutSound = "aud_\u0441ut_envelope_mg_haroldnotes";

// The two lists differ on purpose. A thing that is covered is offered by its zone and not by its
// sprite, and the knife and the notes are offered though they aren't tasks.
struct Page {
  std::array<std::string, kPerPage> tasks;
  std::vector<std::string> offered;  // what answers as soon as the page lies open
};

const Page& PageOf(int number) {
  static const std::array<Page, kPages> pages{
      {{{"jem", "boiler", "redrose", "rings"},
        {"spr_haroldnotesext_redrose", "spr_haroldnotesext_rings",
         "gfx_haroldnotesext_unmark_jem_zone", "gfx_haroldnotesext_unmark_boiler_zone",
         "spr_haroldnotesext_ho_note"}},
       {{"lighting", "apple", "whale", "beetle"},
        {"spr_haroldnotesext_lighting", "spr_haroldnotesext_apple", "spr_haroldnotesext_knife",
         "gfx_haroldnotesext_unmark_whale_zone", "gfx_haroldnotesext_unmark_beetle_zone",
         "spr_haroldnotesext_ho_note2"}},
       {{"rune", "flower", "cherry", "aquarius"},
        {"spr_haroldnotesext_flower", "spr_haroldnotesext_cherry", "spr_haroldnotesext_aquarius",
         "gfx_haroldnotesext_unmark_rune_zone", "spr_haroldnotesext_ho_note3"}}}};
  // Pages count from 1. For 0 or 4 at() throws. The table is static, so the reference stays good
  // after the return.
  return pages.at(static_cast<size_t>(number - 1));
}

std::string Spread(int page) { return "obj_haroldnotesext_ho_" + std::to_string(page); }

// The page is kept with the winning event of this chapter, and may be unset until KeepPage has
// written it.
Progress& Record(Game& game) { return *game.save.Event(game.chapter.progress, kWin); }

Object& Line(Game& game, int line) {
  return game.scene["obj_int_taskpanel_task_" + std::to_string(line)];
}

/// The page follows from the finds, so that no save can open one that can't be finished.
int KeepPage(Game& game) {
  const auto found = [&](const std::string& task) {
    return game.flags->GetFindedTaskCount("haroldnotesext", task) > 0;
  };
  // It stops at the first page with something missing. With all of page 1 and only "apple" of page
  // 2 found, that is page 2. The last page is the limit, so it stays 3 when everything is found.
  int page = 1;
  while (page < kPages && std::ranges::all_of(PageOf(page).tasks, found)) ++page;
  // This overwrites the page that was open until now, so whoever needs the old one must read it
  // before the call.
  Record(game).page = page;
  for (int i = 1; i <= kPages; ++i)
    game.scene["inv_haroldnotesext_st_" + std::to_string(i)].visible = i == page;
  return page;
}

// Turning input on is kept apart from showing the spread, so that NextPage can put it off until
// the page has come to rest.
void Offer(Game& game, int page) {
  Change(game, {Enable(Spread(page))});
  for (const std::string& object : PageOf(page).offered) game.scene[object].input = true;
}

/// The list has a row for each page, and shows those that have been reached.
void ShowRows(Game& game, int pages) {
  // For 2 pages, rows 1 to 8 are shown and 9 to 12 hidden. With kPages nothing stays hidden.
  for (int line = 1; line <= kPages * kPerPage; ++line)
    Line(game, line).alp = line <= pages * kPerPage ? 1 : 0;
}

void LoadPage(Game& game) {
  // Before the collar is used the book is still shut, and after the win there is nothing left to
  // offer. In both cases the page record and the rows are left alone.
  if (!game.flags->Done("use_collarext") || game.flags->Done(kWin)) return;
  const int page = KeepPage(game);
  Offer(game, page);
  ShowRows(game, page);
}

/// What is on a spread comes in while its page still moves.
Act Fill(int page, double after) {
  // The spread is made transparent before it is shown, or it would flash up whole before fading
  // in.
  return Meanwhile(
      {Wait(after), Alpha(Spread(page), 0), Show(Spread(page)), Fade(Spread(page), 1, 0.2)});
}

// The still book gives way to the moving one and returns after it. Fill goes before the animation
// because it runs alongside: its 0.6 count from the start of the turn. Placed after Play, it would
// begin when the page had already stopped.
Action Turn(int to) {
  return {Hide(kBook),
          Show(kTurning),
          Fill(to, 0.6),
          With("spr_haroldnotesext_leaf", Play(kTurning, "open_" + std::to_string(to) + "page",
                                               "aud_turn_page_mg_haroldnotes")),
          Show(kBook),
          Hide(kTurning)};
}

void NextPage(Game& game, int from, int to) {
  game.locks->Lock(true);
  // The rows that are new come in: from 1 to 2 these are rows 5 to 8. A jump from 1 to 3 would
  // bring 5 to 12.
  for (int line = from * kPerPage + 1; line <= to * kPerPage; ++line) {
    Line(game, line).Animate("alp", {{.a = 0}, {.time = 0.5, .a = 1}});
  }
  Object& left = game.scene[Spread(from)];
  // The old page stops answering at once, but is hidden only when its fade is over.
  left.input = false;
  FadeTo(left, 0, 0.2, 0, [&left] { left.visible = false; });
  // The new page is offered after the turn, in the callback, so nothing on it can be clicked while
  // it moves. The lock taken above is released here and nowhere else.
  Perform(game, Turn(to), [&game, to] {
    game.locks->Lock(false);
    Offer(game, to);
  });
}

Act Slide(Game& game, const std::string& name, Point to, double seconds) {
  // The callback goes to the animation, so what follows in the action waits for the slide to end.
  // The starting point is read when the step runs, not when it is built.
  return Until([&game, name, to, seconds](Callback done) {
    Object& object = game.scene[name];
    object.Animate(
        "pos_xy", {{.a = object.pos_x, .b = object.pos_y}, {.time = seconds, .a = to.x, .b = to.y}},
        std::move(done));
  });
}

/// It peeps out from under something, and comes forth when that is touched.
Unlock Tucked(Game& game, const std::string& thing, Point to, const std::string& sound) {
  const std::string object = "spr_haroldnotesext_" + thing;
  // The slide and the end both use the same point. The end sets it outright, so the thing lies
  // there whether or not the slide was played.
  return {.thing = thing,
          .seen = true,
          .action = {Hear(sound), Slide(game, object, to, 0.3)},
          .end = {Apply([&game, object, to] {
            game.scene[object].pos_x = to.x;
            game.scene[object].pos_y = to.y;
          })}};
}

// Five of the twelve things have an unlock, because something covers them; the other seven are
// picked up as they lie. None of it counts before the collar is used.
Search Row(Game& game) {
  const std::string heart = "anm_haroldnotesext_ho_open_heart",
                    letter = "anm_haroldnotesext_ho_open_letter",
                    scrap = "spr_haroldnotesext_ho_page1_paper3";
  Search search{.unlocks = {{.thing = "jem",
                             .action = {Play(heart, "open_heart", "aud_open_heart_mg_haroldnotes")},
                             .end = {LastFrame(heart, "open_heart")}},
                            {.thing = "boiler",
                             .seen = true,
                             .action = {Hear("aud_move_paper_mg_haroldnotes"),
                                        Meanwhile({Fade(scrap, 0, 0.4)}),
                                        Slide(game, scrap, {516, 327}, 0.4)},
                             .end = {Remove(scrap)}},
                            Tucked(game, "beetle", {897, 124}, "aud_beetle_mg_haroldnotes"),
                            {.thing = "whale",
                             .parts = 1,
                             .part = "spr_haroldnotesext_knife",
                             .action = {With("spr_haroldnotesext_blade",
                                             Play(letter, "open_letter", kCutSound))},
                             .end = {LastFrame(letter, "open_letter")}},
                            Tucked(game, "rune", {1017, 439}, "aud_stone_mg_haroldnotes")},
                .after = "use_collarext",
                .reward = "inv_lunarflowerext"};
  // The things go in page by page, because ShowRows and NextPage take each four rows in turn as
  // one page.
  for (int page = 1; page <= kPages; ++page) {
    for (const std::string& task : PageOf(page).tasks) search.things.push_back({task});
  }
  return search;
}

// It is called both on closing the book and on the winning event, so it checks that the task
// hasn't been announced already.
void AnnounceTask(Game& game) {
  if (game.flags->Done(kWin) && !game.flags->Done("win_haroldnotesext_task"))
    game.flags->SetEventDone("win_haroldnotesext_task");
}

}  // namespace
}  // namespace harold_notes

// The collar opens the book, and from then on the finds decide which page is open. LoadPage
// restores it on each opening, and ItemFound turns to the next when a page is complete.
void LevelExtInv::HaroldNotes() {
  using namespace harold_notes;
  Spot notes = CloseUp("haroldnotesext");
  const std::string cover = "anm_haroldnotesext_inv", belt = "anm_haroldnotesext_inv_hh";

  // The first spread fades in 1.4 after the cover starts to open. LoadPage comes last, when the
  // book is in place, and makes page 1 answer and its four rows visible.
  notes.Add(Use{
      .event = "use_collarext",
      .action = {Fill(1, 1.4), With("spr_haroldnotesext_collar",
                                    Play(cover, "open_book", "aud_use_collarext_haroldnotesext"))},
      .beg = {Remove(belt)},
      .end = {Remove(cover, "inv_haroldnotesext_back"),
              Show(kTurning, kBook, "anm_haroldnotesext_ho_belt", "inv_haroldnotesext_st_1")},
      .logic = {Enable("gfx_haroldnotesext_win_haroldnotesext_zone")},
      .need = Need{belt, "hh_belt", "aud_xx_collarext_haroldnotesext"},
      .then = [this] { LoadPage(game_); }});

  notes.Add(Row(game_));
  // It starts from 2, since page 1 comes in with the opening of the cover and not with a turn.
  for (int page = 2; page <= kPages; ++page) game_.story->Note(kWin, InOrder(Turn(page)));
  // The suffixes 2 and 3 match the note sprites that PageOf offers on those pages.
  for (const std::string number : {"", "2", "3"}) {
    notes.Add(Read{.note = "spr_haroldnotesext_ho_note" + number,
                   .opened = "spr_haroldnotesext_big_note" + number});
  }

  DefineAction("haroldnotesext_preopen", [this](const std::string&) { LoadPage(game_); });
  DefineAction("haroldnotesext_close", [this](const std::string&) {
    ShowRows(game_, kPages);  // other scenes use the same lines
    AnnounceTask(game_);
  });
  game_.events->AddSubscriber(kWin, [this] {
    // While a close-up is open, the announcement is left to the closing of the book.
    if (!game_.iface->GetCurrentComplexInv().empty()) return;
    // A load: it may come between the last find and the closing of the book.
    AnnounceTask(game_);
    if (!game_.flags->Done(kWin)) KeepPage(game_);
  });
}

void LevelExtInv::ItemFound(const std::string&, const std::string&) {
  using namespace harold_notes;
  // The old page is read first, because KeepPage writes the new one over it. When the last thing
  // of page 1 is found, this gives 1 and 2 and the page turns. After the twelfth find both are 3
  // and nothing moves.
  const int read = Record(game_).page.value_or(1), page = KeepPage(game_);
  if (page != read) NextPage(game_, read, page);
}

}  // namespace game
