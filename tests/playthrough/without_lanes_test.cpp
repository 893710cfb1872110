// A song needs neither lanes nor notes on the screen: whoever meets its notes says so, and all else follows.
#include "charts/level_data.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/note_dealer.h"
#include "played_song.h"
#include "stage/music_controller.h"

using namespace quorvel;

namespace {

// It lands on each note as that is heard, or slips every time.
class Hopper : public GameController {
 public:
  static inline bool slips = false;

  void StepNotes() override {
    const float now = flow.SongTime();
    while (const NotePtr note = dealer.Next(now - GetNoteTimeOffset())) {
      const Hit hit{.note = note, .isOpponent = !note->mustHitSection, .songTime = now};
      if (hit.isOpponent) {
        hits.Sing(hit);
        continue;
      }
      slips ? hits.PressWrong(hit) : hits.Take(hit);
      scoring.countBoxPass(*note, !slips);
    }
  }
  FIELDS(Hopper, GameController)
};
REGISTER(Hopper)

class WithoutLanes : public PlayedSong {
 protected:
  GameController& Hop(bool slips) {
    WriteFile(home / "scenes/TilesHopGame.json",
              R"({"extends": "scenes/Song", "components": [{"type": "Hopper"}]})");
    Assets::AddRoot(home);
    Hopper::slips = slips;
    GameController& game = LoadAnyWay("salt-and-sparks normal TilesHopFreePlay");
    EXPECT_FALSE(LaneGameController::THIS);
    Play(game, nullptr);
    return game;
  }
};

}  // namespace

TEST_F(WithoutLanes, EveryNoteCounts) {
  GameController& game = Hop(false);
  EXPECT_EQ(result, GameResultType::WIN);
  const auto& notes = game.musicController->levelData->boxes;
  const auto isPlayers = [](auto& note) { return note->mustHitSection && note->IsInPlay(); };
  EXPECT_EQ(game.scoring.card.perfectCount, std::ranges::count_if(notes, isPlayers));
  EXPECT_EQ(game.scoring.card.GetAccuracyRating(), "S+");
  EXPECT_EQ(game.healthBar->Share(), 1);
}

TEST_F(WithoutLanes, ItIsLostWhereNoNoteCanBeShown) {
  GameController& game = Hop(true);
  EXPECT_EQ(game.health.deathCause.gameOverReason, GameOverReason::WRONG_NOTE);
  EXPECT_EQ(game.scoring.card.missCount, 15);
  for (int i = 0; i < 600; ++i)
    engine->Step(frame);  // its last mistake is told, and the player may come back
  game.Revival(false);
  for (int frames = 0; !game.isPlaying() && frames < 600; ++frames) engine->Step(frame);
  EXPECT_TRUE(game.isPlaying());
}
