// Lucky draws for the tickets that songs bring. Each has a screen: a ring of gifts around whoever runs it.
//
//   Screens::Open("gacha", "pier-machine");
//   Screens::Open("gacha");  // the first one that the player can afford
#pragma once
#include "core/texts/text_translator_ui.h"
#include "economy/gacha.h"
#include "engine/media/clip.h"
#include "screens/shop/gacha_reward_probability_popup.h"
#include "ui/money/purse.h"

namespace quorvel {

class GachaPopup : public Page {
 public:
  void Show(const std::string& id) override;
  void DrawGacha();
  void ShowChances();
  void Leave();  // once the light has stopped
  bool IsDrawing() const { return drawing; }

 private:
  void Started() override;
  void Frame() override;

  void Fill();
  void UpdateInfo();
  void StartSpin();
  int FindTarget() const;
  void MoveLight();
  Routine End();
  void Tell();

  std::vector<Ref<GachaRewardItem>> listRewardUI;  // the ring, clockwise
  Ref<Label> title, descriptionText, numItemPerRoundText;
  Ref<Purse> playerItems;
  Ref<Image> iconItemInButton, buttonDrawImg;
  Ref<Object> buttonDrawEffect;
  ClipPtr drawSoundEff, stepSound;
  float stepInterval = 0.02f;  // seconds for which the light stays on one gift
  int minRounds = 5;           // that it runs before it may stop

  GachaMaster gachaMaster;
  std::optional<DrawnReward> drawn;
  std::shared_ptr<const Money> held;  // purses show what was drawn when the light has stopped
  bool drawing = false;
  int headIndex = 0, stepsLeft = 0;
  float spinTimer = 0;

  FIELDS(GachaPopup, Page, listRewardUI, title, descriptionText, numItemPerRoundText, playerItems,
         iconItemInButton, buttonDrawImg, buttonDrawEffect, drawSoundEff, stepSound, stepInterval, minRounds)
};

// Leads to one of the draws, and tells when there are tickets enough.
class GachaButton : public Component {
 public:
  void SetMaster(const GachaMaster& master);
  void Open();

 private:
  void UpdateInfo();

  Ref<Image> icon;
  Ref<InScriptTextTranslatorUI> caption;
  Ref<Object> mark;
  GachaMaster master;

  FIELDS(GachaButton, Component, icon, caption, mark)
};

// A button for each draw that is open now.
class GachaButtons : public Component {
  void Started() override;

  Ref<Object> gachaButton;  // copied

  FIELDS(GachaButtons, Component, gachaButton)
};

// In whatever menu the player comes back to, the first draw that they can afford opens by itself, once.
class GachaController : public Component {
  void Started() override;

  FIELDS(GachaController, Component)
};

}  // namespace quorvel
