// The items that wait in the chapter's hub, under a magnifier. A click shows an item's pictures one
// by one; in fast-execute mode it leads to the moment after the item is taken.
#include <algorithm>
#include <cmath>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/motion/maths.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/tool.h"
#include "game/shared/names.h"
#include "game/shared/save.h"

namespace game::cheater {
namespace {

constexpr int kCellsInRow = 13;
constexpr double kCellSide = 100, kLaidOutFor = 1366;  // the width of a screen
constexpr double kScrollStep = 20, kScrollTime = 0.01, kLabelFade = 0.2;

// Cells count from 1 and fill row after row. Cell 14 is row 1, column 0, so it lies at (-93, 175).
Point CellPosition(int cell) {
  const int row = (cell - 1) / kCellsInRow, column = (cell - 1) % kCellsInRow;
  return {-93 + kCellSide * column, 75 + kCellSide * row};
}

// The cells are built on the first opening and kept; later calls only show or hide them. While the
// grid is open, a timer places and scales the cells anew by the pointer, always from their home
// positions.
class InventoryGrid : public ConsoleTool {
 public:
  InventoryGrid(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console, {{"SetInventoryGrid", [this] { SetInventoryGrid(); }}});
  }

 private:
  Object& Content(const std::string& part = "") const {
    return scene["cheater_inventory_content" + part];
  }
  static std::string CellName(int cell) { return "cheater_inventory_item_" + std::to_string(cell); }
  static std::string PartName(int cell, int part) {
    return CellName(cell) + "_" + std::to_string(part);
  }

  void SetInventoryGrid() {
    // The exchange sets the flag and returns its old value, so only the first call builds.
    if (!std::exchange(SetInventoryGridInit, true)) Build();
    if (Content().parent() == &scene.screen()) return Spread(Content(), false);
    Content().pos_x = scene.width() / 2;
    // The cells are scaled as a whole to the screen's width. A width of 1366 gives scale 1 and an
    // offset of -512, which puts the first column at -605 and the last at 595 from the middle.
    Object& cells = Content("_moved");
    cells.scale_x = cells.scale_y = scene.width() / kLaidOutFor;
    cells.pos_x = -512 * cells.scale_x;
    Spread(Content(), true);
    InventoryGridAnimations();
  }

  // --- building

  void Build() {
    const std::string& type = game_.save.currentprogress;
    const char* hub = type == "std" ? "level_inv_hub" : type == "ext" ? "levelext_inv_hub" : "";
    // Cells are numbered in the order of the hub's children, and the counter ends as the number of
    // cells, which the loops over all cells rely on.
    for (const Object* item : scene.Optional(hub).Children()) AddCell(++InventoryCount, *item);
    // The up button moves the cells down the screen, which brings the upper rows into view, and
    // the down button does the reverse.
    for (const auto& [button, direction] : {std::pair{"_up", 1}, {"_down", -1}}) {
      OnPress(Content(button), [this, direction = direction] { Slide(direction); });
      OnHover(Content(button), {});
      Content(button).on_release = [this](const engine::Pointer&) { Slide(0); };
    }
    OnPress(Content("_back"), [this] { SetBacks(!InventoryBacks); });
    // Comes after the cells are made, because it goes through all their backs.
    SetBacks(false);
  }

  void AddCell(int number, const Object& item) {
    const std::string name = CellName(number);
    Object& cell = Provide(name, engine::Kind::kGroup, Content("_moved"));
    cell.SetInputRect({-kCellSide / 2, -kCellSide / 2, kCellSide, kCellSide});
    OnPress(cell, [this, number, item = item.name()] {
      // The mode is read at the press, so switching it needs no rebuilding of the cells.
      console_.executor().InsertFastExecuter ? JumpTo(item) : SwitchStates(number);
    });
    OnHover(cell, [this, number](bool over) { Hover(number, over); });
    Copy(scene["cheater_inventory_example"], name + "_back", cell);
    Copy(scene["cheater_inventory_example_plate"], name + "_plate", cell);
    Object& label = Copy(scene["cheater_inventory_example_text"], name + "_text", cell);
    const int column = (number - 1) % kCellsInRow;
    // Columns 0 and 1 get alignment 0, columns 11 and 12 get 2, and those between get 1. The next
    // line turns these into offsets of -20, 20 and 0.
    label.align = column < 2 ? 0 : column >= kCellsInRow - 2 ? 2 : 1;
    label.pos_x = (label.align - 1) * 20;
    label.text = LabelOf(item, number);
    CopyPictures(item, number, cell);
  }

  void CopyPictures(const Object& item, int number, Object& cell) {
    const auto copy = [&](const Object& source, const std::string& name) -> Object& {
      Object& picture = Copy(source, name, cell);
      picture.visible = true;
      picture.input = false;
      // The item's own place in the hub means nothing in a cell, so it is centred; its children
      // keep their offsets, which hold the item together.
      if (&source == &item) picture.pos_x = picture.pos_y = 0;
      return picture;
    };
    if (item.kind() == engine::Kind::kVideo)
      copy(item, CellName(number) + "_vid").PlayVideo({}, true);
    int part = 0;
    for (const Object* child : item.Children()) {
      const std::string name = PartName(number, ++part), kind = Prefix(child->name()).value_or("");
      if (kind == "inv" || (kind == "spr" && !child->res.empty())) {
        copy(*child, name);
      } else if (kind == "anm" || kind == "fx") {
        copy(*child, name).frame = 1;
      } else {
        game_.LogTrace({"strange obj " + child->name()});
      }
    }
    // An item without children is its own single picture, numbered 1 so that SwitchStates finds
    // it.
    if (part == 0) copy(item, PartName(number, 1));
  }

  std::string LabelOf(const Object& item, int number) const {
    const std::string popup = game_.engine.strings.Find("pop_" + item.name());
    const std::vector<Object*> parts = item.Children();
    // An item without a picture of its own is described by its first child's.
    std::string path = item.res.empty() && !parts.empty() ? parts.front()->res : item.res;
    constexpr std::string_view kCommon = "assets/levels/level";
    // Each pass shortens the path, so the loop ends. "assets/levels/levelext/inv" becomes
    // "ext/inv".
    for (size_t at; (at = path.find(kCommon)) != path.npos;) path.erase(at, kCommon.size());

    // The popup text is cut at its last " assets"; where that is missing, rfind gives npos and the
    // whole text stays.
    std::string label = item.name() + " " + std::to_string(number) + "\n" +
                        popup.substr(0, popup.rfind(" assets")) + "\n" + path + " ";
    for (const std::string& event : game_.hints->Uses(item.name())) {
      const HintRecord& use = *game_.hints->Find(event);
      label += "\n use at \n" + (use.room.empty() ? "-no rm-" : use.room) + "\n" +
               (use.zz.empty() ? "-no zz-" : use.zz);
    }
    return label;
  }

  // --- looking

  void SetBacks(bool on) {
    InventoryBacks = on;
    Paint(Content("_back"), on ? Colour{} : Colour{0.5, 0.5, 0.5});
    for (int i = 1; i <= InventoryCount; ++i) scene[CellName(i) + "_back"].visible = on;
  }

  void Hover(int number, bool over) {
    Object& cell = scene[CellName(number)];
    Object &label = scene[cell.name() + "_text"], &plate = scene[cell.name() + "_plate"];
    // A hovered cell is raised to 1, above its neighbours at 0, since its label reaches over them.
    cell.pos_z = over;
    // The label is measured only when the pointer enters; if nothing can be measured, label and
    // plate keep their former places.
    if (engine::Rect area; over && label.DrawnArea(area)) {
      // Towards the middle of the screen, where there is room for it.
      label.pos_y = (kCellSide + area.h) / 2 * (cell.ScenePosition().y < 384 ? 1 : -1);
      // The area is relative to the label, so its left edge plus half its width gives the plate's
      // centre. The added 8 and 4 leave a rim of 4 at the sides and 2 above and below.
      plate.pos_x = label.pos_x + area.x + area.w / 2;
      plate.pos_y = label.pos_y;
      plate.width = area.w + 8;
      plate.height = area.h + 4;
    }
    for (const Object* each : {&label, &plate}) {
      game_.anim->Light(each->name(), over, {.time = kLabelFade});
    }
  }

  void Slide(int direction) {
    Object& cells = Content("_moved");
    if (direction == 0) return cells.StopAnimation("pos_y");
    // Each step of 20 units starts the next one when it ends, so the cells slide for as long as
    // the button is held; its release calls this with 0.
    cells.Animate("pos_y",
                  {{0, 3, cells.pos_y}, {kScrollTime, 3, cells.pos_y + kScrollStep * direction}},
                  [this, direction] { Slide(direction); });
  }

  /// The magnifier, once a frame: cells near the pointer grow, and all give way to it.
  void InventoryGridAnimations() {
    Point cursor = game_.engine.input.cursor();
    // In the cells' own coordinates the distances below stay right when the grid is scrolled or
    // scaled.
    Content("_moved").ToOwn(cursor);
    for (int i = 1; i <= InventoryCount; ++i) {
      // Measured from home, not from the present position, or the shifts would add up from frame
      // to frame.
      const Point home = CellPosition(i);
      const auto [angle, distance] = AngGip(home, cursor);
      Object& cell = scene[CellName(i)];
      // The scale is 1.5 under the pointer, about 1.19 at distance 100, and 1 from about 155 on,
      // where max stops it from shrinking further.
      cell.scale_x = cell.scale_y = 1 + 0.5 * std::max(0.0, 200 - std::pow(distance, 1.05)) / 200;
      cell.pos_x = home.x - std::cos(angle) * std::sqrt(distance);
      cell.pos_y = home.y + std::sin(angle) * std::sqrt(distance);
    }
    // Starts itself again for the next frame.
    scene["tmr_cheater_inventory"].StartTimer(0, [this] { InventoryGridAnimations(); });
  }

  // --- clicks

  /// All pictures, then each alone, then all again.
  void SwitchStates(int number) {
    std::vector<Object*> parts;
    size_t visible = 0, last = 0;
    // Parts are numbered from 1 without a known total, so the first missing name ends the search.
    while (Object& part = scene.Optional(PartName(number, static_cast<int>(parts.size()) + 1))) {
      parts.push_back(&part);
      if (!part.visible) continue;
      ++visible;
      // The size after the push is the part's number from 1, which is also the index of the part
      // after it.
      last = parts.size();
    }
    if (parts.empty()) return;
    const size_t next = last % parts.size();
    // With three parts: all visible gives next 0 and hides all, and the line below shows the
    // first. The first alone gives next 1, so the second follows. The third alone gives next 0
    // with fewer than all visible, so all return. A single part stays visible.
    for (Object* part : parts) part->visible = visible < parts.size() && next == 0;
    parts[next]->visible = true;
  }

  void JumpTo(const std::string& item) {
    // The grid is open at this point, so the call closes it; after a jump that fails it stays
    // open.
    if (console_.executor().JumpBehind("get_" + ShortName(item))) SetInventoryGrid();
  }

  bool SetInventoryGridInit = false;  // it is built once
  bool InventoryBacks = false;
  int InventoryCount = 0;
};

}  // namespace

ToolPtr MakeInventoryGrid(Game& game, Cheater& console) {
  return std::make_unique<InventoryGrid>(game, console);
}

}  // namespace game::cheater
