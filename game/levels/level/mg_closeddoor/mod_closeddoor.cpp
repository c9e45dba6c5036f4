/*
 * Sets up a door puzzle that is reached from one room. Three gems go into their sockets first, and
 * the star can be turned to only after that, with the door left open once it is won. A bookmark on
 * the same door is a separate chain of click and take, independent of the gems. The names of
 * events, sockets and circles are built from the colours, so the spelling of a colour has to agree
 * in all of them.
 */
#include "game/levels/level/mg_closeddoor/star_board.h"

namespace game::closeddoor {
namespace {

/// The door of the conference room. Three gems are missing from its star.
class ClosedDoor : public StoryPlace {
 public:
  explicit ClosedDoor(Game& game) : StoryPlace(game, "mg_closeddoor") {}

  void Init() override {
    Spot door = EnteredFrom("rm_mysteryroom");
    Bookmark(door);
    door.Add(Element("blue", "4_1"));
    door.Add(Element("green", "3_1"));
    door.Add(Element("red", "4_2"));
    for (const std::string colour : {"blue", "green", "red"}) {
      // The three gems are listed at each socket, so a gem tried at the wrong one gets a remark
      // too.
      door.Add(Nearly{.items = {"inv_blueelement", "inv_greenelement", "inv_redelement"},
                      .place = "gfx_closeddoor_" + colour + "element_zone",
                      .text = "closeddoor_other_socket"});
    }
    // The board takes input once the three gems are in, and loses it again when the puzzle is won.
    door.Add(Puzzle{.event = "win_closeddoor",
                    .after = {"use_blueelement", "use_greenelement", "use_redelement"},
                    .board = std::make_shared<StarBoard>(game_),
                    .end = {LastFrame("anm_closeddoor_anm_open", "open")},
                    .logic = {Input("obj_closeddoor_game", false)},
                    .ready = {Input("obj_closeddoor_game")}});
  }

 private:
  /// It is within reach from the start: two of the gems lie behind the library that it opens.
  static void Bookmark(Spot& door) {
    const std::string small = "spr_closeddoor_bookmark", big = "spr_closeddoor_bookmark_big";
    // The large picture is shown before the two fades, so it can come up while the small one goes.
    // The end sets the same result outright: small one removed, large one opaque and ready to be
    // taken.
    door.Add(Click{.event = "clk_bookmark",
                   .action = {Show(big), Together({Fade(small, 0, 0.4), Fade(big, 1, 0.4)})},
                   .beg = {Remove("spr_closeddoor_bookmark_sh")},
                   .end = {Remove(small), Alpha(big, 1)},
                   .logic = {Enable(big)},
                   .next = {"get_bookmark"}});
    door.Add(
        Take{.event = "get_bookmark", .object = big, .beg = {Remove("gfx_closeddoor_bookmark")}});
  }

  // For blue with circle 4_1, the event is use_blueelement and the socket anm_closeddoor_anm_blue.
  // At the end the animated socket is removed and obj_closeddoor_symbol_circle_4_1 takes its
  // place.
  Use Element(const std::string& colour, const std::string& circle) {
    const std::string socket = "anm_closeddoor_anm_" + colour;
    // The socket is raised before its animation plays, so that it isn't covered by what lies
    // lower.
    return {.event = "use_" + colour + "element",
            .before = [=, this] { scene[socket].pos_z = 10; },
            .action = {Play(socket, "use_element_" + colour,
                            "aud_use_" + colour + "_element_mgcloseddoor")},
            .end = {Remove(socket), Show("obj_closeddoor_symbol_circle_" + circle)},
            .need = Need{socket, "idle_element_" + colour, "aud_xx_elements_mgcloseddoor"}};
  }
};

const Registration kModule("assets/levels/level/mg_closeddoor/mod_closeddoor", Make<ClosedDoor>);

}  // namespace
}  // namespace game::closeddoor
