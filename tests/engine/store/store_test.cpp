#include <gmock/gmock.h>
#include <signal.h>
#include <sqlite3.h>
#include <sys/wait.h>
#include <unistd.h>

#include <fstream>
#include <random>

#include "engine/objects/background.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"
#include "engine/store/journal.h"
#include "engine/store/preferences.h"
#include "full_disk.h"
#include "scratch_folder.h"

using namespace engine;
using namespace std::string_literals;

namespace {

using Values = std::map<std::string, Preferences::Value>;

class Store : public testing::Test {
 protected:
  // As after some months: numbers, lists, and texts of several pages.
  Values LiveALittle() {
    Preferences store(home);
    for (int frame = 0; frame < 300; ++frame) {
      store.Set("coins", frame);
      store.Set("song-" + std::to_string(frame % 100), frame);
      store.Set("list-" + std::to_string(frame % 7),
                std::string(std::size_t(frame) * 20, char('a' + frame % 26)));
      if (frame % 10 == 9) store.Delete("song-" + std::to_string(frame % 100));
      store.Commit();
    }
    return store.All();
  }

  ScratchFolder home;
  const std::filesystem::path files[2] = {home / "preferences-1.txt", home / "preferences-2.txt"};
  std::mt19937 dice{1};
};

}  // namespace

TEST_F(Store, KeepsEveryKindOverARestart) {
  const std::string odd = "a\0b \"ü\"\t\\n\n\xff"s;
  {
    Preferences before(home);
    before.Set("coins", 120);
    before.Set("volume", 0.1f);
    before.Set("whole", 2.0f);
    before.Set(odd, odd);
    before.Set("empty", "");
    before.Set("gone", 1);
    before.Commit();
    before.Delete("gone");
  }
  Preferences after(home);
  EXPECT_EQ(after.GetInt("coins"), 120);
  EXPECT_EQ(after.GetFloat("volume"), 0.1f);
  EXPECT_EQ(after.GetFloat("whole"), 2.0f);
  EXPECT_EQ(after.GetText(odd), odd);
  EXPECT_TRUE(after.Has("empty"));
  EXPECT_FALSE(after.Has("gone"));
  EXPECT_EQ(after.GetInt("volume", 7), 7) << "another kind reads as missing";
}

TEST_F(Store, AJournalThatCannotBeOpenedSaysWhy) {
  const auto path = home / "journal.txt";
  {
    Journal journal(path);
    journal.Read();
    ASSERT_EQ(journal.Replace({"coins"}), "");
  }
  Journal journal(path);
  EXPECT_THAT(journal.Read(), testing::SizeIs(1));
  std::filesystem::remove(path);
  std::filesystem::create_directory(path);  // nobody may write there, whoever runs this
  EXPECT_NE(journal.Add("gems"), "");
}

TEST_F(Store, WhatWasCommittedSurvivesAKillAndTheRestIsWholeOrNotThere) {
  for (int round = 0; round < 20; ++round) {
    int acknowledged[2];
    ASSERT_EQ(pipe(acknowledged), 0);
    pid_t game = fork();
    if (game == 0) {
      Workers::atOnce = true;  // no other thread has come along
      Preferences store(home);
      for (int frame = store.GetInt("coins") + 1;; ++frame) {  // each frame buys one thing for one coin
        store.Set("coins", frame);
        store.Set("list", std::string(std::size_t(frame % 9000), 'x'));
        store.Set("goods", frame);
        store.Commit();
        if (write(acknowledged[1], &frame, sizeof frame) < 0) _exit(1);
      }
    }
    close(acknowledged[1]);
    int last = 0;
    ASSERT_EQ(read(acknowledged[0], &last, sizeof last), 4);
    usleep(dice() % 3000);
    kill(game, SIGKILL);
    waitpid(game, nullptr, 0);
    while (read(acknowledged[0], &last, sizeof last) == 4) {}
    close(acknowledged[0]);
    Preferences store(home);
    ASSERT_GE(store.GetInt("coins"), last);
    ASSERT_EQ(store.GetInt("coins"), store.GetInt("goods"));
  }
}

TEST_F(Store, LosesNothingWhenOneOfItsFilesIsDamaged) {
  const Values all = LiveALittle();
  const std::string good[] = {*ReadFile(files[0]), *ReadFile(files[1])};
  for (int round = 0; round < 200; ++round) {
    const std::size_t which = dice() % 2, page = 4096;
    std::string damaged = good[which];
    const std::size_t at = dice() % damaged.size();
    if (round % 4 == 0)
      damaged[at] ^= char(1 + dice() % 255);
    else if (round % 4 == 1)
      damaged.replace(at / page * page, page, std::string(page, round % 8 == 1 ? '\0' : '\n'));
    else if (round % 4 == 2)
      damaged.resize(at);
    else
      damaged.insert(at, "x");
    std::ofstream(files[which]) << damaged;
    std::ofstream(files[1 - which]) << good[1 - which];
    LogCapture log;
    ASSERT_TRUE(Preferences(home).All() == all) << "round " << round << ", file " << which << " at " << at;
    if (round % 10 != 0) continue;
    std::filesystem::remove(files[1 - which]);
    ASSERT_TRUE(Preferences(home).All() == all) << "it is whole again";
  }
}

TEST_F(Store, LosesOnlyWhatBothFilesHaveLostAndKeepsThemAside) {
  for (int round = 0; round < 3; ++round) {
    LogCapture log;
    {
      Preferences store(home);
      EXPECT_FALSE(store.Has("coins"));
      EXPECT_EQ(store.GetInt("tickets"), round);
      for (auto* key : {"coins", "tickets"}) {
        store.Set(key, round + 1);
        store.Commit();
      }
    }
    EXPECT_EQ(log.Has("damaged"), round > 0);
    for (auto& file : files) {
      std::string text = *ReadFile(file);
      for (std::size_t at = 0; (at = text.find("coins", at)) != std::string::npos;) text[at] = 'C';
      WriteFile(file, text);
    }
  }
  for (auto* aside : {".damaged", ".damaged-2"})
    EXPECT_TRUE(std::filesystem::exists(files[1].string() + aside)) << aside;
}

TEST_F(Store, SaysOnceThatNothingCanBeSavedAndCatchesUp) {
  LiveALittle();
  LogCapture log;
  {
    Preferences store(home);
    {
      FullDisk full;
      EXPECT_TRUE(store.AreKept());
      for (int frame = 0; frame < 5; ++frame) {
        store.Set("coins", 1000 + frame);
        store.Commit();
        EXPECT_FALSE(store.AreKept());
      }
      Preferences reader(home / "new");
      reader.Set("coins", 1);
      reader.Commit();
      EXPECT_FALSE(reader.AreKept()) << "a new player learns it, too";
    }
    store.Save();
    EXPECT_TRUE(store.AreKept());
  }
  EXPECT_THAT(log.lines, testing::Contains(testing::HasSubstr("Nothing can be saved")).Times(2));
  FullDisk full;
  EXPECT_EQ(Preferences(home).GetInt("coins"), 1004) << "what is there can be read";
}

// The folder may belong to somebody else, or lead nowhere.
TEST_F(Store, LetsPlayWhereItsFolderIsClosed) {
  LogCapture log;
  std::filesystem::create_symlink("closed", home / "closed");
  Preferences store(home / "closed");
  store.Set("coins", 1);
  store.Commit();
  EXPECT_FALSE(store.AreKept());
}

TEST_F(Store, BelongsToOneGameAtATime) {
  LogCapture log;
  {
    Preferences first(home);
    first.Set("coins", 1);
    first.Commit();
    {
      Preferences second(home);
      EXPECT_TRUE(second.AreInUse());
      EXPECT_EQ(second.GetInt("coins"), 1);
      second.Set("coins", 100);
    }
    EXPECT_FALSE(first.AreInUse());
  }
  Preferences next(home);
  EXPECT_FALSE(next.AreInUse());
  EXPECT_EQ(next.GetInt("coins"), 1);
}

TEST_F(Store, IsMadeAgainWhenItsFilesAreDeletedMeanwhile) {
  {
    Preferences store(home);
    store.Set("coins", 1);
    store.Commit();
    for (auto& file : files) std::filesystem::remove(file);
    store.Commit();
  }
  EXPECT_EQ(Preferences(home).GetInt("coins"), 1);
}

// Earlier versions had a database.
class OldStore : public Store {
 protected:
  OldStore() {
    const std::string text(60, 'x');
    sqlite3* database = nullptr;
    sqlite3_open((home / "preferences.db").c_str(), &database);
    std::string commands =
        "PRAGMA journal_mode=WAL; CREATE TABLE preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID; "
        "BEGIN;";
    for (int i = 1000; i < 2000; ++i)
      commands += "INSERT INTO preferences VALUES ('song-" + std::to_string(i) + "', '" + text + "');";
    commands += "INSERT INTO preferences VALUES ('coins', 7), ('volume', 0.5); COMMIT;";
    sqlite3_exec(database, commands.c_str(), nullptr, nullptr, nullptr);
    // As a kill leaves it: the newest values stand only in the log.
    for (auto* part : {"preferences.db", "preferences.db-wal"})
      std::filesystem::copy_file(home / part, left / part);
    sqlite3_close(database);
  }

  ScratchFolder left;
};

TEST_F(OldStore, IsTakenOver) {
  for (auto& folder : {left / "", home / ""}) {
    for (int start = 0; start < 2; ++start) {
      Preferences store(folder);
      EXPECT_EQ(store.All().size(), 1002u);
      EXPECT_EQ(store.GetInt("coins"), 7 + start);
      EXPECT_EQ(store.GetFloat("volume"), 0.5f);
      store.Set("coins", 8);
    }
  }
}

TEST_F(OldStore, LosesOnlyADamagedPage) {
  std::string text = *ReadFile(home / "preferences.db");
  const std::size_t page = 4096, middle = text.size() / page / 2 * page;
  text.replace(middle, page, std::string(page, 'x'));
  WriteFile(home / "preferences.db", text);
  LogCapture log;
  EXPECT_GT(Preferences(home).All().size(), 900u);
  EXPECT_TRUE(log.Has("damaged"));
}

TEST_F(Store, ReplacesAFileWholeAndAFailureIsSaid) {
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
