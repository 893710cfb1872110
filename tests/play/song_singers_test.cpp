#include "play/song_singers.h"

#include "core/values/kept_values.h"
#include "play/song_load.h"
#include "song_in_play.h"
#include "stage/map_data.h"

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

TEST_F(SongSingersTest, AChartCallsWhoeverWaitsThere) {
  Player();
  MapData& stage = *game.mapData;
  auto stand = [&](const char* name, bool isActive) -> Character& {
    auto& object = Object::Make(name, &stage.Owner());
    object.SetActive(isActive);
    return object.Add<Character>();
  };
  Character &tock = stand("tock", true), &hush = stand("hush", false);
  stage.opPlayer = tock;
  stage.opPlayers = {hush};
  auto call = [&](const char* role, const char* name) {
    game.HandleEvent(JOV::NoteEventItem(
        NoteEventData{.eventName = "Change Character", .eventData1 = role, .eventData2 = name},
        NoteEventKind::DATA_MUSIC_TRIGGER));
  };
  call("dad", " Hush ");
  EXPECT_EQ(stage.CurrentOpPlayer(), Ref<Character>(hush));
  EXPECT_TRUE(hush.Owner().IsActive());
  EXPECT_FALSE(tock.Owner().IsActive());
  call("dad", "nobody");
  call("gf", "tock");
  EXPECT_TRUE(hush.Owner().IsActive());
  stage.SwapCharacter();
  call("dad", "tock");
  EXPECT_EQ(stage.CurrentMyPlayer(), Ref<Character>(tock)) << "who sings the player's notes now";
}
