/*
 * Drives the song clock through loading, playing, seeking and ending, and checks what it reports
 * to the play and to the stage. Each test alters the map or the song, calls Start or loads by
 * hand, and then lets frames pass so that time moves. The default song is a silent minute at 120
 * beats with four notes, two of them at the same moment. Time is in seconds in the clock but in
 * milliseconds in the charts.
 */
#include "stage/music_controller.h"

#include "core/modes.h"
#include "song_on_stage.h"
#include "stage/character_simulator_music_controller.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

// Writes down the length of each note it is asked to sing. The using declaration keeps the other
// Sing overloads of the base visible, which the override would hide.
struct Singer : Character {
  bool IsVoiceEnabled() const override { return true; }
  using Character::Sing;
  void Sing(const BoxBaseData& note) override { sung.push_back(note.length); }
  std::vector<float> sung;
  FIELDS(Singer, Character)
};
REGISTER(Singer)

class MusicControllerTest : public SongOnStage {
 protected:
  MusicControllerTest() {
    map.musicInst = Clicks(60, {});
    // The first number of a note is its time and the last its length, both in milliseconds, so
    // these start at 1, 1, 2 and 4 seconds.
    map.noteDatas = {Chart({120}, "[1000, 0, 0], [1000, 1, 0], [2000, 2, 0], [4000, 3, 0]")};
  }
  // Asking takes the notes away: each one returned moves the clock's place in the chart, so a
  // second call continues where the first ended.
  std::vector<float> NotesUntil(float time) {
    std::vector<float> starts;
    while (auto note = clock.GetNextNote(time)) starts.push_back(note->start_time);
    return starts;
  }
};

}  // namespace

TEST_F(MusicControllerTest, LetsPlayBeginWhenTheMusicIsThere) {
  clock.Init(tapped, play);
  clock.LoadMusic();
  // Loading finishes in a later frame, so play cannot begin right after LoadMusic.
  EXPECT_FALSE(clock.CanStartGame());
  Frames(0.1);
  EXPECT_TRUE(clock.CanStartGame());
  EXPECT_EQ(play.starts, 1);
  EXPECT_EQ(clock.GetTotalTimePlay(), 60);
  // Four steps make a beat: 60 / 120 / 4 = 0.125 seconds.
  EXPECT_FLOAT_EQ(clock.stepCrochet(), 0.125f);
  Start();  // the same scene sings another song
  EXPECT_EQ(play.starts, 2);
}

TEST_F(MusicControllerTest, TellsThePlayThatASongCannotBePlayed) {
  map.musicInst = nullptr;
  LogCapture log;
  Start();
  // A failed load is reported once and logged, and the start is not reported as well.
  EXPECT_EQ(play.fails, 1);
  EXPECT_EQ(play.starts, 0);
  EXPECT_TRUE(log.Has("SongAudioLoadError"));
  EXPECT_FALSE(clock.CanStartGame());
}

TEST_F(MusicControllerTest, ASongThatPlayersShareBringsItsMusicAlong) {
  struct Files : CloudSongFiles {
    explicit Files(std::string music) : music(std::move(music)) {}
    std::string GetInstPath() const override { return music; }
    std::string GetVoicesPath() const override { return ""; }
    std::string music;
  };
  auto& chart = Object::Make("chart").Add<LevelData>();
  chart.InitCloudSong({.mode = GameMode::Cloud}, Chart({150}, "[1000, 0, 0]")->text, "", "shared",
                      std::make_shared<Files>("tests/engine/media/files/click.ogg"));
  clock.InitCloudSong(chart, play);
  // The tempo comes from the shared chart, not from the map: 60 / 150 = 0.4. The empty path for
  // voices does not keep the song from starting.
  EXPECT_FLOAT_EQ(clock.timePerBeat, 0.4f);
  clock.LoadMusic();
  Frames(0.1);
  EXPECT_EQ(play.starts, 1);
  EXPECT_EQ(clock.currentSong.id, "shared");
  EXPECT_THAT(NotesUntil(2), ElementsAre(1));
}

TEST_F(MusicControllerTest, PlaysThePartThatWasAskedFor) {
  struct Case {
    int from, to;
    float start, end;
  };
  song->startTime = 5;
  song->endTime = 70;
  // With nothing asked for, the song's own start of 5 counts, and its end of 70 is cut to the 60
  // seconds of music. An end before the start, as in 20 to 10, is ignored, and a start beyond the
  // music, such as 65, becomes 0.
  for (auto& [from, to, start, end] :
       {Case{0, 0, 5, 60}, {20, 30, 20, 30}, {20, 10, 20, 60}, {65, 0, 0, 60}}) {
    tapped.startTimeCustom = from;
    tapped.endTimeCustom = to;
    play.skipped = 0;
    Start();
    EXPECT_EQ(clock.currentSong.startTime, start) << from << " " << to;
    EXPECT_EQ(clock.currentSong.endTime, end) << from << " " << to;
    EXPECT_EQ(play.skipped, start);
  }
}

TEST_F(MusicControllerTest, HandsOutEachNoteOnceAndAgainAfterASeekBack) {
  Start();
  EXPECT_THAT(NotesUntil(0.9f), ElementsAre());
  EXPECT_THAT(NotesUntil(1), ElementsAre(1, 1));
  // Skipping drops the note at 2 seconds, so only the one at 4 is left.
  clock.SkipNoteToTime(3);
  EXPECT_THAT(NotesUntil(9), ElementsAre(4));
  // Seeking back hands out 2 and 4 again, but not the two notes that lie exactly on the time
  // sought.
  clock.DebugSeekNoteToTime(1);
  EXPECT_THAT(NotesUntil(9), ElementsAre(2, 4));
  EXPECT_EQ(clock.GetNoteByTime(1, playerSide)->start_time, 2);
  // The chart has notes for the player alone, so the other side gets none.
  EXPECT_FALSE(clock.GetNoteByTime(1, opponentSide));
}

TEST_F(MusicControllerTest, EndsWithItsMusicEvenAfterALongFrame) {
  Start();
  clock.PlayMusic();
  // From 58.7 the two short waits lead to 58.8 and 59.1. New notes stop between them, while the
  // song itself still runs.
  clock.SetTimePlayMusic(58.7f);
  Frames(0.1);
  EXPECT_FALSE(clock.CheckEndSong());
  EXPECT_TRUE(clock.CanGenerateNextNote());
  Frames(0.3);
  EXPECT_FALSE(clock.CheckEndSong());
  EXPECT_FALSE(clock.CanGenerateNextNote());
  EXPECT_EQ(clock.GetGameStarByNotePass(), 3);
  // One frame longer than all that is left: the clock must stop at 60 and not run past the music.
  Frame(3);
  Frame(0.01);
  EXPECT_TRUE(clock.CheckEndSong());
  EXPECT_EQ(clock.GetCurrentTimePlay(), 60);
}

TEST_F(MusicControllerTest, CountsStepsBeatsAndSectionsThroughTempoChanges) {
  // Each tempo holds for a section of four beats: 2 seconds at 120, 1 second at 240. Sections
  // therefore start at 0, 2, 4 and 5, and the last tempo goes on after the fourth. At 5.01 that
  // gives 32 + 16 = 48 steps.
  map.noteDatas = {Chart({120, 120, 240, 240}, "[0, 0, 0]")};
  Start();
  struct Case {
    float time;
    int step, beat, section, bpm;
  };
  // The last case goes back from 50 seconds to 2, so the counters must also be able to fall.
  for (auto& [time, step, beat, section, bpm] : {Case{0.3f, 2, 0, 0, 120},
                                                 {3.99f, 31, 7, 1, 120},
                                                 {4.01f, 32, 8, 2, 240},
                                                 {5.01f, 48, 12, 3, 240},
                                                 {50.01f, 768, 192, 48, 240},
                                                 {2.01f, 16, 4, 1, 120}}) {
    clock.SetTimePlayMusic(time);
    // The counters follow in the next frame; it is short enough that 3.99 stays below the change
    // at 4.
    Frame(0.001);
    EXPECT_EQ(clock.currentStep, step) << time;
    EXPECT_EQ(clock.currentBeat, beat) << time;
    EXPECT_EQ(clock.currentSection, section) << time;
    EXPECT_EQ(clock.bpm, bpm) << time;
  }
}

TEST_F(MusicControllerTest, DancersGoOnWhenTheSongSteppedBack) {
  auto& dancer = Object::Make("dancer").Add<Dancer>();
  Start();
  clock.Add(dancer.Owner());
  clock.PlayMusic();
  Frames(4);
  dancer.beats = 0;
  clock.SetTimePlayMusic(1.5f);
  Frames(2);
  // From 1.5 to 3.5 seconds there are four beats. A dancer that waited for a beat later than the
  // one reached at 4 seconds would stand still.
  EXPECT_EQ(dancer.beats, 4);
}

TEST_F(MusicControllerTest, VoicesOfTheStageTakeTheRecordingsPlace) {
  auto& singer = Object::Make("singer").Add<Singer>();
  map.myPlayer = singer;
  map.voiceData = Chart({120}, "[1000, 0, 5000], [2000, 1, 300]");
  // A click in the recorded voices at 2.5 seconds would show that the recording is heard although
  // the singer has its own voice.
  map.musicVoice = Clicks(60, {2.5});
  Start();
  EXPECT_TRUE(clock.currentSong.hasVocal) << "the opponent is recorded";
  clock.PlayMusic();
  Frames(4);
  // The first note asks for 5 seconds, but two beats at 120 are 1 second. The second keeps its
  // 0.3.
  EXPECT_THAT(singer.sung, ElementsAre(1, 0.3f));  // two beats are the longest
  EXPECT_THAT(FindClicks(studio.heard, 0.01f), ElementsAre());

  Start();
  singer.sung.clear();
  clock.SetTimePlayMusic(1.5f);
  // The music and the notes are moved separately, so both have to be taken to 1.5 seconds. The
  // voice at 1 second is then left out.
  clock.SkipNoteToTime(1.5f);
  clock.PlayMusic();
  Frames(2);
  EXPECT_THAT(singer.sung, ElementsAre(0.3f)) << "what was skipped is not heard";
}

TEST_F(MusicControllerTest, ACharacterIsTriedOutWithoutMusic) {
  auto& simulator = Object::Make("simulator").Add<CharacterSimulatorMusicController>();
  simulator.Init(tapped, play);
  simulator.LoadMusic();
  // No frame has passed: with no music to load, the start is reported at once.
  EXPECT_EQ(play.starts, 1);
  simulator.PlayMusic();
  Frames(2);
  EXPECT_NEAR(simulator.GetCurrentTimePlay(), 2, 1e-3);
  EXPECT_EQ(simulator.currentBeat, 3);
  EXPECT_FALSE(simulator.CheckEndSong());
  // Time ends here too, although there is no recording: not yet at 2 seconds, but by 5.1.
  Frames(3.1);
  EXPECT_TRUE(simulator.CheckEndSong());
}
