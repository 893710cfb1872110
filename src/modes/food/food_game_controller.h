// A food run: a row of covered plates, and a song under each cover. Whoever sings a piece of it with the
// neighbour who comes along finds something to eat, which gives back a little of the strength that mistakes
// take. The run ends with the last of it. One counts the plates.
#pragma once
#include "lanes/lane_game_controller.h"
#include "modes/food/disk.h"
#include "modes/food/food_rules.h"

namespace quorvel {

class Scenery;

class FoodGameController : public LaneGameController {
 public:
  bool IsChoosing() const;  // among the plates
  bool IsSinging() const { return bool(currentDisk_); }
  const std::vector<Ref<Disk>>& Disks() const { return disks; }
  int Round() const;            // of the difficulties, from 0 on
  float CostOfMistake() const;  // in the present song, or in the next one

  // ---- the run ----
  void Created() override;
  void initGame(SongPtr song, const std::string& text, int number) override;
  void FitCameraToScreen() override;
  Routine PlayStartAnimations() override;
  void SkipAnimation() override;
  void ResumeGame() override;
  void DebugNextGame(int index) override;

  // ---- a plate ----
  void OnDiskClicked(Disk& disk);
  void OnDownloadSongFail() override;
  void ShowWinResult() override;

  // ---- its song: only the singers are seen of the stage, and only mistakes count for health ----
  void OnMapLoaded(MapData& map) override;
  void OnGameReady() override;
  void StartIntro() override;
  void AddTick(MapData& map) override;
  Routine LoadMyPlayer(Ref<MapData> others) override;
  Routine LoadOPPlayer(Ref<MapData> others) override;
  Routine LoadGirlfriendCharacter(Ref<MapData>) override { co_return; }
  void LoadDifficultyConfig(Difficulty difficulty) override;
  void ProcessMiss(const Hit& hit) override;
  void FocusCharacter(Ref<Character>) override {}
  void ShowField(bool shown) override;
  void PlayBoxTouchedEffectText(const Hit& hit) override;
  void HandleTouchSuccessNote(const Hit&) override {}

  // ---- the end. Nothing is won but the run itself ----
  void KeepWin() override {}
  bool IsUnDying() const override { return false; }
  void ShowGameOver() override;
  void Revival(bool half) override;
  void GoToResultScreen(GameResultType outcome) override;
  void PrepareResultData(GameResultType outcome) override;
  void GrantCoinBonus(GameResultType) override {}
  void PushFinishedGameActivity() override {}
  void PushGameActivity() override {}

 private:
  void OpenKitchen();
  void DealSongToDisk(Disk& disk);
  void OpenDisk(Disk& disk);
  Routine EatFood(Ref<Disk> disk);
  Routine PlayVideo(Ref<Object> video);
  void ClearTable();
  float PlaceBehindDisk(float side) const;  // -1: on the left
  Food GetFood(const MapData& map) const;
  int CalculateFoodHealth() const;

  std::vector<Ref<Disk>> disks;
  std::vector<Food> listFoodDefault;
  std::shared_ptr<FoodList> foodList;                                // in place of them
  Ref<Character> defaultPlayer;                                      // sings in every song of the run
  Ref<Object> guests;                                                // where those stand who come along
  Ref<Object> videoPlayerEnter, videoPlayerEat, videoPlayerEndGame;  // shown before, between and after songs
  Ref<Scenery> kitchen;
  ClipPtr kitchenMusic;  // until the first song; after that, each goes on without its singers

  SongBag songBag_;
  int dealCount_ = 0;
  Ref<Disk> currentDisk_;  // whose song loads or is sung
  Ref<Character> guest_;
  float healthLeft_ = 0;  // by the song before
  RoutineHandle entry_;

  FIELDS(FoodGameController, LaneGameController, disks, listFoodDefault, foodList, defaultPlayer, guests,
         videoPlayerEnter, videoPlayerEat, videoPlayerEndGame, kitchen, kitchenMusic)
};

}  // namespace quorvel
