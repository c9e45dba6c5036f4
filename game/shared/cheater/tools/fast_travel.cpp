// A picture of every place of the chapter. A click goes there.
#include <cmath>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/tool.h"
#include "game/shared/cheater/tools/travel.h"
#include "game/shared/names.h"
#include "game/shared/screen.h"

namespace game::cheater {
namespace {

constexpr engine::Size kTileSize{320, 180};  // in a grid of 3 by 3
constexpr double kGridMargin = 30, kTileHover = 1.075, kDimmed = 0.6;
constexpr double kTileTime = 0.3, kTileLag = 0.015, kTileWay = 800;

// One operation both opens and closes the grid: it rebuilds the tiles in their places, then slides
// them in or out, depending on where the root is attached.
class FastTravel : public ConsoleTool {
 public:
  FastTravel(Game& game, Cheater& console) : ConsoleTool(game, console) {
    RegisterOperations(console, {{"SetFastTravelGrid", [this] { SetFastTravelGrid(); }}});
  }

 private:
  static constexpr const char* kBack = "cheater_fasttravel_back_current";

  Object& Root() const { return scene["cheater_fasttravel_content"]; }
  static std::string TileName(const std::string& place) {
    return "cheater_fasttravel_room_" + place;
  }
  static std::string LabelName(const std::string& place) {
    return "cheater_fasttravel_txt_" + place;
  }

  void SetFastTravelGrid() {
    if (game_.is_inmenunow) return;
    for (Object* child : Root().Children()) child->Delete();
    // The loop above deleted the last copy together with the tiles, so a new one is made on each
    // call.
    Copy(scene["cheater_fasttravel_back"], kBack, Root());
    FastTravelGridList.clear();
    // One pass per prefix groups the places by kind, each group in the chapter's order; a name
    // with another prefix gets no tile.
    for (const char* kind : {"rm_", "mg_", "ho_"}) {
      for (const std::string& place : game_.chapter.room_names) {
        if (place.starts_with(kind)) FastTravelGridList.push_back(place);
      }
    }
    LayOut();
    SwtchFastTravelGrid();
  }

  void LayOut() {
    const int count = static_cast<int>(FastTravelGridList.size());
    // The smallest square grid that holds all places, at least 3 by 3. Ten places give side 4 and
    // scale 0.75, so tiles of 240 by 135.
    int side = 3;
    while (side * side < count) ++side;
    const double scale = 3.0 / side, width = kTileSize.w * scale, height = kTileSize.h * scale;
    // With one or two places the width is shared among the columns in use, not among three.
    const int columns = std::min(side, count);
    const double gap_x = std::floor((Screen::kField.w - columns * width) / (columns + 1));
    const double gap_y =
        std::floor((Screen::kField.h - side * height - 2 * kGridMargin) / (side + 1));
    int index = 0;
    for (const std::string& place : FastTravelGridList) {
      const int row = index / side, column = index % side;
      ++index;
      // The position is the tile's centre, hence the half width and height. With side 4, index 5
      // is row 1, column 1.
      AddTile(place,
              {column * (width + gap_x) + gap_x + width / 2,
               row * (height + gap_y) + gap_y + height / 2 + kGridMargin},
              scale);
    }
  }

  void AddTile(const std::string& place, Point at, double scale) {
    Object& tile = Copy(scene["cheater_fasttravel_example"], TileName(place), Root());
    tile.res = PictureOfPlace(game_, place);
    tile.pos_x = at.x;
    tile.pos_y = at.y;
    tile.scale_x = tile.scale_y = scale;
    OnPress(tile, [this, place] {
      TravelTo(game_, place);
      SwtchFastTravelGrid();
    });
    OnHover(tile, [this, place, scale](bool over) {
      game_.anim->Scale(TileName(place), over ? kTileHover * scale : scale,
                        {.t = kTileTime, .ease = over ? 2 : 3});
    });

    Object& label = Copy(scene["cheater_fasttravel_txt"], LabelName(place), Root());
    label.text = StringDivide(place)[1];
    label.pos_x = at.x;
    label.pos_y = at.y + kTileSize.h * scale / 2 - 10;
    PaintLetters(label, ColourOfPlace(place));
  }

  void SwtchFastTravelGrid() {
    // The root hangs directly below the screen object while the grid is shown.
    const bool show = Root().parent() != &scene.screen();
    if (show) {
      Root().pos_x = (scene.width() - Screen::kField.w) / 2;
      Spread(Root(), true);
    }
    // Input stays off until the fade ends, so that a click doesn't start a second slide during the
    // first.
    Block(true);
    AnimFastTravelGrid(show, [this, show] {
      Block(false);
      // When hiding, this waits for the end, or the tiles would be gone before they slid out.
      if (!show) Spread(Root(), false);
    });
  }

  void Block(bool on) {
    game_.locks->LockCustom("cheater_fast_travel_grid", on);
    Root().input = !on;  // it lies above the blockers
  }

  /// The tiles come from below and leave through the top.
  void AnimFastTravelGrid(bool show, Callback on_end) {
    double wait = 0;
    for (const std::string& place : FastTravelGridList) {
      for (const std::string& name : {TileName(place), LabelName(place)}) {
        Object& object = scene[name];
        // Showing starts 800 lower, so the way up ends at the laid-out place; hiding starts there
        // and ends 800 above it.
        if (show) object.pos_y += kTileWay;
        const double from = object.pos_y;
        // The second key holds a tile still until its turn.
        object.Animate("pos_y",
                       {{0, 0, from}, {wait, 0, from}, {wait + kTileTime, 3, from - kTileWay}});
      }
      wait += kTileLag;
    }
    scene[kBack].alp = show ? 0 : kDimmed;
    // The fade outlasts the last tile: ten places make wait 0.15, so the fade ends at 0.45 and the
    // last tile at 0.435.
    game_.anim->Light(kBack, show,
                      {.alp_max = kDimmed, .time = wait + kTileTime, .end = std::move(on_end)});
  }

  std::vector<std::string> FastTravelGridList;  // rooms, minigames, scenes
};

}  // namespace

ToolPtr MakeFastTravel(Game& game, Cheater& console) {
  return std::make_unique<FastTravel>(game, console);
}

}  // namespace game::cheater
