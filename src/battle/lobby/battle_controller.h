// The lobby of battles: the scene "Battle". Here the player chooses a week, and how to find somebody to sing
// against.
#pragma once
#include "battle/lobby/lobby_stage.h"
#include "battle/lobby/notification_controller.h"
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
  void OnCloudSongButtonClicked() { LoadScene("CloudSong"); }

 private:
  void Started() override;
  int GetCurrentWeek() const { return std::max(1, weekDropdown->GetCurrentWeek()); }
  void Open(BattleSearch search);

  // ---- the player ----
  void SubscribeAuthentication();
  void UnsubscribeAuthentication();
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
  Ref<WeekDropdown> weekDropdown;
  Ref<LobbyStage> stage;
  Ref<Object> gLockWeek;  // its songs cannot be chosen yet
  Ref<Label> txtLockWeek, txtUnlockCoin, txtNextWeek;
  Ref<Object> findBattleBtn, customBattleBtn;  // in this week; on a song of one's choice
  Ref<Object> ways;                            // into others
  Ref<Object> trainingBtn;                     // against a bot
  Ref<Object> others;                          // what there is only with them: friends, invitations, songs
  Ref<Object> circleLoading;
  Ref<NetworkErrorController> networkErrorController, somethingWentWrong;
  Ref<CustomBattleController> customBattleController;
  Ref<NotificationController> notificationController;

  FIELDS(BattleController, SceneController, playerUI, weekDropdown, stage, gLockWeek, txtLockWeek,
         txtUnlockCoin, txtNextWeek, findBattleBtn, customBattleBtn, ways, trainingBtn, others, circleLoading,
         networkErrorController, somethingWentWrong, customBattleController, notificationController)
};

}  // namespace quorvel
