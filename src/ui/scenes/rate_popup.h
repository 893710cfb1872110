// The screen "rate": asks now and then whether the player likes the game, and for a review if so.
#pragma once
#include "engine/widgets/button.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

namespace quorvel {

class RatePopup : public Page {
 public:
  // Old keys: players read what assets/texts/ has for them, in their language.
  static constexpr const char* enjoy = "Bạn yêu quí có thích trò chơi này hay cần thêm bài hát không?";
  static constexpr const char* like = "Hãy bình luận trên trang ứng dụng giúp mình nhé?";
  static constexpr const char* dont_like = "Méo thích thì thôi :))";

  void Show(const std::string&) override { ShowLikeQuestion(); }
  // Whoever belongs to the best few of a hundred is glad to be asked, but not every day.
  static void ShowAfterWin(int topPercent);
  static void RandomShow();  // one time in three, until the player has been on the store's page
  void ShowLikeQuestion();
  void ShowLike();
  void showUnlike();
  void RateNow();
  void RemindLater() { Close(); }
  void NotRate() { Close(); }

 private:
  void Ask(const std::string& question, const std::string& yes, void (RatePopup::*onYes)(),
           const std::string& no, void (RatePopup::*onNo)());

  Ref<Label> status;
  Ref<Button> btnYes, btnNo;

  FIELDS(RatePopup, Page, status, btnYes, btnNo)
};

// On a button that leads to the game's page in the store. Without such a page there is no such button.
class UiUtil : public Component {
 public:
  void NoticeAndOpenStore();  // asks first
  void OpenStore();

 private:
  void Enabled() override;

  FIELDS(UiUtil, Component)
};

// A button that is there only while there is a privacy policy to read.
class PrivacyPolicyUI : public Component {
 public:
  void OnClick();

 private:
  void Started() override;

  FIELDS(PrivacyPolicyUI, Component)
};

}  // namespace quorvel
