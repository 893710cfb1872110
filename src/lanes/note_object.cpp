/*
 * Carries one note from its dressing to its return to the pool. reset(), initBox() and
 * setScaleBox() prepare the object for a new use; then Frame() compares how far it has run past
 * the line with the limits for a miss and for the exit, and plays the notes that need no hands. A
 * touch begins in touchedBox(), goes on in longTouchedBox() and ends in touchEnd(), with hits
 * reported through the controller. The flags that reset() clears keep a touch, a miss or an end
 * from being handled twice.
 */
#include "lanes/note_object.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "core/values/game_config.h"
#include "core/values/setting_controller.h"
#include "engine/driver/engine.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_sprite_list.h"
#include "play/hits.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "stage/map_data.h"
#include "ui/widgets/image_animate.h"

namespace quorvel {

REGISTER(BoxBase, UpdateNoteSprite)
REGISTER(NoteSpriteList)

// ---- making ----

void BoxBase::SetInfo(LaneGameController& controller) { controller_ = controller; }

// heldLength must be 0 before the next setScaleBox(), which would otherwise stretch what the last
// note held. Looks, size and board stay until they are set anew.
void BoxBase::reset() {
  isTouched = canTouchLong = isTouchEnded = false;
  isTriggerPerfect = isTriggerMissed = isMissHandled = isExitTriggered = false;
  ignoreTouch = false;
  heldLength = lastHoldEffectLength = noteStartTime = 0;
  judgement = {};
}

void BoxBase::initBox() {
  UpdateNoteSprite(!IsForHands());
  ApplyColorAndOrder();
  onInit();
}

// ---- looks ----

void BoxBase::SetSprite(Atlas& from, bool isLong) {
  // One picture for each colour, but the row counts as found as soon as the first is there; later
  // lanes may hold none.
  const auto row = [&](const std::string& part, const std::string& first = "") {
    std::vector<PicturePtr> pictures;
    for (auto& color : colorList) pictures.push_back(from.Find(std::string(color) + part));
    if (auto named = from.Find(first)) pictures.front() = named;
    return pictures.front() ? pictures : std::vector<PicturePtr>();
  };
  if (row("0000").empty()) return;
  iconSpriteList = row("0000");
  iconSpriteListOpponent = row(".theirs");
  if (!isLong) return;
  lineSpriteList = row(" hold piece0000");
  lineEndSpriteList = row(" hold end0000", "pruple end hold0000");
}

const std::vector<PicturePtr>& BoxBase::Icons() {
  if (const AtlasPtr chosen = std::exchange(sprites, nullptr)) SetSprite(*chosen, bool(lineObj));
  return iconSpriteList;
}

// What a part shows in this lane; none: nothing of its own.
template <class Look>
static const Look* Of(int lane, const std::vector<Look>& mine, const std::vector<Look>& theirs,
                      bool asOpponent) {
  // A list of theirs that is too short does not fall back on mine: with four pictures, lane 4 gets
  // nothing of its own.
  auto& looks = asOpponent && !theirs.empty() ? theirs : mine;
  return std::size_t(lane) < looks.size() ? &looks[std::size_t(lane)] : nullptr;
}

static void Wear(Sprite& part, const std::vector<PicturePtr>& pictures) {
  if (auto book = part.Owner().Get<ImageAnimate>()) return book->UpdateSpriteList(pictures);
  if (!pictures.empty()) part.picture = pictures.front();
}

void BoxBase::UpdateNoteSprite(bool asOpponent) {
  static const NoteSpriteList none;
  const Ref<NoteSpriteList> own = Owner().Get<NoteSpriteList>();
  const NoteSpriteList& books = own ? *own : none;
  auto show = [&](Ref<Sprite>& part, auto& mine, auto& theirs, auto& myBooks, auto& theirBooks) {
    if (!part) return;
    // Also switches on an icon that touchedBox() had hidden in the last use.
    part->SetOn(isShowNote);
    if (auto book = Of(lane, myBooks, theirBooks, asOpponent)) return Wear(*part, book->sprites);
    if (auto picture = Of(lane, mine, theirs, asOpponent)) Wear(*part, {*picture});
  };
  // The icon goes first because Icons() may fill the line lists that the next two calls read.
  show(icon, Icons(), iconSpriteListOpponent, books.iconSpriteList, books.iconSpriteListOpponent);
  show(line, lineSpriteList, lineSpriteListOpponent, books.lineSpriteList, books.lineSpriteListOpponent);
  show(lineEnd, lineEndSpriteList, lineEndSpriteListOpponent, books.lineEndSpriteList,
       books.lineEndSpriteListOpponent);
}

// A player's notes stand in front of the opponent's, and a hold behind what comes after it.
void BoxBase::ApplyColorAndOrder() {
  const int inFront = isOpponent ? 0 : 5;
  // With an offset of 0, a player's line gets 5 and the icon 6, an opponent's 0 and 1. Setting all
  // this anew also undoes Fade() and the order of a held line when the object is used again.
  int order = (boxBaseData ? boxBaseData->offsetSortingOrder : 0) + inFront;
  const float lineOpacity = IsForHands() || !lineSpriteListOpponent.empty() ? 1 : lineOpacityOpponent;
  const std::tuple<Ref<Sprite>*, int, float> parts[] = {
      {&line, 0, lineOpacity}, {&lineEnd, 0, lineOpacity}, {&icon, 1, 1.f}};
  for (auto& [part, above, opacity] : parts) {
    if (!*part) continue;
    (*part)->order = order + above;
    (*part)->color = Color().WithAlpha(opacity);
    (*part)->mask = board ? board->mask : MaskMode::none;
    if (std::size_t(lane) < dyes.size()) (*part)->material = dyes[std::size_t(lane)];
  }
}

void BoxBase::Fade() {
  for (auto& part : {line, lineEnd, icon})
    if (part) part->color = missedColor;
}

void BoxBase::setScaleBox(float size) {
  if (IsLongNote()) return SetScaleBoxForLongNote(size);
  // Kept for Tail() and the exit; a short note is drawn at the same scale whatever its size.
  sizeY = size;
  float scale = GameConfig.DEFAULT_BOX_SIZE * GameConfig.NOTE_SCALE_RATIO;
  Owner().scale = {scale, scale};
}

void BoxBase::SetScaleBoxForLongNote(float size) {
  // 2 held of 8 become 1 of 4. sizeY must still be the old size here.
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
  // The body stops where the end piece begins, with 2 pixels of overlap so that no gap shows: a
  // length of 3 and an unscaled end of 50 pixels leave 3 - 0.5 + 0.02 = 2.52.
  end.position.y = length;
  float bodyLength = std::max(0.f, length - lineEnd->picture->size.y * pixel * end.scale.y + overlap);
  body.position.y = bodyLength;
  line->size = {line->picture->size.x * pixel, bodyLength / body.scale.y};
}

// ---- where ----

// What is held already is held to its end.
float BoxBase::Tail() const {
  const float half = GameConfig.DEFAULT_BOX_SIZE / 2;
  // With a box of 1, a size of 4 gives 3.5, or 4 while it is held, and an untouched size of 0.8
  // gives 0.5.
  return canTouchLong ? sizeY : std::max(half, sizeY - half);
}

bool BoxBase::IsBoxTouchLine() const { return std::abs(PastLine()) <= GameConfig.OFFSET_BOX_TOUCHED; }

bool BoxBase::IsBoxPassTouchArea() const {
  // A hold can be caught late until nearly its end, since its tail counts on top of the scaled
  // touch range.
  return PastLine() > GameConfig.OFFSET_BOX_TOUCHED * controller_->scoring.GetJudgementScale() + Tail();
}

// ---- every frame ----

void BoxBase::Frame() {
  if (!controller_ || !controller_->isPlaying()) return;
  if (PastLine() < 0) return;  // so far it only comes
  // Before the exit check, so that a frame which carries a note past both limits still handles the
  // miss.
  if (!isTriggerMissed && IsBoxPassTouchArea()) {
    isTriggerMissed = true;
    ProcessMissedNote();
  }
  if (!isExitTriggered && PastExit() >= sizeY) {
    isExitTriggered = true;
    if (GameConfig.AUTO_PLAY) {
      // The last frame may have stopped short of the tail; autoplay is credited with the whole
      // hold.
      heldLength = sizeY;
      touchEnd();
    }
    // Nothing may follow this: the object may be back in its pool.
    return endMoving();
  }
  if (isMustTouch) {
    controller_->OnBoxTriggerPrefectLine(*this);
    if (PlaysItself()) PlayItself();
  }
  if (isTouched && IsLongNote() && IsTailPassed()) touchEnd();
}

// Reports no miss; ProcessMissedNote() does that. From here PlaysItself() says no, and
// ForgetMissed() will pick the note up.
void BoxBase::LetPass() {
  isMissHandled = true;
  Fade();
}

bool BoxBase::PlaysItself() const {
  if (isMissHandled) return false;
  return !IsForHands() || GameConfig.AUTO_PLAY || controller_->play.isBotPlay;
}

void BoxBase::PlayItself() {
  if (!isTouched) touchedBox(controller_->flow.SongTime());
  if (IsLongNote()) longTouchedBox(PastLine());
}

void BoxBase::OnTriggerPerfect() {
  isTriggerPerfect = true;
  onPerfectLine();
}

void BoxBase::endMoving() {
  controller_->countBoxPass(*this);
  if (lineObj) lineObj->SetActive(false);
  if (pool) pool->ReturnAndSetActive(Owner(), false);
}

// ---- touches ----

static int PiecesOf(float length) { return int(std::ceil(length / GameConfig.DEFAULT_BOX_SIZE)); }

int BoxBase::Pieces() const { return IsLongNote() ? PiecesOf(sizeY) : 1; }

// Held pieces are rounded up like the whole: with a box of 1, 2.2 of 4 counts as 3 of 4. A hold
// that has just been touched has 0.
Hit BoxBase::AsHit(float songTime) const {
  return {.note = boxBaseData,
          .lane = lane,
          .isOpponent = isOpponent,
          .songTime = songTime,
          .judgement = judgement,
          .isLong = IsLongNote(),
          .pieces = Pieces(),
          .held = IsLongNote() ? PiecesOf(heldLength) : 1};
}

bool BoxBase::touchedBox(float songTime) {
  if (isTouched) return false;
  isTouched = true;
  if (icon) icon->SetOn(false);
  if (IsLongNote()) {
    canTouchLong = true;
    if (line) line->order = linePressSortingOrder;
    if (lineEnd) lineEnd->order = lineEndPressSortingOrder;
  }
  Hit hit = AsHit(songTime);
  if (IsForHands()) {
    controller_->scoring.Judge(hit);
    // Kept before the hit is passed on, because Sing() and longTouchedBox() go by it.
    judgement = hit.judgement;
    controller_->hits.Take(hit);
  } else {
    controller_->hits.Sing(hit);
  }
  onTap();
  if (!IsLongNote() || IsTailPassed()) touchEnd();
  return true;
}

void BoxBase::Sing() {
  LaneGameController& game = *controller_;
  // Remembered, so that StopHolding() ends the singing of the same characters that began it.
  singers_ = game.mapData && boxBaseData ? game.mapData->GetPlayers(*boxBaseData) : Characters();
  for (auto& singer : singers_) {
    IsLongNote() ? singer->SingLongStart(animIndex) : singer->Sing(animIndex);
    if (judgement != Judgement::BAD) continue;
    const std::string faint = IsLongNote() ? "SingLongFaint" : "SingFaint";  // who has none sings as always
    singer->SetTrigger(faint + std::to_string(singer->MirrorDirection(Lanes::Of(animIndex))));
  }
  if (!IsForHands()) return;
  IsLongNote() ? game.StartLoopTouchAnim(*board, lane) : game.PlayTouchAnim(*board, lane);
}

void BoxBase::longTouchedBox(float held) {
  if (isTouchEnded || !IsLongNote()) return;
  heldLength = std::max(heldLength, held);
  // Effects repeat by distance: with a step of 0.5, one at 0.6 is followed by the next past 1.1.
  if (IsForHands() && judgement == Judgement::PERFECT && held > lastHoldEffectLength + SIZE_Y_SHOW_EFFECT) {
    lastHoldEffectLength = held;
    if (SettingController::IsTouchEffectRepeatingEnable) controller_->addTouchEffect(*this, false);
    if (SettingController::isVibration) Vibrate(0.02f);
  }
  // Of a size of 8 that is 3 past the line, 5 are left, drawn from 3 on, so the line starts at the
  // target.
  ShowLine(PastLine(), sizeY - PastLine());
  if (IsTailPassed()) touchEnd();
}

void BoxBase::touchEnd() {
  if (!isTouched || isTouchEnded) return;
  // Sets isTouchEnded, so a second call returns above and a hold is reported once. Short notes
  // were settled in touchedBox().
  StopHolding();
  canTouchLong = false;
  if (lineObj) lineObj->SetActive(false);
  if (IsLongNote() && IsForHands()) controller_->hits.End(AsHit(controller_->flow.SongTime()));
}

// Pays nothing, which is why ReturnAll() can use it. An untouched note is marked as ended as well.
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
  // Marks the note before the report, so that the miss is handled once.
  LetPass();
  controller_->hits.Miss(AsHit(controller_->flow.SongTime()));
}

}  // namespace quorvel
