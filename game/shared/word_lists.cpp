/*
 * Reads the pairs of an asset's .txt file and splits each value at its spaces; a key that
 * ReadPairs reports twice gets two entries, not one merged list.
 */
#include "game/shared/word_lists.h"

#include "game/shared/names.h"

namespace game {

WordLists ReadWordLists(engine::Engine& engine, const std::string& asset) {
  WordLists lists;
  const auto file = engine.FileOf(asset, ".txt");
  if (file.empty()) return lists;
  engine::ReadPairs(file.string(), engine.log,
                    [&](const std::string& key, const std::string& words) {
                      lists.emplace_back(key, StringDivide(words, " "));
                    });
  return lists;
}

}  // namespace game
