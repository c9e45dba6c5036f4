#pragma once

#include <string>

#include "game/levels/common/story/story.h"
#include "game/levels/level/rm_teacheroffice/cup_row.h"

namespace game::teacheroffice {

/// The professor's office. He locks everything up, each thing in a different way, and the cat sits
/// on the rest.
class Office : public StoryPlace {
 public:
  explicit Office(Game& game) : StoryPlace(game, "rm_teacheroffice") {}

  void Init() override;
  void PreOpen() override;

 private:
  void PlayAmbience();
  /// Only its puzzle leads to the event; a click on the zone itself does nothing.
  void LeaveToPuzzle(const std::string& click_zone);

  void Table();  // table.cpp
  void Cache();  // cache.cpp
  game::Action RememberVergil();
  void Cat();  // cat.cpp
  void AnnoyCat();

  // awards.cpp
  void Awards();
  void Cups(Spot& cabinet);
  void PrepareCups();
  void PlaceCups();
  void SaveCups();
  void ClickCup(int cup, bool fake);
  void DropCup(engine::Point at);
  int CupAbove(engine::Point at);
  void MoveCup(int cup, bool up);
  void WaitForCup(Callback then);
  void OpenBox(Callback opened);
  void HintCups();

  // tower_door.cpp
  void TowerDoor();
  void SetUpLetters();
  void ArmLetters(bool on);
  void PressLetter(char letter);
  void HintLetter();

  CupRow cups_;
  bool cups_prepared_ = false;
  int lifted_ = 0;       // the cup that waits for another to change places with
  int held_ = 0;         // the one that was pressed, until it is let go
  Callback box_opened_;  // comes before the box counts as open
  size_t spelled_ = 0;   // letters of the answer so far
};

}  // namespace game::teacheroffice
