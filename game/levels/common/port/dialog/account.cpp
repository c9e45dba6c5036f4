/*
 * Fills the account window with measured positions and turns presses of its buttons into other
 * windows, links or a moved mark. Open puts the window into its starting state, and Press sends
 * each known button on and ignores other names. The bubble and the mark of the chosen sex change
 * only through ShowPopup and MarkSex, which keep the fields in step with what is seen.
 */
#include "game/levels/common/port/dialog/account.h"

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/port.h"

namespace game::port {
namespace {

double WidthOf(const Object& text) { return GetObjectDrawSize(text).w; }

void SetTouchWidth(Object& link, double left, double width) {
  link.inputrect_x = left;
  link.inputrect_w = width;
}

// The line's origin is its middle and its picture is taken as 64 wide: a width of 160 from 120
// gives a scale of 2.5 and a position of 200.
void Underline(Object& line, double left, double width) {
  constexpr double kDrawn = 64;
  line.scale_x = width / kDrawn;
  line.pos_x = left + width / 2;
}

}  // namespace

void Account::Open(const std::string&) {
  const Object& name = Part("txt", "name");
  Part("txt", "name_temporary").pos_x = name.pos_x + WidthOf(name) + 8;
  Part("txt", "password").visible = true;
  Part("txt", "birthday").text = "str_myaccount_not_specified";
  MarkSex("other");
  LayOutLinks();
  LayOutPopup();
  game_.port->callFuncTimer(0.3, [this] { ShowAbove("system", "account_info"); });
}

void Account::LayOutLinks() {
  Object &terms = Part("txt", "terms"), &privacy = Part("txt", "privacy");
  const double left = Part("spr", "terms_icon").pos_x + 20;
  // The terms end at their position and the privacy link starts 8 after it, hence the touch area
  // that begins at minus the width. With left at 120 and terms 120 wide, both terms and splitter
  // get 240.
  terms.pos_x = Part("txt", "splitter").pos_x = left + WidthOf(terms);
  privacy.pos_x = terms.pos_x + 8;
  SetTouchWidth(terms, -WidthOf(terms), WidthOf(terms));
  SetTouchWidth(privacy, 0, WidthOf(privacy));
  Underline(Part("spr", "terms_sub"), left, WidthOf(terms) + WidthOf(privacy));

  Object& information = Part("txt", "information");
  SetTouchWidth(information, 0, WidthOf(information));
  Underline(Part("spr", "information_sub"), information.pos_x, WidthOf(information));
}

/// The bubble grows up and to the left. Its text is shown at twice its size.
void Account::LayOutPopup() {
  Object &text = Part("txt", "popup"), &bubble = Part("grd", "popup");
  const auto [w, h] = GetObjectDrawSize(text);
  // The grid has four rows of four points. Only the two upper rows and the two left columns move,
  // so the corner keeps its 46 by 41: for a text of 100 by 30 the columns go to -200 and -159, the
  // rows to -60 and -14.
  for (const size_t i : {0, 1, 2, 3}) {
    bubble.grid.at(i).y = -2 * h;
    bubble.grid.at(4 + i).y = -2 * h + 46;
    bubble.grid.at(4 * i).x = -2 * w;
    bubble.grid.at(4 * i + 1).x = -2 * w + 41;
  }
  text.pos_x = bubble.pos_x - w + 25;
  text.pos_y = bubble.pos_y - h + 15;
}

void Account::Press(const std::string& button) {
  if (button == "password") {
    Log("myaccount -> changePass");
    ShowAbove("passwordchange");
  } else if (button == "mail") {
    Log("myaccount -> change mail");
    TryChangeMail();
  } else if (button == "birthday") {
    Log("myaccount -> changeBDay");
    ShowAbove("birthdaychange");
  } else if (button == "male" || button == "female" || button == "other") {
    TryChangeSex(button);
  } else if (button == "information") {
    TryShowInformation();
  } else if (button == "privacy") {
    game_.dialogs->PolicyDown();
  } else if (button == "terms") {
    game_.dialogs->TermsDown();
  } else if (button == "close") {
    Log("myaccount -> close");
    Close();
  }
}

void Account::TryChangeSex(const std::string& sex) {
  if (sex == current_sex_) return;
  Log("myaccount -> change Sex, current = " + sex);
  MarkSex(sex);
}

void Account::MarkSex(const std::string& sex) {
  current_sex_ = sex;
  // There is a single mark, so hanging it under another button also takes it from the last one.
  Part("grd", "sex_choice").AttachTo(Button(sex));
}

void Account::TryShowInformation() {
  Log(information_opened_ ? "myaccount -> Information close" : "myaccount -> Information open");
  ShowPopup(!information_opened_);
}

void Account::ShowPopup(bool on) {
  Object& popup = Part("obj", "popup");
  popup.input = popup.visible = popup.active = information_opened_ = on;
}

void Account::Close() {
  // Open does not reset the bubble, so it has to be shut here for the next opening.
  ShowPopup(false);
  HideWithoutBackdrop();
}

}  // namespace game::port
