// The notes that are on their way. Charts hand them out as their time comes; those of a board hang in one
// container, which stands where the song's position puts it. So notes cannot drift, whatever happens to the
// frames.
#pragma once
#include "core/object_pool.h"
#include "lanes/board.h"
#include "play/scroll_speed.h"

namespace quorvel {

class BoxBase;
class GameController;
class LevelData;

class NoteField {
 public:
  using BoxRef = Ref<BoxBase>;

  explicit NoteField(GameController& game) : game_(game) {}

  // ---- from the chart to the field ----
  void PreCachedPrefab();  // fills the pools, so that a song makes no notes while it plays
  void GenerateNextNotes();
  BoxRef GenerateBox(const NotePtr& note, int noteId, bool isPlayer, bool isShowNote);
  Ref<Object> GetBoxObject(float length, int noteId, const std::string& tag, bool isPlayer);
  ObjectPool& GetNotePool(const std::string& tag, bool isLong);
  void PrepareNoteSortingOrder(LevelData& chart) const;

  // ---- movement ----
  float SongTime() const;     // the position of the song; before its music starts it counts up to 0
  void MoveBoxesContainer();  // to where the song is
  void RepositionBoxes();     // the same, and all notes anew: after a change of speed
  void AdvanceSpeed();        // of an eased change, once in each frame

  // ---- speed ----
  float GetStartSpeed() const;
  void resetSpeed();
  void ChangeSpeed(float speed);
  void ChangeScrollSpeed(float multiple, float seconds);  // of the start speed
  void AddScrollSpeed(float by, float seconds);
  float GetSpeedRate() const { return speed.Rate(); }
  float GetMaxSpeedRate() const;  // that the song can have at all
  void CalculateDistanceMoving();
  void RefreshTimeMoving();

  // ---- a note's end ----
  void countBoxPass(BoxBase& note);  // it has left the screen
  void EndHolds();                   // nobody holds them any longer, and each is paid as far as it was sung
  void ForgetMissed();               // before notes come down again; these would count twice
  void ReturnAll();
  void Reset(bool destroy);                              // a song begins, or goes on somewhere else
  bool HasPlayerNoteOnScreen(const Board& board) const;  // one that waits for hands

  const std::vector<BoxRef>& Alive() const { return alive_; }  // in the order in which they came

  ScrollSpeed speed;
  float speedMultiple = 1;     // of the song on this difficulty, with what the player has bought
  float distanceMoving = 0;    // from where notes appear to their line
  int generatedNoteCount = 0;  // notes of the chart so far, placed or left out
  int passedNoteCount = 0, passedPlayerNoteCount = 0;
  bool isDataSwap = false;  // the chart was written for the other side
  bool isMirrored = false;  // both sides get all notes

 private:
  void Take(const NotePtr& note);
  void CutHold(const BoxBaseData& by, const Board& board);
  bool IsShown(const BoxBaseData& note, const Board& board) const;
  bool HasOwnLooks(const BoxBaseData& note) const;
  float PlaceOf(const BoxBase& note) const;  // in the container
  void TakeSpeed();
  Ref<LevelData> Chart() const;
  int NumNote() const;
  void Fill(const std::string& tag, bool isLong, Ref<Object> source);

  GameController& game_;
  std::map<std::string, std::unique_ptr<ObjectPool>> pools_;  // "", "-long", "fire", "fire-long"
  std::vector<BoxRef> alive_;
  BoxRef lastGeneratedBox_;
};

}  // namespace quorvel
