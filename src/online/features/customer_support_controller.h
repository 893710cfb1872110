// The screen "support": where else the town is found, news by e-mail, and letters to those who build the
// game.
#pragma once
#include <optional>

#include "core/servers/server_records.h"
#include "engine/widgets/drop_down.h"
#include "engine/widgets/input_field.h"
#include "ui/scenes/screens.h"

namespace quorvel {

ENUM(FeedbackType, Others, Bug, NewFeature)

// Both forms keep what the player has typed while they are closed.
class SubmitEmailUI : public Component {
 public:
  void Show(const std::optional<GetUserInformationResponse>& info);
  void Hide();
  void OnSubmitEmail();

 private:
  Ref<InputField> emailInput;
  std::optional<GetUserInformationResponse> userInfo;

  FIELDS(SubmitEmailUI, Component, emailInput)
};

class SubmitFeedbackUI : public Component {
 public:
  void Show(const std::optional<GetUserInformationResponse>& info);
  void Hide();
  void OnSubmitFeedback();

 private:
  void Started() override;

  Ref<InputField> emailInput, feedbackInput;
  Ref<DropDown> feedbackType;

  FIELDS(SubmitFeedbackUI, Component, emailInput, feedbackInput, feedbackType)
};

class CustomerSupportController : public Page {
 public:
  void OnClickFacebook();
  void OnClickYoutube();
  void OnClickTiktok();
  void OnClickDiscord();
  void OnClickEmail() { Run(ShowSubmitEmailScreen()); }
  void OnClickFeedback() { Run(ShowFeedbackScreen()); }

 private:
  void Started() override;
  void GetUserInformation();
  Routine ShowSubmitEmailScreen();
  Routine ShowFeedbackScreen();
  Routine WaitForUserInformation();

  Ref<Object> facebook, youtube, tiktok, discord;  // each hides while its address is empty
  Ref<SubmitEmailUI> submitEmailUI;
  Ref<SubmitFeedbackUI> submitFeedbackUI;
  std::optional<GetUserInformationResponse> userInfo;  // what the player has told earlier
  bool userInfoDone = false;

  FIELDS(CustomerSupportController, Page, facebook, youtube, tiktok, discord, submitEmailUI, submitFeedbackUI)
};

}  // namespace quorvel
