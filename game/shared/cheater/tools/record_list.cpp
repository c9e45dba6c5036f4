/*
 * Shows a paged list whose records come from a derived class. `Show` stores the shift, slides the
 * hub, detaches the old columns and calls `Fill`, which makes the visible records through
 * `CreateRecord`; that attaches the columns again. The result of `Fill` decides whether the right
 * arrow appears, and an arrow press leads back to `Show`. Object names are built from the list's
 * type and the record number, so two lists in one scene stay apart. Hovering over a record also
 * opens and closes the preview.
 */
#include "game/shared/cheater/tools/record_list.h"

#include <algorithm>

#include "game/shared/cheater/cheater.h"
#include "game/shared/cheater/tools/travel.h"

namespace game::cheater {
namespace {

constexpr double kRecordHeight = 20, kRecordHalfWidth = Cheater::RECORD_WIDTH / 2.0;
constexpr int kMostColumns = 1000;  // a shift may be typed
constexpr const char* kPreview = "cheater_zrm_preview";
constexpr engine::Size kPreviewSize{320, 240};

// Relative to a record's back, whose edges are at -1 and 1.
constexpr struct {
  const char* side;
  // `at` is the centre and `scale` the half extent: the upper bar runs from -1 to -0.7, the left
  // one from -1 to -0.96. The side bars reach 0.9 up and down, so they overlap the other two and
  // close the corners.
  Point at, scale;
} kFrameBars[] = {{"u", {0, -0.85}, {1, 0.15}},
                  {"d", {0, 0.85}, {1, 0.15}},
                  {"l", {-0.98, 0}, {0.02, 0.9}},
                  {"r", {0.98, 0}, {0.02, 0.9}}};

}  // namespace

RecordList::RecordList(Game& game, Cheater& console, std::string type, int& shift)
    : ConsoleTool(game, console), type_(std::move(type)), shift_(shift) {
  for (const std::string side : {"left", "right"}) {
    OnPress(scene["obj_cheater_" + type_ + "_arrow_" + side], [this, side] { MoveList(side); });
  }
}

// --- the window

void RecordList::Show(std::optional<int> shift) {
  // No shift means 0, and -1 from the left arrow or from typing becomes 0 as well. The result goes
  // through the reference, so its owner sees the new shift.
  shift_ = std::clamp(shift.value_or(0), 0, kMostColumns);
  // With a shift of 2 the hub moves two widths to the left, which brings column 3, two widths from
  // the hub, to the start of the window.
  Hub().pos_x = -Cheater::RECORD_WIDTH * shift_;
  // This has to come before `Fill`, which attaches the columns it needs; afterwards it would empty
  // the window.
  DetachColumns();
  SetArrow("left", shift_ != 0);
  SetArrow("right", Fill(shift_));
}

void RecordList::MoveList(const std::string& side) { Show(shift_ + (side == "right" ? 1 : -1)); }

void RecordList::SetArrow(const std::string& side, bool shown) {
  Object& arrow = scene["obj_cheater_" + type_ + "_arrow_" + side];
  // A hidden arrow must not take presses either, so both properties change together.
  arrow.visible = arrow.input = shown;
}

Object& RecordList::CreateColumn(int counter) {
  Object& column = Provide("cheater_" + type_ + "_column_" + std::to_string(counter),
                           engine::Kind::kGroup, Hub());
  column.pos_x = Cheater::RECORD_WIDTH * (counter - 1);
  return column;
}

/// Each record that is made attaches its column again.
void RecordList::DetachColumns() {
  for (Object* column : Hub().Children()) column->Detach();
}

// --- records

std::string RecordList::RecordName(int number) const {
  return "cheater_" + type_ + "_" + std::to_string(number);
}

Object& RecordList::RecordBack(int number) const {
  return scene.Optional("spr_" + RecordName(number));
}

void RecordList::DetachRecord(int number) {
  // Back and text are separate children of the column, so each is detached by itself. The bar and
  // the frame hang from the back and go with it.
  for (const char* kind : {"spr_", "txt_"}) scene.Optional(kind + RecordName(number)).Detach();
}

void RecordList::CreateRecord(const Record& record) {
  // Numbers count from 1, rows from 0. If a column held 30 lines, record 31 would have index 30
  // and open column 2 at row 0.
  const int index = record.obj_num - 1;
  const std::string name = RecordName(record.obj_num);
  Object& column = CreateColumn(index / Cheater::LINE_MAX_COUNT + 1);

  Object& back = Plate("spr_" + name, column, record.colour);
  back.pos_y = index % Cheater::LINE_MAX_COUNT * kRecordHeight;
  back.scale_x = kRecordHalfWidth;
  // The plate's edges are at -1 and 1, so its scale is half the size wanted.
  back.scale_y = kRecordHeight / 2;
  back.input = true;
  OnPress(back, record.press);
  // The callback and the place are captured by value, because the record may be a temporary of the
  // caller. `hover` has to be set, since calling an empty `std::function` throws.
  OnHover(back, [this, hover = record.hover, place = record.place](bool over) {
    hover(over);
    over ? ButMouseEnterZRM(place) : ButMouseLeaveZRM();
  });
  Decorate(back, name, record);

  Object& text = Label("txt_" + name, column, 12);
  text.font = kListFont;
  text.pos_x = -kRecordHalfWidth;
  text.pos_y = back.pos_y;
  text.drawoff_x = 2;
  text.text = record.letters + record.text;
  PaintLetters(text, record.text_colour);
  // The next column would cover the end of a long name.
  text.scale_x = std::min(1.0, (Cheater::RECORD_WIDTH - 5) / std::max(text.DrawnSize().w, 1.0));
}

void RecordList::Decorate(Object& back, const std::string& name, const Record& record) {
  const double letters = static_cast<double>(record.letters.size());
  Object& bar = Plate("spr_" + name + "_dm", back, {0.65, 0.65, 1});
  bar.alp = letters > 0;
  // Centre and half width grow almost alike, so the left edge stays near -0.98 while the bar grows
  // to the right. Four letters give a centre of -0.78 and a half width of 0.19, thus about -0.97
  // to -0.59.
  bar.pos_x = -0.98 + 0.05 * letters;
  bar.scale_x = letters / 21;

  Object& frame = Provide("obj_" + name + "_complex", engine::Kind::kGroup, back);
  frame.alp = record.framed;
  for (const auto& [side, at, scale] : kFrameBars) {
    Object& edge = Plate("spr_" + name + "_complex_" + side, frame, {0.25, 0.25, 0.25});
    edge.pos_x = at.x;
    edge.pos_y = at.y;
    edge.scale_x = scale.x;
    edge.scale_y = scale.y;
  }
}

// --- the preview

void RecordList::ButMouseEnterZRM(const std::string& place) {
  if (place.empty()) return;
  Object& preview = Provide(kPreview, engine::Kind::kSprite, scene["cheater"]);
  // The picture must not take the pointer away from the record that opened it.
  preview.input = false;
  preview.res = PictureOfPlace(game_, place);
  // The preview goes to the half of the screen away from the pointer: centred on 162 or 862 and
  // 320 wide, it covers 2 to 322 or 702 to 1022.
  preview.pos_x = game_.engine.input.cursor().x > 512 ? 512 - 350 : 512 + 350;
  preview.pos_y = 384;
  preview.pos_z = 9999;
  // The back of a zone is large enough to cover the list.
  const engine::Picture* picture = game_.engine.assets.FindPicture(preview.res);
  const engine::Size size = picture ? picture->size : kPreviewSize;
  preview.width = kPreviewSize.w;
  // Keeps the proportions: a picture of 1024 by 768 becomes 320 by 240.
  preview.height = size.h * kPreviewSize.w / size.w;

  Object& caption = Plate(std::string("spr_") + kPreview + "_caption", preview, {0, 0, 0});
  caption.width = preview.width;
  caption.height = 28;
  // Puts the caption directly below the picture: for a height of 240 its centre is at 134 and its
  // upper edge at 120, where the picture ends.
  caption.pos_y = (preview.height + caption.height) / 2;
  Object& name = Label(std::string("txt_") + kPreview, preview, 20);
  name.align = 1;
  name.display_outline = true;
  name.pos_y = caption.pos_y;
  name.text = place;
}

void RecordList::ButMouseLeaveZRM() { scene.Optional(kPreview).Detach(); }

}  // namespace game::cheater
