#include "play/leaving.h"

#include "core/modes.h"
#include "names_are_songs.h"
#include "song_in_play.h"

using namespace quorvel;

class LeavingTest : public SongInPlay {
 protected:
  LeavingTest() {
    for (auto name : {"Game", "ModeSelect5"})
      WriteFile(home / "scenes" / (std::string(name) + ".json"), "{}");
    Assets::Reset();
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
    auto catalogue = std::make_shared<SongData>();
    for (auto id : {"ant", "bee"}) catalogue->listSong.emplace_back().id = id;
    level->PrepareListSong(catalogue);
  }
  // The scene that follows, and its song.
  std::string Take(const std::string& song, const std::function<void()>& way) {
    level->StartGame(GameMode::FreePlay, song, false);
    game.play = level->presentPlay;
    way();
    Frames(1);
    return Scenes::ActiveName() + " " + level->GetCurrentSong()->id;
  }

  NamesAreSongs namesAreSongs;
};

TEST_F(LeavingTest, LeadsOn) {
  EXPECT_EQ(Take("ant", [this] { game.NextLevel(); }), "Game bee");
}
TEST_F(LeavingTest, LeadsBack) {
  EXPECT_EQ(Take("bee", [this] { game.PreviousLevel(); }), "Game ant");
}
TEST_F(LeavingTest, LeadsHomeBeforeTheFirstSong) {
  EXPECT_EQ(Take("ant", [this] { game.PreviousLevel(); }), "ModeSelect5 ant");
}
TEST_F(LeavingTest, LeadsHomeFromAPauseToo) {
  auto way = [this] {
    Time().scale = 0;
    game.GoToHome();
  };
  EXPECT_EQ(Take("ant", way), "ModeSelect5 ant");
  Time().scale = 1;
}
TEST_F(LeavingTest, TakesOnlyTheFirstWay) {
  auto way = [this] {
    game.ReplayLevel();
    game.PreviousLevel();
    game.GoToHome();
  };
  EXPECT_EQ(Take("bee", way), "Game bee");
}

TEST_F(SongInPlay, BeginsAnewInTheSameScene) {
  PlayTo(3);
  game.scoring.card.score = 7;
  game.healthBar->SetPlayerHealth(1);
  game.replay();
  PlayTo(1);
  EXPECT_EQ(game.begun, 2);
  EXPECT_LT(game.GetCurrentTimePlay(), 2);
  EXPECT_EQ(game.scoring.card.score, 0);
  EXPECT_GT(game.healthBar->currentHealth, 1);
}
