// A hand for the program that players get, which knows nothing of tests: preloaded, it stands
// between that program and SDL. Time passes only while the program waits for its next frame, so a
// busy machine changes nothing. The standard input tells what the player does:
//
//   wait SECONDS
//   click X Y           in pixels of the picture
//   type NAME
//   picture FILE.png    what he sees now
//
// What follows on the line is a comment. At the end he closes the window.
#include <SDL.h>
#include <SDL_image.h>
#include <dlfcn.h>

#include <cstdlib>
#include <iostream>
#include <sstream>
#include <string>

namespace {

Uint64 now = 1000, due = 0;  // in milliseconds

void Mouse(Uint32 type, int x, int y) {
  SDL_Event event{};
  event.type = type;
  if (type == SDL_MOUSEMOTION) {
    event.motion.x = x;
    event.motion.y = y;
  } else {
    event.button.button = SDL_BUTTON_LEFT;
    event.button.x = x;
    event.button.y = y;
  }
  SDL_PushEvent(&event);
}

void Type(const std::string& text) {
  SDL_Event event{};
  event.type = SDL_TEXTINPUT;
  SDL_strlcpy(event.text.text, text.c_str(), sizeof event.text.text);
  SDL_PushEvent(&event);
}

void TakePicture(const std::string& file) {
  SDL_Renderer* renderer = SDL_GetRenderer(SDL_GetWindowFromID(1));
  int w = 0, h = 0;
  SDL_GetRendererOutputSize(renderer, &w, &h);
  SDL_Surface* seen = SDL_CreateRGBSurfaceWithFormat(0, w, h, 24, SDL_PIXELFORMAT_RGB24);
  SDL_RenderReadPixels(renderer, nullptr, seen->format->format, seen->pixels, seen->pitch);
  IMG_SavePNG(seen, file.c_str());
  SDL_FreeSurface(seen);
}

void Act() {
  due = now + 1;  // the next step comes in another frame
  std::string line, word, text;
  if (!std::getline(std::cin, line)) {
    SDL_Event event{};
    event.type = SDL_QUIT;
    SDL_PushEvent(&event);
    return;
  }
  std::istringstream step(line);
  step >> word;
  double seconds = 0;
  int x = 0, y = 0;
  if (word == "wait" && step >> seconds) {
    due = now + Uint64(seconds * 1000);
  } else if (word == "click" && step >> x >> y) {
    for (const Uint32 type : {SDL_MOUSEMOTION, SDL_MOUSEBUTTONDOWN, SDL_MOUSEBUTTONUP}) {
      Mouse(type, x, y);
    }
  } else if (word == "type" && step >> text) {
    Type(text);
  } else if (word == "picture" && step >> text) {
    TakePicture(text);
  } else {
    std::cerr << "Nobody can do this: " << line << std::endl;
    std::_Exit(2);
  }
}

}  // namespace

extern "C" {

Uint64 SDL_GetPerformanceFrequency() { return 1000; }
Uint64 SDL_GetPerformanceCounter() { return now; }
void SDL_Delay(Uint32 milliseconds) { now += milliseconds; }

int SDL_PollEvent(SDL_Event* event) {
  static const auto poll = reinterpret_cast<int (*)(SDL_Event*)>(dlsym(RTLD_NEXT, "SDL_PollEvent"));
  if (now >= due) Act();
  return poll(event);
}
}
