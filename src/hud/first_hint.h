// Tells where to press, for the first seconds of a song and until the player has hit a note.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class FirstHint : public Component {
 protected:
  void Started() override;
  virtual void Place() {}  // in each frame while it shows: the window may change its shape
  virtual bool IsForOpponent() const { return false; }  // the second of two players reads it
  void Show();

  Ref<Label> insteadOf;   // a text that makes room for it meanwhile
  bool isNeeded = false;  // still, though the player has hit notes

  FIELDS(FirstHint, Component, insteadOf)

 private:
  Routine Tell();
  bool IsOver(bool wasRead) const;

  RoutineHandle told_;
};

}  // namespace quorvel
