/*
 * Keeps texts by key, turns a text with marks into lines of coloured parts, and handles UTF-8 by
 * code point. Load fills the table that Find reads. Format and Raw each use a Formatter made for
 * one call: Mark recognises what stands in braces, Literal breaks lines, and Append adds to the
 * last part of the last line. The functions for length, cutting, case and validity step through
 * TakePoint, so they agree on where a sign ends and on what a broken byte is.
 */
#include "platform/strings.h"

#include <utf8proc.h>

#include <algorithm>
#include <set>

#include "platform/config.h"
#include "platform/log.h"
#include "platform/value.h"

namespace engine {

// The files found by one call share `defined`: a key that comes twice among them is logged, yet
// the later text still replaces the earlier. Keys from previous calls aren't in the set and are
// replaced without a log line.
bool Strings::Load(const std::filesystem::path& table, Log& log) {
  const std::string name = table.filename().string() + "." + language + ".txt";
  const auto files = FilesNamed(name, table.parent_path());
  if (files.empty()) log.Write(table.string() + ": there is no " + name, table.string());
  std::set<std::string> defined;
  for (const auto& file : files) {
    ReadPairs(file.string(), log, [&](std::string key, std::string text) {
      if (!defined.insert(key).second)
        log.Write(file.string() + ": there is already a text " + key);
      // The file has a backslash and an "n", two characters that become one real break. `a\nb`
      // shrinks from 4 to 3 characters with the break at 1, and the search goes on at 2.
      for (size_t at = 0; (at = text.find("\\n", at)) != text.npos; ++at)
        text.replace(at, 2, 1, '\n');
      table_[std::move(key)] = std::move(text);
    });
  }
  // Counted even when no file was found. Typesetter compares this number to tell whether a layout
  // it has kept is out of date.
  ++changes_;
  return !files.empty();
}

// The result refers either into the table or to the argument itself, so a temporary key must
// outlive the use of it.
const std::string& Strings::Find(const std::string& key) const {
  const auto found = table_.find(key);
  return found == table_.end() ? key : found->second;
}

namespace {

// Good for one text, since the result is moved out of it. `lines_` and `colours_` begin with one
// element each, which is what makes back() valid from the start. The parameters are held by
// reference and must live as long as the formatter.
class Formatter {
 public:
  explicit Formatter(const std::array<std::string, 5>& params) : params_(params) {}

  void Literal(std::string_view text) {
    // Every break closes a line, and what follows the last one stays open for the next call:
    // "a\n\nb" gives three lines, the middle one empty. An open colour goes on over the break.
    for (size_t end; (end = text.find('\n')) != text.npos; text.remove_prefix(end + 1)) {
      Append(text.substr(0, end));
      lines_.emplace_back();
    }
    Append(text);
  }

  Strings::Lines Pattern(std::string_view rest) {
    while (!rest.empty()) {
      const size_t brace = rest.find('{');
      Literal(rest.substr(0, brace));
      if (brace == rest.npos) break;
      rest.remove_prefix(brace);
      // Only the brace is passed over when it opens no mark, so "{{0}" gives a "{" and then the
      // first parameter.
      if (!Mark(rest)) {
        Literal("{");
        rest.remove_prefix(1);
      }
    }
    return std::move(lines_);
  }

  Strings::Lines Raw(std::string_view text) {
    Literal(text);
    return std::move(lines_);
  }

 private:
  void Append(std::string_view text) {
    if (text.empty()) return;
    auto& line = lines_.back();
    const TextPart& colour = colours_.back();
    // A new part begins only where the colour changes, so a parameter in the middle of plain text
    // doesn't split it.
    if (line.empty() || line.back().coloured != colour.coloured || line.back().r != colour.r ||
        line.back().g != colour.g || line.back().b != colour.b) {
      line.push_back(colour);
    }
    line.back().text += text;
  }

  /// Takes a mark off the front; false when it is none.
  bool Mark(std::string_view& rest) {
    if (const std::string* value = Parameter(rest)) {
      Literal(*value);
      return true;
    }
    if (Take(rest, "{/color}")) {
      // The lowest entry is the absent colour and has to stay. A closing mark too many is
      // swallowed without effect.
      if (colours_.size() > 1) colours_.pop_back();
      return true;
    }
    // Read from a copy: when the mark turns out to be incomplete, `rest` must still begin at the
    // brace, which Pattern then writes as text.
    std::string_view mark = rest;
    TextPart colour{.coloured = true};
    if (!Take(mark, "{color") || !Channel(mark, colour.r) || !Channel(mark, colour.g) ||
        !Channel(mark, colour.b) || !Take(mark, "}")) {
      return false;
    }
    colours_.push_back(colour);
    rest = mark;
    return true;
  }

  const std::string* Parameter(std::string_view& rest) const {
    // The length is tested before the characters are looked at. "{2}" gives the third parameter,
    // while "{5}" and "{12}" are none.
    if (rest.size() < 3 || rest[0] != '{' || rest[1] < '0' || rest[1] > '4' || rest[2] != '}') {
      return nullptr;
    }
    const std::string* value = &params_[size_t(rest[1] - '0')];
    rest.remove_prefix(3);
    return value;
  }

  bool Channel(std::string_view& rest, double& channel) const {
    while (Take(rest, " ")) {
    }
    if (const std::string* value = Parameter(rest)) {
      // A parameter that is no number counts as 1 and the mark still holds. A written value that
      // is no number spoils the whole mark, so "{color 1 0 x}" is shown as it stands.
      channel = AsNumber(*value).value_or(1);
      return true;
    }
    const size_t end = std::min(rest.find_first_of(" }"), rest.size());
    const auto number = AsNumber(std::string(rest.substr(0, end)));
    rest.remove_prefix(end);
    channel = number.value_or(1);
    return number.has_value();
  }

  static bool Take(std::string_view& rest, std::string_view mark) {
    if (!rest.starts_with(mark)) return false;
    rest.remove_prefix(mark.size());
    return true;
  }

  const std::array<std::string, 5>& params_;
  Strings::Lines lines_{{}};
  std::vector<TextPart> colours_{{}};
};

}  // namespace

Strings::Lines Strings::Format(std::string_view pattern, const std::array<std::string, 5>& params) {
  return Formatter(params).Pattern(pattern);
}

Strings::Lines Strings::Raw(std::string_view text) { return Formatter({}).Raw(text); }

// --- UTF-8

namespace {

/// Takes one code point off the front; -1 for a broken byte.
int32_t TakePoint(std::string_view& rest, std::string_view& bytes) {
  utf8proc_int32_t point = -1;
  const auto length = utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(rest.data()),
                                       utf8proc_ssize_t(rest.size()), &point);
  // At least one byte is taken even when the library reports an error, otherwise the loops of the
  // callers would not end. `rest` must not be empty. A lone 0xC3 before "a" gives -1 for that one
  // byte, and the "a" is read next.
  bytes = rest.substr(0, size_t(std::max<utf8proc_ssize_t>(length, 1)));
  rest.remove_prefix(bytes.size());
  return length > 0 ? point : -1;
}

// Each code point gives exactly one, though perhaps of another length in bytes. Broken bytes are
// copied unchanged.
std::string Mapped(std::string_view utf8, utf8proc_int32_t (*map)(utf8proc_int32_t)) {
  std::string mapped;
  for (std::string_view bytes; !utf8.empty();) {
    const int32_t point = TakePoint(utf8, bytes);
    utf8proc_uint8_t encoded[4];
    if (point < 0) {
      mapped += bytes;
    } else {
      const auto length = utf8proc_encode_char(map(point), encoded);
      mapped.append(reinterpret_cast<const char*>(encoded), size_t(length));
    }
  }
  return mapped;
}

}  // namespace

size_t Length(std::string_view utf8) {
  size_t count = 0;
  for (std::string_view bytes; !utf8.empty(); ++count) TakePoint(utf8, bytes);
  return count;
}

// Counts code points, not bytes: from "naïve", first 2 and count 2 give "ïv", which is three
// bytes. Beyond the end there is simply less, or nothing.
std::string Cut(std::string_view utf8, size_t first, size_t count) {
  std::string cut;
  std::string_view bytes;
  for (; first > 0 && !utf8.empty(); --first) TakePoint(utf8, bytes);
  for (; count > 0 && !utf8.empty(); --count) {
    TakePoint(utf8, bytes);
    cut += bytes;
  }
  return cut;
}

std::string UpperCase(std::string_view utf8) { return Mapped(utf8, utf8proc_toupper); }
std::string LowerCase(std::string_view utf8) { return Mapped(utf8, utf8proc_tolower); }

std::string Valid(std::string_view utf8) {
  std::string valid;
  for (std::string_view bytes; !utf8.empty();) {
    const int32_t point = TakePoint(utf8, bytes);
    // Tabs and line breaks are control signs too. Profiles::Add refuses a name that this would
    // change.
    if (point >= 0 && utf8proc_category(point) != UTF8PROC_CATEGORY_CC) valid += bytes;
  }
  return valid;
}

}  // namespace engine
