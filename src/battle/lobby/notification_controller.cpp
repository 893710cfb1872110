/*
 * Collects match invitations and friend requests from the server, announces them in the lobby and
 * carries out the player's answers. Listen subscribes once; from then on each change of the lists
 * goes through UpdateBoard, which renews the counter, the bell, the small list and whoever listens
 * to onChange. Accepting a match sets acceptedMatch, downloads the song and then tells the server.
 * The wait ends through EndWaiting, either in a battle or in a refusal, and acceptedMatch and
 * timers show how far it has got.
 */
#include "battle/lobby/notification_controller.h"

#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "engine/motion/tween.h"
#include "engine/objects/json.h"
#include "stage/shakes.h"
#include "ui/popups/toast_manager.h"
#include "ui/widgets/reveal.h"

namespace quorvel {

REGISTER(NewNotificationItemController)
REGISTER(NewNotificationController)
REGISTER(NotificationController, CancelMatch)

// ==== what is new ====

void NewNotificationItemController::Show(const INotification& notification) {
  txtContent->SetText(notification.Message());
  Owner().SetActive(true);
  // The item stays for 5 seconds and shrinks for 0.4, after which its place is free for another.
  ScaleTo(Owner(), 0, 0.4f).After(5).Ended(this, [this] { Owner().Destroy(); });
}

// The screen has them all. Here there is room for a few.
void NewNotificationController::Show(const std::vector<const INotification*>& notifications) {
  constexpr std::size_t most = 3;
  // Returning before anything is marked as shown lets hidden notifications be announced later.
  if (!Owner().IsActive()) return;
  for (const INotification* notification : notifications) {
    // Marking comes before the check for room. If five new ones arrive at an empty list, three
    // appear and the other two count as announced as well.
    const bool isNew = shownNotifications.insert(notification->Identifier()).second;
    if (!isNew || Owner().Children().size() >= most) continue;
    Object& item = Object::Copy(*newNotificationPrefab, &Owner());
    item.Get<NewNotificationItemController>()->Show(*notification);
  }
}

// ==== what has come ====

void NotificationController::Listen() {
  if (std::exchange(isSubscribed, true)) return;
  const std::string player = BattleGameConfiguration::PlayerId();
  customBattleController->onBusy.Add(
      this, [this](bool isBusy) { isBusy ? DisableNewNotification() : EnableNewNotification(); });
  matchMaking().OnMatchInvitations.Add(this, [this](auto& all) {
    // The server's list replaces the old one whole, so withdrawn invitations disappear too.
    matchNotifications = all;
    UpdateBoard();
  });
  matchMaking().OnInvitationCrossed.Add(this, [this](auto& invitation) {
    // The player's own invitation is taken back first, then the other side's is accepted in its
    // place.
    customBattleController->OnCancelInvitationMatch();
    OnAcceptMatch(invitation);
  });
  Server().Friendship.OnFriendInvitations.Add(this, [this](auto& all) {
    friendNotifications = all;
    UpdateBoard();
  });
  // Asked for after the handlers are in place, so that a list that arrives at once is not missed.
  Server().Friendship.ListenToInvitation(player);
  matchMaking().ListenToInvitation(player);
}

std::vector<const INotification*> NotificationController::Notifications() const {
  // The pointers lead into the two member lists and are good until one of those changes.
  std::vector<const INotification*> all;
  for (auto& invitation : matchNotifications) all.push_back(&invitation);
  for (auto& request : friendNotifications) all.push_back(&request);
  return all;
}

void NotificationController::EnableNewNotification() {
  // Has to be active first, because Show does nothing on an inactive owner.
  newNotificationController->Owner().SetActive(true);
  newNotificationController->Show(Notifications());
}
void NotificationController::DisableNewNotification() { newNotificationController->Owner().SetActive(false); }

void NotificationController::UpdateBoard() {
  const auto all = Notifications();
  remind->SetActive(!all.empty());
  count->SetText(std::to_string(all.size()));
  RingBell(!all.empty());
  newNotificationController->Show(all);
  onChange();
}

void NotificationController::RingBell(bool rings) {
  const auto shaking = bell->Get<ShakeRandom>();
  // The shake component itself tells whether the bell rings, so repeated updates neither add a
  // second one nor restart it.
  if (bool(shaking) == rings) return;
  if (rings) {
    bell->Add<ShakeRandom>();
  } else {
    // The tween ends before its component goes, and the bell is set upright because the shake may
    // stop at a tilt.
    Tweens::Stop(*shaking);
    bell->RemoveNow(*shaking);
    bell->rotation = 0;
  }
}

void NotificationController::ForgetFriend(const std::string& invitor) {
  // Drops the request here at once instead of waiting for the server's next list.
  std::erase_if(friendNotifications, [&](auto& request) { return request.invitorId == invitor; });
  UpdateBoard();
}

void NotificationController::ForgetMatch(const std::string& game) {
  std::erase_if(matchNotifications, [&](auto& invitation) { return invitation.gameId == game; });
  UpdateBoard();
}

// ==== the player's answers ====

void NotificationController::AcceptFriend(FriendInvitationNotification request) {
  const std::string player = BattleGameConfiguration::PlayerId();
  Server().AcceptFriendInvitation(request.invitorId, player);
  Server().Friendship.DeleteFriendInvitation(player, request.invitorId);
  ForgetFriend(request.invitorId);
}

void NotificationController::DeclineFriend(FriendInvitationNotification request) {
  const std::string player = BattleGameConfiguration::PlayerId();
  Server().DeclineFriend(request.invitorId, player);
  Server().Friendship.DeleteFriendInvitation(player, request.invitorId);
  ForgetFriend(request.invitorId);
}

void NotificationController::Refuse(const MatchInvitationNotification& invitation) {
  matchMaking().RemoveInvitation(invitation.invitorId, BattleGameConfiguration::PlayerId());
}

void NotificationController::OnDeclinedMatch(MatchInvitationNotification invitation) {
  Refuse(invitation);
  ForgetMatch(invitation.gameId);
}

bool NotificationController::OnAcceptMatch(MatchInvitationNotification invitation) {
  const SongPtr song = invitation.FindSong();
  // One match at a time: while one is accepted, a second is turned down with the same message.
  if (!song || acceptedMatch) {
    LogError("NotificationController.OnAcceptMatch: cannot accept " + ToJson(invitation));
    ToastTranslated("This song cannot be played.");
    return false;
  }
  // Taken before the invitation is moved from below.
  const FoundFoe foe = invitation.ToFoundFoe();
  invitor->UpdateUI(foe);
  goingToMatch->Get<Reveal>()->Show();
  acceptedMatch = std::move(invitation);
  // Remembers the game's id, because the download may end when this match is no longer the
  // accepted one.
  auto accept = [this, game = acceptedMatch->gameId] { AcceptMatch(game); };
  song->DownloadAsset(*this, foe.difficulty, accept, [accept] {
    LogError("NotificationController.OnAcceptMatch: Failed to download song assets");
    accept();  // there is another try when the song begins
  });
  return true;
}

// ==== on the way to a match ====

// Everything is ready before the server hears of it: it may start the game at once.
void NotificationController::AcceptMatch(const std::string& game) {
  constexpr float patience = 15;  // then the game begins, whether the server has said so or not
  // A late download finds no accepted match after a cancel, or a different id after another was
  // accepted. Timers that are already set mean that this step has been done.
  if (!acceptedMatch || acceptedMatch->gameId != game || !timers.empty()) return;
  const MatchInvitationNotification match = *acceptedMatch;
  matchMaking().OnStartingGame.Add(this, [this] { StartGameProcess(); });
  matchMaking().OnFoeQuitGame.Add(this, [this] { OnMatchExpired(); });
  const auto expiry = std::make_shared<TimedValueEvent<MatchInvitationNotification>>(
      GameConfig.Online.MATCH_INVITATION_EXPIRATION_TIMEOUT_SECONDS, match);
  expiry->AddListener(*this, [this](auto&) { OnMatchExpired(); });
  timerController->AddTimer(expiry);
  expiry->Start();
  // Both timers are kept so that EndWaiting can remove them. Whichever fires first decides:
  // patience starts the game, expiry calls it off.
  timers = {timerController->Wait(patience, [this] { StartGameProcess(); }), expiry};
  ForgetMatch(game);
  const auto& player = *BattleGameConfiguration::Instance().Player;
  matchMaking().AcceptInvitation(game, match.invitorId, player.playerId, player.favoriteCharacter);
}

MatchInvitationNotification NotificationController::EndWaiting() {
  // Needs an accepted match, since it is dereferenced at the end. Taking off the handlers and
  // timers keeps a late signal from starting or cancelling the match a second time.
  matchMaking().OnStartingGame.Remove(this);
  matchMaking().OnFoeQuitGame.Remove(this);
  for (auto& timer : std::exchange(timers, {})) timerController->RemoveTimer(timer);
  goingToMatch->Get<Reveal>()->Hide();
  return *std::exchange(acceptedMatch, {});
}

// Nobody shall wait for a player who has left.
void NotificationController::Destroyed() {
  // Tells the server and leaves the widgets alone, as the component is going away.
  if (acceptedMatch) Refuse(*acceptedMatch);
}

void NotificationController::CancelMatch() {
  // EndWaiting hands over the match and clears it, so a second cancel does nothing.
  if (acceptedMatch) OnDeclinedMatch(EndWaiting());
}

void NotificationController::OnMatchExpired() {
  CancelMatch();
  ToastTranslated("The match is off.");
}

// From here on it is a battle like any other.
void NotificationController::StartGameProcess() {
  // A battle cannot start from a scene that is being left, so the match is refused and the other
  // side is not kept waiting.
  if (Owner().InParents<SceneController>()->IsLeaving()) return CancelMatch();
  // The wait is wound up before listeners hear of the start and before Meet takes over.
  const MatchInvitationNotification match = EndWaiting();
  OnStartingGameEvent();
  customBattleController->Meet(match.ToFoundFoe(), match.gameId);
}

}  // namespace quorvel
