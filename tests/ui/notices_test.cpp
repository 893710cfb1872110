// What the game tells its players over every screen: messages, toasts, loading overlays.
#include <array>

#include "engine/objects/scene.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"
#include "engine/widgets/rect_transform.h"
#include "full_disk.h"
#include "screen_test.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/notice_new_version_controller.h"
#include "ui/popups/saving_notice.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"
#include "ui/popups/toast_manager.h"

using namespace quorvel;

namespace {

class Notices : public ScreenTest {
 protected:
  static bool Shows(const std::string& text) { return IsTextShown(text); }
  static bool HasIcon() {
    return CommonPopup::ins().Owner().Find("Container/Box/Inside/Icon")->IsActiveInScene();
  }
};

// ---- the message box ----
TEST_F(Notices, AMessageShowsItsAnswersAndRunsTheOneThatIsTapped) {
  std::string chosen;
  CommonPopup::Answers four;
  for (const char* label : {"A", "B", "C", "D"})
    four.push_back({label, [&chosen, label] { chosen += label; }});
  CommonPopup::ins().Show("Title", "Which one?", four, false);
  Frame();
  for (const char* label : {"D", "B", "A", "C"}) Tap(label);
  EXPECT_EQ(chosen, "DBAC");
  EXPECT_TRUE(CommonPopup::ins().IsShown());  // an answer hides it itself

  CommonPopup& popup = CommonPopup::ins();
  popup.ShowWithIcon("", "Sure?", popup.iconGame, {{"OK", [&] { chosen = "OK"; }}}, false);
  Frame();
  EXPECT_TRUE(HasIcon());
  popup.Show("", "Really?", false);  // keeps the answers
  Frame();
  EXPECT_FALSE(HasIcon()) << "which belonged to the question before";
  EXPECT_FALSE(Shows("Title"));
  EXPECT_FALSE(Shows("B"));
  Tap("OK");
  EXPECT_EQ(chosen, "OK");
}

TEST_F(Notices, AQuestionGoesWithTheSceneThatAskedIt) {
  HaveScene("Next");
  bool isAnswered = false;
  CommonPopup::ins().Show("", "Sure?", {{"OK", [&] { isAnswered = true; }}}, false);
  Scenes::Load("Next");
  Frame();
  EXPECT_FALSE(CommonPopup::ins().IsShown());
  CommonPopup::ins().OnClickButton1();
  EXPECT_FALSE(isAnswered);
}

// It may have been there before, and still be fading.
TEST_F(Notices, AMessageHasTheBackKeyBeforeAnyScreenBelowIt) {
  auto& popup = CommonPopup::ins();
  popup.Show("", "Sure?", true);
  Frame();
  popup.Hide();
  int pressed = 0;
  auto& screen = Object::Make("Screen").Add<BackKey>();
  screen.onBack.Add(screen, [&] { ++pressed; });
  popup.Show("", "Really?", true);
  BackKey::Press();
  EXPECT_EQ(pressed, 0);
  EXPECT_FALSE(popup.IsShown());
}

TEST_F(Notices, PlayersReadOnceThatNothingCanBeSavedWhereverTheyGo) {
  HaveScene("Next");
  SavingNotice::Instance();
  FullDisk full;
  Keep("PlayerCoin", 5);
  preferences.Commit();
  Frame();
  EXPECT_TRUE(CommonPopup::ins().IsShown());
  Scenes::Load("Next");
  Play(0.5f);
  Tap("OK");
  Play(100);
  EXPECT_FALSE(CommonPopup::ins().IsShown());
}

TEST_F(Notices, AMessageClosesBesideItsBoxOnlyIfItMay) {
  auto& popup = CommonPopup::ins();
  for (bool closes : {false, true}) {
    popup.Show("", "Hello", {{"OK", {}}}, closes);
    Frame();
    TapAt({540, 1800});
    EXPECT_EQ(popup.IsShown(), !closes);
    popup.Show("", "Hello", closes);
    BackKey::Press();
    EXPECT_EQ(popup.IsShown(), !closes);
  }
  Play(0.3f);
  EXPECT_FALSE(Shows("Hello"));
}

TEST_F(Notices, AMessageRisesOverWhatCoversItUntilItIsSentBack) {
  auto& popup = CommonPopup::ins();
  Object& curtain = Object::Make("Curtain");
  curtain.Add<Canvas>([](Canvas& it) { it.depth = 3000; });
  curtain.Add<Image>();
  popup.Show("", "Hello", {{"OK", {}}}, false);
  Frame();
  const Vec2 answer = FindShown("OK")->at;
  TapAt(answer);
  EXPECT_TRUE(popup.IsShown());
  popup.SetSortingOrder(3001);
  TapAt(answer);
  EXPECT_FALSE(popup.IsShown());
  popup.ResetSortingOrder();
  popup.Show("", "Hello", false);
  TapAt(answer);
  EXPECT_TRUE(popup.IsShown());
}

TEST_F(Notices, AnAnswerMayAskTheNextQuestion) {
  auto next = [] {
    CommonPopup::ins().Hide();
    CommonPopup::ins().Show("", "Second", {{"OK", {}}}, false);
  };
  CommonPopup::ins().Show("", "First", {{"Ask more", next}}, false);
  Frame();
  Tap("Ask more");
  Play(0.5f);
  EXPECT_TRUE(Shows("Second"));
}

// ---- toasts ----
TEST_F(Notices, ToastsRiseOverEachOtherAndOutliveTheScene) {
  std::string done;
  auto& toasts = ToastManager::Instance();
  toasts.showToast("first", false, [&] { done += "1"; });
  Play(1);
  toasts.showToast("second", true, [&] { done += "2"; });
  Frame();
  auto views = world.Kept().AllInChildren<Toast>();
  ASSERT_EQ(views.size(), 2u);
  EXPECT_GT(views[0]->Owner().position.y, views[1]->Owner().position.y);
  EXPECT_TRUE(Shows("second"));

  Object::Make("old").DestroyNow();
  world.ActiveScene().DestroyNow();
  Play(1.6f);
  EXPECT_EQ(done, "1");
  Play(1);
  EXPECT_EQ(done, "12");

  toasts.showToast("third");  // on a view that is free again
  EXPECT_EQ(world.Kept().AllInChildren<Toast>(true).size(), 2u);
}

// ---- loading ----
TEST_F(Notices, AStalledLoadOffersAWayOut) {
  auto& loading = SceneLoading::Instance();
  Play(12);  // nothing loads
  EXPECT_FALSE(FindShown("Skip"));
  loading.StartLoading();
  Play(9.8f);
  EXPECT_FALSE(FindShown("Skip"));
  EXPECT_FALSE(Shows("100%"));
  Play(0.5f);
  Tap("Skip");
  EXPECT_TRUE(Shows("100%"));
  Play(0.5f);
  EXPECT_FALSE(loading.IsLoading());
}

TEST_F(Notices, ALoadKeepsNothingOfTheOneBefore) {
  auto& loading = SceneLoading::Instance();
  int skipped = 0;
  loading.StartLoading();
  loading.ShowCustomLoadingTextWithSkipButton(
      "Checking", [&] { ++skipped; }, false);
  Frame();
  EXPECT_TRUE(Shows("Checking"));
  Tap("Skip");
  Play(0.5f);
  EXPECT_EQ(skipped, 1);
  EXPECT_TRUE(loading.IsLoading());  // this one asked to stay

  loading.EndLoading();
  loading.StartLoading();  // before the old one has gone
  Play(0.5f);
  EXPECT_TRUE(loading.IsLoading());
  EXPECT_TRUE(Shows("%"));
  loading.OnClickSkip();
  Play(0.5f);
  EXPECT_EQ(skipped, 1);
  EXPECT_FALSE(loading.IsLoading());
}

TEST_F(Notices, NobodyGoesBackWhileAWaitCoversTheScreenButQuestionsCanBeAnswered) {
  auto& screen = Object::Make("Screen").Add<BackKey>();
  bool isLeft = false;
  screen.onBack.Add(screen, [&] { isLeft = true; });
  AlphaLoading::Instance().StartLoading(0.1f);
  AlphaLoading::Instance().EndLoading(0.5f);
  AlphaLoading::Instance().StartLoading(0.1f);  // as a download after an ad does
  BackKey::Press();
  EXPECT_FALSE(isLeft);
  EXPECT_TRUE(AlphaLoading::Instance().Owner().Get<Group>()->touchable);
  CommonPopup::ins().Show("", "The server is slow", {{"OK", {}}}, false);
  Play(0.3f);
  Tap("OK");
  EXPECT_FALSE(CommonPopup::ins().IsShown());
}

TEST_F(Notices, AWaitNeverOutlastsAPause) {
  AlphaLoading::Instance().StartLoading(0.5f);
  Play(1);
  world.clock.scale = 0;
  AlphaLoading::Instance().EndLoading(0.5f);
  Frame();
  EXPECT_FALSE(AlphaLoading::Exists());
}

TEST_F(Notices, PicturesPopUpAndGoOnTheWayToTheMenus) {
  auto& icons = SceneLoadingIcon::Instance();
  icons.StartLoading();
  Play(0.5f);
  EXPECT_TRUE(FindShown("Icon1"));
  EXPECT_TRUE(FindShown("Icon12"));
  icons.EndLoading();
  Play(0.5f);
  EXPECT_FALSE(FindShown("Background"));
}

TEST_F(Notices, ANewVersionOfAWeekIsOfferedFirst) {
  GameConfig.WEEK_ID_HAS_NEW_VERSION = "w1,w2";
  auto& notice = Object::Make("Notice").Add<NoticeNewVersionController>();
  auto song = std::make_shared<Song>();
  song->songName = "Tilt";
  int continued = 0;
  auto goOn = [&] { ++continued; };

  song->weekId = "w";
  notice.CheckAndShowNewGameVersionPopup(song, "", goOn);
  EXPECT_EQ(continued, 1);

  song->weekId = "w2";
  notice.CheckAndShowNewGameVersionPopup(song, "", goOn);
  Play(0.4f);
  EXPECT_TRUE(IsTextShown("Tilt"));
  Tap("Yes");  // opens the address and stays
  EXPECT_TRUE(CommonPopup::ins().IsShown());
  EXPECT_EQ(continued, 1);
  Tap("No");
  EXPECT_EQ(continued, 2);
}

}  // namespace
