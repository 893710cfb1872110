// A song on conditions, in each of the ways to play that a challenge can ask for.
#pragma once
#include "modes/challenge/challenge_event_handler.h"
#include "modes/shooting/shotting_game_controller.h"
#include "modes/tiles_hop/tiles_hop_game_controller.h"

namespace engine {
class Label;
}

namespace quorvel {

template <class Way>
class AsChallenge : public Way {
 public:
  void Started() override {
    Way::Started();
    this->onHit.Add(this, [this](const Hit&) { handler_.Follow(); });
  }
  void PreGameOver() override {
    if (!handler_.Follow()) Way::PreGameOver();  // nobody is asked to go on with a broken one
  }
  void PrepareResultData(GameResultType outcome) override { handler_.PrepareResultData(outcome); }
  int CalculateCoinBonus(GameResultType outcome) override { return handler_.CalculateCoinBonus(outcome); }
  int GetDefaultSongCoins(Difficulty difficulty) const override {
    return ChallengeEventHandler::GetDefaultSongCoins(difficulty);
  }

 private:
  ChallengeEventHandler handler_{*this};
};

class ChallengeGameController : public AsChallenge<LaneGameController> {  // notes may fall or rise
  FIELDS(ChallengeGameController, LaneGameController)
};
class ShootingChallengeGameController : public AsChallenge<ShottingGameController> {
  FIELDS(ShootingChallengeGameController, ShottingGameController)
};
class TilesHopChallengeGameController : public AsChallenge<TilesHop::TilesHopGameController> {
 public:
  int GetDefaultSongCoins(Difficulty) const override { return GameConfig.NUM_COIN_BONUS_EACH_SONG_CHALLENGE; }
  FIELDS(TilesHopChallengeGameController, TilesHop::TilesHopGameController)
};

// The conditions, with what is reached of each.
class ChallengeGameLiveUpdate : public Component {
  void Started() override;
  void Show();

  Ref<Label> txtChallengeGameInformation;

  FIELDS(ChallengeGameLiveUpdate, Component, txtChallengeGameInformation)
};

}  // namespace quorvel
