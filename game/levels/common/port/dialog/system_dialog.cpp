/*
 * Fills one window from a table of rows, where a row gives the captions of up to three buttons and
 * the answers behind them. Open remembers the row and lays out the buttons, and Press looks the
 * same row up again to run the answer of the pressed side. Close hides the window and then asks
 * the host for its next message, so an answer that hides without closing leaves that queue alone.
 * A reconnect outlives the window: it leaves a timer and a subscription behind, and whichever of
 * them answers first ends the wait and requests a new row.
 */
#include "game/levels/common/port/dialog/system_dialog.h"

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/dialog/account.h"
#include "game/levels/common/port/dialog/port_dialog.h"
#include "game/levels/common/port/port.h"
#include "game/levels/common/timers.h"
#include "game/shared/chapters.h"
#include "game/shared/engine_messages.h"
#include "game/shared/navigation.h"
#include "game/shared/operations.h"
#include "game/shared/pages.h"
#include "game/shared/profiles.h"
#include "platform/phone.h"

namespace game::port {
namespace {

using engine::Phone;

constexpr const char* kReconnectTimer = "tmr_internet_reconnect";

// The fallback is returned without a check of its own, so a caption missing under both keys still
// gives the second key.
std::string string_check(const Game& game, const std::string& key, const std::string& fallback) {
  return game.engine.strings.Has(key) ? key : fallback;
}

}  // namespace

// Built at the first call and shared from then on. A side that a row leaves out keeps a null text
// and a null function, which hides its button and makes a press do nothing. Lookups use at(), so
// an unknown row throws; HasRow tells beforehand.
const std::map<std::string, SystemDialog::Row>& SystemDialog::buttons() {
  using S = SystemDialog;
  const Slot ok{"ok", &S::Close}, back{"back", &S::Close}, cancel{"cancel", &S::Close};
  static const std::map<std::string, Row> rows{
      {"serverversion", {.left = {"back", &S::SkipUpdate}, .right = {"update", &S::Update}}},
      {"anotheruser", {.center = {"update", &S::AnotherUser_Retry}}},
      {"login_choice",
       {.left = {"cancel", &S::LoginCurrentAccount}, .right = {"continue", &S::LoginNewAccount}}},
      {"contentsaveerror", {.left = back, .right = {"retry", &S::ResumeSaveContent}}},
      {"netexit", {.left = back, .right = {"retry", &S::ReConnect}}},
      {"serverexit", {.left = back, .right = {"retry", &S::ReConnect}}},
      {"connectrestored", {.center = ok}},
      {"mail_notfound", {.center = ok}},
      {"mail_used", {.left = cancel, .right = {"retry", &S::TryChangeMailAgain}}},
      {"mail_wrong", {.left = cancel, .right = {"retry", &S::TryChangeMailAgain}}},
      {"mail_changed", {.center = ok}},
      {"name_used", {.center = ok}},
      {"personaldata",
       {.left = {"loaddata", &S::LoadData}, .right = {"deletedata", &S::DeleteData}}},
      {"loaddata", {.center = ok}},
      {"try_sign_error", {.center = {"ok", &S::TrySignErrorOk}}},
      {"account_info", {.center = {"ok", &S::AccountInfoAccept}}},
  };
  return rows;
}

// Any name but "left" and "right" counts as the center.
const SystemDialog::Slot& SystemDialog::Row::On(const std::string& side) const {
  return side == "left" ? left : side == "right" ? right : center;
}

SystemDialog::SystemDialog(Game& game, PortDialog& host, Account& account)
    : PortWindow(game, "system"), host_(host), account_(account) {}

void SystemDialog::Open(const std::string& row) {
  current_ = row;
  SetDialogBackSize(scene, stem(), {550, 300});
  Object& text = scene["txt_dialog_system"];
  // The phone hands over its data as finished text, so it is shown raw. Other rows give a key:
  // "netexit" becomes "str_dialog_system_netexit".
  text.disprawtext = row == "loaddata";
  text.text = text.disprawtext ? game_.engine.phone->PersonalData() : "str_dialog_system_" + row;
  Part("txt", "title").text = "str_dialog_system_" + row + "_title";
  // Here the right answer deletes the player's data. The window is used again for other rows, so
  // the green has to be set back as well.
  SetButtonColor(scene, "dialog_system_button_right",
                 row == "personaldata" ? colors::RED : colors::GREEN);

  for (const std::string side : {"left", "center", "right"}) {
    const std::string button = "dialog_system_button_" + side;
    const char* caption = buttons().at(row).On(side).text;
    Object& zone = scene["but_" + button];
    zone.visible = zone.input = caption != nullptr;
    if (caption) {
      scene["txt_" + button].text = string_check(game_, std::string("str_common_") + caption,
                                                 std::string("str_system_") + caption);
    }
    SetButtonWidth(scene, button);
  }
}

void SystemDialog::Press(const std::string& side) {
  if (const auto func = buttons().at(current_).On(side).func) (this->*func)();
}

// Hiding comes first, because the next message may open in this same window and would otherwise be
// hidden again at once.
void SystemDialog::Close() {
  Hide();
  host_.ShowNextMessage();
}

// --- answers

void SystemDialog::CloseWithLine(const std::string& action) {
  Log("public.Show dialog_text:" + action);
  Close();
}

// On a desktop the answer quits the game, on a device it opens the store. If the page can't be
// opened, only the log line is left out; the window closes all the same.
void SystemDialog::Update() {
  if (!game_.port->inDevices()) {
    game_.engine.Quit();
  } else if (OpenConfiguredPage(game_, "page_store")) {
    Log("the game's page in the store is opened");
  }
  CloseWithLine("Update");
}

void SystemDialog::AnotherUser_Retry() {
  game_.engine.messages.Send(Phone::kAnotherUser);
  CloseWithLine("AnotherUser_Retry");
}

// Nothing is hidden here: the window stays as it is until the account does something about it.
void SystemDialog::TryChangeMailAgain() {
  Log("TryChangeMailAgain");
  account_.TryChangeMail();
}

void SystemDialog::TrySignErrorOk() {
  Close();
  Request("signin");
}

void SystemDialog::AccountInfoAccept() {
  Log("AccountInfoAccept");
  Close();
}

void SystemDialog::LoadData() {
  // Hide and not Close: the same window comes back at once with the row "loaddata", and the host
  // must not put another message in between.
  Hide();
  ShowAbove("system", "loaddata");
}

/// What waits in the queue goes on waiting, until another message has been closed.
void SystemDialog::DeleteData() {
  Hide();
  game_.engine.phone->DeletePersonalData();
  game_.engine.phone->SetConsent(false);
  // Close is not run on this way, so the host's mark is taken back by hand.
  host_.system_is_show = false;
  CallIfLoaded(game_, "rm_menu", "GDPRDeleteData");
  if (game_.is_inmenunow) return game_.navigation->GotoRoom("rm_intro");
  ApplicationClose(game_);  // a story has no intro: it is left as for the main menu
  game_.profiles->Save();
  game_.chapters->LevelSwitch("menu");
}

// --- a lost connection

void SystemDialog::ReConnect() {
  engine::Engine& engine = game_.engine;
  // A retry may follow a retry, so a timer left from the last one goes first. Optional allows for
  // there being none.
  scene.Optional(kReconnectTimer).Delete();
  // Subscribed before the request is sent, so that even an immediate answer is heard.
  restored_ =
      engine.messages.Subscribe(Phone::kRestored, [this](const Value&) { OnConnectionRestored(); });
  game_.timers->StartTimer(kReconnectTimer, 5, [this] { OnConnectionError(); });
  game_.port->TapDownLocker(true);
  engine.services->PortEntry("loading", "show");
  engine.messages.Send(Phone::kReconnect);
  CloseWithLine("ReConnect");
}

// Removes both the timer and the subscription, so the one that lost the race can't end the wait a
// second time. An answer after 3 s deletes the timer and shows "connectrestored"; with none after
// 5 s the row is "serverexit", whose retry starts over.
void SystemDialog::EndReconnect(const std::string& row) {
  scene.Optional(kReconnectTimer).Delete();
  restored_.Cancel();
  Request(row);
  game_.port->TapDownLocker(false);
  game_.engine.services->PortEntry("loading", "hide");
}

}  // namespace game::port
