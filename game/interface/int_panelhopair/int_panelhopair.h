// The panel of a scene of pairs: the outlines of the two things that are open, a light for each
// pair that is found, and how many are left.
#pragma once

#include <optional>
#include <string>

#include "game/interface/int_panelhopair/pair_game.h"
#include "game/shared/interface/widget.h"

namespace game::int_panelhopair {

class PairPanel : public Widget {
 public:
  explicit PairPanel(Game& game) : Widget(game, "int_panelhopair"), rules(game, *this) {}
  void Init(double depth) override;

  /// The outline of what was just opened: that of its task, or with an instance its own.
  void SendTask(const std::string& scene_name, const std::string& task,
                std::optional<int> instance);
  void ClearTask();
  void CompliteTask(const std::string& scene_name, bool association);  // the two outlines meet
  void LoadLights(const std::string& scene_name, bool association);

  PairGame rules;

 private:
  void ShowAnim(Callback end) override;
  void HideAnim(Callback end) override;
  void CompliteTask_end();
  void AnimLights(const std::string& scene_name);
  void WriteRemaining(const std::string& scene_name, bool association);
  void ShowRemaining(bool on);
  int Found(const std::string& scene_name) const;
  Object& Light(int number) const { return Part("spr", "check_light_" + std::to_string(number)); }
  Object& remaining() const { return scene["txt_int_panelhopair"]; }
};

}  // namespace game::int_panelhopair
