/*
 * Prepares assets in routines while counters tell how far each painting got: painted when loading
 * starts, hung when the finishing step is done, kept for those alive. Prepare follows references
 * through templates and animators to the heavy assets behind them. Frames move the routines on,
 * and FinishSome does the part left to the main thread. The tests cover sharing a load, leaving
 * during one, releasing what has no holder, and a very long chain of templates.
 */
#include "engine/assets/prepare.h"

#include <gtest/gtest.h>

#include "engine/assets/bundle_file.h"
#include "engine/objects/background.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

// Atomic because loading runs beside the main thread. Nothing sets the counts back between tests,
// so the fixed numbers in the first one need a start from zero.
std::atomic<int> painted = 0, kept = 0;
struct Painting : Asset {
  Painting() { ++kept; }
  ~Painting() override { --kept; }
};
int hung = 0;  // which only the main thread can do
const HeavyAsset paintings(
    typeid(Painting),
    [](const std::string&) {
      ++painted;
      return std::make_shared<Painting>();
    },
    [](const std::string& name) { return name.starts_with("paintings/") ? name : ""; },
    [](Asset&, HeavyAsset::Moment until) {
      // False leaves the painting unfinished for now, so hung grows once per finished painting and
      // not per try.
      if (std::chrono::steady_clock::now() >= until) return false;
      ++hung;
      return true;
    });

class Visitor : public Component {
 public:
  FIELDS(Visitor, Component)
};
REGISTER(Visitor)

}  // namespace

// Such as a song that is tapped while the result before it prepares the same one.
TEST(Prepare, WhoeverComesLaterWaitsForWhatIsBeingLoaded) {
  ScratchFolder home;
  ASSERT_TRUE(WriteFile(home / "hall.json", R"({"left": "@paintings/sea", "moves": "@wind"})"));
  ASSERT_TRUE(WriteFile(home / "wind.animator.json", R"({"clips": ["@paintings/quay"]})"));
  ASSERT_TRUE(WriteFile(home / "room.json", R"({"wall": "@paintings/sea"})"));
  Assets::AddRoot(home);
  World world;
  Visitor& visitor = Object::Make("visitor").Add<Visitor>();
  const RoutineHandle first = visitor.Run(Prepare({"hall"})), second = visitor.Run(Prepare({"room"}));
  // hall needs the sea and, by way of wind, the quay; room needs the sea again. Without FinishSome
  // in this loop both get loaded but neither is finished, so the first routine still waits.
  while (!Assets::IsLoaded("paintings/sea", typeid(Painting)) ||
         !Assets::IsLoaded("paintings/quay", typeid(Painting)))
    world.Frame(0.01f);
  EXPECT_TRUE(first) << "nothing hangs yet";
  while (first || second) {
    HeavyAsset::FinishSome();
    world.Frame(0.01f);
  }
  EXPECT_EQ(painted, 2);
  EXPECT_EQ(hung, 2);
  Expect({"paintings/moon"});
  EXPECT_TRUE(Assets::Load<Painting>("paintings/moon"));
  EXPECT_EQ(painted, 3);
  HeavyAsset::FinishSome();
  EXPECT_EQ(hung, 3) << "before somebody looks at it";
  EXPECT_TRUE(Assets::IsLoaded("paintings/sea", typeid(Painting)));
  Assets::Reset();
}

TEST(Prepare, WhoeverLeavesEarlyLeavesNothingBehind) {
  ScratchFolder home;
  Assets::AddRoot(home);
  World world;
  for (int i = 0; i < 20; ++i) {
    Visitor& visitor = Object::Make("visitor").Add<Visitor>();
    visitor.Run(Prepare({"paintings/" + std::to_string(i)}));
    for (const int before = painted; painted == before;) world.Frame(0.01f);  // it is being loaded
    visitor.Owner().DestroyNow();
    world.Frame(0.01f);
  }
  // Loads still under way have to end before the release, or a painting could arrive after it and
  // stay counted in kept.
  Workers::Finish();
  world.Frame(0.01f);
  Assets::ReleaseUnused();
  world.Frame(0.01f);
  EXPECT_EQ(kept, 0) << "nobody shows them, and nobody waits for them";
  Assets::Reset();
}

// Popups load theirs when they open, and nobody knows whether they open again.
TEST(Prepare, WhatSomebodyCouldNotWaitForGoesAsWell) {
  World world;
  auto seen = Assets::Load<Painting>("paintings/hall"), past = Assets::Load<Painting>("paintings/cellar");
  past = nullptr;
  Assets::ReleaseUnused();
  world.Frame(0.01f);
  EXPECT_TRUE(Assets::IsLoaded("paintings/hall", typeid(Painting)));
  EXPECT_FALSE(Assets::IsLoaded("paintings/cellar", typeid(Painting)));
  Assets::Reset();
}

TEST(Prepare, IsNotLostInTemplatesThatExtendOneAnotherWithoutEnd) {
  std::vector<std::string> texts(60'000);
  std::vector<BundleFile::Entry> files;
  // 0 extends 1, 1 extends 2, and so on to 59999, whose base 60000 is not packed. The test is
  // passed when the routine ends.
  for (std::size_t i = 0; i < texts.size(); ++i) {
    texts[i] = R"({"extends": ")" + std::to_string(i + 1) + "\"}";
    files.push_back({std::to_string(i) + ".json", texts[i]});
  }
  const std::string folder =
      Assets::Mount(std::make_shared<BundleFile>(BundleFile::Pack("endless", files)), "");
  World world;
  const RoutineHandle done = Object::Make("visitor").Add<Visitor>().Run(Prepare({folder + "0"}));
  while (done) world.Frame(0.01f);
  Assets::Reset();
}
