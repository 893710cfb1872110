// The panel through which every battle of the lobby begins. It looks for somebody to sing against, or waits
// for a friend. When the time is up, a bot comes.
#pragma once
#include "battle/lobby/battle_pickers.h"
#include "battle/lobby/custom_battle_inviting_controller.h"
#include "core/time/timeout_timer.h"
#include "online/client/application_server.h"
#include "online/features/player_ui.h"
#include "ui/popups/network_error_controller.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

// What the player leaves to chance.
ENUM(BattleSearch,
     ofWeek,        // the song and the side
     ofRandomWeek,  // the week, too
     ofAnything,    // even how hard it is: a quick match
     ofSong,        // only who comes
     ofInvitation)  // nothing

class CustomBattleController : public Component {
 public:
  void Show(BattleSearch of);
  void Show(UserPtr user);                             // to invite this one
  void Meet(FoundFoe foe, const std::string& gameId);  // who has invited the player
  void KeepInWeek(int week, bool allowManual);  // as long as it is open; with arrows into others, or not
  void Close();                                 // unless somebody is looked for

  void OnFindBattle();
  void OnFindBattle_WithFriend();
  void OnCancelInvitationMatch();
  void OnCancelInvitingBot();

  Event<bool> onBusy;           // somebody is looked for; false: no longer
  Event<> OnGoingToMatchEvent;  // the song is about to load: nothing may lie over the lobby any more
  void ClearEvent() { OnGoingToMatchEvent.Clear(); }

 private:
  void Enabled() override;
  void Frame() override;
  void Destroyed() override;

  // ---- what the panel shows ----
  void Open(BattleSearch of, int week);
  void CanChangeSetting(bool allow);
  void SayHowFar(const char* text);  // on the button that has begun it
  void BecomeIdle();
  void BecomeBusy();
  Routine LoadFaces();
  void ShowSomebody();

  // ---- looking for somebody ----
  Routine FindBattleRoutine();
  Routine RollWeek();
  MatchRequestPtr BuildMatchRequest(const Song& song);
  void SendMatchFindingRequest(MatchRequestPtr request);
  void SendMatchInvitation(const InvitationMatchRequest& request);
  void OnLoadSongFailed();

  // ---- what the server tells ----
  static IMatchMaking& matchMaking() { return ApplicationServerHost::Server().MatchMaking; }
  void SubscribeMatchEvents();
  void UnsubscribeMatchEvents();
  void OnFoundFoe(const std::string& gameId, const OnFoundFoeResponse& response);
  void OnStartingGame();
  void OnDeclinedMatchInvitaion(const InvitationMatchRequest& declined);
  void EndInvitation();

  // ---- a bot instead ----
  using Timer = TimerController::Timer;
  void StopTimer(Timer& timer);
  void OnFindingFoeTimeOut();
  void OnBotIsLate();
  Routine OnFindBattle_fake();
  void PickAnything();

  Routine StartGameRoutine(SongPtr song, CharacterSide foeSide, Difficulty difficulty);

  Ref<PlayerUI> playerUI, foeUI;
  Ref<Object> inviting;  // says what the one who is invited is to the player
  Ref<Object> btnFindBattle, btnInviteBattle, closeButton;
  Ref<CustomBattleInvitingController> waitingForAcceptation;
  Ref<NetworkErrorController> somethingWentWrong;
  Ref<CustomBattleWeekController> customBattleWeekController;
  Ref<CustomBattleSongController> customBattleSongController;
  Ref<CustomBattleCharacterController> customBattleCharacterController;
  Ref<CustomBattleDifficultyController> customBattleDifficultyController;
  Ref<TimerController> timerController;

  BattleSearch search = BattleSearch::ofWeek;
  UserPtr inviteeUser;  // none: anybody may come
  bool isSearching = false, isInviting = false;
  bool mayChangeWeek = true;
  float sinceLastFace = 0;        // while one face after the other shows
  std::vector<PicturePtr> faces;  // kept at hand for that
  Timer searchTimer, botTimer;
  RoutineHandle botSearch;

  FIELDS(CustomBattleController, Component, playerUI, foeUI, inviting, btnFindBattle, btnInviteBattle,
         closeButton, waitingForAcceptation, somethingWentWrong, customBattleWeekController,
         customBattleSongController, customBattleCharacterController, customBattleDifficultyController,
         timerController)
};

}  // namespace quorvel
