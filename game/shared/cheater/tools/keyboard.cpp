// Keys on the screen, which type into the command field.
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/tool.h"

namespace game::cheater {
namespace {

constexpr int kRowCount = 4;
// By layout, shift and row a sign for each key. A blank: that key keeps its label.
constexpr std::string_view kKeySigns[2][2][kRowCount] = {
    {{"qwertyuiop ", "asdfghjkl", " zxcvbnm ", " , ."},
     {"QWERTYUIOP ", "ASDFGHJKL", " ZXCVBNM ", " , ."}},
    {{"1234567890 ", "#/{}()*:\"", " []+=-_; ", " , ."},
     {"1234567890 ", "#\\{}()*:'", " []+=-_; ", " , ."}}};

// The handlers are set once and read a key's label when it is pressed, so a change of layout or
// shift only has to rewrite the labels.
class Keyboard : public ConsoleTool {
 public:
  Keyboard(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console, {{"InitKeyboard", [this] { InitKeyboard(); }},
                                 {"KeyboardButDown", [this] { ButDown(); }}});
  }

 private:
  static constexpr const char* kKeys = "cheater_console_keyboard_keys";

  Object& Key(const std::string& at) const { return scene[std::string("spr_") + kKeys + "_" + at]; }
  // Unlike the key itself, its label may be absent.
  Object& KeyLabel(const std::string& at) const {
    return scene.Optional(std::string("txt_") + kKeys + "_" + at);
  }
  std::string& Command() const { return scene["ted_cheater_execute"].text; }

  /// With its position "ROW_COLUMN" and its sign in the present layout.
  void ForEachKey(const std::function<void(const std::string&, char)>& visit) const {
    int row = 0;
    for (const std::string_view signs : kKeySigns[digits_][shift_]) {
      const std::string prefix = std::to_string(++row) + "_";
      for (size_t i = 0; i < signs.size(); ++i) visit(prefix + std::to_string(i + 1), signs[i]);
    }
  }

  void InitKeyboard() {
    // Every key first gets the typing handler, the special ones too; theirs are set after this
    // loop so that they take its place.
    ForEachKey([this](const std::string& at, char) {
      OnPress(Key(at), [this, at] { Type(KeyLabel(at).text); });
      // Red goes to 0 under the pointer and back to 1 after it.
      OnHover(Key(at), [this, at](bool over) { Key(at).color_r = !over; });
    });
    OnPress(Key("1_11"), [this] { Backspace(); });
    OnPress(Key("3_1"), [this] { ShiftDown(); });
    // Runs the console's ConsoleDown, then toggles the keyboard.
    OnPress(Key("3_9"), [this] {
      console_.Tool("ConsoleDown");
      ButDown();
    });
    OnPress(Key("4_1"), [this] { SetLayout(!digits_); });
    OnPress(Key("4_3"), [this] { Type(" "); });
  }

  void ButDown() {
    Object& keys = scene[kKeys];
    keys.visible = keys.input = !keys.visible;
    // Whether it opens or closes, the keyboard returns to unshifted letters.
    SetLayout(false);
  }

  void SetLayout(bool digits) {
    digits_ = digits;
    shift_ = false;
    // The table has a blank for this key, so Update leaves the label set here alone.
    KeyLabel("4_1").text = digits ? "abc" : "123";  // where its next press leads
    Update();
  }

  void ShiftDown() {
    shift_ = !shift_;
    Update();
  }

  void Update() {
    ForEachKey([this](const std::string& at, char sign) {
      // Skipping blanks keeps the labels of the special keys, such as backspace at "1_11" and
      // shift at "3_1".
      if (sign != ' ') KeyLabel(at).text = sign;
    });
  }

  void Type(const std::string& sign) {
    Command() += sign;
    // Shift holds for one sign: after "Q" the labels are small again. A space uses it up as well.
    if (shift_) ShiftDown();
  }

  void Backspace() {
    std::string& command = Command();
    // An empty command has no last character to cut, and its length less one would be no valid
    // end.
    if (!command.empty()) command = engine::Cut(command, 0, engine::Length(command) - 1);
  }

  bool digits_ = false, shift_ = false;
};

}  // namespace

ToolPtr MakeKeyboard(Game& game, Cheater& console) {
  return std::make_unique<Keyboard>(game, console);
}

}  // namespace game::cheater
