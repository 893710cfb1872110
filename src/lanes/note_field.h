// The notes that are on their way. Charts hand them out as their time comes; those of a board hang in one
// container, which stands where the song's position puts it. So notes cannot drift, whatever happens to the
// frames.
#pragma once
#include "charts/note.h"
#include "core/difficulty.h"
#include "core/object_pool.h"

namespace quorvel {

class Board;
class BoxBase;
class LaneGameController;

class NoteField {
 public:
  using BoxRef = Ref<BoxBase>;

  explicit NoteField(LaneGameController& game) : game_(game) {}

  // ---- from the chart to the field ----
  void LoadDifficultyConfig(Difficulty difficulty);  // of the stage: how close notes may come
  void PreCachedPrefab();  // fills the pools, so that a song makes no notes while it plays
  void GenerateNextNotes();
  BoxRef GenerateBox(const NotePtr& note, bool isShowNote);
  Ref<Object> GetBoxObject(const BoxBaseData& note);
  ObjectPool& GetNotePool(const Ref<Object>& look);

  // ---- movement ----
  void MoveBoxesContainer();  // to where the song is
  void RepositionBoxes();     // the same, and all notes anew: after a change of speed

  // ---- a note's end ----
  void Forget(const BoxBase& note);  // it has left the screen
  void EndHolds();                   // nobody holds them any longer, and each is paid as far as it was sung
  void ForgetMissed();               // before notes come down again; these would count twice
  void ReturnAll();                  // a song begins, or goes on somewhere else
  bool HasPlayerNoteOnScreen(const Board& board) const;  // one that waits for hands

  const std::vector<BoxRef>& Alive() const { return alive_; }  // in the order in which they came
  BoxRef Of(const NotePtr& note) const;                        // none: it is not on its way

  bool isMirrored = false;  // both sides get all notes

 private:
  void Take(const NotePtr& note);
  void CutHold(const BoxBaseData& by, const Board& board);
  bool IsShown(const BoxBaseData& note, const Board& board) const;
  float PlaceOf(const BoxBase& note) const;              // in the container
  float SizeOf(float length) const;                      // of a note that lasts so many seconds
  Ref<Object> OwnLookOf(const BoxBaseData& note) const;  // that the stage has for it; none: the usual one
  void Fill(const std::string& tag, bool isLong, const Ref<Object>& look);

  LaneGameController& game_;
  using Pool = std::pair<Ref<Object>, std::unique_ptr<ObjectPool>>;
  std::vector<Pool> pools_;  // one for each look
  std::vector<BoxRef> alive_;
  BoxRef lastGeneratedBox_;
};

}  // namespace quorvel
