// A review: the scene stands still, clicks put marks with typed comments on it, and a screenshot
// keeps them.
#include <algorithm>
#include <cmath>

#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/screenshot.h"
#include "game/shared/cheater/tools/tool.h"
#include "game/shared/navigation.h"

namespace game::cheater {
namespace {

// `kBubbleAway` is the distance between the centres. With 32 for the mark and 150 for the bubble
// it leaves a gap of 4 at normal scale.
constexpr double kMarkRadius = 32, kBubbleHalfWidth = 150, kBubbleHeight = 64, kBubbleAway = 186;
constexpr double kLinkRadius = 9, kMarkGrowth = 0.1, kBlink = 0.3, kBubblePeriod = 0.01;

/// The corners of a band between the edges that a mark and its bubble turn to each other.
std::vector<Point> LinkBetween(const Object& mark, const Object& bubble) {
  Point from{mark.pos_x, mark.pos_y}, to{bubble.pos_x, bubble.pos_y};
  // Captures the ends by reference: the first call measures between the centres, the second,
  // below, between the edges they have been moved to.
  const auto direction = [&] { return std::atan2(to.y - from.y, to.x - from.x); };
  const double sector = direction();
  // The limits are about a quarter and three quarters of pi, which split the circle into four
  // sectors. Since y grows downwards, positive angles point down.
  const bool down = sector >= 0.785 && sector < 2.355, up = sector >= -2.355 && sector < -0.785;
  if (down || up) {
    const double sign = down ? 1 : -1;
    from.y += sign * kMarkRadius * mark.scale_y;
    to.y -= sign * kBubbleHeight / 2 * bubble.scale_y;
  } else {
    // With the mark at (100, 100) and the bubble at (286, 100) the angle is 0, so the ends move to
    // x 132 and 136.
    const double sign = std::abs(sector) <= 0.785 ? 1 : -1;
    from.x += sign * kMarkRadius * mark.scale_x;
    // No `scale_x` here, because the bubble is only ever scaled in height by this tool.
    to.x -= sign * kBubbleHalfWidth;
  }
  const auto beside = [along = direction()](Point end, double turn) {
    return Point{end.x + kLinkRadius * std::cos(along + turn),
                 end.y + kLinkRadius * std::sin(along + turn)};
  };
  // The corners come in two rows, each from the mark to the bubble, one on either side of the
  // line. In the example above the rows lie at y 91 and y 109.
  return {beside(from, -1.57), beside(to, -1.57), beside(from, 1.57), beside(to, 1.57)};
}

// A review goes from `Enter` through any number of marks to `Finish`, and ends in `ReleaseReview`
// once the screenshot is saved. One comment at most is open at a time, and it belongs to the
// newest mark; `ReviewMark` opens it and `CloseComment` turns it into plain text. The parts of a
// mark are found by name and number, so only the counter and the flags are kept here.
class Review : public ConsoleTool {
 public:
  Review(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console,
                       {{"reviewmode_enabled", [this] { return reviewmode_enabled; }},
                        {"ReviewMode", [this] { reviewmode_enabled ? Finish() : Enter(); }},
                        {"ReviewMark", [this] { ReviewMark(); }},
                        {"ReviewTextEditingDone", [this] { ReviewTextEditingDone(); }},
                        {"ReviewMarkUp", [this] { Resize(kMarkGrowth); }},
                        {"ReviewMarkDown", [this] { Resize(-kMarkGrowth); }}});
  }

 private:
  static constexpr const char* kField = "obj_cheater_review_field";
  static constexpr const char* kTitle = "txt_cheater_review_field";

  static std::string Name(const std::string& kind, const std::string& part, int n) {
    return kind + "_cheater_review_field_" + part + "_" + std::to_string(n);
  }
  Object& Mark(int n) const { return scene.Optional(Name("spr", "mark", n)); }
  Object& Bubble(int n) const { return scene.Optional(Name("spr", "back", n)); }
  Object& Link(int n) const { return scene.Optional(Name("grd", "link", n)); }
  // The text field and the timer exist only while a comment is open, so the newest number is
  // enough to find them.
  Object& Typed() const { return scene.Optional(Name("ted", "text", review_mark_count)); }
  Object& Ticker() const { return scene.Optional(Name("tmr", "text", review_mark_count)); }

  /// A part of the newest mark, from its template.
  Object& AddPart(const std::string& kind, const std::string& part, Point at) const {
    // The name uses `review_mark_count`, so the counter has to be raised before the first part is
    // made.
    const Object& pattern = scene[kind + "_cheater_default_review_field_" + part];
    Object& object = Copy(pattern, Name(kind, part, review_mark_count), scene[kField]);
    object.on_return = pattern.on_return;
    object.pos_x = at.x;
    object.pos_y = at.y;
    return object;
  }

  // --- beginning and end

  void Enter() {
    reviewmode_enabled = true;
    scene.level().active = false;
    const Object& pattern = scene["obj_cheater_default_review_field"];
    // The field hangs from the application, not from the level that has just been made inactive.
    Object& field = Copy(pattern, kField, scene.application());
    field.on_press = pattern.on_press;
    scene[kTitle].AttachTo(field);
    scene[kTitle].Animate("alp", {{0, 3, 0.5}, {1.5, 3, 1}, {3, 3, 0.5}}, {}, true);
  }

  void Finish() {
    // An open comment is closed first, so that the picture shows it as finished text, or leaves
    // out its mark if nothing was typed.
    if (review_text_editing) CloseComment();
    // Subscribing before the request means that the message cannot be missed. Until it comes the
    // field stays up, or the marks would not be in the picture.
    saved_ = game_.engine.messages.Subscribe("Event_Screenshot_Saved",
                                             [this](const Value&) { ReleaseReview(); });
    RequestScreenshot(game_.engine, "review");
  }

  void ReleaseReview() {
    // Without this, the next screenshot from elsewhere, such as the quick list's, would run the
    // release again.
    saved_.Cancel();
    // Marks can still be placed while the screenshot is pending, so a comment may be open again by
    // now.
    reviewmode_enabled = review_text_editing = false;
    game_.engine.ChooseCursor(CURSOR_DEFAULT);  // a drag may have hidden it, and gets no drop
    review_mark_dragged.reset();
    // The title is used again by the next review, so it has to leave the field before the field is
    // deleted with its parts.
    scene[kTitle].Detach();
    scene[kField].Delete();
    // If the engine has the level paused, it stays inactive after the review.
    scene.level().active = !game_.engine.level_paused();
  }

  // --- marks

  void ReviewMark() {
    // Clicks count only during a review, and not while a comment is open, because the text field
    // and its timer are looked up by the newest number.
    if (!reviewmode_enabled || review_text_editing) return;
    const int n = ++review_mark_count;
    const Point at = game_.engine.input.cursor();
    // In the right half the bubble goes to the left of the mark: a click at x 800 puts it at 614,
    // one at x 200 at 386.
    const Point beside{at.x + (at.x > 512 ? -kBubbleAway : kBubbleAway), at.y};

    Object& mark = AddPart("spr", "mark", at);
    mark.Animate("color_rgb", {{0, 3, 1, 0, 0}, {kBlink, 3, 1, 1, 1}, {2 * kBlink, 3, 1, 0, 0}}, {},
                 true);
    OnDrag(mark, n, true);
    OnDrag(AddPart("spr", "back", beside), n, false);
    game_.engine.input.SetFocus(&AddPart("ted", "text", beside));
    AddPart("grd", "link", {});
    // The link is computed from the mark and the bubble, so it comes after both.
    ReviewLinkUpdatePos(n);
    review_text_editing = true;
    Provide(Name("tmr", "text", n), engine::Kind::kTimer, scene[kField])
        .StartTimer(kBubblePeriod, [this] { ReviewBackUpdate(); });
  }

  void FitBubble() {
    const double height = std::max(Typed().DrawnSize().h, Typed().fontsize);  // empty, it has none
    // A text 96 high gives a scale of 1.5.
    Bubble(review_mark_count).scale_y = height / kBubbleHeight;
  }

  void ReviewBackUpdate() {
    FitBubble();
    // The timer starts itself anew, so the bubble keeps up with the typing until `CloseComment`
    // deletes the timer.
    Ticker().StartTimer(kBubblePeriod, [this] { ReviewBackUpdate(); });
  }

  /// The command field ends its editing here too.
  void ReviewTextEditingDone() {
    if (review_text_editing) return CloseComment();
    console_.Tool("ConsoleRun");
  }

  void CloseComment() {
    const int n = review_mark_count;
    review_text_editing = false;
    // The timer's callback reads the text field, so the timer goes before the field does.
    Ticker().Delete();
    if (Typed().text.empty()) {
      // A mark without a comment is dropped with its bubble and link. Its number is not used
      // again.
      for (Object* part : {&Mark(n), &Bubble(n), &Link(n)}) part->Delete();
    } else {
      FitBubble();
      Object& mark = Mark(n);
      // Takes over from the blinking with a run from the present colour to red, which does not
      // repeat.
      mark.Animate("color_rgb",
                   {{0, 3, mark.color_r, mark.color_g, mark.color_b}, {kBlink, 3, 1, 0, 0}});
      // Dragging is allowed from now on, since the drag handler needs the comment object that is
      // made next.
      mark.input = Bubble(n).input = true;
      Object& comment = Provide(Name("txt", "text", n), engine::Kind::kText, scene[kField]);
      comment.CopyFrom(Typed());
      comment.input = false;
    }
    Typed().Delete();
  }

  /// The engine moves what is dragged; its comment and its link follow here.
  void OnDrag(Object& object, int n, bool is_mark) {
    object.on_drag_start = [=, this](const engine::Pointer&) {
      game_.engine.ChooseCursor(CURSOR_NULL);
      if (is_mark) review_mark_dragged = n;
    };
    // Serves the mark and the bubble alike: the comment is put on the bubble, which changes
    // nothing when only the mark moves, and the link is drawn anew.
    object.on_drag = [=, this](const engine::Pointer&) {
      Object& comment = scene[Name("txt", "text", n)];
      comment.pos_x = Bubble(n).pos_x;
      comment.pos_y = Bubble(n).pos_y;
      ReviewLinkUpdatePos(n);
    };
    object.on_drop = [=, this](const engine::Pointer&) {
      game_.engine.ChooseCursor(CURSOR_DEFAULT);
      if (is_mark) review_mark_dragged.reset();
    };
  }

  void ReviewLinkUpdatePos(int n) { Link(n).grid = LinkBetween(Mark(n), Bubble(n)); }

  void Resize(double step) {
    // Only a mark that is being dragged can be resized, as the drag tells which one is meant.
    if (!review_mark_dragged) return;
    Object& mark = Mark(*review_mark_dragged);
    mark.scale_x = mark.scale_y = mark.scale_x + step;
  }

  bool reviewmode_enabled = false;   // until the screenshot is saved
  bool review_text_editing = false;  // the comment of the newest mark is open
  // Not reset between reviews, so the numbers in the object names go on counting.
  int review_mark_count = 0;
  std::optional<int> review_mark_dragged;
  engine::Subscription saved_;
};

}  // namespace

ToolPtr MakeReview(Game& game, Cheater& console) { return std::make_unique<Review>(game, console); }

}  // namespace game::cheater
