#include <gmock/gmock.h>

#include "core/binary_file_store.h"
#include "core/folder.h"
#include "core/local_file_system.h"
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
  DataFolderTest folder;
  LogCapture log;
};

}  // namespace

TEST_F(Files, KeepWholeValues) {
  std::vector<Play> plays{Make("tilt", 3, 0.1f), Make("\"quoted\"\n", -1, 1e-9f)};
  EXPECT_EQ(BinaryFileStore::Load<std::vector<Play>>("plays"), std::nullopt);
  EXPECT_TRUE(BinaryFileStore::Save(plays, "plays"));
  EXPECT_EQ(BinaryFileStore::Load<std::vector<Play>>("plays"), plays);

  EXPECT_TRUE(BinaryFileStore::Save(7));
  EXPECT_EQ(ReadFile(folder.path / "gamedata.dat").has_value(), true);
  EXPECT_EQ(BinaryFileStore::Load<int>(), 7);
  EXPECT_THAT(log.lines, testing::IsEmpty());
}

TEST_F(Files, KeepADamagedOneAside) {
  WriteFile(folder.path / "good.dat", R"({"value": ["a"]})");
  for (const char* text : {"", "{\"value\": [", "\x01\x02", "[3]", R"({"value": [{"song": 5}]})"}) {
    WriteFile(folder.path / "plays.dat", text);
    EXPECT_EQ(BinaryFileStore::Load<std::vector<Play>>("plays"), std::nullopt) << text;
    EXPECT_EQ(ReadFile(folder.path / "plays.dat.damaged"), text);
    EXPECT_FALSE(LocalFileSystem::Exists(folder.path / "plays.dat"));
  }
  EXPECT_TRUE(log.Has("plays.dat is damaged"));
  EXPECT_EQ(BinaryFileStore::Load<std::vector<std::string>>("good")->front(), "a");
}

TEST_F(Files, NeverLeadOutOfTheirFolder) {
  for (const char* name : {"../out", "a/b", "a\\b"}) {
    EXPECT_FALSE(BinaryFileStore::Save(1, name));
    EXPECT_EQ(BinaryFileStore::Load<int>(name), std::nullopt);
  }
}

TEST_F(Files, AreReadAndWrittenBesideTheGame) {
  Workers::atOnce = true;
  World world;
  auto end = [](auto answer) {
    while (answer.Step()) World::The().Frame(0.02f);
    return answer.Take();
  };
  auto file = folder.path / "new" / "song.bytes";
  std::string bytes("a\0b", 3);
  EXPECT_TRUE(end(LocalFileSystem::WriteBytes(file, "longer than before")));
  EXPECT_TRUE(end(LocalFileSystem::WriteBytes(file, bytes)));
  EXPECT_EQ(end(LocalFileSystem::ReadBytes(file)), bytes);

  EXPECT_FALSE(end(LocalFileSystem::WriteBytes(file / "below", bytes)));
  EXPECT_THROW(end(LocalFileSystem::ReadBytes(folder.path / "none")), std::runtime_error);

  LocalFileSystem::DeleteFile(file);
  EXPECT_FALSE(LocalFileSystem::Exists(file));
  LocalFileSystem::DeleteDirectory(folder.path / "new");
  LocalFileSystem::DeleteDirectory(folder.path / "new");
  EXPECT_TRUE(std::filesystem::is_empty(folder.path));
  Workers::atOnce = false;
}
