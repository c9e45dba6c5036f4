/*
 * Builds a scrolling list of pressable rows under one group, which is deleted and made anew for
 * each content. Build works out how far the list moves for each pixel of its thumb and stores that
 * in a number the owner lends. Building, dragging and closing then place list and thumb through
 * ScrollTo. Pressing a row runs its action and after it the owner's callback.
 */
#include "game/shared/cheater/phone/row_list.h"

#include <algorithm>

namespace game::cheater::phone {
namespace {

constexpr const char* kList = "obj_dialog_cheater_list";
constexpr const char* kListThumb = "spr_dialog_cheater_scroll";
constexpr double kRowHeight = 32, kRowsShown = 16, kListTop = -233;
constexpr double kThumbTop = 20, kThumbTravel = 474;
constexpr Colour kRose{1, 0.7, 0.7}, kBlue{0.7, 0.7, 1}, kGreen{0.7, 1, 0.7};

/// That of the first mark which the text holds.
Colour ColourBy(const std::string& text,
                std::initializer_list<std::pair<const char*, Colour>> marks) {
  // The first match in the order given wins, so a text with both win_ and use_ gets rose letters.
  for (const auto& [mark, colour] : marks) {
    if (text.find(mark) != text.npos) return colour;
  }
  return {};
}

}  // namespace

Row EntryRow(int entry, const std::string& text, Callback action) {
  const Colour letters = ColourBy(
      text, {{"win_", kRose}, {"opn_", kRose}, {"vid_", kBlue}, {"clk_", kBlue}, {"use_", kGreen}});
  Row row{entry, text, std::move(action), letters};
  if (text.find("win_") != text.npos) row.back = kRose;
  return row;
}

Row RoomRow(int entry, const std::string& room, Callback action) {
  return {entry, room, std::move(action), ColourBy(room, {{"mg_", kRose}, {"ho_", kBlue}})};
}

void SetShown(Object& object, bool shown) {
  object.alp = shown ? 1 : 0;
  object.input = object.active = object.visible = shown;
}

RowList::RowList(Game& game, const std::string& folder, double& scroll_factor, Callback chosen)
    : game_(game),
      scene(game.scene),
      back_(folder + "back_list"),
      font_(folder + "font"),
      scroll_factor_(scroll_factor),
      chosen_(std::move(chosen)) {
  game.engine.assets.fonts[font_] = game.engine.FileOf("assets/fonts/spare_2", ".ttf").string();
}

Object& RowList::Make(const std::string& name, engine::Kind kind, Object& parent) const {
  Object& object = scene.Create(name, kind);
  object.AttachTo(parent);
  return object;
}

void RowList::Build(const std::string& kind, const std::vector<Row>& rows) {
  // The old group goes first because the new one takes its name. kind_ and the emptied rows_ must
  // be ready before AddRow, which makes names and positions from them.
  scene.Optional(kList).Delete();
  kind_ = kind;
  rows_.clear();
  Object& list = Make(kList, engine::Kind::kGroup, scene["obj_dialog_cheater_full"]);
  for (const Row& row : rows) AddRow(row, list);

  // Forty rows hide 24, or 768 pixels, so the factor is 768 / 474, about 1.62. Up to 16 rows give
  // a factor of 0 and no bar.
  const double hidden = (static_cast<double>(rows.size()) - kRowsShown) * kRowHeight;
  scroll_factor_ = std::max(hidden, 0.0) / kThumbTravel;
  Object& bar = scene["obj_dialog_cheater_scroll_full"];
  bar.input = hidden > 0;
  bar.alp = hidden > 0 ? 1 : 0;
  ScrollTo(0);
}

void RowList::AddRow(const Row& row, Object& list) {
  // Entry numbers must differ within one list, as they tell the objects' names apart.
  const std::string name = "_dialog_cheater_" + kind_ + "_" + std::to_string(row.entry);
  Object& group = Make("obj" + name, engine::Kind::kGroup, list);
  group.pos_y = static_cast<double>(rows_.size()) * kRowHeight;
  rows_.push_back({row.text, group.name()});

  Object& back = Make("spr" + name, engine::Kind::kSprite, group);
  back.res = back_;
  back.drawoff_x = 60;  // room for long names
  // rows_ already counts this row, so the second, the fourth and so on are grey unless the row
  // brings its own colour.
  Paint(back, row.back.value_or(rows_.size() % 2 == 0 ? kGrey : Colour{}));
  back.on_press = [this, action = row.action](const engine::Pointer&) {
    // An entry may come without an action; pressing it still runs the owner's callback.
    if (action) action();
    chosen_();
  };

  Object& caption = Make("txt" + name, engine::Kind::kText, group);
  caption.pos_x = -110;
  caption.pos_z = 1;
  caption.input = false;
  caption.font = font_;
  caption.fontsize = 17;
  caption.align = 0;
  caption.disprawtext = true;
  caption.text = row.text;
  PaintLetters(caption, row.letters);
}

void RowList::Show(bool shown) { SetShown(scene["obj_dialog_cheater_list_full"], shown); }

void RowList::Close() {
  Show(false);
  scroll_factor_ = 0;
  ScrollTo(0);
}

void RowList::Drag() {
  ScrollTo(std::clamp(game_.engine.input.cursor().y - kThumbTop, 0.0, kThumbTravel));
}

void RowList::ScrollTo(double thumb_y) {
  Object& thumb = scene[kListThumb];
  thumb.pos_x = 0;  // a drag takes it sideways too
  thumb.pos_y = thumb_y;
  // With forty rows and the thumb at 474 the list stands at -233 - 768 = -1001, which brings the
  // last 16 into view. The lookup is optional because Close can come before the first Build.
  scene.Optional(kList).pos_y = kListTop - thumb_y * scroll_factor_;
}

}  // namespace game::cheater::phone
