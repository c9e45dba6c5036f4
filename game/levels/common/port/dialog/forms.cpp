// The small forms of the account. They lead from one to the next, and keep and send nothing.

#include <algorithm>

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/dialog/port_window.h"
#include "game/levels/common/port/dialog/scroll_list.h"

namespace game::port {
namespace {

// The base of the forms: a subclass gives the window's name, its height and the buttons that are
// to share one width. Every opening sizes the window anew and empties its fields.
class Form : public PortWindow {
 public:
  Form(Game& game, const std::string& name, double height, std::vector<std::string> buttons)
      : PortWindow(game, name), height_(height), buttons_(std::move(buttons)) {}

  void Open(const std::string&) override {
    SetDecoratedDialogBackSize(scene, stem(), {600, height_});
    // The decoration follows the upper edge: for a height of 400 it lies at -209.
    Part("obj", "decor").pos_y = -height_ / 2 + 41 - 50;
    // All captions are measured before a button is changed, so that each gets the width of the
    // longest: captions of 70 and 110 both get 110.
    double widest = 0;
    for (const std::string& button : buttons_) {
      widest = std::max(widest, GetObjectDrawSize(Part("txt", "button_" + button)).w);
    }
    for (const std::string& button : buttons_) {
      SetButtonWidth(scene, stem() + "_button_" + button, widest);
    }
    // What was typed before must not be there at the next opening. Only direct children of the
    // wrapper are looked at, and the wrapper exists once PortDialog::Init has wrapped the window.
    for (Object* part : Part("obj", "wrapper").Children()) {
      if (part->kind() == engine::Kind::kEdit) part->text.clear();
    }
  }

  // Back of PortWindow ends here too, but without a line in the log.
  void Close() override { HideWithoutBackdrop(); }

 protected:
  void CloseWith(const std::string& line) {
    Log(line);
    Close();
  }

 private:
  const double height_;
  const std::vector<std::string> buttons_;
};

class Forgot : public Form {
 public:
  explicit Forgot(Game& game) : Form(game, "forgot", 350, {"cancel", "send"}) {}

 private:
  void Press(const std::string& button) override {
    if (button == "back") CloseWith("Forgot -> just back");
    if (button == "send") TryRecoverPassword();
  }
  void TryRecoverPassword() {
    // This form is told to close before the next is opened.
    CloseWith("Try recover Pass");
    ShowAbove("resetpassword");
  }
};

class ResetPassword : public Form {
 public:
  explicit ResetPassword(Game& game) : Form(game, "resetpassword", 400, {"send"}) {}

 private:
  void Press(const std::string& button) override {
    if (button == "send") CloseWith("resetpassword -> changePass");
  }
};

class PasswordChange : public Form {
 public:
  explicit PasswordChange(Game& game) : Form(game, "passwordchange", 400, {"cancel", "ok"}) {}

 private:
  void Press(const std::string& button) override {
    if (button == "change") CloseWith("passwordchange -> changePass");
    if (button == "cancel") CloseWith("passwordchange -> cancel");
  }
};

// Three drums for day, month and year, filled once in the constructor, which therefore needs the
// window to be loaded already.
class BirthdayChange : public Form {
 public:
  explicit BirthdayChange(Game& game)
      : Form(game, "birthdaychange", 420, {"cancel", "change"}),
        day_(Part("scc", "day")),
        month_(Part("scc", "month")),
        year_(Part("scc", "year")) {
    // The chosen entry is the middle one of three, so a blank at each end lets the first and last
    // day get there. At position 0 the rows are blank, 1 and 2; at 30, the highest, they are 30,
    // 31 and blank.
    Add(day_, "day_0", " ");
    for (int n = 1; n <= 31; ++n) Add(day_, "day", n);
    Add(day_, "day_x", " ");
    Add(month_, "month_0", " ");
    // Months below 10 get a leading zero, as in 09.
    for (int n = 1; n <= 12; ++n) Add(month_, "month", n, n < 10 ? "0" : "");
    Add(month_, "month_x", " ");
    for (int n = start_year; n <= current_year; ++n) Add(year_, "year", n);
    Add(year_, "year_0", " ");
    // Scrolling also places the rows, so it comes after the entries are added. Day and month are
    // set only here and keep their position when the form is opened again.
    day_.ScrollTo(0);
    month_.ScrollTo(0);
  }

  void Open(const std::string& parameter) override {
    // The position counts the entry on top: 2021 - 1890 - 1 = 130 puts 2020 there, 2021 in the
    // middle and the blank below.
    year_.ScrollTo(current_year - start_year - 1);
    Form::Open(parameter);
  }

 private:
  static constexpr int start_year = 1890, current_year = 2021;

  // Each entry is a copy of one template text. The unit in the suffix tells day 1 from month 1.
  void Add(ScrollList& list, const std::string& suffix, const std::string& text) {
    scene.Clone(Part("txt", "scc"), list.object(), "_" + suffix).text = text;
  }
  void Add(ScrollList& list, const std::string& unit, int n, const std::string& lead = "") {
    Add(list, unit + "_" + std::to_string(n), lead + std::to_string(n));
  }

  void Press(const std::string& button) override {
    if (button == "change") TryChangeBirthDay();
    if (button == "cancel") CloseWith("birthdaychange -> cancel");
  }
  void TryChangeBirthDay() { CloseWith("birthdaychange -> change age"); }

  ScrollList day_, month_, year_;
};

}  // namespace

// The forms are local to this file, and PortDialog builds them through these functions.
std::unique_ptr<DialogWindow> MakeForgot(Game& game) { return std::make_unique<Forgot>(game); }
std::unique_ptr<DialogWindow> MakeResetPassword(Game& game) {
  return std::make_unique<ResetPassword>(game);
}
std::unique_ptr<DialogWindow> MakePasswordChange(Game& game) {
  return std::make_unique<PasswordChange>(game);
}
std::unique_ptr<DialogWindow> MakeBirthdayChange(Game& game) {
  return std::make_unique<BirthdayChange>(game);
}

}  // namespace game::port
