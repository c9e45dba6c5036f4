/*
 * Lets an address through by its beginning and by a list of allowed characters, so that quotes,
 * blanks, semicolons or a dollar sign refuse it.
 */
#include "platform/services.h"

#include <algorithm>
#include <cctype>

namespace engine {

bool IsWebAddress(const std::string& address) {
  std::string_view rest = address;
  if (rest.starts_with("https://")) {
    rest.remove_prefix(8);
  } else if (rest.starts_with("http://")) {
    rest.remove_prefix(7);
  } else {
    return false;
  }
  // Whatever else an address may hold can be written with percent signs.
  const auto plain = [](unsigned char c) { return c < 128 && std::isalnum(c); };
  return !rest.empty() && plain(static_cast<unsigned char>(rest.front())) &&
         std::all_of(rest.begin(), rest.end(), [&](char c) {
           return plain(static_cast<unsigned char>(c)) ||
                  std::string_view("-._~:/?#@+,=%&").find(c) != std::string_view::npos;
         });
}

}  // namespace engine
