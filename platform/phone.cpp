/*
 * Plays the device's part: it turns messages of the game and operations of a developer or test
 * into notes among the services' requests, changes of state and messages back to the game.
 * Operations and public methods meet in the members: AnswerSignIn fills the account that a later
 * SignIn answers with, and SetClock sets the time that SecondsOfDay returns. Become chooses the
 * platform that Back and Pinch ask for. Both gestures on the level end in PutView, which keeps it
 * within bounds and announces the change.
 */
#include "platform/phone.h"

#include <algorithm>
#include <ctime>
#include <fstream>

namespace engine {
namespace {

constexpr double kClosest = 3;  // zoom
constexpr const char* kConsent = "consent";

bool IsAboutPlay(const Services::Request& request) { return request.what == "analytics"; }

}  // namespace

Phone::Phone(Engine& engine) : Module(engine.modules, "phone"), engine_(engine) {
  const auto on = [this](const char* message, Messages::Receiver receiver) {
    subscriptions_.push_back(
        engine_.messages.Subscribe(message, std::move(receiver), Lifetime::kRun));
  };
  on("Command_Level_Zoom", [this](const Value& record) {
    zoom_ = IsSet(Field(record, "zoom"));
    // Done whether zoom is now allowed or not, since a level left enlarged could no longer be
    // pinched back once zoom is off.
    PutView(1, {});
  });
  on(kMenuLoaded, [this](const Value&) { engine_.Tell(kStarted); });  // there is nothing to check
  on(kReconnect, [this](const Value&) { engine_.services->Note("reconnect"); });
  on(kAnotherUser, [this](const Value&) { engine_.services->Note("another user"); });
  AddOperations();
}

void Phone::AddOperations() {
  using Text = std::optional<std::string>;
  // The operations that use this helper are called after AddOperations has returned, so they
  // capture it by value; a reference to it would dangle.
  const auto asked = [this](const std::string& what) {
    std::vector<Value> all;
    for (const Services::Request& request : engine_.services->requests) {
      if (request.what == what) all.push_back(request.arguments);
    }
    return all;
  };
  RegisterOperations(
      *this,
      {{"Back", &Phone::Back},
       {"Pinch",
        [this](double factor, double x, double y) {
          Pinch(factor, {x, y});
        }},
       {"Pan",
        [this](double x, double y) {
          Pan({x, y});
        }},
       {"Request",
        [this](std::string module, std::string verb, Text argument) {
          engine_.services->PortEntry(module, verb, argument.value_or(""));
        }},
       {"RestoreConnection", [this] { engine_.Tell(kRestored); }},
       {"AskForNotifications", [this] { engine_.Tell(kWantsNotifications); }},
       {"AnswerSignIn",
        [this](std::string result, Text name, Text id, Text email) {
          // Replaces the whole account: a part left out becomes empty and doesn't keep its former
          // value.
          account_ = {{"result", result},
                      {"username", name.value_or("")},
                      {"id", id.value_or("")},
                      {"email", email.value_or("")}};
        }},
       {"SetClock", [this](int h, int m, int s) { clock_ = h % 24 * 3600 + m % 60 * 60 + s % 60; }},
       {"SetSystem", [this](std::string system) { engine_.machine.system = std::move(system); }},
       {"Consent", &Phone::consent},
       {"TimesAsked", [asked](std::string what) { return asked(what).size(); }},
       {"Asked", [asked](std::string what) { return Value(asked(what)).dump(); }}});
}

bool Phone::Become(std::string_view device) {
  constexpr std::string_view kTablet = "-tablet";
  // The suffix goes before the name is checked, so "ios-tablet" gives platform "ios" with tablet
  // set. The machine is written only after the check.
  const bool tablet = device.ends_with(kTablet);
  if (tablet) device.remove_suffix(kTablet.size());
  if (device != "android" && device != "ios") return false;
  Machine& machine = engine_.machine;
  machine.platform = device;
  machine.tablet = tablet;
  machine.system = machine.platform + " 15.0";
  return true;
}

bool Phone::present() const {
  return engine_.machine.platform == "ios" || engine_.machine.platform == "android";
}

// --- fingers and keys

void Phone::Back() {
  if (engine_.machine.platform == "android") engine_.Tell(kBack);
}

void Phone::Pinch(double factor, Point around) {
  if (!present() || !zoom_ || !multi_touch || engine_.level_paused()) return;
  const Object& level = engine_.scene.level();
  const double zoom = std::clamp(level.scale_x * factor, 1.0, kClosest);
  // Taken from the clamped zoom, so a pinch at the limit doesn't shift the level. The point
  // between the fingers stays put: from scale 1 at corner 0, factor 2 around x = 512 gives 512 -
  // 512 * 2 = -512.
  const double grown = zoom / level.scale_x;
  PutView(zoom, {around.x - (around.x - level.pos_x) * grown,
                 around.y - (around.y - level.pos_y) * grown});
}

void Phone::Pan(Point by) {
  const Object& level = engine_.scene.level();
  if (own_drag) PutView(level.scale_x, {level.pos_x + by.x, level.pos_y + by.y});
}

/// The level always fills the screen.
void Phone::PutView(double zoom, Point corner) {
  Object& level = engine_.scene.level();
  // The scene reaches `side` beyond 1024 at both ends. With width 1224 and zoom 2, side is 100 and
  // x may run from -1124 to 100; at zoom 1 both bounds are 0. Zoom must not be below 1, or the
  // bounds of the clamp swap.
  const double side = (engine_.scene.width() - 1024) / 2, more = zoom - 1;
  level.scale_x = level.scale_y = zoom;
  level.pos_x = std::clamp(corner.x, -(1024 + side) * more, side * more);
  level.pos_y = std::clamp(corner.y, -768 * more, 0.0);
  engine_.Tell(kViewMoved);
}

// --- the account

void Phone::SignIn(const std::string& provider) {
  engine_.services->Note("sign in", provider);
  // A copy, so an AnswerSignIn before the reply comes affects only later sign-ins.
  Value answer = account_;
  answer["source"] = provider;
  engine_.timeline.Soon([this, answer] {
    // Stored before the message goes out, so its receivers can already read user_id(). Any other
    // result leaves the former id.
    if (answer["result"] == "complete") user_id_ = ToText(Field(answer, "id"));
    engine_.Tell(kSignedIn, answer);
  });
}

// --- privacy

bool Phone::consent() const { return engine_.settings.Flag(kConsent, false); }

void Phone::SetConsent(bool given) {
  engine_.settings.Set(kConsent, given);
  engine_.settings.Save();
}

std::string Phone::PersonalData() const {
  const auto notes = std::ranges::count_if(engine_.services->requests, IsAboutPlay);
  return std::string("Consent: ") + (consent() ? "given" : "not given") +
         "\nAccount: " + (user_id_.empty() ? "none" : user_id_) +
         "\nNotes on your play, kept until the game closes: " + std::to_string(notes) +
         "\nNothing has been sent anywhere.";
}

void Phone::DeletePersonalData() {
  user_id_.clear();
  // Uses the same test as the count in PersonalData, which therefore drops to 0. Consent stays as
  // it was.
  std::erase_if(engine_.services->requests, IsAboutPlay);
}

// A file that can't be opened yields no lines and so "".
std::string Phone::Document(const std::string& type, const std::string& language) const {
  std::ifstream file(engine_.FileOf("assets/documents/" + type + "." + language, ".txt"));
  std::string text;
  // A blank keeps paragraphs apart, also for a reader that drops empty lines.
  for (std::string line; std::getline(file, line);) text += (line.empty() ? " " : line) + "\n";
  return text;
}

// --- the rest

void Phone::ScheduleNotifications(const Value& record) {
  engine_.services->Note("notifications", record);
}

int Phone::SecondsOfDay() const {
  // A set clock stands still until it is set again; midnight, 0, counts as set too.
  if (clock_) return *clock_;
  const std::time_t now = std::time(nullptr);
  std::tm local{};
  localtime_r(&now, &local);
  return local.tm_hour * 3600 + local.tm_min * 60 + local.tm_sec;
}

std::string Phone::Version(const std::string& component) const {
  return component == "game" ? engine_.Version() : engine_.config.Text("version." + component);
}

}  // namespace engine
