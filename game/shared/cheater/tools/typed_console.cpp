// The command field. It takes calls as scene files and scripts write them (platform/statement.h),
// or one assignment of a literal to a property of an object or to a field of the console:
//
//   cmn.GotoRoom('rm_tower'); int.InventoryOpen()
//   spr_cheater_but.alp = 0.5
//   cheater.InsertFastExecuter = true
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/tool.h"
#include "platform/statement.h"

namespace game::cheater {
namespace {

// Removes spaces only, no tabs. In "  a b " the first letter is at 2 and the last at 4, so 3
// characters from 2 remain: "a b". A text of nothing but spaces gives an empty one, before the
// subtraction could work with npos.
std::string WithoutOuterBlanks(const std::string& text) {
  const size_t first = text.find_first_not_of(' ');
  return first == text.npos ? "" : text.substr(first, text.find_last_not_of(' ') - first + 1);
}

class TypedConsole : public ConsoleTool {
 public:
  TypedConsole(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console, {{"ShowConsole", [this] { game_.LogTrace({"ShowConsole"}); }},
                                 {"ConsoleClearDown", [this] { ConsoleClearDown(); }},
                                 {"ConsoleDown", [this] { ConsoleDown(); }},
                                 {"ConsoleRun", [this] { ConsoleRun(); }}});
  }

 private:
  // A reference to the object's own text, so that clearing it empties the field itself.
  std::string& Command() const { return scene["ted_cheater_execute"].text; }

  void ConsoleClearDown() {
    Command().clear();
    game_.LogTrace({"ConsoleClearDown"});
  }

  void ConsoleDown() {
    // Copied before the run, as the command may change the field, and the trace below shows the
    // text that was started.
    const std::string command = Command();
    game_.LogTrace({"ConsoleDown"});
    ConsoleRun();
    game_.LogTrace({"Code executed: " + command});
  }

  void ConsoleRun() {
    const std::string command = Command();
    if (running_) return;  // the command would run itself for ever
    running_ = true;
    game_.engine.timeline.Guard([&] {
      // Calls are tried first, an assignment second. The error is traced when both refuse.
      if (Run(engine::ParseStatement(command)) || Assign(command)) return;
      game_.LogTrace({"ERROR console can't execute '" + command + "'"});
    });
    running_ = false;
  }

  /// All of it or nothing.
  bool Run(const engine::Statement& statement) const {
    const engine::Modules& modules = game_.engine.modules;
    if (!engine::CheckStatement(statement, modules).empty()) return false;
    engine::RunStatement(statement, modules);
    return true;
  }

  bool Assign(const std::string& command) const {
    const size_t dot = command.find('.'), equals = command.find('=');
    Value value;
    // Without any dot, dot is npos and so greater than equals, and is refused here too. In "x =
    // 0.5" the first dot belongs to the number, at 5 against 2, and names no owner.
    if (equals == command.npos || dot > equals) return false;
    if (!engine::ParseLiteral(command.substr(equals + 1), value)) return false;
    const std::string owner = WithoutOuterBlanks(command.substr(0, dot));
    // In "spr_cheater_but.alp = 0.5" the dot is at 15 and the sign at 20, so the 4 characters
    // between them are "alp " and lose their blank.
    const std::string field = WithoutOuterBlanks(command.substr(dot + 1, equals - dot - 1));
    if (owner == console_.module_name() &&
        (field == "InsertFastExecuter" || field == "target_name")) {
      // A field of the console is set by calling the operation of the same name, so the value goes
      // through the same check as a typed call.
      return Run({.calls = {{owner, field, {value}}}});
    }
    // The order matters: the object is looked up for writing only once it is known to exist and
    // the field to be a property.
    return scene.Exists(owner) && engine::IsProperty(field) && scene[owner].Set(field, value);
  }

  bool running_ = false;
};

}  // namespace

ToolPtr MakeTypedConsole(Game& game, Cheater& console) {
  return std::make_unique<TypedConsole>(game, console);
}

}  // namespace game::cheater
