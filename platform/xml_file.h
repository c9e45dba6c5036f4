// XML data files: attributes go to typed places, and every fault names its line.
#pragma once

#include <initializer_list>
#include <optional>
#include <pugixml.hpp>
#include <string>
#include <string_view>
#include <variant>
#include <vector>

#include "platform/geometry.h"

namespace engine {

class Log;

class XmlFile {
 public:
  /// What can't be read, or has another root element than this, is logged and leaves `root` empty.
  /// With "" any root element will do.
  XmlFile(std::string file, std::string_view root, Log& log);

  pugi::xml_node root() const { return root_; }

  /// One log line "FILE:LINE: what is wrong" for the line of an element.
  void Fault(pugi::xml_node at, const std::string& what) const;

  /// Where the value of an attribute goes. Lists are separated by blanks.
  using Place = std::variant<double*, bool*, std::string*, Point*, Size*, std::vector<double>*,
                             std::vector<std::string>*>;
  struct Attribute {
    std::string_view name;
    Place place;
  };
  /// Reads all attributes but `name`. False, with a fault, for an unknown or unreadable one.
  bool Read(pugi::xml_node node, std::initializer_list<Attribute> attributes) const;

 private:
  void FaultAt(ptrdiff_t offset, const std::string& what) const;

  std::string file_;
  Log& log_;
  pugi::xml_document document_;
  pugi::xml_node root_;
};

std::vector<std::string> Words(std::string_view text);
std::optional<std::vector<double>> Numbers(std::string_view text);  // nothing when one is none

}  // namespace engine
