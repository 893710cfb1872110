/*
 * Switches what surrounds the play field as a song moves from story to countdown, play, pause and
 * result, and writes the score line. Parts in listStartGame are hidden together by ShowHud() and
 * brought back by ApplyHudVisibility(), which weighs the settings anew. A pause stops both the
 * game and the time scale, and IsPaused() goes by the time scale alone, so each way out of a pause
 * sets it back to 1. The countdown is a routine that picks the stage's pictures or the default
 * ones and times them to end as the music begins.
 */
#include "hud/game_ui.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/input/input.h"
#include "engine/objects/clock.h"
#include "engine/widgets/canvas.h"
#include "hud/minecraft_chat.h"
#include "hud/music_time_bar.h"
#include "hud/pause_game_ui.h"
#include "hud/tutorial_controller.h"
#include "play/death.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/song_looks.h"
#include "play/song_view.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/sound_delay.h"
#include "ui/popups/ad_card.h"
#include "ui/popups/common_popup.h"
#include "ui/scenes/screens.h"
#include "ui/widgets/fps_counter.h"

namespace quorvel {

REGISTER(GameUI, OnBtnReplayClick, OnBtnHomeClick, ShowAdsRewardToRevival, OnPauseButtonClick,
         OnPauseScreenPlayButtonClick, OnPauseScreenExitButtonClick, TogglePause, OnBackKey, ShowResultScreen)

// ==== what is there to see ====

void GameUI::Created() { ApplyHudVisibility(); }

void GameUI::Started() {
  const Play play = GameController::THIS ? GameController::THIS->play : Play();
  // Without a running game, play is empty and has no song, so the button is hidden.
  Show(gButtonSkipTutorial,
       play.song && play.song->id == Song::TutorialId && play.mode == GameMode::StoryMode);
  // A hidden pause button beside a visible skip button is what OnBackKey() takes for the first
  // launch.
  if (PlayerData::IsTutorialPlay) Show(buttonPause, false);
}

void GameUI::ShowHud(bool shown) {
  for (auto& part : listStartGame) Show(part, shown);
}

void GameUI::ReplacePart(Object& part, Object& by) {
  // The new part takes over the place in the list, so later calls of ShowHud() and
  // ApplyHudVisibility() reach it and no longer the old one.
  std::ranges::replace(listStartGame, Ref<Object>(part), Ref<Object>(by));
}

// Nobody is judged while learning.
void GameUI::ApplyHudVisibility() {
  const bool isShown = SettingController::IsShowHUD && !isLesson_;
  const bool isForTwo = GameController::THIS && GameController::THIS->AreTwoPlaying();
  for (auto& part : listStartGame) {
    if (!part) continue;
    // Just two kinds of part can be hidden here: the time bar follows its own setting, the health
    // bar follows isShown. With the HUD turned off the other parts of the list are still switched
    // on.
    bool isPartShown = !part->Get<MusicTimeBar>() || SettingController::IsShowSongLengthStatus();
    if (part->Get<HealthBar>()) isPartShown &= isShown;
    part->SetActive(isPartShown);
  }
  if (textInfo) textInfo->Owner().SetActive(isShown && !isForTwo);
  if (fcRatingIconController) fcRatingIconController->UpdateVisibility(isShown, isForTwo);
}

void GameUI::ApplySetting() {
  ApplyHudVisibility();
  if (FpsCounter::ins) FpsCounter::ins->ShowFPS(SettingController::IsShowFPSStatus());
  auto game = GameController::THIS;
  // Settings can change where no song is running; the visibility and the FPS counter are done by
  // then, and only the volumes need a music player.
  if (!game || !game->musicController || !game->musicController->musicPlayer) return;
  for (bool voices : {true, false}) game->musicController->musicPlayer->SetVolume(voices, 1);
}

// ==== the score line ====

void GameUI::UpdateScoreInfo() {
  auto game = GameController::THIS;
  if (!textInfo || !game || game->AreTwoPlaying()) return;
  if (fcRatingIconController)
    fcRatingIconController->UpdateFCRatingIcon(game->scoring.card.GetAccuracyRating());
  textInfo->SetText(ScoreLine());
  if (textScore) textScore->SetText(game->play.Counts() ? TextUtils::FormatThousands(ScoreOfTheRun()) : "");
}

// A week is sung song after song.
int GameUI::ScoreOfTheRun() {
  // With 12000 from the songs before and 3500 on the card this gives 15500. GameController::THIS
  // must exist, which UpdateScoreInfo() checks before it gets here.
  return LevelController::ins->scores.currentScore + GameController::THIS->scoring.card.score;
}

// What is worth a glance stands out from the words around it.
static std::string Coloured(const char* color, const Filling& value) {
  return Format("<color=#{0}>{1}</color>", color, value);
}

// The numbers are places in the list of values that ScoreLine() passes: 0 score, 1 misses, 2
// accuracy, 3 singer, 4 title, 5 speed, 6 separator, 7 rating. An override may leave some out or
// reorder them, but must keep the numbering. A bot play is announced as such even in a practice
// mode.
const char* GameUI::LineFor(const Play& play) const {
  if (play.isBotPlay) return "BOT PLAY\n{3} | {4} | Speed:x{5:0.#}";
  if (Of(play.mode).isPractice) return "PRACTICE MODE\n{3} | {4} | Speed:x{5:0.#}";
  return "{3} | {4} | Speed:x{5:0.#}{6}Score:{0} | Misses:{1} | Accuracy:{2}% | Rating:{7}";
}

// Players' own music may have any name, and the line shares its place with the grade.
static std::string TitleOf(const Song& song) {
  constexpr int fits = 36;
  // A title of 36 letters stays whole; one of 37 is shortened and gets the dots.
  const bool isLong = TextUtils::CountLetters(song.songName) > fits;
  return isLong ? TextUtils::ToLine(song.songName, fits) + "..." : song.songName;
}

std::string GameUI::ScoreLine() const {
  const auto& game = *GameController::THIS;
  const ScoreCard& card = game.scoring.card;
  const SongPtr& song = game.play.song;
  // A play without a song leaves singer and title empty. On a wide view the figures follow on the
  // same line after a bar, otherwise they start a new line.
  const std::string line = Translated(
      LineFor(game.play), Coloured("FFD860", TextUtils::FormatThousands(ScoreOfTheRun())),
      Coloured("FF9F93", card.missCount),
      Coloured("9FF5D0", TextUtils::FormatNumber(card.GetAccuracy(), "0.##")),
      song ? Translated(song->singer) : "", Coloured("FFF6E0", song ? TitleOf(*song) : ""), game.speed.Rate(),
      game.view.isWide || Of(game.play.mode).isWide ? " | " : "\n", Coloured("FFD860", card.RatingText()));
  return game.play.Counts() && GameConfig.AUTO_PLAY ? "<color=#00ff00>AUTO PLAY</color>\n" + line : line;
}

// ==== before and after play ====

void GameUI::StartAnimation() {
  // A countdown still running would go on showing its steps over the story.
  StopGameCount();
  Show(gButtonSkip, true);
  Show(gButtonSkipTutorial, false);
  ShowHud(false);
  MinecraftChatManager::ClearAllChats();
  auto game = GameController::THIS;
  if (!game) return;
  game->ShowField(false);
  if (game->mapData) game->mapData->MoveVideoPlayerOutOfSight();
}

void GameUI::EndAnimation() {
  HideSkipButton();
  // ShowHud(true) would also bring back the bars that the settings hide.
  ApplyHudVisibility();
  auto game = GameController::THIS;
  if (!game) return;
  game->ShowField(true);
  if (game->mapData) game->mapData->ResetVideoPlayerPositionToDefault();
}

void GameUI::StartLessons() {
  // Must be set before the visibility is worked out, which hides the health bar and the score line
  // in a lesson. Nothing here sets it back, so it holds as long as this object does.
  isLesson_ = true;
  ApplyHudVisibility();
  GameController::THIS->Owner().GetOrAdd<TutorialController>();
}

void GameUI::ShowResultScreen() {
  Show(gGameResult, true);
  HideSkipButton();
  ShowHud(false);
  if (GameController::THIS) GameController::THIS->ShowField(false);
}

void GameUI::ShowWeekClearScreen() {
  Show(gWeekClear, true);
  Show(gGameResult, false);
}

void GameUI::ShowChat(const std::string& speaker, const std::string& text) {
  MinecraftChatManager::Instance().ShowChat(speaker, text);
}

// ==== pause ====

void GameUI::OnPauseButtonClick(Ref<Object> panel) {
  auto game = GameController::THIS;
  // A paused song that the player is just leaving stays as it is.
  if (!game || !panel || game->flow.IsOver() || game->flow.gameState == GameState::PAUSE) return;
  // A plain object can serve as the panel, too; it is merely switched on, and EndPause() makes the
  // same distinction.
  if (auto pause = panel->Get<PauseGameUI>())
    pause->Show();
  else
    panel->SetActive(true);
  game->PauseGame();
  Time().scale = 0;
}

// Takes away the panel and lets time run, but does not resume the song: the callers do that
// afterwards, each in its own way. An empty panel is passed over.
void GameUI::EndPause(const Ref<Object>& panel) {
  Time().scale = 1;
  if (auto game = GameController::THIS) game->camera.LetTimeRun();
  if (auto pause = panel ? panel->Get<PauseGameUI>() : nullptr)
    pause->Hide();
  else
    Show(panel, false);
  AudioManager2::Instance().StopBGM();
}

void GameUI::OnPauseScreenPlayButtonClick(Ref<Object> panel) {
  EndPause(panel);
  if (auto game = GameController::THIS) game->ResumeGame();
}

void GameUI::GoOnWithReward() {
  EndPause(pausePanel);
  if (auto game = GameController::THIS) game->death.ResumeGameAndGetReward();
}

void GameUI::OnPauseScreenExitButtonClick() {
  // Time is set going before the game is asked to go home; the panel is left as it is.
  Time().scale = 1;
  if (GameController::THIS) GameController::THIS->GoToHome();
}

static bool IsPaused() { return Time().scale == 0; }
static bool IsPopupOpen() { return CommonPopup::Exists() && CommonPopup::ins().IsShown(); }

// A popup holds the song already, and goes on with it. Over a paused song it asks something else.
void GameUI::TogglePause() {
  if (IsPaused()) {
    // While something lies over the pause, the key leaves the song paused, since it would
    // otherwise start behind that screen.
    const bool isCovered = Screens::IsAnyOpen() || IsPopupOpen() || AdCard::Exists();
    if (!isCovered) OnPauseScreenPlayButtonClick(pausePanel);
  } else if (buttonPause && buttonPause->IsActiveInScene() && !IsPopupOpen()) {
    OnPauseButtonClick(pausePanel);
  }
}

void GameUI::OnBackKey() {
  const bool isFirstLaunch = gButtonSkipTutorial && gButtonSkipTutorial->IsActiveInScene() &&
                             !(buttonPause && buttonPause->IsActiveInScene());
  if (!isFirstLaunch) return TogglePause();
  auto& popup = CommonPopup::ins();
  // A second press of the key closes the question again and does not skip the lesson.
  if (popup.IsShown()) return popup.Hide();
  const auto skip = [] {
    CommonPopup::ins().Hide();
    if (GameController::THIS) GameController::THIS->SkipSong();
  };
  popup.Show("", Translated("Skip the first lesson?"),
             {{Translated("Yes"), skip}, {Translated("No"), [] { CommonPopup::ins().Hide(); }}}, true);
}

bool GameUI::IsPanelOpen() const {
  auto isOpen = [](auto& panel) { return panel && panel->Owner().IsActive(); };
  return (pausePanel && pausePanel->IsActive()) || isOpen(gGameOver) || isOpen(gReplayScreen) ||
         isOpen(gReplayAutoScreen) || AdCard::Exists() || IsPopupOpen();
}

bool GameUI::NeedsButtons() const {
  const bool isStoryTold = gButtonSkip && gButtonSkip->IsActive();
  return isStoryTold || IsPanelOpen() || Screens::IsAnyOpen();
}

void GameUI::Frame() {
  const int start = 6;  // of a pad
  if (Input::The().ButtonDown(start)) TogglePause();
  // Asked anew in every frame, so no panel has to report that it opens or closes.
  Show(hands, NeedsButtons());
}

// Whoever comes back to the game finds the song where it was.
void GameUI::AppPaused(bool paused) {
  // TogglePause() would resume a song that is paused already, hence the check. Coming back does
  // nothing, and the player resumes by hand.
  if (paused && !IsPaused()) TogglePause();
}

// The time scale outlives this object; a scene left during a pause would otherwise hand its
// standstill to the next one.
void GameUI::Destroyed() { Time().scale = 1; }

// ==== three, two, one, go ====

void GameUI::StartGameCount() {
  // Keeps it to one countdown at a time: a second start ends the first one and hides its pictures.
  StopGameCount();
  countdownRoutine = Run(CountDown());
}

void GameUI::StopGameCount() {
  if (countdownRoutine) countdownRoutine->Stop();
  if (introData) introData->Hide();
}

// One that the stage brings stands where ours would, as large as it was drawn.
Ref<IntroData> GameUI::PrepareCountdown() {
  auto map = GameController::THIS ? GameController::THIS->mapData : nullptr;
  if (!map || !map->introAsset || !map->introAsset->Get<IntroData>()) return gStartGameCountDown;
  Object& stage = map->Owner();
  // The copy takes the place of the asset, so a second countdown finds it below the stage and
  // makes no further one.
  if (!map->introAsset->IsBelow(stage)) map->introAsset = Object::Copy(*map->introAsset, &stage);
  Object& count = *map->introAsset;
  count.SetActive(true);
  const Ref<Camera> view = GameController::THIS->mainCamera;
  // The default countdown's place goes from screen to world here, and then into the coordinates of
  // the parent, because position is relative to it. Without a camera the world's origin is used.
  const Vec2 ours =
      view ? view->ScreenToWorld(ToScreen(gStartGameCountDown->Owner(), {0, 0})).Flat() : Vec2();
  const Vec2 here = count.Parent()->WorldPlacement().Inverse()(ours);
  count.position = {here.x, here.y};
  auto intro = count.Get<IntroData>();
  // Cancels the scale of the stage: at a stage scale of 2 the count gets half its originScale and
  // so appears at its drawn size. Starting from originScale keeps repeated countdowns from
  // shrinking it further. A scale of 0 cannot be divided by and is left out.
  if (stage.scale.x != 0) count.scale = intro->originScale * (1 / stage.scale.x);
  return intro;
}

static float SecondsPerBeat() {
  const int usualBpm = 120;
  auto game = GameController::THIS;
  const int bpm = game && game->musicController ? game->musicController->bpm : 0;
  // 150 beats a minute give 0.4 seconds. With no music or a bpm of 0 it is 120, which gives 0.5.
  return 60.f / float(bpm > 0 ? bpm : usualBpm);
}

// Quick songs count later, so that their first beat follows "go".
static float RestBefore(float count) { return PlayFlow::countdown + SoundDelay() - count; }

Routine GameUI::CountDown() {
  const float beat = SecondsPerBeat();
  introData = PrepareCountdown();
  if (!introData) co_return;
  const bool isOwn = introData == gStartGameCountDown;
  // A countdown that is not the default came from the game's map, so the game exists when it is
  // asked here.
  const bool isStages = !isOwn && !GameController::THIS->looks.hasChosenCountdown;
  const int first = isStages ? introData->FirstStep() : 1;
  // From step 1 there are 4 beats to count, from step 0 there are 5. At 0.5 seconds a beat that is
  // 2 or 2.5 seconds, and what remains of the lead time is waited out first. If nothing remains,
  // counting starts at once.
  if (const float rest = RestBefore(float(IntroData::steps + 1 - first) * beat); rest > 0) {
    introData->Hide();
    co_await Seconds(rest);
    if (!introData) co_return;
  }
  introData->Owner().SetActive(true);
  for (int step = first; step <= IntroData::steps; ++step) {
    introData->ShowStep(step, beat, isOwn ? Ease::inOutCubic : Ease::standard);
    co_await Seconds(beat);
    // The pictures may belong to the stage and vanish with it during a wait, so the reference is
    // checked after each one.
    if (!introData) co_return;
  }
  introData->Hide();
}

}  // namespace quorvel
