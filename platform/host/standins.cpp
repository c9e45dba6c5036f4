// Calm drawings for what has no picture yet, in the style of the real ones. They are written as SVG
// in the object's own units and kept like pictures.
#include <algorithm>
#include <charconv>
#include <cmath>
#include <initializer_list>

#include "platform/host/drawing.h"
#include "platform/host/painter.h"

namespace engine {
namespace {

// The number of a look is part of the key under which Drawn keeps a drawing. kNothing is also what
// Find returns for a name it doesn't know.
enum class Look {
  kNothing,
  kRoom,     // fills the field
  kCloseUp,  // a framed place above the room
  kThing,
  kCharacter,
  kGate,    // leads to another room
  kCloser,  // a spot to look at more closely
  kSpot,    // a spot to click or to use something on
  kDoor,
  kNote,
  kButton,
  kPanel,
  kShadow,
  kLight,
};

// Compared with an object's `sort`, which LookOf prefers to anything in the name.
constexpr std::pair<std::string_view, Look> kSorts[] = {
    {"room", Look::kRoom},    {"scene", Look::kRoom}, {"minigame", Look::kRoom},
    {"zone", Look::kCloseUp}, {"gate", Look::kGate},  {"character", Look::kCharacter},
    {"item", Look::kThing},   {"note", Look::kNote},  {"button", Look::kButton},
    {"panel", Look::kPanel},
};
// Compared with the whole part of the name before its first underscore, so "notebook_x" is not a
// note.
constexpr std::pair<std::string_view, Look> kPrefixes[] = {
    {"grm", Look::kGate}, {"gzz", Look::kCloser}, {"gho", Look::kCloser}, {"gmg", Look::kCloser},
    {"gfx", Look::kSpot}, {"note", Look::kNote},  {"btn", Look::kButton}, {"but", Look::kButton},
};
/// The end of a name often says what a thing is.
constexpr std::pair<std::string_view, Look> kEndings[] = {
    {"door", Look::kDoor},     {"note", Look::kNote},     {"letter", Look::kNote},
    {"button", Look::kButton}, {"back", Look::kPanel},    {"frame", Look::kPanel},
    {"_sh", Look::kShadow},    {"shadow", Look::kShadow}, {"light", Look::kLight},
    {"focus", Look::kLight},   {"glow", Look::kLight},
};

template <size_t N>
Look Find(const std::pair<std::string_view, Look> (&table)[N], std::string_view name) {
  // Only an exact match counts; the endings are compared elsewhere, with ends_with.
  for (const auto& [text, look] : table) {
    if (text == name) return look;
  }
  return Look::kNothing;
}

/// "spr_classdoor_numberbox": "numberbox"; "inv_old_key": "old key".
std::string ShortName(std::string_view name) {
  const size_t prefix = name.find('_');
  if (prefix == name.npos) return std::string(name);
  const std::string_view kind = name.substr(0, prefix);
  name.remove_prefix(prefix + 1);
  const size_t place = name.find('_');
  // After these prefixes the name begins at once; after others the next part is taken for a place
  // and dropped, provided that something follows it. So "spr_lamp" stays "lamp".
  const bool placed = kind != "inv" && kind != "rm" && kind != "zz" && kind != "ho" && kind != "mg";
  if (placed && place != name.npos) name.remove_prefix(place + 1);
  // A second prefix can follow the place: "gzz_hall_zz_desk" becomes "desk".
  for (std::string_view again : {"anm_", "spr_", "zz_"}) {
    if (name.starts_with(again)) name.remove_prefix(again.size());
  }
  std::string text(name);
  std::replace(text.begin(), text.end(), '_', ' ');
  return text;
}

Look LookBySort(const Object& object) {
  // An object without a `sort`, or with one that isn't text, gives kNothing.
  const Value sort = object.Get("sort");
  return sort.is_string() ? Find(kSorts, sort.get_ref<const std::string&>()) : Look::kNothing;
}

Look LookOf(const Object& object) {
  const std::string_view name = object.name();
  const Look by_sort = LookBySort(object);
  const Look by_prefix = Find(kPrefixes, name.substr(0, name.find('_')));
  // A gate by sort may still be something closer by name: with the prefix "gzz" it becomes a
  // kCloser.
  if (by_sort == Look::kGate && by_prefix != Look::kNothing) return by_prefix;
  if (by_sort != Look::kNothing) return by_sort;
  // A group gets no look from its ending and no kThing either, so without a sort or known prefix
  // it stays kNothing and isn't drawn itself.
  if (by_prefix != Look::kNothing || object.kind() == Kind::kGroup) return by_prefix;
  // The first ending that fits wins, so the order of the table counts.
  for (const auto& [ending, look] : kEndings) {
    if (name.ends_with(ending)) return look;
  }
  return Look::kThing;
}

/// What the picture of its place shows, where that has one.
bool IsInPicture(Look look) {
  return look == Look::kGate || look == Look::kCloser || look == Look::kSpot;
}

// --- the drawings

struct Tones {
  const char *light, *dark;
};
constexpr Tones kThings[] = {{"#e8b858", "#a06a2c"}, {"#a5725f", "#5a3428"}, {"#b5384c", "#6b1f3a"},
                             {"#5aa0ac", "#24406a"}, {"#7fae94", "#3f6f62"}, {"#8d84b5", "#4b4470"},
                             {"#c9b08a", "#84603a"}};
constexpr Tones kWalls[] = {{"#2b3158", "#1a1f3c"}, {"#3b3556", "#221d38"}, {"#2b4560", "#17263f"},
                            {"#4a3044", "#2a1a2e"}, {"#33504f", "#1b2f35"}, {"#4d3a36", "#2b1f24"}};

template <size_t N>
const Tones& Choose(const Tones (&tones)[N], std::string_view name) {
  // The same name gets the same tones each time. Adding or removing a pair of tones changes the
  // choice for many names.
  return tones[SeedOf(name) % N];
}

/// Each @ becomes the next number, each $ the next text.
std::string Fill(std::string_view pattern, std::initializer_list<double> numbers,
                 std::initializer_list<const char*> texts = {}) {
  std::string filled;
  auto number = numbers.begin();
  auto text = texts.begin();
  // The lists must hold at least as many entries as the pattern has marks, in the order of the
  // marks; nothing here checks it.
  for (char c : pattern) {
    if (c == '@') {
      char digits[32];
      // to_chars writes a point whatever the locale, as SVG needs, and the cast to float gives
      // short numbers: 0.1 + 0.2 is written as 0.3.
      filled.append(digits, std::to_chars(digits, digits + 32, float(*number++)).ptr);
    } else if (c == '$') {
      filled += *text++;
    } else {
      filled += c;
    }
  }
  return filled;
}

/// From the upper left to the lower right, or straight down.
std::string Gradient(const char* id, const char* from, const char* to, bool down = false) {
  // The id is what the shapes refer to as url(#id), so it must differ from the others in the same
  // drawing.
  return Fill(
      "<linearGradient id='$' x1='0%' y1='0%' x2='$' y2='100%'><stop offset='0' "
      "stop-color='$'/><stop offset='1' stop-color='$'/></linearGradient>",
      {}, {id, down ? "0%" : "50%", from, to});
}

/// One soft oval of light in a drawing.
std::string Glow(const char* colour, double strength, Point centre, double half_w, double half_h) {
  // The id is fixed, so a drawing can hold just one of these. A circle of radius 10 is stretched
  // to the oval: a half width of 50 is a scale of 5.
  return Fill(
      "<radialGradient id='glow'><stop offset='0' stop-color='$' stop-opacity='@'/><stop "
      "offset='1' stop-color='$' stop-opacity='0'/></radialGradient><circle r='10' "
      "transform='translate(@ @) scale(@ @)' fill='url(#glow)'/>",
      {strength, centre.x, centre.y, half_w / 10, half_h / 10}, {colour, colour});
}

// The spaces at both ends let it stand straight after an attribute or before the closing of a tag.
constexpr const char* kLine = " stroke='#1b1528' stroke-width='3' stroke-linejoin='round' ";

/// A wall, a floor and a lamp somewhere, so that places differ but stay quiet.
std::string Room(std::string_view name, double w, double h) {
  const Tones& wall = Choose(kWalls, name);
  // The lamp stands at one of five places, from 0.2 to 0.8 of the width in steps of 0.15. Dividing
  // the seed by 7 first keeps the place from simply following the choice of the wall.
  const double floor = h * 0.7, lamp = w * (0.2 + 0.6 * (SeedOf(name) / 7 % 5) / 4);
  std::string svg = Gradient("wall", wall.dark, wall.light, true) +
                    Gradient("floor", wall.light, "#1a1428", true);
  svg += Fill("<rect width='@' height='@' fill='url(#wall)'/>", {w, h});
  // Eight pale panels, each w / 12 wide with gaps of w / 24 between them.
  for (double x = w / 24; x < w; x += w / 8) {
    svg += Fill("<rect x='@' y='@' width='@' height='@' rx='4' fill='#fff' fill-opacity='.025'/>",
                {x, h * 0.49, w / 12, h * 0.16});
  }
  svg += Fill("<rect y='@' width='@' height='@' fill='url(#floor)'/>", {floor, w, h - floor});
  // Nine floor lines that spread towards the viewer: for x = 1 the line starts at 0.85 of the
  // width by the wall and leaves the drawing towards 1.25 at the bottom.
  for (double x = -0.5; x <= 1.5; x += 0.25) {
    svg += Fill("<path d='M@ @L@ @' stroke='#fff' stroke-opacity='.05' stroke-width='1.5'/>",
                {w * (0.5 + (x - 0.5) * 0.7), floor, w * (0.5 + (x - 0.5) * 1.5), h});
  }
  // A board where the wall meets the floor, and a thin rail just above the panels.
  svg += Fill(
      "<rect y='@' width='@' height='5' fill='#84503a'/>"
      "<rect y='@' width='@' height='2' fill='#a5725f' fill-opacity='.7'/>",
      {floor - 5, w, h * 0.46, w});
  // The light comes before the flame and its bowl, so that these stay crisp on top of it.
  svg += Glow("#ffd27a", 0.3, {lamp, h * 0.3}, h * 0.45, h * 0.45);
  svg += Fill(
      "<path d='M@ @q-7 -10 0 -22q7 12 0 22z' fill='#ffe9a8'/>"
      "<path d='M@ @h16l-3 14h-10z' fill='#c98f3a'/>",
      {lamp, h * 0.3, lamp - 8, h * 0.3 + 1});
  return svg;
}

std::string CloseUp(std::string_view name, double w, double h) {
  const Tones& wall = Choose(kWalls, name);
  // `in` is the distance from the edge on all four sides, and `paint` is put in as raw attributes.
  const auto frame = [&](double in, double round, const char* paint) {
    return Fill("<rect x='@' y='@' width='@' height='@' rx='@' $/>",
                {in, in, w - 2 * in, h - 2 * in, round}, {paint});
  };
  // The two outlines come last, so that neither the dark band at the bottom nor the light covers
  // them.
  return Gradient("wall", wall.light, wall.dark, true) + frame(3, 14, "fill='url(#wall)'") +
         Fill("<rect x='4' y='@' width='@' height='@' fill='#140f20' fill-opacity='.35'/>",
              {h * 0.68, w - 8, h * 0.32 - 8}) +
         Glow("#ffd27a", 0.25, {w / 2, h * 0.42}, w * 0.45, h * 0.45) +
         frame(3, 14, "fill='none' stroke='#1b1528' stroke-width='6'") +
         frame(5, 12, "fill='none' stroke='#c98f3a' stroke-width='2.5'");
}

/// One of four soft shapes: a box, a ball, a jar, a pouch.
std::string Thing(std::string_view name, double w, double h) {
  const Tones& tones = Choose(kThings, name);
  // Three units are left free all round, or the outline, which is 3 wide, would be cut off at the
  // edge of the drawing.
  const double l = 3, t = 3, r = w - 3, b = h - 3, round = std::min(w, h) * 0.16;
  std::string svg = Gradient("body", tones.light, tones.dark);
  // Another part of the seed than the one that picks the tones, so the same shape occurs in
  // several colours.
  switch (SeedOf(name) / 11 % 4) {
    case 0:
      svg += Fill("<rect x='@' y='@' width='@' height='@' rx='@' fill='url(#body)'$/>",
                  {l, t, r - l, b - t, round}, {kLine});
      // The line of a lid and a round clasp on it, which is never smaller than 2.5.
      svg += Fill(
          "<path d='M@ @H@' stroke='#1b1528' stroke-width='2.5' stroke-opacity='.7'/>"
          "<circle cx='@' cy='@' r='@' fill='#ffd27a'$/>",
          {l, h * 0.36, r, w / 2, h * 0.36, std::max(2.5, round * 0.4)}, {kLine});
      break;
    case 1:
      svg += Fill("<ellipse cx='@' cy='@' rx='@' ry='@' fill='url(#body)'$/>",
                  {w / 2, h / 2, w / 2 - 3, h / 2 - 3}, {kLine});
      break;
    case 2:
      svg += Fill("<path d='M@ @H@V@Q@ @ @ @V@Q@ @ @ @H@Q@ @ @ @V@Q@ @ @ @z' fill='url(#body)'$/>",
                  {w * 0.34, t, w * 0.66,  h * 0.22, r,         h * 0.28, r, h * 0.48, b - round,
                   r,        b, r - round, b,        l + round, l,        b, l,        b - round,
                   h * 0.48, l, h * 0.28,  w * 0.34, h * 0.22},
                  {kLine});
      svg += Fill("<rect x='@' y='@' width='@' height='@' rx='2' fill='#84503a'$/>",
                  {w * 0.3, t, w * 0.4, h * 0.1}, {kLine});
      break;
    default:
      // Some control points lie outside the drawing, at 1.08 and -0.08 of the width, but the curve
      // itself gets no further than about 0.91 and 0.09.
      svg += Fill(
          "<path d='M@ @Q@ @ @ @Q@ @ @ @H@Q@ @ @ @Q@ @ @ @z' fill='url(#body)'$/>",
          {w * 0.36, h * 0.24, w * 0.5, t, w * 0.64, h * 0.24, w * 1.08, h * 0.62, w * 0.8, b,
           w * 0.2, w * -0.08, h * 0.62, w * 0.36, h * 0.24, w * 0.4, h * 0.22, w * 0.36, h * 0.24},
          {kLine});
      svg += Fill(
          "<path d='M@ @Q@ @ @ @' fill='none' stroke='#ffd27a' stroke-width='3' "
          "stroke-linecap='round'/>",
          {w * 0.34, h * 0.27, w * 0.5, h * 0.33, w * 0.66, h * 0.27});
  }
  // All four shapes share this streak of light on the left. Its width follows the size, from 2 to
  // 7.
  return svg + Fill(
                   "<path d='M@ @Q@ @ @ @' fill='none' stroke='#fff1c0' stroke-opacity='.6' "
                   "stroke-width='@' stroke-linecap='round'/>",
                   {w * 0.2, h * 0.55, w * 0.19, h * 0.42, w * 0.27, h * 0.36,
                    std::clamp(std::min(w, h) * 0.06, 2.0, 7.0)});
}

/// Head and cloak, a few lines for the face.
std::string Character(std::string_view name, double w, double h) {
  const Tones& cloth = Choose(kThings, name);
  // The smaller of the two limits keeps the head in proportion. In a drawing of 100 by 300 its
  // radius is 20, its centre lies at 30 and the neck at 47, so 10 units stay free above it.
  const double head = std::min(w * 0.2, h * 0.11), x = w / 2, y = head * 1.35 + 3;
  const double neck = y + head * 0.85, foot = h - 3;
  // Painted from back to front: cloak, its fold, head, hair, then the eyes and mouth. The head
  // hides the upper edge of the cloak.
  return Gradient("cloth", cloth.light, cloth.dark) + Gradient("skin", "#f3cfa4", "#c98f6a") +
         Fill(
             "<path d='M@ @Q@ @ @ @Q@ @ @ @L@ @Q@ @ @ @L@ @Q@ @ @ @Q@ @ @ @z' "
             "fill='url(#cloth)'$/>",
             {x,        neck,     x + w * 0.2, neck,        x + w * 0.3, neck + head,
              w * 0.86, h * 0.5,  w * 0.92,    foot - 4,    w * 0.92,    foot - 4,
              x,        foot + 4, w * 0.08,    foot - 4,    w * 0.08,    foot - 4,
              w * 0.14, h * 0.5,  x - w * 0.3, neck + head, x - w * 0.2, neck,
              x,        neck},
             {kLine}) +
         Fill(
             "<path d='M@ @Q@ @ @ @' fill='none' stroke='#1b1528' stroke-opacity='.45' "
             "stroke-width='2.5'/>",
             {x, neck + head, x + 4, h * 0.6, x - 2, foot}) +
         Fill("<circle cx='@' cy='@' r='@' fill='url(#skin)'$/>", {x, y, head}, {kLine}) +
         Fill("<path d='M@ @A@ @ 0 0 1 @ @Q@ @ @ @z' fill='$'$/>",
              {x - head, y, head, head, x + head, y, x, y - head * 0.75, x - head, y},
              {"#4a2a22", kLine}) +
         Fill(
             "<circle cx='@' cy='@' r='@' fill='#1b1528'/><circle cx='@' cy='@' r='@' "
             "fill='#1b1528'/><path d='M@ @q@ @ @ 0' fill='none' stroke='#1b1528' "
             "stroke-width='2' stroke-linecap='round'/>",
             {x - head * 0.36, y + head * 0.15, head * 0.1, x + head * 0.36, y + head * 0.15,
              head * 0.1, x - head * 0.25, y + head * 0.5, head * 0.25, head * 0.2, head * 0.5});
}

/// An arch with light behind it.
std::string Gate(double w, double h) {
  // Both are limited, so that a wide gate doesn't get a heavy frame nor a low one an arch taller
  // than itself.
  const double side = std::min(w * 0.12, 14.0), top = std::min(h * 0.45, w / 2);
  const auto arch = [&](double in, const char* paint) {
    return Fill(
        "<path d='M@ @V@A@ @ 0 0 1 @ @V@z' $/>",
        {in, h - 3, top + in * 0.4, w / 2 - in, top - in * 0.6, w - in, top + in * 0.4, h - 3},
        {paint});
  };
  return Gradient("frame", "#a5725f", "#4a2a22") + Gradient("night", "#3b3556", "#1f2440") +
         arch(3, "fill='url(#frame)' stroke='#1b1528' stroke-width='3'") +
         arch(3 + side, "fill='url(#night)' stroke='#1b1528' stroke-width='2'") +
         Glow("#ffc56a", 0.95, {w / 2, h * 0.6}, w / 2 - side - 4, h * 0.36) +
         Fill("<path d='M@ @H@L@ @H@z' fill='#ffd27a' fill-opacity='.5'/>",
              {w * 0.4, h * 0.6, w * 0.6, w - side - 4, h - 4, side + 4});
}

/// A ring as of a lens, and the light in it.
std::string Closer(std::string_view kind, double w, double h) {
  // The ring stays between 12 and 34 in radius, while the light behind it fills the whole area.
  const double x = w / 2, y = h / 2, r = std::clamp(std::min(w, h) * 0.3, 12.0, 34.0);
  std::string svg = Glow("#ffd27a", 0.5, {x, y}, w / 2, h / 2);
  svg += Fill(
      "<circle cx='@' cy='@' r='@' fill='#1f2440' fill-opacity='.55' stroke='#1b1528' "
      "stroke-width='7'/><circle cx='@' cy='@' r='@' fill='none' stroke='#e8b858' "
      "stroke-width='3'/>",
      {x, y, r, x, y, r});
  if (kind == "gho") {  // many small things
    // The angles are in radians, about 120 degrees apart, so the three dots form a triangle within
    // the ring.
    for (double at : {0.0, 2.1, 4.2}) {
      svg += Fill("<circle cx='@' cy='@' r='@' fill='#fff1c0'/>",
                  {x + std::cos(at) * r * 0.42, y + std::sin(at) * r * 0.42, r * 0.17});
    }
  } else if (kind == "gmg") {  // a piece that fits
    // The widths of 0.5 and 0.4 add up to the 0.9 of the way back, which closes the outline of the
    // piece.
    svg += Fill("<path d='M@ @h@v@h@v@h@z' fill='#fff1c0'/>",
                {x - r * 0.45, y - r * 0.45, r * 0.5, r * 0.4, r * 0.4, r * 0.5, r * -0.9});
  } else {
    // Other prefixes get a plus sign.
    svg +=
        Fill("<path d='M@ @h@M@ @v@' stroke='#fff1c0' stroke-width='3.5' stroke-linecap='round'/>",
             {x - r * 0.42, y, r * 0.84, x, y - r * 0.42, r * 0.84});
  }
  return svg;
}

std::string Spot(double w, double h) {
  // Faint on purpose in its numbers: the light has a strength of 0.16, and the star keeps its 20
  // units whatever the area.
  return Glow("#fff1c0", 0.16, {w / 2, h / 2}, w / 2, h / 2) +
         Fill(
             "<path d='M@ @q1 9 10 10q-9 1 -10 10q-1 -9 -10 -10q9 -1 10 -10z' fill='#fff1c0' "
             "fill-opacity='.4'/>",
             {w / 2, h / 2 - 10});
}

std::string Door(double w, double h) {
  std::string svg = Gradient("wood", "#84503a", "#4a2a22");
  svg += Fill("<rect x='3' y='3' width='@' height='@' rx='5' fill='url(#wood)'$/>", {w - 6, h - 6},
              {kLine});
  // Two rows of two panels. The columns cover 0.16 to 0.45 and 0.55 to 0.84 of the width, which
  // leaves the right edge to the knob.
  for (double y : {0.1, 0.54}) {
    for (double x : {0.16, 0.55}) {
      svg += Fill(
          "<rect x='@' y='@' width='@' height='@' rx='3' fill='#3a2019' stroke='#a5725f' "
          "stroke-width='1.5' stroke-opacity='.6'/>",
          {w * x, h * y, w * 0.29, h * 0.36});
    }
  }
  return svg + Fill("<circle cx='@' cy='@' r='@' fill='#e8b858'$/>",
                    {w * 0.9, h * 0.5, std::clamp(w * 0.045, 3.0, 7.0)}, {kLine});
}

std::string Note(double w, double h) {
  const double fold = std::min(w, h) * 0.22;
  std::string svg = Gradient("paper", "#fff1c0", "#dcbf86");
  // The sheet lacks its upper right corner, and the second path lays the folded piece there.
  svg += Fill(
      "<path d='M3 3H@L@ @V@H3z' fill='url(#paper)'$/>"
      "<path d='M@ 3V@H@z' fill='#c9a66a'$/>",
      {w - fold, w - 3, fold, h - 3, w - fold, fold, w - 3}, {kLine, kLine});
  // Four lines of writing, at 0.32, 0.44, 0.56 and 0.68 of the height.
  for (double y = 0.32; y < 0.7; y += 0.12) {
    svg += Fill("<path d='M@ @H@' stroke='#84603a' stroke-opacity='.55' stroke-width='2'/>",
                {w * 0.16, h * y, w * 0.82});
  }
  return svg;
}

std::string Panel(double w, double h, double round) {
  // The inner border lies 3 units further in and its radius is 3 smaller, so the two curves run
  // parallel. The max stops the radius from becoming negative on small buttons.
  return Gradient("panel", "#3b3556", "#1f1b38", true) +
         Fill(
             "<rect x='2' y='2' width='@' height='@' rx='@' fill='url(#panel)' stroke='#1b1528' "
             "stroke-width='4'/><rect x='5' y='5' width='@' height='@' rx='@' fill='none' "
             "stroke='#c98f3a' stroke-width='2.5'/>",
             {w - 4, h - 4, round, w - 10, h - 10, std::max(0.0, round - 3)});
}

std::string Draw(Look look, std::string_view name, double w, double h) {
  switch (look) {
    case Look::kRoom:
      return Room(name, w, h);
    case Look::kCloseUp:
      return CloseUp(name, w, h);
    case Look::kThing:
      return Thing(name, w, h);
    case Look::kCharacter:
      return Character(name, w, h);
    case Look::kGate:
      return Gate(w, h);
    case Look::kCloser:
      return Closer(name.substr(0, 3), w, h);
    case Look::kSpot:
      return Spot(w, h);
    case Look::kDoor:
      return Door(w, h);
    case Look::kNote:
      return Note(w, h);
    case Look::kButton:
      return Panel(w, h, std::min(w, h) * 0.35);
    case Look::kPanel:
      return Panel(w, h, 12);
    case Look::kShadow:
      return Glow("#0c0a16", 0.55, {w / 2, h / 2}, w / 2, h / 2);
    case Look::kLight:
      return Glow("#ffd27a", 0.6, {w / 2, h / 2}, w / 2, h / 2);
    case Look::kNothing:
      break;
  }
  return "";
}

/// What decides about the drawing beside its look and size: drawings of one kind are shared.
std::string_view Variant(Look look, std::string_view name) {
  // Whatever Draw uses of the name for a look must be returned here. If a look began to depend on
  // its name and weren't listed, objects with different names would get one another's drawing. As
  // it is, two doors of equal size and scale share one.
  switch (look) {
    case Look::kRoom:
    case Look::kCloseUp:
    case Look::kThing:
    case Look::kCharacter:
      return name;
    case Look::kCloser:
      return name.substr(0, 3);
    default:
      return "";
  }
}

Image Drawn(Tools& tools, Look look, std::string_view name, const Size& size, double scale) {
  // Whole units let sizes that differ by a fraction share a drawing: 99.6 and 100.3 both give 100.
  // At least 8 remain, so that the margins taken off in the drawings leave something over.
  const double w = std::max(8.0, std::round(size.w)), h = std::max(8.0, std::round(size.h));
  const std::string_view variant = Variant(look, name);
  const std::string key =
      Fill("stand-in @ @x@ @", {double(int(look)), w, h, scale}).append(variant);
  // Draw is given the variant instead of the full name, so the drawing can't depend on anything
  // that the key lacks.
  const auto svg = [&] {
    return Fill("<svg xmlns='http://www.w3.org/2000/svg' width='@' height='@' viewBox='0 0 @ @'>",
                {w, h, w, h}) +
           Draw(look, variant, w, h) + "</svg>";
  };
  return tools.textures.Drawing(key, int(std::lround(w * scale)), int(std::lround(h * scale)), svg);
}

void DrawLook(Tools& tools, Look look, std::string_view name, const Rect& area, const Pose& pose) {
  // The object's own scale is rounded to a power of two: 1.3 counts as 1 and 1.5 as 2. An object
  // that grows slowly therefore needs a new drawing only now and then, not at each small step.
  const double pixels =
      std::exp2(std::round(std::log2(PixelsPerUnit(tools, pose.place) / tools.canvas.scale())));
  // Places are soft enough to be drawn a little coarser.
  const double finest = look == Look::kRoom || look == Look::kCloseUp ? 1 : 4;
  // At a canvas scale of 1.5 and an own scale of 1.3, a thing is drawn at 1.5 and a room at 1. A
  // place squeezed to nothing has an own scale of 0 and is raised to 0.25.
  const double scale = std::min(std::clamp(pixels, 0.25, 2.0) * tools.canvas.scale(), finest);
  const Image image = Drawn(tools, look, name, {area.w, area.h}, scale);
  if (image.texture) tools.canvas.Draw(pose.place, area, image.texture, pose.tint, pose.blend);
}

bool HasText(const Object& object) {
  // Text counts at any depth below the object, but the object itself isn't tested.
  for (const Object* child : object.DrawOrder()) {
    if (child->kind() == Kind::kText || HasText(*child)) return true;
  }
  return false;
}

}  // namespace

unsigned SeedOf(std::string_view name) {
  // The FNV-1a hash, which is the same in each run, so looks and particles don't change between
  // starts. The last step mixes high bits into the low ones, on which the small remainders taken
  // by the callers depend.
  unsigned seed = 2166136261u;
  for (char c : name) seed = (seed ^ static_cast<unsigned char>(c)) * 16777619u;
  return seed ^ seed >> 15;
}

bool IsPlace(const Object& object) {
  if (object.kind() != Kind::kGroup) return false;
  // Only the `sort` counts here, not the name.
  const Look look = LookBySort(object);
  return look == Look::kRoom || look == Look::kCloseUp;
}

bool NeedsStandIn(const Object& object) {
  const Assets& assets = object.scene().assets;
  if (assets.FindPicture(object.res)) return false;
  // For a video the answer is final: its shots decide, whatever the look of the object.
  if (const Video* video = assets.FindVideo(object.res)) return video->shots.empty();
  if (const Animation* animation = assets.FindAnimation(object.res)) {
    const auto blank = [](const auto& function) { return function.second.pictures.empty(); };
    // One function without pictures is enough to go on to the tests below, even if another one is
    // playing now.
    if (std::ranges::none_of(animation->functions, blank)) return false;
  }
  const Kind kind = object.kind();
  if (kind == Kind::kText || kind == Kind::kEdit || kind == Kind::kEmitter || kind == Kind::kGrid) {
    return false;
  }
  Rect area;
  const Look look = LookOf(object);
  // A room needs no area of its own, since DrawStandIn gives it the whole field.
  return look == Look::kRoom ||
         (object.DrawnArea(area) && look != Look::kNothing && !IsInPicture(look));
}

Image PanelPicture(Tools& tools, int side) {
  // The name can be empty because a panel's drawing doesn't depend on it.
  return Drawn(tools, Look::kPanel, "", {double(side), double(side)}, tools.canvas.scale());
}

void DrawBackdrop(Tools& tools, std::string_view name, const Rect& area, const Pose& pose) {
  // Keeps what follows the last slash. Without a slash, npos + 1 wraps to 0 and the name stays
  // whole.
  name = name.substr(name.rfind('/') + 1);
  DrawLook(tools, Look::kRoom, name, area, pose);
  DrawLabel(tools, std::string(name), {area.x + area.w / 2, area.y + area.h * 0.9}, 18, area.w,
            pose);
}

void DrawStandIn(Tools& tools, const Object& object, const Pose& pose) {
  Rect area;
  const Look look = LookOf(object);
  if (!object.DrawnArea(area)) {
    if (look != Look::kRoom) return;
    // The field is 1366 wide and begins at -171, so its centre lies at x = 512, where the label of
    // a room is put.
    area = {-171, 0, 1366, 768};
  }
  // Gates and spots are left to the picture of their place unless the pose is marked bare.
  if (look == Look::kNothing || (IsInPicture(look) && !pose.bare)) return;
  DrawLook(tools, look, object.name(), area, pose);

  const std::string label = ShortName(object.name());
  const Point centre{area.x + area.w / 2, area.y + area.h / 2};
  // The label lies near the lower edge, 10 units above it or a fifth of the height for low
  // objects.
  const double below = area.y + area.h - std::min(10.0, area.h * 0.2);
  // A label may be a quarter wider than its object, and has at least 64 units: an object of 40
  // gets 64, one of 100 gets 125.
  const double room = std::max(area.w * 1.25, 64.0);
  switch (look) {
    case Look::kRoom:
      return DrawLabel(tools, label, {512, area.y + 24}, 15, 400, pose);
    case Look::kCloseUp:
      return DrawLabel(tools, label, {centre.x, area.y + 22}, 15, area.w, pose);
    case Look::kButton:
      // Text somewhere inside the button already serves as its caption.
      if (!HasText(object)) DrawLabel(tools, label, centre, 16, area.w * 0.85, pose);
      return;
    case Look::kThing:
    case Look::kCharacter:
    case Look::kGate:
    case Look::kDoor:
    case Look::kNote:
      return DrawLabel(tools, label, {centre.x, below}, 14, room, pose);
    case Look::kCloser:
      // The ring's radius is at most 34, so 46 below the centre is clear of it; in a low area the
      // label moves up to the lower edge.
      return DrawLabel(tools, label, {centre.x, centre.y + std::min(area.h / 2, 46.0)}, 14, room,
                       pose);
    // Panels, shadows, lights and spots carry no label.
    default:
      return;
  }
}

}  // namespace engine
