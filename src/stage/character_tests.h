// Tools for authors of singers: one drives a singer from the keyboard, one looks for what singers lack.
#pragma once
#include "stage/character.h"

namespace quorvel {

// The arrow keys sing: held notes after the key 0, short ones after 1, and misses after 2.
class TestCharacterController : public Component {
 public:
  Ref<Character> character;  // none: the first one in the scene
  Ref<Animator> animator;    // plays the special ones where there is no singer
  std::vector<std::string> specialAnims{"jump"};
  std::vector<int> specialKeys{' '};  // which key plays which of them

  FIELDS(TestCharacterController, Component, character, animator, specialAnims, specialKeys)

 private:
  void Started() override;
  void Frame() override;
  void Sing();
  void Press(int direction);

  enum { hold, tap, miss } mode = hold;
};

class CharacterDataUnitTest : public Component {
 public:
  std::vector<Ref<Object>> listCharacters;
  static void CheckCharacter(const Object& object);  // the log tells

  FIELDS(CharacterDataUnitTest, Component, listCharacters)

 private:
  void Started() override;
};

}  // namespace quorvel
