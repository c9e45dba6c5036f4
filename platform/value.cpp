/*
 * Turns loosely typed JSON values into text, numbers, strings and truth values, and looks up
 * record entries. Mismatches come back as an empty optional, false or a null value.
 */
#include "platform/value.h"

#include <charconv>
#include <cmath>

namespace engine {

std::string ToText(const Value& value) {
  switch (value.type()) {
    case Value::value_t::null:
      return "nil";
    case Value::value_t::string:
      return value.get<std::string>();
    case Value::value_t::boolean:
      return value.get<bool>() ? "true" : "false";
    case Value::value_t::number_float: {
      char text[32];
      // Without a precision this gives the shortest text that reads back as the same double, which
      // fits in 32 characters; 2.0 becomes "2".
      const auto end = std::to_chars(text, text + sizeof text, value.get<double>()).ptr;
      return {text, end};
    }
    default:
      // Invalid UTF-8 is replaced here, where the default handler would throw.
      return value.dump(-1, ' ', false, Value::error_handler_t::replace);
  }
}

std::optional<double> AsNumber(const Value& value) {
  if (value.is_number()) return value.get<double>();
  if (value.is_boolean()) return value.get<bool>() ? 1.0 : 0.0;
  if (value.is_string()) {
    const auto& text = value.get_ref<const std::string&>();
    double number = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), number);
    // The number must fill the whole text: "12.5" counts, "12.5px" and "12 " don't.
    const bool whole = end == text.data() + text.size();
    if (error == std::errc() && whole && std::isfinite(number)) return number;
  }
  return std::nullopt;
}

std::optional<std::string> AsString(const Value& value) {
  if (value.is_string()) return value.get<std::string>();
  return std::nullopt;
}

bool IsSet(const Value& value) {
  if (value.is_null()) return false;
  if (value.is_string()) return value != "" && value != "0" && value != "false";
  if (value.is_boolean() || value.is_number()) return AsNumber(value) != 0.0;
  return true;
}

const Value& Field(const Value& record, std::string_view name) {
  // Static, so that the returned reference outlives the call. A found entry lives only as long as
  // its record.
  static const Value nothing;
  if (!record.is_object()) return nothing;
  const auto found = record.find(name);
  return found == record.end() ? nothing : *found;
}

}  // namespace engine
