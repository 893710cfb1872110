// One note on the play field: an arrow, and for a long one the line that trails behind it and its end. Pools
// hand it out; from then on it watches itself, until it leaves the screen and goes back to its pool.
#pragma once
#include "core/object_pool.h"
#include "engine/draw/atlas.h"
#include "engine/draw/sprite.h"
#include "lanes/board.h"
#include "play/hit.h"

namespace quorvel {

class Character;
class LaneGameController;

class BoxBase : public PoolItemComponent {
 public:
  static constexpr int frameOrder = 1;  // after the game has moved all notes

  // Half the width in which a finger meets it, and what is forgiven beyond.
  static constexpr float SIZE_X = 0.79f, EXTRA_X = 0.3f;
  static constexpr float SIZE_Y_SHOW_EFFECT = 3;  // a hold shows its effect again after so much length

  // ---- making ----
  void SetInfo(LaneGameController& controller);
  void initBox();                          // shows the note of the chart that was written below
  void UpdateNoteSprite(bool asOpponent);  // as the other side's look, whosever it is
  virtual void setScaleBox(float size);    // its length on the field
  void SetScaleBoxForLongNote(float size);
  void ShowLine(float from, float length);  // what is left of a long one, from that far behind the arrow on

  // ---- play ----
  bool touchedBox(float songTime);  // takes the note; false when it was taken before
  void longTouchedBox(float held);  // the length that has passed the line by now
  void touchEnd();
  void LetPass();      // whoever sings by himself misses it
  void StopHolding();  // nobody sings it any longer; it may be taken away
  void endMoving();    // back to its pool
  void reset();
  virtual void OnTriggerPerfect();
  void Sing();

  // ---- where ----
  Scroll Way() const { return board ? board->Way() : Scroll(false, 1); }
  float PastLine() const { return Way().Past(boxPosition.y, board->lineY); }  // before it: below 0
  float PastExit() const { return Way().Past(boxPosition.y, board->exitY); }
  bool IsTailPassed() const { return PastLine() >= sizeY; }
  float Tail() const;  // how far its last part that can be touched lies behind its middle
  bool IsBoxTouchLine() const;
  bool IsBoxPassTouchArea() const;  // too late to be hit

  static bool IsLongNote(float length) { return length > 0; }
  bool IsLongNote() const { return IsLongNote(lengthNote); }
  int Pieces() const;  // that it stands for: the longer, the more
  bool IsMustTouch() const { return isMustTouch && !ignoreTouch; }
  bool IsForHands() const { return board ? board->IsForHands(isOpponent) : !isOpponent; }

  // ---- looks ----
  static constexpr std::string_view colorList[] = {"purple", "blue", "green", "red"};  // by lane
  void SetSprite(Atlas& sprites, bool isLong);  // its parts are named as those of notes/picks
  const std::vector<PicturePtr>& Icons();

  // ---- from the template ----
  Ref<Object> lineObj;              // holds the line and its end, which grow away from the arrow
  Ref<Sprite> icon, line, lineEnd;  // a short one has only the icon
  AtlasPtr sprites;                 // a drawing in place of these lists
  std::vector<PicturePtr> iconSpriteList, iconSpriteListOpponent;  // by lane
  std::vector<PicturePtr> lineSpriteList, lineSpriteListOpponent;
  std::vector<PicturePtr> lineEndSpriteList, lineEndSpriteListOpponent;
  Ref<Object> touchEffPrefab, textScoreBonusEffectPrefab;
  std::vector<MaterialPtr> dyes;                                   // by lane: the player's own colours
  float lineOpacityOpponent = 1;                                   // of lines without pictures of their own
  Color missedColor;                                               // too late to be hit
  int linePressSortingOrder = 99, lineEndPressSortingOrder = 100;  // while it is held
  int priorityCheckTouch = 10;                                     // the lowest is taken first
  bool isMustTouchExactly = false;                                 // nothing is forgiven
  Event<> onInit, onPerfectLine, onMiss, onTap;

  // ---- the note of the chart ----
  Ref<Board> board;  // on which it is
  NotePtr boxBaseData;
  int noteId = -1, animIndex = 0, lane = 0;
  std::string noteTag;
  float noteStartTime = 0, lengthNote = 0;
  int midi = 0;
  bool isOpponent = false;
  bool isShowNote = true;  // a hidden one is sung all the same
  bool isMustTouch = true;
  bool ignoreTouch = false;
  Ref<BoxBase> previousBox, nextBox;

  // ---- what has become of it ----
  Vec3 boxPosition;  // in the world, of this frame
  float sizeY = 0;   // its length on the field
  bool isTouched = false, canTouchLong = false, isTouchEnded = false;
  float heldLength = 0;  // the most so far
  float lastHoldEffectLength = 0;
  Judgement judgement{};
  bool isTriggerPerfect = false, isTriggerMissed = false, isMissHandled = false, isExitTriggered = false;

  FIELDS(BoxBase, PoolItemComponent, lineObj, icon, line, lineEnd, sprites, iconSpriteList,
         iconSpriteListOpponent, lineSpriteList, lineSpriteListOpponent, lineEndSpriteList,
         lineEndSpriteListOpponent, touchEffPrefab, textScoreBonusEffectPrefab, dyes, lineOpacityOpponent,
         missedColor, linePressSortingOrder, lineEndPressSortingOrder, priorityCheckTouch, isMustTouchExactly,
         onInit, onPerfectLine, onMiss, onTap)

 private:
  void Frame() override;
  bool PlaysItself() const;  // an opponent's, or the player lets the game play
  void PlayItself();
  void ProcessMissedNote();
  Hit AsHit(float songTime) const;
  void ApplyColorAndOrder();
  void Fade();  // once it is missed
  Ref<LaneGameController> controller_;
  std::vector<Ref<Character>> singers_;  // who holds it, whatever becomes of the roles meanwhile
};

}  // namespace quorvel
