/*
 * Checks how brightly the scenery burns, read from the red part of its colour after some seconds
 * of play. The tests write the note counts and the start of the last chorus straight into the
 * running game, or seek in the song, and compare the light before and after. Each one needs a
 * loaded song that has begun to play.
 */
#include "play/seeking.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "stage/scenery.h"

using namespace quorvel;

class Lamps : public PlayedSong {
 protected:
  // That still burns on what stands around the singers; 1: as drawn.
  float LightAfter(float seconds) {
    // Zero seconds step no frame and read the present light.
    for (float t = 0; t < seconds; t += frame) engine->Step(frame);
    for (auto& scenery : GameController::THIS->mapData->Owner().AllInChildren<Scenery>())
      if (auto drawing = scenery->Owner().Get<Figure>()) return drawing->color.r;
    return -1;
  }
};

TEST_F(Lamps, BurnOnEveryStageByWhatThePlayerSings) {
  for (auto& song : std::filesystem::directory_iterator("build/content/songs")) {
    const std::string id = song.path().filename();
    LaneGameController& game = Load(id);
    Play(game, nullptr, 0.5f);
    const float dark = LightAfter(0);
    EXPECT_LT(dark, 0.5f) << id;
    game.scoring.card.missCount = 1000;
    EXPECT_EQ(LightAfter(1), dark) << id << " is not lit by mistakes";
    game.scoring.card.goodCount = 1;
    const float first = LightAfter(1);
    EXPECT_GT(first, dark) << id << " answers the first note";
    EXPECT_LT(first, 0.8f) << id << " has more to sing for";
    game.scoring.card.goodCount = 1000;
    EXPECT_LT(LightAfter(2), 1) << id << " keeps its greatest light for the last chorus";
    // Puts the last chorus at the very start, so the song is already in it and the full light is
    // allowed.
    game.mapData->lastChorus = 0;
    EXPECT_EQ(LightAfter(2), 1) << id;
  }
}

TEST_F(Lamps, GoOutWithADefeatAndBurnAgainForWhoeverComesBack) {
  LaneGameController& game = Load("rope-and-reel");
  Play(game, nullptr, 0.5f);
  game.mapData->lastChorus = 0;
  game.scoring.card.goodCount = 1000;
  EXPECT_EQ(LightAfter(2), 1);
  game.PreGameOver();
  EXPECT_LT(LightAfter(2), 0.5f);
  game.Revival(true);
  EXPECT_EQ(LightAfter(2), 1);
}

TEST_F(Lamps, BurnAsFarAsTheSongHasComeForWhoeverSkipsAPart) {
  LaneGameController& game = Load("rope-and-reel");
  Play(game, nullptr, 0.5f);
  const float dark = LightAfter(0);
  game.seeking.SeekToTime(60);
  EXPECT_GT(LightAfter(2), dark + 0.3f);
  // Going back must take the light away again, down to exactly where it began.
  game.seeking.SeekToTime(1);
  EXPECT_EQ(LightAfter(2), dark);
}
