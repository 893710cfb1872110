/*
 * Plays a random piece of a song with the opponent's part in the player's hands. The music
 * controller picks the piece as soon as the music is loaded; the game controller swaps the sides,
 * puts the singer alone on the common stage and mutes both tracks. From then on hits turn the
 * voice up, and notes of the other side turn it down.
 */
#include "modes/character_test/character_test_simulator_game_controller_v2.h"

#include "core/values/game_config.h"
#include "core/values/setting_controller.h"
#include "engine/driver/engine.h"
#include "engine/objects/random.h"
#include "lanes/note_object.h"
#include "modes/character_test/singer_on_test.h"
#include "play/data_transaction.h"
#include "play/play_flow.h"
#include "play/sequences.h"
#include "play/song_load.h"
#include "play/song_view.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(CharacterTestSimulatorMusicControllerV2)
REGISTER(CharacterTestSimulatorGameControllerV2)

void CharacterTestSimulatorMusicControllerV2::OnMusicLoaded() {
  // With 100 s of music and a piece of 30, the start is drawn from 0 to 70. If 42 is drawn and the
  // opponent's note found there starts at 43.5, the end moves to 73.5, and on to 74 if a note of
  // either side starts then. Music shorter than the piece draws 0, and the end is cut to its
  // length.
  const float length = musicPlayer->GetLength(), piece = GameConfig.TIME_CHARACTER_TEST_SONG;
  float start = Dice().Float(0, std::max(0.f, length - piece));
  if (const NotePtr first = GetNoteByTime(start, opponentSide)) start = first->start_time;
  float end = start + piece;
  if (const NotePtr next = GetNoteByTime(end, eitherSide)) end = next->start_time;
  currentSong.startTime = start;
  currentSong.endTime = std::min(end, length);
  // Comes last, so that the base method finds the start and end already set.
  MusicController::OnMusicLoaded();
}

// ==== the load ====

void CharacterTestSimulatorGameControllerV2::Created() {
  LaneGameController::Created();
  // NextNote::PassOverTurn also reads this, to tell which side's notes are the player's.
  play.isSwapCharacter = true;
  load.Skip("chosen song");
}

void CharacterTestSimulatorGameControllerV2::OnMapLoaded(MapData& map) {
  map.isAllowChangeCharacter = map.isShowOpNote = false;
  if (map.noteMappingData) map.noteMappingData->listNotePrefab.clear();
  // Hides the map; SwapCharactersForSong later takes the singer out of it onto defaultMapObject.
  map.Owner().SetActive(false);
}

void CharacterTestSimulatorGameControllerV2::FitCameraToScreen() {
  view.FitCameraToScreen(1, GameConfig.MAX_DEVICE_ASPECT);
}

void CharacterTestSimulatorGameControllerV2::StartIntro() {
  sequences.ClearStartAnimations();
  sequences.ClearEndAnimations();
}

void CharacterTestSimulatorGameControllerV2::SwapCharactersForSong(SongPtr song) {
  LaneGameController::SwapCharactersForSong(song);
  // Only after the base method has swapped is myPlayer the one who shall stand in the light.
  StandAlone(*mapData->myPlayer, *defaultMapObject);
}

// ==== play ====

void CharacterTestSimulatorGameControllerV2::BeginPlay() {
  LaneGameController::BeginPlay();
  // Both tracks start silent, and only the voice is ever raised again, in HandleTouchSuccessNote.
  for (const bool isVoice : {false, true}) musicController->musicPlayer->SetVolume(isVoice, 0);
}

void CharacterTestSimulatorGameControllerV2::HandleTouch() {
  next_.Frame(GameConfig.OFFSET_PAUSE_TUTORIAL_POS_Y);
}

void CharacterTestSimulatorGameControllerV2::HandleTouchOnNote(BoxBase& note, const Press& press) {
  // Judged by the moment of the press, so an early one counts as early. Only then does the music
  // jump, and only if the note is further ahead than the configured offset.
  note.touchedBox(press.songTime);
  next_.BringMusicTo(note, GameConfig.OFFSET_TIME_MUST_UPDATE_MUSIC_TIME);
  flow.ResumeTutorial();
}

Ref<Object> CharacterTestSimulatorGameControllerV2::GetTextScoreBonusEffect(const Hit& hit) {
  return AboveSinger(LaneGameController::GetTextScoreBonusEffect(hit));
}

void CharacterTestSimulatorGameControllerV2::TruePressButton(bool isOpponent) {
  if (!isOpponent && SettingController::isVibration) Vibrate(0.02f);
}

void CharacterTestSimulatorGameControllerV2::HandleTouchSuccessNote(const Hit& hit) {
  auto& music = *musicController->musicPlayer;
  if (!hit.isOpponent) {
    // The voice may sound until this note ends. If that is at 12.0 and the allowed gap were 0.5, a
    // note of the other side at 12.3 leaves the voice on, and one at 13.0 silences it.
    voiceUntil_ = hit.note->end_time();
    music.SetVolume(true, 1);
  } else if (hit.note->start_time - voiceUntil_ > GameConfig.OFFSET_TIME_TURN_OFF_BF_VOICE) {
    music.SetVolume(true, 0);
  }
}

int CharacterTestSimulatorGameControllerV2::CalculateCoinBonus(GameResultType outcome) {
  return CoinsOfTest(play, outcome == GameResultType::WIN);
}

}  // namespace quorvel
