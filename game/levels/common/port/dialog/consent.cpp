// The question before the intro's film, as a phone asks it.

#include "game/levels/common/port/common/layout.h"
#include "game/levels/common/port/dialog/port_window.h"
#include "game/levels/common/port/port.h"
#include "platform/phone.h"

namespace game::port {
namespace {

class PortConsent : public PortWindow {
 public:
  explicit PortConsent(Game& game) : PortWindow(game, "gdpr") {}

  void Open(const std::string&) override {
    // Other platforms and languages keep the text that came with the window.
    if (game_.engine.machine.platform == "ios" && game_.port->ios_lang() == "en") {
      scene["txt_dialog_gdpr"].text = "str_gdpr_text_info_ios";
    }
    SetObjectsCentered(scene, {"spr_dialog_gdpr_studio_icon", "txt_dialog_gdpr_title"});
  }

  void Back() override {}  // only accepting lets the intro go on
  Point Place() const override { return {512, 334}; }

 private:
  // The two links leave the question open; only accepting closes it.
  void Press(const std::string& button) override {
    if (button == "privacypolicy") {
      game_.dialogs->PolicyDown();
    } else if (button == "termsofuse") {
      game_.dialogs->TermsDown();
    } else if (button == "accept") {
      Accept();
    }
  }

  void Accept() {
    // The consent is set before the next step and the analytics, so that whatever they start comes
    // after it. The entry for showing the question is also sent here and not in Open, so this
    // class reports nothing until the player accepts.
    game_.engine.phone->SetConsent(true);
    if (game_.dialogs->gdprAcceptNextStep) game_.dialogs->gdprAcceptNextStep();
    Close();
    game_.engine.services->Analytics(33, "loader_gdpr_show", "1");
    game_.engine.services->Analytics(33, "loader_gdpr_ok", "2");
  }
};

}  // namespace

// The class is local to this file, so PortDialog makes it through this function.
std::unique_ptr<DialogWindow> MakePortConsent(Game& game) {
  return std::make_unique<PortConsent>(game);
}

}  // namespace game::port
