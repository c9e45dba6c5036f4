/*
 * Takes names apart at their underscores and writes values as text for the log. The first group
 * returns nothing, an empty text or the whole name depending on how a missing divider is to be
 * read, so the functions are not interchangeable. The log group starts at ArgsToString, which
 * chooses between a grid, an indented tree and a plain line by the shape and number of the values.
 */
#include "game/shared/names.h"

#include <algorithm>
#include <array>

namespace game {
namespace {

using engine::Value;

/// A record in a line of values: its lines follow elsewhere or not at all.
std::string Identity(const Value& record) {
  return (record.is_array() ? "list of " : "record of ") + std::to_string(record.size());
}

std::string Text(const Value& value) {
  return value.is_structured() ? Identity(value) : engine::ToText(value);
}

/// Rows of plain values.
bool IsGrid(const Value& value) {
  // A plain value is no grid, but an empty list or record is one. ArgsToString therefore prints an
  // empty structure as the heading alone.
  if (!value.is_structured()) return false;
  const auto plain = [](const Value& cell) { return !cell.is_structured(); };
  const auto row = [&](const Value& each) {
    return each.is_array() && std::all_of(each.begin(), each.end(), plain);
  };
  return value.empty() || (value.is_array() && std::all_of(value.begin(), value.end(), row));
}

// Expects what IsGrid accepts. The rows may differ in length: {{1, 2}, {3}} gives the heading,
// then "1; 2; " and "3; " on lines of their own.
std::string GridString(const Value& grid) {
  std::string text = "Вывод квадратного массива:\n";
  for (const Value& row : grid) {
    for (const Value& cell : row) text += Text(cell) + "; ";
    text += "\n";
  }
  return text;
}

}  // namespace

// An underscore in front gives an empty prefix, which is not the same as no prefix: "_hall" yields
// "" and "hall" yields nothing.
std::optional<std::string> GetObjectPrefix(std::string_view name) {
  const size_t end = name.find('_');
  if (end == name.npos) return std::nullopt;
  return std::string(name.substr(0, end));
}

// Splits at the first underscore only: "int_window_hub" gives "window_hub".
std::optional<std::string> GetObjectName(std::string_view name) {
  const size_t end = name.find('_');
  if (end == name.npos) return std::nullopt;
  return std::string(name.substr(end + 1));
}

std::string ShortName(std::string_view name) {
  return std::string(name.substr(name.find('_') + 1));  // npos + 1 is 0: all of it
}

// "a__b" gives "a", "" and "b", and "a_" gives "a" and "". With a divider that is not exactly one
// character the loop is skipped and the whole text comes back as one part.
std::vector<std::string> StringDivide(std::string_view text, std::string_view divider) {
  std::vector<std::string> parts;
  if (text.empty()) return parts;
  size_t begin = 0;
  if (divider.size() == 1) {
    for (size_t end; (end = text.find(divider, begin)) != text.npos; begin = end + 1) {
      parts.emplace_back(text.substr(begin, end - begin));
    }
  }
  parts.emplace_back(text.substr(begin));
  return parts;
}

// Without a divider in it the text is its own prefix, so "hall" gives "hall" where GetObjectPrefix
// gives nothing. Only an empty text has no answer.
std::optional<std::string> Prefix(std::string_view text, std::string_view divider) {
  const auto parts = StringDivide(text, divider);
  if (parts.empty()) return std::nullopt;
  return parts.front();
}

// Takes the part after the last divider: "a_b_c" gives "c", where GetObjectName gives "b_c".
std::optional<std::string> Postfix(std::string_view text, std::string_view divider) {
  const auto parts = StringDivide(text, divider);
  if (parts.empty()) return std::nullopt;
  return parts.back();
}

std::string StringUpperFirst(std::string text) {
  // Only ASCII letters change, so a text that begins with a multibyte character passes as it is.
  if (!text.empty() && text[0] >= 'a' && text[0] <= 'z') text[0] += 'A' - 'a';
  return text;
}

std::optional<long long> NumberFromString(const Value& value) {
  const std::string text = engine::ToText(value);
  // Walks back from the end over digits: for "door12" it stops at 4 and "12" is read. A sign is no
  // digit, so "a-5" gives 5.
  size_t begin = text.size();
  while (begin > 0 && text.size() - begin < 10 && text[begin - 1] >= '0' &&
         text[begin - 1] <= '9') {
    --begin;
  }
  if (begin == text.size()) return std::nullopt;
  // Ten digits are at most 9999999999, which fits a long long, so the conversion cannot overflow.
  return std::stoll(text.substr(begin));
}

bool CheckRmMgZz(std::string_view name) {
  constexpr std::array<std::string_view, 11> kPrefixes = {"rm_",
                                                          "mg_",
                                                          "ho_",
                                                          "zz_",
                                                          "int_",
                                                          "inv_",
                                                          "__",
                                                          "CURSOR_",
                                                          "Command_",
                                                          "Event_",
                                                          "InterfaceWidget_"};
  return std::any_of(kPrefixes.begin(), kPrefixes.end(),
                     [&](std::string_view prefix) { return name.starts_with(prefix); });
}

// Trailing nulls are arguments that were left out and are dropped; those in between are kept, so
// the others hold their places. {1, null} is written like {1} alone.
std::string ArgsToString(const std::vector<Value>& values) {
  size_t count = values.size();
  while (count > 0 && values[count - 1].is_null()) --count;
  if (count == 0) return "nil";
  if (count == 1) {
    const Value& value = values.front();
    if (IsGrid(value)) return GridString(value);
    return value.is_structured() ? TableString(value, "\t") : Text(value);
  }
  std::string text;
  for (size_t i = 0; i < count; ++i) {
    const Value& value = values[i];
    // Among several values a structure gets a line with its kind and size, then its tree, while
    // plain values share a line.
    text += value.is_structured() ? "\n" + Identity(value) + TableString(value, "\t") + "\n"
                                  : Text(value) + "; ";
  }
  return text;
}

// Calls itself with one more tab for each level, so nested entries stand further right. Plain
// values follow " => "; structures show " :: " and their size, with their entries below. The text
// starts with the bare indent, as each entry brings its own line break.
std::string TableString(const Value& record, const std::string& indent) {
  std::string text = indent;
  for (const auto& [key, value] : record.items()) {
    text += "\n" + indent + "\t" + key + (value.is_structured() ? " :: " : " => ") + Text(value);
    if (value.is_structured()) text += TableString(value, indent + "\t");
  }
  return text;
}

}  // namespace game
