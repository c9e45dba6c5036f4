#pragma once

#include <string>

#include "game/shared/game.h"

namespace game::bot {

/// The configuration's "bot.NAME"; a value that is missing, or no number where one belongs, leaves
/// the default.
struct Settings {
  Settings() = default;
  explicit Settings(Game& game);

  bool no_hint_skip = true;  // an event without a hint record is set aside, not given up
  double step_wait = 1.4;    // seconds
  double lock_wait_time = 0.4;
  double clicks_before_fake = 4, clicks_before_stop = 6;  // in a row on one object
  double game_lock_check_max = 200;
  double game_prg_repiats_count = 100;  // steps on one event
  double use_place_clicks = 1;          // with empty hands, before each use
  bool allow_skip = false;              // what it fails at is marked done
  double screenshot_steps_wait = 0;
  bool hint_on_step = true;
  double hint_screenshot_time = -1;
  double all_objs_touch = 1;  // clicks on everything that the story doesn't need
  double speed = 5;
  double start = 0;  // above 0: starts by itself with that F key, and quits at the end
  bool stop_on_mg = false;
  double force_quit = 0;  // trips to the menu and back, for each event
  double map_open = 0;    // for each event and place
  bool auto_bonus = false;
};

std::string BotGetConfigParam(const Game& game, const std::string& name);  // "" when not set

}  // namespace game::bot
