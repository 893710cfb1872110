#include <gmock/gmock.h>

#include "core/object_pool.h"
#include "core/step_routine_runner.h"
#include "engine/objects/log.h"

using namespace quorvel;

namespace {

struct Jukebox : Singleton<Jukebox> {
  int loads = 0;
  void OnCreated() override { ++loads; }
  FIELDS(Jukebox, Component)
};
REGISTER(Jukebox)

struct Porter : SingletonComponent<Porter> {
  FIELDS(Porter, Component)
};
REGISTER(Porter)

class SharedInstances : public testing::Test {
 protected:
  World world;
  LogCapture log;
};

}  // namespace

TEST_F(SharedInstances, AreMadeWhenFirstNeeded) {
  Jukebox& made = Jukebox::Instance();
  EXPECT_EQ(&Jukebox::Instance(), &made);
  EXPECT_EQ(made.loads, 1);
  EXPECT_EQ(made.Owner().name, "(singleton) Jukebox");
  EXPECT_TRUE(made.Owner().IsBelow(world.Kept()));
  EXPECT_THAT(log.lines, testing::SizeIs(1));
}

TEST_F(SharedInstances, ComeFromTheSceneIfItHasOne) {
  auto& first = Object::Make("first").Add<Jukebox>();
  auto& second = Object::Make("second").Add<Jukebox>();
  EXPECT_EQ(&Jukebox::Instance(), &second);
  second.Owner().DestroyNow();
  EXPECT_EQ(&Jukebox::Instance(), &first);
  EXPECT_EQ(first.loads, 0);
  EXPECT_TRUE(first.Owner().IsBelow(world.Kept()));
  EXPECT_THAT(log.lines, testing::SizeIs(1));
}

TEST_F(SharedInstances, ASecondCopyRemovesItself) {
  Object& first = Object::Make("first");
  first.Add<Porter>();
  Object& second = Object::Make("second");
  second.Add<Porter>();
  EXPECT_EQ(&Porter::Instance().Owner(), &first);
  EXPECT_FALSE(second.Get<Porter>());
}

// ---- the object pool ----
TEST_F(SharedInstances, APoolUsesObjectsAgain) {
  int made = 0;
  ObjectPool pool([&](Object&) { ++made; });
  EXPECT_FALSE(pool.Get(true));

  Object& notes = Object::Make("notes");
  Object& note = Object::Make("note", &world.Templates());
  note.Add<PoolItemComponent>();
  pool.CreateInstance(note, &notes);
  auto a = pool.Get(true), b = pool.Get(true);
  EXPECT_EQ(made, 2);
  EXPECT_TRUE(a->IsActive());
  EXPECT_EQ(b->Parent(), &notes);
  EXPECT_EQ(b->Get<PoolItemComponent>()->pool, Ref<ObjectPool>(pool));
  EXPECT_FALSE(pool.Get(false));

  pool.Return(b);
  pool.Return(b);
  pool.Return(a);
  EXPECT_TRUE(b->IsActive());
  b->DestroyNow();
  EXPECT_EQ(pool.Get(false), a);
  EXPECT_FALSE(pool.Get(false));

  pool.ReturnAll();
  EXPECT_FALSE(a->IsActive());
  pool.DestroyAll();
  EXPECT_FALSE(a);
  EXPECT_FALSE(pool.Get(true)) << "nobody sees what is copied beside its template";
}

TEST_F(SharedInstances, APoolGrowsFromWhatItsOwnerMade) {
  ObjectPool pool;
  Object& toasts = Object::Make("toasts");
  Object& toast = Object::Make("toast", &toasts);
  pool.AddInUse(toast);
  auto other = pool.Get(true);
  EXPECT_NE(other, Ref<Object>(toast));
  EXPECT_EQ(other->Parent(), &toasts);
  toast.DestroyNow();
  EXPECT_EQ(pool.Get(true)->Parent(), &toasts);
}

TEST_F(SharedInstances, APoolTakesItsTime) {
  auto pool = std::make_unique<ObjectPool>();
  Object& notes = Object::Make("notes");
  Object& note = Object::Make("note");
  StepRoutineRunner::Instance().Run(pool->Prewarm(note, notes, 3));
  EXPECT_EQ(notes.Children().size(), 1u);
  for (int i = 0; i < 5; ++i) world.Frame(0.1f);
  EXPECT_EQ(notes.Children().size(), 3u);
  StepRoutineRunner::Instance().Run(pool->Prewarm(note, notes, 3));
  EXPECT_EQ(notes.Children().size(), 3u);

  for (int i = 0; i < 3; ++i) pool->Get(false);
  Ref<Object> first = notes.Children()[0], second = notes.Children()[1];
  pool->ReturnAfterDelay(first, 0.5f);
  pool->ReturnAfterDelay(second, 0);
  for (int i = 0; i < 3; ++i) world.Frame(0.1f);
  EXPECT_FALSE(pool->Get(false));
  for (int i = 0; i < 4; ++i) world.Frame(0.1f);
  EXPECT_EQ(pool->Get(false), first);
  EXPECT_FALSE(pool->Get(false));

  pool->ReturnAfterDelay(first, 0.1f);
  pool.reset();
  world.Frame(1);
}
