/*
 * Checks how a name becomes an asset: the roots are searched in the order they were added, what is
 * loaded or kept is shared, and a failure is remembered. A small text asset with a loader of its
 * own is enough for that. Each test gets a fresh folder with three subfolders, of which two are
 * roots, and the destructor resets the shared store for the next test.
 */
#include "engine/assets/assets.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

class Note : public Asset {
 public:
  std::string text;
};
const Assets::Loader noteLoader(typeid(Note), [](const std::string& path) {
  auto note = std::make_shared<Note>();
  note->text = Assets::Read(path + ".txt");
  return note;
});

class AssetsTest : public testing::Test {
 protected:
  AssetsTest() {
    for (auto* folder : {"edited", "rendered", "outside"}) std::filesystem::create_directories(home / folder);
    Write("edited/a.txt", "edited a");
    Write("rendered/a.txt", "rendered a");
    Write("rendered/b.txt", "rendered b");
    Write("outside/secret.txt", "secret");
    Assets::AddRoot(home / "edited");
    Assets::AddRoot(home / "rendered");
  }
  ~AssetsTest() override { Assets::Reset(); }
  void Write(const std::string& file, const std::string& text) { std::ofstream(home / file) << text; }

  ScratchFolder home;
};

}  // namespace

TEST_F(AssetsTest, TheFirstRootWinsAndTheNextFillsGaps) {
  EXPECT_EQ(Assets::Load<Note>("a")->text, "edited a");
  EXPECT_EQ(Assets::Load<Note>("b")->text, "rendered b");
}

TEST_F(AssetsTest, WhatWasPreparedIsSharedUntilNobodyHoldsIt) {
  World world;
  auto held = std::make_shared<Note>();
  Assets::Keep<Note>("a", held);
  Assets::Keep<Note>("b", std::make_shared<Note>());
  // b has no holder but the store, while the test still holds a.
  Assets::ReleaseUnused();
  world.Frame(0.02f);
  EXPECT_EQ(Assets::Load<Note>("a"), held);
  EXPECT_FALSE(Assets::IsLoaded("b", typeid(Note)));
}

TEST_F(AssetsTest, AMissingOneIsReportedOnceAndGivesNone) {
  LogCapture log;
  EXPECT_EQ(Assets::Load<Note>("songs/none"), nullptr);
  EXPECT_EQ(Assets::Load<Note>("songs/none"), nullptr);
  ASSERT_EQ(log.lines.size(), 1u);
  EXPECT_TRUE(log.Has("songs/none"));
}

// The file exists, so false comes from where it lies and not from its absence.
TEST_F(AssetsTest, NamesNeverLeadOutOfTheRoots) {
  EXPECT_FALSE(Assets::Has("../outside/secret.txt"));
  EXPECT_FALSE(Assets::Has((home / "outside/secret.txt").string()));
}
