#include "hud/jov_game_result.h"

#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/format.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/game_config.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/widgets/late_picture.h"
#include "play/data_transaction.h"
#include "ui/money/coin_reward_info.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/banner_ads.h"
#include "ui/widgets/number_running.h"

namespace quorvel {

REGISTER(JOVGameResult, OnClickBtnHome, OnClickBtnNext, OnClickBtnReplay, OnClickBtnReplayPractice,
         OnClickBtnUnlockAndNext, OnClickButtonUnlockByCoinAndNext, OnClickBtnUnlockAndReplay,
         OpenSongLeaderboard, OpenPPRanking, OpenEventLeaderboard)

static void Write(const Ref<Label>& label, const std::string& text) {
  if (label) label->SetText(text);
}
static void Show(const Ref<Object>& object, bool shown) {
  if (object) object->SetActive(shown);
}

const PlayOutcome& JOVGameResult::Sung() { return *DataTransaction::Instance().outcome; }

void JOVGameResult::Enabled() {
  if (revealed) return;
  if (coinRewardInfo) coinRewardInfo->HoldBack(Sung().coinBonus);
  Run(RevealResult());
}

void JOVGameResult::Started() {
  SetupButtons();
  SetupLeaderboards();
  PostRun();
  CountAccuracy(0);
}

void JOVGameResult::Frame() {
  if (telling.HearsTap() && !isOutcomeShown) CountAccuracy(Sung().card.ClearPercent());
}

// ---- what is told ----

static constexpr float beat = 0.535f;  // of the music for results, which all is told to

Routine JOVGameResult::RevealResult() {
  telling.Begin();
  for (auto& number : numbers) number->Owner().Parent()->SetActive(false);
  Write(txtResult, "");
  co_await NextFixedStep();
  ShowScore();
  const auto texts = Numbers();
  for (std::size_t i = 0; i < numbers.size() && i < texts.size(); ++i) {
    co_await telling.Pause(beat);
    Write(numbers[i], texts[i]);
    Object& line = *numbers[i]->Owner().Parent();
    line.SetActive(true);
    PunchScale(line, {0.08f, 0.08f}, 0.25f);
    AudioManager2::Instance().PlaySFX("numberTick");
  }
  co_await telling.Pause(beat);
  Write(txtResult, Remarks());
  if (GameConfig.ENABLE_RECOMMEND_SONG_IN_RESULT > 0 && PlayState::CanShowListSongRecommend(Sung().play.mode))
    Show(container, true);
  ShowBanner();  // stands behind the songs, so that nothing moves under a finger
  revealed = true;
}

// Players know no letters for it yet.
static const char* NameOfMedal(RatingLevel level) {
  switch (level) {
    case RatingLevel::Good: return "A small light";
    case RatingLevel::Great: return "A warm light";
    case RatingLevel::Excellent: return "A bright light";
    case RatingLevel::Perfect: return "A blazing light";
    case RatingLevel::PerfectGold: return "A golden light";
    default: return "Only smoke";
  }
}

std::vector<std::string> JOVGameResult::Numbers() const {
  const ScoreCard& card = Sung().card;
  return {std::to_string(card.perfectCount), std::to_string(card.missCount),
          std::to_string(card.goodCount),    std::to_string(card.TotalNote()),
          std::to_string(card.coolCount),    TextUtils::FormatPercent(card.GetAccuracy(), "F2"),
          std::to_string(card.badCount),     card.RatingText()};
}

// Side by side, though their texts begin new lines.
std::string JOVGameResult::Remarks() const {
  const PlayOutcome& sung = Sung();
  std::string remarks;
  const auto newSingers = RewardReceivedPopup::NewSingers();  // who say more than any praise
  for (auto& singer : newSingers) remarks += "\n<color=#FFD75E>" + singer + "</color>";
  if (sung.runScore > sung.card.score)
    remarks += "\n" + Translated("All songs in a row: {0}", TextUtils::FormatThousands(sung.runScore));
  if (Of(sung.play.mode).isPractice) remarks += "\n" + Translated("PRACTICE MODE");
  if (sung.play.isBotPlay) remarks += "\n" + Translated("BOT PLAY");
  if (sung.playerPP > 0) remarks += Format("\n<color=#4bff99>PP: {0}</color>", sung.playerPP);
  if (!sung.noPoints.empty()) remarks += "\n" + sung.noPoints;
  constexpr int worthPraise = 25;
  if (sung.IsWin() && sung.topPercent <= worthPraise && sung.play.Counts()) {
    if (sung.topPercent > 1)
      remarks += Translated("\n<color=#4BCEFF>Top {0}% player</color>", sung.topPercent);
    else if (newSingers.empty())
      remarks += "\n<color=#4BCEFF>" + Translated("Beautifully sung!") + "</color>";
  }
  if (!remarks.empty()) remarks.erase(0, 1);
  for (auto at = remarks.find('\n'); at != remarks.npos; at = remarks.find('\n'))
    remarks.replace(at, 1, "   ");
  return remarks;
}

void JOVGameResult::ShowBanner() {
  if (!banner) return;
  const SongPtr song = Sung().play.song;
  const SongPtrs week = LevelController::ins->songs.GetWeekSong(song->week);
  banner->id = "result-" + (week.empty() ? song : week.front())->singer;
  banner->Owner().SetActive(true);
}

void JOVGameResult::ShowScore() {
  const PlayOutcome& sung = Sung();
  const Play& play = sung.play;
  Write(gameResultText, sung.IsWin() ? Format("<color=#FBEF73>{0}</color>", Translated("VICTORY"))
                                     : Format("<color=#FF7C8C>{0}</color>", Translated("LOSE")));
  Write(txtSongName, Translated(play.song->singer) + " - " + play.song->songName);
  const std::string digits = std::to_string(sung.card.score);
  const std::string zeros(10 - std::min<std::size_t>(digits.size(), 10), '0');
  Write(txtScore, Format("<color=#46389A>{0}</color>{1}", zeros, digits));
  const bool isBest = sung.card.score > sung.bestScore;
  Show(gNewHighScore, isBest && play.Counts() && !sung.hasCustomSong);
  if (!coinRewardInfo || sung.coinBonus < 1) return;
  coinRewardInfo->Owner().SetActive(true);
  coinRewardInfo->SetItemRewardInfo(sung.listGachaItemRewards);
  coinRewardInfo->SetInfo(sung.coinBonus);
}

// ---- how it is taken ----

void JOVGameResult::CountAccuracy(int from) {
  if (!accuracyNumberRunning) return ShowOutcomeGroups();
  accuracyNumberRunning->setPrefix(Translated("COMPLETE") + "\n");
  accuracyNumberRunning->startRun(from, Sung().card.ClearPercent(), accuracyNumberRunning->timeRun,
                                  [this] { OnAccuracyCountFinished(); });
}

void JOVGameResult::OnAccuracyCountFinished() {
  ShowOutcomeGroups();
  AudioManager2::Instance().PlaySFX("confirmMenu");
  // It makes room for the grade, if there is one.
  const bool isGraded = Sung().ratingLevel != RatingLevel::None;
  PunchScale(accuracyNumberRunning, {1.1f, 1.1f}, 0.5f).Ended(this, [this, isGraded] {
    accuracyNumberRunning->Owner().SetActive(!isGraded);
  });
}

// A stamp on the result, when the number below it has gone.
static void Stamp(const Ref<Image>& image, std::string_view name, float when) {
  if (!image) return;
  LatePicture::Show(*image, "ui/ratings/" + std::string(name));
  Object& object = image->Owner();
  object.SetActive(true);
  const Vec2 size = object.scale;
  object.scale = size * 2.5f;
  CommonUtils::SetImageAlpha(*image, 0);
  constexpr float fall = 0.2f;
  ScaleTo(object, size, fall).With(Ease::inQuad).After(when - fall);
  FadeTo(image, 1, fall / 2).After(when - fall);
}

void JOVGameResult::ShowOutcomeGroups() {
  isOutcomeShown = true;
  const PlayOutcome& sung = Sung();
  const bool won = sung.IsWin();
  const float accuracy = won ? sung.card.GetAccuracy() : 0;
  auto& music = accuracy >= 90 ? bgmPerfect : accuracy >= 50 ? bgmNormal : bgmShit;
  if (music) AudioManager2::Instance().PlayBGMusicTemp(music, false);
  Show(won ? groupWin : groupLose, true);
  if (won) Show(GroupOf(sung.ratingLevel), true);
  if (singer) singer->Play(won ? "Yay" : "Ehh");  // and goes on with "win" or "sad"
  if (companion) companion->Play(won ? "Yay" : "comfort");
  if (sung.ratingLevel == RatingLevel::None) return;
  Stamp(rating, NameOf(sung.ratingLevel), beat);
  Write(ratingName, Translated(NameOfMedal(sung.ratingLevel)));
  if (won && sung.card.TotalNote() > 0) Stamp(ratingFC, sung.card.GetRatingFC(), 1.5f * beat);
}

Ref<Object> JOVGameResult::GroupOf(RatingLevel level) const {
  switch (level) {
    case RatingLevel::Good: return groupGood;
    case RatingLevel::Great: return groupGreat;
    case RatingLevel::Excellent: return groupExcellent;
    case RatingLevel::Perfect:
    case RatingLevel::PerfectGold: return groupPerfect;
    default: return groupShit;
  }
}

}  // namespace quorvel
