#include "achievements/game_activity_center.h"

#include <gtest/gtest.h>

#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "engine/objects/world.h"

using namespace quorvel;

namespace {

std::string told;

// Notes what it hears, and then does something else.
class Listener : public Component, public IGameActivityHandler {
 public:
  ActivityTypes types;
  std::function<void()> then;

  ActivityTypes Accepted() const override { return types; }
  void Handle(const GameActivity& activity) override {
    told += Owner().name + (activity.DropWhenUnhandled() ? " failed " : " finished ");
    if (then) then();
  }

  FIELDS(Listener, Component)
};
REGISTER(Listener)

class Activities : public testing::Test {
 protected:
  Activities() { told.clear(); }

  Listener& Listen(const char* name, ActivityTypes types) {
    auto& listener = Object::Make(name).Add<Listener>();
    listener.types = std::move(types);
    center->Register(listener);
    center->Register(listener);
    return listener;
  }
  std::string ToldInNextFrame() {
    told.clear();
    world.Frame(1 / 60.f);
    return told;
  }

  LogCapture log;
  World world;
  Ref<GameActivityCenter> center = GameActivityCenter::Instance();
  const std::shared_ptr<GameActivity> finished = std::make_shared<FinishedSongActivity>(nullptr);
  const std::shared_ptr<GameActivity> failed = std::make_shared<FailedSongActivity>(nullptr);
};

}  // namespace

TEST_F(Activities, ReachEverybodyWhoAcceptsTheirKindOnce) {
  Listen("a", {typeid(FinishedSongActivity)});
  Listen("b", {typeid(FailedSongActivity), typeid(FinishedSongActivity)});
  center->PushActivity(finished);
  center->PushActivity(finished);
  center->PushActivity(failed);
  EXPECT_EQ(told, "");
  EXPECT_EQ(ToldInNextFrame(), "a finished b finished b failed ");
  EXPECT_EQ(ToldInNextFrame(), "");
}

TEST_F(Activities, WaitForTheSceneInWhichSomebodyCaresUnlessTheyAreDropped) {
  center->PushActivity(failed);
  center->PushActivity(finished);
  ToldInNextFrame();
  EXPECT_EQ(center->PendingActivities().size(), 2) << "nobody listens at all";
  Listen("a", {typeid(ActionEventActivity)});
  ToldInNextFrame();
  EXPECT_EQ(center->PendingActivities().size(), 1);
  Scenes::Load("Result");
  ToldInNextFrame();
  Listen("b", {typeid(FailedSongActivity), typeid(FinishedSongActivity)});
  EXPECT_EQ(ToldInNextFrame(), "b finished ");
}

TEST_F(Activities, SurviveWhatHandlersDo) {
  auto& a = Listen("a", {typeid(FinishedSongActivity)});
  auto& b = Listen("b", {typeid(FinishedSongActivity)});
  auto& c = Listen("c", {typeid(FinishedSongActivity), typeid(FailedSongActivity)});
  a.then = [&] {
    b.Owner().DestroyNow();
    center->PushActivity(failed);
    throw std::runtime_error("no such trophy");
  };
  center->PushActivity(finished);
  EXPECT_EQ(ToldInNextFrame(), "a finished c finished ");
  EXPECT_EQ(ToldInNextFrame(), "c failed ");
  center->Unregister(c);
  a.then = nullptr;
  center->PushActivity(std::make_shared<FinishedSongActivity>(nullptr));
  EXPECT_EQ(ToldInNextFrame(), "a finished ");
}
