// Singers who are tried out: any press takes the next note, and the song waits for it.
#include "charts/level_data.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/sound/audio_source.h"
#include "modes/character_test/singer_on_test.h"
#include "play/health_bar.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/piano_sound_controller.h"

using namespace quorvel;

namespace {

class CharacterTests : public PlayedSong {
 protected:
  void Step(int frames) {
    for (int i = 0; i < frames; ++i) engine->Step(frame);
  }
  void UntilItWaits(GameController& game) {
    for (int i = 0; game.flow.gameState != GameState::PAUSE_TUTORIAL && i < 900; ++i) engine->Step(frame);
    ASSERT_EQ(game.flow.gameState, GameState::PAUSE_TUTORIAL);
  }
  // Any lane is as good as another.
  void TapThrough(Hands& hands) {
    for (int tap = 0; !result && tap < 2'000; ++tap) {
      hands.Press(tap % 3, true);
      Step(6);
      hands.Press(tap % 3, false);
      Step(6);
    }
  }
  static std::vector<Ref<AudioSource>> Sounding() {
    auto sources = PianoSoundController::Instance().Owner().AllInChildren<AudioSource>();
    std::erase_if(sources, [](auto& source) { return !source->IsPlaying(); });
    return sources;
  }
};

}  // namespace

TEST_F(CharacterTests, ATouchedNoteSoundsInThatFrameInTheSingersOwnVoice) {
  for (const char* singer : {"skipper", "nib"}) {
    SCOPED_TRACE(singer);
    auto& level = HaveLevel();
    level.SetGameMode(GameMode::CharacterTest);
    auto play =
        level.MakePlay(level.songs.GetSong("salt-and-sparks"), GameMode::CharacterTest, Difficulty::hard);
    play.errand = std::make_shared<SingerOnTest>(singer);
    level.StartGame(play);
    Scenes::Load(play.Scene());
    engine->Step(frame);
    auto& game = dynamic_cast<LaneGameController&>(Arrive());
    UntilItWaits(game);
    EXPECT_TRUE(Sounding().empty());
    const float waitsAt = game.GetCurrentTimePlay();
    Step(60);
    EXPECT_EQ(game.GetCurrentTimePlay(), waitsAt);
    // Far from every lane.
    Input::The().Feed({.kind = InputEvent::down, .id = 1, .position = {10, 1200}});
    engine->Step(frame);
    ASSERT_EQ(Sounding().size(), 1u);
    EXPECT_EQ(Sounding()[0]->GetClip()->name, singer);
    EXPECT_TRUE(game.isPlaying());
    Input::The().Feed({.kind = InputEvent::up, .id = 1, .position = {10, 1200}});
    game.PauseGame();
    EXPECT_TRUE(Sounding().empty());
  }
}

TEST_F(CharacterTests, BesideItsLaneANoteIsOutOfTuneAndNobodyPraisesIt) {
  std::vector<double> heard;  // where the voice's recording has this key
  for (int aside : {0, 1}) {
    auto& game = Load("tilt hard CharacterTest");
    UntilItWaits(game);
    Ref<BoxBase> next;
    for (auto& note : game.notes.Alive())
      if (note && note->IsForHands() && (!next || note->noteStartTime < next->noteStartTime)) next = note;
    const int lane = (next->lane + aside) % 4;
    Fingers fingers(game);
    fingers.Press(lane, true);
    Step(1);
    ASSERT_EQ(Sounding().size(), 1u);
    heard.push_back(Sounding()[0]->Time());
    EXPECT_EQ(game.scoring.card.perfectCount, 1 - aside);
    EXPECT_EQ(game.scoring.card.badCount, aside);
    fingers.Press(lane, false);
    Step(1);
  }
  EXPECT_GT(std::abs(heard[0] - heard[1]), 0.1);
}

TEST_F(CharacterTests, EveryHandGetsThroughBothOfThem) {
  for (const char* mode : {"CharacterTest", "CharacterTestV2"})
    for (const char* held : {"fingers", "keys", "pad"}) {
      SCOPED_TRACE(mode + std::string(" with ") + held);
      result.reset();
      auto& game = Load("tilt hard " + std::string(mode));
      Fingers fingers(game);
      Buttons keys(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
      Buttons pad(InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14});
      Hands& hands = *held == 'f' ? static_cast<Hands&>(fingers) : *held == 'k' ? keys : pad;
      const int coins = PlayerData::GetCoin();
      TapThrough(hands);
      EXPECT_EQ(result, GameResultType::WIN);
      const PlayOutcome& sung = *DataTransaction::Instance().outcome;
      EXPECT_GT(sung.card.TotalNote(), 20);
      EXPECT_EQ(sung.card.missCount, 0);
      EXPECT_EQ(sung.coinBonus, 10);
      Step(2);
      EXPECT_EQ(PlayerData::GetCoin(), coins + 10) << "it earns no medals";
    }
}

TEST_F(CharacterTests, TheSoloVoiceIsHeardOnlyWhileItIsPlayed) {
  auto& game = Load("tilt hard CharacterTestV2");
  UntilItWaits(game);
  const auto volumes = [&] {
    std::vector<float> heard;
    for (auto& source : game.musicController->Owner().AllInChildren<AudioSource>())
      if (source->Volume() > 0) heard.push_back(source->Volume());
    return heard.size();
  };
  EXPECT_EQ(volumes(), 0u);
  Fingers finger(game);
  finger.Press(2, true);
  Step(2);
  EXPECT_EQ(volumes(), 1u);
  game.PauseGame();
  game.ResumeGame();
  finger.Press(2, false);
  UntilItWaits(game);
  game.PauseGame();
  Step(10);
  game.ResumeGame();
  Step(10);
  EXPECT_EQ(game.flow.gameState, GameState::PAUSE_TUTORIAL);  // it waits on
}
