// Songs that are lost, and how players come back to them: played on the game's own screens.
#include "charts/event_handler.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/player_data.h"
#include "engine/driver/script.h"
#include "engine/widgets/shown.h"
#include "lanes/note_field.h"
#include "play/death.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "play/player_health2.h"
#include "play/scoring.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "ui/popups/ad_card.h"
#include "ui/ui_commands.h"

using namespace quorvel;

namespace {

class Defeat : public PlayedSong {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (!engine) return;
    AddUiCommands();
    AdCard::Offer();
    PlayerData::FreeReviveOfferShown = false;
  }

  void Sing(LaneGameController& game, float songTime = 1000) {
    Fingers fingers(game);
    Play(game, &fingers, songTime);
  }
  // Sings well until then, and has no health to lose any more.
  LaneGameController& SingTo(float songTime) {
    LaneGameController& game = Load("salt-and-sparks normal");
    Sing(game, songTime);
    game.healthBar->SetPlayerHealth(1);
    return game;
  }
  void Fail(LaneGameController& game) {
    game.healthBar->SetPlayerHealth(1);
    Play(game, nullptr);
    EXPECT_TRUE(Do(seeThePanel + "tap \"Continue\"\nwait 0.5"));
  }
  static bool Do(const std::string& lines) { return Script::Play("defeat", lines); }
  static inline const std::string seeThePanel = "until \"Continue\" 30\nwait 1.6\n";

  void TapWhereNoNoteIs(LaneGameController& game) {
    Fingers fingers(game);
    for (int frames = 0; frames < 600 && !game.flow.IsOver(); ++frames) {
      std::array<bool, 4> isTaken{};
      for (auto& note : game.notes.Alive()) isTaken[std::size_t(note->lane)] = true;
      const auto lane = int(std::ranges::find(isTaken, false) - isTaken.begin());
      if (lane < 4) fingers.Press(lane, true);
      engine->Step(frame);
      if (lane < 4) fingers.Press(lane, false);
      engine->Step(frame);
    }
  }
  // Whoever touches a note now loses what the stage calls the second health.
  static void Poison(LaneGameController& game) {
    auto& health = game.Owner().Add<PlayerHealth2>();
    JOV::NoteEventItem item(NoteEventData(), NoteEventKind::TOUCHED_NOTE);
    item.noteID = JOV::EventHandler::ID_FOR_ALL_NOTE;
    item.mustHitSection = true;
    item.onTrigger.bound.Change().push_back(
        {health, ClassInfo::Find("PlayerHealth2")->FindOperation("SetHP"), Argument(0.)});
    JOV::EventHandler::ins->AppendNoteEventListener({item});
  }
};

}  // namespace

TEST_F(Defeat, TheSingerExplainsWhatItWas) {
  struct Case {
    GameOverReason reason;
    std::function<void(LaneGameController&)> meet;
    std::string excuse;
  } cases[] = {
      {GameOverReason::MISS_NOTE, [this](auto& game) { Play(game, nullptr); },
       "That one flew right past me!"},
      {GameOverReason::WRONG_NOTE, [this](auto& game) { TapWhereNoNoteIs(game); },
       "I could have sworn there was a note!"},
      {GameOverReason::HURT_NOTE, Poison, "Ouch! Notes can bite?"},
      {GameOverReason::OP_DAMAGE, [](auto& game) { game.mapData->enemyDamage = 5; },
       "Who turned off the light?"},
  };
  for (auto& [reason, meet, excuse] : cases) {
    LaneGameController& game = SingTo(14);
    meet(game);
    Sing(game);
    EXPECT_TRUE(Do(seeThePanel)) << excuse;
    EXPECT_EQ(game.health.deathCause.gameOverReason, reason);
    EXPECT_TRUE(IsTextShown(excuse)) << DescribeShown();
    EXPECT_EQ(Time().scale, 1);
  }
}

TEST_F(Defeat, IsHeardInTheMomentInWhichItHappens) {
  Play(SingTo(14), nullptr);
  const ClipPtr sound = Assets::Load<Clip>("Audio/lastMistake");
  const auto sources = AudioManager2::Instance().Owner().AllInChildren<AudioSource>();
  EXPECT_TRUE(std::ranges::any_of(
      sources, [&](auto& source) { return source->IsPlaying() && source->GetClip() == sound; }));
}

TEST_F(Defeat, TwiceThePlayerMayGoOnAndThenTheSongIsLost) {
  PlayerData::SetGem(1);
  LaneGameController& game = SingTo(14);
  const char* ways[] = {"tap \"Light up again!\"", "tap Gems"};
  for (auto way : ways) {
    Fail(game);
    const float stoppedAt = game.GetCurrentTimePlay();
    ASSERT_TRUE(Do(way));
    EXPECT_NEAR(game.GetCurrentTimePlay(), stoppedAt - 2, 0.05) << way;
    EXPECT_EQ(game.healthBar->Share(), 1) << way;
    const ScoreCard before = game.scoring.card;
    Do("wait 2.5");
    Sing(game, stoppedAt + 4);
    EXPECT_GT(game.scoring.card.perfectCount, before.perfectCount) << way;
    EXPECT_EQ(game.scoring.card.goodCount, 0) << way;  // notes are where their music is
    EXPECT_EQ(game.scoring.card.missCount, before.missCount) << way;
  }
  EXPECT_EQ(PlayerData::GetGem(), 0);
  Fail(game);
  EXPECT_EQ(result, GameResultType::LOSE);
}

TEST_F(Defeat, CountsAlsoForWhoeverSeesNoResult) {
  const std::string achieved = "AchievementStorage_Collected_out-like-a-candle";
  for (std::string way : {"Home", "Replay"}) {
    Play(SingTo(14), nullptr);
    EXPECT_TRUE(Do(seeThePanel + "tap " + way + "\nwait 1"));
    EXPECT_EQ(Kept<int>(achieved), 1) << way;
    Keep(achieved, 0);
  }
}

// Whoever holds a pad or a keyboard presses its main button again and again, and does not mean to give up.
TEST_F(Defeat, TheMainButtonAlwaysGoesOn) {
  const std::string press = "key 13 0.1\nwait 0.7\n";
  auto goesOn = [&](LaneGameController& game) {
    Play(game, nullptr);
    EXPECT_TRUE(Do(seeThePanel + press + press + press + "wait 7"));
    EXPECT_EQ(GameController::THIS->death.numRevival, 1);
    EXPECT_FALSE(result);
  };
  goesOn(Load("salt-and-sparks normal FreePlayLandscape"));
  PlayerData::FreeReviveOfferShown = true;  // now it takes an ad, which the third press must not close
  goesOn(SingTo(14));
}

TEST_F(Defeat, AnAdBringsBackWhoStaysToItsEnd) {
  PlayerData::FreeReviveOfferShown = true;
  struct {
    const char* answer;
    bool goesOn;
  } cases[] = {{"tap Gems\nwait 4\nkey 27\nwait 0.5\ntap Skip", false},  // looked for some in the shop
               {"wait 9", true},                                         // the offer takes it by itself
               {"tap Ad\nwait 6.5", true},
               {"tap Ad\nwait 2\ntap Close\nwait 0.5", false},
               {"ads torn\ntap Ad\nwait 3", false}};
  for (auto& [answer, goesOn] : cases) {
    result.reset();
    AdCard::supply = AdSupply::plenty;
    LaneGameController& game = SingTo(14);
    Fail(game);
    ASSERT_TRUE(Do(answer));
    EXPECT_EQ(result, goesOn ? std::optional<GameResultType>() : GameResultType::LOSE) << answer;
    if (!goesOn) continue;
    EXPECT_EQ(game.death.numRevival, 1) << answer;
    Sing(game, 20);
    EXPECT_TRUE(game.isPlaying()) << answer;
  }
}

TEST_F(Defeat, WithoutAnAdTheOfferStays) {
  PlayerData::FreeReviveOfferShown = true;
  LaneGameController& game = SingTo(14);
  AdCard::supply = AdSupply::none;
  Fail(game);
  ASSERT_TRUE(Do("tap Ad\nwait 0.5\ntap OK\nwait 0.5\nads plenty\ntap Ad\nwait 6.5"));
  EXPECT_EQ(GameController::THIS->death.numRevival, 1);
}

TEST_F(Defeat, WhoPractisesGoesOnForNothingAsOftenAsNeeded) {
  LaneGameController& game = SingTo(14);
  game.play.mode = GameMode::PracticeFreePlay;
  PlayerData::FreeReviveOfferShown = true;
  for (int death = 1; death <= 4; ++death) {
    Fail(game);
    ASSERT_TRUE(Do("wait 4"));
    EXPECT_TRUE(game.isPlaying()) << death;
  }
  EXPECT_FALSE(result);
}

TEST_F(Defeat, WhoLeavesKeepsTheScore) {
  LaneGameController& game = SingTo(14);
  Play(game, nullptr);
  const int score = game.scoring.card.score;
  EXPECT_GT(score, 0);
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::FreePlay, "salt-and-sparks"), score);  // at once
  ASSERT_TRUE(Do(seeThePanel + "key 276 0.1\nkey 276 0.1\nkey 13 0.1\nuntil \"Songs\" 5"));
  EXPECT_EQ(LevelController::ins->scores.currentScore, 0);
}
