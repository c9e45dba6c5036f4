/*
 * Offers the common services of the phone screens as operations that other modules call by name,
 * and keeps the root object on which those screens hang. Init places the root and subscribes to
 * the phone's request for reminders; Destroy cancels the subscriptions. At the start,
 * CheckConnections stores a continuation and reports the menu as loaded, and the phone's answer
 * runs it. For reminders, each handler adds its entries to one list, which goes to the phone as a
 * whole.
 */
#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/common/port_common.h"
#include "game/levels/common/story/flags.h"
#include "game/shared/names.h"
#include "platform/phone.h"

namespace game::port {
namespace {

using engine::Phone;

// Registers the module under its path during static initialisation, so nothing has to name this
// constant.
const Registration kModule("assets/levels/common/port/common/mod_port_common", Make<PortCommon>);

Value Notification(const std::string& key, int seconds) {
  return {{"type", key}, {"time", seconds}, {"header", key}};
}

/// The first label of its name.
std::string TypeOfServer(std::string host) {
  if (host == "default") return "E_DEV";
  for (const std::string_view scheme : {"https://", "http://"}) {
    if (host.find(scheme) != host.npos) host.erase(0, scheme.size());
  }
  return host.substr(0, host.find('.'));
}

}  // namespace

// The module "common" must be registered before this is built, since InstallGetters looks it up
// and uses it at once.
PortCommon::PortCommon(Game& game) : Module(game.engine.modules, "port_common"), game_(game) {
  RegisterOperations(*this, {{"Init", &PortCommon::Init},
                             {"Destroy", &PortCommon::Destroy},
                             {"IsGameStarted", [this] { return started_; }},
                             {"GetInput", [this] { return root() && root().input; }},
                             {"GetVisible", [this] { return root() && root().visible; }},
                             {"InputOff", [this] { root().input = false; }},
                             {"InputOn", [this] { root().input = true; }},
                             {"VisibleOff", [this] { SetVisible(false); }},
                             {"VisibleOn", [this] { SetVisible(true); }},
                             {"GetLastTriggerNotDone", &PortCommon::GetLastTriggerNotDone}});
  AddLayoutOperations();
  InstallGetters();
}

void PortCommon::AddLayoutOperations() {
  RegisterOperations(
      *this,
      {{"GetObjectPrefix", [](std::string name) { return GetObjectPrefix(name).value_or(name); }},
       {"GetObjectName", [](std::string name) { return GetObjectName(name); }},
       {"SetButtonWidth", [this](std::string button, std::optional<double> least) {
          SetButtonWidth(game_.scene, button, least.value_or(0));
        }}});
}

void PortCommon::InstallGetters() {
  engine::Engine& engine = game_.engine;
  const Phone& phone = *engine.phone;
  // These go into "common" and not into this module. They hold references to the engine and the
  // phone and read them at each call, so a user id that arrives later is still seen.
  RegisterOperations(
      *engine.modules.Find("common"),
      {{"GetUserId", [&phone] { return phone.user_id().empty() ? "UNKNOWN" : phone.user_id(); }},
       {"GetUrlServer",
        [&engine] {
          // Outside the editor and developer machines the caller gets an empty text in place of
          // the host.
          const bool told = engine.machine.editor || engine.machine.developer;
          return told ? engine.config.Text("server.host") : "";
        }},
       {"GetTypeServer", [&engine] { return TypeOfServer(engine.config.Text("server.host")); }},
       {"GetVersionGame", [&phone] { return phone.Version("game"); }},
       {"GetVersionServer", [&phone] { return phone.Version("server"); }},
       {"GetVersionContent", [&phone] { return phone.Version("content"); }},
       {"GetUrlContent", [&engine] { return engine.config.Text("content.contentHost"); }}});
}

void PortCommon::Init() {
  game_.LogTrace({"port_common.Init()"});
  root().AttachTo(game_.scene.interface_hub());
  root().pos_z = 9980;
  // Replaces the whole list, so a handler added before Init is lost; add others after it.
  handlers = {[this](Value& entries) { Handler_AbsenceGame(entries); }};
  notifications_ = game_.engine.messages.Subscribe(Phone::kWantsNotifications,
                                                   [this](const Value&) { OnSendNotifications(); });
}

void PortCommon::Destroy() {
  // The callbacks hold this module's pointer, so they must not outlive it. The second one may
  // still be waiting if the phone never reported its start.
  notifications_.Cancel();
  loading_.Cancel();
}

void PortCommon::SetVisible(bool on) {
  Object& all = root();
  all.active = all.visible = on;
  all.alp = on;
}

std::string PortCommon::GetLastTriggerNotDone() const {
  // The order of the names decides: the first event not done is the answer, even when later ones
  // are done. An empty list gives "not_progress" too.
  for (const std::string& event : game_.chapter.progress_names) {
    if (!game_.flags->Done(event)) return event;
  }
  return "not_progress";
}

// --- the start

void PortCommon::CheckConnections(Callback continuation) {
  game_.LogTrace({"CheckConnections"});
  continuation_ = std::move(continuation);
  engine::Messages& messages = game_.engine.messages;
  // Both the continuation and the subscription are in place before the message goes out, so an
  // answer that comes during Send is not missed.
  loading_ = messages.Subscribe(Phone::kStarted, [this](const Value&) { OnLoadingComplete(); });
  messages.Send(Phone::kMenuLoaded);
}

void PortCommon::OnLoadingComplete() {
  // Only the first report of a start counts for each check.
  loading_.Cancel();
  started_ = true;
  // The member is emptied before the call, so a continuation that calls CheckConnections again
  // does not have its new one wiped.
  std::exchange(continuation_, {})();
}

// --- reminders

void PortCommon::OnSendNotifications() const {
  Value entries = Value::array();
  for (const Handler& handler : handlers) handler(entries);
  game_.engine.phone->ScheduleNotifications({{"events", entries}});
}

/// At seven in the evening, some days after the next time that it is seven.
void PortCommon::Handler_AbsenceGame(Value& entries) const {
  constexpr int kDay = 86400, kEvening = 19 * 3600;
  // The added day keeps the sum from going below zero. At 20:00 it is 68400 - 72000 + 86400 =
  // 82800 seconds, or 23 hours, so the first reminder comes after 259200 + 82800 = 342000 seconds.
  // At 19:00 sharp the wait is 0.
  const int wait = (kEvening - game_.engine.phone->SecondsOfDay() + kDay) % kDay;
  for (const int days : {3, 6, 9, 30, 60, 90}) {
    entries.push_back(Notification("absence_game_" + std::to_string(days), days * kDay + wait));
  }
}

void PortCommon::Handler_Test(Value& entries) {
  for (const int seconds : {10, 30, 60}) {
    entries.push_back(Notification("test_" + std::to_string(seconds), seconds));
  }
}

void AttachToRoot(Game& game, const std::string& module, double depth) {
  // A missing root is only logged, and the attaching goes on, so call this after the root object
  // has been made.
  if (!game.scene.Exists("port_common")) game.LogTrace({module + " Init not obj port_common"});
  game.scene[module].AttachTo(game.scene.Optional("port_common"));
  game.scene[module].pos_z = depth;
}

}  // namespace game::port
