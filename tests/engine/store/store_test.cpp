#include <gtest/gtest.h>
#include <signal.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>

#include "engine/objects/log.h"
#include "engine/store/files.h"
#include "engine/store/preferences.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

class Store : public testing::Test {
 protected:
  ScratchFolder home;
  std::filesystem::path file = home / "preferences.db";
};

}  // namespace

TEST_F(Store, KeepsEveryKindOverARestart) {
  std::string odd("a\0b \"ü\"", 8);
  {
    Preferences before(file);
    before.Set("coins", 120);
    before.Set("volume", 0.1f);
    before.Set("whole", 2.0f);
    before.Set("name", odd);
    before.Set("gone", 1);
    before.Commit();
    before.Delete("gone");
  }
  Preferences after(file);
  EXPECT_EQ(after.GetInt("coins"), 120);
  EXPECT_EQ(after.GetFloat("volume"), 0.1f);
  EXPECT_EQ(after.GetFloat("whole"), 2.0f);
  EXPECT_EQ(after.GetText("name"), odd);
  EXPECT_FALSE(after.Has("gone"));
  EXPECT_EQ(after.GetInt("volume", 7), 7) << "another kind reads as missing";
}

TEST_F(Store, WhatWasCommittedSurvivesAKillAndTheRestIsWholeOrNotThere) {
  for (int round = 0; round < 10; ++round) {
    int acknowledged[2];
    ASSERT_EQ(pipe(acknowledged), 0);
    pid_t game = fork();
    if (game == 0) {
      Preferences store(file);
      for (int frame = store.GetInt("coins") + 1;; ++frame) {  // each frame buys one thing for one coin
        store.Set("coins", frame);
        store.Set("goods", frame);
        store.Commit();
        if (write(acknowledged[1], &frame, sizeof frame) < 0) _exit(1);
      }
    }
    int last = 0;
    for (int seen = 0; seen < 20 + round * 7; ++seen) ASSERT_EQ(read(acknowledged[0], &last, sizeof last), 4);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    close(acknowledged[0]);
    close(acknowledged[1]);
    Preferences store(file);
    EXPECT_GE(store.GetInt("coins"), last);
    EXPECT_EQ(store.GetInt("coins"), store.GetInt("goods"));
  }
}

TEST_F(Store, ADamagedFileIsKeptAsideAndTheGameStartsEmpty) {
  std::ofstream(file) << std::string(5000, 'x');
  LogCapture log;
  {
    Preferences store(file);
    store.Set("coins", 1);
  }
  EXPECT_TRUE(log.Has("damaged"));
  EXPECT_TRUE(std::filesystem::exists(home / "preferences.db.damaged"));
  EXPECT_EQ(Preferences(file).GetInt("coins"), 1);
}

TEST_F(Store, AFileIsReplacedWholeAndAFailureIsSaid) {
  EXPECT_TRUE(WriteFile(home / "deep/save.json", "old"));
  EXPECT_TRUE(WriteFile(home / "deep/save.json", "new"));
  EXPECT_EQ(ReadFile(home / "deep/save.json"), "new");
  EXPECT_EQ(ReadFile(home / "deep"), std::nullopt);
  const auto here = std::filesystem::current_path();
  std::filesystem::current_path(home / "");
  EXPECT_TRUE(WriteFile("picture.png", "x")) << "a bare name means this folder";
  std::filesystem::current_path(here);
  LogCapture log;
  EXPECT_FALSE(WriteFile(home / "deep/save.json/below", "x"));
  EXPECT_TRUE(log.Has("was not written"));
}

TEST(FileName, OnlyASingleHarmlessStepIsOne) {
  for (auto* good : {"salt-and-sparks", "a b.json", "Été"}) EXPECT_TRUE(IsFileName(good)) << good;
  for (auto* bad : {"", ".", "..", "a/b", "a\\b", "c:", "line\nend"}) EXPECT_FALSE(IsFileName(bad)) << bad;
}
