#include "platform/host/window.h"

#include <SDL_image.h>
#include <SDL_opengl.h>

#include <algorithm>
#include <cmath>
#include <csignal>
#include <cstring>
#include <stdexcept>

#include "platform/host/desktop.h"
#include "platform/phone.h"

namespace engine {
namespace {

constexpr double kLongestFrame = 0.1;
constexpr double kHeight = 768, kNarrow = 1024, kWide = 1366;
constexpr int kInsert = 0, kEnter = 13, kAlt = 18, kEscape = 27, kF1 = 112;

/// Key codes as scene data and developer tools know them: letters and digits are their signs.
int CodeOf(SDL_Keycode key) {
  if ((key >= 'a' && key <= 'z')) return key - 'a' + 'A';
  if (key >= '0' && key <= '9') return key;
  if (key >= SDLK_F1 && key <= SDLK_F12) return kF1 + int(key - SDLK_F1);
  if (key >= SDLK_KP_1 && key <= SDLK_KP_9) return 97 + int(key - SDLK_KP_1);
  switch (key) {
    case SDLK_BACKSPACE:
      return 8;
    case SDLK_TAB:
      return 9;
    case SDLK_RETURN:
    case SDLK_KP_ENTER:
      return kEnter;
    case SDLK_LSHIFT:
    case SDLK_RSHIFT:
      return 16;
    case SDLK_LCTRL:
    case SDLK_RCTRL:
      return 17;
    case SDLK_LALT:
    case SDLK_RALT:
      return kAlt;
    case SDLK_PAUSE:
      return 19;
    case SDLK_ESCAPE:
      return 27;
    case SDLK_SPACE:
      return 32;
    case SDLK_PAGEUP:
      return 33;
    case SDLK_PAGEDOWN:
      return 34;
    case SDLK_END:
      return 35;
    case SDLK_HOME:
      return 36;
    case SDLK_LEFT:
      return 37;
    case SDLK_UP:
      return 38;
    case SDLK_RIGHT:
      return 39;
    case SDLK_DOWN:
      return 40;
    case SDLK_INSERT:
      return kInsert;
    case SDLK_DELETE:
      return 46;
    case SDLK_KP_0:
      return 96;
    case SDLK_KP_MULTIPLY:
      return 106;
    case SDLK_KP_PLUS:
      return 107;
    case SDLK_KP_MINUS:
      return 109;
    case SDLK_KP_DIVIDE:
      return 111;
    case SDLK_NUMLOCKCLEAR:
      return 144;
    case SDLK_SCROLLLOCK:
      return 145;
    case SDLK_EQUALS:
    case SDLK_PLUS:
      return 187;
    case SDLK_MINUS:
      return 189;
    case SDLK_BACKQUOTE:
      return 192;
    default:
      return -1;
  }
}

/// Without a graphics card OpenGL is worked out by the processor, which SDL does faster itself.
bool Emulated() {
  using GetString = const unsigned char*(APIENTRY*)(unsigned);
  const auto get_string = reinterpret_cast<GetString>(SDL_GL_GetProcAddress("glGetString"));
  const unsigned char* name = get_string ? get_string(GL_RENDERER) : nullptr;
  return name && std::strstr(reinterpret_cast<const char*>(name), "llvmpipe");
}

}  // namespace

Window::Window(Engine& engine, const std::string& title) : engine_(engine) {
  // Left to itself, SDL would open a window that nobody sees.
  SDL_SetHint(SDL_HINT_VIDEODRIVER, SDL_getenv("WAYLAND_DISPLAY") ? "x11,wayland" : "x11");
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) {
    throw std::runtime_error("there is no display to open a window on");
  }
  // SDL ends the game in order when it is asked to end, but not when its terminal is closed.
  // What nohup has started is to outlive it.
  hangup_ = std::signal(SIGHUP, SIG_IGN);
  if (hangup_ != SIG_IGN) std::signal(SIGHUP, [](int) { std::raise(SIGTERM); });
  SDL_SetHint(SDL_HINT_RENDER_BATCHING, "1");
  // What SDL draws itself goes straight out, but not on Wayland, where it knows only OpenGL's way.
  const bool straight = SDL_strcmp(SDL_GetCurrentVideoDriver(), "wayland") != 0;
  SDL_SetHint(SDL_HINT_FRAMEBUFFER_ACCELERATION, straight ? "0" : "1");
  SDL_Rect screen{0, 0, int(kWide), int(kHeight)};
  SDL_GetDisplayUsableBounds(0, &screen);
  const double fit = std::min({1.0, screen.w * 0.95 / kWide, screen.h * 0.9 / kHeight});
  window_.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED, SDL_WINDOWPOS_CENTERED,
                                 int(kWide * fit), int(kHeight * fit),
                                 SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  if (window_) {
    const auto draw_with = [this](SDL_RendererFlags kind) {
      renderer_.reset(SDL_CreateRenderer(window_.get(), -1, kind));
    };
    draw_with(SDL_RENDERER_PRESENTVSYNC);
    if (renderer_ && Emulated()) renderer_.reset();
    if (!renderer_) draw_with(SDL_RENDERER_SOFTWARE);
    if (!renderer_) draw_with(SDL_RENDERER_PRESENTVSYNC);  // a slow one is better than none
  }
  if (!renderer_)
    throw std::runtime_error("no window can be opened: " + std::string(SDL_GetError()));
  SDL_SetWindowMinimumSize(window_.get(), 320, 240);
  SDL_StopTextInput();
  painter_.emplace(renderer_.get(), engine);

  engine.writer.UseThread();
  speaker_.emplace(engine);
  engine.audio.SetSpeaker(&*speaker_);
  engine.services = std::make_unique<Desktop>(engine);
  engine.machine.wide_screen = engine.settings.Flag("widescreen", true);
  if (engine.settings.Flag("fullscreen", false)) {
    engine.machine.full_screen = ChangeScreen(true, engine.machine.wide_screen);
  }
  engine.change_screen = [this](bool full, bool wide) { return ChangeScreen(full, wide); };
  Layout();
}

Window::~Window() {
  std::signal(SIGHUP, hangup_);
  engine_.change_screen = nullptr;
  engine_.audio.SetSpeaker(nullptr);
  cursors_.clear();
  painter_.reset();
  renderer_.reset();
  window_.reset();
  SDL_QuitSubSystem(SDL_INIT_VIDEO);
}

bool Window::Run() {
  frame_ = SDL_GetPerformanceCounter();
  while (!closed_ && !engine_.quitting()) {
    const Uint64 now = SDL_GetPerformanceCounter();
    const double passed = double(now - frame_) / double(SDL_GetPerformanceFrequency());
    frame_ = now;
    // Smoothed over some frames.
    engine_.machine.frame_rate = 1 / (0.9 / engine_.machine.frame_rate + 0.1 * passed);

    for (SDL_Event event; SDL_PollEvent(&event);) Take(event);
    engine_.Update(away_ ? 0 : std::min(passed, kLongestFrame));
    speaker_->Update();
    Layout();
    ShowCursor();
    SaveScreenshots(engine_);
    Draw();
    WaitForFrame();
  }
  return engine_.Close();
}

// --- what the player does

/// Beyond the edge lies what has slid out of sight, and no lock covers it: the pointer stays
/// inside.
Point Window::OnField(int x, int y) const {
  const double width = engine_.scene.width(), left = (kNarrow - width) / 2;
  const double unit = UnitIn(field_, width), middle = field_.x + field_.w / 2.0;
  return {std::clamp((x * pixels_ - middle) / unit + kNarrow / 2, left, left + width - 1),
          std::clamp((y * pixels_ - field_.y) / unit, 0.0, kHeight - 1)};
}

void Window::Take(const SDL_Event& event) {
  Input& input = engine_.input;
  touched_ = frame_;
  switch (event.type) {
    case SDL_QUIT:
      closed_ = true;
      break;
    case SDL_MOUSEMOTION:
      input.Move(OnField(event.motion.x, event.motion.y));
      if (event.motion.state & SDL_BUTTON_RMASK) {
        const double unit = UnitIn(field_, engine_.scene.width()) / pixels_;
        engine_.phone->Pan({event.motion.xrel / unit, event.motion.yrel / unit});
      }
      break;
    case SDL_MOUSEWHEEL:
      engine_.phone->Pinch(std::pow(1.15, event.wheel.y), input.cursor());
      break;
    case SDL_MOUSEBUTTONDOWN:
      if (event.button.button != SDL_BUTTON_LEFT) break;
      SDL_CaptureMouse(SDL_TRUE);  // a drag may leave the window and end outside
      input.Press(OnField(event.button.x, event.button.y));
      break;
    case SDL_MOUSEBUTTONUP:
      if (event.button.button != SDL_BUTTON_LEFT) break;
      SDL_CaptureMouse(SDL_FALSE);
      input.Release(OnField(event.button.x, event.button.y));
      break;
    case SDL_KEYDOWN:
      TakeKey(event.key);
      break;
    case SDL_KEYUP:
      if (CodeOf(event.key.keysym.sym) == kAlt) PassOnAlt();
      break;
    case SDL_TEXTINPUT:
      input.Type(event.text.text);
      break;
    case SDL_RENDER_TARGETS_RESET:
      painter_->Forget();
      break;
    case SDL_WINDOWEVENT:
      painter_->Forget();  // it may have been covered, or have a new size
      if (event.window.event == SDL_WINDOWEVENT_CLOSE) Leave();
      if (event.window.event == SDL_WINDOWEVENT_LEAVE) input.Leave();
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_LOST) Pause(true);
      if (event.window.event == SDL_WINDOWEVENT_FOCUS_GAINED) Pause(false);
      break;
    case SDL_RENDER_DEVICE_RESET:
      painter_.emplace(renderer_.get(), engine_);
      break;
  }
}

/// The player closes the window, and the game may have a question first. When the system ends the
/// program there is nobody to ask.
void Window::Leave() {
  SDL_FlushEvent(SDL_QUIT);  // which SDL sends as well, for the last window
  if (!engine_.on_leave) {
    closed_ = true;
    return;
  }
  engine_.timeline.Guard(engine_.on_leave);
  if (engine_.quitting()) return;
  if (SDL_GetWindowFlags(window_.get()) & SDL_WINDOW_MINIMIZED) SDL_RestoreWindow(window_.get());
  SDL_RaiseWindow(window_.get());
}

/// While the player is in another window the game waits for him.
void Window::Pause(bool away) {
  alt_waits_ = false;
  if (std::exchange(away_, away) == away) return;
  speaker_->Rest(away);
  engine_.Tell(away ? "Command_Pause_Show" : "Command_Pause_Hide");
  if (away) engine_.Tell(Phone::kWantsNotifications);
}

/// Alt is a key of its own unless the window answers to what is pressed with it.
void Window::PassOnAlt() {
  if (std::exchange(alt_waits_, false)) engine_.Key(kAlt);
}

void Window::TakeKey(const SDL_KeyboardEvent& event) {
  const int code = CodeOf(event.keysym.sym);
  if (event.keysym.mod & KMOD_ALT) {
    if (event.repeat) return;
    if (code == kEnter || code == kF1) alt_waits_ = false;
    if (code == kEnter) {
      engine_.SetFullScreen(!engine_.machine.full_screen);
      return;
    }
    if (code == kF1) {
      if (engine_.machine.developer) engine_.Tell("Event_Developer_Panel");
      return;
    }
  }
  PassOnAlt();
  if (code == kAlt) {
    alt_waits_ = true;
    return;
  }
  if (code == kEscape && !event.repeat) engine_.phone->Back();
  if (code >= 0 && (!event.repeat || engine_.input.focus())) engine_.Key(code);
}

// --- what the player sees

bool Window::ChangeScreen(bool full, bool wide) {
  const Uint32 mode = full ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0;
  const Uint32 before = SDL_GetWindowFlags(window_.get());
  const bool was_full = before & SDL_WINDOW_FULLSCREEN;
  if (!was_full) maximised_ = before & SDL_WINDOW_MAXIMIZED;
  if (SDL_SetWindowFullscreen(window_.get(), mode) != 0) return false;
  if (was_full && !full && maximised_) SDL_MaximizeWindow(window_.get());  // SDL forgets it
  engine_.settings.Set("fullscreen", full);
  engine_.settings.Set("widescreen", wide);
  engine_.settings.Save();
  return true;
}

void Window::Layout() {
  int w = 0, h = 0, units = 0;
  SDL_GetRendererOutputSize(renderer_.get(), &w, &h);
  SDL_GetWindowSize(window_.get(), &units, nullptr);
  if (w <= 0 || h <= 0 || units <= 0) return;
  pixels_ = double(w) / units;
  const double exact = kHeight * w / h;
  const double fitting = 2 * std::round(exact / 2);  // so that the field begins on a whole unit
  const double width = engine_.machine.wide_screen ? std::clamp(fitting, kNarrow, kWide) : kNarrow;
  if (width != engine_.scene.width()) {
    engine_.scene.SetWidth(width);
    engine_.Tell("Command_Interface_UpdateTextures");
  }
  const SDL_Rect before = field_;
  // Bars thinner than a unit would come from the rounding alone.
  field_.w = exact - width < 1 ? w : int(std::lround(width * h / kHeight));
  field_.h = width - exact <= 1 ? h : int(std::lround(kHeight * w / width));
  field_.x = (w - field_.w) / 2;
  field_.y = (h - field_.h) / 2;
  // The pointer is over another point now, and nobody tells which until it moves.
  if (engine_.input.free_hand() && !SDL_RectEquals(&before, &field_)) engine_.input.LetGo();

  const bool typing = engine_.input.focus() != nullptr;
  if (typing != (SDL_IsTextInputActive() == SDL_TRUE)) {
    if (typing) {
      SDL_StartTextInput();
    } else {
      SDL_StopTextInput();
    }
  }
}

SDL_Cursor* Window::MakeCursor(const Cursor& cursor) const {
  if (!cursor.image.empty()) {
    const auto file = engine_.FileOf(cursor.image, ".png");
    const Owned<SDL_Surface> picture(IMG_Load(file.string().c_str()), SDL_FreeSurface);
    // Arrows and hands point with their left top, the rest with the middle.
    const bool points = cursor.system == 2 || cursor.system == 4;
    if (picture) {
      return SDL_CreateColorCursor(picture.get(), points ? 0 : picture->w / 2,
                                   points ? 0 : picture->h / 2);
    }
    engine_.log.Write("WARNING: no picture file for " + cursor.image, cursor.image);
  }
  return SDL_CreateSystemCursor(cursor.system == 4    ? SDL_SYSTEM_CURSOR_HAND
                                : cursor.system == 10 ? SDL_SYSTEM_CURSOR_SIZEALL
                                                      : SDL_SYSTEM_CURSOR_ARROW);
}

void Window::ShowCursor() {
  Cursor wanted = engine_.cursor();
  if (engine_.settings.Flag("systemcursor", false)) wanted.image.clear();
  std::pair<std::string, int> key{wanted.image, wanted.system};
  if (key == cursor_) return;
  cursor_ = std::move(key);
  SDL_ShowCursor(wanted.system == 0 ? SDL_DISABLE : SDL_ENABLE);
  auto [entry, fresh] = cursors_.try_emplace(cursor_, nullptr, SDL_FreeCursor);
  if (fresh) entry->second.reset(MakeCursor(wanted));
  SDL_SetCursor(entry->second.get());
}

void Window::Draw() {
  if (SDL_GetWindowFlags(window_.get()) & (SDL_WINDOW_MINIMIZED | SDL_WINDOW_HIDDEN)) return;
  if (painter_->Draw(field_, engine_.settings.Number("gamma", 1)))
    SDL_RenderPresent(renderer_.get());
}

/// Displays with a faster rhythm than 60 a second are waited for as well. Half the pictures do in
/// performance mode, and without a graphics card while the player only watches.
void Window::WaitForFrame() {
  const auto ticks = SDL_GetPerformanceFrequency();
  const Uint64 now = SDL_GetPerformanceCounter();
  const bool watching = painter_->software() && now - touched_ > 2 * ticks;
  const auto frame = ticks / (watching || engine_.settings.Flag("perfmode", false) ? 30 : 60);
  due_ = std::max(due_ + frame, now - frame);
  if (due_ > now) SDL_Delay(Uint32((due_ - now) * 1000 / ticks));
}

}  // namespace engine
