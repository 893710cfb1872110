#include <gmock/gmock.h>

#include "core/values/binary_file_store.h"
#include "core/values/local_file_system.h"
#include "engine/objects/background.h"
#include "engine/objects/log.h"

using namespace quorvel;

namespace {

struct Play : Record {
  std::string song;
  int times = 0;
  float best = 0;
  bool operator==(const Play& other) const {
    return song == other.song && times == other.times && best == other.best;
  }

  FIELDS(Play, Record, song, times, best)
};

Play Make(const char* song, int times, float best) {
  Play play;
  play.song = song;
  play.times = times;
  play.best = best;
  return play;
}

class Files : public testing::Test {
 protected:
  const std::filesystem::path home = DataFolder();
  Preferences preferences{home};
  LogCapture log;
};

}  // namespace

TEST_F(Files, KeepWholeValues) {
  std::vector<Play> plays{Make("tilt", 3, 0.1f), Make("\"quoted\"\n", -1, 1e-9f)};
  EXPECT_EQ(BinaryFileStore::Load<std::vector<Play>>("plays"), std::nullopt);
  BinaryFileStore::Save(plays, "plays");
  EXPECT_EQ(BinaryFileStore::Load<std::vector<Play>>("plays"), plays);

  BinaryFileStore::Save(7);
  EXPECT_EQ(BinaryFileStore::Load<int>(), 7);
  EXPECT_THAT(log.lines, testing::IsEmpty());
}

TEST_F(Files, StillHaveWhatOlderVersionsWrote) {
  WriteFile(home / "good.dat", R"({"value": ["a"]})");
  EXPECT_EQ(BinaryFileStore::Load<std::vector<std::string>>("good")->front(), "a");
  BinaryFileStore::Save(std::vector<std::string>{"b"}, "good");
  EXPECT_EQ(BinaryFileStore::Load<std::vector<std::string>>("good")->front(), "b");
  for (const char* name : {"../out", "a/b", "a\\b"})
    EXPECT_EQ(BinaryFileStore::Load<int>(name), std::nullopt);
}

TEST_F(Files, KeepEachDamagedOneAside) {
  const char* damaged[] = {"{\"value\": [", "\x01\x02", R"({"value": [{"song": 5}]})"};
  for (const char* text : damaged) {
    Keep("plays.dat", text);
    EXPECT_EQ(BinaryFileStore::Load<std::vector<Play>>("plays"), std::nullopt) << text;
    EXPECT_FALSE(preferences.Has("plays.dat"));
  }
  for (int i = 0; auto* aside : {".damaged", ".damaged-2", ".damaged-3"})
    EXPECT_EQ(preferences.GetText("plays.dat" + std::string(aside)), damaged[i++]);
}

TEST_F(Files, AreReadAndWrittenBesideTheGame) {
  Workers::atOnce = true;
  World world;
  auto end = [](auto answer) {
    while (answer.Step()) World::The().Frame(0.02f);
    return answer.Take();
  };
  auto file = home / "new" / "song.bytes";
  std::string bytes("a\0b", 3);
  EXPECT_TRUE(end(LocalFileSystem::WriteBytes(file, "longer than before")));
  EXPECT_TRUE(end(LocalFileSystem::WriteBytes(file, bytes)));
  EXPECT_EQ(end(LocalFileSystem::ReadBytes(file)), bytes);

  EXPECT_FALSE(end(LocalFileSystem::WriteBytes(file / "below", bytes)));
  EXPECT_THROW(end(LocalFileSystem::ReadBytes(home / "none")), std::runtime_error);

  LocalFileSystem::DeleteFile(file);
  EXPECT_FALSE(LocalFileSystem::Exists(file));
  LocalFileSystem::DeleteDirectory(home / "new");
  LocalFileSystem::DeleteDirectory(home / "new");
  EXPECT_FALSE(std::filesystem::exists(home / "new"));
  Workers::atOnce = false;
}
