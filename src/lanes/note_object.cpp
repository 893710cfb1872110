#include "lanes/note_object.h"

#include <algorithm>
#include <cmath>

#include "core/values/game_config.h"
#include "core/values/setting_controller.h"
#include "economy/active_boosts.h"
#include "engine/driver/engine.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(BoxBase)

// ---- making ----

void BoxBase::SetInfo(GameController& controller) { controller_ = controller; }

void BoxBase::reset() {
  isTouched = canTouchLong = isTouchEnded = false;
  isTriggerPerfect = isTriggerMissed = isMissHandled = isExitTriggered = false;
  isLastBox = ignoreTouch = false;
  heldLength = lastHoldEffectLength = noteStartTime = 0;
  judgement = {};
}

void BoxBase::initBox() {
  SetLaneSprites(!IsForHands());
  ApplyColorAndOrder();
  onInit();
}

void BoxBase::SetLaneSprites(bool asOpponent) {
  auto show = [&](Ref<Sprite>& part, const std::vector<PicturePtr>& mine,
                  const std::vector<PicturePtr>& theirs) {
    if (!part) return;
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
  int order = (boxBaseData ? boxBaseData->offsetSortingOrder : 0) + inFront;
  const float lineOpacity = IsForHands() || !lineSpriteListOpponent.empty() ? 1 : lineOpacityOpponent;
  const std::tuple<Ref<Sprite>*, int, float> parts[] = {
      {&line, 0, lineOpacity}, {&lineEnd, 0, lineOpacity}, {&icon, 1, 1.f}};
  for (auto& [part, above, opacity] : parts) {
    if (!*part) continue;
    (*part)->order = order + above;
    (*part)->color = Color().WithAlpha(opacity);
    if (std::size_t(lane) < dyes.size()) (*part)->material = dyes[std::size_t(lane)];
  }
}

void BoxBase::Fade() {
  for (auto& part : {line, lineEnd, icon})
    if (part) part->color = missedColor;
}

void BoxBase::setScaleBox(float size) {
  if (IsLongNote()) return SetScaleBoxForLongNote(size);
  sizeY = size;
  float scale = GameConfig.DEFAULT_BOX_SIZE * GameConfig.NOTE_SCALE_RATIO;
  Owner().scale = {scale, scale};
}

void BoxBase::SetScaleBoxForLongNote(float size) {
  if (heldLength > 0) heldLength *= size / sizeY;  // the same part of it, at another speed
  sizeY = size;
  Owner().scale = Vec2(1, 1) * GameConfig.NOTE_SCALE_RATIO;
  ShowLine(0, size);
}

// What is left of a held one sinks behind its target.
void BoxBase::ShowLine(float from, float length) {
  if (!lineObj || !line || !lineEnd || !line->picture || !lineEnd->picture) return;
  const float pixel = 0.01f, overlap = 2 * pixel;
  float scale = Owner().scale.y;
  length = std::max(0.f, length) / scale;
  lineObj->SetActive(length > 0);
  lineObj->position.y = from * Way().Facing().y / scale;
  lineObj->scale = Way().Facing();

  Object &body = line->Owner(), &end = lineEnd->Owner();
  end.position.y = length;
  float bodyLength = std::max(0.f, length - lineEnd->picture->size.y * pixel * end.scale.y + overlap);
  body.position.y = bodyLength;
  line->size = {line->picture->size.x * pixel, bodyLength / body.scale.y};
}

// ---- every frame ----

void BoxBase::Frame() {
  if (!controller_ || !controller_->isPlaying()) return;
  if (PastLine() < 0) return;  // so far it only comes
  GameController& game = *controller_;
  if (!isTriggerMissed && game.hits.IsBoxPassTouchArea(*this)) {
    isTriggerMissed = true;
    ProcessMissedNote();
  }
  if (!isExitTriggered && PastExit() >= sizeY) {
    isExitTriggered = true;
    if (GameConfig.AUTO_PLAY) {
      heldLength = sizeY;
      touchEnd();
    }
    return endMoving();
  }
  if (isMustTouch) {
    game.OnBoxTriggerPrefectLine(*this);
    if (PlaysItself()) PlayItself();
  }
  if (isTouched && IsLongNote() && IsTailPassed()) touchEnd();
}

bool BoxBase::PlaysItself() const {
  return !IsForHands() || GameConfig.AUTO_PLAY || controller_->play.isBotPlay;
}

void BoxBase::PlayItself() {
  if (!isTouched) touchedBox(controller_->notes.SongTime());
  if (IsLongNote()) longTouchedBox(PastLine());
}

void BoxBase::OnTriggerPerfect() {
  isTriggerPerfect = true;
  onPerfectLine();
}

void BoxBase::endMoving() {
  controller_->notes.countBoxPass(*this);
  if (lineObj) lineObj->SetActive(false);
  controller_->scoring.CheckAndShowComboInTurn(*this);
  if (pool) pool->ReturnAndSetActive(Owner(), false);
}

// ---- touches ----

bool BoxBase::touchedBox(float songTime) {
  if (isTouched) return false;
  isTouched = true;
  if (icon) icon->SetOn(false);
  if (IsLongNote()) {
    canTouchLong = true;
    if (line) line->order = linePressSortingOrder;
    if (lineEnd) lineEnd->order = lineEndPressSortingOrder;
  }
  controller_->hits.Take(*this, songTime);
  onTap();
  if (!IsLongNote() || IsTailPassed()) touchEnd();
  return true;
}

void BoxBase::Sing() {
  GameController& game = *controller_;
  singers_ = game.mapData && boxBaseData ? game.mapData->GetPlayers(*boxBaseData) : Characters();
  for (auto& singer : singers_) IsLongNote() ? singer->SingLongStart(animIndex) : singer->Sing(animIndex);
  if (!IsForHands()) return;
  IsLongNote() ? game.StartLoopTouchAnim(*board, lane) : game.PlayTouchAnim(*board, lane);
}

void BoxBase::longTouchedBox(float held) {
  if (isTouchEnded || !IsLongNote()) return;
  heldLength = std::max(heldLength, held);
  if (IsForHands() && judgement == Judgement::PERFECT && held > lastHoldEffectLength + SIZE_Y_SHOW_EFFECT) {
    lastHoldEffectLength = held;
    if (SettingController::IsTouchEffectRepeatingEnable) controller_->addTouchEffect(*this, false);
    if (SettingController::isVibration) Vibrate(0.02f);
  }
  ShowLine(PastLine(), sizeY - PastLine());
  if (IsTailPassed()) touchEnd();
}

void BoxBase::touchEnd() {
  if (!isTouched || isTouchEnded) return;
  StopHolding();
  canTouchLong = false;
  if (lineObj) lineObj->SetActive(false);
  if (IsLongNote()) controller_->hits.End(*this);
}

void BoxBase::StopHolding() {
  if (isTouched && !isTouchEnded && IsLongNote()) {
    if (IsForHands()) controller_->StopLoopTouchAnime(*board, lane);
    for (auto& singer : singers_)
      if (singer) singer->SingLongEnd(animIndex);
  }
  isTouchEnded = true;
}

void BoxBase::ProcessMissedNote() {
  if (isMissHandled || isTouched || !IsForHands() || !IsMustTouch()) return;
  isMissHandled = true;
  Fade();
  controller_->hits.Miss(*this);
}

// ---- what it is worth ----

static int PiecesOf(float length) { return int(std::ceil(length / GameConfig.DEFAULT_BOX_SIZE)); }

int BoxBase::TotalTouchedNotes() const { return IsLongNote() ? PiecesOf(heldLength) : 1; }
int BoxBase::Pieces() const { return IsLongNote() ? PiecesOf(sizeY) : 1; }
int BoxBase::calculateScore() const {
  const int bonus = controller_->scoring.CardOf(isOpponent).GetScoreTouchedBonus(judgement) +
                    int(controller_->play.difficulty);
  const bool hasLength = sizeY > 0;  // which grows with the speed by itself
  return hasLength ? PiecesOf(heldLength) + bonus : int(ActiveBoosts::GetSpeedRate() * float(bonus + 1));
}
int BoxBase::CalculateScorePP() const {
  return TotalTouchedNotes() + controller_->scoring.CardOf(isOpponent).GetScoreTouchedBonus(judgement) +
         int(controller_->play.difficulty);
}
int BoxBase::calculateLength(float length) {
  int pieces = int(std::ceil(length / GameConfig.DEFAULT_BOX_SIZE * 0.5f));
  return std::clamp(pieces, 1, GameConfig.MAX_HEALTH_LONG_NOTE_CHANGE);
}

}  // namespace quorvel
