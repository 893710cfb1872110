#include "ui/ui_commands.h"

#include <algorithm>
#include <stdexcept>

#include "core/setting_controller.h"
#include "core/text_translator.h"
#include "engine/driver/console.h"
#include "ui/common_popup.h"
#include "ui/language_setting_popup.h"
#include "ui/toast_manager.h"

namespace quorvel {

static std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
}

static void SpeakLanguage(const std::string& code) {
  auto& codes = GameConfig.LANGUAGES_CODE;
  auto found = std::ranges::find(codes, code);
  if (found == codes.end()) throw std::invalid_argument("there is no language " + code);
  SettingController::CurrentLanguage = int(found - codes.begin());
  UpdateAllTexts();
}

static void Ask(const std::string& message, int answers) {
  CommonPopup::Answers all{{Translated("Yes"), {}}, {Translated("No"), {}}, {"Use VPN", {}}, {"OK", {}}};
  all.resize(std::clamp(answers, 1, 4));
  CommonPopup::ins().Show("", Translated(message), all, true);
}

void AddUiCommands() {
  Console::Add("scene", "Open a scene: scene Home", [](const std::string& name) { Scenes::Load(name); });
  Console::Add("language", "Speak another language: language de", SpeakLanguage);
  Console::Add("ask", "Show a message with so many answers: ask \"Ready?\" 2", Ask);
  Console::Add("toast", "Show a short notice: toast Failed",
               [](const std::string& text) { ToastManager::Instance().showToast(Translated(text)); });
}

}  // namespace quorvel
