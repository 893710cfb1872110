/*
 * Turns a tapped song into a match against a trainer bot, or into free play if the settings say
 * so, and lets the base class start it.
 */
#include "battle/lobby/battle_song_ui.h"

#include "core/modes.h"
#include "online/client/battle_game_configuration.h"

namespace quorvel {

REGISTER(BattleSongUI)

void BattleSongUI::SetInfo(const SongPtr& of) {
  SongUI::SetInfo(of);
  Owner().Find("HighScore")->SetActive(false);  // battles have none
}

void BattleSongUI::StartPlay(const TappedSong& tapped) {
  TappedSong training = tapped;
  quorvel::Play& play = training.start.play;
  if (GameConfig.Online.USE_ORIGINAL_GAME_PLAY == 1) {
    play.mode = GameMode::FreePlay;
  } else {
    auto& battle = BattleGameConfiguration::Instance();
    battle.ResetMatch();
    battle.IsSwapCharacter = play.isSwapCharacter;
    battle.Foe = TrainerBot::Create(*play.song, play.difficulty, play.isSwapCharacter);
    // This replaces the whole play, so the swapped side has to be kept in the battle before.
    play = battle.MakePlay(play.song, play.difficulty);
  }
  SongUI::StartPlay(training);
}

}  // namespace quorvel
