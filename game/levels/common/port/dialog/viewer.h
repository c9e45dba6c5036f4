// The terms of use or the privacy policy, as a column of lines that is dragged up and down.
#pragma once

#include <string>

#include "game/levels/common/port/dialog/port_window.h"

namespace game::port {

class Viewer : public PortWindow {
 public:
  explicit Viewer(Game& game) : PortWindow(game, "privacy") {}

  void Open(const std::string&) override;
  void Close() override;

  std::string type = "policy";  // or "terms"

 private:
  static constexpr double scroll_height = 530, privacy_root_top_y = 0;

  void Press(const std::string&) override { Close(); }
  Object& content() const { return scene["obj_dialog_privacy"]; }
  double StackLines(const std::string& document);  // gives their height
  void Bind(Object& handle, void (Viewer::*process)(), void (Viewer::*end)());
  void PutScrollButton();

  void BeginDrag();
  void DragProcess();
  void EndDrag() { DragProcess(); }
  void DragScrollProcess();
  void EndScrollDrag();

  double ScrollConteinerHeight_ = 0;  // by how much the document is longer than what is seen
  double privacy_root_bot_y_ = 0, privacy_cursor_y_ = 0;
  bool by_button_ = false;
};

/// For a desktop, which has the viewer only from the first time that it is needed.
void ShowDocument(Game& game, const std::string& type);

}  // namespace game::port
