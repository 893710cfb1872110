#include "catalogue/song.h"

#include "core/modes.h"
#include "core/values/main_storage.h"
#include "some_songs.h"

using namespace quorvel;

static Song Downloadable() {
  Song song;
  song.id = "tilt";
  song.isIncludeInBuild = false;
  SongUrl normal, hell;
  normal.assetUrl = "https://a.example/tilt";
  hell.difficultMode = Difficulty::hell;
  song.songUrlCollection.songUrls = {normal, hell};
  return song;
}

TEST(Song, NamesItsFilesAfterWhatIsKnown) {
  struct Case {
    bool hasVocal;
    std::string fileId, ownInst, inst, voices;
  };
  for (auto& [hasVocal, fileId, ownInst, inst, voices] :
       {Case{true, "", "", "tilt_Inst", "tilt_Voices"}, Case{true, "file", "", "file_Inst", "file_Voices"},
        Case{false, "", "", "tilt", "tilt"}, Case{true, "", "mine.ogg", "mine.ogg", "tilt_Voices"}}) {
    Song song("tilt", fileId, "Tilt", "Volta", false, false, true, hasVocal);
    song.audioInstPath = ownInst;
    EXPECT_EQ(song.GetInstFileName(), inst);
    EXPECT_EQ(song.GetVoicesFileName(), voices);
  }
}

TEST(Song, CopiesForAListWhatIsSungAndNotWhatItCosts) {
  Song song = Downloadable();
  song.speedMultipleHell = 3;
  song.unlockType = SongUnlockType::BY_COIN;
  song.numCoinBonusHard = 70;
  song.maxPP = 125;
  Song copy = song.CopyForList();
  EXPECT_EQ(copy.GetSpeedMultiple(Difficulty::hell), 3);
  EXPECT_EQ(copy.AssetUrl(Difficulty::hell), song.AssetUrl(Difficulty::hell));
  EXPECT_EQ(copy.maxPP, 125) << "it is worth as much";
  EXPECT_EQ(copy.unlockType, SongUnlockType::BY_ADS);
  EXPECT_FALSE(copy.GetCoinBonus(Difficulty::hard));
  EXPECT_EQ(Song(song).GetCoinBonus(Difficulty::hard), 70);
}

TEST_F(SomeSongs, ChooseThePreviewThatIsMusic) {
  Song song;
  EXPECT_EQ(song.MusicPreviewAssetUrl(), "");
  song.musicPreviewAssetUrl = "https://a.example/page";
  song.musicPreviewAssetBackupUrl = "https://b.example/tilt.ogg";
  EXPECT_EQ(song.MusicPreviewAssetUrl(), "https://b.example/tilt.ogg");
}

TEST_F(SomeSongs, UseTheNormalBundleWhereADifficultyHasNone) {
  Song song = Downloadable();
  EXPECT_EQ(song.AssetUrl(Difficulty::hell), "https://a.example/tilt");
  EXPECT_EQ(song.GetCachedAssetPath(Difficulty::hell), home / "bundles/tilt");
  EXPECT_EQ(song.GetIdWithDifficulty(Difficulty::hell), "tilt-hard");
  song.songUrlCollection.songUrls[1].backupAssetUrl = "https://b.example/tilt";
  EXPECT_EQ(song.GetCachedAssetPath(Difficulty::hell), home / "bundles/tilt-hell");
  song.songUrlCollection.songUrls[0].backupAssetUrl = "https://a.example/tilt";
  EXPECT_EQ(song.songUrlCollection.AllUrls(),
            (std::vector<std::string>{"https://a.example/tilt", "https://b.example/tilt"}));
}

TEST_F(SomeSongs, TrustOnlyWholeBundles) {
  Song song = Downloadable();
  EXPECT_FALSE(song.IsValidCachedAsset(Difficulty::normal));
  auto isValid = [&](std::size_t bytes, float announced) {
    WriteFile(home / "bundles/tilt", std::string(bytes, 'x'));
    song.bundleFileSize = announced;
    return song.IsValidCachedAsset(Difficulty::normal);
  };
  EXPECT_FALSE(isValid(1023, 0));
  EXPECT_TRUE(isValid(1024, 0));
  EXPECT_FALSE(isValid(943'718, 1));
  EXPECT_TRUE(isValid(943'719, 1));

  song.ClearCachedAsset();
  EXPECT_FALSE(song.HasCachedAsset(Difficulty::normal));
}

TEST_F(SomeSongs, NeverLeaveTheFolderOfBundles) {
  WriteFile(home / "precious", "");
  Song song = Downloadable();
  song.id = "../precious";
  EXPECT_EQ(song.GetCachedAssetPath(Difficulty::normal), "");
  song.ClearCachedAsset();
  EXPECT_TRUE(std::filesystem::exists(home / "precious"));
}

TEST_F(SomeSongs, OpenNotesUpwardForEachMode) {
  Song song = Downloadable();
  EXPECT_EQ(Written([&] { song.SetNoteUpUnlocked(GameMode::FreePlay); }), "unlock-note_up-tilt");
  EXPECT_TRUE(song.IsNoteUpUnlocked(GameMode::FreePlay));
  EXPECT_FALSE(song.IsNoteUpUnlocked(GameMode::TwoVimmer));
  EXPECT_EQ(Written([&] { song.SetNoteUpUnlocked(GameMode::TwoVimmer); }), "TwoVimmer-unlock-note_up-tilt");
  EXPECT_EQ(Written([&] { song.SetSwapCharacterUnlocked(); }), "IsUnlockChar2tilt");
  EXPECT_TRUE(song.IsSwapCharacterUnlocked());
}
