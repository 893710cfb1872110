// The lobby of battles: the scene "Battle". Here the player chooses a week, and how to find somebody to sing
// against.
#pragma once
#include "battle/lobby/lobby_stage.h"
#include "battle/lobby/notification_controller.h"
#include "ui/widgets/week_dropdown.h"

namespace quorvel {

class BattleController : public SceneController {
 public:
  static inline int weekOfStory = 0;  // from which the player comes: battles keep to it. 0: from elsewhere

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

  // ---- alone, as in the story: while no server knows the player, so that nobody can be met ----
  void OnTrainingButtonClicked();
  void OnAdsTrainingButtonClicked();

  // ---- elsewhere ----
  void OnHomeButtonClicked();
  void OnStoryModeButtonClicked();
  void OnCloudSongButtonClicked() { LoadScene("CloudSong"); }

 private:
  void Started() override;
  int GetCurrentWeek() const { return std::max(1, weekDropdown->GetCurrentWeek()); }
  void Open(BattleSearch search);
  void Search(BattleSearch search);
  void AskForNameOnce(std::function<void()> then);

  // ---- the player ----
  void SubscribeAuthentication();
  void UnsubscribeAuthentication();
  void ReloadConfigurationAndPlayer();
  Routine LoadPlayer();
  Routine SayThatItAsks();
  void OnLoadedPlayerSuccessfully(Jov::Online::PlayerPtr player);
  void SyncPlayerName();
  Routine Rename(std::string name);
  Routine TellUnheardBattles();
  void OnBattleHeard();
  void ApplyAbandonedGamePenalty();

  // ---- weeks ----
  void ShowWeeks(std::function<void(int)> show);  // each that is chosen from now on
  void OfferTraining(int week);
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
  Ref<Object> trainingBtn, gAdsTraining;       // alone in this week; the other one for an ad, if it is closed
  Ref<DifficultyController> difficultyController;
  Ref<Object> trainer;                // a bot, for any song
  Ref<Object> others;                 // what there is only with them: friends, invitations, songs
  Ref<Object> circleLoading, asking;  // while the server thinks; before it knows the player
  Ref<NetworkErrorController> networkErrorController, somethingWentWrong;
  Ref<CustomBattleController> customBattleController;
  Ref<NotificationController> notificationController;

  int keptWeek = 0;

  FIELDS(BattleController, SceneController, playerUI, weekDropdown, stage, gLockWeek, txtLockWeek,
         txtUnlockCoin, txtNextWeek, findBattleBtn, customBattleBtn, ways, trainingBtn, gAdsTraining,
         difficultyController, trainer, others, circleLoading, asking, networkErrorController,
         somethingWentWrong, customBattleController, notificationController)
};

}  // namespace quorvel
