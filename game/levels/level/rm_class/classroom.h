#pragma once

#include "game/levels/common/story/story.h"
#include "game/levels/level/rm_class/focus.h"

namespace game::classroom {

/// The last room of the ground floor. Everything in it is locked, and holds the key to something
/// else.
class Classroom : public StoryPlace {
 public:
  explicit Classroom(Game& game);

  void Init() override;

 private:
  std::string DueFilm() const override;
  void Wake(bool after_film) override;
  void Blackboard();
  void SmallThings();
  void Lantern();
  void CabinetDoor();  // cabinet_door.cpp
  void SchoolDesk();   // school_desk.cpp

  // lab_table.cpp
  void LabTable();
  void CrystalBox(Spot& table);
  void Recipe(Spot& table);
  void Mortar(Spot& table);

  // microscopes.cpp
  void Microscopes();
  void MicroscopeView();
  void ShowBlur();
  void PressArrow(int dir, int axis);
  void MoveFocus(int dir, int axis);
  void CheckFocus();
  void HintFocus();

  Focus focus_;  // not saved
};

}  // namespace game::classroom
