#pragma once

#include <SDL.h>

#include <map>
#include <memory>
#include <optional>
#include <string>
#include <utility>

#include "platform/engine.h"
#include "platform/host/painter.h"
#include "platform/host/speaker.h"

namespace engine {

/// Drives an engine for a player: window, mouse, keyboard, sound and the desktop's services.
class Window {
 public:
  /// Throws std::runtime_error when there is no display. Comes before the game is launched, which
  /// asks about the machine.
  Window(Engine& engine, const std::string& title);
  ~Window();
  Window(const Window&) = delete;

  /// Until the game or the player ends it; the profiles are saved then. False when that fails.
  bool Run();

 private:
  void Take(const SDL_Event& event);
  void Leave();
  void Pause(bool away);
  void TakeKey(const SDL_KeyboardEvent& event);
  void PassOnAlt();
  Point OnField(int x, int y) const;  // from the window's own units
  bool ChangeScreen(bool full, bool wide);
  void Layout();
  void ShowCursor();
  SDL_Cursor* MakeCursor(const Cursor& cursor) const;
  void Draw();
  void WaitForFrame();

  template <typename T>
  using Owned = std::unique_ptr<T, void (*)(T*)>;

  Engine& engine_;
  std::optional<MixerSpeaker> speaker_;
  Owned<SDL_Window> window_{nullptr, SDL_DestroyWindow};
  Owned<SDL_Renderer> renderer_{nullptr, SDL_DestroyRenderer};
  std::optional<Painter> painter_;
  std::map<std::pair<std::string, int>, Owned<SDL_Cursor>> cursors_;
  std::pair<std::string, int> cursor_;
  SDL_Rect field_{0, 0, 1024, 768};  // where it lies in the window, in pixels
  double pixels_ = 1;                // of one of the window's own units
  Uint64 frame_ = 0, due_ = 0;       // when the last one began, when the next one should
  Uint64 touched_ = 0;               // when the player last did something
  void (*hangup_)(int) = nullptr;    // what was to happen when the terminal is closed
  bool closed_ = false;
  bool away_ = false;       // another window has the keyboard
  bool maximised_ = false;  // when it isn't full screen
  bool alt_waits_ = false;  // it is held, and may become part of a combination
};

}  // namespace engine
