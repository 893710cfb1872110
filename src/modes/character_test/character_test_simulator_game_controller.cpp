/*
 * Runs a lane game in which the music follows the player. Each frame HandleTouch passes the
 * presses to next_, which calls back HandleTouchOnNote; that moves the music to the note, has it
 * judged, and the singer's voice is then played through the piano in SingNote. lanesAside_ carries
 * the distance between pressed and written lane from there to the text and the sound. The load
 * skips everything around a second singer and ties the piano's setup to the music stage.
 */
#include "modes/character_test/character_test_simulator_game_controller.h"

#include "core/values/game_config.h"
#include "lanes/note_object.h"
#include "modes/character_test/singer_on_test.h"
#include "play/data_transaction.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/sequences.h"
#include "play/song_load.h"
#include "play/song_view.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "stage/piano_sound_controller.h"

namespace quorvel {

REGISTER(CharacterTestSimulatorGameController)

int CharacterTestSimulatorGameController::CalculateCoinBonus(GameResultType outcome) {
  return CoinsOfTest(play, outcome == GameResultType::WIN);
}

// ==== the load. One singer, and nobody to sing against ====

void CharacterTestSimulatorGameController::Created() {
  LaneGameController::Created();
  for (const char* stage : {"chosen song", "companion", "opponent", "health bar skin", "chart events"})
    load.Skip(stage);
  // PrepareVoice uses the level data and the singer, so it is hung onto the load instead of being
  // called here.
  load.Follow("music", "voice", [this]() -> Routine {
    PrepareVoice();
    return {};
  });
}

void CharacterTestSimulatorGameController::FitCameraToScreen() {
  view.FitCameraToScreen(1, GameConfig.MAX_DEVICE_ASPECT);
}

void CharacterTestSimulatorGameController::StartIntro() {
  sequences.ClearStartAnimations();
  sequences.ClearEndAnimations();
}

void CharacterTestSimulatorGameController::Destroyed() {
  LaneGameController::Destroyed();
  // piano_ is still null if the game ends before PrepareVoice has run.
  if (piano_) piano_->StopSound();
}

// The map only lends its data and is hidden: the singer stands on defaultMapObject instead.
void CharacterTestSimulatorGameController::OnMapLoaded(MapData& map) { map.Owner().SetActive(false); }

Routine CharacterTestSimulatorGameController::LoadMyPlayer(Ref<MapData>) {
  character_ = Object::Copy(TemplateOf(SingerOf(play)), defaultMapObject.Get()).Get<Character>();
  StandAlone(*character_, *defaultMapObject);
  mapData->myPlayer = character_;
  // The list is replaced, not added to, so it holds this one singer and nobody from the map.
  mapData->myPlayers = {character_};
  co_return;
}

void CharacterTestSimulatorGameController::AddTick(MapData& map) {
  musicController->Add(map.myPlayer->Owner());
  musicController->Add(map.Owner());
  musicController->AddRange(map.listTick);
}

// The order counts: the midi values are worked out before the level data goes to InitSoundFont,
// and character_ must have been loaded by then.
void CharacterTestSimulatorGameController::PrepareVoice() {
  ReadTune();
  musicController->levelData->CaculateMidi();
  character_->InitSoundFont(*musicController->levelData, true);
  const CharacterData& singer = SingerOf(play);
  piano_ = PianoSoundController::Instance();
  piano_->customInstruments = singer.voices;
  // A singer may have gaps among the voices; each null entry gets the first instrument, so no slot
  // stays empty.
  std::ranges::replace(piano_->customInstruments, nullptr, PianoSoundController::Instrument1());
  piano_->SetInstOffsets(singer.GetInstOffsets(play.song->id));
}

// Charts tell how long a note is held, the tune how long it is sung.
void CharacterTestSimulatorGameController::ReadTune() {
  LevelData& tune = Owner().GetOrAdd<LevelData>();
  // Without voice data sungLengths_ stays empty, and SingNote keeps the lengths of the chart.
  if (!mapData->voiceData || !tune.Init(mapData->voiceData)) return;
  // Whole milliseconds serve as keys, so tiny differences between floats do not matter: 1.2341 s
  // and 1.2344 s both become 1234. If two notes share a key, the later one in the list wins.
  for (auto& note : tune.boxes) sungLengths_[int(std::lround(note->start_time * 1000))] = note->length;
}

// ==== play ====

void CharacterTestSimulatorGameController::HandleTouch() { next_.Frame(pauseLineOffset); }

// Whoever plays ahead of the song takes it along, and is never too early. On another lane than its own a
// note is out of tune, and counts as if it came far too late.
void CharacterTestSimulatorGameController::HandleTouchOnNote(BoxBase& note, const Press& press) {
  // Must come before SongTime() is read below, so that the note is judged by the time after the
  // jump. A press on lane 3 for a note on lane 1 gives lanesAside_ = 2 and is judged one second
  // late.
  next_.BringMusicTo(note, 0);
  lanesAside_ = press.lane - note.lane;
  const float tooLate = 1;
  note.touchedBox(flow.SongTime() + (lanesAside_ == 0 ? 0 : tooLate));
  // The value holds only while touchedBox runs; any note judged outside a press counts as being on
  // its own lane.
  lanesAside_ = 0;
  flow.ResumeTutorial();
}

void CharacterTestSimulatorGameController::PlayBoxTouchedEffectText(const Hit& hit) {
  // Off its lane the note skips the base method, so its judgement is put on the card by hand.
  if (lanesAside_ == 0) return LaneGameController::PlayBoxTouchedEffectText(hit);
  scoring.card.Count(hit.judgement);  // and nobody praises it
}

Ref<Object> CharacterTestSimulatorGameController::GetTextScoreBonusEffect(const Hit& hit) {
  return AboveSinger(LaneGameController::GetTextScoreBonusEffect(hit));
}

void CharacterTestSimulatorGameController::SingNote(const Hit& hit) {
  LaneGameController::SingNote(hit);
  if (hit.isOpponent || !hit.note) return;
  // A copy, so that the new length and pitch do not change the note of the chart.
  BoxBaseData sung = *hit.note;
  const auto length = sungLengths_.find(int(std::lround(sung.start_time * 1000)));
  if (length != sungLengths_.end()) sung.length = length->second;
  // Two lanes to the right shift the pitch by twice the offset, two to the left by as much the
  // other way; on its own lane nothing changes.
  sung.midi += lanesAside_ * GameConfig.OFFSET_MIDI_NOTE_ID_WRONG;
  piano_->PlaySound(sung, character_->Voice(), hit.lane);
}

// Replaces the base method: a miss only ends the combo and halts the song until HandleTouchOnNote
// resumes it.
void CharacterTestSimulatorGameController::MissNote(const Hit&) {
  scoring.card.combo = 0;
  flow.PauseTutorial();
}

void CharacterTestSimulatorGameController::PauseGame() {
  LaneGameController::PauseGame();
  if (piano_) piano_->StopSound();
}

}  // namespace quorvel
