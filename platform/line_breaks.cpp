#include "platform/line_breaks.h"

#include <algorithm>
#include <limits>
#include <string_view>

namespace engine {
namespace {

using Spans = std::vector<std::pair<size_t, size_t>>;  // begin and end of each

/// Each line as full as it gets.
Spans FullLines(const std::string& text, double width,
                const std::function<double(const std::string&)>& width_of) {
  Spans lines;
  for (size_t begin = 0;;) {
    size_t end = std::min(text.find(' ', begin), text.size());
    while (end < text.size()) {
      const size_t next = std::min(text.find(' ', end + 1), text.size());
      if (width_of(text.substr(begin, next - begin)) > width) break;
      end = next;
    }
    lines.emplace_back(begin, end);
    begin = text.find_first_not_of(' ', end);
    if (begin == text.npos) return lines;
  }
}

/// "(A)" and "×3" say something of the word before them.
bool HangsOnTheLast(std::string_view word) {
  return word.starts_with("×") || (word.starts_with("(") && word.find(')') == 2);
}

Spans WordsOf(const std::string& text) {
  Spans words;
  for (size_t begin = 0; begin != text.npos;) {
    const size_t end = std::min(text.find(' ', begin), text.size());
    if (!words.empty() && HangsOnTheLast(std::string_view(text).substr(begin, end - begin))) {
      words.back().second = end;
    } else {
      words.emplace_back(begin, end);
    }
    begin = text.find_first_not_of(' ', end);
  }
  return words;
}

/// What it costs to break here. Worst is to leave only the beginning of a sentence before it, or
/// only the end behind it.
double CostOfBreak(std::string_view line, std::string_view rest, bool centred) {
  constexpr std::string_view kEnds = ".!?";
  constexpr size_t kShort = 7, kQuote = 1;
  constexpr double kTorn = 0.15, kWithin = 0.05;
  const size_t last = line.find_last_of(kEnds);
  const size_t begun = last == line.npos ? line.npos : line.size() - last - 1;
  if (begun <= kQuote) return 0;
  if (begun <= kShort || rest.substr(0, kShort).find_first_of(kEnds) != rest.npos) return kTorn;
  return centred ? kWithin : 0;
}

}  // namespace

Spans BreakLines(const std::string& text, double width, bool centred,
                 const std::function<double(const std::string&)>& width_of) {
  if (width <= 0) return {{0, text.size()}};
  const Spans full = FullLines(text, width, width_of);
  if (full.size() == 1) return full;

  const Spans words = WordsOf(text);
  std::vector<double> widths;
  for (const auto& [begin, end] : words)
    widths.push_back(width_of(text.substr(begin, end - begin)));
  const double blank = width_of(" ");

  // From the end, the best way to set all words from each on.
  struct Way {
    double cost = 0;
    size_t next = 0;
  };
  constexpr double kLine = 100;
  const double least = centred ? 1 : 0.4;  // what the last line should fill
  std::vector<Way> ways(words.size() + 1);
  for (size_t first = words.size(); first-- > 0;) {
    Way& best = ways[first] = {.cost = std::numeric_limits<double>::max()};
    double taken = 0;
    for (size_t next = first + 1; next <= words.size(); ++next) {
      if (next > first + 1) taken += blank * double(words[next - 1].first - words[next - 2].second);
      taken += widths[next - 1];
      const std::string line =
          text.substr(words[first].first, words[next - 1].second - words[first].first);
      // Words take a little less or more room in a line than by themselves.
      if (taken > 0.95 * width) taken = width_of(line);
      if (taken > width && next > first + 1) break;
      const bool last = next == words.size();
      const double gap = std::max(1 - taken / (last ? least * width : width), 0.0);
      double cost = kLine + gap * gap + ways[next].cost;
      if (!last) {
        cost += CostOfBreak(line, std::string_view(text).substr(words[next].first), centred);
      }
      if (cost < best.cost) best = {cost, next};
    }
  }

  Spans lines;
  for (size_t first = 0; first < words.size(); first = ways[first].next) {
    lines.emplace_back(words[first].first, words[ways[first].next - 1].second);
  }
  return lines.size() == full.size() ? lines : full;
}

}  // namespace engine
