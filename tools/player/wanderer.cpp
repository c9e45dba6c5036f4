#include "tools/player/wanderer.h"

#include <algorithm>
#include <stdexcept>

#include "game/levels/common/hint/smart_hint.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/story/places.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/save.h"
#include "platform/host/folders.h"

namespace tools {

Wanderer::Wanderer(const std::string& chapter, int seed, int game_mode)
    : haste_(seed % 3 / 2.0), session_(engine::AssetFolder()) {
  random_.Seed(static_cast<uint64_t>(seed));
  session_.NewPlayer("Player", game_mode);
  session_.StartChapter(chapter);
}

void Wanderer::PlayTo(const std::string& goal) {
  for (follower_.Settle(); !session_.game().flags->Done(goal); follower_.Settle()) {
    if (random_.Unit() < 0.05) {
      tell("reload");
      session_.StartAgain(true);
    } else {
      DoSomething();
    }
    if (const auto fault = session_.TakeFault()) throw std::runtime_error(*fault);
    for (const std::string& error : session_.TakeErrors()) throw std::runtime_error(error);
  }
}

void Wanderer::DoSomething() {
  if (random_.Unit() > 0.1) {
    for (const std::string& event : Choices()) {
      const std::string news = follower_.Pursue(event);
      tell("wants " + event + ": " + (news.empty() ? "in vain" : news));
      if (!news.empty()) return;
    }
  }
  tell("follows the hints: " + follower_.Next());
}

std::vector<std::string> Wanderer::Choices() {
  session_.game().smart_hint->Refresh();
  const std::set<std::string> rooms = RoomsInReach();
  std::vector<std::string> events = session_.game().chapter.progress_names;
  std::erase_if(events, [&](const std::string& event) { return !CanBeDone(event, rooms); });
  std::ranges::reverse(events);
  if (random_.Unit() >= haste_) random_.Shuffle(events);
  return events;
}

std::set<std::string> Wanderer::RoomsInReach() const {
  game::Game& game = session_.game();
  std::set<std::string> rooms{game.save.Current().currentmaproom.value_or("")};
  for (size_t before = 0; std::exchange(before, rooms.size()) != rooms.size();) {
    for (const std::string& from : std::set(rooms)) {
      for (const std::string& to : game.chapter.room_names) {
        if (to.starts_with("rm_") &&
            game::Enabled(game.scene.Optional(game::Places::GateName(from, to)))) {
          rooms.insert(to);
        }
      }
    }
  }
  return rooms;
}

bool Wanderer::CanBeDone(const std::string& event, const std::set<std::string>& rooms) const {
  game::Game& game = session_.game();
  if (game.flags->Done(event)) return false;
  const game::HintRecord* record = game.hints->Find(event);
  if (!record) return event.starts_with("opn_") && rooms.contains("rm_" + game::ShortName(event));
  if (!game.smart_hint->IsActivePrg(event)) return false;
  if (record->room == game::kCloseUpRoom) return game.iface->InventoryHas(record->zz_gate);
  if (record->type == game::HintType::kWin &&
      game.smart_hint->GetNearestPrg_InMgHo(record->zz) != event) {
    return false;
  }
  return rooms.contains(record->room) &&
         (record->zz.empty() || game::Enabled(game.scene[record->zz_gate]));
}

}  // namespace tools
