// Rooms, hidden-object scenes and minigames are places that fill the screen; each is one module
// named like its scene object. The framework calls the hooks, scene data and item drops call the
// actions. Scripts, the console and the bot reach both by name: "rm_class.Skip()".
#pragma once

#include <functional>
#include <optional>
#include <string>
#include <string_view>

#include "game/shared/game.h"

namespace game {

enum class Step;

class PlaceModule : public engine::Module {
 public:
  PlaceModule(Game& game, std::string name);

  /// Registers hint records, handlers, zones and actions; once, before saved progress is replayed.
  virtual void Init() = 0;
  virtual void Load() {}
  virtual bool IsZoomable() const { return false; }

  /// What every place of its kind does at this step, then its own hook.
  void TakeStep(Step step);

  /// The back key of a phone, with nothing open. False: this place has no way out of its own.
  virtual bool Back() { return false; }

  // The buttons of a minigame, for puzzles of this place or of its zones.
  virtual void Reset() {}
  virtual void Skip() {}
  virtual std::optional<std::string> GetInfoId() { return std::nullopt; }
  virtual std::optional<std::string> GetInfoLongId() { return std::nullopt; }
  virtual void SmartScreenShotStep() {}  // before each shot of the screenshot tool

  // Dialogues and hidden-object scenes.
  virtual void SwitchFrase(const std::string& /*dialogue*/, int /*number*/) {}
  virtual void ItemFound(const std::string& /*name*/, const std::string& /*object*/) {}
  virtual void HoComplete() {}
  virtual void CustomHint() {}  // the panel has nothing left to point at
  // True: this took the place of ...
  virtual bool clk_hint() { return false; }              // the panel's hint
  virtual bool DialogHo_Show_Custom() { return false; }  // the win dialog
  virtual bool DialogHo_Hide_Custom() { return false; }  // the standard exit

  std::optional<std::string> mini_ho;  // the scene that runs inside one of its zones or close-ups
  bool gates_shown = false;            // they fade in on the first visit only

  /// An action under the event's name, called with the object that was clicked or dropped. Those
  /// that the scene file binds are defined in the constructor, for the file is read before Init.
  using Action = std::function<void(const std::string& object)>;
  void DefineAction(std::string_view name, Action action);
  bool HasAction(std::string_view name) const { return FindOperation(name) != nullptr; }
  /// Does nothing but log when there is no such action.
  void Do(std::string_view name, const std::string& object = "");

 protected:
  // Only TakeStep calls these, so no place has to think of what its kind does.
  virtual void PreOpen() {}   // before the fade from black
  virtual void Open() {}      // after it, before input returns
  virtual void PreClose() {}  // as the player leaves
  virtual void Close() {}     // under the black
  /// What a kind of place does first; `final` there.
  virtual void BeforeHook(Step /*step*/) {}

  Game& game_;
  Scene& scene;
};

}  // namespace game
