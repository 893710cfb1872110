/*
 * Runs tweens on a box in a world of its own, by frames of known length, and compares positions,
 * scales and colours with values worked out by hand. Listeners leave notes that carry the frame
 * number, which shows both the order of events and the frame they came in. Further tests end
 * tweens early, by handle, name, target or owner, or take away what they move.
 */
#include "engine/motion/tween.h"

#include <gmock/gmock.h>

#include "engine/objects/log.h"
#include "engine/objects/world.h"

using namespace engine;
using testing::ElementsAre;

namespace {

// Runs frames of a tenth of a second and writes down what it is told.
class Tweening : public testing::Test {
 protected:
  void Frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) world.Frame(seconds);
  }
  std::function<void()> Note(std::string what) {
    // The frame is read when the note is written, not when Note is called, so "moved@2" tells when
    // the listener ran.
    return [this, what] { notes.push_back(what + "@" + std::to_string(Time().frame)); };
  }
  World world;
  Object& box = Object::Make("box");
  std::vector<std::string> notes;
};

class Host : public Component {
 public:
  float level = 2;
  int lamps = 0;
  Color color;
  std::vector<int> frames;
  void Glow() { lamps = 7; }
  Routine Walk() {
    // Half a second ends in frame 5, and the routine goes on in frame 6. The second tween has no
    // length and is done at once, yet waiting for it still costs one frame, hence 7.
    co_await Done(MoveTo(Owner(), {10, 0}, 0.5f));
    frames.push_back(int(Time().frame));
    co_await Done(ScaleTo(Owner(), 2, 0));
    frames.push_back(int(Time().frame));
  }
  FIELDS(Host, Component, level, lamps, color)
};
REGISTER(Host, Glow)

}  // namespace

TEST_F(Tweening, MovesFromWhereThingsStandToWhereTheyShallBe) {
  Host& host = box.Add<Host>();
  // The third coordinate is set to show that a move to two coordinates leaves it alone.
  box.position = {1, 2, 3};
  MoveTo(box, {11, 22}, 1).With(Ease::linear);
  ScaleTo(host, 3, 1).With(Ease::linear);
  // Two full turns are really turned, not shortened to an equal angle: halfway the rotation is
  // 360.
  TurnBy(box, 720, 1).With(Ease::linear);
  FadeTo(host, 0, 1).With(Ease::linear);
  Change(host, &Host::level, 4, 1).With(Ease::linear);
  Change(host, 0, 10, 1, [&](int lamps) { host.lamps = lamps; }).With(Ease::linear);
  Frames(5);
  EXPECT_NEAR(box.position.x, 6, 1e-4);
  EXPECT_NEAR(box.position.y, 12, 1e-4);
  EXPECT_NEAR(box.scale.x, 2, 1e-4);
  EXPECT_NEAR(box.rotation, 360, 1e-2);
  EXPECT_NEAR(host.color.a, 0.5f, 1e-4);
  EXPECT_NEAR(host.level, 3, 1e-4);
  EXPECT_EQ(host.lamps, 5);
  // One frame more than the second needs, so that the rounding of summed tenths cannot leave the
  // tweens just short of their end.
  Frames(6);
  EXPECT_EQ(box.position, Vec3(11, 22, 3));
  EXPECT_EQ(host.color.a, 0);
  EXPECT_FALSE(Tweens::Running(box));
}

TEST_F(Tweening, WithoutLengthIsDoneInItsOwnLine) {
  Host& host = box.Add<Host>();
  // Ended is attached after MoveTo has returned, so the tween has to wait for the whole chain
  // before it finishes, but not beyond this statement.
  TweenHandle handle = MoveTo(box, {5, 5}, 0).Ended(&host, &Host::Glow);
  EXPECT_EQ(box.position, Vec3(5, 5));
  EXPECT_EQ(host.lamps, 7);
  EXPECT_FALSE(handle);

  MoveTo(box, {9, 9}, 0).After(0.2f);  // but not before its delay
  EXPECT_EQ(box.position, Vec3(5, 5));
  Frames(2);
  EXPECT_EQ(box.position, Vec3(9, 9));
}

TEST_F(Tweening, SequenceTellsEachStepOnceInItsFrame) {
  // Plays the same sequence in frames of another length. The world goes on counting frames between
  // calls, so the number at the start is subtracted: a note from frame 12 after a start at 10
  // reads "@2".
  auto play = [&](int frames, float seconds) {
    notes.clear();
    auto first = Time().frame;
    Sequence(box)
        .Then(MoveXTo(box, 10, 0.2f).Ended(box, Note("moved")))
        .And(ScaleTo(box, 2, 0.3f).Ended(box, Note("grown")))
        .Wait(0.2f)
        .Call(Note("called"))
        .Then(MoveXTo(box, 0, 0.1f))
        .Ended(box, Note("ended"));
    Frames(frames, seconds);
    std::vector<std::string> result;
    for (auto& note : notes) {
      auto at = note.find('@') + 1;
      result.push_back(note.substr(0, at) + std::to_string(std::stoul(note.substr(at)) - first));
    }
    return result;
  };
  // The move ends at 0.2 s and the growing beside it at 0.3 s. The wait counts from the longer
  // one, so the call comes at 0.5 s and the end at 0.6 s.
  EXPECT_THAT(play(10, 0.1f), ElementsAre("moved@2", "grown@3", "called@5", "ended@6"));
  EXPECT_THAT(play(20, 0.05f), ElementsAre("moved@4", "grown@6", "called@10", "ended@12"));
  // A frame of 2 s swallows the whole sequence, and the order of the notes must still hold.
  EXPECT_THAT(play(3, 2.f), ElementsAre("moved@1", "grown@1", "called@1", "ended@1"));
  EXPECT_EQ(box.position.x, 0);
}

TEST_F(Tweening, LoopsEndWhereTheyShould) {
  struct Case {
    const char* name;
    std::function<Tween()> make;
    float half, end;  // x in the middle of the second pass, and at last
  } cases[] = {
      {"loop", [&] { return MoveXTo(box, 10, 0.4f).With(Ease::linear).Loop(3); }, 5, 10},
      {"there and back", [&] { return MoveXTo(box, 10, 0.4f).With(Ease::linear).ThereAndBack(1); }, 5, 0},
      {"sequence loop",
       [&] { return Sequence(box).Then(MoveXTo(box, 8, 0.2f)).Then(MoveXTo(box, 10, 0.2f)).Loop(2); }, 8, 10},
      {"sequence there and back",
       [&] { return Sequence(box).Then(MoveXTo(box, 8, 0.2f)).Then(MoveXTo(box, 10, 0.2f)).ThereAndBack(2); },
       8, 0},
  };
  for (auto& c : cases) {
    box.position = {};
    c.make();
    // After 0.6 s a pass of 0.4 s has been followed by half of another. The sequences stand
    // between two steps there, at 8, whatever their easing.
    Frames(6);
    EXPECT_NEAR(box.position.x, c.half, 1e-3) << c.name;
    // 1.8 s in all outlast the longest case, two ways there and back of 0.4 s each way.
    Frames(12);
    EXPECT_NEAR(box.position.x, c.end, 1e-3) << c.name;
    EXPECT_FALSE(Tweens::Running(box)) << c.name;
  }
}

TEST_F(Tweening, LoopedCallsComeOncePerPassAlsoInLongFrames) {
  // A pass lasts 0.3 s, so a frame of 0.7 s holds more than two passes, and one of 2.1 s holds all
  // seven.
  for (float seconds : {0.05f, 0.1f, 0.7f, 2.1f}) {
    notes.clear();
    TweenHandle handle = Sequence(box).Call(Note("start")).Wait(0.3f).Call(Note("end")).Loop();
    Frames(int(std::lround(2.1f / seconds)), seconds);
    EXPECT_NEAR(double(notes.size()), 15, 1) << seconds;  // seven passes, and the start of the eighth
    // The loop has no end of its own and would write into the notes of the next round.
    handle->Stop();
  }
}

TEST_F(Tweening, StopFinishAndRewind) {
  Host& host = box.Add<Host>();
  struct Case {
    const char* name;
    std::function<void(TweenHandle)> act;
    float x;
    int told;
  } cases[] = {
      {"stop by handle", [](TweenHandle t) { t->Stop(); }, 5, 0},
      {"stop by target", [&](TweenHandle) { Tweens::Stop(box); }, 5, 0},
      {"stop by name", [](TweenHandle) { Tweens::Stop("slide"); }, 5, 0},
      {"stop by owner", [&](TweenHandle) { Tweens::Stop(host); }, 5, 0},
      {"another name", [](TweenHandle) { Tweens::Stop("slid"); }, 10, 1},
      {"finish", [](TweenHandle t) { t->Finish(); }, 10, 1},
      {"finish by name", [](TweenHandle) { Tweens::Finish("slide"); }, 10, 1},
      {"rewind", [](TweenHandle t) { t->Rewind(); }, 0, 0},
  };
  for (auto& c : cases) {
    box.position = {};
    notes.clear();
    // One tween is given a name, an owner and a listener, so that each case can reach it in its
    // own way. Names have to match in full: "slid" leaves "slide" running to its end.
    TweenHandle tween =
        MoveTo(box, {10, 0}, 1).With(Ease::linear).Named("slide").For(host).Ended(box, Note("ended"));
    Frames(5);
    EXPECT_TRUE(Tweens::Running("slide"));
    c.act(tween);
    // Long enough for an untouched tween to reach 10, so an x of 5 proves that it was stopped.
    // Stopping and rewinding tell the listener nothing, finishing tells it once.
    Frames(10);
    EXPECT_NEAR(box.position.x, c.x, 1e-4) << c.name;
    EXPECT_EQ(int(notes.size()), c.told) << c.name;
    EXPECT_FALSE(tween) << c.name;
    EXPECT_FALSE(Tweens::Running("slide")) << c.name;
  }
}

TEST_F(Tweening, FinishingASequenceTellsEachStepOnce) {
  Sequence(box)
      .Then(MoveXTo(box, 4, 0.2f).Ended(box, Note("a")))
      .Then(MoveXTo(box, 8, 0.2f).Ended(box, Note("b")))
      .Ended(box, Note("c"));
  // In frame 3 the first step is over and the second is half done. Finish must tell "b" and "c"
  // now without repeating "a".
  Frames(3);
  Tweens::Finish(box);
  EXPECT_THAT(notes, ElementsAre("a@2", "b@3", "c@3"));
  EXPECT_EQ(box.position.x, 8);
}

TEST_F(Tweening, EndsSilentlyWithWhatItMoves) {
  LogCapture log;
  Object& other = Object::Make("other");
  MoveTo(other, {1, 1}, 1).Ended(box, Note("ended"));
  // The tween belongs to the box, but For ties it to the other object as well, so it has to end
  // with that one.
  Change(box, 0.f, 1.f, 1, [&](float) { notes.push_back("set"); }).For(other);
  Sequence(box).Then(ScaleTo(other, 2, 0.3f)).Then(ScaleTo(box, 2, 0.3f));
  // Drops what was noted while the tweens were set up; from here on the setter must stay silent.
  notes.clear();
  other.DestroyNow();
  Frames(10);
  EXPECT_TRUE(notes.empty());
  EXPECT_TRUE(log.lines.empty());
  EXPECT_EQ(box.scale.x, 2) << "a sequence passes over what is gone";
}

TEST_F(Tweening, FollowsTheGamesTimeUnlessUnscaled) {
  world.clock.scale = 0;
  MoveXTo(box, 10, 0.5f);
  MoveYTo(box, 10, 0.5f).Unscaled();
  Frames(5);
  EXPECT_EQ(box.position, Vec3(0, 10));
}

TEST_F(Tweening, PunchesAndShakesComeToRest) {
  struct Case {
    const char* name;
    std::function<Tween()> make;
  } cases[] = {
      {"punch position",
       [&] {
         return PunchPosition(box, {50, 50}, 0.5f, 20);
       }},
      {"punch scale",
       [&] {
         return PunchScale(box, {1.1f, 1.1f}, 0.5f);
       }},
      {"punch turn", [&] { return PunchTurn(box, 30, 0.1f, 2); }},
      {"shake position", [&] { return ShakePosition(box, 20, 0.5f); }},
      {"shake scale", [&] { return ShakeScale(box, 0.5f, 0.5f); }},
      {"shake turn", [&] { return ShakeTurn(box, 10, 0.5f, 10, 45); }},
  };
  auto state = [&] {
    return std::vector<float>{box.position.x, box.position.y, box.scale.x, box.scale.y, box.rotation};
  };
  auto rest = state();
  for (auto& c : cases) {
    c.make();
    // 0.06 s, and 0.09 s further down, are still within the shortest case of 0.1 s, so each effect
    // is caught in motion.
    Frames(2, 0.03f);
    EXPECT_NE(state(), rest) << c.name;
    Frames(20, 0.03f);
    // Compared exactly: the end has to put back the stored values, as adding and subtracting
    // offsets could leave a rounding error.
    EXPECT_EQ(state(), rest) << c.name;
    c.make();
    Frames(3, 0.03f);
    Tweens::Finish(box);
    EXPECT_EQ(state(), rest) << c.name;
  }
}

TEST_F(Tweening, RoutineWaitsForOne) {
  Host& host = box.Add<Host>();
  host.Run(host.Walk());
  Frames(10);
  EXPECT_THAT(host.frames, ElementsAre(6, 7));
  EXPECT_EQ(box.scale.x, 2);
}

TEST_F(Tweening, AFailingListenerEndsOnlyItself) {
  LogCapture log;
  Change(box, 0.f, 1.f, 0.5f, [](float part) {
    // Lets the start value 0 pass, so that the failure comes from a running frame.
    if (part > 0) throw std::runtime_error("the lamp is broken");
  });
  MoveXTo(box, 10, 0.5f);
  Frames(5);
  EXPECT_TRUE(log.Has("the lamp is broken"));
  // A single line means that the tween ended with its first failure; otherwise the frames after it
  // would have logged it again.
  EXPECT_EQ(log.lines.size(), 1u);
  EXPECT_EQ(box.position.x, 10);
}
