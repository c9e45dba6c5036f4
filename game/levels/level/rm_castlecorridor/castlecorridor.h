#pragma once

#include <map>
#include <string>

#include "game/levels/common/story/story.h"
#include "game/levels/level/rm_castlecorridor/runes.h"

namespace game::castlecorridor {

/// The way up from the dungeon. An eye guards its far end, and holds two children in its gaze.
class Corridor : public StoryPlace {
 public:
  explicit Corridor(Game& game);

  void Init() override;
  void SwitchFrase(const std::string& dialogue, int phrase) override;

 private:
  /// For what the scene file binds itself.
  void ShowsCursor(const std::string& object, int cursor);

  void Eye();
  Act Attack();
  Act ZoomAtEye(bool in);

  void Captives();
  void ShowSpeaker(const std::string& speaker, bool forward, bool at_once);

  void Torch();
  void Hatch();

  void WaterTaps();
  void NeedValve(std::string function);

  void Niche();
  void Mushrooms(Spot& niche);
  void RuneDoor(Spot& niche);
  void DarkenRunes();
  void PressRune(std::string object);
  void HintRunes();

  std::map<std::string, Point> resting_places_;  // of the speakers
  Runes runes_;                                  // never saved
};

}  // namespace game::castlecorridor
