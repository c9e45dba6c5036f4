/*
 * Groups the undone close-up actions by the item that opens them, then switches each carried
 * item's plus between bright and dim. ArrInvPlus builds the groups and CheckInvPlus reads them
 * again after each change. The groups aren't trimmed in between, so finished events are filtered
 * out at every check.
 */
#include "game/levels/common/hint/plus_markers.h"

#include <algorithm>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"

namespace game {

void PlusMarkers::ArrInvPlus() {
  pending_.clear();
  for (const std::string& event : game_.chapter.progress_names) {
    const HintRecord* record = game_.hints->Find(event);
    if (record && record->room == kCloseUpRoom && !game_.flags->Done(event)) {
      pending_[ShortName(record->zz_gate)].push_back(event);
    }
  }
  CheckInvPlus();
}

// What must be enabled depends on the type: the object to take for kGet, the use place for the
// others. A kUse also needs its item to be usable now.
bool PlusMarkers::CanBeDone(const std::string& event) const {
  const HintRecord* record = game_.hints->Find(event);
  if (!record) return false;
  const bool take = record->type == HintType::kGet;
  return Enabled(game_.scene[take ? record->get_obj : record->use_place]) &&
         (record->type != HintType::kUse || game_.smart_hint->IsInvItemUsable(record->inv_obj));
}

void PlusMarkers::CheckInvPlus() {
  for (const auto& [item, events] : pending_) {
    if (!game_.iface->InventoryHas("inv_" + item)) continue;
    std::vector<std::string> left;
    std::copy_if(events.begin(), events.end(), std::back_inserter(left),
                 [this](const std::string& event) { return !game_.flags->Done(event); });
    // With nothing left, any_of would give false and dim the plus; skipping leaves the marker as
    // it was.
    if (left.empty()) continue;
    CheckInvPlusOnOff(item, std::any_of(left.begin(), left.end(), [this](const std::string& event) {
                        return CanBeDone(event);
                      }));
  }
}

// The glitter and the sprite change together: the emitter runs only while the bright picture is
// shown.
void PlusMarkers::CheckInvPlusOnOff(const std::string& item, bool on) {
  Object& glitter = game_.scene.Optional("fx_" + item + "_plus");
  if (on) {
    glitter.active = true;
    glitter.StartEmitter();
  } else {
    glitter.StopEmitter();
  }
  game_.scene.Optional("spr_" + item + "_plus").res =
      on ? "assets/interface/resources/plus" : "assets/interface/resources/plus_na";
}

}  // namespace game
