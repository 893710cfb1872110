#include "online/client/player_pp_system.h"

#include "core/new_player.h"
#include "engine/store/files.h"

using namespace quorvel;

class Points : public NewPlayer {
 protected:
  static std::string Top(const std::string& table) {
    std::string text;
    for (auto& song : PlayerPPSystem::LoadTopPPList(table).listPlayerPP)
      text += song.songId + std::to_string(song.pp) + " ";
    return text;
  }
};

TEST_F(Points, GrowWithTheSongTheAccuracyAndTheCombo) {
  EXPECT_EQ(PlayerPPSystem::CombineSongFactors(90, 2.5f, 3, 0.5f, 1), 100);
  EXPECT_EQ(PlayerPPSystem::CombineSongFactors(90, 2.5f, 3, std::nanf(""), 1), 0);  // a song of one note

  PlayerPPSystem song;
  EXPECT_EQ(song.CalculatePP(100, 300), 225);  // without notes of one's own
  song.playerNoteCount = 400;
  song.maxCombo = 200;
  EXPECT_EQ(song.CalculatePP(95.5f, 300), 251);
}

TEST_F(Points, CountForTheBestSongsOnly) {
  GameConfig.TOP_PP_EACH_PLAYER = 3;
  EXPECT_FALSE(PlayerPPSystem::IsNewTopPP("table", "none", 0));
  for (auto& [song, pp] : std::map<std::string, int>{{"a", 50}, {"b", 80}, {"c", 50}})
    EXPECT_TRUE(PlayerPPSystem::IsNewTopPP("table", song, pp));
  EXPECT_FALSE(PlayerPPSystem::IsNewTopPP("table", "b", 80));
  EXPECT_FALSE(PlayerPPSystem::IsNewTopPP("table", "d", 50));
  EXPECT_EQ(Top("table"), "b80 a50 c50 ");
  EXPECT_TRUE(PlayerPPSystem::IsNewTopPP("table", "d", 51));
  EXPECT_TRUE(PlayerPPSystem::IsNewTopPP("table", "c", 100));
  EXPECT_EQ(Top("table"), "c100 b80 d51 ");
  EXPECT_EQ(PlayerPPSystem::GetWeightedTotalPP("table"), 100 + 54 + 18);  // 100, 67 and 34 of a hundred
}

TEST_F(Points, RemembersTheBestOfEverySong) {
  for (int pp : {70, 90, 80}) PlayerPPSystem::SaveSongPP("table", "a", pp);
  PlayerPPSystem::SaveSongPP("table", "b", 5);
  const auto songs = PlayerPPSystem::LoadSongPPList("table").listPlayerPP;
  ASSERT_EQ(songs.size(), 2);
  EXPECT_EQ(songs[0].pp, 90);
  EXPECT_EQ(songs[1].songId, "b");
  PlayerPPSystem::Report("table", {.songId = "c", .pp = 3});
  EXPECT_EQ(PlayerPPSystem::GetTotalPP("table"), 98);
}
