/*
 * Two tools for trying singers. The first reads the keyboard in every frame: a mode that stays
 * until another is chosen decides whether an arrow key means a held note, a short one or a miss,
 * and special keys play named animations. The second goes through its list once at the start and
 * logs what each singer lacks.
 */
#include "stage/character_tests.h"

#include "core/debug_log.h"
#include "engine/input/input.h"
#include "engine/input/keys.h"
#include "engine/objects/world.h"
#include "stage/bpm_tick.h"

namespace quorvel {

REGISTER(TestCharacterController)
REGISTER(CharacterDataUnitTest)

// ==== from the keyboard ====

void TestCharacterController::Started() {
  if (!character) character = World::The().Find<Character>();
  const auto beat = Owner().Get<BPMTick>();
  // The singer gets its beats from a BPMTick on this object; without one it is not added to any.
  if (beat && character) beat->Add(character->Owner());
}

void TestCharacterController::Press(int direction) {
  // Needs a singer; Frame calls Sing, and so this, only if there is one.
  if (mode == tap) return character->Sing(direction);
  if (mode == miss) return character->MissNote(direction);
  character->SingLongStart(direction);
}

void TestCharacterController::Frame() {
  if (character) Sing();
  // Keys and animations pair up by position, and what is left over in the longer list is passed
  // over.
  for (std::size_t i = 0; i < specialKeys.size() && i < specialAnims.size(); ++i) {
    if (!Input::The().KeyDown(specialKeys[i])) continue;
    if (character)
      character->PlayAnimationByName(specialAnims[i]);
    else if (animator)
      animator->Play(specialAnims[i]);
  }
}

void TestCharacterController::Sing() {
  const Input& input = Input::The();
  // Read before the arrows, so a mode key pressed in the same frame already counts for them.
  if (input.KeyDown('0')) mode = hold;
  if (input.KeyDown('1')) mode = tap;
  if (input.KeyDown('2')) mode = miss;
  // The order of the keys gives the direction: left 0, down 1, up 2, right 3.
  for (int direction = 0; const int key : {Key::left, Key::down, Key::up, Key::right}) {
    if (input.KeyDown(key)) Press(direction);
    if (input.KeyUp(key) && mode == hold) character->SingLongEnd(direction);
    ++direction;
  }
}

// ==== what is missing ====

void CharacterDataUnitTest::Started() {
  for (auto& object : listCharacters)
    if (object) CheckCharacter(*object);
}

void CharacterDataUnitTest::CheckCharacter(const Object& object) {
  // Objects with "default-" anywhere in their name are not checked.
  if (object.name.find("default-") != object.name.npos) return;
  DebugLog::Log("START Checking character ", object.name);
  const auto singer = object.Get<Character>();
  // Without a Character there is nothing further to look into; otherwise every missing part gets a
  // line of its own.
  if (!singer) return DebugLog::LogError(object.name, " :: thieu class Character");
  const std::pair<bool, const char*> parts[] = {{singer->HasAnimation("Idle"), "idleClip"},
                                                {bool(singer->iconDie), "iconDie"},
                                                {bool(singer->icon), "icon"},
                                                {bool(singer->animator), "animator"}};
  for (auto& [isThere, name] : parts)
    if (!isThere) DebugLog::LogError(object.name, " :: Character thieu ", name);
}

}  // namespace quorvel
