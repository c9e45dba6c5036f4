// The phone menu whose example button opens a list of test actions.
#include "game/levels/common/port/port.h"
#include "game/shared/cheater/phone/menu.h"
#include "platform/statement.h"

namespace game::cheater::phone {
namespace {

class NewerMenu : public Menu {
 public:
  explicit NewerMenu(Game& game) : Menu(game, "assets/levels/common/port/") {
    RegisterOperations(*this, {{"CheIOS_example", [] {}},
                               {"CheIOS_example_update", &NewerMenu::CheIOS_example_update},
                               {"CheIOS_list_update", &NewerMenu::CheIOS_list_update},
                               {"testFunc", &NewerMenu::testFunc}});
  }

 private:
  struct Entry {
    std::string name;
    Callback callFunc;
  };

  void example_function() override {
    Menu::example_function();
    CheIOS_example_update();
  }

  /// Entries without an action are about collections, counters and lists that this game lacks.
  void CheIOS_example_update() {
    OpenList(false);
    ListEntries({{"testFunc", [this] { testFunc(); }},
                 {"AndroidBack", [this] { game_.port->AndroidBackPressed(); }},
                 {"getAllCollect"},
                 {"getAllCollectWithoutFirst"},
                 {"getAllAch"},
                 {"getAllAchWithoutFirst"},
                 {"getAllPuzzlesWithoutFirst"},
                 {"getAllPuzzles"},
                 {"signIn", [this] { SignIn(); }},
                 {"get_in_log_all_progress_port"},
                 {"count ho win 4"},
                 {"test_mark", [this] { TestMark(); }}},
                "example");
  }

  /// An event is a name, or a list that begins with one. An entry of any other kind is a record of
  /// a `name` and a statement `callFunc`.
  void CheIOS_list_update(const Value& list, const std::string& list_type) {
    if (list_type == "progress") {
      std::vector<std::string> events;
      for (const Value& entry : list) {
        events.push_back(engine::ToText(entry.is_array() && !entry.empty() ? entry[0] : entry));
      }
      return ListEvents(events);
    }
    std::vector<Entry> entries;
    for (const Value& entry : list) {
      const auto call =
          engine::ParseStatement(engine::AsString(engine::Field(entry, "callFunc")).value_or(""));
      entries.push_back({engine::ToText(engine::Field(entry, "name")),
                         [this, call] { engine::RunStatement(call, game_.engine.modules); }});
    }
    ListEntries(entries, list_type);
  }

  void ListEntries(const std::vector<Entry>& list, const std::string& list_type) {
    std::vector<Row> rows;
    for (const Entry& entry : list) {
      rows.push_back(EntryRow(static_cast<int>(rows.size()) + 1, entry.name, entry.callFunc));
    }
    list_.Build(list_type, rows);
  }

  void testFunc() { game_.LogTrace({"public.testFunc() is run"}); }

  void SignIn() {
    game_.LogTrace({"signIn"});
    game_.engine.services->PortEntry("dialog", "show", "signin");
  }

  /// Each press tries another of the places where a device may have put a downloaded picture.
  void TestMark() {
    static constexpr const char* kPictures[] = {
        "assets/marketing/id_1_test/1", "assets/marketing/templates/id_1_test/1",
        "id_1_test/assets/marketing/id_1_test/1", "assets/marketing/id_1_test/promo_1/1"};
    game_.LogTrace({"test_mark"});
    game_.LogTrace({"id:" + std::to_string(++counter_test_mark)});
    if (counter_test_mark == 1) {
      Object& mark = scene.Create("spr_test_mark", engine::Kind::kSprite);
      mark.pos_x = 512;
      mark.pos_y = 384;
      mark.pos_z = 999;
      mark.AttachTo(scene.screen());
    }
    if (counter_test_mark <= std::size(kPictures)) {
      scene["spr_test_mark"].res = kPictures[counter_test_mark - 1];
    }
  }

  size_t counter_test_mark = 0;
};

const Registration kNewer(kNewerMenu, Make<NewerMenu>);

}  // namespace
}  // namespace game::cheater::phone
