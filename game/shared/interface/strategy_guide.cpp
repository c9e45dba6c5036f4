/*
 * Shows a book as a contents page, numbered pages and an empty page, each kind in a container of
 * its own. Show resets the containers, loads the book once and hangs the root into the scene. From
 * then on each turn goes through ShowPage, which hides the old container and lets Build fill and
 * show the next. The page on screen is written to the save, and the guide closes by itself when
 * the story goes on.
 */
#include "game/shared/interface/strategy_guide.h"

#include "game/levels/common/motion/moves.h"
#include "game/levels/common/sound/sound.h"
#include "game/shared/interface/iface.h"
#include "game/shared/save.h"

namespace game {
namespace {

constexpr double PAGE_CHANGE_ANIM_TIME = 0.2;
constexpr const char* kImageWindow = "wnd_int_strategy_guide_image";

void SwitchGuidePart(Object& part, bool on) { part.active = part.visible = part.input = on; }

}  // namespace

StrategyGuide::StrategyGuide(Game& game) : Widget(game, "int_strategy_guide") {
  RegisterOperations(*this, {{"Show", &StrategyGuide::Show},
                             {"Hide", &Widget::Hide},
                             {"isActive", &StrategyGuide::isActive}});
}

void StrategyGuide::Init(double depth) {
  Widget::Init(depth);
  root().Detach();
}

void StrategyGuide::Show(int page) {
  // The last visit may have ended in the middle of a fade, so running fades are stopped and all
  // containers switched off. With `last_page_type` cleared, the first page is then built at once,
  // with nothing to hide before it.
  for (const char* kind : {"toc", "page", "empty"}) {
    Object& container = Part("obj", kind);
    container.StopAnimation("alp");
    container.alp = 0;
    SwitchGuidePart(container, false);
  }
  last_page_type.clear();
  // The book must be there before ShowPage, since LastPage reads it without a check.
  if (!book_) book_ = GuideBook::Load(game_, root().res);
  root().AttachTo(holder_);
  root().input = true;
  // The saved page may be that of a longer guide.
  ShowPage(page < kContents || page > LastPage() ? kContents : page);
  Widget::Show();
  const Turns& turns = game_.iface->turns;
  // The wait also ends when the reader closes the guide, and the action then finds it closed and
  // does nothing.
  game_.iface->turns.When(
      "guide", [this, &turns] { return !IsOpen() || turns.IsStoryTold(); },
      [this] {
        if (IsOpen()) Hide();  // who reads while the story goes on would miss it
      });
}

void StrategyGuide::HideEnd() {
  root().input = false;
  root().Detach();
}

// --- turning pages

void StrategyGuide::ButtonNextMouseDown() {
  if (current_page_num == kContents) return ShowPage(1);
  const bool goes_on = current_page_num != kEmptyPage && current_page_num < LastPage();
  ShowPage(goes_on ? current_page_num + 1 : kContents);
}

void StrategyGuide::ButtonPrevMouseDown() {
  // For a book without pages LastPage is 0, which is kEmptyPage, so the empty page comes up.
  if (current_page_num == kContents) return ShowPage(LastPage());
  ShowPage(current_page_num > 1 ? current_page_num - 1 : kContents);
}

void StrategyGuide::ButtonChapterMouseDown(int page) {
  game_.sounds->SoundSfx("reserved/aud_click_menu");
  ShowPage(page);
}

void StrategyGuide::ShowPage(int page) {
  current_page_num = page;
  if (page > LastPage()) return;
  if (last_page_type.empty()) return Build(page);
  Object& old = Part("obj", last_page_type);
  // The old page takes no clicks while it goes out.
  old.input = false;
  PageHideAnim(old, [this, &old, page] {
    // The old container is switched off before Build, because from one numbered page to the next
    // both are the same object. The other way round, the new page would vanish.
    SwitchGuidePart(old, false);
    Build(page);
  });
}

void StrategyGuide::StdPageShowAnimation(Object& page, Callback end) {
  FadeTo(page, 1, PAGE_CHANGE_ANIM_TIME, 2, std::move(end));
}

void StrategyGuide::StdPageHideAnimation(Object& page, Callback end) {
  FadeTo(page, 0, PAGE_CHANGE_ANIM_TIME, 1, std::move(end));
}

// --- what stands on them

void StrategyGuide::Build(int page) {
  if (page == kContents) {
    last_page_type = "toc";
    TOCShow();
  } else if (page == kEmptyPage) {
    last_page_type = "empty";
    SetTitleAndCount("", page);
  } else {
    last_page_type = "page";
    ShowGuidePage(page);
  }
  Object& container = Part("obj", last_page_type);
  container.active = container.visible = true;
  // Clicks are accepted only once the page has fully appeared.
  PageShowAnim(container, [&container] { container.input = true; });
}

void StrategyGuide::TOCShow() {
  SetTitleAndCount(book_->toc_header, kContents);
  int number = 0;
  for (const auto& [text, page] : book_->toc_data) {
    // The number also grows for a chapter whose slot is missing or hidden, so the later chapters
    // keep their own slots. Such a chapter is logged and left out.
    const std::string name = "toc_chapter_" + std::to_string(++number);
    Object& slot = Part("obj", name);
    if (!slot || !slot.visible) {
      game_.LogTrace({"[ interface.ERROR ][ int_strategy_guide ] Object < obj_int_strategy_guide_" +
                      name + " > missing!"});
      continue;
    }
    Object& label = Part("txt", name);
    label.text = text;
    const auto [w, h] = label.DrawnSize();
    // The click area is centred on the text and fits its size: 200 by 30 gives a corner at -100,
    // -15.
    slot.SetInputRect({-w / 2, -h / 2, w, h});
    slot.on_press = [this, page](const engine::Pointer&) { ButtonChapterMouseDown(page); };
  }
}

void StrategyGuide::ShowGuidePage(int number) {
  // Pages count from 1, so page 1 is element 0. Build has already dealt with the contents and the
  // empty page, and ShowPage with numbers beyond the last.
  const GuideBook::Page& page = book_->pages_data[number - 1];
  SetTitleAndCount(page.header, number);
  // A page with two pictures takes layout 2, so a page may have at most `kImages` of them.
  const PageLayout& layout = PAGE_CONTENT_DATA[page.images.size()];

  Object& text = Part("txt", "page");
  text.max_width = layout.maxwidth;
  text.text = page.text;
  // The height depends on the text and on where it wraps, so both are set before it is measured.
  text.drawoff_y = text.DrawnSize().h / 2;

  page_images_res = page.images;
  for (size_t i = 0; i < GuideBook::kImages; ++i) {
    const std::string name = "page_image_" + std::to_string(i + 1);
    SwitchGuidePart(Part("obj", name), i < page.images.size());
    if (i >= page.images.size()) continue;
    Put(Part("obj", name), layout.images[i]);
    Part("spr", name).res = page.images[i];
  }
}

/// The contents count as the first page, though they show no number.
void StrategyGuide::SetTitleAndCount(const std::optional<std::string>& title, int page) {
  game_.save.strategy_guide_page = page;
  // Without a title the one on screen stays.
  if (title) Part("txt", "title").text = *title;
  Part("txt", "count").text = page == kContents ? "" : std::to_string(page + 1);
}

void StrategyGuide::ImageShow(int slot) {
  game_.iface->WindowShow(
      {.object = kImageWindow,
       .open = [this, slot] { Part("spr", "image").res = page_images_res.at(slot - 1); },
       .from = Part("obj", "page_image_" + std::to_string(slot)).ScenePosition()});
}

void StrategyGuide::ImageHide() { game_.iface->WindowHide(kImageWindow); }

}  // namespace game
