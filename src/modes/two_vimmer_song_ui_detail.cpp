/*
 * Shows the two singers of a song, lets two people choose or draw by lot who sings whom, and
 * starts the song. The choice is kept in LevelController::ins->isSelectPlayer1; ShowChoice copies
 * it to the tapped song's play settings and places marks, singers and key rows by it, so a change
 * is written there first and then shown. While the lot is rolling, choosing and playing do
 * nothing.
 */
#include "modes/two_vimmer_song_ui_detail.h"

#include "catalogue/level_controller.h"
#include "core/texts/text_translator.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/objects/random.h"
#include "engine/widgets/late_picture.h"
#include "play/game_input_manager.h"

namespace quorvel {

REGISTER(TwoVimmerSongUIDetail, SelectCharacter1, SelectCharacter2, SelectRandomCharacter, Play)

static std::string SignsOf(const JOV::GameInputManager::Keys& keys) {
  std::string signs;
  for (int key : keys) signs += (signs.empty() ? "" : "  ") + KeySign(key);
  return signs;
}

void TwoVimmerSongUIDetail::Refresh() {
  const Song& song = *tapped.start.play.song;
  LatePicture::Show(*character1, song.myCharacterIcon.name);
  LatePicture::Show(*character2, song.opCharacterIcon.name);
  const auto& keys = JOV::GameInputManager::Instance();
  const bool isOpposite = WindowInput::isTouched;
  who->SetText(Translated(isOpposite ? "The lower player sings" : "The right player sings"));
  seats->SetActive(!isOpposite);
  // Has to come before ShowChoice, which reads these places to put the key rows below the singers.
  if (!isOpposite) PutFirstToTheRight();
  lowerKeys->SetText(SignsOf(keys.KeyboardMappings()));
  upperKeys->SetText(SignsOf(keys.EditorControllerMappings()));
  ShowChoice();
}

// As the two will stand beside each other.
void TwoVimmerSongUIDetail::PutFirstToTheRight() {
  // References, so the swap moves the singers themselves: -3 and 3 become 3 and -3. A second
  // Refresh finds them in order and leaves them.
  float &first = character1->Owner().Parent()->position.x, &second = character2->Owner().Parent()->position.x;
  if (first < second) std::swap(first, second);
}

void TwoVimmerSongUIDetail::Choose(bool isFirst) {
  if (rolling) return;
  LevelController::ins->isSelectPlayer1 = isFirst;
  ShowChoice();
}

// The one who is sung at the other end of the device stands on the head. At a keyboard, each has the keys
// below.
void TwoVimmerSongUIDetail::ShowChoice() {
  const bool isFirst = LevelController::ins->isSelectPlayer1;
  tapped.start.play.isSelectPlayer1 = isFirst;
  selectCharacter1->SetActive(isFirst);
  selectCharacter2->SetActive(!isFirst);
  const float turned = WindowInput::isTouched ? 180 : 0;
  character1->Owner().rotation = isFirst ? 0 : turned;
  character2->Owner().rotation = isFirst ? turned : 0;
  const float mine = (isFirst ? character1 : character2)->Owner().Parent()->position.x;
  lowerKeys->Owner().position.x = mine;
  // Takes the two singers to stand mirrored about x = 0: with the chosen one at 3, the other's
  // keys go to -3.
  upperKeys->Owner().position.x = -mine;
}

void TwoVimmerSongUIDetail::SelectRandomCharacter() {
  if (!rolling) rolling = Run(Roll());
}

Routine TwoVimmerSongUIDetail::Roll() {
  // The upper bound is exclusive, as the indexing in word_puzzle.cpp needs, so there are 15 to 30
  // turns. An odd number ends on character 1, an even one on character 2, and both are equally
  // many.
  const int turns = Dice().Int(15, 31);
  for (int turn = 0; turn < turns; ++turn) {
    LevelController::ins->isSelectPlayer1 = turn % 2 == 0;
    ShowChoice();
    co_await Seconds(GameConfig.ANIM_TIME);
  }
  co_await Seconds(GameConfig.ANIM_TIME);
}

void TwoVimmerSongUIDetail::Play() {
  if (!rolling) PlaySong();
}

}  // namespace quorvel
