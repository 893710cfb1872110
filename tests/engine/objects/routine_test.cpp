#include <gtest/gtest.h>

#include "engine/objects/log.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

std::string heard;

void Say(const std::string& what) {  // with the number of the frame
  heard += (heard.empty() ? "" : " ") + std::to_string(Time().frame) + ":" + what;
}

struct Leaving {  // says when the routine that holds it cleans up
  const char* name;
  ~Leaving() { Say(name); }
};
struct Progress {
  int part;
};
struct Body {
  std::string text;
};
struct Download : Entity {
  bool done = false;
  bool IsDone() const { return done; }
};

class Host : public Component {
 public:
  Routine Waiting(Wait wait) {
    co_await wait;
    Say("on");
  }
  Routine Counting(int frames) {
    Leaving leaving{"left"};
    for (int i = 0; i < frames; ++i) co_await NextFrame();
    Say("counted");
  }
  Routine Nesting() {
    Leaving leaving{"outer left"};
    co_await Counting(100);
  }
  Routine Fetch(int parts) {
    for (int i = 0; i < parts; ++i) {
      co_await NextFrame();
      co_yield Progress{i};
    }
    Body body{"body"};
    co_yield body;
  }
  Routine Drive() {
    Routine fetch = Fetch(2);
    while (co_await fetch.Next()) {
      if (auto* progress = fetch.Item<Progress>()) Say("part " + std::to_string(progress->part));
      if (auto* body = fetch.Item<Body>()) Say(body->text);
    }
    Say("end");
  }
  Routine AwaitToTheEnd() {
    Routine fetch = Fetch(1);
    co_await fetch;
    Say(fetch.Item<Body>()->text);
  }
  Answer<std::unique_ptr<int>> Double(int number) {
    co_await NextFrame();
    if (number == 13) throw std::runtime_error("unlucky");
    co_return std::make_unique<int>(2 * number);
  }
  Answer<int> Sum(Ref<Host> other, int a, int b) {
    int first = *co_await other->Double(a);
    co_return first + *co_await Double(b);
  }
  Routine Asks(Ref<Host> other, int a, int b) {
    try {
      Say(std::to_string(co_await Sum(other, a, b)));
    } catch (const std::exception& error) {
      Say(error.what());
    }
  }
  Routine AsksWithProgress() {
    Answer<std::string> fetch = FetchText();
    while (co_await fetch.Next()) Say("part " + std::to_string(fetch.Item<Progress>()->part));
    Say(co_await std::move(fetch));
  }
  Answer<std::string> FetchText() {
    co_yield Progress{1};
    co_return "text";
  }
  Routine Fails() {
    Leaving leaving{"left"};
    co_await NextFrame();
    throw std::runtime_error("no answer");
  }
  Routine Catches() {
    try {
      co_await Fails();
    } catch (const std::exception& error) {
      Say(error.what());
    }
    co_await NextFrame();
    Say("goes on");
  }
  Routine HidesItself() {
    Leaving leaving{"left"};
    Owner().SetActive(false);
    Say("still in its step");
    co_await NextFrame();
    Say("never");
  }
  Routine AwaitsAnother(Ref<Host> other) {
    co_await other->Counting(100);
    Say("the other is gone");
  }
  Routine Endless() {
    for (;;) {
      Routine nothing;
      co_await nothing;
    }
  }

  FIELDS(Host, Component)
};
REGISTER(Host)

class RoutineTest : public testing::Test {
 protected:
  RoutineTest() { heard.clear(); }
  void Frames(int count) {
    for (int i = 0; i < count; ++i) world.Frame(0.02f);
  }
  World world;
  Host& host = Object::Make("host").Add<Host>();
};

TEST_F(RoutineTest, EachWaitEndsInItsFrame) {
  static int asked;
  asked = 0;
  struct {
    const char* what;
    Wait wait;
    const char* expected;
  } cases[] = {
      {"next frame", NextFrame(), "1:on"},
      {"end of frame", EndOfFrame(), "1:on"},
      {"fixed step", NextFixedStep(), "1:on"},
      {"0.05 s of 0.02 s each", Seconds(0.05f), "3:on"},
      {"real seconds", RealSeconds(0.05f), "3:on"},
      {"until the fourth time", Until([] { return ++asked == 4; }), "4:on"},
  };
  for (auto& each : cases) {
    SCOPED_TRACE(each.what);
    heard.clear();
    world.clock = {};
    host.Run(host.Waiting(each.wait));
    Frames(6);
    EXPECT_EQ(heard, each.expected);
  }
}

TEST_F(RoutineTest, OnlyGameTimeStandsStillInAPause) {
  world.clock.scale = 0;
  host.Run(host.Waiting(Seconds(0.03f)));
  Frames(5);
  EXPECT_EQ(heard, "");
  host.Run(host.Waiting(RealSeconds(0.03f)));
  Frames(2);
  EXPECT_EQ(heard, "7:on");
  host.Run(host.Waiting(NextFixedStep()));
  Frames(1);
  EXPECT_EQ(heard, "7:on 8:on") << "file writes go on";
  world.clock.scale = 1;
  Frames(2);
  EXPECT_EQ(heard, "7:on 8:on 10:on");
}

TEST_F(RoutineTest, RunsToItsFirstWaitAtOnceAndEndsItsHandle) {
  RoutineHandle handle = host.Run(host.Counting(2));
  EXPECT_TRUE(handle);
  Frames(2);
  EXPECT_FALSE(handle);
  EXPECT_EQ(heard, "2:counted 2:left");
  EXPECT_FALSE(host.Run(host.Counting(0))) << "one that never waits has ended already";
}

TEST_F(RoutineTest, HandsItemsToItsDriver) {
  host.Run(host.Drive());
  Frames(2);
  EXPECT_EQ(heard, "1:part 0 2:part 1 2:body 2:end");
}

TEST_F(RoutineTest, KeepsItsLastItemWhenAwaitedToTheEnd) {
  host.Run(host.AwaitToTheEnd());
  Frames(5);
  EXPECT_EQ(heard, "3:body") << "an item that nobody drives costs a frame";
}

TEST_F(RoutineTest, AnswersWhoeverAwaitsIt) {
  host.Run(host.Asks(host, 1, 2));
  host.Run(host.Asks(host, 1, 13));
  host.Run(host.AsksWithProgress());
  Host& other = Object::Make("other").Add<Host>();
  host.Run(host.Asks(other, 1, 2));
  other.Owner().DestroyNow();
  Frames(2);
  EXPECT_EQ(heard, "0:part 1 0:text 1:whoever was to answer is gone 2:6 2:unlucky");
}

TEST_F(RoutineTest, EndsWithItsHostAndCleansUpInnermostFirst) {
  RoutineHandle stopped = host.Run(host.Nesting());
  stopped->Stop();
  EXPECT_FALSE(stopped);
  EXPECT_EQ(heard, "0:left 0:outer left");

  heard.clear();
  host.Run(host.Nesting());
  host.Owner().SetActive(false);
  EXPECT_EQ(heard, "0:left 0:outer left");

  LogCapture log;
  EXPECT_FALSE(host.Run(host.Counting(1)));
  EXPECT_TRUE(log.Has("/Scene/host is inactive"));
}

TEST_F(RoutineTest, MayHideItsOwnHost) {
  host.Run(host.HidesItself());
  Frames(2);
  EXPECT_EQ(heard, "0:still in its step 0:left");
}

TEST_F(RoutineTest, GoesOnWhenTheAwaitedComponentIsDestroyed) {
  Host& other = Object::Make("other").Add<Host>();
  host.Run(host.AwaitsAnother(other));
  Frames(1);
  other.Owner().DestroyNow();
  Frames(1);
  EXPECT_EQ(heard, "2:left 2:the other is gone");
}

TEST_F(RoutineTest, AnErrorGoesToWhoeverAwaitsOrEndsOnlyThatRoutine) {
  host.Run(host.Catches());
  Frames(2);
  EXPECT_EQ(heard, "1:left 1:no answer 2:goes on");

  LogCapture log;
  RoutineHandle other = host.Run(host.Counting(100));
  host.Run(host.Fails());
  host.Run(host.Waiting(Until([]() -> bool { throw std::runtime_error("bad test"); })));
  host.Run(host.Endless());
  Frames(1);
  EXPECT_TRUE(log.Has("/Scene/host Host.routine: no answer"));
  EXPECT_TRUE(log.Has("bad test"));
  EXPECT_TRUE(log.Has("runs without ever waiting"));
  EXPECT_TRUE(other);
}

TEST_F(RoutineTest, WaitsForAnOperationOrItsLoss) {
  for (bool isLost : {false, true}) {
    heard.clear();
    auto download = std::make_unique<Download>();
    host.Run(host.Waiting(Done(Ref<Download>(*download))));
    Frames(1);
    EXPECT_EQ(heard, "");
    if (isLost)
      download.reset();
    else
      download->done = true;
    Frames(1);
    EXPECT_NE(heard, "");
  }
}

TEST_F(RoutineTest, ADelayedCallEndsWithItsObject) {
  host.After(0.05f, [] { Say("called"); });
  RoutineHandle dropped = host.After(0.05f, [] { Say("never"); });
  dropped->Stop();
  Frames(4);
  EXPECT_EQ(heard, "3:called");
  host.After(0.05f, [] { Say("never"); });
  host.Owner().SetActive(false);
  host.Owner().SetActive(true);
  Frames(4);
  EXPECT_EQ(heard, "3:called");
}

}  // namespace
