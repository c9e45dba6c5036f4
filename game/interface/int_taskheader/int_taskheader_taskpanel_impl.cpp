// The list of a chapter with a task header. What is found flies to its line, with a trail of stars.

#include <algorithm>

#include "game/interface/int_taskheader/header_slide.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/task_panel.h"

namespace game::int_taskheader {
namespace {

// The skin has two ways to move: panel_ slides it as a rule, and slide_ takes over while
// for_header_ is set. Finds fly in a holder outside the skin, so the header's moves have to see to
// that holder as well.
class HeaderTaskPanel : public TaskPanel {
 public:
  using TaskPanel::TaskPanel;

  void Init(double depth) override {
    TaskPanel::Init(depth);
    // From here on the holder doesn't ride on the skin, so a slide of the panel won't drag a
    // flying find along.
    collect().AttachTo(Iface::kTop);
  }

  // All lines are always shown here, and no scene brings a panel of its own.
  void HideTextPanel(const std::string&) override {}
  void ShowTextPanel(const std::string&) override {}
  void ShowTask13() override {}
  void ResetTaskVisible() override {}

 private:
  static constexpr Colour TASK_COLOR{1, 0.89411, 0.78}, TASK_MARKED_COLOR{1, 0.705882, 0.368627},
      TASK_COMPLETED_COLOR{0.552941, 0.454902, 0.443137};
  static constexpr size_t kRows = 3, kLines = 15;

  Object& collect() const { return Part("obj", "collect"); }  // holds what flies
  Object& Line(size_t line) const { return Part("obj", "task_" + std::to_string(line)); }

  void ShowAnim(Callback end) override {
    for_header_ ? TaskHeaderShowAnim(end) : panel_.Slide(skin(), true, end);
  }
  void HideAnim(Callback end) override {
    for_header_ ? TaskHeaderHideAnim(end) : panel_.Slide(skin(), false, end);
  }

  void TaskHeaderShowAnim(Callback end) {
    // A fall may have left the holder low or still moving. Without the stop, the old animation
    // would go on writing pos_y over this 0.
    collect().StopAnimation("pos_y");
    collect().pos_y = 0;
    slide_.Rise(skin(), std::move(end));
  }

  void TaskHeaderHideAnim(Callback end) {
    slide_.Fall(skin(), std::move(end));
    // The holder sinks by the whole span of the header's slide, so that finds still in flight go
    // down with the lines.
    collect().Animate(
        "pos_y",
        {{.a = 0}, {.time = MOVE_ANIM_TIME_BEG, .ease = 1, .a = slide_.bottom() - slide_.top()}});
  }

  // --- lines

  /// Three columns, or as many more as three rows need.
  void SetPosTaskByRule(size_t lines) override {
    // At least 1, since the sums below divide by the columns; a longer list is laid out as 15.
    lines = std::clamp<size_t>(lines, 1, kLines);
    // 2 lines give 2 columns in 1 row, 7 give 3 columns in 3 rows, and 10 need 4 columns to stay
    // within 3 rows.
    const size_t columns = std::max(std::min<size_t>(lines, 3), (lines + kRows - 1) / kRows);
    const size_t rows = (lines + columns - 1) / columns;
    // Place 0 of 4 gives -1.5, so 4 columns stand at -255, -85, 85 and 255.
    const auto from_middle = [](size_t place, size_t of) { return place - (of - 1) / 2.0; };
    for (size_t i = 0; i < kLines; ++i) {
      LineText(i + 1).param3.clear();
      Line(i + 1).pos_x = from_middle(i % columns, columns) * 680 / columns;
      Line(i + 1).pos_y = from_middle(i / columns, rows) * 26;
    }
  }

  void SetTask(size_t line, const SceneTask& task) override {
    const Colour& unmarked = task.count < 1 ? TASK_COMPLETED_COLOR : TASK_COLOR;
    ColourLine(line, task.marked ? TASK_MARKED_COLOR : unmarked);
    WriteLine(line, task.name, task.count);
  }

  void UnmarkTaskAnim(size_t line) override { ColourLine(line, TASK_COLOR); }

  // --- finds

  void CompleteTaskAnim(const std::string& object, size_t line, bool no_animation,
                        Callback end) override {
    Object& found = scene.Optional(object);
    Object& row = Line(line);
    // With nothing to fly, or nowhere to fly to, end is called at once, so that the caller isn't
    // left waiting.
    if (no_animation || !found || !row) {
      found.Detach();
      return end();
    }
    // Lines count from 1, tasks from 0. The count keeps the names apart when one line takes
    // several finds in turn.
    const std::string effect = "_effect_" + std::to_string(tasks()[line - 1].count);
    // The trail is born on the find to get its place, then both move to the holder where they
    // stand. It flies by itself and is deleted when it arrives.
    Object& trail = Emit(object + effect, "p_hint_selection", found);
    game_.places->ReattachInPlace(trail.name(), collect().name());
    game_.places->ReattachInPlace(object, collect().name());
    StdFlyAnimation(trail, row, [&trail] { trail.Delete(); });
    const Callback arrived = [this, &found, &row, effect, end] {
      found.Detach();
      Flash(Emit(row.name() + effect, "tasks", row), end);
    };
    StdFlyAnimation(found, row, arrived, 0.2);
  }

  /// The line is written anew while the stars are brightest.
  void Flash(Object& stars, const Callback& end) {
    stars.Animate("alp", {{.a = 0}, {.time = 0.3, .a = 1}, {.time = 0.6, .a = 0}},
                  [&stars] { stars.Delete(); });
    // The animation ends at 0.6 s, but end has to run at its peak, 0.3 s in, so a timer calls it.
    Object& timer = scene.Create("tmr_" + stars.name(), engine::Kind::kTimer);
    timer.AttachTo(root());
    timer.StartTimer(0.3, [&timer, end] {
      timer.Delete();
      end();
    });
  }

  // The caller has to delete the emitter: the end of the flight does so for the trail, Flash for
  // the stars.
  Object& Emit(const std::string& name, const std::string& particles, Object& parent) {
    Object& emitter = scene.Create(name, engine::Kind::kEmitter);
    emitter.res = "assets/interface/resources/fx/" + particles;
    emitter.input = false;
    emitter.AttachTo(parent);
    emitter.StartEmitter();
    return emitter;
  }

  static constexpr SlidingPanel panel_{
      .shown = 714, .hidden = 888, .seconds = 0.6, .from_end = false};
  static constexpr HeaderSlide slide_{.offset = -15};
};

const Registration kTaskPanel("assets/interface/int_taskheader/int_taskheader_taskpanel_impl",
                              Make<HeaderTaskPanel>);

}  // namespace
}  // namespace game::int_taskheader
