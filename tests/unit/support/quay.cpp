/*
 * Supplies a small playable chapter made of sprites, and the helpers with which a test plays it.
 * Starting the chapter runs Harbour, which fills in the chapter's data, adds widgets, initialises
 * the inventory module and then loads the level. Both places create their objects in the
 * constructor and add their steps in Init. The steps build on each other: the knife opens the
 * crate, the rope from it opens the bag, and the coin lies in the bag.
 */
#include "tests/unit/support/quay.h"

#include "game/levels/common/story/items.h"
#include "game/shared/chapters.h"
#include "game/shared/interface/iface.h"
#include "game/shared/navigation.h"

namespace game {
namespace {

Object& Put(Scene& scene, const std::string& name, const std::string& parent, Point at,
            engine::Size size = {60, 60}) {
  Object& object = scene.Create(name, engine::Kind::kSprite);
  object.pos_x = at.x;
  object.pos_y = at.y;
  object.width = size.w;
  object.height = size.h;
  if (!parent.empty()) object.AttachTo(parent);
  return object;
}

class Quay : public StoryPlace {
 public:
  explicit Quay(Game& game) : StoryPlace(game, "rm_quay") {
    Put(scene, "rm_quay", "", {}, {1024, 768});
    // Half of 1024 by 768: the picture is shifted to fill the screen, while the things in the room
    // still count from its corner.
    scene["rm_quay"].drawoff_x = 512;
    scene["rm_quay"].drawoff_y = 384;
    Put(scene, "spr_quay_knife", "rm_quay", {100, 100});
    Put(scene, "gfx_quay_knife_sail_zone", "rm_quay", {200, 100});
    // The sail lies on the same point as the zone for the knife, so it must not take the input
    // meant for that zone.
    Put(scene, "spr_quay_sail", "rm_quay", {200, 100}).input = false;
    Put(scene, "gzz_quay_crate", "rm_quay", {300, 100});
    Put(scene, "gzz_quay_net", "rm_quay", {400, 100});
    Put(scene, "gmg_quay_lock", "rm_quay", {500, 100});
    Put(scene, "zz_crate", "", {}, {600, 400});
    Put(scene, "spr_crate_rope", "zz_crate", {200, 0});
    Put(scene, "spr_crate_lid", "zz_crate", {0, 0}).input = false;
    Put(scene, "gfx_crate_knife_crate_zone", "zz_crate", {0, 0});
    Put(scene, "zz_net", "", {}, {600, 400});
    Put(scene, "gfx_net_knife_net_zone", "zz_net", {0, 0});
    Put(scene, "spr_quay_bag", "rm_quay", {700, 100});
    game.items->Bind({"rm_quay"});
  }

  void Init() override {
    Spot here = Here();
    // These steps name no object of their own, so names have to keep the pattern: get_knife goes
    // with spr_quay_knife, and use_knife_sail with gfx_quay_knife_sail_zone.
    here.Add(Take{.event = "get_knife"});
    here.Add(Take{.event = "get_bag", .draggable = false});
    here.Add(Use{.event = "use_knife_sail",
                 .item = "inv_knife",
                 .action = {Wait(0.5)},
                 .end = {Hide("spr_quay_sail")}});

    Spot crate = DefineZone("zz_crate");
    // The lid fades for half a second, and the end sets the same alpha of 0 as the lasting result.
    // This step also enables the rope, which get_rope below relies on.
    crate.Add(Use{.event = "use_knife_crate",
                  .item = "inv_knife",
                  .action = {Fade("spr_crate_lid", 0, 0.5)},
                  .end = {Alpha("spr_crate_lid", 0)},
                  .logic = {Enable("spr_crate_rope")},
                  .need = Need{.text = "need_crate"}});
    crate.Add(Take{.event = "get_rope"});
    game_.hints->Set("puzzle8", {.room = "rm_quay", .zz = "zz_crate", .zz_gate = "gzz_quay_crate"});

    DefineZone("zz_net").Add(
        Use{.event = "use_knife_net", .item = "inv_knife", .action = {Wait(0.2)}});
  }
};

/// The bag opens to a pull at its rope, and there is a coin inside.
class Things : public StoryPlace {
 public:
  explicit Things(Game& game) : StoryPlace(game, "harbour_inv") {
    // The picture is drawn 80 higher, and the things on it carry the same -80 to stay level with
    // its middle.
    Put(scene, "inv_complex_bag", "", {}, {600, 400}).drawoff_y = -80;
    Put(scene, "gfx_bag_rope_bag_zone", "inv_complex_bag", {-100, -80});
    Put(scene, "spr_bag_coin", "inv_complex_bag", {100, -80});
    for (const char* item : {"inv_knife", "inv_rope", "inv_bag", "inv_coin"})
      Put(scene, item, "", {});
    game.items->Bind({"inv_knife", "inv_rope", "inv_bag", "inv_coin"});
  }

  void Init() override {
    Spot bag = CloseUp("bag");
    bag.Add(Use{.event = "use_rope_bag",
                .item = "inv_rope",
                .action = {Wait(0.2)},
                .logic = {Enable("spr_bag_coin")}});
    bag.Add(Take{.event = "get_coin"});
  }
};

class Harbour : public ChapterModule {
 public:
  explicit Harbour(Game& game) : ChapterModule(game, "harbour") {}
  void Start(const std::optional<std::string>& parameter) override {
    game_.chapter = {
        .name = "harbour",
        .progress = "std",
        .room_names = {"rm_quay"},
        .progress_names = {"get_knife", "use_knife_sail", "use_knife_crate", "get_rope",
                           "use_knife_net", "get_bag", "use_rope_bag", "get_coin"}};
    game_.iface->WidgetAdd("int_complex_inv", 7);
    game_.iface->WidgetAdd("int_inventory", 9);
    // The inventory is not among the room names, so it is loaded and initialised by hand. The cast
    // to a reference throws std::bad_cast if the module is not a place.
    dynamic_cast<PlaceModule&>(*game_.LoadModule("assets/levels/harbour/mod_harbour_inv")).Init();
    game_.chapters->LevelLoad("rm_quay", parameter);
  }
};

const Registration kModules[] = {{"assets/levels/harbour/mod_harbour", Make<Harbour>},
                                 {"assets/levels/harbour/mod_harbour_inv", Make<Things>},
                                 {"assets/levels/harbour/rm_quay/mod_quay", Make<Quay>}};

}  // namespace

QuayTest::QuayTest() {
  session.NewPlayer("Ada", 0);
  session.StartChapter("harbour");
  Pass(5);  // gates fade in
}

void QuayTest::Click(const std::string& name) {
  session.hand().Click(session.hand().PointOn(name));
  Pass(0.6);  // until what was taken has flown in
}

void QuayTest::Open(const std::string& zone) {
  game().navigation->GotoSubRoom(zone);
  // Longer than the half second that a zone takes to open, so it stands on return.
  Pass(0.6);
}

std::string QuayTest::zone() { return game().navigation->GetCurrentSubRoom().value_or(""); }

int QuayTest::Heard(const std::string& name) { return game().engine.audio.Started(name); }

}  // namespace game
