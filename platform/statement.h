// The small language of scene data, console and play scripts:
//   module.Operation('text', 3, true, nil); other.Operation()
// Arguments are literals only. A statement is looked up among the registered operations and never
// run as code.
#pragma once

#include <string>
#include <string_view>
#include <vector>

#include "platform/modules.h"

namespace engine {

struct Call {
  std::string module, operation;
  Arguments arguments;
};

struct Statement {
  std::vector<Call> calls;
  std::string error;  // empty when the text could be read
};

Statement ParseStatement(std::string_view text);

/// A single literal: 'text' or "text", a number, true, false, nil. False when it is none.
bool ParseLiteral(std::string_view text, Value& value);

/// What is wrong with the calls, or "": an unknown module or operation, wrong arguments.
std::string CheckStatement(const Statement& statement, const Modules& modules);

/// Runs the calls one after the other and gives the last result. A fault ends it and is written to
/// `error`.
Value RunStatement(const Statement& statement, const Modules& modules,
                   std::string* error = nullptr);

}  // namespace engine
