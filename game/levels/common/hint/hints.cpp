/*
 * Stores action records by event, with two reverse indexes by item and by place. Set keeps
 * records, order and indexes in step; a key changed through the mutable Find isn't reindexed.
 */
#include "game/levels/common/hint/hints.h"

#include <algorithm>

namespace game {
namespace {

const std::vector<std::string>& Look(
    const std::map<std::string, std::vector<std::string>, std::less<>>& index,
    std::string_view key) {
  // A miss returns a reference too, so the empty list has to outlive the call.
  static const std::vector<std::string> none;
  const auto found = index.find(key);
  return found == index.end() ? none : found->second;
}

}  // namespace

// A replaced event keeps its position in order_ but moves to the end of its index lists. Its old
// keys must be read before the record is overwritten, since `old` points into records_.
void Hints::Set(const std::string& event, HintRecord record) {
  if (const HintRecord* old = Find(event)) {
    std::erase(by_item_[old->inv_obj], event);
    std::erase(by_place_[old->zz], event);
  } else {
    order_.push_back(event);
  }
  if (record.type == HintType::kUse) by_item_[record.inv_obj].push_back(event);
  if (!record.zz.empty()) by_place_[record.zz].push_back(event);
  records_[event] = std::move(record);
}

HintRecord* Hints::Find(std::string_view event) {
  const auto found = records_.find(event);
  return found == records_.end() ? nullptr : &found->second;
}

const HintRecord* Hints::Find(std::string_view event) const {
  return const_cast<Hints*>(this)->Find(event);
}

const std::vector<std::string>& Hints::Uses(std::string_view item) const {
  return Look(by_item_, item);
}
const std::vector<std::string>& Hints::In(std::string_view place) const {
  return Look(by_place_, place);
}

}  // namespace game
