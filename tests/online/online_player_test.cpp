#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/look_kinds.h"
#include "core/modes.h"
#include "core/new_player.h"
#include "core/values/player_data.h"
#include "engine/objects/json.h"
#include "engine/objects/world.h"
#include "online/client/application_server.h"

using namespace quorvel;

namespace {

struct Battles : NewPlayer {
  Battles() {
    auto catalogue = std::make_shared<SongData>();
    catalogue->listSong.resize(5);
    for (int week = 0; week < 5; ++week) {
      catalogue->listSong[std::size_t(week)].weekId = "w" + std::to_string(week);
      catalogue->listSong[std::size_t(week)].id = "s" + std::to_string(week);
    }
    world.Kept().Add<LevelController>().PrepareListSong(catalogue);
  }

  LogCapture log;
  World world;
  BattleGameConfiguration& battles = BattleGameConfiguration::Instance();
};

}  // namespace

TEST_F(Battles, BeginWithAPlayerWhomNoServerKnows) {
  EXPECT_TRUE(battles.IsOfflinePlayer());
  EXPECT_EQ(battles.GetFoeDifficulty(), Difficulty::normal);
  EXPECT_FALSE(battles.MatchSettings.isChosen);
  const FreeMatchRequest request = battles.Player->CreateFreeMatchRequest();
  EXPECT_EQ(request.favoriteCharacter, "default-bf");
  EXPECT_EQ(battles.Player->FavoriteCharacter(), "") << "none of their own";
  EXPECT_EQ(request.userId, GamePlayer::CachedDeviceId());
}

TEST_F(Battles, AreAtStakeUnlessOneTrains) {
  Song song;
  song.week = 40;
  battles.Foe = TrainerBot::Create(song, Difficulty::hard, true);
  EXPECT_FALSE(battles.CountsForTrophies());
  EXPECT_EQ(battles.GetFoeDifficulty(), Difficulty::hard);
  battles.Foe = std::make_shared<FakeFoe>();
  EXPECT_TRUE(battles.CountsForTrophies());
  battles.IsRankedMatch = false;
  EXPECT_FALSE(battles.CountsForTrophies());
}

TEST_F(Battles, OpenWeeksByStoryTrophiesOrCoins) {
  battles.FillUnlockWeekCollection();
  EXPECT_EQ(battles.UnlockWeeks.unlockWeeks.size(), 18u);
  Jov::Online::Player& player = *battles.Player;
  struct Case {
    int week, trophies;
    bool isOpen;
  };
  for (auto [week, trophies, isOpen] :
       {Case{3, 69, false}, {3, 70, true}, {4, 70, false}, {1, 0, true}, {99, 5000, false}}) {
    player.playerTrophy.totalTrophy = trophies;
    EXPECT_EQ(player.IsUnlockedWeek(week), isOpen) << week << " with " << trophies;
  }
  player.playerTrophy.totalTrophy = 0;
  for (GameMode way : {GameMode::StoryMode, GameMode::Online}) {
    const int week = way == GameMode::Online ? 3 : 2;
    EXPECT_FALSE(player.IsUnlockedWeek(week));
    LevelController::ins->weeks.UnlockWeek(week, way);
    EXPECT_TRUE(player.IsUnlockedWeek(week));
  }
}

TEST_F(Battles, MeetBotsAsTheServerDescribesThem) {
  FakeFoeRequest request;
  request.songWeek = 2;
  request.difficulty = Difficulty::hard;
  request.character = int(CharacterSide::Opponent);
  std::string answer;
  MockApplicationServer().GetFakeFoe(request, [&](const std::string& json) { answer = json; });
  const auto foe = FakeFoe::Read(answer);
  ASSERT_TRUE(foe);
  EXPECT_EQ(foe->difficulty, Difficulty::hard);
  EXPECT_EQ(foe->character, CharacterSide::Boyfriend);
  EXPECT_GE(foe->touchAccuracy, 0.78f);
  EXPECT_EQ(FakeFoe::Read("{}")->name, "Fake Foe");
  for (auto broken : {"", "null", "no", R"({"difficulty": 9})", R"({"recordingNotes": 3})"})
    EXPECT_FALSE(FakeFoe::Read(broken)) << broken;
}
