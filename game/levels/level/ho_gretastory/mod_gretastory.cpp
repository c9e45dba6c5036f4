// Inside Greta's cupboard. Her diary reads itself aloud, and turns a page when the three things
// that the page speaks of have been found.

#include <algorithm>
#include <array>

#include "game/levels/common/locks.h"
#include "game/levels/common/motion/anim.h"
#include "game/levels/common/search/search.h"
#include "game/levels/common/sound/sound.h"
#include "game/levels/common/story/flags.h"
#include "game/levels/common/timers.h"
#include "game/shared/save.h"

namespace game::greta_story {
namespace {

// Tells a search as a story in four pages, each of which offers three of the twelve things. The
// page isn't kept on its own: it is worked out from the finds, on opening and after each find, and
// then written into the record of win_gretastory. Init closes the things of all pages, PreOpen
// works out the page and opens its things, and Open starts the voice. A find that completes a page
// blends one picture into the next under a lock, and only then are the new things offered and the
// new page read.
constexpr int kPages = 4;
constexpr double kTurnTime = 1;

using Tasks = std::array<std::string, 3>;
// A row is a page, so the order of the rows is the order in which things can be found. The place
// within a row decides which of param0 to param2 colours the word. Each thing of the search stands
// here once; Offer wouldn't switch one that was left out.
const std::array<Tasks, kPages> kTasks{
    {{"ddd", "eee", "fff"}, {"iii", "jjj", "lll"}, {"ggg", "hhh", "kkk"}, {"aaa", "bbb", "ccc"}}};
// Pages count from 1 and rows from 0, so page 4 reads row 3. For page 0 or 5 at() throws instead
// of reading beside the table.
const Tasks& TasksOf(int page) { return kTasks.at(static_cast<size_t>(page - 1)); }

constexpr const char* kPicture = "spr_gretastory_icon";
constexpr const char* kOldPicture = "spr_gretastory_icon_change";
constexpr const char* kLocket = "dlg_gretastory_greta_lipsing_root";

std::string PictureOf(int page) {
  return "assets/levels/level/ho_gretastory/" + std::to_string(page);
}
std::string Face(int page) {
  return "vid_gretastory_vid_gretastory_greta_" + std::to_string(page) + "_voc";
}
std::string Cover(const std::string& task) {
  return "gfx_gretastory_unmark_click_" + task + "_zone";
}

// The zone takes its name from Cover, as Offer does, so that opening or closing a page reaches the
// same object that this unlock waits on.
Unlock Covered(const std::string& task, const std::string& sound) {
  const std::string anim = "anm_gretastory_anm_click_" + task, function = "click_" + task;
  return {.thing = task,
          .zone = Cover(task),
          .action = {Play(anim, function, sound), Fade("spr_gretastory_" + task, 1, 0.2)},
          .end = {LastFrame(anim, function)}};
}

class GretaStory : public StoryPlace {
 public:
  explicit GretaStory(Game& game) : StoryPlace(game, "ho_gretastory") {}

  void Init() override {
    EnteredFrom("rm_zavezegretaroom")
        .Add(Search{.things = {{"aaa"},
                               {"bbb"},
                               {"ccc"},
                               {"ddd"},
                               {"eee"},
                               {"fff"},
                               {"ggg"},
                               {"hhh"},
                               {"iii"},
                               {"jjj"},
                               {"kkk"},
                               {"lll"}},
                    .unlocks = {Covered("ccc", "aud_open_mail_ho_gretastory"),
                                Covered("eee", "aud_open_veil_ho_gretastory"),
                                Covered("fff", "aud_open_box_ho_gretastory")},
                    .reward = "inv_schoolbadge",
                    .ambience = "aud_ho_zavezegretaroom_env",
                    .tutorial = "tutorial_newho2"});
    // PreOpen opens just the current page, so the others have to be closed here, or their things
    // could be clicked before their turn.
    for (int page = 1; page <= kPages; ++page) Offer(page, false);

    Trinket("pencil1", "aud_xx_pencil_ho_gretastory1");
    Trinket("pencil2", "aud_xx_pencil_ho_gretastory2");
    Trinket("pencil3", "aud_xx_pencil_ho_gretastory3");
    Trinket("earring", "aud_xx_heartjewelry_ho_gretastory");
    Trinket("bracelet", "aud_xx_jewelry_ho_gretastory");
  }

  void PreOpen() override {
    // This has to be a copy: KeepPage overwrites the record, and a reference would compare the new
    // state with itself.
    const Value saved = Record().state;
    KeepPage();
    // Null means that no page was saved yet, which is no mismatch.
    if (!saved.is_null() && saved != Record().state) {
      game_.LogTrace({"WARNING! The page of win_gretastory doesn't fit its finds."});
    }
    ShowPage();
  }

  void Open() override { Speak(); }
  void Close() override { game_.sounds->SoundVoiceStop(); }
  void HoComplete() override { game_.sounds->SoundVoiceStop(); }

  void ItemFound(const std::string&, const std::string&) override {
    // This comes while page_ is still the old page, so that its third word changes colour and the
    // count shows 3/3 for as long as the page turns.
    WritePage();
    const int read = page_;
    KeepPage();
    // Either the page still lacks something or it was the last one: KeepPage stops at kPages, so
    // the final find turns nothing.
    if (page_ == read) return;
    game_.locks->Lock(true);
    // The old picture takes on the page just read and covers the change below it. The blend and
    // the timer share kTurnTime, so ShowPage hides the old picture as the blend ends.
    scene[kOldPicture].res = PictureOf(read);
    scene[kPicture].res = PictureOf(page_);
    game_.anim->SwitchByAlpha(kOldPicture, kPicture, kTurnTime);
    game_.timers->StartTimer(kTurnTime, [this] {
      game_.locks->Lock(false);
      ShowPage();
      Speak();
    });
  }

 private:
  // The animation and its place differ only in the prefix: "earring" gives
  // anm_gretastory_anm_click_earring and obj_gretastory_anm_click_earring.
  void Trinket(const std::string& name, const std::string& sound) {
    const std::string prop = "gretastory_anm_click_" + name;
    Here().Add(
        Touch{.name = "anm_" + prop, .place = "obj_" + prop, .function = "click", .sound = sound});
  }

  // The reference leads into the save itself, so that what KeepPage assigns to the state is kept.
  Progress& Record() const { return *game_.save.Event(game_.chapter.progress, "win_gretastory"); }
  bool IsFound(const std::string& task) const {
    return game_.flags->GetFindedTaskCount("gretastory", task) > 0;
  }
  auto FoundOn(int page) const {
    return std::ranges::count_if(TasksOf(page), [this](const auto& task) { return IsFound(task); });
  }

  /// The page follows from the finds, so that no save can open one that can't be finished.
  void KeepPage() {
    // The walk starts at 1 each time. With ddd, eee, fff and iii found, page 1 counts three and is
    // passed, while page 2 counts one and stays open.
    page_ = 1;
    while (page_ < kPages && FoundOn(page_) == std::ssize(TasksOf(page_))) ++page_;
    Record().state = {{"page", page_}};
  }

  /// A thing answers only while its page is open; one that is covered, through its cover.
  void Offer(int page, bool on) {
    for (const std::string& task : TasksOf(page)) {
      Object& cover = scene.Optional(Cover(task));
      // Where the scene has a zone, as for eee, the zone is switched and the sprite is left alone;
      // a thing without one is switched itself.
      Object& object = cover ? cover : scene["spr_gretastory_" + task];
      object.input = object.active = on;
    }
  }

  void ShowPage() {
    Offer(page_, true);
    // The locket shows one face at a time, so the face of the page before has to go first.
    for (Object* face : scene[kLocket].Children()) face->Detach();
    scene[Face(page_)].AttachTo(kLocket);
    scene[kOldPicture].alp = 0;
    scene[kPicture].res = PictureOf(page_);
    WritePage();
  }

  void WritePage() {
    Object& text = scene["txt_gretastory_taskpanel"];
    text.text = "tsk_gretastory_" + std::to_string(page_);
    // How much red each of its three words has: gold turns green.
    const auto red = [this](size_t i) { return IsFound(TasksOf(page_)[i]) ? "0.35" : "1"; };
    text.param0 = red(0);
    text.param1 = red(1);
    text.param2 = red(2);
    scene["txt_gretastory_count"].text = std::to_string(FoundOn(page_)) + "/3";
  }

  void Speak() {
    game_.sounds->SoundVoiceStop();
    // Both keys hold the alpha at 1 and name no time. What matters is the callback, which starts
    // the video and the voice together so that the lips match.
    scene[Face(page_)].Animate("alp", {{.a = 1}, {.a = 1}}, [this] {
      scene[Face(page_)].PlayVideo();
      game_.sounds->SoundVoice("aud_ho_gretastory_" + std::to_string(page_) + "_voc");
    });
  }

  int page_ = 1;
};

const Registration kModule("assets/levels/level/ho_gretastory/mod_gretastory", Make<GretaStory>);

}  // namespace
}  // namespace game::greta_story
