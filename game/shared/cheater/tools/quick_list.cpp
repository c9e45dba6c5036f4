// The column of tools below the panel's main button.
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/tool.h"

namespace game::cheater {
namespace {

constexpr double kEntryHeight = 20;

// The order here sets both the numbers, from 1, and the places from top to bottom. The tool's name
// is what gets run and also forms the names of the entry's objects, so it must be unique.
constexpr struct QuickEntry {
  const char *tool, *label;
} QuickListFuncs[] = {
    {"FPS_lower", "вкл/выкл жесточайшие тормоза)"},
    {"TimeWarp", "ускоритель времени"},
    {"ChangeFontForScreenObjs", "Меняет все тексты на экране на имя шрифта"},
    {"DisableFX_ALL", "выключает visible всех fx,pfx,gfx.grm.gho,gmg,gzz"},
    {"DisableFX_GFX_ONLY", "выключает visible gfx,grm,gho,gmg,gzz"},
    {"Show_count_ho_without_hint", "показать счетчик"},
    {"Show_count_mg_without_skip", "показать счетчик"},
    {"Show_Global_Vars", "вывод глобальных переменных"},
    {"Show_SmartHint", "вывод переменных связанных с смартхинт"},
    {"Get_all_puzzles", "взять все пазлы"},
    {"Reset_all_puzzles", "сбросить все пазлы"},
    {"Get_all_cards", "взять все коллектиблс карты"},
    {"Reset_all_cards", "сбросить все коллектиблс карты"},
    {"GoToPuzzleRoom", "перейти в комнату с пазлами"},
    {"GoToCollectiblesRoom", "перейти в комнату c картами"},
    {"GoToAchivementRoom", "перейти в комнату с достижениями"},
    {"ShowCollecttiblesListInRoom", "показывает список колектаблзов для локации и зз в ней"},
};

// Init makes one button per entry below the main button, hidden at first. A click on the main
// button shows or hides them all, and a click on an entry or a call with its number runs the tool
// through the console.
class QuickList : public ConsoleTool {
 public:
  QuickList(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console, {{"QuickListInit", [this] { QuickListInit(); }},
                                 {"QuickListArrange", [this] { QuickListArrange(); }},
                                 {"QuickListShow", [this] { QuickListInteractable(true); }},
                                 {"QuickListHide", [this] { QuickListInteractable(false); }},
                                 {"QuickListRun", [this](int number) { QuickListRun(number); }}});
  }

 private:
  Object& MainButton() const { return scene["spr_cheater_but"]; }
  static std::string ButtonName(const QuickEntry& entry) {
    return std::string("spr_cheater_but_quick_") + entry.tool;
  }
  Object& ButtonOf(const QuickEntry& entry) const { return scene.Optional(ButtonName(entry)); }

  void QuickListInit() {
    game_.engine.time_factor = 1;
    MainButton().pos_z = 999;
    OnPress(MainButton(), [this] { QuickListShowOrHide(); });
    OnHover(MainButton(), {});
    console_.Tool("SoundhelperInit");
    int number = 0;
    for (const QuickEntry& entry : QuickListFuncs) QuickListAdd(++number, entry);
    // Has to follow the loop, since it places the buttons made there.
    QuickListArrange();
  }

  void QuickListAdd(int number, const QuickEntry& entry) {
    const std::string name = ButtonName(entry);
    Object& button = Provide(name, engine::Kind::kGroup, MainButton());
    // Without followscale a button keeps its own size although its parent is stretched.
    button.visible = button.input = button.followscale = false;
    OnPress(button, [this, number] { QuickListRun(number); });
    // The label is made further down, so the handler looks it up by name when it runs.
    OnHover(button, [this, name](bool over) {
      PaintLetters(scene["txt_" + name], over ? Colour{1, 0, 1} : Colour{});
    });

    Object& text = Label("txt_" + name, button, 17);
    text.text = std::to_string(number) + ") " + entry.tool + " >> " + entry.label;
    // The width is known only once the text is set, and the plate and the input area both depend
    // on it.
    const double width = text.DrawnSize().w;
    Object& back = Plate("spr_back_" + name, button, {0, 0, 0});
    back.pos_z = -1;
    // Half the width serves as both the plate's middle and its scale: a text 300 wide gives 150
    // for each.
    back.pos_x = back.scale_x = width / 2;
    back.scale_y = kEntryHeight / 2;
    // The area runs from the button's origin to the right, 10 up and 10 down, so entries 20 apart
    // meet without overlapping.
    button.SetInputRect({0, -kEntryHeight / 2, width, kEntryHeight});
  }

  /// The main button is stretched to the panel's height, and with it the places of its children.
  void QuickListArrange() {
    const Object& main = MainButton();
    const engine::Size size = main.DrawnSize();
    // Starts at half an entry because buttons are placed by their middle: 10, 30, 50 and so on
    // below the main button.
    double below = kEntryHeight / 2;
    for (const QuickEntry& entry : QuickListFuncs) {
      Object& button = ButtonOf(entry);
      button.pos_x = -size.w / 2;
      // The parent's scale multiplies a child's place, so the distance is divided by it first: at
      // scale 2, 10 becomes 5 and is drawn 10 below. A change of the main button's scale therefore
      // calls for arranging again.
      button.pos_y = size.h / 2 + below / main.scale_y;
      below += kEntryHeight;
    }
  }

  void QuickListShowOrHide() {
    // The first entry stands for all, since they are switched together.
    const bool show = !ButtonOf(QuickListFuncs[0]).visible;
    // The console is closed before the list opens; hiding the list leaves the console as it is.
    if (show) console_.Close();
    QuickListInteractable(show);
  }

  void QuickListInteractable(bool on) {
    for (const QuickEntry& entry : QuickListFuncs) {
      Object& button = ButtonOf(entry);
      // Both change together, so a hidden entry takes no clicks.
      button.visible = button.input = on;
    }
    // This object takes input only while the list is shown.
    scene["cheater_close"].input = on;
  }

  void QuickListRun(int number) {
    // Numbers start at 1, so 0 would reach before the array and one above the count past its end;
    // both are ignored.
    if (number < 1 || number > std::ssize(QuickListFuncs)) return;
    console_.Tool(QuickListFuncs[number - 1].tool);
  }
};

}  // namespace

ToolPtr MakeQuickList(Game& game, Cheater& console) {
  return std::make_unique<QuickList>(game, console);
}

}  // namespace game::cheater
