/*
 * Runs the sign-in window: it hands the chosen provider to the phone and deals with the answer
 * later. The window closes as soon as the request is made, so the result reaches
 * Handle_CallBackInfo through the subscription in PortDialog. Depending on the result, that logs
 * the user, asks for an error message or asks for this window again.
 */
#include "game/levels/common/port/dialog/sign_in.h"

#include <charconv>
#include <map>
#include <optional>

#include "game/levels/common/port/common/layout.h"
#include "platform/phone.h"

namespace game::port {
namespace {

/// With the names that they have in the log.
const std::map<std::string, std::string> kProviders{
    {"fb", "Fb"}, {"apple", "Apple ID"}, {"google", "Google"}};

/// The 12 of "NAME 12.4".
std::optional<int> MajorVersion(const std::string& system) {
  const size_t blank = system.find(' '), point = system.find('.');
  // Without a blank, find gives npos, which is greater than any position, so that case ends here
  // too. "NAME 13" has no point and gives nothing.
  if (point == system.npos || blank > point) return std::nullopt;
  int major = 0;
  const auto read = std::from_chars(&system[blank + 1], &system[point], major);
  return read.ec == std::errc() ? std::optional(major) : std::nullopt;
}

/// Only fields that are known to be harmless: no address and no token gets into the log.
std::string TableToString(const Value& record) {
  std::string text;
  for (const std::string field : {"source", "result", "username", "id"}) {
    text += " " + field + " = " + engine::ToText(engine::Field(record, field)) + ";";
  }
  return text;
}

}  // namespace

SignIn::SignIn(Game& game) : PortWindow(game, "signin") {
  Part("ted", "password").on_type = [this](const engine::Pointer& pointer) {
    // The first typing removes the placeholder, and later typing keeps the text. Open sets the
    // flag again along with the stars.
    if (std::exchange(untouched_, false)) pointer.sender->text.clear();
  };
}

void SignIn::Open(const std::string&) {
  Part("ted", "password").text = "********";
  untouched_ = true;
  SetButtonWidth(scene, "dialog_signin_button_signin");
  for (const auto& [provider, name] : kProviders) {
    const std::string button = "dialog_signin_button_" + provider;
    SetButtonWhiteWidth(scene, button);
    SetObjectsCentered(scene, {"spr_" + button + "_icon", "txt_" + button});
  }
  Object& link = Part("txt", "forgot");
  // The touch area is as wide as the text and centred on its origin: 120 gives -60 to 60.
  link.inputrect_w = GetObjectDrawSize(link).w;
  link.inputrect_x = -link.inputrect_w / 2;

  const engine::Machine& machine = game_.engine.machine;
  constexpr int kFirstWithSignIn = 13;
  // A version that cannot be read counts as 13, so the button stays; 12 hides it.
  if (machine.platform == "ios" &&
      MajorVersion(machine.system).value_or(kFirstWithSignIn) < kFirstWithSignIn) {
    Object& button = Part("but", "button_apple");
    button.visible = button.active = button.input = false;
    button.alp = 0;
  }
}

void SignIn::Press(const std::string& button) {
  // An empty provider stands for name and password.
  if (button == "signin") TrySignIn("");
  for (const auto& [provider, name] : kProviders) {
    if (button == "signin_" + provider) TrySignIn(provider);
  }
  if (button == "forgot") ShowAbove("forgot");
  if (button == "close") Close();
}

void SignIn::TrySignIn(const std::string& provider) {
  // The lookup throws for an unknown provider, so pass only an empty string or a key of
  // kProviders.
  Log("Try login using " + (provider.empty() ? "Name/Pass" : kProviders.at(provider)));
  game_.engine.phone->SignIn(provider);
  Close();
}

void SignIn::Handle_CallBackInfo(const Value& record) {
  const auto field = [&](const char* name) { return engine::ToText(engine::Field(record, name)); };
  game_.LogTrace({"port_dialog_signin -> CallBackInfo"});
  game_.LogTrace({"params:" + TableToString(record)});
  const std::string result = field("result");
  if (result == "complete") {
    game_.LogTrace({"User name:" + field("username")});
    game_.LogTrace({"User id:" + field("id")});
  } else if (result == "error") {
    // The window has closed by now, so both requests go by way of the phone. A result not named
    // here is only logged.
    Request("try_sign_error");
  } else if (result == "canceled" || result == "unknown") {
    Request("signin");
  }
}

}  // namespace game::port
