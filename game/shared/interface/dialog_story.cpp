/*
 * Shows the pages of a story, and subtitles on request. Show hands the new text to the look's
 * first animation and then either opens the dialog for a new object or just replaces the
 * callbacks. Subtitles arrive as Command_Subtitle messages, apart from the pages.
 */
#include "game/shared/interface/dialog_story.h"

#include "game/levels/common/port/port.h"
#include "game/shared/interface/iface.h"
#include "game/shared/interface/looks.h"

namespace game {
namespace {

constexpr double kStorySize = 24, kStoryHeight = 100;

}  // namespace

DialogStory::DialogStory(Game& game) : PictureDialog(game, "int_dialog_story") {
  RegisterOperations(*this, {{"ContinueClick", &DialogStory::ContinueClick}});
}

void DialogStory::Init(double depth) {
  PictureDialog::Init(depth);
  game_.iface->dialog_story = this;
  On("Command_Subtitle", [this](const Value& record) {
    const std::string text = engine::AsString(engine::Field(record, "text_id")).value_or("");
    // The last text shown is remembered, so a late request to hide an earlier subtitle doesn't
    // take away the one that followed it.
    if (engine::IsSet(engine::Field(record, "show"))) {
      ShowSubtitle(subtitle_ = text);
    } else if (text == subtitle_) {
      HideSubtitle();
    }
  });
}

void DialogStory::Show(const std::string& text, const std::string& object, Callback click,
                       Callback skip, double skip_delay, const std::string& character) {
  // The text is captured by value, since the animation may end after Show has returned.
  ChangeBeginAnim([this, text] {
    Object& page = scene["txt_int_dialog_story"];
    page.text = text;
    FitText(page, kStorySize, kStoryHeight);
    ChangeProcAnim();
  });
  click_func_ = std::move(click);
  if (IsOpen() && object_current() == object) {
    SetSkip(std::move(skip));
  } else {
    Open(object, std::move(skip), skip_delay);
    if (!character.empty()) LoadCharacter(character);
  }
  ReportShown();
}

void DialogStory::Hide() {
  game_.port->skip_click = true;
  PictureDialog::Hide();
}

void DialogStory::ContinueClick() {
  if (!IsOpen()) return;
  // The callback may show the next page and so replace click_func_; the copy outlives that.
  if (const Callback click = click_func_) click();
}

}  // namespace game
