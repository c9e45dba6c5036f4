/*
 * Measures, arranges and renders texts with SDL_ttf. LayoutOf hands out a kept layout or has
 * Arrange make one from the coloured lines of Strings; Render turns a single string into a
 * surface. Both ways take the text's font from OwnFont and cut the string with Split into
 * stretches of one font and script, so measuring and drawing choose the same fonts. Fonts are
 * shared and carry script, direction and outline as state, which each use has to set. OwnFont
 * comes first, because it may close the fonts handed out earlier.
 */
#include "platform/text.h"

#include <SDL_ttf.h>
#include <utf8proc.h>

#include <algorithm>
#include <array>
#include <cmath>
#include <fstream>
#include <iterator>
#include <map>
#include <unordered_map>
#include <utility>

#include "platform/assets.h"
#include "platform/line_breaks.h"
#include "platform/log.h"
#include "platform/object.h"

namespace engine {
namespace {

// Also stands in for a font name that the assets don't know.
constexpr const char* kButtonFont = "assets/fonts/ptserif";
// For signs that the font of a text lacks: players give their names in any script.
constexpr const char* kSpareFonts[] = {"assets/fonts/spare_1", "assets/fonts/spare_2"};

/// The scripts whose letters join or change places, by their tags; "Zzzz" for all others.
std::string_view ScriptOf(int32_t sign) {
  constexpr std::string_view kSouthAsian[] = {"Deva", "Beng", "Guru", "Gujr", "Orya", "Taml",
                                              "Telu", "Knda", "Mlym", "Sinh", "Thai"};
  if (sign >= 0x590 && sign < 0x600) return "Hebr";
  if (sign >= 0x600 && sign < 0x700) return "Arab";
  // From 0x900 on each script has a block of 0x80 signs, and the table follows their order. 0xe01
  // lies 0x501 above the start, which gives index 10, "Thai".
  if (sign >= 0x900 && sign < 0xe80) return kSouthAsian[(sign - 0x900) / 0x80];
  return "Zzzz";
}

/// Signs of a line that are set in one go.
struct Stretch {
  std::string text;
  // Borrowed from the cache; it must not be used after CloseFonts.
  TTF_Font* font;
  // Refers to a string literal, so data() ends with a zero as SDL_ttf expects.
  std::string_view script;

  TTF_Font* Prepared() const {
    // Both settings stay on the font, which may have served another script just before, so they
    // are made anew for every measurement and rendering.
    TTF_SetFontScriptName(font, script.data());
    const bool leftward = script == "Hebr" || script == "Arab";
    TTF_SetFontDirection(font, leftward ? TTF_DIRECTION_RTL : TTF_DIRECTION_LTR);
    return font;
  }
  int Width() const {
    int width = 0;
    TTF_SizeUTF8(Prepared(), text.c_str(), &width, nullptr);
    return width;
  }
  // The surface belongs to the caller, and is null when SDL_ttf fails.
  SDL_Surface* Render(int outline) const {
    TTF_SetFontOutline(Prepared(), outline);
    SDL_Surface* surface = TTF_RenderUTF8_Blended(font, text.c_str(), {255, 255, 255, 255});
    TTF_SetFontOutline(font, 0);  // the same font measures texts
    return surface;
  }
};

int WidthOf(const std::vector<Stretch>& line) {
  int width = 0;
  for (const Stretch& stretch : line) width += stretch.Width();
  return width;
}

}  // namespace

struct Typesetter::Cache {
  // Copies of all that a layout was made from, to be compared with the object's present state.
  struct Entry {
    std::string text, font;
    std::array<std::string, 5> params;
    double size, max_width, align;
    bool raw;
    int table;
    Layout layout;
  };
  Cache(const Assets& assets, Log& log) : assets(assets), log(log) {}
  TTF_Font* OwnFont(const std::string& name, double size);
  TTF_Font* Font(const std::string& name, double size);
  TTF_Font* FontWith(int32_t sign, TTF_Font* own, double size);
  std::vector<Stretch> Split(std::string_view line, TTF_Font* own, double size);

  const Assets& assets;
  Log& log;
  // The address is only a key and is not followed, for the object may be gone. When a new one gets
  // the same address, the comparison in LayoutOf finds out whether the layout fits it.
  std::unordered_map<const Object*, Entry> layouts;
  std::map<std::pair<std::string, unsigned>, TTF_Font*> fonts;  // by file and size, see Font
  // Open fonts read from these strings, so they stay in place when CloseFonts empties the other
  // map.
  std::map<std::string, std::string> files;                     // content: one handle for all sizes
  bool ready = TTF_Init() == 0;

  ~Cache() {
    // Fonts have to be closed before the library ends, and before `files` is destroyed with the
    // other members.
    CloseFonts();
    if (ready) TTF_Quit();
  }

 private:
  void CloseFonts() {
    for (const auto& [key, font] : fonts) {
      if (font) TTF_CloseFont(font);
    }
    fonts.clear();
  }
};

Typesetter::Typesetter(Strings& strings, Assets& assets, Log& log)
    : strings_(strings), cache_(std::make_unique<Cache>(assets, log)) {}

Typesetter::~Typesetter() = default;

/// The font of a text, before those that help it out.
TTF_Font* Typesetter::Cache::OwnFont(const std::string& name, double size) {
  constexpr size_t kKept = 100;
  // This is the one place where fonts are closed while the program runs. In Font it would be
  // wrong: spare fonts are fetched there while the text's own font is still in use.
  if (fonts.size() > kKept) CloseFonts();  // a window whose edge is drawn asks for hundreds
  return Font(name, size);
}

TTF_Font* Typesetter::Cache::Font(const std::string& name, double size) {
  auto file = assets.fonts.find(name);
  if (file == assets.fonts.end()) file = assets.fonts.find(kButtonFont);
  if (file == assets.fonts.end() || !ready) {
    log.WriteOnce("ERROR: there is no font " + name, name);
    return nullptr;
  }
  // In 1/72 of a pixel: a text is drawn just as much larger than measured as the window is.
  const auto dots = static_cast<unsigned>(std::lround(std::clamp(size, 1.0, 1000.0) * 72));
  // 12.5 pixels give the key 900. A font that can't be opened stays here as null, so it is neither
  // tried nor logged again until the map is emptied.
  const auto [found, added] = fonts.try_emplace({file->second, dots}, nullptr);
  if (!added) return found->second;

  std::string& content = files[file->second];
  if (content.empty()) {
    std::ifstream in(file->second, std::ios::binary);
    content.assign(std::istreambuf_iterator<char>(in), {});
  }
  // The bytes are not copied. An unreadable file leaves none, for which SDL gives no reader, and
  // so it ends as a null font too.
  SDL_RWops* reader = SDL_RWFromConstMem(content.data(), static_cast<int>(content.size()));
  // A point is 1/72 inch, so one point at 900 dots per inch is 12.5 pixels: the resolution carries
  // the fraction that a whole point size couldn't. The first 1 makes SDL_ttf close the reader.
  found->second = reader ? TTF_OpenFontDPIRW(reader, 1, 1, dots, dots) : nullptr;
  if (!found->second) {
    log.Write("ERROR: " + file->second + " can't be opened as a font", file->second);
    return nullptr;
  }
  // Widths then grow evenly with the size, so a text takes the same room in every window.
  TTF_SetFontHinting(found->second, TTF_HINTING_LIGHT_SUBPIXEL);
  return found->second;
}

TTF_Font* Typesetter::Cache::FontWith(int32_t sign, TTF_Font* own, double size) {
  // ASCII and broken bytes stay with the text's own font without a question. So does, at the end,
  // a sign that no spare font has.
  if (sign < 0x80 || TTF_GlyphIsProvided32(own, Uint32(sign))) return own;
  for (const char* name : kSpareFonts) {
    TTF_Font* spare = Font(name, size);
    if (spare && TTF_GlyphIsProvided32(spare, Uint32(sign))) return spare;
  }
  return own;
}

std::vector<Stretch> Typesetter::Cache::Split(std::string_view line, TTF_Font* own, double size) {
  std::vector<Stretch> stretches;
  while (!line.empty()) {
    // Blanks go with the word after them, so that words written leftward keep their order.
    const size_t blanks = std::min(line.find_first_not_of(' '), line.size() - 1);
    utf8proc_int32_t sign = -1;
    const auto bytes =
        utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(line.data() + blanks),
                         utf8proc_ssize_t(line.size() - blanks), &sign);
    const Stretch next{.font = FontWith(sign, own, size), .script = ScriptOf(sign)};
    size_t taken = blanks + size_t(std::max<utf8proc_ssize_t>(bytes, 1));
    if (stretches.empty() || stretches.back().font != next.font ||
        stretches.back().script != next.script) {
      // When the word needs a spare font, its blanks become a stretch of the own font and nothing
      // else is taken in this round. The next one starts at the word itself, now without blanks,
      // and opens its stretch.
      const bool gap = blanks > 0 && next.font != own;  // which stays on the left of the word
      stretches.push_back(gap ? Stretch{.font = own, .script = ScriptOf(' ')} : next);
      if (gap) taken = blanks;
    }
    stretches.back().text += line.substr(0, taken);
    line.remove_prefix(taken);
  }
  return stretches;
}

// The caller has to free the surface. It is null when there is no font or the surface can't be
// made.
SDL_Surface* Typesetter::Render(const std::string& text, const std::string& font, double size,
                                int outline) {
  TTF_Font* own = cache_->OwnFont(font, size);
  if (!own) return nullptr;
  const auto stretches = cache_->Split(text, own, size);
  if (stretches.size() == 1 && stretches[0].font == own) return stretches[0].Render(outline);

  // All stand on the line of the text's own font.
  SDL_Surface* line = SDL_CreateRGBSurfaceWithFormat(0, WidthOf(stretches) + 2 * outline,
                                                     TTF_FontHeight(own) + 2 * outline, 32,
                                                     SDL_PIXELFORMAT_ARGB8888);
  if (!line) return nullptr;
  // Clear, but white: blending mixes the half-clear edges of the signs with the colour beneath,
  // and black would leave a dark rim.
  SDL_FillRect(line, nullptr, SDL_MapRGBA(line->format, 255, 255, 255, 0));
  int x = 0;
  for (const Stretch& stretch : stretches) {
    if (SDL_Surface* signs = stretch.Render(outline)) {
      // With an ascent of 20 for the own font and 17 for a spare one, the spare signs start 3
      // pixels lower, and both stand on the same line.
      SDL_Rect place{x, TTF_FontAscent(own) - TTF_FontAscent(stretch.font), 0, 0};
      SDL_BlitSurface(signs, nullptr, line, &place);
      SDL_FreeSurface(signs);
    }
    // Moves on even when a stretch couldn't be rendered, so those after it keep their places.
    x += stretch.Width();
  }
  return line;
}

// The reference points into the cache. A later call may replace that entry or clear them all, so
// it shouldn't be kept.
const Typesetter::Layout& Typesetter::LayoutOf(const Object& text) {
  constexpr size_t kKept = 4096;
  const bool raw = text.disprawtext || text.kind() == Kind::kEdit;
  // Pointers, so that a text that hasn't changed is recognised without copying its parameters.
  const std::array<const std::string*, 5> params = {&text.param0, &text.param1, &text.param2,
                                                    &text.param3, &text.param4};
  const auto found = cache_->layouts.find(&text);
  if (found != cache_->layouts.end()) {
    const Cache::Entry& entry = found->second;
    if (entry.text == text.text && entry.size == text.fontsize &&
        entry.max_width == text.max_width && entry.align == text.align && entry.raw == raw &&
        entry.table == strings_.changes() && entry.font == text.font &&
        std::equal(params.begin(), params.end(), entry.params.begin(),
                   [](const std::string* now, const std::string& then) { return *now == then; })) {
      return entry.layout;
    }
  } else if (cache_->layouts.size() >= kKept) {
    cache_->layouts.clear();  // most belong to objects that are gone
  }
  Cache::Entry entry{.text = text.text,
                     .font = text.font,
                     .params = {},
                     .size = text.fontsize,
                     .max_width = text.max_width,
                     .align = text.align,
                     .raw = raw,
                     .table = strings_.changes(),
                     .layout = Arrange(text, raw)};
  for (size_t i = 0; i < params.size(); ++i) entry.params[i] = *params[i];
  return cache_->layouts.insert_or_assign(&text, std::move(entry)).first->second.layout;
}

// Works in two passes: the first breaks the lines and places pieces from the left edge, the second
// shifts them once the widest line is known. An empty text or a missing font gives no pieces.
Typesetter::Layout Typesetter::Arrange(const Object& text, bool raw) {
  Layout layout;
  TTF_Font* font = text.text.empty() ? nullptr : cache_->OwnFont(text.font, text.fontsize);
  if (!font) return layout;
  // A text that is no key is shown as it stands: it may be a name that a player typed.
  const auto lines =
      raw || !strings_.Has(text.text)
          ? Strings::Raw(text.text)
          : Strings::Format(strings_.Find(text.text),
                            {text.param0, text.param1, text.param2, text.param3, text.param4});
  const auto width_of = [&](const std::string& words) -> double {
    return WidthOf(cache_->Split(words, font, text.fontsize));
  };
  // The letters of a line don't begin on whole pixels, so neither does what follows them.
  const auto exact_width_of = [&](const std::string& words) {
    constexpr double kLarge = 1000;
    // Font and not OwnFont, which might close `font` while it is still needed. A width of 4530 at
    // size 1000 gives 90.6 at size 20, where measuring at 20 yields whole pixels only.
    const auto large = cache_->Split(words, cache_->Font(text.font, kLarge), kLarge);
    return WidthOf(large) * text.fontsize / kLarge;
  };
  struct Line {
    size_t first_piece;
    double width;
  };
  std::vector<Line> set;
  for (const auto& parts : lines) {
    // Breaks are sought in the joined text, so a change of colour inside a word doesn't divide it
    // for BreakLines.
    std::string whole;
    for (const TextPart& part : parts) whole += part.text;
    for (const auto& [begin, end] : BreakLines(whole, text.max_width, text.align == 1, width_of)) {
      const Line line{layout.pieces.size(), width_of(whole.substr(begin, end - begin))};
      size_t at = 0;  // of the part in the whole line
      for (const TextPart& part : parts) {
        // The overlap of part and line, in bytes of the joined text. A part from 6 to 11 in a line
        // from 8 to 20 gives 8 to 11, thus 3 bytes from the part's offset 2. Parts outside the
        // line give nothing.
        const size_t first = std::max(begin, at), last = std::min(end, at + part.text.size());
        if (first < last) {
          Piece piece{{0, layout.size.h}, part};
          if (first > begin) piece.at.x = exact_width_of(whole.substr(begin, first - begin));
          piece.part.text = part.text.substr(first - at, last - first);
          layout.pieces.push_back(std::move(piece));
        }
        at += part.text.size();
      }
      layout.size.w = std::max(layout.size.w, line.width);
      layout.size.h += TTF_FontLineSkip(font);
      set.push_back(line);
    }
  }
  for (size_t i = 0; i < set.size(); ++i) {
    // A line's pieces reach up to the first piece of the next line; one without pieces has an
    // empty range here.
    const size_t end = i + 1 < set.size() ? set[i + 1].first_piece : layout.pieces.size();
    for (size_t p = set[i].first_piece; p < end; ++p) {
      // In a layout 200 wide, a line of 120 moves by 0 for align 0, by 40 for 1 and by 80 for 2.
      layout.pieces[p].at.x += (layout.size.w - set[i].width) * text.align / 2;
    }
  }
  return layout;
}

}  // namespace engine
