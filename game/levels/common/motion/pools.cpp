/*
 * Hands out scene objects by rule and takes them back for the next user. A rule has to be
 * registered with obj_new first; objs_get then creates what the free list lacks, and obj_put finds
 * the way back through owner_pool_by_obj. Handing out attaches an object to the rule's owner, if
 * it names one, and putting back attaches it to the pool's root. Pools finds pools by name and
 * keeps destroyed ones in memory, since return timers hold a pointer to their pool.
 */
#include "game/levels/common/motion/pools.h"

#include <algorithm>
#include <utility>

#include "game/levels/common/timers.h"

namespace game {

Pool::Pool(Game& game, std::string name)
    : game_(game), name_(std::move(name)), root_("obj_common_impl_pool_root_" + name_) {
  game_.scene.Create(root_, engine::Kind::kGroup);
}

void Pool::obj_new(const std::string& rule, Rule definition) {
  // A rule of the same name is replaced along with its free list and count, so ask Has first if it
  // may be in use.
  if (alive_) objs[rule] = std::move(definition);
}

void Pool::obj_prepare(const std::string& rule, int count) {
  const auto found = objs.find(rule);
  if (found == objs.end()) {
    game_.LogTrace({"ERROR: the pool " + name_ + " has no rule " + rule});
    return;
  }
  Rule& made = found->second;
  for (; count > 0; --count) {
    // Numbers start at 1 and are not given again when objects come back, so names stay unique
    // within the rule.
    const int number = ++made.created_count;
    const std::string object = root_ + "_" + rule + "_" + std::to_string(number);
    if (made.create) {
      // The creator has to make its object under exactly this name, because the pool knows it by
      // name only.
      made.create(object, number);
    } else {
      Object& created = game_.scene.Create(object, engine::KindNamed(made.type));
      // Properties are set at creation only; a later user gets the object as the last one left it.
      for (const auto& [property, value] : made.set.items()) created.Set(property, value);
    }
    made.pooled.push_back(object);
    objs_created.push_back(object);
    owner_pool_by_obj[object] = rule;
  }
}

std::string Pool::obj_get(const std::string& rule, std::optional<double> return_after) {
  const auto objects = objs_get(rule, 1, return_after);
  return objects.empty() ? "" : objects.front();
}

std::vector<std::string> Pool::objs_get(const std::string& rule, int count,
                                        std::optional<double> return_after) {
  const int free = Has(rule) ? static_cast<int>(objs.at(rule).pooled.size()) : 0;
  if (free < count) obj_prepare(rule, count - free);
  // For an unknown rule obj_prepare has only logged, and at() below would throw.
  if (!Has(rule)) return {};
  Rule& made = objs.at(rule);
  // Taken from the end: two out of a, b, c are c and b, and a stays.
  const std::vector<std::string> objects(made.pooled.rbegin(), made.pooled.rbegin() + count);
  made.pooled.resize(made.pooled.size() - objects.size());
  if (!made.owner.empty()) {
    for (const std::string& object : objects) game_.scene[object].AttachTo(made.owner);
  }
  if (return_after) objs_put(objects, return_after);
  return objects;
}

std::vector<std::string> Pool::unique_get(const std::string& rule, const std::string& group,
                                          bool locked, int count) {
  if (!Has(rule)) return {};
  auto& held = objs.at(rule).uniques[group];
  // The count matters only when the group holds nothing yet.
  if (held.empty()) held = objs_get(rule, count);
  return locked ? held : std::exchange(held, {});
}

void Pool::unique_put(const std::vector<std::string>& objects, bool locked) {
  // Locked objects stay with their group, so there is nothing to put back.
  if (!locked) objs_put(objects);
}

void Pool::obj_put(const std::string& object, std::optional<double> return_after) {
  const auto rule = owner_pool_by_obj.find(object);
  if (rule == owner_pool_by_obj.end()) return;
  const std::string timer = "tmr_" + object;
  if (return_after) {
    // The timer bears the object's name, so that an earlier return by hand can find and delete it.
    game_.timers->StartTimer(timer, *return_after, [this, object] { obj_put(object); });
    return;
  }
  game_.scene.Optional(timer).Delete();  // or it would take the object from its next user
  if (!alive_) {
    game_.scene[object].Delete();
    return;
  }
  auto& pooled = objs.at(rule->second).pooled;
  // An object put back twice must not be listed twice, or two users would get it at once.
  if (std::find(pooled.begin(), pooled.end(), object) != pooled.end()) return;
  pooled.push_back(object);
  game_.scene[object].AttachTo(root_);
}

void Pool::objs_put(const std::vector<std::string>& objects, std::optional<double> return_after) {
  for (const std::string& object : objects) obj_put(object, return_after);
}

void Pool::show_state() const {
  size_t free = 0;
  std::string rules;
  for (const auto& [name, rule] : objs) {
    free += rule.pooled.size();
    rules += "\t" + name + " created=" + std::to_string(rule.created_count) +
             " pooled=" + std::to_string(rule.pooled.size()) + "\n";
  }
  game_.LogTrace({std::to_string(free) + "\n" + rules});
}

void Pool::Dismantle(bool all) {
  alive_ = false;
  objs.clear();
  if (all) {
    for (const std::string& object : objs_created) {
      game_.scene.Optional("tmr_" + object).Delete();
      game_.scene[object].Delete();
    }
    // A later obj_put then finds no rule and leaves the deleted object alone. Without all the
    // entries stay, and objects still in use are deleted as they come back.
    owner_pool_by_obj.clear();
  }
  game_.scene[root_].Delete();
}

Pool* Pools::New(const std::string& name) {
  if (pools_.contains(name)) {
    game_.LogTrace({"ERROR: Pool.New >> " + name + " EXIST!!!"});
    return nullptr;
  }
  return (pools_[name] = std::make_unique<Pool>(game_, name)).get();
}

Pool* Pools::Find(const std::string& name) {
  const auto found = pools_.find(name);
  return found == pools_.end() ? nullptr : found->second.get();
}

void Pools::Destroy(const std::string& name, bool all) {
  const auto found = pools_.find(name);
  if (found == pools_.end()) return;
  found->second->Dismantle(all);
  // Moved out before the erase, which would otherwise delete the pool. The name is free for New
  // again.
  destroyed_.push_back(std::move(found->second));
  pools_.erase(found);
}

}  // namespace game
