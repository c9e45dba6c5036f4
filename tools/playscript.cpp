// playscript FILE...: plays the scripts, see script.h. Exits 0 when every expectation holds.
#include <iostream>

#include "platform/host/folders.h"
#include "tools/player/script.h"

int main(int count, char** arguments) {
  if (count < 2) {
    std::cerr << "usage: playscript FILE..." << std::endl;
    return 2;
  }
  bool all = true;
  for (int i = 1; i < count; ++i) {
    all = tools::PlayScript(arguments[i], engine::AssetFolder(), std::cout) && all;
  }
  return all ? 0 : 1;
}
