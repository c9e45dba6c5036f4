#pragma once

#include <functional>
#include <string>
#include <vector>

#include "platform/value.h"

namespace engine {

/// The world outside the program. This base does nothing but remember what was asked, which is what
/// tests and the headless host use; the window host really opens pages and copies files.
class Services {
 public:
  virtual ~Services() = default;

  virtual void Analytics(int number, const std::string& text) { Note("analytics", number, text); }
  virtual void Analytics(int number, const std::string& text, const std::string& answer) {
    Note("analytics", number, text, answer);
  }
  virtual void OpenPage(const std::string& address) { Note("page", address); }
  virtual void KeepAwake(bool on) { Note("awake", on); }
  /// Never writes over a file; false when nothing could be copied.
  virtual bool CopyToDocuments(const std::string& asset) {
    Note("documents", asset);
    return true;
  }
  /// Both are false when the desktop didn't take the picture.
  virtual bool SetWallpaper(const std::string& asset) {
    Note("wallpaper", asset);
    return true;
  }
  virtual bool InstallScreensaver(const std::string& asset) {
    Note("screensaver", asset);
    return true;
  }
  /// To the layer of phones: "init" alone, or a module, what it is to do and with what.
  void PortEntry(const std::string& module, const std::string& verb = "",
                 const std::string& argument = "") {
    Note("port", module, verb, argument);
    if (port_layer) port_layer(module, verb, argument);
  }
  std::function<void(const std::string&, const std::string&, const std::string&)> port_layer;

  std::string expansion_file;  // "download", "ready", "error" or nothing
  bool may_start = true;       // a phone is asked before the game begins

  struct Request {
    std::string what;
    Value arguments;
  };
  std::vector<Request> requests;

  template <typename... Args>
  void Note(std::string what, const Args&... arguments) {
    requests.push_back({std::move(what), Value::array({Value(arguments)...})});
  }
};

/// http and https only, nothing a shell or another program could read as more than an address.
bool IsWebAddress(const std::string& address);

}  // namespace engine
