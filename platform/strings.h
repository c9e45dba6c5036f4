#pragma once

#include <array>
#include <filesystem>
#include <map>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

class Log;

/// A piece of a text that is drawn in one colour. The colour may be absent: that of the object.
struct TextPart {
  std::string text;
  bool coloured = false;
  double r = 1, g = 1, b = 1;
  bool operator==(const TextPart&) const = default;
};

/// The string tables. Files hold lines "key = text"; in a text `\n` breaks the line, {0} to {4} are
/// the parameters and {color R G B}...{/color} colours a stretch, where each of R, G and B is a
/// number from 0 to 1 or a parameter. Anything else in braces stands for itself.
class Strings {
 public:
  /// Adds the table FOLDER/NAME in the present language: every file `NAME.LANGUAGE.txt` of the
  /// folder and below. A later table may replace texts; within one table a second definition is a
  /// fault. False when there is no such file.
  bool Load(const std::filesystem::path& table, Log& log);

  /// The text of the table with its marks, lines broken; a missing key gives the key itself.
  const std::string& Find(const std::string& key) const;
  bool Has(std::string_view key) const { return table_.find(key) != table_.end(); }
  void Forget(const std::string& key) { table_.erase(key); }

  /// Lines of coloured parts. Marks of the pattern are read first and the parameters put in
  /// literally, so that a player's name never acts as a mark.
  using Lines = std::vector<std::vector<TextPart>>;
  static Lines Format(std::string_view pattern, const std::array<std::string, 5>& params);
  static Lines Raw(std::string_view text);  // no marks, only real line breaks

  std::string language = "en";
  int changes() const { return changes_; }  // grows with each load

 private:
  int changes_ = 0;
  std::map<std::string, std::string, std::less<>> table_;
};

// UTF-8 by code point, for names and texts that are cut.
size_t Length(std::string_view utf8);
std::string Cut(std::string_view utf8, size_t first, size_t count);
std::string UpperCase(std::string_view utf8);
std::string LowerCase(std::string_view utf8);
std::string Valid(std::string_view utf8);  // broken sequences and control signs left out

}  // namespace engine
