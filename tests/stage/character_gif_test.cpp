// A singer of animated pictures.
#include "stage/character_gif.h"

#include "engine/objects/template.h"
#include "gif_of.h"
#include "song_on_stage.h"

using namespace quorvel;

namespace {

// Shows singers made of small gifs that differ in width, 4, 5 or 6 pixels, so that a test can tell
// by the size of the picture which pose is on the stage.
class PictureSinger : public SongOnStage {
 protected:
  PictureSinger() {
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
    clock.timePerBeat = 0.5f;  // so that a note is sung for 0.165 seconds
    // Each gif has two pictures of 20 hundredths of a second, which makes the round of 0.4 seconds
    // that the tests count with.
    for (auto& [name, width] : {std::pair("idle", 4), {"left", 5}, {"right", 6}})  // by which they are known
      WriteFile(home / "game" / (name + std::string(".gif")), GifOf({red, white}, width, 4, 20));
  }
  // The asset roots outlive the fixture, so they are taken away here.
  ~PictureSinger() override { Assets::Reset(); }

  // Takes pairs of a pose and the name of its gif. A name without a file, such as "gone", gives a
  // pose that cannot be shown. The frames after RefreshGif let the loading finish before a test
  // looks.
  CharacterGif& Singer(const std::map<std::string, std::string>& pictures) {
    Object& made = Templates::Instantiate("characters/gif", &map.Owner());
    CharacterGif& singer = *made.Get<CharacterGif>();
    for (auto& [pose, picture] : pictures) {
      GifAnimation& animation = singer.characterData.animations.emplace_back();
      animation.name = pose;
      animation.url = "game/" + picture + ".gif";
    }
    singer.Run(singer.RefreshGif());
    Frames(0.05f);
    return singer;
  }
  void Frames(float seconds) {
    // Rounded, since a float such as 0.29f times 100 may fall just below the whole number and
    // would lose a frame.
    for (int i = 0; i < std::lround(seconds * 100); ++i) studio.world.Frame(0.01f);
  }
  static std::string Seen(const CharacterGif& singer) {
    const PicturePtr picture = singer.player->Owner().Get<Sprite>()->picture;
    const char* const names[] = {"idle", "left", "right"};
    // A width of 5 gives index 1, "left". Pictures of other widths than 4 to 6 would read outside
    // the names.
    return picture ? names[int(picture->size.x) - 4] : "nothing";
  }
};

}  // namespace

TEST_F(PictureSinger, SingsAndComesBackToRest) {
  CharacterGif& singer = Singer({{"Idle", "idle"}, {"Sing0", "left"}, {"Sing3", "right"}});
  EXPECT_EQ(Seen(singer), "idle");
  singer.Sing(3);
  EXPECT_EQ(Seen(singer), "right") << "at once";
  // Still within the 0.165 seconds of a note; the full second after it is well past them.
  Frames(0.1f);
  EXPECT_EQ(Seen(singer), "right");
  Frames(1);
  EXPECT_EQ(Seen(singer), "idle");

  singer.SingLongStart(0);
  Frames(3);
  EXPECT_EQ(Seen(singer), "left") << "for as long as the note is held";
  singer.SingLongEnd(0);
  Frames(1);
  EXPECT_EQ(Seen(singer), "idle");

  // There is no "MissNote0" here, so the miss falls back to the sung note, and swapped sides turn
  // direction 0 into 3, whose picture is "right".
  singer.isSwapCharacter = true;
  singer.MissNote(0);
  EXPECT_EQ(Seen(singer), "right") << "a miss without a picture looks like the note, mirrored";
  Frames(1);
  EXPECT_EQ(Seen(singer), "idle");
  singer.PlayAnimationByName("Sing0");
  Frames(0.3f);
  EXPECT_EQ(Seen(singer), "left") << "for one round of 0.4 seconds";
  Frames(0.2f);
  EXPECT_EQ(Seen(singer), "idle");
  // The 2 means seconds: the pose is still there after 1.9 and gone after 2.1. Two rounds would
  // have ended at 0.8.
  singer.PlayAnimationByName("Sing0", 2);
  Frames(1.9f);
  EXPECT_EQ(Seen(singer), "left");
  Frames(0.2f);
  EXPECT_EQ(Seen(singer), "idle");
}

TEST_F(PictureSinger, ShowsWhatItHas) {
  CharacterGif& singer = Singer({{"Idle", "torn"}, {"Sing0", "left"}, {"Sing1", "gone"}});
  EXPECT_EQ(Seen(singer), "left") << "the first one that can be shown";
  // "Sing1" has no picture, so the one on show stays.
  singer.Sing(1);
  EXPECT_EQ(Seen(singer), "left");
  EXPECT_TRUE(singer.HasArt());
  // One fault for "Idle" and one for "Sing1".
  EXPECT_EQ(singer.Faults().size(), 2);
  EXPECT_FALSE(Singer({{"Idle", "gone"}}).HasArt());
}

TEST_F(PictureSinger, DancesWithTheBeatAlsoAfterAChange) {
  CharacterGif& singer = Singer({{"Idle", "idle"}});  // 0.4 seconds long
  singer.Idle(120);                                   // two beats last a second
  // At 120 two beats take 1 second, and a round of 0.4 seconds stretched over it runs at speed
  // 0.4.
  EXPECT_FLOAT_EQ(singer.player->Speed(), 0.4f);
  // Loading the pictures again must not leave the dance at a speed of its own.
  singer.Run(singer.RefreshGif());
  Frames(0.05f);
  singer.Idle(120);
  EXPECT_FLOAT_EQ(singer.player->Speed(), 0.4f);
}

TEST_F(PictureSinger, LeavesAnotherOneOfItsKindAlone) {
  CharacterGif& one = Singer({{"Idle", "idle"}, {"Sing0", "left"}});
  CharacterGif& other = Singer({{"Idle", "idle"}, {"Sing0", "left"}});
  one.Sing(0);
  EXPECT_EQ(Seen(other), "idle");
  // Both singers show the same files, so the end of one must not take the pictures or the player
  // from the other.
  one.Owner().DestroyNow();
  other.Sing(0);
  Frames(0.1f);
  EXPECT_EQ(Seen(other), "left");
  EXPECT_TRUE(other.player->HasVideo());
}

TEST_F(PictureSinger, IsAsItsDescriptionSays) {
  CharacterGif& singer = Singer({{"Idle", "idle"}});
  // Half of four pixels is 2, which at 100 pixels to a unit is 0.02 below the middle.
  EXPECT_NEAR(singer.footTranform->position.y, -0.02f, 1e-4) << "the lower edge of four pixels";
  CharacterGifData& data = singer.characterData;
  data.footPosition = {1, -2};
  data.camera_position = {3, 4};
  data.healthbar_colors = {255, 0, 0};
  data.scale = 0.5f;
  // The description is read during RefreshGif, so changes to it show after another run.
  singer.Run(singer.RefreshGif());
  Frames(0.05f);
  EXPECT_EQ(singer.footTranform->position.Flat(), Vec2(1, -2));
  EXPECT_EQ(singer.GetFocusTransform()->position.Flat(), Vec2(3, 4));
  EXPECT_TRUE(singer.isCustomHealthBarColor);
  EXPECT_EQ(singer.healthBarColor, Color(1, 0, 0));
  EXPECT_EQ(singer.characterSelectionScale, 0.5f);
  EXPECT_TRUE(singer.icon && singer.iconDie) << "without a face of its own it shows itself";
}

// Other companions hover, each on something of its own.
TEST_F(PictureSinger, StandsOnTheGroundInTheCompanionsPlace) {
  LogCapture log;
  Character &player = Object::Make("pip", &map.Owner()).Add<Character>(),
            &companion = Object::Make("miri", &map.Owner()).Add<Character>();
  player.Owner().position = Vec3(3, -2);
  companion.Owner().position = Vec3(1, 4);
  map.myPlayer = player;
  map.girlFriendPlayer = companion;
  CharacterGif& singer = Singer({{"Idle", "idle"}});
  map.ChangeCharacterInfo(companion, singer, CharacterRole::Girlfriend);
  // The singer takes x from the companion's place but its height from the ground at the player's
  // -2, not from the companion's 4.
  EXPECT_EQ(singer.GetFootPosition().x, 1);
  EXPECT_NEAR(singer.GetFootPosition().y, -2, 0.6);
  EXPECT_FALSE(log.Has("invalid format :: gif"));
}

TEST(GifFaces, StandSideBySide) {
  // A face is as wide as the picture is high, here 100. 300 holds three faces and 200 two, while
  // 150 is no whole number of faces and stays one icon. Without a third face, iconFull is the icon
  // itself.
  const std::pair<float, const char*> cases[] = {{300, "three"}, {200, "two"}, {150, "one"}};
  for (auto& [width, count] : cases) {
    auto picture = std::make_shared<Picture>();
    picture->size = {width, 100};
    const GifFaces faces(picture);
    const bool isOne = width == 150;
    EXPECT_EQ(faces.icon->size.x, isOne ? 150 : 100) << count;
    EXPECT_EQ(bool(faces.iconDie), !isOne) << count;
    EXPECT_EQ(faces.iconFull == faces.icon, width < 300) << count;
  }
}
