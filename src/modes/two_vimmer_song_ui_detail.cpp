#include "modes/two_vimmer_song_ui_detail.h"

#include "catalogue/level_controller.h"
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
  seats->SetActive(!WindowInput::isTouched);
  lowerKeys->SetText(SignsOf(keys.KeyboardMappings()));
  upperKeys->SetText(SignsOf(keys.EditorControllerMappings()));
  ShowChoice();
}

void TwoVimmerSongUIDetail::Choose(bool isFirst) {
  if (rolling) return;
  LevelController::ins->isSelectPlayer1 = isFirst;
  ShowChoice();
}

// The one who is sung at the other end of the device stands on the head.
void TwoVimmerSongUIDetail::ShowChoice() {
  const bool isFirst = LevelController::ins->isSelectPlayer1;
  tapped.start.play.isSelectPlayer1 = isFirst;
  selectCharacter1->SetActive(isFirst);
  selectCharacter2->SetActive(!isFirst);
  const float turned = WindowInput::isTouched ? 180 : 0;
  character1->Owner().rotation = isFirst ? 0 : turned;
  character2->Owner().rotation = isFirst ? turned : 0;
}

void TwoVimmerSongUIDetail::SelectRandomCharacter() {
  if (!rolling) rolling = Run(Roll());
}

Routine TwoVimmerSongUIDetail::Roll() {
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
