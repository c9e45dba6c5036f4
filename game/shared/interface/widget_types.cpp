/*
 * Ties the names that scene data uses for widgets to the module roots that Iface works with, and
 * registers the operations that take such names. A table of fixed pairs fills a registry, and the
 * operations that take a type turn it into a root through that registry before they call Iface.
 * CustomWidgetAdd writes new pairs into the same registry at run time, so a custom type is known
 * to the other operations once it has been added.
 */
#include "game/shared/interface/widget_types.h"

#include "game/shared/interface/iface.h"
#include "game/shared/operations.h"

namespace game {
namespace {

// The pointers refer to string literals, so a copy of an entry stays valid for as long as the
// program runs.
struct WidgetType {
  const char* type;
  const char* widget;
  const char* adder = nullptr;  // an operation that adds it, at depth 0 unless it is given one
};

// Entries without an adder come first, then those that also get an operation of their own. A type
// listed twice would keep the root of its later entry, since the registry is filled by assignment.
constexpr WidgetType kWidgetTypes[] = {
    {"InterfaceWidget_BlackBarText", "int_blackbartext"},
    {"InterfaceWidget_BtnGuide", "int_button_guide"},
    {"InterfaceWidget_BtnHint", "int_button_hint"},
    {"InterfaceWidget_BtnInfo", "int_button_info"},
    {"InterfaceWidget_BtnMap", "int_button_map"},
    {"InterfaceWidget_BtnMenu", "int_button_menu"},
    {"InterfaceWidget_BtnReset", "int_button_reset"},
    {"InterfaceWidget_BtnSkip", "int_button_skip"},
    {"InterfaceWidget_Dialog", "int_dialog"},
    {"InterfaceWidget_DialogCharacter", "int_dialog_character"},
    {"InterfaceWidget_DialogHo", "int_dialog_ho"},
    {"InterfaceWidget_DialogStory", "int_dialog_story"},
    {"InterfaceWidget_DialogVideo", "int_dialog_video"},
    {"InterfaceWidget_Effects", "int_effects"},
    {"InterfaceWidget_FrameSubroom", "int_frame_subroom"},
    {"InterfaceWidget_Inventory", "int_inventory"},
    {"InterfaceWidget_ItemPanel", "int_itempanel"},
    {"InterfaceWidget_Lock", "int_lock"},
    {"InterfaceWidget_Map", "int_map"},
    {"InterfaceWidget_Pause", "int_pause"},
    {"InterfaceWidget_Popup", "int_popup"},
    {"InterfaceWidget_StrategyGuide", "int_strategy_guide"},
    {"InterfaceWidget_TaskHeader", "int_taskheader"},
    {"InterfaceWidget_TaskPanel", "int_taskpanel"},
    {"InterfaceWidget_Tutorial", "int_tutorial"},
    {"InterfaceWidget_Window", "int_window"},

    {"InterfaceWidget_Btn_Diary", "int_button_diary", "Btn_DiaryAdd"},
    {"InterfaceWidget_Btn_Providence", "int_button_providence", "BtnProvideAdd"},
    {"InterfaceWidget_BtnLock", "int_button_lock", "ButtonLockAdd"},
    {"InterfaceWidget_Button_Task", "int_button_task", "ButtonTaskAdd"},
    {"InterfaceWidget_ComplexInv", "int_complex_inv", "ComplexInvAdd"},
    {"InterfaceWidget_Cube", "int_cube", "CubeAdd"},
    {"InterfaceWidget_Deploy_Inv", "int_deploy_inv", "DeployInvAdd"},
    {"InterfaceWidget_Dialog_Hint", "int_dialog_hint", "DialogHintAdd"},
    {"InterfaceWidget_Dialog_Task", "int_dialog_task", "DialogTaskAdd"},
    {"InterfaceWidget_Diary", "int_diary", "DiaryAdd"},
    {"InterfaceWidget_PanelHoPair", "int_panelhopair", "PanelhopairAdd"},
    {"InterfaceWidget_PanelNotification", "int_panel_notification", "PanelNotificationAdd"},
    {"InterfaceWidget_Panelsgm", "int_panelsgm", "PanelsgmAdd"},
    {"InterfaceWidget_Simon", "int_simon", "SimonAdd"},
};

}  // namespace

void AddWidgetOperations(Game& game, engine::Module& facade) {
  using std::optional, std::string;
  // Shared, because the operations registered below outlive this call and must all see the same
  // map, with the pairs that CustomWidgetAdd puts in later.
  const auto registry = std::make_shared<std::map<string, string>>();
  for (const WidgetType& each : kWidgetTypes) {
    (*registry)[each.type] = each.widget;
    if (!each.adder) continue;
    // The entry is captured by value, as the loop variable is gone when the operation runs.
    // CubeAdd without a depth thus adds "int_cube" at 0.
    RegisterOperations(facade, {{each.adder, [&game, each](optional<double> depth) {
                                   game.iface->WidgetAdd(each.widget, depth.value_or(0));
                                 }}});
  }

  // A name that is not a registered type passes unchanged, which is what lets callers give the
  // root itself: "InterfaceWidget_Map" and "int_map" both end as "int_map".
  const auto root = [registry](const string& type) {
    const auto found = registry->find(type);
    return found == registry->end() ? type : found->second;
  };
  RegisterOperations(
      facade,
      {{"WidgetAdd",
        [&game, root](string type, optional<double> depth, optional<string> path) {
          // The depth is handed on as an optional, so Iface can tell a missing depth from 0. The
          // adders of the table and CustomWidgetAdd turn a missing one into 0 first.
          game.iface->WidgetAdd(root(type), depth, path.value_or(""));
        }},
       {"CustomWidgetAdd",
        [&game, registry](string type, string path, string widget, optional<double> depth) {
          (*registry)[type] = widget;
          // The pair is stored before the widget is added, so the type can already be resolved if
          // anything asks for it while the widget loads. Adding the same type again with another
          // widget redirects it.
          game.iface->WidgetAdd(widget, depth.value_or(0), path);
        }},
       {"LockAdd", [&game] { game.iface->LockAdd(); }},
       // Rooms call these two whether or not their chapter has the button.
       {"BtnProvideShow", [&game] { CallIfLoaded(game, "int_button_providence", "Show"); }},
       {"BtnProvideHide", [&game] { CallIfLoaded(game, "int_button_providence", "Hide"); }},
       {"WidgetRemove", [&game, root](string type) { game.iface->WidgetRemove(root(type)); }},
       {"WidgetSetInput",
        [&game, root](string type, bool on) { game.iface->WidgetSetInput(root(type), on); }},
       {"WidgetSetVisible", [&game, root](string type, bool visible, optional<bool> fade) {
          game.iface->WidgetSetVisible(root(type), visible, fade.value_or(false));
        }}});
}

}  // namespace game
