// How a food run went: the plates that were eaten pile up, and are counted against the best run.
#pragma once
#include "hud/game_result_scene_controller.h"
#include "hud/jov_game_result.h"

namespace quorvel {

class JOVGameResultFood : public JOVGameResult {
  Routine RevealResult() override;
  void SetupButtons() override;
  Routine PileUp(int plates);

  Ref<Object> plate;  // the lowest one of the pile
  float plateHeight = 26;
  int highestPile = 14;

  FIELDS(JOVGameResultFood, JOVGameResult, plate, plateHeight, highestPile)
};

// It is no song that was won or lost, so nobody else hears of it.
class FoodGameResultController : public GameResultSceneController {
  void OnResultSceneStarted() override;

  Ref<Object> result;

  FIELDS(FoodGameResultController, GameResultSceneController, result)
};

}  // namespace quorvel
