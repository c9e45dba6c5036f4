// Who plays: the list of players, and the dialog in which a new one gives a name.
#include <algorithm>

#include "game/levels/common/port/port.h"
#include "game/shared/dialogs/parts.h"
#include "game/shared/dialogs/windows.h"
#include "game/shared/profiles.h"
#include "platform/strings.h"

namespace game {
namespace {

using Names = std::vector<std::string>;

/// By way of the capitals, for some of them have two small forms.
std::string Caseless(const std::string& name) { return engine::LowerCase(engine::UpperCase(name)); }

// Rows are counted from 1 and the names in the store from 0, so `current_` is lowered by one at
// each lookup. It is the marked row, which needn't be the present player: marking changes nothing
// in the store until "left" is pressed.
class ProfileList : public DialogWindow {
 public:
  ProfileList(Game& game, Dialogs& dialogs) : DialogWindow(game, "profile") {
    dialogs.messages["delprofile"] = {.left = {"yes", [this] { DelProfile(); }}, .right = {"no"}};
    for (size_t slot = 1; slot <= profiles_count; ++slot) {
      GlowUnderPointer(game, Text(slot),
                       "spr_dialog_profile_names_" + std::to_string(slot) + "_focus");
      // The row travels as text through the common click path, and ButtonMouseDown turns it back
      // into a number.
      Text(slot).on_press = [&game, slot](const engine::Pointer&) {
        game.dialogs->ButtonMouseDown("profile", "name", std::to_string(slot));
      };
    }
  }

  void Open(const std::string&) override {
    const Names& names = store().names();
    for (size_t slot = 1; slot <= profiles_count; ++slot) {
      Object& text = Text(slot);
      // With three names, row 3 shows names[2], and rows 4 to 8 are blank and take no click.
      text.input = slot <= names.size();
      text.text = text.input ? names[slot - 1] : "";
      // The mark starts on the present player. If no row matches, it stays where it was.
      if (text.input && text.text == store().current()) current_ = slot;
    }
    Select(current_);
    Object& fresh = Button("center");
    // With 8 names the list is full, so the button for a new one is dimmed and takes no click.
    fresh.input = names.size() < profiles_count;
    fresh.color_r = fresh.color_g = fresh.color_b = fresh.input ? 1 : 0.5;
  }

  void ButtonMouseDown(const std::string& button, const std::string& slot) override {
    if (button == "name") {
      Select(std::stoul(slot));
    } else if (button == "left") {
      Hide();
      game_.profiles->ProfileSet(store().names().at(current_ - 1), false);
    } else if (button == "center") {
      game_.dialogs->DialogWindowShow("addprofile", "add", true);
    } else if (button == "right") {
      // This just asks; DelProfile runs from the answer "yes" and takes the row that is marked
      // then.
      game_.dialogs->DialogWindowShow("common", "delprofile", true);
    }
  }

 private:
  static constexpr size_t profiles_count = 8;

  engine::Profiles& store() const { return game_.engine.profiles; }
  Object& Text(size_t slot) const {
    return scene["txt_dialog_profile_names_" + std::to_string(slot)];
  }

  void Select(size_t slot) {
    current_ = slot;
    Object& mark = scene["spr_dialog_profile_names_focus"];
    mark.pos_x = Text(slot).pos_x;
    mark.pos_y = Text(slot).pos_y;
  }

  void DelProfile() {
    // The name and whether it is the present player's are settled before the deletion, which
    // changes the list and may change who is current.
    const std::string gone = store().names().at(current_ - 1);
    const bool own = gone == store().current();
    if (!store().Delete(gone)) return game_.dialogs->DialogWindowShow("common", "notdone");
    if (store().names().empty()) {
      // With nobody left a name has to be given: "new" offers no way to cancel, and Back stays
      // shut while the list is empty.
      game_.dialogs->DialogWindowShow("addprofile", "new", true);
    } else {
      // If the present player was deleted, the first of the rest takes over; otherwise the present
      // one stays.
      const std::string next = own ? store().names().front() : *store().current();
      game_.profiles->ProfileSet(next, false);
    }
    // The old row may be gone. Open moves the mark on to the present player's row.
    current_ = 1;
    Open("");
  }

  size_t current_ = 1;
};

/// A name can be typed, or put together from keys on the screen.
class AddProfile : public DialogWindow {
 public:
  AddProfile(Game& game, Dialogs& dialogs) : DialogWindow(game, "addprofile") {
    for (const char* row : {"emptyfield", "existprofile"}) {
      // Refuse takes the focus away from the field when it shows one of these messages, and "ok"
      // gives it back.
      dialogs.messages[row] = {.center = {"ok", [this] { game_.engine.input.SetFocus(&field()); }}};
    }
    field().on_type = [this](const engine::Pointer&) { ForgetDefault(); };
    field().on_return = [this](const engine::Pointer&) {
      // Return comes from the field, not from a button, so it has to be checked that the window
      // still takes input.
      if (scene["wnd_dialog_addprofile"].input) Down();
    };
    for (Object* key : scene["wnd_dialog_addprofile_keyboard"].Children()) {
      key->on_press = [this](const engine::Pointer& pointer) { Tap(*pointer.sender); };
    }
  }

  void Open(const std::string& command) override {
    const std::string language = game_.port->ios_lang();
    field().text = language == "fr" ? "JOUEUR" : language == "de" ? "SPIELER" : "PLAYER";
    // Set again at each opening, together with the proposed name, or the first sign would be added
    // to "PLAYER".
    newprofileclick_ = true;
    game_.engine.input.SetFocus(&field());
    if (game_.port->inDevices()) game_.engine.services->Analytics(4, "");
    ButtonsSet(command == "new" ? "center" : "left right");
  }

  void ButtonMouseDown(const std::string& button, const std::string&) override {
    if (button == "right") {
      // "right" cancels; the other buttons confirm, so "center" and "left" do the same.
      Hide();
    } else {
      Down();
    }
  }

  /// Nobody plays without a profile.
  void Back() override {
    if (!game_.engine.profiles.names().empty()) Hide();
  }

 private:
  Object& field() const { return scene["ted_dialog_addprofile"]; }

  /// The first sign takes the place of the name that the game has proposed.
  void ForgetDefault() {
    if (std::exchange(newprofileclick_, false)) field().text.clear();
  }

  void Tap(Object& key) {
    constexpr size_t kMost = 10;
    game_.dialogs->button_click_sound();
    key.Animate("color_rgb", {{.a = 1, .b = 1, .c = 1},
                              {.time = 0.15, .a = 0.6, .b = 0.6, .c = 0.6},
                              {.time = 0.3, .a = 1, .b = 1, .c = 1}});
    // This comes before the name is read. A first backspace therefore clears the whole proposed
    // name and finds nothing more to cut.
    ForgetDefault();
    std::string& name = field().text;
    const size_t length = engine::Length(name);
    // The sign is what follows the last underscore of the key's name.
    const std::string sign = key.name().substr(key.name().rfind('_') + 1);
    if (sign == "backspace") {
      if (length > 0) name = engine::Cut(name, 0, length - 1);
    } else if (length < kMost) {
      // The first sign becomes a capital: a, n, n gives "Ann". At ten signs further keys are
      // ignored, but backspace still works.
      name += name.empty() ? engine::UpperCase(sign) : sign;
    }
  }

  void Down() {
    // The trimmed name, not the text of the field, is what is tested, compared and added below.
    const std::string name = Profiles::ProfileNameTrim(field().text);
    if (name.empty()) return Refuse("emptyfield");
    engine::Profiles& store = game_.engine.profiles;
    const bool taken = std::ranges::any_of(store.names(), [&name](const std::string& other) {
      // Names that differ just in capitals count as one, so "Anna" is refused beside "ANNA".
      return Caseless(other) == Caseless(name);
    });
    if (taken) return Refuse("existprofile");
    // The present player's game would be lost with the change.
    if (store.owned() && !store.SaveAll()) {
      // Nothing has been added or switched yet, so the present player simply stays.
      Hide();
      return game_.dialogs->DialogWindowShow("common", "notdone");
    }
    // The store has the last word, and its refusal gets the same message as a name that is taken.
    if (!store.Add(name)) return Refuse("existprofile");
    game_.profiles->ProfileSet(name, true);
    game_.dialogs->Find("profile")->Open("");  // it may lie below
    if (game_.port->inDevices()) game_.engine.services->Analytics(5, name);
    Hide();
  }

  /// The field keeps its text for another try, and takes no keys until the message is answered.
  void Refuse(const char* row) {
    game_.engine.input.SetFocus(nullptr);
    game_.dialogs->DialogWindowShow("common", row, true);
  }

  bool newprofileclick_ = false;  // the field still holds the default
};

}  // namespace

std::unique_ptr<DialogWindow> MakeProfileList(Game& game, Dialogs& dialogs) {
  return std::make_unique<ProfileList>(game, dialogs);
}
std::unique_ptr<DialogWindow> MakeAddProfile(Game& game, Dialogs& dialogs) {
  return std::make_unique<AddProfile>(game, dialogs);
}

}  // namespace game
