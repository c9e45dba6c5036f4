/*
 * Reads the bot's settings from the configuration as text and writes them into the fields through
 * two tables of names and references. A field that is in neither table can't be set from the
 * configuration and keeps its initializer.
 */
#include "game/shared/cheater/bot/settings.h"

namespace game::bot {

std::string BotGetConfigParam(const Game& game, const std::string& name) {
  return game.engine.config.Text("bot." + name);
}

Settings::Settings(Game& game) {
  const std::pair<const char*, bool&> switches[] = {{"no_hint_skip", no_hint_skip},
                                                    {"allow_skip", allow_skip},
                                                    {"hint_on_step", hint_on_step},
                                                    {"stop_on_mg", stop_on_mg},
                                                    {"auto_bonus", auto_bonus}};
  for (const auto& [name, on] : switches) {
    // Just the exact text "true" switches on. Other text that isn't empty, such as "1" or "True",
    // switches off, even where the default is on.
    if (const std::string text = BotGetConfigParam(game, name); !text.empty()) on = text == "true";
  }

  const std::pair<const char*, double&> numbers[] = {
      {"step_wait", step_wait},
      {"lock_wait_time", lock_wait_time},
      {"clicks_before_fake", clicks_before_fake},
      {"clicks_before_stop", clicks_before_stop},
      {"game_lock_check_max", game_lock_check_max},
      {"game_prg_repiats_count", game_prg_repiats_count},
      {"use_place_clicks", use_place_clicks},
      {"screenshot_steps_wait", screenshot_steps_wait},
      {"hint_screenshot_time", hint_screenshot_time},
      {"all_objs_touch", all_objs_touch},
      {"speed", speed},
      {"start", start},
      {"force_quit", force_quit},
      {"map_open", map_open}};
  for (const auto& [name, number] : numbers) {
    const std::string text = BotGetConfigParam(game, name);
    if (const auto read = engine::AsNumber(text)) {
      number = *read;
    } else if (!text.empty()) {
      // The initializers of the fields ran before this body, so a text that can't be read is
      // logged and the default stands.
      game.LogTrace({"WARNING: bot." + std::string(name) + " must be a number, not " + text});
    }
  }
}

}  // namespace game::bot
