// A slate that slides up with the list on it. A scene may bring a panel of its own, which then
// takes the place of the words.

#include <algorithm>

#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"
#include "game/shared/interface/task_panel.h"

namespace game::int_taskpanel {
namespace {

/// Where the lines of a list stand, row by row.
struct Row {
  // One row: its height, and one x for each line that stands in it.
  double y;
  std::vector<double> x;
};
// These must stay above kRules, which copies them at start-up in the order of definition.
const std::vector<double> kFour{-250, -77, 77, 250}, kThree{-200, 0, 200}, kTwo{-77, 77}, kOne{0};
constexpr double kTop = -20, kMiddle = 7, kBottom = 35, kUpper = -7, kLower = 22;
const std::vector<std::vector<Row>> kRules{
    {},
    {{kMiddle, kOne}},
    {{kMiddle, {-200, 200}}},
    {{kMiddle, kThree}},
    {{kTop, kTwo}, {kBottom, kTwo}},
    {{kTop, kThree}, {kBottom, kTwo}},
    {{kTop, kTwo}, {kMiddle, kTwo}, {kBottom, kTwo}},
    {{kTop, kThree}, {kMiddle, kThree}, {kBottom, kOne}},
    {{kUpper, kFour}, {kLower, kFour}},
    {{kTop, kThree}, {kMiddle, kThree}, {kBottom, kThree}},
    {{kTop, kFour}, {kMiddle, kFour}, {kBottom, kTwo}},
    {{kTop, kThree}, {kMiddle, kFour}, {kBottom, kFour}},
    {{kTop, kFour}, {kMiddle, kFour}, {kBottom, kFour}},
    {{kTop, kFour}, {kMiddle, kFour}, {kBottom, kFour}, {5, kOne}}};

constexpr size_t kLast = 13;  // stands where others are, and is shown once they are done

// Keeps the words and a scene's own panel from showing together. swapped_ names the scene whose
// panel hangs on the skin, and is empty while the words are there; HideTextPanel and ShowTextPanel
// are the two that change it.
class TaskPanelLook : public TaskPanel {
 public:
  using TaskPanel::TaskPanel;

  void Init(double depth) override {
    TaskPanel::Init(depth);
    skin().pos_y = panel_.hidden;
    // Lets these four be called by name from outside the class.
    RegisterOperations(*this, {{"HideTextPanel", [this](std::string name) { HideTextPanel(name); }},
                               {"ShowTextPanel", [this](std::string name) { ShowTextPanel(name); }},
                               {"ShowTask13", [this] { ShowTask13(); }},
                               {"ResetTaskVisible", [this] { ResetTaskVisible(); }}});
  }

  void HideTextPanel(const std::string& name) override {
    Object& own = OwnPanel(name);
    // Only one panel can be swapped in at a time, and a scene without one keeps the words.
    if (!swapped_.empty() || !own) return;
    swapped_ = name;
    scene["obj_int_taskpanel"].visible = false;
    // Turns the place on the screen into one on the skin. It reckons with the height of the raised
    // skin, not the present one, as the skin may still be down: with shown at 700, a panel at 690
    // gets -10.
    own.pos_x -= skin().pos_x;
    own.pos_y -= panel_.shown;
    own.visible = own.input = own.active = true;
    own.AttachTo(skin());
  }

  void ShowTextPanel(const std::string& name) override {
    if (swapped_.empty() || swapped_ != name) return;
    // The name may be a reference to swapped_ itself, as ShowAnim and HideAnim pass it. It is
    // empty after this exchange and mustn't be read again.
    Object& own = OwnPanel(std::exchange(swapped_, ""));
    scene["obj_int_taskpanel"].visible = true;
    // Has to undo the sums of HideTextPanel exactly, or the panel would drift a little with each
    // swap.
    own.pos_x += skin().pos_x;
    own.pos_y += panel_.shown;
    own.visible = own.input = false;
    own.Detach();
  }

  void ShowTask13() override { ShowLines(true); }
  void ResetTaskVisible() override { ShowLines(false); }

 private:
  Object& OwnPanel(const std::string& name) const {
    return scene.Optional("obj_" + name + "_taskpanel");
  }

  void ShowAnim(Callback end) override {
    // A panel left over from a slide that was cut short goes back first, because HideTextPanel
    // does nothing while swapped_ is set.
    ShowTextPanel(swapped_);
    HideTextPanel(scene_name());
    panel_.Slide(skin(), true, std::move(end));
  }

  void HideAnim(Callback end) override {
    // The words come back only when the slide is over, so the change isn't seen on the way down.
    panel_.Slide(skin(), false, [this, end = std::move(end)] {
      end();
      ShowTextPanel(swapped_);
    });
  }

  // --- lines

  static std::string Name(const char* kind, size_t line) {
    return kind + std::string("_int_taskpanel_task_") + std::to_string(line);
  }

  void SetPosTaskByRule(size_t lines) override {
    for (size_t line = 1; line <= kLast; ++line) scene[Name("txt", line)].param3.clear();
    // From 14 lines on, the groups keep their places and what is visible stays as it was.
    if (lines >= kRules.size()) return;  // such a scene has its own panel
    size_t line = 0;
    for (const Row& row : kRules[lines]) {
      for (const double x : row.x) {
        // Lines are numbered from 1, row by row. Of 5 lines, 1 to 3 stand at -200, 0 and 200 on
        // top, 4 and 5 at -77 and 77 at the bottom.
        Object& group = scene[Name("obj", ++line)];
        group.pos_x = x;
        group.pos_y = row.y;
      }
    }
    ShowLines();
  }

  void ShowLines() {
    const auto found = [](const SceneTask& task) { return task.count == 0; };
    ShowLines(tasks().size() == kLast && std::all_of(tasks().begin(), tasks().end() - 1, found));
  }

  void ShowLines(bool only_last) {
    for (size_t line = 1; line <= kLast; ++line) {
      scene[Name("obj", line)].visible = only_last == (line == kLast);
    }
  }

  void SetTask(size_t line, const SceneTask& task) override {
    // The mark wins over the count, so a marked line keeps its colour even when it is done.
    const Colour& colour = task.marked       ? TASK_MARKED_COLOR
                           : task.count == 0 ? TASK_COMPLETED_COLOR
                                             : TASK_COLOR;
    ColourLine(line, colour);
    WriteLine(line, TextKey(task), task.count);
  }

  void CompleteTaskAnim(const std::string& object, size_t line, bool no_animation,
                        Callback end) override {
    ShowLines();
    scene.Optional(Name("spr", line))
        .Animate("alp",
                 {{.a = 0}, {.time = 0.3, .ease = 2, .a = 1}, {.time = 0.6, .ease = 2, .a = 0}});
    // Both ways out end here. The object's name is copied, as the caller's string may be gone when
    // the effect ends.
    const Callback gone = [this, object, end = std::move(end)] {
      scene.Optional(object).Detach();
      end();
    };
    if (no_animation || !scene.Exists(object)) return gone();
    game_.puzzles->FxAnmObj(object, "", gone);
  }

  static constexpr SlidingPanel panel_{};
  std::string swapped_;  // the scene whose own panel is shown
};

const Registration kModule("assets/interface/int_taskpanel/int_taskpanel", Make<TaskPanelLook>);

}  // namespace
}  // namespace game::int_taskpanel
