/*
 * Shows the lobby's notifications as rows of a list and passes the player's answers back. The
 * board finds the NotificationController in the active scene and refreshes whenever its onChange
 * fires. The list then asks the board for a row count, a prefab and a filled cell. A button on a
 * row looks up the board among its parents and answers through it, which changes the controller's
 * lists and so leads back to Refresh.
 */
#include "battle/lobby/notification_board.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/time/time_helper.h"
#include "engine/widgets/button.h"

namespace quorvel {

REGISTER(MatchInvitationNotificationController, OnAcceptButtonClicked, OnDeclineButtonClicked)
REGISTER(FriendInvitationNotificationController, OnAcceptButtonClicked, OnDeclineButtonClicked)
REGISTER(NotificationBoard)

static NotificationBoard& BoardOf(const Component& row) {
  // A row has to sit beneath a board, since the result is dereferenced unchecked.
  return *row.Owner().InParents<NotificationBoard>();
}

// ---- a match ----

// Nothing while it is new, and where the server does not say. None waits for an hour.
static std::string AgeOf(const MatchInvitationNotification& invitation) {
  // An age of 59 seconds floors to 0 minutes and gives no text, 125 seconds give 2. A creation
  // time slightly ahead of this clock gives a negative age and no text either.
  const Ticks age = TimeHelper::GetNow() - invitation.CreatedAt();
  const auto minutes = std::chrono::floor<std::chrono::minutes>(age).count();
  if (minutes < 1 || minutes >= 60) return "";
  return Translated("{0} min ago", minutes);
}

void MatchInvitationNotificationController::Show(const MatchInvitationNotification& invitation) {
  // The copy is what the buttons answer for later.
  notification = invitation;
  const SongPtr song = invitation.FindSong();
  const FoundFoe foe = invitation.ToFoundFoe();
  const auto say = [](Label& label, const char* text, const std::string& what) {
    label.SetText(Translated(text, what));
  };
  say(*txtPlayerName, "- From player: {0}", TextUtils::NameToShow(foe.name));
  // A song that this client does not find leaves the name blank. Accepting it is turned down later
  // by OnAcceptMatch.
  say(*txtSong, "- Song: {0}", song ? song->songName : "");
  say(*txtDifficulty, "- Difficulty: {0}", TranslatedName(foe.difficulty));
  say(*txtCharacter, "- Foe Character: {0}", TranslatedName(foe.character));
  txtCreated->SetText(AgeOf(invitation));
  // Both sides need the same client version. Otherwise accepting is blocked and the warning shows,
  // while declining still works.
  const bool canMeet = invitation.clientVersion == ClientVersion();
  btnAcceptInvitation->Get<Button>()->SetUsable(canMeet);
  gGameVersionWarning->SetActive(!canMeet);
}

void MatchInvitationNotificationController::OnAcceptButtonClicked() {
  NotificationBoard& board = BoardOf(*this);
  // Closes when the wait for the match has begun. After a refusal the board stays open for the
  // other rows.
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
  // Refresh also has to run without a lobby: Count is then 0 and the empty notice appears.
  if (lobby) lobby->onChange.Add(this, [this] { Refresh(); });
  notificationsContainer->SetSource(this);
  Refresh();
}

NotificationController& NotificationBoard::Answer() {
  // An answer takes its row out and the others move up, so a quick second tap could hit a
  // different notification.
  notificationsContainer->IgnoreSecondTap();
  return *lobby;
}

void NotificationBoard::Refresh() {
  notificationsContainer->Reload(true);
  noNotification->SetActive(Count() == 0);
}

const Object& NotificationBoard::Model(int row) {
  // Rows follow the order of Notifications(). With two matches and one friend request, rows 0 and
  // 1 use the match prefab and row 2 the friend prefab.
  const bool isMatch = lobby->Notifications()[std::size_t(row)]->Type() == NotificationType::MatchInvitation;
  return isMatch ? *matchNotificationPrefab : *friendNotificationPrefab;
}

void NotificationBoard::Bind(Object& cell, int row) {
  // The pointer leads into the controller's own lists and holds until they change. The rows
  // therefore copy what they are shown.
  const INotification* shown = lobby->Notifications()[std::size_t(row)];
  if (auto* match = dynamic_cast<const MatchInvitationNotification*>(shown))
    cell.Get<MatchInvitationNotificationController>()->Show(*match);
  if (auto* request = dynamic_cast<const FriendInvitationNotification*>(shown))
    cell.Get<FriendInvitationNotificationController>()->Show(*request);
}

}  // namespace quorvel
