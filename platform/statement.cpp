/*
 * Reads statements into calls and runs them on the operations that modules register.
 * ParseStatement only looks at the text and stores a reading fault in the Statement;
 * CheckStatement and RunStatement report that fault before anything else and look up each call
 * through Check. A statement can therefore be read once, checked when it is bound and run many
 * times.
 */
#include "platform/statement.h"

#include <cctype>
#include <charconv>
#include <cmath>

namespace engine {
namespace {

// Each method takes what it recognises off the front of text_. The text is only viewed and must
// outlive the reader.
class Reader {
 public:
  explicit Reader(std::string_view text) : text_(text) {}

  void Blanks() {
    while (!text_.empty() && std::isspace(static_cast<unsigned char>(text_.front()))) {
      text_.remove_prefix(1);
    }
  }
  bool Take(char sign) {
    Blanks();
    if (text_.empty() || text_.front() != sign) return false;
    text_.remove_prefix(1);
    return true;
  }
  bool AtEnd() {
    Blanks();
    return text_.empty();
  }
  std::string Name() {
    Blanks();
    size_t length = 0;
    while (length < text_.size() &&
           (std::isalnum(static_cast<unsigned char>(text_[length])) || text_[length] == '_')) {
      ++length;
    }
    std::string name(text_.substr(0, length));
    text_.remove_prefix(length);
    return name;
  }
  bool Literal(Value& value) {
    Blanks();
    if (text_.empty()) return false;
    const char quote = text_.front();
    if (quote == '\'' || quote == '"') {
      std::string content;
      for (size_t i = 1; i < text_.size(); ++i) {
        if (text_[i] == '\\' && i + 1 < text_.size()) {
          // The sign behind a backslash is taken as it stands: \' gives a quote, and \n gives the
          // letter n.
          content += text_[++i];
        } else if (text_[i] == quote) {
          text_.remove_prefix(i + 1);
          value = std::move(content);
          return true;
        } else {
          content += text_[i];
        }
      }
      return false;
    }
    // Words are settled before numbers, since from_chars would read "inf" and "nan" as numbers.
    if (std::isalpha(static_cast<unsigned char>(quote))) {
      const std::string word = Name();
      if (word == "nil") {
        value = nullptr;
      } else if (word == "true" || word == "false") {
        value = word == "true";
      } else {
        return false;
      }
      return true;
    }
    double number = 0;
    const auto [end, error] = std::from_chars(text_.data(), text_.data() + text_.size(), number);
    // "-inf" starts with a sign and gets this far, so it has to be refused here.
    if (error != std::errc() || !std::isfinite(number)) return false;
    text_.remove_prefix(size_t(end - text_.data()));
    value = number;
    return true;
  }

 private:
  std::string_view text_;
};

}  // namespace

Statement ParseStatement(std::string_view text) {
  Statement statement;
  Reader reader(text);
  const auto fail = [&](std::string why) {
    // No calls are left beside an error, so that RunStatement can't run the first half of a faulty
    // text.
    statement.calls.clear();
    statement.error = std::move(why);
    return statement;
  };
  while (!reader.AtEnd()) {
    Call call;
    call.module = reader.Name();
    if (call.module.empty() || !reader.Take('.')) return fail("a call begins with \"module.\"");
    call.operation = reader.Name();
    if (call.operation.empty() || !reader.Take('(')) {
      return fail("\"" + call.module + ".\" needs an operation and \"(\"");
    }
    // Empty parentheses end here. Otherwise a value must follow each comma, so "m.Do(1,)" is a
    // fault.
    if (!reader.Take(')')) {
      do {
        Value value;
        if (!reader.Literal(value)) {
          return fail("arguments are texts in quotes, numbers, true, false or nil");
        }
        call.arguments.push_back(std::move(value));
      } while (reader.Take(','));
      if (!reader.Take(')')) return fail("\")\" is missing after the arguments");
    }
    statement.calls.push_back(std::move(call));
    // A semicolon may also stand behind the last call.
    if (!reader.Take(';') && !reader.AtEnd()) return fail("\";\" is missing between two calls");
  }
  return statement;
}

bool ParseLiteral(std::string_view text, Value& value) {
  Reader reader(text);
  return reader.Literal(value) && reader.AtEnd();
}

namespace {

std::string Check(const Call& call, const Operation*& operation, const Modules& modules) {
  const auto behind = modules.Behind(call.module);
  if (behind.empty()) return "there is no module \"" + call.module + "\"";
  // Several modules may stand behind one name; the first that has the operation gets the call.
  for (const Module* module : behind) {
    operation = module->FindOperation(call.operation);
    if (operation) break;
  }
  const std::string name = call.module + "." + call.operation;
  if (!operation) return "there is no operation \"" + name + "\"";
  if (call.arguments.size() < operation->required || call.arguments.size() > operation->allowed) {
    const std::string least = std::to_string(operation->required);
    const std::string most = std::to_string(operation->allowed);
    return name + " takes " + (least == most ? most : least + " to " + most) + " arguments, not " +
           std::to_string(call.arguments.size());
  }
  // The number of arguments is settled by now, so check can rely on at least the required ones
  // being there.
  const std::string wrong = operation->check(call.arguments);
  return wrong.empty() ? "" : name + ": " + wrong;
}

}  // namespace

std::string CheckStatement(const Statement& statement, const Modules& modules) {
  if (!statement.error.empty()) return statement.error;
  for (const Call& call : statement.calls) {
    const Operation* operation = nullptr;
    if (std::string wrong = Check(call, operation, modules); !wrong.empty()) return wrong;
  }
  return "";
}

Value RunStatement(const Statement& statement, const Modules& modules, std::string* error) {
  Value result;
  std::string wrong = statement.error;
  for (const Call& call : statement.calls) {
    const Operation* operation = nullptr;
    // Each call is checked just before it runs, because an earlier one may have changed the
    // modules. What earlier calls did stays done when a later one fails.
    wrong = Check(call, operation, modules);
    if (!wrong.empty()) break;
    const auto run = operation->call;  // a copy: the call may end the operation's module
    result = run(call.arguments);
  }
  if (error) *error = wrong;
  // After a fault even the results of good calls are dropped.
  return wrong.empty() ? result : Value();
}

}  // namespace engine
