// Notes are not tapped but shot: a held finger slides the sight of a gun along the line, and all that comes
// into it while it rests is hit. A held key takes the sight to its lane, and two neighbours to the middle
// between theirs.
#pragma once
#include "lanes/lane_game_controller.h"
#include "modes/shooting/sight.h"
#include "play/steering.h"

namespace quorvel {

class GunController;

class ShottingGameController : public LaneGameController {
 public:
  Routine LoadMapData(SongPtr song) override;
  void Frame() override;
  void ShowField(bool shown) override;
  void PauseGame() override;
  void EndHolds() override;
  float CalculateTapAreaPositionY(const Board& board) const override;
  int GetDefaultSongCoins(Difficulty difficulty) const override;

  // ---- hands ----
  void HandleTouch() override;
  void MissNote(const Hit& hit) override;
  bool IsSightOnNote(const BoxBase& note) const;
  bool IsSightNearNote(const BoxBase& note) const;
  void ReleaseAllNotes();  // whatever is held

  // ---- the gun answers, and no lane ----
  void PlayTouchAnim(const Board& board, int lane) override;
  void PlayTouchAnimMiss(const Board&, int) override {}
  void StartLoopTouchAnim(const Board& board, int lane) override;
  void StopLoopTouchAnime(const Board& board, int lane) override;

 private:
  void CreateGun();
  void Aim();
  bool ShootFrame();  // false: it has hit nothing new
  void PayBlindShots();
  void FollowAutoPlay(const Board& board, int lane);
  float Tolerance() const;

  Ref<GunController> gun;         // none: nothing can be hit, and the song goes on
  Ref<Object> gunContainerTrans;  // goes with the line
  float hitToleranceFactor = 0.3f;
  Event<> onLongShot;
  Steering steering_;
  SightRest rest_;
  bool isShooting_ = false;

  FIELDS(ShottingGameController, LaneGameController, gunContainerTrans, hitToleranceFactor, onLongShot)
};

}  // namespace quorvel
