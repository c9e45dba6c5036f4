// Some scenes show what is to be found as pictures in a row. A found thing leaves the row.
#pragma once

#include <string>
#include <vector>

#include "game/shared/interface/slot_bar.h"

namespace game {

/// One picture of the row.
struct SceneItem {
  std::string name;               // "itm_piano_bell", which waits in "obj_piano_items"
  std::vector<std::string> hint;  // the thing in the scene, and what frees it
};

class ItemPanel : public SlotBar {
 public:
  explicit ItemPanel(Game& game) : SlotBar(game, "int_itempanel") {}
  void Init(double depth) override;

  void Show(const std::string& scene_name, std::vector<SceneItem> items);
  void Hide();
  void DeleteObject(const std::string& item) { Remove(item); }
  void ShowHoHint();
  void TryCompleteHo();  // when no picture is left

 protected:
  void HideEnd() override { Clear(home_); }

 private:
  std::string home_;
  std::vector<SceneItem> items_;  // as they were shown
};

}  // namespace game
