/*
 * Builds the play that a song row starts in the singer tests: one kind of row sends the chosen
 * singer along, the other asks for the hard chart.
 */
#include "modes/character_test/character_test_song_ui.h"

#include "core/modes.h"
#include "modes/character_test/singer_on_test.h"

namespace quorvel {

REGISTER(CharacterTestSongUI)
REGISTER(CharacterTestSongUIV2)

void CharacterTestSongUI::SetInfo(const SongPtr& of) {
  SongUI::SetInfo(of);
  favoriteStar->Owner().SetActive(false);
}

quorvel::Play CharacterTestSongUI::MakePlay() const {
  quorvel::Play play = SongUI::MakePlay();
  play.mode = GameMode::CharacterTest;
  // SingerOf reads this errand when the game loads its singer.
  play.errand = std::make_shared<SingerOnTest>(currentCharacter_);
  return play;
}

quorvel::Play CharacterTestSongUIV2::MakePlay() const {
  quorvel::Play play = SongUI::MakePlay();
  play.difficulty = Difficulty::hard;
  return play;
}

}  // namespace quorvel
