#include "battle/lobby/notification_board.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/widgets/button.h"

namespace quorvel {

REGISTER(MatchInvitationNotificationController, OnAcceptButtonClicked, OnDeclineButtonClicked)
REGISTER(FriendInvitationNotificationController, OnAcceptButtonClicked, OnDeclineButtonClicked)
REGISTER(NotificationBoard)

static NotificationBoard& BoardOf(const Component& row) {
  return *row.Owner().InParents<NotificationBoard>();
}

// ---- a match ----

void MatchInvitationNotificationController::Show(const MatchInvitationNotification& invitation) {
  notification = invitation;
  const SongPtr song = invitation.FindSong();
  const FoundFoe foe = invitation.ToFoundFoe();
  const auto say = [](Label& label, const char* text, const std::string& what) {
    label.SetText(Translated(text, what));
  };
  say(*txtPlayerName, "- From player: {0}", TextUtils::NameToShow(foe.name));
  say(*txtSong, "- Song: {0}", song ? song->songName : "");
  say(*txtDifficulty, "- Difficulty: {0}", TranslatedName(foe.difficulty));
  say(*txtCharacter, "- Foe Character: {0}", TranslatedName(foe.character));
  const bool canMeet = invitation.clientVersion == ClientVersion();
  btnAcceptInvitation->Get<Button>()->SetUsable(canMeet);
  gGameVersionWarning->SetActive(!canMeet);
}

void MatchInvitationNotificationController::OnAcceptButtonClicked() {
  NotificationBoard& board = BoardOf(*this);
  if (board.Answer().OnAcceptMatch(notification)) board.Close();
}

void MatchInvitationNotificationController::OnDeclineButtonClicked() {
  BoardOf(*this).Answer().OnDeclinedMatch(notification);
}

// ---- a friend ----

void FriendInvitationNotificationController::Show(const FriendInvitationNotification& request) {
  notification = request;
  txtPlayerName->SetText(TextUtils::NameToShow(request.invitorName));
}

void FriendInvitationNotificationController::OnAcceptButtonClicked() {
  BoardOf(*this).Answer().AcceptFriend(notification);
}

void FriendInvitationNotificationController::OnDeclineButtonClicked() {
  BoardOf(*this).Answer().DeclineFriend(notification);
}

// ---- all of them ----

void NotificationBoard::Show(const std::string&) {
  lobby = World::The().ActiveScene().InChildren<NotificationController>();
  if (lobby) lobby->onChange.Add(this, [this] { Refresh(); });
  notificationsContainer->SetSource(this);
  Refresh();
}

NotificationController& NotificationBoard::Answer() {
  notificationsContainer->IgnoreSecondTap();
  return *lobby;
}

void NotificationBoard::Refresh() {
  notificationsContainer->Reload(true);
  noNotification->SetActive(Count() == 0);
}

static float HeightOf(const Object& row) { return row.Get<RectTransform>()->Size().y; }
float NotificationBoard::Size(int row) {
  return HeightOf(Kind(row) == 0 ? *matchNotificationPrefab : *friendNotificationPrefab);
}

void NotificationBoard::Build(Object& cell, int kind) {
  Object::Copy(kind == 0 ? *matchNotificationPrefab : *friendNotificationPrefab, &cell).SetActive(true);
}

void NotificationBoard::Bind(Object& cell, int row) {
  if (Kind(row) == 0)
    cell.InChildren<MatchInvitationNotificationController>(true)->Show(lobby->MatchNotifications()[row]);
  else
    cell.InChildren<FriendInvitationNotificationController>(true)->Show(
        lobby->FriendNotifications()[row - Matches()]);
}

}  // namespace quorvel
