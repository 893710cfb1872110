// Where the player picks one of the game's languages.
#pragma once
#include "ui/widgets/tab_controller.h"

namespace quorvel {

class LanguageSettingPopup : public Component {
 public:
  static inline Event<> closed;  // the settings show the language, too

  void OnSelectLanguage(const std::string& code);

 private:
  void Started() override;
  void Enabled() override { ShowCurrent(); }
  void Disabled() override { closed(); }
  void AddTab(std::size_t language);
  void ShowCurrent();

  Ref<Object> tabTemplate;
  Ref<Object> container;
  Ref<TabController> tabController;
  std::vector<Ref<TabHeader>> tabHeaders;  // in the order of the languages

  FIELDS(LanguageSettingPopup, Component, tabTemplate, container, tabController)
};

void UpdateAllTexts();  // of the scene and of all that outlives it, in the language that is chosen now

}  // namespace quorvel
