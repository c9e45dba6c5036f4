/*
 * Finds modules and their operations by name. A module enters the registry in its constructor and
 * leaves it in its destructor, so the registry holds bare pointers and has to outlive its modules.
 */
#include "platform/modules.h"

#include <algorithm>
#include <set>

namespace engine {

Module::Module(Modules& modules, std::string name) : modules_(modules), name_(std::move(name)) {
  modules_.modules_[name_].push_back(this);
}

Module::~Module() {
  const auto found = modules_.modules_.find(name_);
  std::erase(found->second, this);
  // Find takes the last of the list without looking, so an empty list must not stay.
  if (found->second.empty()) modules_.modules_.erase(found);
}

const Operation* Module::FindOperation(std::string_view name) const {
  const auto found = operations_.find(name);
  return found == operations_.end() ? nullptr : &found->second;
}

void Module::AddOperation(Operation operation) {
  // Copied first, because the operation that holds the name is moved from in the next call.
  const std::string name = operation.name;
  operations_.insert_or_assign(name, std::move(operation));
}

Module* Modules::Find(std::string_view name) const {
  const auto found = modules_.find(name);
  return found == modules_.end() ? nullptr : found->second.back();
}

void Modules::Alias(const std::string& name, std::vector<std::string> modules) {
  aliases_[name] = std::move(modules);
}

std::vector<const Module*> Modules::Behind(std::string_view name) const {
  // A module hides an alias of the same name.
  if (const Module* module = Find(name)) return {module};
  std::vector<const Module*> behind;
  const auto found = aliases_.find(name);
  if (found == aliases_.end()) return behind;
  for (const std::string& each : found->second) {
    // Resolved at each call: modules that don't exist now are skipped.
    if (const Module* module = Find(each)) behind.push_back(module);
  }
  return behind;
}

std::vector<std::string> Modules::Names() const {
  std::set<std::string> names;
  for (const auto& [name, modules] : modules_) names.insert(name);
  for (const auto& [name, modules] : aliases_) names.insert(name);
  return {names.begin(), names.end()};
}

}  // namespace engine
