#include "core/sounds/audio_manager2.h"
#include "counted_memory.h"
#include "engine/draw/atlas.h"
#include "lanes/note_field.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/seeking.h"
#include "play/song_screen.h"
#include "played_song.h"
#include "stage/music_controller.h"
#include "ui/popups/common_popup.h"

using namespace quorvel;

// Asks whether to go on, and waits.
class ReviveOffer : public SongScreen {
 public:
  bool ShowReplayScreen() override { return true; }
  FIELDS(ReviveOffer, SongScreen)
};
REGISTER(ReviveOffer)

class WholeSongs : public PlayedSong {
 protected:
  static Notes PlayersNotes(const LaneGameController& game) {
    Notes notes;
    for (auto& note : game.musicController->levelData->boxes)
      if (note->mustHitSection && note->IsInPlay()) notes.push_back(note);
    return notes;
  }
  // When the player has nothing to do for a moment.
  static float RestAfter(const LaneGameController& game, float time) {
    for (auto& note : PlayersNotes(game)) {
      if (note->start_time > time + 1) break;
      time = std::max(time, note->end_time() + 0.5f);
    }
    return time;
  }
  // Of somebody who hits everything: each note gives its pieces, the difficulty and the combo at its end.
  static int PerfectScore(const LaneGameController& game) {
    const Notes notes = PlayersNotes(game);
    int score = 0;
    for (auto& note : notes) {
      const float length = note->length * game.speed.boxSpeed;
      const auto hitByThen =
          std::ranges::count_if(notes, [&](auto& other) { return other->start_time <= note->end_time(); });
      score += int(std::ceil(length / GameConfig.DEFAULT_BOX_SIZE)) + int(hitByThen) + 2 +
               int(LevelController::ins->gameDifficultMode);
    }
    return score;
  }
};

TEST_F(WholeSongs, AllHandsHitEveryNote) {
  Buttons keys(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  Buttons pad(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});
  for (Hands* buttons :
       {static_cast<Hands*>(nullptr), static_cast<Hands*>(&keys), static_cast<Hands*>(&pad)}) {
    result.reset();
    auto& game = Load("salt-and-sparks normal");
    Fingers fingers(game);
    Play(game, buttons ? buttons : &fingers);
    const ScoreCard& card = game.scoring.card;
    const int notes = int(PlayersNotes(game).size());
    EXPECT_EQ(result, GameResultType::WIN);
    EXPECT_EQ(card.perfectCount, notes);
    EXPECT_EQ(card.combo, notes);
    EXPECT_EQ(card.missCount, 0);
    EXPECT_EQ(card.GetAccuracy(), 100);
    EXPECT_EQ(card.GetAccuracyRating(), "S+");
    EXPECT_EQ(card.GetRatingFC(), "SFC");
    EXPECT_EQ(card.score, PerfectScore(game));
    EXPECT_EQ(game.healthBar->Share(), 1);
  }
}

TEST_F(WholeSongs, WhoIsAlwaysLateIsOnlyGood) {
  PlayerData::SetShowDialogAdjustLatencyAudio(1);  // has said no to matching the beat
  late = 0.1f;
  auto& game = Load("salt-and-sparks easy");
  Fingers fingers(game);
  Play(game, &fingers);
  const ScoreCard& card = game.scoring.card;
  EXPECT_EQ(result, GameResultType::WIN);
  EXPECT_EQ(card.goodCount, card.combo);
  EXPECT_EQ(card.GetAccuracy(), 75);
  EXPECT_EQ(card.GetAccuracyRating(), "C");
  EXPECT_EQ(card.GetRatingFC(), "GFC");
}

// Half of the health is there at first, and each missed note takes one point of it.
TEST_F(WholeSongs, NobodyLosesAfterFifteenNotes) {
  auto& game = Load("salt-and-sparks normal");
  Play(game, nullptr);
  const Notes notes = PlayersNotes(game);
  game.gameOver();
  EXPECT_EQ(result, GameResultType::LOSE);
  EXPECT_EQ(game.healthBar->currentHealth, 0);
  EXPECT_EQ(game.scoring.card.missCount, 15);
  EXPECT_EQ(DataTransaction::Instance().missCount(), 15);
  EXPECT_EQ(game.scoring.card.score, 0);
  EXPECT_EQ(game.scoring.card.GetAccuracy(), 0);
  EXPECT_GT(game.GetCurrentTimePlay(), notes[14]->start_time);
  EXPECT_LT(game.GetCurrentTimePlay(), notes[14]->start_time + 1);
}

// Whatever interrupts the song, each note is on the line when its moment is heard: who presses then hits.
TEST_F(WholeSongs, NotesKeepTheirTimeThroughEveryInterruption) {
  for (float rate : {30.f, 60.f, 240.f}) {
    result.reset();
    frame = 1 / rate;
    auto& game = Load("salt-and-sparks normal");
    Fingers fingers(game);
    auto untilItGoesOn = [&] {
      for (int frames = 0; !game.isPlaying() && frames < 5000; ++frames) engine->Step(frame);
      EXPECT_TRUE(game.isPlaying());
    };
    Play(game, &fingers, 12);
    game.PauseGame();
    for (int i = 0; i < 30; ++i) engine->Step(frame);
    game.ResumeGame();
    untilItGoesOn();
    Play(game, &fingers, 20);
    game.speed.ChangeScrollSpeed(1.6f, 1);
    Play(game, &fingers, 28);
    Play(game, &fingers, RestAfter(game, 28));
    engine->Step(0.25f);  // a hitch
    Play(game, &fingers, 32);
    game.seeking.SeekToTime(24);
    Play(game, &fingers, 36);
    game.flow.ChangeOutput();
    for (int i = 0; i < int(rate); ++i) engine->Step(frame);
    CommonPopup::ins().OnClickButton1();
    untilItGoesOn();
    Play(game, &fingers, 48);
    game.gameUI = game.Owner().Add<ReviveOffer>();
    game.PreGameOver();
    game.Revival(false);
    untilItGoesOn();
    Play(game, &fingers);
    const ScoreCard& card = game.scoring.card;
    EXPECT_EQ(result, GameResultType::WIN) << rate;
    EXPECT_GT(card.perfectCount, 90) << rate;
    EXPECT_EQ(card.goodCount + card.coolCount + card.badCount, 0) << rate;
    EXPECT_EQ(card.missCount, 0) << rate;
  }
}

// What lies before the part that is played, or is passed over later, counts as neither hit nor missed.
TEST_F(WholeSongs, APartOfASongIsPlayedLikeAll) {
  Load("salt-and-sparks normal");
  quorvel::Play part = LevelController::ins->presentPlay;
  part.startTimeCustom = 20;
  part.endTimeCustom = 60;
  LevelController::ins->StartGame(part);
  Scenes::Load(part.Scene());
  Arrive();
  auto& game = *LaneGameController::THIS;
  Fingers fingers(game);
  Play(game, &fingers, 30);
  game.SkipTime(10);
  Play(game, &fingers);
  const ScoreCard& card = game.scoring.card;
  EXPECT_EQ(result, GameResultType::WIN);
  EXPECT_NEAR(game.GetCurrentTimePlay(), 60, 0.3);
  EXPECT_GT(card.perfectCount, 20);
  EXPECT_EQ(card.perfectCount, card.combo);
  EXPECT_EQ(card.missCount, 0);
}

TEST_F(WholeSongs, APlaceIsHeardUntilItsTalkIsOver) {
  GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 1;
  LaneGameController& game = Load("salt-and-sparks normal");
  const AudioManager2& music = AudioManager2::Instance();
  for (int i = 0; i < 120; ++i) engine->Step(frame);
  EXPECT_TRUE(music.IsPlayingBGM());
  EXPECT_EQ(music.GetBgmClip(), Assets::Load<Clip>("Audio/lantern-quay"));
  EXPECT_TRUE(Console::Run("skip"));
  for (int i = 0; i < 120; ++i) engine->Step(frame);
  EXPECT_TRUE(game.isPlaying());
  EXPECT_FALSE(music.IsPlayingBGM());
}

TEST_F(WholeSongs, MemoryDoesNotGrowWhileTheyPlay) {
  auto& game = Load("salt-and-sparks hard");
  Fingers fingers(game);
  Play(game, &fingers, 20);
  const std::size_t before = bytesHeld;
  Play(game, &fingers, 70);
  EXPECT_LT(bytesHeld, before + 20'000);
}

// Notes that are met or sung show words and sparks. All other frames, most of them, take nothing.
TEST_F(WholeSongs, ABallFliesWithoutTakingMemory) {
  GameController& game = LoadAnyWay("salt-and-sparks normal TilesHopFreePlay");
  Input::The() = {};  // pads tell their names
  GameConfig.AUTO_PLAY = true;
  Play(game, nullptr, 12);
  int frames = 0, frugal = 0;
  for (; game.GetCurrentTimePlay() < 40; ++frames) {
    const std::size_t before = allocations;
    engine->Step(frame);
    frugal += allocations == before;
  }
  EXPECT_GT(frugal, frames * 3 / 4);
}

// What only an earlier song showed or played goes when the next one stands.
TEST_F(WholeSongs, MemoryDoesNotGrowFromSongToSong) {
  auto sing = [&] {
    for (auto* song : {"tilt normal", "salt-and-sparks normal"}) Play(Load(song), nullptr, 1);
    return bytesHeld.load();
  };
  sing();
  const std::size_t before = sing();
  EXPECT_FALSE(Assets::IsLoaded("stages/pier-arcade", typeid(Atlas)));
  EXPECT_TRUE(Assets::IsLoaded("stages/lantern-quay", typeid(Atlas)));
  sing();
  EXPECT_LT(sing(), before + 20'000);
}
