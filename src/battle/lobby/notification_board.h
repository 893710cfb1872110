// The screen "notifications": whatever others ask of the player, with two answers each.
#pragma once
#include "battle/lobby/notification_controller.h"
#include "engine/widgets/list_view.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class MatchInvitationNotificationController : public Component {
 public:
  void Show(const MatchInvitationNotification& invitation);
  void OnAcceptButtonClicked();
  void OnDeclineButtonClicked();

 private:
  Ref<Label> txtPlayerName, txtSong, txtDifficulty, txtCharacter;
  Ref<Object> gGameVersionWarning;  // the two could not meet
  Ref<Object> btnAcceptInvitation;

  MatchInvitationNotification notification;

  FIELDS(MatchInvitationNotificationController, Component, txtPlayerName, txtSong, txtDifficulty,
         txtCharacter, gGameVersionWarning, btnAcceptInvitation)
};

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

// Invitations to matches come first, since they wait for nobody.
class NotificationBoard : public Page, public ListView::Source {
 public:
  void Show(const std::string& about) override;
  NotificationController& Answer();  // one of them

 private:
  void Refresh();
  int Matches() const { return int(lobby->MatchNotifications().size()); }
  int Count() override { return lobby ? Matches() + int(lobby->FriendNotifications().size()) : 0; }
  float Size(int row) override;
  int Kind(int row) override { return row < Matches() ? 0 : 1; }
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> notificationsContainer;
  Ref<Object> matchNotificationPrefab, friendNotificationPrefab;
  Ref<Object> noNotification;

  Ref<NotificationController> lobby;  // none: nobody can be invited elsewhere

  FIELDS(NotificationBoard, Page, notificationsContainer, matchNotificationPrefab, friendNotificationPrefab,
         noNotification)
};

}  // namespace quorvel
