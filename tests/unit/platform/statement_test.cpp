/*
 * Checks the small language of calls such as rm_yard.Take('axe', 2), from text to effect.
 * ParseStatement turns text into calls with literal arguments, CheckStatement compares them with
 * what the modules offer, and RunStatement carries them out and returns the last result. Yard
 * supplies operations with different signatures and records in taken what really ran.
 */
#include "platform/statement.h"

#include <gtest/gtest.h>

#include <memory>

namespace engine {
namespace statement_test {

class Yard : public Module {
 public:
  explicit Yard(Modules& modules, std::string name = "rm_yard") : Module(modules, name) {
    // The argument checks follow from the C++ signatures: an optional or Value parameter may be
    // left out, and an operation without a result gives null.
    RegisterOperations(*this, {{"Take", &Yard::Take},
                               {"Add", [](int a, double b) { return a + b; }},
                               {"Any", [](Value value) { return value; }},
                               {"Taken", &Yard::Taken},
                               {"Lit", [](bool on) { return on; }}});
  }
  void Take(std::string_view what, std::optional<int> count) {
    taken += std::string(what) + std::to_string(count.value_or(1));
  }
  std::optional<std::string> Taken() const {
    return taken.empty() ? std::nullopt : std::optional(taken);
  }
  std::string taken;
};

TEST(StatementTest, ReadsLiteralsOnly) {
  const Statement statement =
      ParseStatement(" rm_yard.Take('it\\'s', \"a 'b'\" ,-3, 0.5,true, nil) ;\n other.Do( );");
  ASSERT_EQ(statement.error, "");
  ASSERT_EQ(statement.calls.size(), 2u);
  EXPECT_EQ(statement.calls[0].arguments, (Arguments{"it's", "a 'b'", -3.0, 0.5, true, nullptr}));
  EXPECT_EQ(statement.calls[1].module + "." + statement.calls[1].operation, "other.Do");
  EXPECT_TRUE(ParseStatement("").calls.empty());

  // One broken call spoils the whole text: calls read before it are dropped too. 1e999 fails
  // because no finite double can hold it.
  for (const char* text :
       {"rm_yard", "rm_yard.Take", "rm_yard.Take(", "rm_yard.Take('a'", "rm_yard.Take('a)",
        "rm_yard.Take(a)", "rm_yard.Take(1,)", "rm_yard.Take(1 2)", "rm_yard.Take(inf)",
        "rm_yard.Take(-inf)", "rm_yard.Take(1e999)", "rm_yard.Take(other.Do())", "Take('a')",
        "rm_yard.Take() other.Do()", "rm_yard.Take(); ;", "x = 1", "rm_yard.Take()) "}) {
    const Statement broken = ParseStatement(text);
    EXPECT_NE(broken.error, "") << text;
    EXPECT_TRUE(broken.calls.empty()) << text;
  }
}

TEST(StatementTest, ChecksBeforeItRuns) {
  Modules modules;
  Yard yard(modules);
  // The alias passes over names without a module, so lib reaches rm_yard.
  modules.Alias("lib", {"none", "rm_yard"});
  const std::tuple<const char*, const char*, Value> cases[] = {
      {"rm_yard.Take('axe')", "", nullptr},
      {"rm_yard.Take('nut', 3); rm_yard.Taken()", "", "axe1nut3"},
      {"rm_yard.Add(2, 0.5)", "", 2.5},
      {"rm_yard.Any()", "", nullptr},
      {"rm_yard.Lit(1)", "", true},
      {"lib.Any('x')", "", "x"},
      {"shed.Take('axe')", "there is no module \"shed\"", nullptr},
      {"rm_yard.Burn()", "there is no operation \"rm_yard.Burn\"", nullptr},
      {"rm_yard.Take()", "rm_yard.Take takes 1 to 2 arguments, not 0", nullptr},
      {"rm_yard.Taken(1)", "rm_yard.Taken takes 0 arguments, not 1", nullptr},
      {"rm_yard.Take(5)", "rm_yard.Take: argument 1 must be a text", nullptr},
      {"rm_yard.Add(1.5, 2)", "rm_yard.Add: argument 1 must be a whole number", nullptr},
      {"rm_yard.Add(1e99, 2)", "rm_yard.Add: argument 1 must be a whole number", nullptr},
      {"rm_yard.Add(1, '2')", "rm_yard.Add: argument 2 must be a number", nullptr},
      {"rm_yard.Lit('on')", "rm_yard.Lit: argument 1 must be true or false", nullptr},
  };
  for (const auto& [text, wrong, result] : cases) {
    const Statement statement = ParseStatement(text);
    EXPECT_EQ(CheckStatement(statement, modules), wrong) << text;
    std::string error;
    EXPECT_EQ(RunStatement(statement, modules, &error), result) << text;
    EXPECT_EQ(error, wrong) << text;
  }
  // The yard is shared by the cases, so this also shows that the wrong statements never reached
  // Take: just axe1 and nut3 from the first two are there.
  EXPECT_EQ(yard.taken, "axe1nut3");
}

TEST(StatementTest, ModulesComeAndGoWhileTheyAreCalled) {
  Modules modules;
  Yard old(modules);
  auto yard = std::make_unique<Yard>(modules);  // hides the old one
  // The operation destroys the module that owns it while it is running, so the runner must not
  // touch that module afterwards. Modules are looked up call by call: axe goes to the new yard,
  // nut to the old one that comes into view again.
  yard->AddOperation(MakeOperation("End", std::function([&] { yard.reset(); })));
  std::string error;
  RunStatement(ParseStatement("rm_yard.Take('axe'); rm_yard.End(); rm_yard.Take('nut')"), modules,
               &error);
  EXPECT_EQ(error, "");
  EXPECT_EQ(old.taken, "nut1");
}

}  // namespace statement_test
}  // namespace engine
