// The lobby of battles: the scene "Battle". Here the player chooses a week, and how to find somebody to sing
// against.
#pragma once
#include "battle/lobby/custom_battle_controller.h"
#include "battle/lobby/lobby_stage.h"
#include "engine/widgets/input_field.h"
#include "ui/widgets/week_dropdown.h"

namespace quorvel {

class BattleController : public SceneController {
 public:
  // ---- the chosen week ----
  void PrevWeek() { weekDropdown->PreviousWeek(); }
  void NextWeek() { weekDropdown->NextWeek(); }
  void OnPreviewMapBtnClicked() { stage->PreviewMap(GetCurrentWeek()); }
  void OnUnlockWeekByCoinButtonClicked();

  // ---- into a battle ----
  void OnBtnFindBattleClicked() { Open(BattleSearch::ofWeek); }
  void OnBtnFindBattleRandomWeekClicked() { Open(BattleSearch::ofRandomWeek); }
  void OnQuickMatchButtonClicked() { Open(BattleSearch::ofAnything); }
  void OnCustomGameButtonClicked();

  // ---- elsewhere ----
  void OnHomeButtonClicked();
  void OnStoryModeButtonClicked();

  // ---- the player's name ----
  void ShowEditPlayerInformationPopup();
  void OnPlayerNameChanged();

 private:
  void Started() override;
  int GetCurrentWeek() const { return std::max(1, weekDropdown->GetCurrentWeek()); }
  void Open(BattleSearch search);

  // ---- the player ----
  void ReloadConfigurationAndPlayer();
  Routine LoadPlayer();
  void OnLoadedPlayerSuccessfully(Jov::Online::PlayerPtr player);
  void SyncPlayerName();
  Routine Rename(std::string name);
  void ApplyAbandonedGamePenalty();

  // ---- weeks ----
  void UpdateTrophyWeeks();
  void OnWeekChanged(int week);
  void ShowPrices(int week);
  void UnlockWeek(int week, int price);

  Ref<PlayerUI> playerUI;
  Ref<Object> playerInformationPopup;
  Ref<InputField> inputPlayerName;
  Ref<WeekDropdown> weekDropdown;
  Ref<LobbyStage> stage;
  Ref<Object> gLockWeek;  // the week is closed
  Ref<Label> txtLockWeek, txtUnlockCoin, txtNextWeek;
  Ref<Object> findBattleBtn, customBattleBtn;  // in this week
  Ref<Object> ways;                            // into others
  Ref<Object> trainingBtn;                     // against a bot
  Ref<Object> circleLoading;
  Ref<NetworkErrorController> networkErrorController, somethingWentWrong;
  Ref<CustomBattleController> customBattleController;

  FIELDS(BattleController, SceneController, playerUI, playerInformationPopup, inputPlayerName, weekDropdown,
         stage, gLockWeek, txtLockWeek, txtUnlockCoin, txtNextWeek, findBattleBtn, customBattleBtn, ways,
         trainingBtn, circleLoading, networkErrorController, somethingWentWrong, customBattleController)
};

}  // namespace quorvel
