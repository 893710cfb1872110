// The shadow of a singer. It sings what comes together with other notes, and is seen only while it does.
#pragma once
#include "stage/character.h"

namespace quorvel {

class SubCharacter : public Character {
 public:
  void CopyProperty(const Character& singer);  // steps behind it again, in its colours

  FIELDS(SubCharacter, Character)

 private:
  void Frame() override;
};

}  // namespace quorvel
