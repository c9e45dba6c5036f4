#include "tools/player/session.h"

#include <algorithm>
#include <cmath>
#include <map>
#include <stdexcept>

#include "game/levels/common/hint/hints.h"
#include "game/levels/common/puzzle/puzzle_zoom.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/names.h"
#include "game/shared/navigation.h"
#include "game/shared/profiles.h"
#include "game/shared/rooms.h"
#include "game/shared/save.h"
#include "game/shared/zones.h"
#include "platform/phone.h"
#include "platform/value.h"

namespace tools {

bool IsError(std::string_view line) {
  // The map calls it an error when it shows a page on which everything is done.
  if (line == "ERROR: Map Not Have Tasks !") return false;
  return line.starts_with("ERROR") || line.starts_with("FATAL");
}

using engine::Object;

namespace {

/// What the player sees of an object and can do with it.
struct Sight {
  std::string line = "gone";
  const Object* still = nullptr;  // itself, unless something moves it
};
using Look = std::map<std::string, Sight>;  // by name

/// Where it is and how it looks there, as far as the two differ.
std::pair<std::string, std::string> Compare(const Object& here, const Object& there) {
  constexpr double kSeen = 0.01, kCircle = 6.283185307179586;
  std::pair<std::string, std::string> differences;
  for (const char* property : {"pos_x", "pos_y", "pos_z", "ang", "scale_x", "scale_y", "width",
                               "height", "color_r", "color_g", "color_b", "res", "text"}) {
    const engine::Value a = here.Get(property), b = there.Get(property);
    if (a == b) continue;
    if (a.is_number()) {
      const double apart = a.get<double>() - b.get<double>();
      const bool turned = std::string_view(property) == "ang";
      if (std::abs(turned ? std::remainder(apart, kCircle) : apart) < kSeen) continue;
    }
    differences.first += std::string(", ") + property + " " + engine::ToText(a);
    differences.second += std::string(", ") + property + " " + engine::ToText(b);
  }
  return differences;
}

void Describe(const Object& place, Look& look) {
  for (const Object* object : place.Children()) {
    const std::string& name = object->name();
    if (name.ends_with("_focus")) continue;  // the lights of gates pulse, each in a time of its own
    if (name.starts_with("obj_hint_") || object->kind() == engine::Kind::kTimer) continue;
    if (object->kind() == engine::Kind::kEmitter && !object->playing()) continue;
    auto& [line, still] = look[name];
    line = object->input ? "input" : "no input";
    // A room's gates fade in one by one, and stand still meanwhile when a zone opens.
    const bool fades_in = place.name().starts_with("rm_") && name.starts_with("g");
    const double alp = fades_in ? 1 : object->alp;
    if (object->visible && alp > 0) {
      line += ", alpha " + engine::ToText(std::round(alp * 100) / 100);
      if (!object->animfunc.empty()) line += ", " + object->animfunc;
      // A film that idles stands wherever a zone has found it.
      if (!object->playing() && object->kind() != engine::Kind::kVideo)
        line += ", frame " + engine::ToText(object->ShownFrame());
      if (!object->moving()) still = object;
      Describe(*object, look);
    } else if (object->input) {
      line += ", hidden";
    } else {
      look.erase(name);  // as good as gone
    }
    // "gzz_yard_shed" leads to "zz_shed", as long as something is left to do there.
    if (name.starts_with("gzz_") && object->input) {
      Describe(object->scene().Optional("zz" + name.substr(name.rfind('_'))), look);
    }
  }
}

Look LookAround(const game::Game& game) {
  Look look;
  for (const std::string& item : game.iface->InventoryItems()) {
    look[item].line = game.scene[item].candrag ? "held" : "held, can't be dragged";
    Describe(game.scene[item], look);
    Describe(game.scene.Optional("inv_complex_" + game::ShortName(item)), look);
  }
  Describe(game.scene[game.rooms->GetCurrent()], look);
  for (const auto& [event, progress] : game.save.progress[game.chapter.progress].events) {
    if (progress.done) look[event].line = "done";
  }
  return look;
}

/// Where the last of the events happens; for a close-up, where the player was before.
std::optional<std::string> RoomOf(const game::Game& game, const std::vector<std::string>& events) {
  for (auto event = events.rbegin(); event != events.rend(); ++event) {
    std::vector<std::string> places;
    if (const game::HintRecord* hint = game.hints->Find(*event)) places = {hint->zz, hint->room};
    const bool left = event != events.rbegin() && !places.empty() && places[0].starts_with("ho_");
    if (left) places.erase(places.begin());  // nobody stays in a scene that he has won
    if (event->starts_with("opn_")) {
      for (const char* kind : {"rm_", "ho_", "mg_"})
        places.push_back(kind + game::ShortName(*event));
    }
    for (const std::string& place : places) {
      if (game.Place(place)) return place;
    }
  }
  return std::nullopt;
}

}  // namespace

Session::Session(std::filesystem::path assets) : assets_(std::move(assets)) {}

engine::Engine& Session::engine() const {
  if (!engine_) throw std::runtime_error("nothing runs: start a chapter first");
  return *engine_;
}

engine::Headless& Session::hand() {
  engine();
  return *hand_;
}

game::Game& Session::game() const {
  if (!run_ || !run_->game) throw std::runtime_error("no chapter runs: start one first");
  return *run_->game;
}

void Session::Boot() {
  recent_.clear();
  engine_ = std::make_unique<engine::Engine>(
      engine::Options{.assets = assets_, .saves = saves_.path(), .developer = true});
  const auto hear = [this](const std::string& line) {
    const bool in_file = line.starts_with(assets_.string());  // "FILE:LINE: what"
    if (in_file || IsError(line)) errors_.push_back(line);
    recent_.emplace_back(engine_->timeline.now(), line);
    if (recent_.size() > 12) recent_.pop_front();
  };
  std::ranges::for_each(engine_->log.lines(), hear);  // the tables have been read already
  engine_->log.sink = hear;
  faults_ = engine_->messages.Subscribe(
      "Event_Logic_Error",
      [this](const engine::Value& record) {
        if (!fault_) fault_ = engine::ToText(engine::Field(engine::Field(record, "error"), "text"));
      },
      engine::Lifetime::kRun);
  if (wide) engine_->SetWideScreen(true);
  if (!device.empty() && !engine_->phone->Become(device)) {
    throw std::runtime_error("there is no device " + device);
  }
  hand_.emplace(*engine_);
  run_ = std::make_unique<game::Run>(*engine_);
}

void Session::NewPlayer(const std::string& name, int game_mode) {
  run_.reset();
  engine_.reset();
  std::filesystem::remove_all(saves_.path());
  Boot();
  game::Launch(*run_);
  engine_->profiles.Add(name);
  game().profiles->ProfileSet(name, true);
  run_->save->gamemode = game_mode;
  game().profiles->Save();
}

void Session::StartChapter(const std::string& chapter,
                           const std::optional<std::string>& parameter) {
  if (!game::Chapters::Exists(chapter)) {
    throw std::runtime_error("there is no chapter " + chapter);
  }
  if (!run_) NewPlayer("Player", 0);
  chapter_ = chapter;
  engine_->RequestReload({chapter, parameter});
  hand_->Step();
}

void Session::StartAt(const std::string& chapter, const std::string& event) {
  StartChapter(chapter);
  const auto& story = game().chapter.progress_names;
  const auto at = std::ranges::find(story, event);
  if (at == story.end()) throw std::runtime_error("there is no event " + event);
  game().chapters->JumpTo({chapter, event, RoomOf(game(), {story.begin(), at + 1})});
  for (auto& [name, progress] : game().save.progress[game().chapter.progress].events) {
    if (name.starts_with("tutorial_")) progress.done = true;
  }
  game().profiles->Save();
  StartAgain(false);
}

void Session::StartAgain(bool closed) {
  if (closed) engine().Close();
  run_.reset();
  engine_.reset();
  Boot();
  if (chapter_.empty()) return game::Launch(*run_);
  game::Launch(*run_, engine::StartRequest{chapter_, std::nullopt});
}

void Session::Launch() {
  if (engine_) engine_->Close();
  chapter_.clear();
  StartAgain(false);
}

engine::Point Session::PlaceOf(const std::string& target) const {
  const Object& object = engine().scene.Optional(target);
  if (!object) throw std::runtime_error("expected " + target + " to drag to, was missing");
  return object.ScenePosition();
}

void Session::Drop(const std::string& item, const std::string& target) {
  game().iface->InventoryOpen();
  game().iface->InventoryShowObject(item);
  hand().Wait(0.4);  // until the bar and its slots stand still
  hand().Drag(hand().PointOn(item), PlaceOf(target));
}

std::vector<std::string> Session::ReplayDifferences() {
  constexpr double kSettled = 5;
  hand().Wait(kSettled);
  Session fresh(assets_);
  std::filesystem::copy(saves_.path(), fresh.saves_.path(),
                        std::filesystem::copy_options::recursive);
  fresh.chapter_ = game().chapter.name;
  fresh.wide = engine().machine.wide_screen;
  fresh.device = device;
  fresh.StartAgain(false);
  fresh.hand().Wait(kSettled);
  const auto zone = game().navigation->GetCurrentSubRoom();
  for (const auto& open : {game().zones->GetSubRoomOwner(zone.value_or("")), zone}) {
    if (!open) continue;
    fresh.game().navigation->GotoSubRoom(*open);
    fresh.hand().Wait(kSettled);
  }
  for (const auto& [event, board] : game().puzzles->boards) {
    if (!game().puzzles->IsOpen(event) || fresh.game().puzzles->IsOpen(event)) continue;
    fresh.game().puzzles->mmgZoomShow(event);
    fresh.hand().Wait(kSettled);
  }

  if (!fault_) fault_ = fresh.TakeFault();
  errors_.insert(errors_.end(), fresh.errors_.begin(), fresh.errors_.end());

  Look here = LookAround(game()), there = LookAround(fresh.game());
  std::vector<std::string> differences;
  for (const auto& [name, sight] : there) here.try_emplace(name);
  for (const auto& [name, sight] : here) {
    const Sight& loaded = there[name];
    std::pair<std::string, std::string> places;
    if (sight.still && loaded.still) places = Compare(*sight.still, *loaded.still);
    if (sight.line == loaded.line && places.first.empty()) continue;
    differences.push_back(name + ": " + sight.line + places.first + "; loaded: " + loaded.line +
                          places.second);
  }
  return differences;
}

std::string Session::RecentLog() const {
  std::string lines;
  for (const auto& [time, line] : recent_) {
    if (time >= engine_->timeline.now() - 1) lines += "    " + line + "\n";
  }
  return lines;
}

}  // namespace tools
