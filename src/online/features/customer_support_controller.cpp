/*
 * Runs the support screen: it hides links without an address, asks the server early for what it
 * knows of the player, and opens one of two forms. A press that opens a form waits for that
 * answer, but only for a few seconds, and the form takes the address from it if its field is
 * empty. Both forms check their fields and then go through Send, which blocks input, tells the
 * result and closes the form on success. Answers can come after a form or the screen is gone, so
 * the callbacks hold a Ref and test it.
 */
#include "online/features/customer_support_controller.h"

#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "engine/driver/engine.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/toast_manager.h"
#include "ui/widgets/reveal.h"

namespace quorvel {

REGISTER(SubmitEmailUI, Hide, OnSubmitEmail)
REGISTER(SubmitFeedbackUI, Hide, OnSubmitFeedback)
REGISTER(CustomerSupportController, OnClickFacebook, OnClickYoutube, OnClickTiktok, OnClickDiscord,
         OnClickEmail, OnClickFeedback)

static constexpr float fadeTime = 0.5f;

// Tells the player itself when the address is no good, so a caller needs only to return.
static bool IsEmail(const InputField& input) {
  const bool isValid = TextUtils::IsValidEmail(input.Text());
  if (!isValid) ToastTranslated("Please submit your correct email!");
  return isValid;
}

// What the player has typed stays.
static void FillIn(InputField& email, const std::optional<GetUserInformationResponse>& info) {
  if (info && email.Text().empty()) email.Set(info->email, false);
}

// Nothing can be pressed until the answer is there, so that nobody sends the same letter twice. `complaint`
// is what the player hears of an answer; empty: all is well.
template <class Response, class Request>
static void Send(const ServerCall<Response(Request)>& question, const Request& request, Component& form,
                 const char* failure, std::function<std::string(const Response&)> complaint) {
  AlphaLoading::Instance().StartLoading(fadeTime);
  // Success and failure both end here, so the loading that was started is ended either way.
  auto end = [view = Ref<Reveal>(form.Owner().Get<Reveal>())](const std::string& told) {
    AlphaLoading::Instance().EndLoading(fadeTime);
    ToastTranslated(told.empty() ? "Success!" : told);
    // After a failure the form stays open with its text, ready to be sent again.
    if (told.empty() && view) view->Hide();
  };
  // The callbacks can run after this function has returned, so they copy what they use; references
  // to its locals would dangle.
  question(
      request, [=](const Response& answer) { end(complaint(answer)); }, [=] { end(failure); });
}

// ---- news by e-mail ----

void SubmitEmailUI::Show(const std::optional<GetUserInformationResponse>& info) {
  if (!userInfo) userInfo = info;  // an address that was sent since then counts
  Owner().Get<Reveal>()->Show();
  FillIn(*emailInput, info);
}

void SubmitEmailUI::Hide() { Owner().Get<Reveal>()->Hide(); }

void SubmitEmailUI::OnSubmitEmail() {
  if (!IsEmail(*emailInput)) return;
  // Compared with the last address known here, whether the server told it or this form sent it.
  if (userInfo && emailInput->Text() == userInfo->email)
    return ToastTranslated("Your email is already submitted");
  FollowUsRequest request;
  request.email = emailInput->Text();
  const char* failure = "Submit failed, please try again!";
  // Both returns are plain C strings, so the lambda needs no stated type; the std::function in
  // Send turns them into strings.
  auto complaint = [=, form = Ref<SubmitEmailUI>(*this)](const FollowUsResponse& answer) {
    if (!answer.success) return failure;
    // Only a success makes the address count as submitted. It comes from the copied request, not
    // from the field, which may have changed.
    if (form) form->userInfo.emplace().email = request.email;
    return "";
  };
  // The answer's type is named because it cannot be deduced from a lambda passed where a
  // std::function is wanted.
  Send<FollowUsResponse>(ApplicationClient::SupporterClient().FollowUs, request, *this, failure, complaint);
}

// ---- letters ----

void SubmitFeedbackUI::Started() {
  std::vector<Option> types;
  // Walks the enum from 0 until a number has no name: Others, Bug, NewFeature, then 3 ends it. The
  // options thus stand in the order of the enum, which must keep counting up from 0 without gaps.
  for (int type = 0; !NameOf(FeedbackType(type)).empty(); ++type)
    types.emplace_back().text = Translated(std::string(NameOf(FeedbackType(type))));
  feedbackType->SetOptions(std::move(types));
}

void SubmitFeedbackUI::Show(const std::optional<GetUserInformationResponse>& info) {
  Owner().Get<Reveal>()->Show();
  FillIn(*emailInput, info);
}

void SubmitFeedbackUI::Hide() { Owner().Get<Reveal>()->Hide(); }

void SubmitFeedbackUI::OnSubmitFeedback() {
  if (!IsEmail(*emailInput)) return;
  if (feedbackInput->Text().empty()) return ToastTranslated("Please input your feedback!");
  SendFeedbackRequest request;
  request.feedback.type = feedbackType->Value();
  request.feedback.content = feedbackInput->Text();
  request.feedback.email = emailInput->Text();
  const char* failure = "Submit feedback failed, please try again!";
  // One return is a C string and the other a std::string, so here the type must be stated.
  auto complaint = [=](const SendFeedbackResponse& answer) -> std::string {
    if (answer.success) return "";
    // The server's own words, if it sent some, go before the general text.
    return answer.message.empty() ? failure : answer.message;
  };
  Send<SendFeedbackResponse>(ApplicationClient::SupporterClient().SendFeedback, request, *this, failure,
                             complaint);
}

// ---- the screen ----

void CustomerSupportController::OnClickFacebook() { OpenLink(GameConfig.FACEBOOK_URL); }
void CustomerSupportController::OnClickYoutube() { OpenLink(GameConfig.YOUTUBE_URL); }
void CustomerSupportController::OnClickTiktok() { OpenLink(GameConfig.TIKTOK_URL); }
void CustomerSupportController::OnClickDiscord() { OpenLink(GameConfig.DISCORD_URL); }

void CustomerSupportController::Started() {
  facebook->SetActive(!GameConfig.FACEBOOK_URL.empty());
  youtube->SetActive(!GameConfig.YOUTUBE_URL.empty());
  tiktok->SetActive(!GameConfig.TIKTOK_URL.empty());
  discord->SetActive(!GameConfig.DISCORD_URL.empty());
  // Asked as the screen starts, so that the answer may be there before a form is wanted.
  GetUserInformation();
}

void CustomerSupportController::GetUserInformation() {
  if (userInfoDone) return;
  const Ref<CustomerSupportController> screen(*this);
  // A failed call ends here too, with empty information. userInfoDone therefore means that there
  // is nothing left to wait for, not that an address is known.
  auto end = [screen](std::optional<GetUserInformationResponse> info) {
    if (!screen) return;
    screen->userInfo = std::move(info);
    screen->userInfoDone = true;
  };
  ApplicationClient::SupporterClient().GetUserInformation(end, [end] { end({}); });
}

// It only spares some typing. In a bad network the player writes without it.
Routine CustomerSupportController::WaitForUserInformation() {
  if (userInfoDone) co_return;
  constexpr double patience = 4;
  AlphaLoading::Instance().StartLoading(fadeTime);
  // Ends with the answer or after four seconds, whichever is first: a wait begun at 10 gives up
  // once the clock has passed 14.
  co_await Until([this, end = Time().real + patience] { return userInfoDone || Time().real > end; });
  // Set even if time ran out, so that the next press does not wait again. A late answer still
  // fills userInfo for the next opening of a form.
  userInfoDone = true;
  AlphaLoading::Instance().EndLoading(fadeTime);
}

Routine CustomerSupportController::ShowSubmitEmailScreen() {
  co_await WaitForUserInformation();
  submitEmailUI->Show(userInfo);
}

Routine CustomerSupportController::ShowFeedbackScreen() {
  co_await WaitForUserInformation();
  submitFeedbackUI->Show(userInfo);
}

}  // namespace quorvel
