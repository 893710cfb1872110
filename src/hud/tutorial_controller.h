// The lessons of the very first song. Nobody has to read them: when a note has come and nobody taps it, the
// song waits, and a hand shows where; the player's tap lets it go on. A few words explain the rest.
#pragma once
#include "core/quorvel.h"
#include "engine/media/clip.h"
#include "engine/objects/component.h"

namespace quorvel {

class BoxBase;
class KeyHints;
class LaneGameController;

class TutorialController : public Component {
 public:
  void OnTouchBox();
  void OnMissOrWrongTap();

 private:
  void Started() override;
  void Frame() override;
  void Destroyed() override;

  // True when the song waits now.
  bool TeachPlayersNote(BoxBase& note);
  bool TeachOpponentNote(BoxBase& note);
  bool SeesPlayersNote() const;

  void HoldSong();
  void EndWait();
  void WaitFor(BoxBase& note);
  Ref<KeyHints> Keys() const;
  void GoBackTo(const BoxBase& note);
  Object& Tell(const std::string& name, std::function<void()> onEnd);
  void Point(const std::string& name, float x);
  void GoOn();
  void LightLampWithEachNote();
  void End();

  Ref<LaneGameController> game_;
  Ref<Object> hint_, tip_;  // what points, and what is said while the song waits
  Ref<Object> tipOfHold_;   // is still read while the player holds the note
  bool hasTapped_ = false, isLongNoteTold_ = false, isOpponentNoteTold_ = false, isWrongTapTold_ = false;
  ClipPtr tillReady_;  // what the band plays while the song waits

  FIELDS(TutorialController, Component)
};

}  // namespace quorvel
