#pragma once

#include <functional>
#include <string>
#include <vector>

#include "game/levels/common/search/search.h"
#include "game/shared/interface/item_panel.h"
#include "game/shared/interface/task_panel.h"

namespace game {

struct Find;
struct Progress;

/// A hidden-object scene as it is played. All that lasts is in the record of its win event.
class SearchedScene {
 public:
  /// The place is that of its win: a screen of its own, or a zone or close-up of its owner.
  SearchedScene(PlaceModule& owner, Game& game, std::string name, HintRecord place, Search row);

  void Found();  // after each find
  bool IsWanted(const Find& find) const { return ThingOf(find) != nullptr; }
  bool IsComplete() const;
  int Left(const std::string& thing) const;       // how many are still to be found
  bool IsLocked(const std::string& thing) const;  // something must be done first
  /// Points at a piece of something; false when there is none.
  bool HintPiece() const;

  /// The list as it stands.
  std::vector<SceneTask> Tasks() const;
  const HintRecord& place() const { return place_; }

  struct Click {
    std::string object;
    int cursor;
    std::function<void()> press;
  };
  std::vector<Click> Clicks();

 private:
  bool IsInside() const { return !place_.zz.starts_with("ho_"); }
  std::string Room() const;
  std::string Name(const std::string& kind, const std::string& end) const;
  const Unlock* UnlockOf(const std::string& thing) const;
  void Tell() const;  // the checker what must be there

  Progress* Record() const;
  const Thing* ThingOf(const Find& find) const;
  int Left(const Thing& thing) const;

  void Open();
  void Close();
  void Teach();
  void Begin();  // the first time
  void CheckRecord();
  /// What was found is gone, what was freed is free.
  void Restore();
  void ChangeByFinds();
  void TaskPanelTaskAdd(std::vector<SceneTask>& tasks, const Thing& thing) const;
  void ItemPanelItemAdd(std::vector<SceneItem>& items, const Thing& thing,
                        const SceneTask& task) const;
  void ShowList();
  void Win();
  void GiveReward();

  void Take(const Thing& thing, const std::string& object);
  void TakePiece(const Thing& thing, const std::string& piece);
  void ShowCount(const Thing& thing);

  // --- freeing things (searched_scene_unlocks.cpp)
  std::vector<std::string> Parts(const Unlock& unlock) const;
  std::string ShadowOf(const std::string& part) const;
  std::string Action(const Unlock& unlock) const;
  Effects EndOf(const Unlock& unlock) const;
  bool IsFree(const Unlock& unlock) const;
  void Prepare(Unlock& unlock);
  void MakeDraggable(const Unlock& unlock, const std::string& part);
  bool LiesOnZone(const Unlock& unlock, const std::string& part) const;
  void StirParts(const Unlock& unlock);
  void Unmark(const Unlock& unlock, std::string part);
  void Free(const Unlock& unlock);

  /// A part that may be in its place or a piece that may be taken, with its entry in the saved
  /// state.
  struct Mark {
    std::string object;
    Value::json_pointer path;
    bool over;  // what it belongs to is free or found
  };
  std::vector<Mark> Marks() const;
  bool IsStuck() const;  // no part or piece is left of something that still waits for one
  bool IsMarked(const std::string& object) const;
  void SetMark(const std::string& object);

  PlaceModule& owner_;
  Game& game_;
  const std::string name_, win_;
  const HintRecord place_;
  Search row_;  // every name filled in
  bool open_ = false;
};

}  // namespace game
