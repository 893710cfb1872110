#include "catalogue/catalogue_file.h"

#include "core/values/application.h"
#include "engine/assets/bundle_file.h"
#include "some_songs.h"

using namespace quorvel;
using testing::Contains;
using testing::ElementsAre;
using testing::HasSubstr;

static std::vector<std::string> SongIds(const SongData& catalogue) {
  std::vector<std::string> ids;
  for (auto& song : catalogue.listSong) ids.push_back(song.id);
  return ids;
}

TEST(CatalogueFile, MakesTheBestOfDamage) {
  struct Case {
    std::string text;
    std::vector<std::string> songs;
    std::string fault;
  };
  const Case cases[] = {
      {R"({"listSong": [{"id": "a", "bpm": "fast", "singer": "Pip"}, {"id": "b"}]})",
       {"a", "b"},
       "listSong[0].bpm"},
      {R"({"listSong": [{"id": "a"}, 7, {"id": 3}, {"id": "b"}]})", {"a", "b"}, "2 songs without an id"},
      {R"({"listSong": [{"id": "a"}, {"id": "b", "sin)", {"a", "b"}, "damaged"},
      {R"({"modInfos": 1, "listSong": [{"id": "a"}]})", {"a"}, "modInfos"},
      {"[]", {}, "no songs"},
      {"", {}, "no songs"},
  };
  for (auto& [text, songs, fault] : cases) {
    LogCapture log;
    EXPECT_EQ(SongIds(*ReadCatalogue("SongData.json", text)), songs) << text;
    EXPECT_THAT(log.lines, Contains(AllOf(HasSubstr("SongData.json: "), HasSubstr(fault)))) << text;
  }
}

TEST_F(SomeSongs, ComeFromTheNewestSoundCatalogue) {
  WriteFile(home / "assets/SongData.json", R"({"listSong": [{"id": "built-in", "weekId": "w"}]})");
  Assets::AddRoot(home / "assets");
  const auto cached = SongData::AbsoluteCachedSongDataAssetPath();

  EXPECT_THAT(Ids(Start(nullptr).listSong()), ElementsAre("built-in"));
  const std::string text = R"({"listSong": [{"weekId": "w"}, {"id": "downloaded", "weekId": "w"}]})";
  WriteFile(cached, BundleFile::Pack("SongData", {{"SongData.asset.json", text}}));
  EXPECT_THAT(Ids(Start(nullptr).listSong()), ElementsAre("downloaded", "built-in")) << "by an older game";
  PlayerData::SetSongDataDownloadedByVersion(Application::version);
  EXPECT_THAT(Ids(Start(nullptr).listSong()), ElementsAre("downloaded"));

  WriteFile(cached, BundleFile::Pack("SongData", {{"SongData.asset.json", text.substr(0, 60)}}));
  LogCapture log;
  EXPECT_THAT(Ids(Start(nullptr).listSong()), ElementsAre("built-in"));
  EXPECT_TRUE(log.Has("cachedSongData: "));
  EXPECT_FALSE(std::filesystem::exists(cached));
}

TEST(SongData, ListsEachHeadOnceWithTheSongThatBroughtIt) {
  auto catalogue = Catalogue({{"w", {"a", "b"}}});
  EXPECT_FALSE(catalogue->GetCharacterIcon("pip"));
  for (auto& song : catalogue->listSong) song.myCharacterIcon.name = "pip";
  catalogue->listSong[1].opCharacterIcon.name = "volta";
  EXPECT_EQ(catalogue->CharacterIconDatas().size(), 2u);
  EXPECT_EQ(catalogue->CharacterIconDatas()[0].songId, "a");
  EXPECT_EQ(catalogue->GetCharacterIcon("volta").name, "volta");
  EXPECT_EQ(catalogue->GetCharacterIcon("nobody").name, "pip");
}
