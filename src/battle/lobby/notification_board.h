// The screen "notifications": whatever others ask of the player, with two answers each.
#pragma once
#include "battle/lobby/notification_controller.h"
#include "engine/widgets/list_view.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// One row for an invitation to a match. Its buttons send the stored copy, so the answer does not
// depend on the row's place in a list that may have changed since.
class MatchInvitationNotificationController : public Component {
 public:
  void Show(const MatchInvitationNotification& invitation);
  void OnAcceptButtonClicked();
  void OnDeclineButtonClicked();

 private:
  Ref<Label> txtPlayerName, txtSong, txtDifficulty, txtCharacter;
  Ref<Label> txtCreated;            // how long it has been waiting
  Ref<Object> gGameVersionWarning;  // the two could not meet
  Ref<Object> btnAcceptInvitation;

  MatchInvitationNotification notification;

  FIELDS(MatchInvitationNotificationController, Component, txtPlayerName, txtSong, txtDifficulty,
         txtCharacter, txtCreated, gGameVersionWarning, btnAcceptInvitation)
};

// One row for a friend request. Unlike accepting a match, neither answer closes the board.
class FriendInvitationNotificationController : public Component {
 public:
  void Show(const FriendInvitationNotification& request);
  void OnAcceptButtonClicked();
  void OnDeclineButtonClicked();

 private:
  Ref<Label> txtPlayerName;

  FriendInvitationNotification notification;

  FIELDS(FriendInvitationNotificationController, Component, txtPlayerName)
};

// The page is the source of its own list. It stores no notifications but reads them from the
// lobby's controller each time, so the two cannot drift apart.
class NotificationBoard : public Page, public ListView::Source {
 public:
  void Show(const std::string& about) override;
  // Needs a lobby. Rows exist only while there is one, so their buttons may call this.
  NotificationController& Answer();  // one of them

 private:
  void Refresh();
  // Zero without a lobby leaves the list no row for which to call Model or Bind, which both
  // dereference it.
  int Count() override { return lobby ? int(lobby->Notifications().size()) : 0; }
  const Object& Model(int row) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> notificationsContainer;
  Ref<Object> matchNotificationPrefab, friendNotificationPrefab;
  Ref<Object> noNotification;

  Ref<NotificationController> lobby;  // none: nobody can be invited elsewhere

  FIELDS(NotificationBoard, Page, notificationsContainer, matchNotificationPrefab, friendNotificationPrefab,
         noNotification)
};

}  // namespace quorvel
