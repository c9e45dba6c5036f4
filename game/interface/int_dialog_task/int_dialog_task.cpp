// A slip of paper comes down from above, and a quill writes the task on it.

#include "game/levels/common/motion/anim.h"
#include "game/levels/common/speech/timed_text.h"
#include "game/shared/interface/level_task.h"
#include "game/shared/interface/looks.h"

namespace game::int_dialog_task {
namespace {

constexpr double kShow = 1, kHide = 0.4, kText = 0.5, kWriting = 1.2;
constexpr const char* kDescription = "txt_int_dialog_task_description";

class TaskLook : public DialogTask {
 public:
  using DialogTask::DialogTask;

 private:
  // The header is set at once, but the text waits in text_ until ShowAnim has it written. Write
  // must therefore come before the slip is shown, or the previous text appears.
  void Write(const std::string& header, const std::string& text) override {
    scene["txt_int_dialog_task_header"].text = header;
    text_ = text;
  }

  void ShowAnim(Callback end) override {
    // Starting from the present alp, a slip that is called back while it fades out goes on without
    // a jump.
    Fade(slip(), {slip().alp, 1, kShow});
    scene[kDescription].alp = 0;
    Fade(scene[kDescription], {0, 1, kText, 0});
    game_.anim->AnimPlay("anm_int_task_show", "task");
    // The callback goes to the writing and not to the fade, so the slip counts as shown by the
    // text.
    game_.timed_text->PrintText(kDescription, text_, kWriting, std::move(end));
  }

  void HideAnim(Callback end) override { Fade(slip(), {slip().alp, 0, kHide}, std::move(end)); }

  Object& slip() const { return scene["obj_int_dialog_task"]; }

  std::string text_;
};

const Registration kModule("assets/interface/int_dialog_task/int_dialog_task", Make<TaskLook>);

}  // namespace
}  // namespace game::int_dialog_task
