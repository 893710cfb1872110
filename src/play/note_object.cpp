/*
 * Carries one note from its making to its return to the pool. initBox and setScaleBox prepare it;
 * then Frame checks in turn whether it was missed, has left the screen, plays itself or has run
 * out as a hold. touchedBox starts a touch, longTouchedBox follows a hold and touchEnd scores it
 * once, with isTouched and isTouchEnded as the gates between them. sizeY and heldLength are
 * distances along the scroll, not seconds, so they compare directly with how far boxPosition is
 * past the perfect line.
 */
#include "play/note_object.h"

#include <algorithm>
#include <cmath>

#include "catalogue/level_controller.h"
#include "charts/event_handler.h"
#include "charts/next_play.h"
#include "core/game_config.h"
#include "core/setting_controller.h"
#include "economy/active_boosts.h"
#include "engine/driver/engine.h"
#include "play/judgement.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(BoxBase)

// ---- making ----

void BoxBase::SetInfo(GameController& controller) { controller_ = controller; }

// Objects are used again, so the marks of the previous note have to go: an isTriggerMissed left
// set would keep Frame from reporting the next miss.
void BoxBase::reset() {
  isTouched = canTouchLong = isTouchEnded = isJudged = false;
  isTriggerPerfect = isTriggerMissed = isMissHandled = isExitTriggered = false;
  isLastBox = ignoreTouch = false;
  heldLength = lastHoldEffectLength = noteStartTime = 0;
  touchIndex = -1;
}

void BoxBase::initBox(int boxID, int lane, int animIndex, bool isOpponent, bool isShowNote,
                      const std::string& tag, int noteId, float length, Vec3 localPosition, float startTime,
                      int midi) {
  reset();
  this->boxID = boxID;
  this->lane = lane;
  this->animIndex = animIndex;
  this->isOpponent = isOpponent;
  this->isShowNote = isShowNote;
  this->noteId = noteId;
  this->midi = midi;
  noteTag = tag;
  lengthNote = length;
  noteStartTime = startTime;
  Owner().position = localPosition;
  SetLaneSprites(isOpponent && !controller_->IsOpNoteSameWithPlayer());
  ApplyColorAndOrder();
  onInit();
}

void BoxBase::SetLaneSprites(bool asOpponent) {
  auto show = [&](Ref<Sprite>& part, const std::vector<PicturePtr>& mine,
                  const std::vector<PicturePtr>& theirs) {
    if (!part) return;
    // Without pictures of its own the opponent's side borrows the player's. A lane beyond the list
    // keeps the picture it has.
    auto& pictures = asOpponent && !theirs.empty() ? theirs : mine;
    if (std::size_t(lane) < pictures.size()) part->picture = pictures[std::size_t(lane)];
    part->SetOn(isShowNote);
  };
  show(icon, iconSpriteList, iconSpriteListOpponent);
  show(line, lineSpriteList, lineSpriteListOpponent);
  show(lineEnd, lineEndSpriteList, lineEndSpriteListOpponent);
}

// A player's notes stand in front of the opponent's, and a hold behind what comes after it.
void BoxBase::ApplyColorAndOrder() {
  const int inFront = isOpponent ? 0 : 5;
  // An offset of 10 puts an opponent's line at 10 and icon at 11, a player's at 15 and 16.
  int order = (boxBaseData ? boxBaseData->offsetSortingOrder : 0) + inFront;
  const std::pair<Ref<Sprite>*, int> parts[] = {{&line, 0}, {&lineEnd, 0}, {&icon, 1}};
  for (auto& [part, above] : parts) {
    if (!*part) continue;
    (*part)->order = order + above;
    if (std::size_t(lane) < customColors.size()) {
      Color color = customColors[std::size_t(lane)];
      (*part)->color = color.WithAlpha((*part)->color.a);
    }
  }
}

void BoxBase::setScaleBox(float size) {
  // A battle note of 2.5 default sizes counts as 3, one without size as 1, and other notes as 0.
  combinedNotes = isBattleBox && size > 0 ? int(std::ceil(size / GameConfig.DEFAULT_BOX_SIZE)) : isBattleBox;
  if (IsLongNote()) return SetScaleBoxForLongNote(size);
  sizeY = size;
  float scale = GameConfig.DEFAULT_BOX_SIZE * GameConfig.NOTE_SCALE_RATIO;
  Owner().scale = {scale, scale};
}

void BoxBase::SetScaleBoxForLongNote(float size) {
  sizeY = size;
  Owner().scale = Vec2(1, 1) * GameConfig.NOTE_SCALE_RATIO;
  ShowLine(0, size);
}

// From that far behind the arrow on. What is left of a held one sinks behind its target.
void BoxBase::ShowLine(float from, float length) {
  if (!lineObj || !line || !lineEnd || !line->picture || !lineEnd->picture) return;
  const float pixel = 0.01f, overlap = 2 * pixel;
  float scale = Owner().scale.y;
  // The parts are children of a scaled object, so distances are divided by its scale: a length of
  // 6 at scale 2 becomes 3.
  length = std::max(0.f, length) / scale;
  lineObj->SetActive(length > 0);
  lineObj->position.y = Way().Beyond(0, -from) / scale;
  lineObj->scale = Way().Facing();

  Object &body = line->Owner(), &end = lineEnd->Owner();
  end.position.y = length;
  // The body stops at the tail piece but reaches 0.02 into it, so that no gap shows. With a length
  // of 3 and a tail of 50 pixels at scale 1 that is 3 - 0.5 + 0.02 = 2.52.
  float bodyLength = std::max(0.f, length - lineEnd->picture->size.y * pixel * end.scale.y + overlap);
  body.position.y = bodyLength;
  line->size = {line->picture->size.x * pixel, bodyLength / body.scale.y};
}

// ---- every frame ----

void BoxBase::Frame() {
  if (!controller_ || !controller_->isPlaying()) return;
  GameController& game = *controller_;
  // The flag lets a note be missed once, though it stays past the area for many frames.
  if (!isTriggerMissed && game.IsBoxPassTouchArea(*this)) {
    isTriggerMissed = true;
    game.isTwoVimmerMode ? HandleMissNote() : ProcessMissedNote();
  }
  if (!isExitTriggered && game.isTriggerExitBottom1(*this)) {
    isExitTriggered = true;
    if (GameConfig.AUTO_PLAY) {
      heldLength = sizeY;
      touchEnd();
    }
    // endMoving gives the object back to the pool, so the steps below must not run on it.
    return endMoving();
  }
  if (isMustTouch && game.isTriggerPerfect(*this) && PlaysItself()) PlayItself();
  if (isTouched && IsLongNote() && IsTailPassed()) touchEnd();
}

bool BoxBase::IsForHands() const { return !isOpponent || controller_->isTwoVimmerMode; }

bool BoxBase::PlaysItself() const {
  if (controller_->isTwoVimmerMode) return false;
  return isOpponent || GameConfig.AUTO_PLAY || (LevelController::ins && LevelController::ins->isBotPlay);
}

// Frame calls this again and again past the line: the touch counts once, and a hold gets the
// distance travelled since then as its held length.
void BoxBase::PlayItself() {
  if (!isTouched) touchedBox();
  if (IsLongNote())
    longTouchedBox(Way().Past(boxPosition.y, controller_->GetPerfectAreaPosition(isNoteDownToUp).y));
}

bool BoxBase::IsTailPassed() const {
  // With a sizeY of 6 the tail is on the line when the head is 6 past it.
  return Way().Past(boxPosition.y, controller_->GetPerfectAreaPosition(isNoteDownToUp).y) >= sizeY;
}

void BoxBase::OnTriggerPerfect() {
  isTriggerPerfect = true;
  onPerfectLine();
}

void BoxBase::endMoving() {
  // The note leaves alive_ before the pool gets the object, which may then serve another note.
  controller_->notes.countBoxPass(*this);
  if (lineObj) lineObj->SetActive(false);
  controller_->scoring.CheckAndShowComboInTurn(*this);
  if (pool) pool->ReturnAndSetActive(Owner(), false);
}

// ---- touches ----

// The stage may have plans of its own for a note. Then the game's usual answer is left out.
static bool StageAnswers(NoteEventKind kind, const BoxBase& note) {
  auto handler = JOV::EventHandler::ins;
  return handler && handler->HandleEvent(kind, {note.animIndex, note.noteTag, !note.isOpponent});
}

static Characters SingersOf(const BoxBase& note, const GameController& game) {
  return game.mapData && note.boxBaseData ? game.mapData->GetPlayers(*note.boxBaseData) : Characters();
}

bool BoxBase::touchedBox() {
  if (isTouched) return false;
  GameController& game = *controller_;
  game.TruePressButton(isOpponent);
  // If the stage takes the note over, deathCause remembers it; judgement and singing follow all
  // the same.
  if (StageAnswers(NoteEventKind::TOUCHED_NOTE, *this))
    game.hits.deathCause = {.gameOverReason = GameOverReason::HURT_NOTE, .touchNoteTarget = this};
  else
    game.HandleTouchSuccessNote(*this);
  if (icon) icon->SetOn(false);
  isTouched = true;
  startTouchPositionY = boxPosition.y;
  // Before touchEnd, which passes the judgement on with the score.
  if (!game.isTwoVimmerMode && !isOpponent && !isJudged) ShowJudgement();

  if (IsLongNote()) {
    canTouchLong = true;
    if (line) line->order = linePressSortingOrder;
    if (lineEnd) lineEnd->order = lineEndPressSortingOrder;
    // Kept so that StopHolding ends the singing of the same characters.
    singers_ = SingersOf(*this, game);
    for (auto& singer : singers_) singer->SingLongStart(animIndex);
    if (IsForHands()) game.StartLoopTouchAnim(lane, isNoteDownToUp);
    // A late touch can come when the tail is through already.
    if (IsTailPassed()) touchEnd();
  } else {
    for (auto& singer : SingersOf(*this, game)) singer->Sing(animIndex);
    if (IsForHands()) game.PlayTouchAnim(lane, isNoteDownToUp);
    touchEnd();
  }
  game.OnTouchedBox(*this);
  onTap();
  return true;
}

static Vec3 OnLine(const BoxBase& note, const GameController& game) {
  return {note.boxPosition.x, game.GetPerfectAreaPosition(note.isNoteDownToUp).y, note.boxPosition.z};
}

void BoxBase::ShowJudgement() {
  GameController& game = *controller_;
  judgement = game.PlayBoxTouchedEffectText(*this);
  if (judgement == Judgement::PERFECT) game.lanes.Splash(*this);
  game.scoring.OnUpdateAccuracy();
  isJudged = true;
}

void BoxBase::longTouchedBox(float held) {
  if (isTouchEnded || !IsLongNote()) return;
  GameController& game = *controller_;
  heldLength = std::max(heldLength, held);
  // A perfect hold splashes again after a further stretch of SIZE_Y_SHOW_EFFECT, not every frame.
  if (IsForHands() && judgement == Judgement::PERFECT && held > lastHoldEffectLength + SIZE_Y_SHOW_EFFECT) {
    lastHoldEffectLength = held;
    if (SettingController::IsTouchEffectRepeatingEnable) game.lanes.Splash(*this);
    if (SettingController::isVibration) Vibrate(0.02f);
  }
  float passed = Way().Past(boxPosition.y, OnLine(*this, game).y);
  // Of a hold 6 long that is 2 past the line, the remaining 4 are drawn from the line on.
  ShowLine(passed, sizeY - passed);
  if (IsTailPassed()) touchEnd();
}

void BoxBase::touchEnd() {
  if (!isTouched || isTouchEnded) return;
  GameController& game = *controller_;
  if (!isOpponent && isBattleBox)
    game.updateScore(GetCombinedTouchCount(), lane, combinedNotes, boxID, judgement);
  else if (!isOpponent)
    game.AddScore(calculateScore(), lane, combinedNotes, boxID, judgement);
  StopHolding();
  // A hold kept for 5 default sizes gives 3 and so heals 2, if the cap allows; the shortest heals
  // nothing.
  if (IsLongNote() && !isOpponent) game.health.HealByLongNote(calculateLength(heldLength) - 1);
  canTouchLong = false;
  if (lineObj) lineObj->SetActive(false);
}

// NoteField::ReturnAll calls this directly to clear the field. isTouchEnded is set even for an
// untouched note, so a later touchEnd does nothing.
void BoxBase::StopHolding() {
  if (isTouched && !isTouchEnded && IsLongNote()) {
    if (IsForHands()) controller_->StopLoopTouchAnime(lane, isNoteDownToUp);
    for (auto& singer : singers_)
      if (singer) singer->SingLongEnd(animIndex);
  }
  isTouchEnded = true;
}

// ---- misses ----

void BoxBase::HandleMissNote() {
  if (!isTouched && controller_->isPlaying() && IsMustTouch()) controller_->HandleMissNote(*this);
}

void BoxBase::ProcessMissedNote() {
  if (isMissHandled || isTouched || isOpponent || !IsMustTouch()) return;
  // Set before the stage is asked, so that it is asked once.
  isMissHandled = true;
  if (StageAnswers(NoteEventKind::MISS_NOTE, *this)) return;
  // Cut to a whole number: 0.5 becomes 0, and then a hold costs by its length and a short note 1.
  int damage = int(controller_->health.damageReceivedWhenMissNote);
  if (damage <= 0) damage = IsLongNote() ? calculateLength(sizeY) : 1;
  controller_->hits.deathCause.missNoteTarget = this;
  controller_->MissNote(boxID, lane, combinedNotes, damage, noteTag);
  onMiss();
}

// ---- what it is worth ----

static int PiecesOf(float length) { return int(std::ceil(length / GameConfig.DEFAULT_BOX_SIZE)); }
static int Difficulty() { return int(ChosenPlay().value_or(NextPlay()).difficulty); }

int BoxBase::TotalTouchedNotes() const { return IsLongNote() ? PiecesOf(heldLength) : 1; }
int BoxBase::GetCombinedTouchCount() const {
  return IsLongNote() ? std::clamp(PiecesOf(heldLength), 0, combinedNotes) : 1;
}
int BoxBase::calculateScore() const {
  const int bonus = controller_->GetScoreTouchedBonus(judgement) + Difficulty();
  const bool hasLength = sizeY > 0;  // which grows with the speed by itself
  return hasLength ? PiecesOf(heldLength) + bonus : int(ActiveBoosts::GetSpeedRate() * float(bonus + 1));
}
int BoxBase::CalculateScorePP() const {
  return TotalTouchedNotes() + controller_->GetScoreTouchedBonus(judgement) + Difficulty();
}
int BoxBase::calculateLength(float length) {
  // Half a piece per default size, rounded up: 5 sizes give 2.5 and so 3. The clamp keeps even the
  // shortest at 1.
  int pieces = int(std::ceil(length / GameConfig.DEFAULT_BOX_SIZE * 0.5f));
  return std::clamp(pieces, 1, GameConfig.MAX_HEALTH_LONG_NOTE_CHANGE);
}

}  // namespace quorvel
