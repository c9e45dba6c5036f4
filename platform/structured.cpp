/*
 * Reads an XML file into a Value from the root down: an element turns into nothing, a text, a list
 * or a record, depending on its attributes and first child.
 */
#include "platform/structured.h"

#include <filesystem>

#include "platform/xml_file.h"

namespace engine {
namespace {

Value TreeOf(pugi::xml_node node) {
  const pugi::xml_node first = node.first_child();
  if (!node.first_attribute()) {
    if (!first) return {};
    if (first.type() != pugi::node_element) return node.child_value();
  }
  Value tree;
  for (const pugi::xml_attribute attribute : node.attributes()) {
    tree[attribute.name()] = attribute.value();
  }
  for (const pugi::xml_node child : node.children()) {
    // Without attributes the first child decides: "item" makes a list that then takes children of
    // other names too. With attributes the tree is already a record, and "item" is a field like
    // others.
    if (tree.is_array() || (tree.is_null() && child.name() == std::string_view("item"))) {
      tree.push_back(TreeOf(child));
    } else {
      tree[child.name()] = TreeOf(child);
    }
  }
  return tree;
}

}  // namespace

Value ReadStructured(const std::string& file, Log& log) {
  std::error_code ignored;
  if (!std::filesystem::exists(file, ignored)) return {};
  const XmlFile xml(file, "", log);
  return TreeOf(xml.root());
}

}  // namespace engine
