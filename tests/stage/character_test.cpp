/*
 * Makes Characters from animators written on the spot and checks which clips they start, in which
 * order and how fast. Singer builds the state machine, the animator tells the name of each clip as
 * it begins, and Shown hands over the names gathered so far. The remaining tests need no clips and
 * look at directions, sorting, places and names.
 */
#include "stage/character.h"

#include <fmt/format.h>
#include <gmock/gmock.h>

#include "engine/draw/sprite.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "scratch_folder.h"
#include "stage/music_controller.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

// Plays clips of a tenth of a second at once, and dance steps of 0.85.
class CharacterTest : public testing::Test {
 protected:
  CharacterTest() {
    Assets::AddRoot(home);
    // A strength of 1 is what a miss starts with; the test of its colour watches it fall to 0.
    WriteFile(home / "shaders/miss.shader", "float strength = 1;\n---\nc.rgb *= strength;\n");
  }
  ~CharacterTest() override { Assets::Reset(); }

  // Gives the singer one clip per name. A trigger of that name starts it, an event at time 0
  // reports it to shown, and then it goes back to "idle_stop", which has no event and so stays out
  // of the list.
  Character& Singer(const std::vector<std::string>& names) {
    std::string clips = R"("idle_stop": {"length": 1})", states = R"("idle_stop": {})";
    for (auto& name : names) {
      // Only dance steps follow IdleSpeed; all other poses keep to Pace, so a changed tempo cannot
      // shorten a note.
      const bool isStep = name.starts_with("dance") || name == "Idle";
      clips +=
          fmt::format(R"(, "{0}": {{"length": {1}, "events": [[0, "{0}"]]}})", name, isStep ? 0.85 : 0.1);
      states += fmt::format(R"(, "{0}": {{"on": "{0}", "next": "idle_stop", "speedBy": "{1}"}})", name,
                            isStep ? "IdleSpeed" : "Pace");
    }
    // A new number for each singer, so that a test with several of them does not load the animator
    // of an earlier one.
    const std::string file = "singer" + std::to_string(made++);
    WriteFile(home / (file + ".animator.json"),
              fmt::format(R"({{"parameters": {{"IdleSpeed": 1, "Pace": 1}}, "clips": {{{}}}, "states": {{{}}},
                               "start": "idle_stop"}})",
                          clips, states));
    auto& object = Object::Make(file);
    object.Add<Sprite>();
    auto& animator =
        object.Add<Animator>([&](Animator& it) { it.controller = Assets::Load<const StateMachine>(file); });
    animator.told.Add(object, [this](const std::string& clip) { shown.push_back(clip); });
    return object.Add<Character>([&](Character& it) { it.animator = animator; });
  }
  void Frames(float seconds) {
    for (int i = 0; i < std::lround(seconds * 100); ++i) world.Frame(0.01f);
  }
  // Empties the list as well, so each check sees what began since the last one.
  std::vector<std::string> Shown() { return std::exchange(shown, {}); }

  ScratchFolder home;
  World world;
  int made = 0;
  std::vector<std::string> shown;  // clips, in the order in which they began
};

}  // namespace

TEST_F(CharacterTest, SingsWhatItHasAPoseFor) {
  Character& singer = Singer({"Idle", "Sing0", "Sing2", "Sing3", "MissNote1"});
  // Directions count in fours: 6 is sung as 2 and 7 as 3.
  for (int direction : {0, 2, 6, 7}) {
    singer.Sing(direction);
    Frames(0.05f);
  }
  EXPECT_THAT(Shown(), ElementsAre("Sing0", "Sing2", "Sing2", "Sing3"));
  singer.isSwapCharacter = true;
  // With sides swapped 0 and 4 become 3, and 3 becomes 0.
  for (int direction : {0, 4, 3}) {
    singer.Sing(direction);
    Frames(0.05f);
  }
  singer.MissNote(5);
  Frames(0.05f);
  EXPECT_THAT(Shown(), ElementsAre("Sing3", "Sing3", "Sing0"))
      << "and a miss has no other pose to fall back on";
}

TEST_F(CharacterTest, FinishesAPoseBeforeItDancesOn) {
  Character& singer = Singer({"Idle", "danceLeft", "danceRight", "Sing0", "MissNote0"});
  for (auto* pose : {"Sing0", "MissNote0"}) {
    singer.Tick(120);  // in the same frame as the note, before it and after it
    singer.SetTrigger(pose);
    singer.Tick(120);
    Frames(0.05f);
    // At 0.05 seconds the pose of 0.1 is still going, so this beat must not start a dance either.
    singer.Tick(120);
    Frames(0.02f);
    EXPECT_THAT(Shown(), ElementsAre(pose));
    Frames(0.2f);
  }
  for (int beat = 0; beat < 3; ++beat) {
    // At 120 a beat comes each 0.5 seconds. The steps take turns, and a step of 0.85 seconds must
    // give way to the next one.
    singer.Tick(120);
    Frames(0.5f);
  }
  EXPECT_THAT(Shown(), ElementsAre("danceRight", "danceLeft", "danceRight"));
}

TEST_F(CharacterTest, TheColourOfAMissGoesWithItsPose) {
  Character& singer = Singer({"Idle", "MissNote0", "Hey"});
  const auto look = [&] { return singer.spriteRenderer->material; };
  singer.MissNote(0);
  ASSERT_TRUE(look());
  EXPECT_EQ(look()->Get("strength"), 1);
  Frames(0.05f);
  EXPECT_EQ(look()->Get("strength"), 0) << "then its face can be seen";
  // This second miss comes while the first is still on show, and so starts faint instead of at 1.
  singer.MissNote(0);
  EXPECT_LT(look()->Get("strength"), 0.5f) << "a row of misses is no dark shape";
  // Longer than the clip of 0.1 seconds, so the pose has ended and taken its material along.
  Frames(0.12f);
  EXPECT_FALSE(look());
  singer.MissNote(0);
  singer.PlayAnimationByName("Hey");
  EXPECT_FALSE(look()) << "also when something else takes its place";
}

TEST_F(CharacterTest, DoesNothingElseDuringAnAction) {
  Character& singer = Singer({"Idle", "Hey", "Sing0"});
  // Part of a name is enough: "He" finds "Hey". The unknown name, the note and the beat after it
  // must not cut the action short.
  singer.PlayAnimationByName("He");
  singer.PlayAnimationByName("unknown");
  singer.Sing(0);
  singer.Tick(120);
  Frames(0.05f);
  EXPECT_TRUE(singer.IsPlayingAction());
  EXPECT_THAT(Shown(), ElementsAre("Hey"));
  // The action is over after 0.1 seconds, and the next note is sung again.
  Frames(0.1f);
  singer.Sing(0);
  Frames(0.05f);
  EXPECT_THAT(Shown(), ElementsAre("Sing0"));
}

TEST_F(CharacterTest, SwellsWhileANoteIsHeld) {
  Character& singer = Singer({"Idle", "SingLongStart1", "SingLongEnd1"});
  auto& clock = Object::Make("clock").Add<MusicController>();
  // A beat of 0.5 seconds lets a note be sung for 0.165, which frames of 0.01 round up to the 0.17
  // between two swells.
  clock.timePerBeat = 0.5f;
  singer.SingLongStart(1);
  Frames(0.6f);
  EXPECT_EQ(Shown().size(), 4u) << "at 0, 0.17, 0.34 and 0.51 s";
  singer.SingLongEnd(1);
  Frames(0.6f);
  EXPECT_THAT(Shown(), ElementsAre("SingLongEnd1"));
}

TEST_F(CharacterTest, HoldsABadNoteFaintlyToItsEnd) {
  Character& singer = Singer({"Idle", "SingLongStart1", "SingLongFaint1", "SingLongEnd1", "SingFaint1"});
  Object::Make("clock").Add<MusicController>().timePerBeat = 0.5f;
  singer.SingLongStart(1);
  // Sent in the same frame as the start, so the usual pose never begins. The repeat after 0.17
  // seconds stays faint, and so does the end, which is "SingFaint1" instead of "SingLongEnd1".
  singer.SetTrigger("SingLongFaint1");
  Frames(0.3f);
  EXPECT_THAT(Shown(), ElementsAre("SingLongFaint1", "SingLongFaint1"));
  singer.SingLongEnd(1);
  Frames(0.05f);
  EXPECT_THAT(Shown(), ElementsAre("SingFaint1"));
}

TEST_F(CharacterTest, DancesOnItsBeats) {
  struct {
    const char* name;
    std::vector<std::string> clips;
    int every;
    std::vector<int> beats;  // of the first six, in a song
    // All whole beats but the last, and 0.85 of that one: a step over 2 beats takes 1.85 and one
    // over 3 takes 2.85. Two steps that share 2 beats have 1 each and take 0.85. With 1 beat to
    // share they would have half of one, but a whole beat is the least.
    float beatsPerStep;
  } cases[] = {
      {"every second beat", {"Idle"}, 2, {0, 2, 4}, 1.85f},
      {"every third one", {"Idle"}, 3, {0, 3}, 2.85f},
      {"never", {"Idle"}, 0, {}, 0},
      {"two steps share the time", {"Idle", "danceLeft", "danceRight"}, 2, {0, 1, 2, 3, 4, 5}, 0.85f},
      {"and no step is shorter than a beat",
       {"Idle", "danceLeft", "danceRight"},
       1,
       {0, 1, 2, 3, 4, 5},
       0.85f},
  };
  auto& clock = Object::Make("clock").Add<MusicController>();
  for (auto& [name, clips, every, beats, beatsPerStep] : cases) {
    Character& singer = Singer(clips);
    singer.danceEveryNumBeats = every;
    std::vector<int> danced;
    for (clock.beatIndex = 0; clock.beatIndex < 6; ++clock.beatIndex) {
      singer.Tick(90);
      Frames(0.6f);
      // A beat counts as danced if any clip began after it.
      if (!Shown().empty()) danced.push_back(clock.beatIndex);
    }
    EXPECT_EQ(danced, beats) << name;
    // Undoes the speed to get the length in seconds. At 90 a beat lasts 0.667, so 1.85 beats are
    // 1.233 seconds and IdleSpeed is about 0.69.
    if (beatsPerStep > 0)
      EXPECT_NEAR(0.85f / singer.animator->GetNumber("IdleSpeed"), beatsPerStep * 60 / 90, 0.001f) << name;
  }
}

TEST_F(CharacterTest, MirrorsLeftAndRightOnTheOtherSide) {
  auto& pip = Object::Make("pip").Add<Character>();
  pip.isBoyfriendPrefab = true;
  auto mirrored = [&](CharacterRole role) {
    pip.SetSwapDirection(role);
    std::vector<int> directions;
    for (int direction = 0; direction < 8; ++direction) directions.push_back(pip.MirrorDirection(direction));
    return directions;
  };
  EXPECT_THAT(mirrored(CharacterRole::Boyfriend), ElementsAre(0, 1, 2, 3, 4, 5, 6, 7));
  // Left and right change places in both groups of four, 0 with 3 and 4 with 7; the others stay as
  // they are.
  EXPECT_THAT(mirrored(CharacterRole::Opponent), ElementsAre(3, 1, 2, 0, 7, 5, 6, 4));
}

TEST_F(CharacterTest, MovesAsAWhole) {
  auto& stage = Object::Make("stage");
  stage.scale = {2, 2};
  auto& pip = Object::Make("pip", &stage);
  auto& hat = Object::Make("hat", &pip).Add<Sprite>();
  auto& coat = Object::Make("coat", &pip).Add<Sprite>();
  auto& foot = Object::Make("foot", &pip);
  foot.position = {0, -1};
  coat.size = {1, 2};
  hat.order = 5;
  coat.order = 3;
  auto& singer = pip.Add<Character>([&](Character& it) { it.footTranform = foot; });

  // The lowest part, coat at 3, moves to 10, and hat keeps its distance of 2 above it.
  singer.SetSortingOrder(10);
  EXPECT_EQ(std::pair(coat.order, hat.order), std::pair(10, 12));
  coat.order = -4;
  // The lowest order is now -4, but the answer does not go below 0.
  EXPECT_EQ(singer.GetSortingOrder(), 0);

  // The stage doubles everything, so the foot is 2 below pip. With the foot at (4, 6) pip is at
  // (4, 8), which is (2, 4) inside the stage.
  singer.SetPosition({4, 6});
  EXPECT_EQ(pip.position, Vec3(2, 4)) << "its foot stands there";
  singer.spriteRenderer = coat;
  // The coat of 1 by 2 measures 2 by 4 here, around (4, 8): its top is at 10 and its left edge at
  // 3.
  EXPECT_EQ(singer.GetTopPosition(), Vec3(4, 10));
  EXPECT_EQ(singer.GetLeftPosition(), Vec3(3, 8));
  coat.picture = std::make_shared<Picture>();
  EXPECT_EQ(singer.GetSprite(), coat.picture);
}

TEST(CharacterNames, AreReadAsChartsWriteThem) {
  EXPECT_EQ(Character::GetCharacterName(" Hush\n"), "hush");
  // Spaces and case do not matter, a number stands for itself, and unknown or empty text gives 0.
  for (auto& [text, type] : std::map<std::string, int>{
           {" GF ", 2}, {"girlfriend", 2}, {"Dad", 1}, {"opponent", 1}, {"7", 7}, {"x", 0}, {"", 0}})
    EXPECT_EQ(Character::GetCharacterType(text), type) << text;
}

TEST_F(CharacterTest, TheUsualOpponentIsKnownByItsName) {
  // The name may have something before and after "default-op", as a copied object has.
  for (auto [name, isUsual] : {std::pair("default-op", true), {"OP-default-op copy", true}, {"tock", false}})
    EXPECT_EQ(Object::Make(name).Add<Character>().IsDefaultOpponent(), isUsual) << name;
}
