// A hidden-object scene in which every task is a pair: two things behind two closed places. Two
// that are opened one after the other are found if they belong together; else both close again.
//
// The objects of the scene "ho_box", for its task "owl" and each instance 1 and 2:
//   obj_box_owl_close_1             the closed place; its click calls interface.ItemHoPairOpen
//   spr_box_owl_1                   the thing behind it
//   anm_box_anim_open_owl_1         with the functions "anim_open_owl_1" and "anim_close_owl_1"
//   anm_box_anim_glow_owl           a glow, if the task has one
//   fx_pyrotechnics_items_back_1    glitter behind the first thing that is open, _2 the second
// and the picture "owl_contour" for the panel. With `association` nothing is animated, and each
// instance has its own picture, "owl1_contour".
#pragma once

#include <optional>
#include <string>
#include <vector>

#include "game/shared/place.h"

namespace game {
struct Progress;
}

namespace game::int_panelhopair {

class PairPanel;

constexpr int kPairs = 6;  // of every scene

struct PairTask {
  std::string name;
  std::vector<std::string> targets;  // of a hint, by instance
};

/// What such a scene tells of itself.
class PairScene : public PlaceModule {
 public:
  using PlaceModule::PlaceModule;
  virtual void open_casket(int /*found*/) {}  // after each pair, in "ho_cacheho"

  std::vector<PairTask> ho_tasks;
};

/// The rules. Scenes are named without their prefix; what was found lasts in their win record.
class PairGame {
 public:
  PairGame(Game& game, PairPanel& panel) : game_(game), panel_(panel) {}
  static PairGame& Of(Game& game);  // of a chapter that has added the panel
  void Install(engine::Module& facade);

  void PanelHoPair_Show(const std::string& scene, std::vector<PairTask> tasks);
  void PanelHoPair_Hide();
  void ProcessHoPairStart(const std::string& scene, bool association);  // what was found is gone
  void ItemHoPairOpen(const std::string& place, bool association);
  void PanelHoPairHintShow();
  void PanelHoPairEffect_ResetState(const std::string& scene);  // what was left open is closed

  Progress& Record(const std::string& scene) const;
  int open_count() const { return static_cast<int>(panelhopair.open.size()); }

 private:
  struct Item;
  struct Opened {
    std::string taskname;
    int taskname_num;
  };

  void ItemHoPairCheck(const std::string& scene, bool association);
  void Match(const Item& first, const Item& second, bool association);
  void Mismatch(const Item& first, const Item& second, bool association);
  void RemoveFound(const std::string& scene);
  void SetClosed(const Item& item, bool closed);
  PairScene* SceneModule(const std::string& scene) const;

  Game& game_;
  PairPanel& panel_;
  struct {
    std::vector<Opened> open;  // two at most
    std::vector<PairTask> ho_tasks;
  } panelhopair;
};

}  // namespace game::int_panelhopair
