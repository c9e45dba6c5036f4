// The one type for values that have no fixed type: message records, arguments of operations,
// saved puzzle states, configuration.
#pragma once

#include <nlohmann/json.hpp>
#include <optional>
#include <string>

namespace engine {

using Value = nlohmann::json;

/// How a value reads in a log line: texts as they stand, numbers in their shortest form, nothing as
/// "nil".
std::string ToText(const Value& value);

// Reads that never throw: what has another type, or isn't there, counts as absent.
std::optional<double> AsNumber(const Value& value);  // also true, false and texts such as "12.5"
std::optional<std::string> AsString(const Value& value);
bool IsSet(const Value& value);  // anything but nothing, false, 0, "" and "0"

/// The entry of a record or nothing; for records of any shape, also for ones that aren't records.
const Value& Field(const Value& record, std::string_view name);

}  // namespace engine
