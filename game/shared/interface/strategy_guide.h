// The walk-through: a contents page, and pages of text with small pictures that a click enlarges.
// It hangs in the scene only while it is open.
#pragma once

#include <array>
#include <optional>
#include <string>
#include <vector>

#include "game/shared/interface/guide_book.h"
#include "game/shared/interface/widget.h"

namespace game {

class StrategyGuide : public Widget {
 public:
  static constexpr int kContents = -1, kEmptyPage = 0;  // the real pages count from 1

  explicit StrategyGuide(Game& game);
  void Init(double depth) override;

  void Show(int page);
  bool isActive() const { return IsOpen(); }

  void ButtonCloseMouseDown() { Hide(); }
  void ButtonTOCMouseDown() { ShowPage(kContents); }
  void ButtonNextMouseDown();
  void ButtonPrevMouseDown();
  void ImageShow(int slot);
  void ImageHide();

 protected:
  struct PageLayout {
    double maxwidth;  // of the text
    std::vector<Point> images;
  };
  std::array<PageLayout, GuideBook::kImages + 1> PAGE_CONTENT_DATA;  // by the number of pictures

  virtual void PageShowAnim(Object& page, Callback end) = 0;
  virtual void PageHideAnim(Object& page, Callback end) = 0;
  static void StdPageShowAnimation(Object& page, Callback end);
  static void StdPageHideAnimation(Object& page, Callback end);

  void SetInput(bool on) override { skin().input = on; }
  void HideEnd() override;

 private:
  int LastPage() const { return int(book_->pages_data.size()); }
  void ShowPage(int page);
  void Build(int page);
  void TOCShow();
  void ShowGuidePage(int page);
  void SetTitleAndCount(const std::optional<std::string>& title, int page);
  void ButtonChapterMouseDown(int page);

  std::optional<GuideBook> book_;  // read when it is first opened
  int current_page_num = kContents;
  std::string last_page_type;  // on screen: "toc", "page", "empty", or nothing yet
  std::vector<std::string> page_images_res;
};

}  // namespace game
