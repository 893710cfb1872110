#include "lanes/note_field.h"

#include <algorithm>
#include <cmath>

#include "charts/event_handler.h"
#include "charts/level_data.h"
#include "core/debug_log.h"
#include "core/values/setting_controller.h"
#include "economy/active_boosts.h"
#include "lanes/note_object.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== movement ====
//
// The line of a board is where a note of chart time s stands when the song has come to s +
// GetNoteTimeOffset(). A note's place in the container says how far its time is from 0, the container's place
// how far the song is.

float NoteField::SongTime() const { return game_.flow.clock.SongTime(game_.GetCurrentTimePlay()); }

float NoteField::PlaceOf(const BoxBase& note) const {
  return (note.noteStartTime + game_.GetNoteTimeOffset()) * speed.boxSpeed * note.Way().Facing().y;
}

void NoteField::MoveBoxesContainer() {
  game_.lanes.RecordPlaces();
  const float distance = SongTime() * speed.boxSpeed;
  for (auto& board : game_.boards) board->MoveNotes(distance);
  for (auto& note : alive_)
    if (note) note->boxPosition = Lanes::WhereIs(note->Owner());
}

void NoteField::RepositionBoxes() {
  game_.flow.clock.SetSpawnLine(game_.GetCurrentTimePlay());
  for (auto& note : alive_)
    if (note) {
      note->Owner().position.y = PlaceOf(*note);
      if (note->IsLongNote() && !note->isTouchEnded)
        note->SetScaleBoxForLongNote(note->lengthNote * speed.boxSpeed);
    }
  MoveBoxesContainer();
}

// ==== speed ====

void NoteField::CalculateDistanceMoving() {
  game_.lanes.RecordPlaces();
  distanceMoving = 0;
  for (auto& board : game_.boards)
    distanceMoving = std::max(distanceMoving, std::abs(board->Way().Past(board->entryY, board->lineY)));
  DebugLog::Log("distanceMoving :: ", distanceMoving);
}

void NoteField::RefreshTimeMoving() {
  CalculateDistanceMoving();
  if (distanceMoving > 0 && speed.boxSpeed > 0) game_.flow.clock.timeMoving = distanceMoving / speed.boxSpeed;
}

float NoteField::GetStartSpeed() const {
  float start = (speed.baseBoxSpeed + (Chart() ? Chart()->offsetSpeed : 0)) * speedMultiple *
                ActiveBoosts::GetSpeedRate();
  if (!ScrollSpeed::IsSpeed(start)) start = speed.baseBoxSpeed;
  float least = game_.mapData
                    ? game_.mapData->mapDataConfigV2.GetCurrentConfig(game_.play.difficulty).minSpeed
                    : MapConfig::unset;
  return least > 0 ? std::max(start, least * speed.baseBoxSpeed) : start;
}

float NoteField::GetMaxSpeedRate() const {
  const float usual = GameConfig.DEFAULT_BOX_SPEED;
  const SongPtr& song = game_.play.song;
  const float hell = song ? song->GetSpeedMultiple(Difficulty::hell) : 1;
  const float boosted =
      (usual + (Chart() ? Chart()->offsetSpeed : 0)) * hell * GameConfig.BOOST_SPEED_UP_RATE;
  return ScrollSpeed::ToOneDecimal(std::max(boosted, usual * float(GameConfig.HELL_MODE_MIN_SPEED)) / usual);
}

void NoteField::resetSpeed() {
  CalculateDistanceMoving();
  ChangeSpeed(GetStartSpeed());
  DebugLog::Log("resetSpeed :: ", speed.boxSpeed, " - timeMoving :: ", game_.flow.clock.timeMoving,
                " - distanceMoving :: ", distanceMoving, " --- speed multiple : ", speedMultiple);
}

void NoteField::ChangeSpeed(float to) {
  if (speed.Set(to)) TakeSpeed();
}

void NoteField::TakeSpeed() {
  if (distanceMoving > 0) game_.flow.clock.timeMoving = distanceMoving / speed.boxSpeed;
  RepositionBoxes();
}

void NoteField::AdvanceSpeed() {
  if (speed.Advance(Time().now)) TakeSpeed();
}

void NoteField::ChangeScrollSpeed(float multiple, float seconds) {
  float to = GetStartSpeed() * multiple;
  float least = std::abs(to - speed.boxSpeed) / GameConfig.MIN_TIME_CHANGE_SPEED_RATIO;
  DebugLog::Log("Change scroll speed from ", speed.boxSpeed, " to ", to, " in ", seconds, " - minTime ",
                least);
  speed.Change(to, std::max(seconds, least), Time().now);
}

void NoteField::AddScrollSpeed(float by, float seconds) {
  float to = speed.boxSpeed + by;
  DebugLog::Log("Change scroll speed from ", speed.boxSpeed, " to ", to, " in ", seconds);
  if (seconds <= 0) return ChangeSpeed(to);
  speed.Change(to, seconds, Time().now);
}

// ==== from the chart to the field ====

Ref<LevelData> NoteField::Chart() const {
  return game_.musicController ? game_.musicController->levelData : nullptr;
}

int NoteField::NumNote() const {
  auto chart = Chart();
  if (!chart) return 0;
  return chart->numNote > 0 ? chart->numNote : int(chart->boxes.size());
}

void NoteField::PrepareNoteSortingOrder(LevelData& chart) const {
  chart.CalculateOffsetSortingOrderForEachNote(GetStartSpeed());
}

void NoteField::GenerateNextNotes() {
  if (!game_.musicController) return;
  float due = game_.flow.clock.currentTimeSpawnLine - game_.GetNoteTimeOffset();
  while (generatedNoteCount < NumNote() && game_.musicController->CanGenerateNextNote()) {
    NotePtr note = game_.musicController->GetNextNote(due);
    if (!note) return;
    Take(note);
  }
}

// Whoever sings the other side gets its notes. A note that comes again after a seek has changed sides
// already.
static void TakeSide(BoxBaseData& note, bool isSwapped) {
  if (note.isSwapped != isSwapped) note.mustHitSection = !note.mustHitSection;
  note.isSwapped = isSwapped;
}

void NoteField::Take(const NotePtr& note) {
  if (note->isSkip) return;
  if (note->note_id < 0) {
    LogWarning("Anim index error " + std::to_string(note->note_id));
    note->note_id = 0;
    return;
  }
  TakeSide(*note, game_.play.isSwapCharacter != isDataSwap);
  auto events = JOV::EventHandler::ins;
  if (events && events->HandleEvent(NoteEventKind::GENERATE_NOTE,
                                    {note->note_id, note->note_tag, note->mustHitSection}))
    return;

  const bool isPlayers = note->mustHitSection, isSpecial = HasOwnLooks(*note);
  const Ref<Board> board = game_.lanes.BoardOf(!isPlayers);
  if (!board) return;  // nothing scrolls here
  const bool isForHands = board->IsForHands(!isPlayers);
  if (!board->filter.Passes(*note, isSpecial, isForHands)) {
    ++generatedNoteCount;
    return;
  }
  if (isForHands) CutHold(*note, *board);
  const bool isShown = isForHands || IsShown(*note, *board);
  BoxRef made = GenerateBox(note, note->note_id, isPlayers, isShown);
  if (isMirrored) {
    note->mirrorBox = true;
    GenerateBox(note, note->note_id + 1, !isPlayers, isShown);
  }
  if (isPlayers) ++game_.points.playerPPSystem.playerNoteCount;
  if (!isForHands) return;
  board->filter.Remember(*note, isSpecial);
  board->lastNotes[std::size_t(Lanes::Of(note->note_id))] = made;
}

bool NoteField::HasOwnLooks(const BoxBaseData& note) const {
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  return !note.note_tag.empty() && mapping &&
         mapping->GetNotePrefab(note.note_id, note.note_tag, note.mustHitSection, note.IsLongNote());
}

// Notes that sing by themselves are decoration: they hide where they would distract.
bool NoteField::IsShown(const BoxBaseData& note, const Board& board) const {
  const bool isTutorial = game_.songID == Song::TutorialId, isAmongPlayers = board.side == Side::both;
  return board.Has(true) && (!isAmongPlayers || board.filter.IsFarFromPlayers(note)) &&
         SettingController::isDisplayOpNote && (!isTutorial || GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL) &&
         game_.mapData && game_.mapData->isShowOpNote;
}

// A hold ends where the next one of its lane begins.
void NoteField::CutHold(const BoxBaseData& by, const Board& board) {
  const std::size_t lane = std::size_t(Lanes::Of(by.note_id));
  const NoteFilter::Lane& last = board.filter.lanes[lane];
  const BoxRef hold = board.lastNotes[lane];
  const bool isStillThere = hold && hold->noteStartTime == last.start && hold->IsLongNote();
  if (!isStillThere || !by.IsLongNote() || by.start_time >= last.End()) return;
  hold->lengthNote = by.start_time - last.start;
  hold->SetScaleBoxForLongNote(hold->lengthNote * speed.boxSpeed * GameConfig.NOTE_SCALE_RATIO);
}

NoteField::BoxRef NoteField::GenerateBox(const NotePtr& note, int noteId, bool isPlayer, bool isShowNote) {
  const std::string& tag = note->note_tag;
  const Ref<Object> object = GetBoxObject(note->length, noteId, tag, isPlayer);
  const BoxRef made = object ? object->Get<BoxBase>() : nullptr;
  if (!made) {
    LogError("there is no template for a note of the tag \"" + tag + "\"; it is left out");
    return nullptr;
  }
  BoxBase& box = *made;
  Board& board = *game_.lanes.BoardOf(!isPlayer);
  if (object->Parent() != board.notes.Get()) object->SetParent(board.notes.Get());
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  auto* looks = mapping ? mapping->FindNotePrefab(noteId, tag, isPlayer) : nullptr;
  const bool isShort = looks && looks->isShortNoteOnly;
  const float size = isShort ? 0.5f : std::max(note->length * speed.boxSpeed, GameConfig.DEFAULT_BOX_SIZE);
  if (!note->mirrorBox) ++generatedNoteCount;

  box.reset();
  box.board = board;
  box.boxBaseData = note;
  box.boxID = generatedNoteCount;
  box.noteId = box.animIndex = noteId;
  box.lane = Lanes::Of(noteId);
  box.noteTag = tag;
  box.midi = note->midi;
  box.noteStartTime = note->start_time;
  box.lengthNote = isShort ? 0 : note->length;
  box.isOpponent = !isPlayer;
  box.isShowNote = isShowNote || box.IsForHands();
  box.isLastBox = generatedNoteCount == NumNote();
  object->position = board.lanes[std::size_t(box.lane)]->position;
  object->position.y = PlaceOf(box);
  box.initBox();
  box.setScaleBox(size * GameConfig.NOTE_SCALE_RATIO);
  box.previousBox = lastGeneratedBox_;
  if (lastGeneratedBox_) lastGeneratedBox_->nextBox = made;
  lastGeneratedBox_ = made;
  alive_.push_back(made);
  return made;
}

// ==== pools ====

ObjectPool& NoteField::GetNotePool(const std::string& tag, bool isLong) {
  auto& pool = pools_[isLong ? tag + "-long" : tag];
  if (!pool)
    pool = std::make_unique<ObjectPool>([this](Object& object) {
      if (auto box = object.Get<BoxBase>()) box->SetInfo(game_);
    });
  return *pool;
}

Ref<Object> NoteField::GetBoxObject(float length, int noteId, const std::string& tag, bool isPlayer) {
  bool isLong = BoxBase::IsLongNote(length);
  ObjectPool& pool = GetNotePool(tag, isLong);
  if (auto free = pool.Get(false)) return free;
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  Ref<Object> source = mapping ? mapping->GetNotePrefab(noteId, tag, isPlayer, isLong) : nullptr;
  if (!source) source = isLong ? game_.boxSquareLongPrefab : game_.boxSquarePrefab;
  if (!source || game_.boards.empty()) return nullptr;
  pool.CreateInstance(*source, game_.boards[0]->notes.Get());
  return pool.Get(true);
}

void NoteField::PreCachedPrefab() {
  const std::pair<bool, const char*> needed[] = {
      {bool(game_.mapData), "mapData"},
      {bool(game_.musicController), "musicController"},
      {!game_.boards.empty(), "boards"},
      {game_.boxSquarePrefab && game_.boxSquareLongPrefab, "boxSquarePrefab or boxSquareLongPrefab"}};
  for (auto& [isThere, name] : needed)
    if (!isThere) return LogError(std::string("PreCachedPrefab: ") + name + " is null");

  game_.scoring.PrepareJudgement(nullptr);
  game_.answers.Prepare();
  Fill("", false, game_.boxSquarePrefab);
  Fill("", true, game_.boxSquareLongPrefab);
  if (!game_.mapData->noteMappingData) return;
  std::vector<std::string> filled;
  for (auto& entry : game_.mapData->noteMappingData->listNotePrefab) {
    if (std::ranges::find(filled, entry.tag) != filled.end()) continue;
    filled.push_back(entry.tag);
    Fill(entry.tag, false, entry.prefab);
    if (!entry.isShortNoteOnly) Fill(entry.tag, true, entry.prefabLong);
  }
}

// With as many as can be on the screen at once.
void NoteField::Fill(const std::string& tag, bool isLong, Ref<Object> source) {
  if (!source) return;
  if (auto note = source->Get<BoxBase>(); note && note->textScoreBonusEffectPrefab)
    game_.scoring.PrepareJudgement(note->textScoreBonusEffectPrefab);
  const Board& board = *game_.boards[0];
  const float onScreen = std::abs(board.Way().Past(board.entryY, board.exitY)) / speed.boxSpeed;
  const int count = game_.musicController->GetMaxNoteByTag(tag, isLong, onScreen);
  game_.Run(GetNotePool(tag, isLong).Prewarm(source, board.notes, count));
}

// ==== a note's end ====

void NoteField::countBoxPass(BoxBase& note) {
  ++passedNoteCount;
  if (!note.isOpponent) ++passedPlayerNoteCount;
  std::erase(alive_, BoxRef(note));
}

void NoteField::EndHolds() {
  for (auto& note : std::vector(alive_))
    if (note) note->touchEnd();
}

void NoteField::ForgetMissed() {
  for (auto& note : std::vector(alive_))
    if (note && note->isMissHandled) note->endMoving();
}

void NoteField::ReturnAll() {
  for (auto& note : alive_)
    if (note) note->StopHolding();
  for (auto& [tag, pool] : pools_) pool->ReturnAll();
  alive_.clear();
}

void NoteField::Reset(bool destroy) {
  ReturnAll();
  if (destroy)
    for (auto& [tag, pool] : pools_) pool->DestroyAll();
  generatedNoteCount = passedNoteCount = 0;
  for (auto& board : game_.boards) {
    board->filter.Reset();
    board->lastNotes = {};
  }
}

bool NoteField::HasPlayerNoteOnScreen(const Board& board) const {
  return std::ranges::any_of(alive_, [&](const BoxRef& note) {
    if (!note || note->board.Get() != &board || !note->IsForHands()) return false;
    const float y = note->boxPosition.y;
    return board.Way().Past(y, board.entryY) >= 0 && board.Way().Past(y, board.exitY) <= 0;
  });
}

}  // namespace quorvel
