// Singers that players have made of animated pictures.
#include "content/custom_character_list.h"

#include "content/file_downloader_client.h"
#include "content/gallery_utils.h"
#include "content/gif_pictures.h"
#include "content/look_downloads.h"
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/values/feature_storages.h"
#include "downloads.h"
#include "gif_of.h"

using namespace quorvel;
using testing::ElementsAre;
using testing::HasSubstr;

namespace {

class OwnSingers : public Downloads {
 protected:
  CharacterGifData Singer(const std::string& id, const std::vector<std::string>& urls = {}) {
    CharacterGifData singer;
    singer.id = id;
    for (auto& url : urls) singer.animations.emplace_back().url = url;
    return singer;
  }
  // What is told of it once it should be here. Empty: it can be shown.
  std::string FaultOf(const std::string& url) {
    Ask(GifPictures::Fetch(url));
    return Ask(GifPictures::Load({url})).at(url).fault;
  }
  std::vector<std::string> Ids() {
    std::vector<std::string> ids;
    for (auto& singer : CustomCharacterList::LoadCharacterList()) ids.push_back(singer.id);
    return ids;
  }
};

}  // namespace

TEST_F(OwnSingers, AreListedNewestFirstOnceEachAndOnlyWithTheirFiles) {
  for (auto id : {"ann", "ben", "ann", "", "../ben", "a,b", "gone"}) {
    if (id != std::string("gone")) Singer(id).Save();
    CustomCharacterList::AddNewCharacter(id);
  }
  EXPECT_THAT(Ids(), ElementsAre("ben", "ann"));
  EXPECT_FALSE(std::filesystem::exists(home / "player/characters/ben.json"));
  WriteFile(home / "player/characters/gif/ben.json", "{\"id\": 3");
  EXPECT_THAT(Ids(), ElementsAre("ann"));
  CustomCharacterList::RemoveCharacter("ann");
  CustomCharacterList::RemoveCharacter("nobody");
  EXPECT_THAT(Ids(), ElementsAre());
  EXPECT_TRUE(CharacterGifData::LoadById("ann")) << "the file stays";
}

TEST_F(OwnSingers, KeepTheirDescription) {
  const std::string text =
      R"({"id": "ann", "animations": [{"name": "Sing2", "url": "u", "bytes": [1, 2], "xOffset": 3}],
                               "healthbar_colors": [256, 128, -1], "footPosition": [1, 2], "sprites": 7})";
  const auto ann = CharacterGifData::Read(text);
  ASSERT_TRUE(ann && ann->Save());
  const auto again = CharacterGifData::LoadById("ann");
  EXPECT_EQ(again->ToJson(), ann->ToJson());
  EXPECT_THAT(again->ToJson(), testing::Not(HasSubstr("SingLongStart")));
  EXPECT_EQ(again->animations[0].speed, 1);
  EXPECT_EQ(again->FindAnimation("SingLongStart2")->xOffset, 3) << "a held note is sung like a short one";
  EXPECT_EQ(again->FindAnimation("Sing1"), nullptr);
  EXPECT_EQ(again->FootPosition(), Vec2(1, 2));
  EXPECT_EQ(CharacterGifData::ColorOf(again->healthbar_colors), Color(0, 128 / 255.f, 1));
  EXPECT_FALSE(CharacterGifData::ColorOf({1, 2, 3, 4}));
  EXPECT_FALSE(CharacterGifData::Read(Singer("crowd", std::vector<std::string>(10'000)).ToJson()));
}

TEST_F(OwnSingers, ShowWhatTheWebHasOnceItIsSound) {
  std::string huge = GifOf({red});
  huge[7] = 0x7F;
  const std::pair<const char*, std::pair<std::string, const char*>> pictures[] = {
      {"good", {GifOf({red, green}), ""}},
      {"torn", {GifOf({red, green}).substr(0, 50), "damaged"}},
      {"text", {"Not found", "damaged"}},
      {"huge", {huge, "too large"}},
      {"heavy", {std::string(9 << 20, 'a'), "could not be fetched"}},
      {"endless", {GifOf({red, green}, 4, 4, 6000), "too long"}}};
  for (auto& [name, what] : pictures) {
    Offer(name, what.first);
    const std::string url = server.Url() + "/" + name, fault = FaultOf(url);
    EXPECT_THAT(fault, HasSubstr(what.second)) << name;
    EXPECT_EQ(GifPictures::IsKept(url), what.second == std::string()) << name;
  }
  EXPECT_THAT(FaultOf(server.Url() + "/missing"), HasSubstr("could not be fetched"));
  std::filesystem::remove_all(home / "server");
  EXPECT_EQ(FaultOf(server.Url() + "/good"), "") << "it is kept";
}

TEST_F(OwnSingers, OpenNoFileThatThePlayerHasNotPicked) {
  WriteFile(home / "my dance.gif", GifOf({blue}));
  const std::string address = GalleryUtils::AddressOf(home / "my dance.gif");
  EXPECT_THAT(address, HasSubstr("my%20dance.gif"));
  EXPECT_THAT(FaultOf(address), HasSubstr("Pick this picture once more"));
  EXPECT_EQ(Ask(GifPictures::Copy(home / "my dance.gif", PictureKind::animated)), "");
  std::filesystem::remove(home / "my dance.gif");
  EXPECT_EQ(FaultOf(address), "") << "the game has a copy";
  WriteFile(home / "letter.gif", "Dear Ann");
  EXPECT_THAT(Ask(GifPictures::Copy(home / "letter.gif", PictureKind::animated)), HasSubstr("damaged"));
}

TEST_F(OwnSingers, LoseOnlyPicturesThatNobodyElseNeedsAndThatTheWebHas) {
  Offer("a", GifOf({red}));
  Offer("b", GifOf({red}));
  WriteFile(home / "c.gif", GifOf({red}));
  Ask(GifPictures::Copy(home / "c.gif", PictureKind::animated));
  const std::string a = server.Url() + "/a", b = server.Url() + "/b",
                    c = GalleryUtils::AddressOf(home / "c.gif");
  const CharacterGifData ann = Singer("ann", {a, b, c});
  Run(ann.Download());
  EXPECT_TRUE(ann.IsDownloaded());
  ann.DeleteCachedGifs({Singer("ben", {b})});
  EXPECT_FALSE(GifPictures::IsKept(a));
  EXPECT_TRUE(GifPictures::IsKept(b));
  EXPECT_TRUE(GifPictures::IsKept(c));
}

TEST_F(OwnSingers, KeepTheirPicturesWhenDownloadsAreDeleted) {
  Offer("a", GifOf({red}));
  Offer("b", GifOf({red}));
  const std::string a = server.Url() + "/a", b = server.Url() + "/b";
  EXPECT_TRUE(Singer("ann", {a}).Save());
  CustomCharacterList::AddNewCharacter("ann");
  GameConfig.CUSTOM_CHARACTER_CLOUD_URL = server.Url() + "/singers.json";
  Offer("singers.json", R"({"data": [{"Data": "{\"id\": \"cleo\", \"animations\": [{\"url\": \")" + a +
                            R"(\"}, {\"url\": \")" + b + R"(\"}]}"}]})");
  Run(CustomCharacterList::DownloadCustomCharacterCor());
  Run(CustomCharacterList::GetCharacterGifData("cleo")->Download());
  LookDownloads::DeleteAllDownloadedAssetFiles();
  EXPECT_TRUE(GifPictures::IsKept(a));
  EXPECT_FALSE(GifPictures::IsKept(b));
}

TEST_F(OwnSingers, OfOthersComeFromAServerAndStayWhileItIsAway) {
  GameConfig.CUSTOM_CHARACTER_CLOUD_URL = server.Url() + "/singers.json";
  Offer("singers.json", R"({"data": [
      {"Data": "{\"id\": \"x\", \"animations\": [{\"name\": \"Idle\"}, {\"name\": \"Sing0\"}]}", "ID": "cleo", "Name": "Cleo", "Creator": "Dan"},
      {"Data": "no description", "ID": "torn"}, {"Data": "{\"id\": \"../up\"}"},
      {"Data": "{\"id\": \"moon\", \"animations\": [{\"name\": \"Idle\"}, {\"name\": \"Sing0\"}]}", "GF Only": "1"}]})");
  auto read = [&] {
    Run(CustomCharacterList::DownloadCustomCharacterCor());
    std::vector<std::string> names;
    for (auto& look : CustomCharacterList::LooksOfOthers()) names.push_back(look.id);
    return names;
  };
  EXPECT_THAT(read(), ElementsAre("cleo", "moon"));
  EXPECT_THAT(read(), ElementsAre("cleo", "moon")) << "not once more";
  EXPECT_EQ(CustomCharacterList::Find("cleo")->characterName, "Cleo\nby Dan");
  EXPECT_FALSE(CustomCharacterList::GetCharacterGifData("cleo")->isGFOnly());
  EXPECT_TRUE(CustomCharacterList::GetCharacterGifData("moon")->isGFOnly());
  EXPECT_FALSE(LookKind::Of(Look::player).IsUnlocked("cleo"));

  const std::string url = GameConfig.CUSTOM_CHARACTER_CLOUD_URL;
  Offer("singers.json", "<html>");
  CachedAssetStorage::SetCachedTime(DateTime::UtcNow() - std::chrono::hours(72), url);
  EXPECT_THAT(read(), ElementsAre("cleo", "moon"));
  EXPECT_THAT(ReadFile(FileDownloaderClient::GetLocalPath(url)).value_or(""), HasSubstr("cleo"))
      << "the next start has the last good one";
  EXPECT_FALSE(FileDownloaderClient::HasValidCache(url, true, 12)) << "it is asked for anew";
}
