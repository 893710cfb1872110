#include "stage/skeletal_character.h"

#include "core/debug_log.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "song_on_stage.h"
#include "stage/character_tests.h"

using namespace quorvel;

namespace {

class Skeletons : public SongOnStage {
 protected:
  template <class Singer>
  Singer& Make(const std::string& name) {
    auto rig = std::make_shared<Rig>();
    rig->poses.resize(1);
    for (auto clip : {"Idle", "Sing0", "Sing1", "SingLongStart0", "SingLongEnd0", "MissNote0", "jump"}) {
      Rig::Clip& made = rig->clips.emplace_back();
      made.name = clip;
      made.length = 1;
      made.keys = {{0, 0, Ease::linear}};
    }
    for (auto& clip : rig->clips) clip.rig = rig.get();
    Object& object = Object::Make(name);
    object.Add<Figure>().rig = rig;
    auto& animator = object.Add<Animator>();
    return object.Add<Singer>([&](Singer& it) { it.animator = animator; });
  }
  std::string Now(Character& singer) {
    Input::The().BeginFrame();
    studio.world.Frame(0.02f);
    studio.world.Frame(0.02f);
    return singer.animator->State();
  }
};

}  // namespace

TEST_F(Skeletons, TakeTheColourOfAMissAsAWhole) {
  auto& singer = Make<SkeletalCharacter>("eel");
  singer.Sing(5);
  EXPECT_EQ(Now(singer), "Sing1") << "there is no other pose for this lane";
  singer.MissNote(0);
  EXPECT_EQ(Now(singer), "MissNote0");
  EXPECT_EQ(singer.spriteRenderer->color, singer.colorChangeWhenMiss);
  singer.Idle(100);
  EXPECT_EQ(Now(singer), "Idle");
  EXPECT_EQ(singer.spriteRenderer->color, Color());
  singer.SetSortingOrder(30);
  EXPECT_EQ(singer.spriteRenderer->order, 30);
}

TEST_F(Skeletons, SingAsTheKeyboardSays) {
  auto& singer = Make<Character>("eel");
  Object::Make("tool").Add<TestCharacterController>();
  Input::The() = Input();
  auto press = [&](int key, InputEvent::Kind kind = InputEvent::keyDown) {
    Input::The().Feed({.kind = kind, .id = key});
    return Now(singer);
  };
  EXPECT_EQ(press(Key::left), "SingLongStart0");
  EXPECT_EQ(press(Key::left, InputEvent::keyUp), "SingLongEnd0");
  press('1');
  EXPECT_EQ(press(Key::left), "Sing0");
  press(Key::left, InputEvent::keyUp);
  press('2');
  EXPECT_EQ(press(Key::left), "MissNote0");
  EXPECT_EQ(press(' '), "jump");

  auto& tool = *World::The().Find<TestCharacterController>();
  tool.animator = singer.animator;
  tool.character = nullptr;
  singer.animator->Play("Idle");
  press(' ', InputEvent::keyUp);
  EXPECT_EQ(press(' '), "jump") << "without a singer, too";
}

TEST_F(Skeletons, AreToldWhatTheyLack) {
  DebugLog::isOn = true;
  LogCapture log;
  CharacterDataUnitTest::CheckCharacter(Make<Character>("eel").Owner());
  CharacterDataUnitTest::CheckCharacter(Object::Make("default-bf"));
  CharacterDataUnitTest::CheckCharacter(Object::Make("chair"));
  DebugLog::isOn = false;
  EXPECT_TRUE(log.Has("eel :: Character thieu iconDie"));
  EXPECT_FALSE(log.Has("eel :: Character thieu idleClip"));
  EXPECT_TRUE(log.Has("chair :: thieu class Character"));
  EXPECT_FALSE(log.Has("default-bf"));
}
