#pragma once

#include <functional>
#include <string>
#include <utility>
#include <vector>

namespace engine {

/// Where the lines of a text begin and end when it is broken at blanks. They are as few as it
/// takes. None holds a word or two that belong to the next line or the one before, as long as there
/// is room for them there. Centred lines are about equally long, and rather end where a sentence
/// does. A word that is too wide by itself stays whole.
std::vector<std::pair<size_t, size_t>> BreakLines(
    const std::string& text, double width, bool centred,
    const std::function<double(const std::string&)>& width_of);

}  // namespace engine
