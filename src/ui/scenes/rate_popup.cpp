#include "ui/scenes/rate_popup.h"

#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "core/time/time_helper.h"
#include "core/values/game_static.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/objects/log.h"
#include "engine/objects/random.h"
#include "ui/popups/common_popup.h"
#include "ui/scenes/menu_queue.h"

namespace quorvel {

REGISTER(RatePopup, ShowLikeQuestion, ShowLike, showUnlike, RateNow, RemindLater, NotRate)
REGISTER(UiUtil, NoticeAndOpenStore, OpenStore)
REGISTER(PrivacyPolicyUI, OnClick)

static constexpr const char* timePattern = "yyyy-MM-dd HH:mm:ss";

static bool WasAskedLately() {
  const auto last = DateTime::Parse(PlayerData::GetLastTimeShowRateGame(), timePattern);
  return last && Hours(std::chrono::abs(TimeHelper::GetNow() - *last)) < GameConfig.MIN_HOUR_TO_SHOW_RATE_APP;
}

void RatePopup::ShowAfterWin(int topPercent) {
  if (topPercent <= GameConfig.RATE_APP_TOP_PERCENT && !WasAskedLately()) RandomShow();
}

void RatePopup::RandomShow() {
  const bool rated = Kept<int>("Rated") == 1;
  engine::Log(std::string(" Is rate ") + (rated ? "True" : "False"));
  if (rated || GameConfig.GAME_URL().empty() || Dice().Int(0, 3) != 0) return;
  PlayerData::SetLastTimeShowRateGame(TimeHelper::GetNow().Text(timePattern));
  MenuQueue::Instance().OpenScreen("rate");
}

void RatePopup::ShowLikeQuestion() {
  Ask(enjoy, "Có chứ <3", &RatePopup::ShowLike, "Ghét vãi", &RatePopup::NotRate);
}
void RatePopup::ShowLike() {
  Ask(like, "Ngay và luôn", &RatePopup::RateNow, "Biến !!!", &RatePopup::RemindLater);
}
void RatePopup::showUnlike() {
  Ask(dont_like, "Ok, sure", &RatePopup::RateNow, "No, thanks", &RatePopup::RemindLater);
}

void RatePopup::Ask(const std::string& question, const std::string& yes, void (RatePopup::*onYes)(),
                    const std::string& no, void (RatePopup::*onNo)()) {
  status->SetText(Translated(question));
  auto offer = [this](Button& button, const std::string& text, void (RatePopup::*answer)()) {
    button.Owner().InChildren<Label>(true)->SetText(Translated(text));
    CommonUtils::ClearButtonListeners(button);
    button.onTap.Add(*this, [this, answer] { (this->*answer)(); });
  };
  offer(*btnYes, yes, onYes);
  offer(*btnNo, no, onNo);
}

void RatePopup::RateNow() {
  Close();
  GameStatic::openStore();
  Keep("Rated", 1);
}

void UiUtil::Enabled() { Owner().SetActive(!GameConfig.GAME_URL().empty()); }

void UiUtil::NoticeAndOpenStore() {
  auto open = [] {
    GameStatic::openStore();
    CommonPopup::ins().Hide();
  };
  CommonPopup::ins().Show("",
                          Translated("Please rate 5 star and add your mod name in review. We will try to add "
                                     "as soon as possible!"),
                          {{Translated("Yes"), open}, {Translated("No"), {}}}, true);
}

void UiUtil::OpenStore() { GameStatic::openStore(); }

void PrivacyPolicyUI::Started() { Owner().SetActive(!GameConfig.PRIVACY_POLICY_URL.empty()); }

void PrivacyPolicyUI::OnClick() { OpenLink(GameConfig.PRIVACY_POLICY_URL); }

}  // namespace quorvel
