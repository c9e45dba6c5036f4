/*
 * Registers the office under its module path and puts its parts together. Init adds the events of
 * each zone, while PreOpen starts the ambience and restores the cups from the save.
 */
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/level/rm_teacheroffice/office.h"

namespace game::teacheroffice {
namespace {

const Registration kModule("assets/levels/level/rm_teacheroffice/mod_teacheroffice", Make<Office>);

}  // namespace

void Office::Init() {
  Spot office = Here();
  office.Add(Arrival{});
  Table();
  Awards();
  Cache();
  TowerDoor();
  Cat();
  scene["anm_teacheroffice_anm_zaveze"].Play("zaveze");
  // Once the sketches are solved there is nothing to go back for, so the gate that the stamp
  // opened is disabled.
  office.Add(React{.event = "win_sketches", .end = {Disable("gho_teacheroffice_sketches")}});
  office.Add(
      React{.event = "opn_tower",
            .end = {Remove("anm_teacheroffice_anm_zaveze", "obj_teacheroffice_zaveze_bbt")}});
}

void Office::PreOpen() {
  PlayAmbience();
  PrepareCups();
  // Completes the task if the puzzle is won but its task isn't marked yet; the second check keeps
  // it from being set again.
  if (game_.flags->Done("win_sketches") && !game_.flags->Done("win_sketches_task")) {
    game_.flags->SetEventDone("win_sketches_task");
  }
}

/// The cat growls, or it snores.
void Office::PlayAmbience() {
  // Also called after the flashback, which stops the ambience.
  const bool asleep = game_.flags->Done("use_sleepysolution");
  game_.sounds->SoundEnv(asleep ? "aud_teacheroffice2_env" : "aud_teacheroffice_env");
}

void Office::LeaveToPuzzle(const std::string& click_zone) {
  Object& zone = scene[click_zone];
  zone.on_press = zone.on_enter = zone.on_leave = nullptr;
}

}  // namespace game::teacheroffice
