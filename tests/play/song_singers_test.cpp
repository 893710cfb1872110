#include "play/song_singers.h"

#include "core/kept_values.h"
#include "song_in_play.h"

using namespace quorvel;

class SongSingersTest : public SongInPlay {
 protected:
  // Loads the song with a stage where "pip" sings, and tells who it has become.
  Character& Player(bool isAllowChangeCharacter = true) {
    game.load.Follow("stage", "cast", [=, this]() -> Routine {
      auto& pip = Object::Make("pip", &game.mapData->Owner()).Add<Character>();
      pip.voice = "pip";
      game.mapData->myPlayer = pip;
      game.mapData->myPlayers = {pip};
      game.mapData->isAllowChangeCharacter = isAllowChangeCharacter;
      return {};
    });
    Frames(0.1);
    return *game.mapData->myPlayer;
  }
};

TEST_F(SongSingersTest, ThePlayersChoiceTakesThePart) {
  Keep("InUseCharacter", "volta");
  Character& singer = Player();
  EXPECT_EQ(singer.voice, "Audio/voices/volta");
  EXPECT_EQ(singer.Owner().name, "pip") << "for whatever the stage plans";
  EXPECT_TRUE(singer.Owner().IsActiveInScene());
  EXPECT_TRUE(singer.IsVoiceEnabled());
  Keep("CharacterVoicevolta", 0);
  EXPECT_FALSE(singer.IsVoiceEnabled());
  EXPECT_TRUE(SongSingers::MatchCharacterName("pip", singer));
}

TEST_F(SongSingersTest, TheStagesOwnSingsWhenThereIsNobodyElse) {
  Keep("InUseCharacter", "../../secrets");
  Character& singer = Player();
  EXPECT_EQ(singer.voice, "pip");
  EXPECT_TRUE(singer.Owner().IsActiveInScene());
  EXPECT_FALSE(singer.IsVoiceEnabled()) << "the song brings its voice along";
}

TEST_F(SongSingersTest, SomeStagesKeepTheirSingers) {
  Keep("InUseCharacter", "volta");
  EXPECT_EQ(Player(false).voice, "pip");
}
