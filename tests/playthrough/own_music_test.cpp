// A player sings to a file of their own. It gets its notes, and leaves no trace on the song that lent its
// stage.
#include "core/modes.h"
#include "engine/driver/script.h"
#include "play/beatmap_command.h"
#include "played_song.h"
#include "ui/popups/ad_card.h"
#include "ui/ui_commands.h"

using namespace quorvel;

TEST_F(PlayedSong, AnyAudioFileCanBeSungTo) {
  AddUiCommands();
  AdCard::Offer();
  ASSERT_TRUE(Script::Play("a song of one's own", R"(wait 0.1
scene ModeSelect5
wait 0.5
tap "Ways to play"
wait 0.5
tap "Your music"
wait 0.5
pick assets/songs/README.md
tap "Choose a song"
until "There is no sound in this file." 5
pick gone.ogg
tap "Choose a song"
until "This song cannot be played." 5
pick build/content/songs/tilt/Level/tilt_Inst.ogg
tap "Choose a song"
until "In use" 5
ads none
wait 0.5
tap "Play"
until "There are no ads right now, or no connection. Please try again later." 5
wait 1
pick build/content/songs/tilt/Level/tilt_Inst.ogg
tap "Choose a song"
until "In use" 5
wait 0.5
ads plenty
tap "Play"
until "tilt_Inst" 30
autoplay
wait 14
seek 52
until "tilt_Inst" 20
until "Once more" 20)"));
  const PlayOutcome& sung = *DataTransaction::Instance().outcome;
  EXPECT_EQ(sung.gameResult, GameResultType::WIN);
  EXPECT_GT(sung.card.perfectCount, 5);
  EXPECT_TRUE(sung.hasCustomSong);
  const std::string& lender = sung.play.stageOf->id;
  EXPECT_NE(sung.SongId(), lender) << "achievements hear of nobody else";
  EXPECT_EQ(PlayerData::GetHighScore(GameMode::FreePlay, lender), 0);
  EXPECT_EQ(PlayerData::GetRating(lender, sung.play.difficulty, GameMode::FreePlay), 0);
}

TEST_F(PlayedSong, ABeatmapIsPlayedAndTouchesNothingElseThatIsKept) {
  AddUiCommands();
  AddBeatmapCommand();
  const std::string beatmap =
      "osu file format v14\n[General]\nAudioFilename: tune.ogg\n[Metadata]\nTitle:Far away\nArtist:Ann\n"
      "[TimingPoints]\n0,500,4,2,1,60,1,0\n[HitObjects]\n9,9,9000,1,0\n";
  const auto kept = home / "characters/gif/Ann.json", folder = home / "from a stranger";
  for (auto& [file, content] : std::map<std::filesystem::path, std::string>{
           {kept, "{}"},
           {folder / "tune.ogg", ReadFile("build/content/songs/tilt/Level/tilt_Inst.ogg").value()},
           {folder / "tune.osu", beatmap},
           {folder / "...osu", beatmap}})  // as a folder, this is the one above
    ASSERT_TRUE(WriteFile(file, content));
  const auto command = [&](const char* file) { return "beatmap \"" + (folder / file).string() + "\"\n"; };
  ASSERT_TRUE(Script::Play("a beatmap", "wait 0.1\nscene ModeSelect5\nwait 0.5\n" + command("tune.osu") +
                                            "until \"Far away\" 30\n" + command("...osu") + "wait 1"));
  EXPECT_TRUE(std::filesystem::exists(kept));
}
