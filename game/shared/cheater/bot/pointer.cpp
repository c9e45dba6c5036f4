/*
 * Turns the bot's wishes into pointer input: clicks on points and objects, and drags from one
 * object to another. A click on an object goes through BotClickLogger first, and the length of its
 * run decides how hard to try: plainly, on a twin object, with a search for a reachable point, by
 * calling the handlers directly, and at last not at all. A drag presses, moves and waits kCarried
 * seconds before DropAt lets go, so its end is told through a callback. Clicks and item drags
 * share the one chain in run_.
 */
#include <algorithm>
#include <cmath>
#include <sstream>

#include "game/levels/common/story/places.h"
#include "game/shared/cheater/bot/bot.h"
#include "game/shared/names.h"

namespace game::bot {
namespace {

constexpr double kCarried = 0.65;  // seconds from the press to the drop

/// The anchor, unless the input rectangle lies beside it or is turned.
Point ClickPoint(const Object& object) {
  const Point anchor = object.ScenePosition();
  if (!object.inputrect_on) return anchor;
  const double half_w = object.inputrect_w / 2, half_h = object.inputrect_h / 2;
  const Point middle{object.inputrect_x + half_w, object.inputrect_y + half_h};
  const double angle = object.World().angle();
  // With x at -20 and a width of 100 the middle is 30, less than the half width of 50, so the
  // rectangle covers the anchor and the anchor will do. With x at 10 the middle is 60, the anchor
  // lies outside, and the middle is clicked instead.
  if (angle == 0 && std::abs(middle.x) < half_w && std::abs(middle.y) < half_h) return anchor;
  return engine::Transform::Of(anchor, angle, 1, 1)(middle);
}

/// In the object's own frame: along both axes, then a lattice from the anchor outwards.
std::vector<Point> Probes(engine::Size area) {
  std::vector<Point> probes;
  // Rounding up keeps both steps at 1 or more for a positive area. An area of 200 by 100 gives
  // steps of 20 and 10, halves of 10 and 5, and ten columns and rows, so the lattice below reaches
  // 10 * 10 = 100 and 10 * 5 = 50, the edges of the area.
  const double step_x = std::ceil(area.w / 10), step_y = std::ceil(area.h / 10);
  const double half_x = std::ceil(step_x / 2), half_y = std::ceil(step_y / 2);
  const double columns = area.w / step_x, rows = area.h / step_y;
  for (double y = -rows; y <= rows; y += step_y) probes.push_back({0, y});
  for (double x = -columns; x <= columns; x += step_x) probes.push_back({x, 0});
  for (int row = 1; row <= rows; ++row) {
    for (int column = 1; column <= columns; ++column) {
      for (double u = -half_x; u <= half_x; u += step_x) {
        for (double v = -half_y; v <= half_y; v += step_y) probes.push_back({column * u, row * v});
      }
    }
  }
  return probes;
}

}  // namespace

void Bot::BotMouseClick(Point at) {
  BotMouseDown(at);
  BotMouseUp(at);
}

void Bot::ClickAt(Point at) {
  BotMouseMove(at);
  BotMouseClick(at);
}

// --- clicks

int Bot::BotClickLogger(const std::string& object) {
  auto& chain = run_.BotClickLoggerChain;
  const auto other = std::find_if(chain.rbegin(), chain.rend(),
                                  [&](const std::string& name) { return name != object; });
  // Counts the entries of this name at the end of the chain, before push_back can invalidate the
  // iterators. With a, b, b in the chain, another b returns 2 and an a returns 0.
  const auto before = static_cast<int>(other - chain.rbegin());
  chain.push_back(object);
  return before;
}

// True means that input was sent, not that the object reacted. With the defaults 4 and 6, the
// first three clicks in a row are plain, the fourth aims at the gfx_ twin if there is one, the
// fifth also searches for a point, the sixth calls the handlers and the seventh is refused, until
// another name enters the chain.
bool Bot::BotTryObjClick(const std::string& object, bool fake, const std::string& error) {
  if (!HasInput(object)) {
    BotLog("BotTryObjClick: '" + object + "' - объект не существует или Input выключен" + "\n\n\t" +
           " WARNING: возможно забыли включить ld.Lock в сложном действии " + "\n");
    return false;
  }
  const int before = BotClickLogger(object);
  if (before >= settings_.clicks_before_stop) return false;

  Object* aim = &scene[object];
  if (before == settings_.clicks_before_fake - 1) {
    if (Object& twin = scene.Optional("gfx_" + ShortName(object))) aim = &twin;
  } else if (before == settings_.clicks_before_fake) {
    BotTryObjClick_FindClickablePoint(*aim);
  } else if (before > settings_.clicks_before_fake) {
    BotLog("BotTryObjClick: prg_current >> '" + BotGetNextProgresName().value_or("nil") +
           "'; object >> '" + object +
           "' - стандартный клик не удался (BOT_CLICKS_BEFORE_FAKE), возможно кликаем в прозрачку "
           "или объект перекрыт, пытаемся дёрнуть события объекта");
    if (!error.empty()) BotLog(error);
    fake = true;
  }

  if (!fake) {
    ClickAt(ClickPoint(*aim));
    return true;
  }
  // Copies, for a handler may replace the next one or delete its object.
  const engine::Pointer pointer{aim, ClickPoint(*aim)};
  for (const engine::Handler& handler :
       {aim->on_enter, aim->on_press, aim->on_release, aim->on_leave}) {
    if (handler) handler(pointer);
  }
  return true;
}

/// The probes only ask the scene what a press would hit, so none of them can move anything.
void Bot::BotTryObjClick_FindClickablePoint(const Object& object) {
  const engine::Size area = object.inputrect_on
                                ? engine::Size{object.inputrect_w, object.inputrect_h}
                                : object.DrawnSize();
  if (area.w <= 0 || area.h <= 0) return;
  const engine::Transform world = object.World();
  std::optional<Point> found;
  int all = 0, hits = 0;
  for (const Point& probe : Probes(area)) {
    const Object* hit = scene.Hit(world(probe));
    if (hit) ++all;
    if (hit == &object && ++hits == 1) found = world(probe);
  }
  if (!found) return;

  std::ostringstream summary, where;
  summary << "BOT WARNING: Clickable point finded >> " << '\n'
          << "Проверено точек >> " << all << " из " << area.w * area.h << '\n'
          << "Всего найдено кликабельных точек объекта >> " << hits << " ( " << 100.0 * hits / all
          << " percents )";
  const auto tell = [&where](const char* what, Point at) {
    where << what << ' ' << at.x << ' ' << at.y << "; ";
  };
  tell("point", *found);
  tell("from", world({-area.w / 2, -area.h / 2}));
  tell("to", world({area.w / 2, area.h / 2}));
  tell("centre", world({}));
  tell("size", {area.w, area.h});
  // Put off, so that it follows the plain click that BotTryObjClick still makes. It captures text
  // and a point but not the object, which may be gone by then.
  After(0, [this, at = *found, summary = summary.str(), where = where.str() + object.name()] {
    game_.LogTrace({summary});
    game_.LogTrace({where});
    ClickAt(at);
  });
}

// --- drags

bool Bot::BotTryObjUse(const std::string& item, const std::string& place, const Callback& end) {
  const auto log = [this](const std::string& object, const char* text) {
    BotLog("BotTryObjUse: '" + object + text);
  };
  Object& object = scene.Optional(item);
  if (!object) {
    log(item, "' - объкт для драга не существует или Input/Drag выключен");
    return false;
  }
  if (object.input && object.candrag) {
    if (!scene.Exists(place)) {
      log(place, "' - места применения не существует");
      return false;
    }
    if (BotClickLogger(item) >= settings_.clicks_before_stop) return false;
    TryObjDragDrop(item, place, end);
    return true;
  }

  // It may still be on its way into the bar.
  if (int& tries = run_.BotTryObjUse_activator[item]; tries <= 2) {
    // Three calls pass without a change, the fourth turns Input on if it is off, and Drag has its
    // turn after that. An item with both off is dragged at the sixth call at the earliest.
    ++tries;
  } else if (!object.input) {
    log(item, "' - у объекта для драга выключен Input, включаем програмно");
    object.input = true;
  } else {
    log(item, "' - у объекта для драга выключен Drag, включаем програмно");
    object.candrag = true;
  }
  // Nothing was dragged, but end runs all the same, since the caller leaves the scheduling of its
  // next step to it.
  if (end) end();
  return true;
}

// Both objects must exist on entry. After the wait they are looked up again by name, while the
// drop point stays as measured here.
void Bot::TryObjDragDrop(const std::string& item, const std::string& place, const Callback& end) {
  const Point to = scene[place].ScenePosition();
  BotMouseDown(scene[item].ScenePosition());
  BotMouseMove(to);
  After(kCarried, [=, this] {
    DropAt(scene[item], to,
           [this, place](const Object& parent) { return scene[place].PositionIn(parent); });
    if (end) end();
  });
}

void Bot::BotMouseDragDrop(Point take, Point drop) {
  BotMouseDown(take);
  BotMouseMove(drop);
  After(kCarried, [this, drop] {
    // Not by the drag layer, where an item of the bar hangs inside its holder.
    if (Object* carried = game_.engine.input.dragged())
      DropAt(*carried, drop, [drop](const Object&) { return drop; });
  });
}

/// While the game looks at the drop, the object rests exactly where it was meant to go.
void Bot::DropAt(Object& dragged, Point at, std::function<Point(const Object&)> resting) {
  if (dragged) {
    dragged.on_drop = [own = dragged.on_drop,
                       resting = std::move(resting)](const engine::Pointer& pointer) {
      Object& object = *pointer.sender;
      const Point home{object.pos_x, object.pos_y};
      const auto put = [&object](Point place) {
        object.pos_x = place.x;
        object.pos_y = place.y;
      };
      object.on_drop = own;
      put(resting(*object.parent()));
      if (own) own(pointer);
      put(home);
    };
  }
  // An object with realdrag is dropped by releasing the button, any other by a second press.
  dragged.realdrag ? BotMouseUp(at) : BotMouseDown(at);
}

}  // namespace game::bot
