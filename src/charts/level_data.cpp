#include "level_data.h"

#include <algorithm>

#include "charts/map_tuning.h"
#include "charts/note_groups.h"
#include "charts/own_chart.h"
#include "charts/standard_chart.h"
#include "content/image_downloader.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/values/setting_controller.h"
#include "engine/store/files.h"

namespace quorvel {

REGISTER(LevelData)

// ---- finding the chart ----

static std::string DownloadedChart(const std::string& name) {
  const std::string file = name + ".json";  // the name may come from a downloaded catalogue
  return IsFileName(file) && ImageDownloader::isFileExist(file) ? ImageDownloader::loadText(file) : "";
}

static std::string BuiltInChart(const std::string& name, GameMode mode) {
  std::string path = (mode == GameMode::CharacterTest ? "LevelCharacterTest/" : "Level/") + name;
  if (!Assets::Has(path + ".json")) {
    LogError("Could not find Level " + name);
    path = "Level/tutorial";
  }
  TextPtr chart = Assets::Load<TextAsset>(path);
  return chart ? chart->text : "";
}

std::string LevelData::FindText(const std::string& name) const {
  const TextPtr* ofStage = mapData ? OfDifficulty(mapData->NoteDatas(), play.difficulty) : nullptr;
  if (ofStage && *ofStage && !(*ofStage)->text.empty()) return (*ofStage)->text;
  std::string downloaded = DownloadedChart(name);
  return downloaded.empty() ? BuiltInChart(name, play.mode) : downloaded;
}

// Of the song before.
void LevelData::Forget() {
  boxes.clear();
  boxesOriginal.clear();
  nextNoteIndex = -1;
  level = nullptr;
}

static bool Refuse(const std::string& reason) {
  LogError(reason);
  return false;
}

bool LevelData::Init(const Play& preparedFor, Ref<ChartStage> map) {
  Forget();
  play = preparedFor;
  mapData = map;
  songId = play.song->id;
  const std::string name = play.song->GetFileId() + PlayState::GetDifficultyText(play.difficulty);
  DebugLog::Log("Load file name ", name);
  std::string text = FindText(name);
  return text.empty() ? Refuse("Failed to load any data for " + name) : Load(text, name);
}

bool LevelData::Init(const TextPtr& textResource) {
  if (!textResource) return Refuse("The chart of the voices is missing");
  Forget();
  DebugLog::Log("Load file name ", textResource->name);
  if (textResource->text.empty()) return Refuse(textResource->name + ": the chart is empty");
  return Load(textResource->text, textResource->name);
}

bool LevelData::InitCloudSong(const Play& preparedFor, const std::string& text, const std::string& path,
                              const std::string& name, std::shared_ptr<CloudSongFiles> song) {
  play = preparedFor;
  absoluteFilePath = path;
  songId = name;
  cloudSong = std::move(song);
  Forget();
  if (text.empty()) return Refuse("InitCloudSong: Data is null or empty for song " + name);
  return Load(text, name);
}

SongPtr LevelData::GetSong() const {
  std::string music = cloudSong ? cloudSong->GetInstPath() : "";
  std::string voices = cloudSong ? cloudSong->GetVoicesPath() : "";
  return std::make_shared<Song>(songId, songId, songName, singer, music, voices);
}

// ---- reading it ----

bool LevelData::Load(const std::string& text, const std::string& file) {
  try {
    if (IsStandardChart(text))
      LoadV2(text);
    else
      LoadV1(text);
  } catch (const std::exception& error) {  // from a mode that reads charts in its own way
    faults_.Error(std::string("Error in Init: ") + error.what());
    bpm = int(TempoOr120(float(bpm)));
    if (boxesOriginal.empty()) BuildBoxes();
  }
  faults_.Report("chart " + file,
                 fmt::format("playing the {} notes that could be read", boxesOriginal.size()));
  return std::ranges::any_of(boxes, [](auto& note) { return note->IsInPlay(); });
}

bool LevelData::LoadV1(const std::string& text) {
  if (text.empty()) faults_.Error("LoadV1: Text data is null or empty");
  auto chart = text.empty() ? std::nullopt : ReadOwnChart(text, faults_);
  if (!chart) return false;
  minLength = chart->minLength;
  numNote = chart->numNote;
  bpm = int(TempoOr120(float(chart->bpm)));
  offsetSpeed = chart->offsetSpeed;
  songName = chart->songName;
  singer = chart->singer;
  tempoStyle = TempoStyle::slopes;
  if (!chart->notes.empty()) listBPMChanged = BuildBpmChangesFromNotes(chart->notes, bpm);
  Take(std::move(*chart));
  return true;
}

std::shared_ptr<LevelSong> LevelData::LoadV2(const std::string& text) {
  if (text.empty()) {
    faults_.Error("LoadV2: Text data is null or empty");
    return nullptr;
  }
  DebugLog::Log("Loading data v2...");
  auto chart = ReadStandardChart(text, faults_);
  if (!chart) return nullptr;
  level = std::make_shared<LevelSong>(std::move(chart->level));
  minLength = 0;
  numNote = int(chart->notes.size());
  bpm = int(TempoOr120(level->song.bpm));
  offsetSpeed = (level->song.speed - 1) * GameConfig.DEFAULT_BOX_SPEED;
  tempoStyle = TempoStyle::jumps;
  if (!chart->notes.empty()) listBPMChanged = BuildBpmChangesFromSections(level->song);
  Take(std::move(*chart));
  return level;
}

void LevelData::Take(ChartNotes chart) {
  if (GameConfig.DEFAULT_BOX_SPEED + offsetSpeed <= 0) offsetSpeed = 0;  // notes would never reach the line
  if (DebugLog::isOn)
    for (auto& change : listBPMChanged) DebugLog::Log(change.ToString());
  listSegments = std::move(chart.segments);
  if (chart.notes.empty()) return;
  boxesOriginal = std::move(chart.notes);
  BuildBoxes();
  ProcessData();
}

void LevelData::BuildBoxes() {
  auto mapping = NoteMapping();
  boxes.clear();
  for (auto& note : boxesOriginal) {
    if (mapping) mapping->ConvertSideForIds4To7(*note);
    boxes.push_back(std::make_shared<BoxBaseData>(note->Again()));
  }
}

// ---- preparing it ----

Ref<NoteMappingData> LevelData::NoteMapping() const { return mapData ? mapData->NoteMapping() : nullptr; }

void LevelData::ProcessData() {
  ApplyNoteMapping();
  CombineNotes();
  SetupNoteMainOrSub();
  SetupTurnInfo(boxes);
}

// By what the notes were when they were read, so that the stage can change its mind.
void LevelData::ApplyNoteMapping() {
  auto mapping = NoteMapping();
  if (!mapping) return;
  for (std::size_t i = 0; i < std::min(boxes.size(), boxesOriginal.size()); ++i) {
    const BoxBaseData& read = *boxesOriginal[i];
    if (boxes[i]->isGenerate) continue;
    if (auto* item = mapping->FindMappingItem(read.note_id, read.note_tag, read.mustHitSection))
      item->ApplyTo(*boxes[i]);
  }
}

void LevelData::CombineNotes() {
  if (play.difficulty > Difficulty::normal || !SettingController::IsCombineNote) return;
  Notes ahead;
  for (auto& note : boxes)
    if (note->mustHitSection != play.isSwapCharacter && !note->isGenerate) ahead.push_back(note);
  quorvel::CombineNotes(
      ahead, [&](float time) { return BeatLength(BpmByTime(time)) * GameConfig.NUM_BEAT_COMBINE_NOTE; });
}

void LevelData::SetupNoteMainOrSub() {
  const bool hasShadows = !PlayState::IsIgnnoreSubCharacterInMap(play.mode);
  if (!GameConfig.MULTI_NOTE_HIT_FADE_EFFECT_ENABLE || !hasShadows) return;
  quorvel::SetupNoteMainOrSub(boxes, SettingController::MultiNoteHitEffectEnable);
}

void LevelData::CalculateOffsetSortingOrderForEachNote(float speed) {
  quorvel::CalculateOffsetSortingOrderForEachNote(boxesOriginal, boxes, speed);
}

float LevelData::CalculateAvarageTimeBetweenTwoNote() const {
  return quorvel::CalculateAvarageTimeBetweenTwoNote(boxesOriginal);
}

// ---- voices ----

void LevelData::KeepAverages(const PitchAverages& averages) {
  averageBfMidi = averages.player;
  averageOpMidi = averages.opponent;
  bfMidiCount = averages.playerCount;
  opMidiCount = averages.opponentCount;
}

void LevelData::CaculateMidi() { KeepAverages(quorvel::CaculateMidi(boxes)); }

void LevelData::PrepareVoiceData(LevelData& mainChart, const ChartStage& map) {
  float beat = mainChart.TimePerBeat();
  PairWithVoices(mainChart.boxes, boxes, beat * map.VoiceBpmBefore(), beat * map.VoiceBpmAfter(),
                 mainChart.play.isSwapCharacter);
  KeepAverages(AveragesOfVoices(boxes));
}

// ---- during the song ----

Notes LevelData::GetNextNote(float time) {
  Notes due;
  for (int i = nextNoteIndex + 1; i < int(boxes.size()) && boxes[i]->start_time <= time; ++i) {
    if (boxes[i]->isGenerate) continue;
    due.push_back(boxes[i]);
    nextNoteIndex = i;
  }
  return due;
}

}  // namespace quorvel
