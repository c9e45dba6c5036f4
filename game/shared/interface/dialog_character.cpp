/*
 * Shows the phrases of a dialogue in one box and slides a panel of questions in beside them. Show
 * opens the box for a new dialogue and otherwise swaps the text between two animations of the
 * look. A click goes to the caller's callback and then to the dialogue. Questions go from
 * ShowQuestions through Choose to ForgetQuestions, which is also the resting state that Init and a
 * new dialogue start from.
 */
#include "game/shared/interface/dialog_character.h"

#include <algorithm>

#include "game/levels/common/locks.h"
#include "game/levels/common/speech/dialogue.h"
#include "game/shared/interface/iface.h"

namespace game {
namespace {

constexpr double kPhraseSize = 22, kPhraseHeight = 100;
constexpr size_t kQuestions = 3;
constexpr const char* kPhraseLock = "questions";  // while they slide

// Places count from 0 and the object names from 1, so place 0 of "spr" is
// "spr_int_dialog_character_choise_1".
Object& Question(Scene& scene, const char* kind, size_t place) {
  return scene[std::string(kind) + "_int_dialog_character_choise_" + std::to_string(place + 1)];
}

}  // namespace

DialogCharacter::DialogCharacter(Game& game) : PictureDialog(game, "int_dialog_character") {
  RegisterOperations(*this, {{"ContinueClick", &DialogCharacter::ContinueClick}});
}

void DialogCharacter::Init(double depth) {
  PictureDialog::Init(depth);
  game_.iface->dialog_character = this;
  ForgetQuestions();
}

void DialogCharacter::Show(const std::string& dialogue, const std::string& text,
                           const Callback& click, const Callback& skip) {
  if (!IsOpen() || object_current() != dialogue) {
    click_func_ = click;
    ForgetQuestions();
    Lay(text);
    Open(dialogue, [this, skip] {
      if (skip) skip();
      game_.dialogue->SkipClick();
    });
    return ReportShown();
  }
  ReportShown();
  // No click may land while the phrase changes. The input comes back at the end of the second
  // animation, and only if the dialog hasn't been closed meanwhile.
  SetInput(false);
  ChangeBeginAnim(text, [this, text] {
    Lay(text);
    ChangeProcAnim([this] { SetInput(IsOpen()); });
  });
}

void DialogCharacter::Lay(const std::string& text) {
  Object& phrase = scene["txt_int_dialog_character"];
  phrase.text = text;
  FitText(phrase, kPhraseSize, kPhraseHeight);
  box_.FrameGridSet(scene, module_name(), box_.GetParamsForGrid(phrase.DrawnSize()));
  NameContinue();
}

void DialogCharacter::NameContinue() {
  Part("txt", "continue").text = game_.dialogue->continue_visible
                                     ? "str_int_dialog_character_continue"
                                     : "str_int_dialog_character_choise_question";
}

void DialogCharacter::ContinueClick() {
  if (!IsOpen()) return;
  // The call runs on a copy, so it may lead to a Show that replaces click_func_ while it is still
  // running.
  if (const Callback click = click_func_) click();
  game_.dialogue->ContinueClick();
}

// --- questions

void DialogCharacter::ShowQuestions(const std::vector<std::string>& texts,
                                    std::function<void(size_t)> chosen) {
  chosen_ = std::move(chosen);
  Part("obj", "input").input = false;  // only an answer leads on
  NameContinue();
  constexpr double kPitch = 96;
  double height = 0;
  for (size_t i = 0; i < texts.size() && i < kQuestions; ++i) {
    Object& text = Question(scene, "txt", i);
    text.text = texts[i];
    // An earlier question may have left a smaller font here, so the text is measured at 22 first.
    // Above 98 in height it gets 15, above 54 it gets 20: a text 66 high is set in 20.
    text.fontsize = kPhraseSize;
    const double lines = text.DrawnSize().h;
    text.fontsize = lines > 4 * kPhraseSize + 10   ? 15
                    : lines > 2 * kPhraseSize + 10 ? 20
                                                   : kPhraseSize;
    height += text.DrawnSize().h;
    Object& button = Question(scene, "spr", i);
    // The rows are centred on the panel: three questions stand at -96, 0 and 96, two at -48 and
    // 48.
    button.pos_y = kPitch * (static_cast<double>(i) - static_cast<double>(texts.size() - 1) / 2);
    button.visible = button.input = true;
    button.alp = 1;
    button.on_press = [this, i](const engine::Pointer&) { Choose(i); };
  }
  // Three questions need at least 3 * 96 + 30 = 318. Texts of 25 each would ask for just 75 + 150
  // = 225, so the rows decide.
  const double rows = kPitch * static_cast<double>(texts.size()) + 30;  // short ones need it too
  box_.FrameGridSet(scene, module_name() + "_choise", {550, std::max(height + 150, rows)});
  SlideQuestions(true, {});
}

void DialogCharacter::Choose(size_t place) {
  // The choice is reported at once, but the dialogue goes on after the panel has slid out and been
  // reset.
  chosen_(place);
  SlideQuestions(false, [this] {
    ForgetQuestions();
    game_.dialogue->ContinueClick(true);
  });
}

double DialogCharacter::QuestionsX(bool shown) const { return (shown ? 171 : -359) - Beyond(); }

void DialogCharacter::SlideQuestions(bool in, Callback end) {
  Object& panel = Part("grd", "choise");
  panel.visible = true;
  panel.input = false;
  game_.locks->LockCustom(kPhraseLock, true);
  const double shown = QuestionsX(true), hidden = QuestionsX(false);
  // On the way in the panel waits at its hidden place until 1 and arrives at 2; on the way out it
  // leaves at once and arrives at 1.
  std::vector<engine::Key> keys{{.a = in ? hidden : shown}};
  if (in) keys.push_back({.time = 1, .a = hidden});  // the phrase is read first
  keys.push_back({.time = in ? 2.0 : 1.0, .ease = 3, .a = in ? shown : hidden});
  panel.Animate("pos_x", std::move(keys), [this, &panel, in, end = std::move(end)] {
    game_.locks->LockCustom(kPhraseLock, false);
    panel.input = in;
    if (end) end();
  });
}

void DialogCharacter::ForgetQuestions() {
  Object& panel = Part("grd", "choise");
  panel.StopAnimation("pos_x");
  // A slide may be stopped halfway here, so its lock is released without relying on the slide's
  // end.
  game_.locks->LockCustom(kPhraseLock, false);
  panel.visible = panel.input = false;
  for (size_t i = 0; i < kQuestions; ++i) {
    Question(scene, "spr", i).alp = 0;
    Question(scene, "spr", i).input = false;
  }
  // Gives back the click that ShowQuestions took away, so the next phrase can be continued.
  Part("obj", "input").input = true;
}

}  // namespace game
