/*
 * Checks how a world changes scenes, runs posted jobs, calls event listeners and draws random
 * numbers. The scene tests read two small scenes from a stub instead of files, and their
 * components append the calls they get to one shared string, so a single comparison checks both
 * what happened and in which order. Load only asks for a scene, and the change comes with a frame,
 * so the tests step frames by hand between asking and checking. Exceptions from listeners and jobs
 * are looked for in a captured log, as they must not reach the caller.
 */
#include <gtest/gtest.h>

#include <thread>

#include "engine/objects/log.h"
#include "engine/objects/random.h"
#include "engine/objects/scene.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

using namespace engine;

namespace {

std::string heard;
void Say(const std::string& what) { heard += (heard.empty() ? "" : " ") + what; }

class Resident : public Component {
 public:
  std::string id;
  void Created() override { Say(id + ".Created"); }
  void Enabled() override { Say(id + ".Enabled"); }
  void Started() override { Say(id + ".Started"); }
  void Destroyed() override { Say(id + ".Destroyed"); }
  FIELDS(Resident, Component, id)
};
// The scenes below name this type in their JSON, and id is filled from there.
REGISTER(Resident)

class SceneTest : public testing::Test {
 protected:
  SceneTest() {
    // The string outlives a test, and the world is destroyed only after the fixture's destructor
    // body, so what residents say at that point must not leak into the next test.
    heard.clear();
    Templates::readText = [](const std::string& path) -> std::string {
      if (path == "scenes/Home") return R"({"components": [{"type": "Resident", "id": "home"}]})";
      if (path == "scenes/Game") return R"({"components": [{"type": "Resident", "id": "game"}]})";
      throw std::runtime_error("no such file");
    };
  }
  ~SceneTest() override { Templates::readText = nullptr; }
  void Frame() { world.Frame(0.02f); }
  World world;
};

TEST_F(SceneTest, ChangesAtTheEndOfAFrame) {
  Object& keeper = Object::Make("keeper");
  // Kept objects survive the change, so the keeper's listeners hear the second one as well.
  Scenes::Keep(keeper);
  Scenes::changing.Add(keeper, [](const std::string& name) {
    Say("changing " + name);
    Object::Make("early");
  });
  Scenes::loaded.Add(keeper, [](const std::string& name) { Say("loaded " + name); });
  Scenes::Load("Home");
  Frame();
  // Started is missing here because the scene arrives at the end of the frame; it opens the next
  // frame's calls instead.
  EXPECT_EQ(heard, "changing Home home.Created home.Enabled loaded Home");
  EXPECT_TRUE(world.ActiveScene().Find("early")) << "what a listener makes belongs to the new scene";
  Scenes::Load("Game");
  heard.clear();
  Frame();
  EXPECT_EQ(heard, "home.Started home.Destroyed changing Game game.Created game.Enabled loaded Game");
  EXPECT_EQ(Scenes::ActiveName(), "Game");
}

TEST_F(SceneTest, IsHeldUntilItMayActivate) {
  Ref<SceneLoad> load = Scenes::Load("Game", Scenes::Activation::held);
  Frame();
  EXPECT_TRUE(load->Ready());
  EXPECT_EQ(Scenes::ActiveName(), "");
  load->Activate();
  Frame();
  // The reference turns empty once the load has been carried out, so it must not be used after
  // that frame.
  EXPECT_FALSE(load);
  EXPECT_EQ(Scenes::ActiveName(), "Game");
}

// With it go the pictures that nothing else shows.
TEST_F(SceneTest, LeavesNoTemplateBehind) {
  for (const char* scene : {"Home", "Game", "Game"}) {
    Scenes::Load(scene);
    Frame();
  }
  Templates::ForgetUnused();
  EXPECT_FALSE(world.Templates().Find("Home"));
  EXPECT_TRUE(world.Templates().Find("Game"));
  Templates::Keep("scenes/Home");
  Templates::LetGo("scenes/Home");
  Templates::ForgetUnused();
  EXPECT_TRUE(world.Templates().Find("Home")) << "it was to be kept";
}

TEST_F(SceneTest, AnUnknownNameIsLoggedAndKeepsThePendingOne) {
  Scenes::Load("Home");
  LogCapture log;
  EXPECT_FALSE(Scenes::Load("Gmae"));
  EXPECT_TRUE(log.Has("scenes/Gmae: no such file"));
  Frame();
  EXPECT_EQ(Scenes::ActiveName(), "Home");
}

TEST(World, RunsWhatOtherThreadsPostInTheNextFrame) {
  World world;
  int sum = 0;
  {
    // Leaving the block joins the threads, so the four jobs are posted before sum is read. The
    // jobs run inside Frame on this thread, which is why a plain int will do.
    std::vector<std::jthread> threads;
    for (int i = 0; i < 4; ++i) threads.emplace_back([&] { World::Post([&] { ++sum; }); });
  }
  World::Post([] { throw std::runtime_error("bad result"); });
  EXPECT_EQ(sum, 0);
  LogCapture log;
  world.Frame(0.01f);
  EXPECT_EQ(sum, 4);
  EXPECT_TRUE(log.Has("bad result"));
}

TEST(Event, CallsWhoStillListensAndGoesOnAfterAFailure) {
  World world;
  heard.clear();
  Object &first = Object::Make("first"), &second = Object::Make("second"), &third = Object::Make("third");
  Event<int> event;
  // One listener does three awkward things during the call: third must then be skipped, the
  // listener just added must wait for a later call, and the exception must not keep second from
  // its turn.
  event.Add(first, [&](int) {
    third.DestroyNow();
    event.Add(first, [](int) { Say("new"); });
    throw std::runtime_error("first fails");
  });
  event.Add(second, [](int value) { Say("second " + std::to_string(value)); });
  event.Add(third, [](int) { Say("third"); });
  LogCapture log;
  event(7);
  EXPECT_EQ(heard, "second 7");
  EXPECT_TRUE(log.Has("/Scene/first listener: first fails"));
  // Takes away both listeners that belong to first, so "new" is not heard at 8 either.
  event.Remove(first);
  event(8);
  EXPECT_EQ(heard, "second 7 second 8");
}

TEST(Event, ForgetsWhoIsGoneEvenIfItNeverFires) {
  World world;
  Event<> event;
  auto held = std::make_shared<int>();
  for (int i = 0; i < 100; ++i) {
    Object& host = Object::Make("host");
    event.Add(host, [held] {});
    host.DestroyNow();
  }
  // Each stored listener holds a copy of the pointer, so 100 forgotten ones would show as 101. The
  // bound leaves room for a few that are dropped late.
  EXPECT_LT(held.use_count(), 10);
}

TEST(Event, MayBeDestroyedByItsOwnListener) {
  World world;
  heard.clear();
  auto event = std::make_unique<Event<>>();
  // The event is gone while its call is still under way, yet the second listener must be reached.
  event->Add(world.ActiveScene(), [&] { event.reset(); });
  event->Add(world.ActiveScene(), [] { Say("second"); });
  (*event)();
  EXPECT_EQ(heard, "second");
}

TEST(Random, RepeatsItselfAndStaysInItsRange) {
  Random first(5), second(5);
  for (int i = 0; i < 1000; ++i) {
    EXPECT_EQ(first.Next(), second.Next());
    int face = first.Int(-2, 3);
    second.Int(-2, 3);
    EXPECT_TRUE(face >= -2 && face < 3);
    // Floats near 1000 lie about 0.00006 apart, so only two values are below the end, and a
    // plainly scaled fraction above 0.75 would round up to it.
    EXPECT_LT(first.Float(1000, 1000.0001f), 1000.0001f) << "rounding must not reach the end";
    // Matches the draw that Float took from first; without it the two would fall out of step in
    // the next round.
    second.Next();
  }
  EXPECT_EQ(first.Int(4, 4), 4);
}

}  // namespace
