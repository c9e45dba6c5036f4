/*
 * Loads an XML file and copies attributes into typed variables, reporting what is wrong with file
 * and line. The constructor sets root_ only when the file parses and its root element fits. Read
 * then matches a node's attributes against a list of names and places, and AttributeReader
 * converts each text by the type of its place. Words and Numbers do the splitting and parsing
 * underneath.
 */
#include "platform/xml_file.h"

#include <algorithm>
#include <charconv>
#include <cmath>
#include <fstream>
#include <iterator>

#include "platform/log.h"

namespace engine {

std::vector<std::string> Words(std::string_view text) {
  constexpr std::string_view kBlanks = " \t\r\n";
  std::vector<std::string> words;
  for (size_t at = text.find_first_not_of(kBlanks); at != text.npos;) {
    // The last word has no blank after it; the npos found then is cut to the text's size.
    const size_t end = std::min(text.find_first_of(kBlanks, at), text.size());
    words.emplace_back(text.substr(at, end - at));
    at = text.find_first_not_of(kBlanks, end);
  }
  return words;
}

std::optional<std::vector<double>> Numbers(std::string_view text) {
  std::vector<double> numbers;
  for (const std::string& word : Words(text)) {
    const char* last = word.data() + word.size();
    // The number is parsed straight into a new last element. One bad word rejects the whole list,
    // as in "1 2x", while a blank text gives an empty list.
    const auto [end, error] = std::from_chars(word.data(), last, numbers.emplace_back());
    if (error != std::errc() || end != last || !std::isfinite(numbers.back())) return std::nullopt;
  }
  return numbers;
}

XmlFile::XmlFile(std::string file, std::string_view root, Log& log)
    : file_(std::move(file)), log_(log) {
  const auto result =
      document_.load_file(file_.c_str(), pugi::parse_default | pugi::parse_trim_pcdata);
  // Without a readable file there is no offset to turn into a line, so these two cases are logged
  // directly.
  if (result.status == pugi::status_file_not_found || result.status == pugi::status_io_error) {
    log_.Write("ERROR: " + file_ + ": can't be read", file_);
  } else if (!result) {
    // An empty root name accepts whatever element the document has.
    FaultAt(result.offset, result.description());
  } else if (!root.empty() && document_.document_element().name() != root) {
    Fault(document_.document_element(), "<" + std::string(root) + "> is missing");
  } else {
    root_ = document_.document_element();
  }
}

void XmlFile::Fault(pugi::xml_node at, const std::string& what) const {
  FaultAt(at.offset_debug(), what);
}

void XmlFile::FaultAt(ptrdiff_t offset, const std::string& what) const {
  // Faults are rare, so lines are counted only now.
  std::ifstream in(file_, std::ios::binary);
  std::string before(size_t(std::max<ptrdiff_t>(offset, 0)), '\0');
  in.read(before.data(), std::streamsize(before.size()));
  const auto line = 1 + std::count(before.begin(), before.end(), '\n');
  log_.Write(file_ + ":" + std::to_string(line) + ": " + what, file_);
}

namespace {

/// Puts a text into its place; else says what belongs there.
struct AttributeReader {
  std::string_view text;

  // Here and in the other overloads null means success, and a text completes the message "must be
  // ...".
  const char* operator()(std::string* place) const {
    *place = text;
    return nullptr;
  }
  const char* operator()(std::vector<std::string>* place) const {
    *place = Words(text);
    return nullptr;
  }
  const char* operator()(std::vector<double>* place) const {
    auto numbers = Numbers(text);
    if (!numbers) return "numbers";
    *place = std::move(*numbers);
    return nullptr;
  }
  const char* operator()(double* place) const { return Fill({place}) ? nullptr : "a number"; }
  const char* operator()(Point* place) const {
    return Fill({&place->x, &place->y}) ? nullptr : "two numbers";
  }
  const char* operator()(Size* place) const {
    return Fill({&place->w, &place->h}) ? nullptr : "two numbers";
  }
  const char* operator()(bool* place) const {
    *place = text == "1" || text == "true";
    // The value just stored settles "1" and "true"; of the rest only "0" and "false" pass, so
    // "yes" is a fault.
    return *place || text == "0" || text == "false" ? nullptr : "0 or 1";
  }

 private:
  bool Fill(std::initializer_list<double*> places) const {
    const auto numbers = Numbers(text);
    // Checked before anything is stored, so a Point given as "3" keeps both its old coordinates.
    if (!numbers || numbers->size() != places.size()) return false;
    for (size_t i = 0; i < places.size(); ++i) *places.begin()[i] = (*numbers)[i];
    return true;
  }
};

}  // namespace

// Places whose attribute is absent keep their values, so callers can fill in defaults beforehand.
// Reading stops at the first fault, and places filled before it stay changed.
bool XmlFile::Read(pugi::xml_node node, std::initializer_list<Attribute> attributes) const {
  for (const pugi::xml_attribute given : node.attributes()) {
    const std::string_view name = given.name();
    // Accepted on every node without being listed, and never stored here.
    if (name == "name") continue;
    const auto known = std::find_if(attributes.begin(), attributes.end(),
                                    [&](const Attribute& each) { return each.name == name; });
    if (known == attributes.end()) {
      Fault(node, "<" + std::string(node.name()) + "> has no \"" + std::string(name) + "\"");
      return false;
    }
    // The visit picks the overload by the pointer type in place; for a double, x="a" is reported
    // as must be a number.
    if (const char* expected = std::visit(AttributeReader{given.value()}, known->place)) {
      Fault(node, std::string(name) + "=\"" + given.value() + "\" must be " + expected);
      return false;
    }
  }
  return true;
}

}  // namespace engine
