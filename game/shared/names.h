// Names say what things are: prefix, "_", the rest. Parts are joined by "_".
#pragma once

#include <optional>
#include <string>
#include <string_view>
#include <vector>

#include "platform/value.h"

namespace game {

/// "rm_entrypoint": prefix "rm", name "entrypoint". Nothing without an underscore.
std::optional<std::string> GetObjectPrefix(std::string_view name);
std::optional<std::string> GetObjectName(std::string_view name);
/// The name after the first underscore, or all of it: "rm_hall" and "hall" both give "hall".
std::string ShortName(std::string_view name);

/// All parts between the dividers, empty ones too; none for an empty text. A divider of more than
/// one character never matches.
std::vector<std::string> StringDivide(std::string_view text, std::string_view divider = "_");
std::optional<std::string> Prefix(std::string_view text, std::string_view divider = "_");
std::optional<std::string> Postfix(std::string_view text, std::string_view divider = "_");
std::string StringUpperFirst(std::string text);
/// The number at the end of a text, at most ten digits of it.
std::optional<long long> NumberFromString(const engine::Value& value);

/// Whether a global name begins with one of the designed prefixes.
bool CheckRmMgZz(std::string_view name);

// How values read in the log.
std::string ArgsToString(const std::vector<engine::Value>& values);
std::string TableString(const engine::Value& record, const std::string& indent = "");

}  // namespace game
