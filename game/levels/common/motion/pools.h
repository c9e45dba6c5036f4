#pragma once

#include <functional>
#include <map>
#include <memory>
#include <optional>
#include <string>
#include <variant>
#include <vector>

#include "game/shared/game.h"

namespace game {

/// Scene objects that are made once and handed out again and again.
class Pool {
 public:
  using Creator = std::function<void(const std::string& name, int number)>;
  struct Rule {
    std::string type;   // kind of object to create ...
    Creator create;     // ... or what creates it
    std::string owner;  // handed-out objects hang here
    Value set = Value::object();
    int created_count = 0;
    std::vector<std::string> pooled;  // free ones; the last put back goes out first
    std::map<std::string, std::vector<std::string>> uniques;
  };

  Pool(Game& game, std::string name);

  void obj_new(const std::string& rule, Rule definition);
  bool Has(const std::string& rule) const { return objs.contains(rule); }
  void obj_prepare(const std::string& rule, int count);
  std::string obj_get(const std::string& rule, std::optional<double> return_after = std::nullopt);
  std::vector<std::string> objs_get(const std::string& rule, int count,
                                    std::optional<double> return_after = std::nullopt);
  /// Objects that several callers share under a group's name, as long as each asks with the lock.
  /// Without it the caller gets them as well, and the next one others.
  std::vector<std::string> unique_get(const std::string& rule, const std::string& group = "default",
                                      bool locked = false, int count = 1);
  void unique_put(const std::vector<std::string>& objects, bool locked = false);
  void obj_put(const std::string& object, std::optional<double> return_after = std::nullopt);
  void objs_put(const std::vector<std::string>& objects,
                std::optional<double> return_after = std::nullopt);
  void show_state() const;  // into the log: what it has made and what lies ready
  const std::string& root() const { return root_; }

 private:
  friend class Pools;
  void Dismantle(bool all);  // from then on it hands out nothing, and what is put back is deleted

  Game& game_;
  std::string name_, root_;
  bool alive_ = true;
  std::map<std::string, Rule> objs;
  std::vector<std::string> objs_created;
  std::map<std::string, std::string> owner_pool_by_obj;
};

class Pools {
 public:
  explicit Pools(Game& game) : game_(game) {}
  Pool* New(const std::string& name);  // nothing, with a log line, when the name is taken
  Pool* Find(const std::string& name);
  void Destroy(const std::string& name, bool all = true);

 private:
  Game& game_;
  std::map<std::string, std::unique_ptr<Pool>> pools_;
  std::vector<std::unique_ptr<Pool>> destroyed_;  // their users may still hold them
};

}  // namespace game
