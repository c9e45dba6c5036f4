/*
 * Reads the guide's file into a table of contents and one flat list of pages. Load makes a
 * GuideReader for a single use. Read fills the contents before the chapters, because AddChapter
 * looks up its heading there and writes the page number into the entry. A missing field is logged,
 * and reading goes on.
 */
#include "game/shared/interface/guide_book.h"

#include <algorithm>

#include "game/levels/common/port/port.h"
#include "platform/structured.h"

namespace game {
namespace {

/// Line ends and indents of the file are no part of a line.
std::string BulletLines(std::string_view text) {
  // The mark "&nl&" parts the lines: "  One &nl& Two " becomes "- One" and "- Two" on lines of
  // their own.
  constexpr std::string_view kBreak = "&nl&", kBlanks = " \t\r\n";
  std::string lines;
  while (true) {
    const size_t end = text.find(kBreak);
    std::string_view line = text.substr(0, end);
    // A blank line has no first character to find, so the search gives npos and min cuts the whole
    // line; npos + 1 is 0 below, and a bare dash is left.
    line.remove_prefix(std::min(line.find_first_not_of(kBlanks), line.size()));
    lines.append("- ").append(line.substr(0, line.find_last_not_of(kBlanks) + 1));
    if (end == text.npos) return lines;
    lines += '\n';
    text.remove_prefix(end + kBreak.size());
  }
}

class GuideReader {
 public:
  GuideReader(Game& game, const std::string& path) : game_(game), path_(path) {}

  GuideBook Read() {
    Value guide = File(path_ + "_" + game_.port->ios_lang());
    if (guide.is_null()) guide = File(path_);
    if (guide.is_null()) {
      Fault("can't be read");
      return {};
    }
    const Value& toc = Needed(guide, "toc");
    book_.toc_header = engine::AsString(engine::Field(toc, "header"));
    for (const Value& entry : Needed(toc, "chapters")) {
      book_.toc_data.push_back({engine::AsString(entry).value_or("")});
    }
    for (const Value& chapter : Needed(guide, "chapters")) AddChapter(chapter);
    // The book is moved out, so a reader can't be asked a second time.
    return std::move(book_);
  }

 private:
  Value File(const std::string& path) const {
    return engine::ReadStructured(game_.engine.FileOf(path, ".xml").string(), game_.engine.log);
  }

  void Fault(const std::string& what) const {
    game_.LogTrace({"ERROR: the guide " + path_ + " " + what});
  }

  const Value& Needed(const Value& record, const std::string& field) const {
    if (!record.contains(field)) Fault("lacks a field \"" + field + "\"");
    return engine::Field(record, field);
  }

  void AddChapter(const Value& chapter) {
    const auto header = engine::AsString(engine::Field(chapter, "header"));
    const auto entry = std::ranges::find_if(
        book_.toc_data, [&](const GuideBook::Entry& each) { return each.text == header; });
    // Set before the chapter's own pages are added: with four pages already read it begins on page
    // 5. A chapter without a header matches no entry.
    if (entry != book_.toc_data.end()) entry->page = int(book_.pages_data.size()) + 1;
    for (const Value& page : Needed(chapter, "pages")) {
      book_.pages_data.push_back({header,
                                  BulletLines(engine::AsString(Needed(page, "text")).value_or("")),
                                  Images(Needed(page, "images"))});
    }
  }

  std::vector<std::string> Images(const Value& records) const {
    // The pictures lie beside the guide: "game/guide/strategy_guide" with the source "map.jpg"
    // gives "game/guide/screens/map", without the extension.
    const std::string folder = path_.substr(0, path_.rfind('/')) + "/screens/";
    std::vector<std::string> images;
    for (const Value& record : records) {
      const auto file = engine::AsString(Needed(record, "src"));
      if (file) images.push_back(folder + file->substr(0, file->rfind('.')));
    }
    if (images.size() > GuideBook::kImages) {
      // Names the first picture that finds no room; of eight pictures the seventh is logged, and
      // the last two are dropped.
      Fault("has no room for " + images[GuideBook::kImages]);
      images.resize(GuideBook::kImages);
    }
    return images;
  }

  Game& game_;
  const std::string path_;
  GuideBook book_;
};

}  // namespace

GuideBook GuideBook::Load(Game& game, const std::string& path) {
  return GuideReader(game, path).Read();
}

}  // namespace game
