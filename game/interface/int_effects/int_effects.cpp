// The hint of hidden-object scenes: a sparkle on each thing that it shows.

#include "game/shared/interface/iface.h"
#include "game/shared/interface/widget.h"

namespace game::int_effects {
namespace {

constexpr double kShown = 3;  // seconds

class Effects : public Widget {
 public:
  explicit Effects(Game& game) : Widget(game, "int_effects") {}

  void Init(double depth) override {
    Widget::Init(depth);
    On("Command_Effect_ShowHoHint", [this](const Value& record) {
      for (const Value& target : engine::Field(record, "hint")) {
        const auto number = [&target](const char* field) {
          return engine::AsNumber(engine::Field(target, field)).value_or(0);
        };
        HoHintShowAnim(engine::AsString(engine::Field(target, "obj_name")).value_or(""),
                       {number("pos_x"), number("pos_y")},
                       engine::IsSet(engine::Field(target, "itempanel")));
      }
    });
  }

 private:
  /// Asked for again, it begins anew where it is.
  void HoHintShowAnim(const std::string& target, Point at, bool in_item_panel) {
    const std::string name = "pfx_int_effects_ho_hint_" + target;
    if (!scene.Exists(name)) {
      Object& emitter = scene.Create(name, engine::Kind::kEmitter);
      emitter.res = "assets/interface/resources/effects_ho_hint";
      emitter.input = false;
      emitter.pos_x = at.x;
      emitter.pos_y = at.y;
      emitter.AttachTo(skin());
    }
    Object& emitter = scene[name];
    if (in_item_panel) game_.iface->ItemShowObject(target);
    if (in_item_panel || target.find("_taskpanel_") != target.npos) {  // it moves with the panel
      emitter.pos_x = emitter.pos_y = 0;
      emitter.AttachTo(target);
    }
    emitter.RestartEmitter();
    emitter.StartTimer(kShown, [&emitter] { emitter.Delete(); });
    root().StartTimer(kShown);  // as long as anything glitters
  }
};

const Registration kModule("assets/interface/int_effects/int_effects", Make<Effects>);

}  // namespace
}  // namespace game::int_effects
