#include "game/levels/common/anim.h"
#include "game/levels/common/flags.h"
#include "game/shared/navigation.h"
#include "game/shared/save.h"
#include "tests/workshop/workshop.h"

namespace workshop {
namespace {

constexpr const char* kThings[] = {"moth", "shell", "bell", "feather", "spool"};

/// Five things to find; the wick is wound around the last of them.
class Shelf : public Place {
 public:
  explicit Shelf(game::Game& game) : Place(game, "ho_shelf") {
    RegisterOperations(*this, {{"Find", &Shelf::Find}});
  }

  void Init() override {
    game_.chapter.relations["ho_shelf"] = {.exitroom = "rm_attic"};
    AtOnce("win_shelf", [this] {
      if (Done("win_shelf")) Give("inv_wick");
      if (Done("win_shelf")) scene["gho_attic_shelf"].Delete();
    });
    After("win_shelf", [this] {
      for (const char* thing : kThings) {
        if (game_.flags->IsFindedTask("shelf", thing)) ShowFound(thing);
      }
    });
    for (int i = 0; i < 5; ++i) {
      scene["txt_shelf_" + std::to_string(i + 1)].text = std::string("ho_task_") + kThings[i];
    }
  }

  void PreOpen() override {
    Place::PreOpen();
    if (!game_.flags->IsEventStart("win_shelf")) game_.flags->InitHo("shelf");
  }

 private:
  void Find(const std::string& thing) {
    auto& found = game_.save.Event(game_.chapter.progress, "win_shelf")->found;
    const std::string object = "spr_shelf_" + thing;
    found.push_back({.task = thing, .object = object});
    scene[object].input = false;
    game_.anim->Scale(object, 1.6);
    game_.anim->Light(object, false, {.end = [this, thing] { ShowFound(thing); }});
    if (found.size() == std::size(kThings)) {
      Say({"bbt_win_shelf"}, [this] {
        Finish("win_shelf");
        game_.navigation->GotoRoom("rm_attic");
      });
    }
  }

  void ShowFound(const std::string& thing) {
    scene["spr_shelf_" + thing].Delete();
    const auto place = std::find(std::begin(kThings), std::end(kThings), thing);
    scene["txt_shelf_" + std::to_string(place - std::begin(kThings) + 1)].alp = 0.3;
  }
};

const game::Registration kModule("assets/levels/workshop/ho_shelf/mod_shelf", game::Make<Shelf>);

}  // namespace
}  // namespace workshop
