// The side of a phone or tablet that the game talks to. There is no device and no server behind
// it: what is asked is noted with the services, and it answers as a developer or a test tells it,
// through the operations of the module "phone". Nothing is sent anywhere.
#pragma once

#include <optional>
#include <string>

#include "platform/engine.h"

namespace engine {

class Phone : public Module {
 public:
  explicit Phone(Engine& engine);

  // What the phone tells the game ...
  static constexpr const char* kBack = "Event_Android_Back";
  static constexpr const char* kSignedIn = "Event_SignIn_Result";
  static constexpr const char* kRestored = "Event_Connection_Restored";
  static constexpr const char* kWantsNotifications = "Request_Local_Notifications";
  static constexpr const char* kStarted = "Event_Application_LoadingComplete";
  static constexpr const char* kViewMoved = "Event_Level_View";  // zoomed, or back again
  // ... and the game the phone.
  static constexpr const char* kMenuLoaded = "Event_Menu_LoadingComplete";
  static constexpr const char* kReconnect = "Command_Connection_Reconnect";
  static constexpr const char* kAnotherUser = "Command_AnotherUser_Retry";

  /// Before the launch: "android" or "ios", with "-tablet" behind it or without. False, and the
  /// machine stays what it is, for any other name.
  bool Become(std::string_view device);
  bool present() const;  // the machine is a phone or a tablet

  // --- what the player does with the device
  void Back();
  /// Two fingers zoom the level around a point, where the game allows it.
  void Pinch(double factor, Point around);
  void Pan(Point by);  // the zoomed level
  bool multi_touch = false;
  bool own_drag = true;  // off: a finger that drags is the game's alone

  // --- the account. Without one that a developer has set up, every sign-in fails.
  void SignIn(const std::string& provider);  // "": by name and password; the answer comes later
  const std::string& user_id() const { return user_id_; }

  // --- privacy
  bool consent() const;  // it outlasts the run
  void SetConsent(bool given);
  std::string PersonalData() const;
  void DeletePersonalData();
  /// All of "terms" or "policy", or "".
  std::string Document(const std::string& type, const std::string& language) const;

  // --- the rest
  void ScheduleNotifications(const Value& record);
  int SecondsOfDay() const;                                 // by the local clock
  std::string Version(const std::string& component) const;  // "game", "server", "content"
  /// In units of the field: a wider screen widens the scene and stretches nothing.
  Size app_size{1024, 768}, screen_size{1024, 768};

 private:
  void AddOperations();
  void PutView(double zoom, Point corner);

  Engine& engine_;
  std::vector<Subscription> subscriptions_;
  bool zoom_ = false;
  Value account_{{"result", "error"}};
  std::string user_id_;
  std::optional<int> clock_;
};

}  // namespace engine
