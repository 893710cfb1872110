/*
 * Brings the chart's notes onto the field, scrolls them and takes them off again.
 * GenerateNextNotes asks for what is due, Take settles side, stage events and filtering, and
 * GenerateBox prepares a pooled object and lists it in alive_. From then on MoveBoxesContainer
 * shifts whole containers by the song's time, while a change of boxSpeed goes through TakeSpeed,
 * which has the live notes placed anew. The speed has to be set before notes are made or pools
 * filled, because places, lengths and pool sizes are derived from it.
 */
#include "play/note_field.h"

#include <algorithm>
#include <cmath>

#include "catalogue/level_controller.h"
#include "charts/event_handler.h"
#include "charts/level_data.h"
#include "core/debug_log.h"
#include "core/setting_controller.h"
#include "economy/active_boosts.h"
#include "play/note_object.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

// ==== movement ====
//
// The perfect line is where a note of chart time s stands when the song has come to s + GetNoteTimeOffset().
// A note's place in the container says how far its time is from 0, the container's place how far the song is.

float NoteField::SongTime() const { return game_.flow.clock.SongTime(game_.GetCurrentTimePlay()); }

// At speed 5 and offset 0 a note of second 10 stands at -50. When the song is at second 8 the
// container is 40 past the perfect line, which leaves the note 10 short of it: 2 seconds at speed
// 5.
float NoteField::PlaceOf(const BoxBase& note) const {
  return note.Way().Beyond(0, -(note.noteStartTime + game_.GetNoteTimeOffset()) * speed.boxSpeed);
}

void NoteField::PlaceContainer(bool upward) {
  if (auto container = game_.GetBoxsContainer(upward))
    container->position.y =
        Scroll(upward).Beyond(game_.GetPerfectAreaPosition(upward).y, SongTime() * speed.boxSpeed);
}

// boxPosition is the sum of the container's and the note's place, so it is renewed after the
// containers have moved. Two players need both containers moved, one player just that of the
// current direction.
void NoteField::MoveBoxesContainer() {
  game_.lanes.RecordTapAreas();
  if (game_.isTwoVimmerMode) PlaceContainer(false);
  PlaceContainer(game_.isNoteDownToUp || game_.isTwoVimmerMode);
  for (auto& note : alive_)
    if (note) note->boxPosition = note->Owner().Parent()->position + note->Owner().position;
}

// Places depend on boxSpeed, so a new speed makes those of the live notes stale.
void NoteField::RepositionBoxes() {
  game_.flow.clock.SetSpawnLine(game_.GetCurrentTimePlay());
  for (auto& note : alive_)
    if (note) {
      note->Owner().position.y = PlaceOf(*note);
      if (note->IsLongNote() && !note->isTouchEnded)
        note->SetScaleBoxForLongNote(note->lengthNote * speed.boxSpeed);
    }
  game_.MoveBoxesContainer();
}

// ==== speed ====

void NoteField::CalculateDistanceMoving() {
  auto spawnPoints = game_.GetDefaultBoxPos(game_.isNoteDownToUp, false);
  if (spawnPoints.empty() || !spawnPoints[0]) return;
  distanceMoving = std::abs(spawnPoints[0]->position.y -
                            game_.lanes.WhereIs(game_.GetPerfectArea(game_.isNoteDownToUp)).y);
  DebugLog::Log("distanceMoving :: ", distanceMoving);
}

void NoteField::RefreshTimeMoving() {
  CalculateDistanceMoving();
  // 10 units at speed 5 take 2 seconds. If either value is 0, timeMoving stays as it was.
  if (distanceMoving > 0 && speed.boxSpeed > 0) game_.flow.clock.timeMoving = distanceMoving / speed.boxSpeed;
}

// The chart's offset is added before the multiples, so they enlarge it too. A result that
// ScrollSpeed does not accept gives way to the base speed. The map's minSpeed is a rate of the
// base speed: 1.5 with a base of 4 lifts a start of 5 to 6.
float NoteField::GetStartSpeed() const {
  float start = (speed.baseBoxSpeed + (Chart() ? Chart()->offsetSpeed : 0)) * speedMultiple *
                ActiveBoosts::GetSpeedRate();
  if (!ScrollSpeed::IsSpeed(start)) start = speed.baseBoxSpeed;
  float least = game_.mapData ? game_.mapData->mapDataConfigV2.GetCurrentConfig().minSpeed : MapConfig::unset;
  return least > 0 ? std::max(start, least * speed.baseBoxSpeed) : start;
}

float NoteField::GetMaxSpeedRate() const {
  const float usual = GameConfig.DEFAULT_BOX_SPEED;
  SongPtr song = LevelController::ins->GetCurrentSong();
  const float hell = song ? song->GetSpeedMultiple(Difficulty::hell) : 1;
  // With a usual speed of 10, an offset of 2, a hell multiple of 1.5 and a boost of 1.2 this is
  // 21.6, a rate of 2.16 before ToOneDecimal.
  const float boosted =
      (usual + (Chart() ? Chart()->offsetSpeed : 0)) * hell * GameConfig.BOOST_SPEED_UP_RATE;
  return ScrollSpeed::ToOneDecimal(std::max(boosted, usual * float(GameConfig.HELL_MODE_MIN_SPEED)) / usual);
}

void NoteField::resetSpeed() {
  // First the distance, because TakeSpeed divides it by the new speed to get timeMoving.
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
  game_.RepositionBoxes();
}

void NoteField::AdvanceSpeed() {
  if (speed.Advance(Time().now)) TakeSpeed();
}

void NoteField::ChangeScrollSpeed(float multiple, float seconds) {
  float to = GetStartSpeed() * multiple;
  // The ratio caps the change per second: going from 6 to 12 at a ratio of 3 takes at least 2
  // seconds, even if 0.5 are asked for. The target is a multiple of the start speed, so repeated
  // calls do not build on each other.
  float least = std::abs(to - speed.boxSpeed) / GameConfig.MIN_TIME_CHANGE_SPEED_RATIO;
  DebugLog::Log("Change scroll speed from ", speed.boxSpeed, " to ", to, " in ", seconds, " - minTime ",
                least);
  speed.Change(to, std::max(seconds, least), Time().now);
}

// Builds on the speed of the moment, so calls made one after another add up. There is no least
// duration here; 0 seconds or less applies the speed at once.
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

void NoteField::GenerateNextNotes(bool mirror) {
  if (!game_.musicController) return;
  // PlaceOf adds the offset to a note's time, so it is taken off here to compare with bare chart
  // times.
  float due = game_.flow.clock.currentTimeSpawnLine - game_.GetNoteTimeOffset();
  while (generatedNoteCount < NumNote() && game_.musicController->CanGenerateNextNote()) {
    NotePtr note = game_.musicController->GetNextNote(due);
    if (!note) return;
    Take(note, mirror);
  }
}

// Whoever sings the other side gets its notes. A note that comes again after a seek has changed sides
// already.
static void TakeSide(BoxBaseData& note, bool isSwapped) {
  if (note.isSwapped != isSwapped) note.mustHitSection = !note.mustHitSection;
  note.isSwapped = isSwapped;
}

void NoteField::Take(const NotePtr& note, bool mirror) {
  if (note->isSkip) return;
  if (note->note_id < 0) {
    LogWarning("Anim index error " + std::to_string(note->note_id));
    note->note_id = 0;
    return;
  }
  // The event and the choice of looks below depend on the side, so it is settled first.
  TakeSide(*note, ChosenPlay().value_or(NextPlay()).isSwapCharacter != isDataSwap);
  auto events = JOV::EventHandler::ins;
  if (events && events->HandleEvent(NoteEventKind::GENERATE_NOTE,
                                    {note->note_id, note->note_tag, note->mustHitSection}))
    return;

  bool isPlayers = note->mustHitSection, isSpecial = HasOwnLooks(*note);
  if (!filter.Passes(*note, isSpecial)) {
    // A filtered note still counts, because generation ends when the count reaches NumNote.
    ++generatedNoteCount;
    return;
  }
  bool isShown = isPlayers || IsShown(*note);
  // Must come before Remember and laneLastNotes_ move on to this note, since CutHold needs the
  // previous one of the lane.
  if (isPlayers) CutHold(*note);
  float size = std::max(note->length * speed.boxSpeed, GameConfig.DEFAULT_BOX_SIZE);
  auto place = [&](bool forPlayer, int id) {
    return game_.GenerateBox(note, note->start_time, note->length, size, forPlayer, id, false, isShown,
                             note->note_tag, note->midi);
  };
  BoxRef made = place(isPlayers, note->note_id);
  if (mirror) {
    // Set after the first copy is placed: GenerateBox leaves a note with mirrorBox out of the
    // count, so the second copy does not count again.
    note->mirrorBox = true;
    place(!isPlayers, note->note_id + 1);
  }
  if (!isPlayers) return;
  filter.Remember(*note, isSpecial);
  ++game_.points.playerPPSystem.playerNoteCount;
  laneLastNotes_[std::size_t(Lanes::Of(note->note_id))] = made;
}

bool NoteField::HasOwnLooks(const BoxBaseData& note) const {
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  return !note.note_tag.empty() && mapping &&
         mapping->GetNotePrefab(note.note_id, note.note_tag, note.mustHitSection, note.IsLongNote());
}

// The opponent's notes are decoration: they hide where they would distract.
bool NoteField::IsShown(const BoxBaseData& note) const {
  if (game_.isTwoVimmerMode) return true;
  bool isTutorial = game_.songID == "tutorial";
  return filter.IsFarFromPlayers(note) && SettingController::isDisplayOpNote &&
         (!isTutorial || GameConfig.IS_SHOW_OP_NOTE_IN_TUTORIAL) && game_.mapData &&
         game_.mapData->isShowOpNote;
}

// A hold ends where the next one of its lane begins.
void NoteField::CutHold(const BoxBaseData& by) {
  std::size_t lane = std::size_t(Lanes::Of(by.note_id));
  const NoteFilter::Lane& last = filter.lanes[lane];
  BoxRef hold = laneLastNotes_[lane];
  // The object may have gone back to its pool and serve another note by now, so its start time
  // must match what the filter remembers.
  bool isStillThere = hold && hold->noteStartTime == last.start && hold->IsLongNote();
  if (!isStillThere || !by.IsLongNote() || by.start_time >= last.End()) return;
  // A hold from 10 to 12 shrinks to 1.5 when another hold starts at 11.5. A short note inside it
  // leaves it whole.
  hold->lengthNote = by.start_time - last.start;
  hold->SetScaleBoxForLongNote(hold->lengthNote * speed.boxSpeed * GameConfig.NOTE_SCALE_RATIO);
}

// Of two players at one screen, the one who sings the player's side.
static bool IsFirstPlayerBelow() { return !LevelController::ins || LevelController::ins->isSelectPlayer1; }

NoteField::BoxRef NoteField::GenerateBox(const NotePtr& note, float startTime, float length, float size,
                                         bool isPlayer, int noteId, bool stacked, bool isShowNote,
                                         const std::string& tag, int midi) {
  Ref<Object> object = game_.GetBoxObject(length, noteId, tag, isPlayer);
  BoxRef made = object ? object->Get<BoxBase>() : nullptr;
  if (!made) {
    LogError("there is no template for a note of the tag \"" + tag + "\"; it is left out");
    return nullptr;
  }
  BoxBase& box = *made;
  // With two players the sides scroll opposite ways: if the first player sings the player's side,
  // the player's notes go into the downward container and the opponent's into the upward one.
  bool upward = game_.isTwoVimmerMode ? isPlayer != IsFirstPlayerBelow() : game_.isNoteDownToUp;
  box.boxBaseData = note;
  box.isNoteDownToUp = upward;
  if (auto container = game_.GetBoxsContainer(upward); container && object->Parent() != container.Get())
    object->SetParent(container.Get());

  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  auto* looks = mapping ? mapping->FindNotePrefab(noteId, tag, isPlayer) : nullptr;
  if (looks && looks->isShortNoteOnly) {
    length = 0;
    size = 0.5f;
  }
  int lane = Lanes::Of(noteId);
  auto spawnPoints = game_.GetDefaultBoxPos(upward, !isPlayer);
  Vec3 place = std::size_t(lane) < spawnPoints.size() ? spawnPoints[std::size_t(lane)]->position : Vec3();
  if (!note || !note->mirrorBox) ++generatedNoteCount;
  // PlaceOf reads noteStartTime, so it is set here already, although initBox clears and sets it
  // again.
  box.noteStartTime = startTime;
  place.y = stacked && lastLeadBox_ ? lastLeadBox_->Owner().position.y : PlaceOf(box);
  box.initBox(generatedNoteCount, lane, noteId, !isPlayer, isShowNote, tag, noteId, length, place, startTime,
              midi);
  box.setScaleBox(size * GameConfig.NOTE_SCALE_RATIO);
  // This and ignoreTouch have to follow initBox, whose reset clears both.
  box.isLastBox = generatedNoteCount == NumNote();
  box.ignoreTouch = isPlayer && !isShowNote;
  box.previousBox = lastGeneratedBox_;
  if (lastGeneratedBox_) lastGeneratedBox_->nextBox = made;
  lastGeneratedBox_ = made;
  if (!stacked) lastLeadBox_ = made;
  alive_.push_back(made);
  return made;
}

// ==== pools ====

ObjectPool& NoteField::GetNotePool(const std::string& tag, bool isLong) {
  // Short and long notes of one tag come from different prefabs, hence two pools. The callback
  // hands a note its controller, which initBox relies on.
  auto& pool = pools_[isLong ? tag + "-long" : tag];
  if (!pool)
    pool = std::make_unique<ObjectPool>([this](Object& object) {
      if (auto box = object.Get<BoxBase>()) box->SetInfo(game_);
    });
  return *pool;
}

// A free object is taken first; otherwise one is made from the tag's prefab or, lacking that, from
// the plain one. Null means that there is no prefab or no container, and GenerateBox then leaves
// the note out.
Ref<Object> NoteField::GetBoxObject(float length, int noteId, const std::string& tag, bool isPlayer) {
  bool isLong = BoxBase::IsLongNote(length);
  ObjectPool& pool = GetNotePool(tag, isLong);
  if (auto free = pool.Get(false)) return free;
  auto mapping = game_.mapData ? game_.mapData->noteMappingData : nullptr;
  Ref<Object> source = mapping ? mapping->GetNotePrefab(noteId, tag, isPlayer, isLong) : nullptr;
  if (!source) source = isLong ? game_.boxSquareLongPrefab : game_.boxSquarePrefab;
  if (!source || !game_.boxsContainer) return nullptr;
  pool.CreateInstance(*source, game_.boxsContainer.Get());
  return pool.Get(true);
}

void NoteField::PreCachedPrefab() {
  const std::pair<bool, const char*> needed[] = {
      {bool(game_.mapData), "mapData"},
      {bool(game_.musicController), "musicController"},
      {bool(game_.boxsContainer), "boxsContainer"},
      {!game_.defaulBoxPos.empty(), "defaulBoxPos"},
      {game_.boxSquarePrefab && game_.boxSquareLongPrefab, "boxSquarePrefab or boxSquareLongPrefab"}};
  for (auto& [isThere, name] : needed)
    if (!isThere) return LogError(std::string("PreCachedPrefab: ") + name + " is null");

  game_.scoring.PrepareJudgement(nullptr);
  Fill("", false, game_.boxSquarePrefab);
  Fill("", true, game_.boxSquareLongPrefab);
  if (!game_.mapData->noteMappingData) return;
  std::vector<std::string> filled;
  for (auto& entry : game_.mapData->noteMappingData->listNotePrefab) {
    // Entries can share a tag and with it a pool, which the first of them fills.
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
  // The seconds that a note needs to cross: 12 units at speed 4 take 3. The count is for that
  // span, and a later change of speed does not alter it.
  float onScreen =
      std::abs(game_.defaulBoxPos[0]->position.y - game_.lanes.bottomLinePosition.y) / speed.boxSpeed;
  int count = game_.musicController->GetMaxNoteByTag(tag, isLong, onScreen);
  game_.Run(GetNotePool(tag, isLong).Prewarm(source, game_.boxsContainer, count));
}

// ==== a note's end ====

void NoteField::countBoxPass(BoxBase& note) {
  ++passedNoteCount;
  if (!note.isOpponent) ++passedPlayerNoteCount;
  std::erase(alive_, BoxRef(note));
}

// StopHolding ends looping touches and long singing without the score that touchEnd would add. The
// counters stay; Reset clears those as well.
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
  filter.Reset();
  laneLastNotes_ = {};
}

bool NoteField::HasPlayerNoteOnScreen() const {
  float bottom = game_.lanes.bottomLinePosition.y, top = game_.lanes.topLinePosition.y;
  return std::ranges::any_of(alive_, [&](const BoxRef& note) {
    if (!note || note->isOpponent) return false;
    float y = note->boxPosition.y;
    return std::min(bottom, top) <= y && y <= std::max(bottom, top);
  });
}

}  // namespace quorvel
