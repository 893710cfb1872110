// What others ask of the player in the lobby: to be friends, or to sing against them. A bell rings, a small
// list announces what is new, and the screen "notifications" shows all of it. Whoever accepts a match waits
// here until the other side is ready.
#pragma once
#include <set>

#include "battle/lobby/custom_battle_controller.h"

namespace quorvel {

class NewNotificationItemController : public Component {
 public:
  void Show(const INotification& notification);

 private:
  Ref<Label> txtContent;

  FIELDS(NewNotificationItemController, Component, txtContent)
};

// Each notification is announced once, however often the player comes back to the lobby.
class NewNotificationController : public Component {
 public:
  void Show(const std::vector<const INotification*>& notifications);

 private:
  Ref<Object> newNotificationPrefab;

  static inline std::set<std::string> shownNotifications;

  FIELDS(NewNotificationController, Component, newNotificationPrefab)
};

class NotificationController : public Component {
 public:
  void Listen();  // once the server knows the player

  std::vector<const INotification*> Notifications() const;  // matches first, since they wait for nobody
  Event<> onChange;

  // ---- the small list. What comes while it is hidden is announced later ----
  void EnableNewNotification();
  void DisableNewNotification();

  // ---- the player's answers. They take copies, since the lists change meanwhile ----
  void AcceptFriend(FriendInvitationNotification request);
  void DeclineFriend(FriendInvitationNotification request);
  bool OnAcceptMatch(MatchInvitationNotification invitation);  // false: there is nothing to wait for
  void OnDeclinedMatch(MatchInvitationNotification invitation);
  void CancelMatch();  // has been accepted

  Event<> OnStartingGameEvent;  // it begins
  void ClearEvent() { OnStartingGameEvent.Clear(); }

 private:
  void Destroyed() override;
  static IApplicationServer& Server() { return ApplicationServerHost::Server(); }
  static IMatchMaking& matchMaking() { return Server().MatchMaking; }
  void UpdateBoard();
  void RingBell(bool rings);
  void ForgetFriend(const std::string& invitor);
  void ForgetMatch(const std::string& game);
  static void Refuse(const MatchInvitationNotification& invitation);

  // ---- on the way to a match ----
  void AcceptMatch(const std::string& game);
  MatchInvitationNotification EndWaiting();
  void OnMatchExpired();
  void StartGameProcess();

  Ref<Object> remind;  // on the button with the bell
  Ref<Object> bell;
  Ref<Label> count;
  Ref<NewNotificationController> newNotificationController;
  Ref<Object> goingToMatch;
  Ref<PlayerUI> invitor;  // with whom
  Ref<TimerController> timerController;
  Ref<CustomBattleController> customBattleController;

  std::vector<MatchInvitationNotification> matchNotifications;
  std::vector<FriendInvitationNotification> friendNotifications;
  bool isSubscribed = false;
  std::optional<MatchInvitationNotification> acceptedMatch;
  std::vector<TimerController::Timer> timers;  // none: the server does not know of it yet

  FIELDS(NotificationController, Component, remind, bell, count, newNotificationController, goingToMatch,
         invitor, timerController, customBattleController)
};

}  // namespace quorvel
