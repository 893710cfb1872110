/*
 * Lists the player's friends and open requests, and carries taps to the server, the list and the
 * lobby's battle panel. ShowBoard finds that panel and listens for connections; LoadBoard then
 * empties the board, and Load asks the server for everybody. A tapped row speaks to the server
 * itself and raises an event, upon which the board changes its own list without loading again. Who
 * is online is kept apart from the friends, so it outlasts each redraw until LoadBoard clears it.
 */
#include "battle/lobby/friend_controller.h"

#include "battle/lobby/search_player_controller.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/objects/world.h"
#include "engine/widgets/button.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"

namespace quorvel {

REGISTER(FriendItemController, OnAcceptFriendButtonClicked, OnBlockButtonClicked,
         OnCancelFriendRequestButtonClicked, OnInviteButtonClicked)
REGISTER(FriendController, LoadBoard, ShowSearchingPlayerModal)

static IApplicationServer& Server() { return ApplicationServerHost::Server(); }

// ==== one of them ====

void FriendItemController::Show(const Friend& somebody, bool canInvite) {
  inputPlayer = somebody;
  avatar->UpdateUI(somebody);
  const int relationship = somebody.relationship;
  btnAcceptFriend->SetActive(relationship == Friend::asks);
  txtWaitForAccept->SetActive(relationship == Friend::wasAsked);
  btnCancelFriendRequest->SetActive(relationship == Friend::wasAsked);
  btnInviteMatch->SetActive(relationship == Friend::isOne && canInvite);
  btnBlockFriend->SetActive(relationship == Friend::isOne);
}

void FriendItemController::ChangeConnection(bool isOnline) {
  imgOnline->color = isOnline ? Color(0, 1, 0) : Color(0.5f, 0.5f, 0.5f);
}

// The board shows the row anew while it hears of it: each tells of a copy.
void FriendItemController::OnAcceptFriendButtonClicked() {
  const Friend somebody = inputPlayer;
  const std::string player = BattleGameConfiguration::PlayerId();
  // The one who asked goes first here, but DeleteFriendInvitation takes the player first. Both are
  // strings, so the compiler wouldn't notice a swap.
  Server().AcceptFriendInvitation(somebody.friendId, player);
  Server().Friendship.DeleteFriendInvitation(player, somebody.friendId);
  AcceptFriendEvent(somebody);
}

// The server wants to hear first who asked the other.
static void Decline(const Friend& somebody) {
  const std::string player = BattleGameConfiguration::PlayerId(), id = somebody.friendId;
  const bool hasPlayerAsked = somebody.relationship == Friend::wasAsked;
  // Only wasAsked puts the player first. A friend of old (isOne) goes the other way, as
  // DeclineFriend(id, player).
  hasPlayerAsked ? Server().DeclineFriend(player, id) : Server().DeclineFriend(id, player);
  Server().Friendship.DeleteFriendInvitation(player, id);
}

void FriendItemController::OnCancelFriendRequestButtonClicked() {
  const Friend somebody = inputPlayer;
  Decline(somebody);
  DeclineFriendEvent(somebody);
}

void FriendItemController::OnBlockButtonClicked() {
  // The row may be gone or show somebody else by the time of the answer, so the friend is captured
  // by value. The server is told in either case, the board only if the row still exists.
  auto part = [row = Ref<FriendItemController>(this), somebody = inputPlayer] {
    CommonPopup::ins().Hide();
    Decline(somebody);
    if (row) row->DeclineFriendEvent(somebody);
  };
  CommonPopup::ins().Show("", Translated("Do you want to part from this friend?"),
                          {{Translated("Yes"), part}, {Translated("No"), {}}}, true);
}

void FriendItemController::OnInviteButtonClicked() {
  // The invitation goes out only from the callback, and is dropped if the row has gone by then.
  ShowRewardedAd([row = Ref<FriendItemController>(this), somebody = inputPlayer] {
    if (row) row->InviteMatchEvent(somebody);
  });
}

// ==== all of them ====

void FriendController::ShowBoard() {
  friendsContainer->SetSource(this);
  customBattle = World::The().ActiveScene().InChildren<CustomBattleController>(true);
  auto& changed = Server().Friendship.OnFriendConnectionChanged;
  // ShowBoard runs again on a retry; without this, every change would be handled twice.
  changed.Remove(this);
  changed.Add(this, [this](auto& id, bool isOnline) { OnConnectionChanged(id, isOnline); });
  LoadBoard();
}

void FriendController::Destroyed() { DebugLog::Log("Destroy friend"); }

void FriendController::LoadBoard() {
  StopRoutines();  // an earlier answer is of no use any more
  // With the map empty, Bind takes each friend for new, shows them as offline and asks the server
  // about them once more.
  online.clear();
  isLoaded = false;
  UpdateBoard({});
  Run(Load());
}

Routine FriendController::Load() {
  // UpdateBoard({}) has already brought up noFriend, so it is enough to change its text.
  if (GameConfig.IS_ENABLE_ONLINE_MODE == 0)
    co_return txtNoFriend->SetText(
        Translated("No letter gets out of town today. Come back when battles are on!"));
  noFriend->SetActive(false);
  loadingCircle->SetActive(true);
  btnRefresh->SetUsable(false);
  GetAllFriendsRequest request;
  request.playerId = BattleGameConfiguration::PlayerId();
  const auto answer = co_await Ask(Server().GetAllFriends, request);
  loadingCircle->SetActive(false);
  btnRefresh->SetUsable(true);
  if (answer) {
    DebugLog::Log("FriendController: GetAllFriends response received");
    // Stays false after a failure, which tells an unknown list from one that is really empty.
    isLoaded = true;
    co_return UpdateBoard(answer->friends);
  }
  DebugLog::LogError("FriendController: GetAllFriends failed");
  noFriend->SetActive(true);
  txtNoFriend->SetText(
      Translated("I didn't get through to your friends. Tap the arrow, and I'll try again!"));
  somethingWentWrong->Show([this] { ShowBoard(); });
}

// Takes its own copy, because Redraw passes in friends itself. The member must be set before
// Reload, since Count and Bind read from it.
void FriendController::UpdateBoard(std::vector<Friend> all) {
  const auto isNobody = [](const Friend& somebody) { return somebody.friendId.empty(); };
  if (std::erase_if(all, isNobody) > 0)
    DebugLog::LogError("FriendController: Found null friend in friends list");
  friends = std::move(all);
  friendsContainer->Reload(true);
  noFriend->SetActive(friends.empty());
  txtNoFriend->SetText(Translated("No friends yet? Find somebody you like, and I'll carry them a letter!"));
}

// ---- what becomes of them ----

void FriendController::OnAcceptedFriend(const std::string& friendId) {
  for (Friend& each : friends)
    if (each.friendId == friendId) each.relationship = Friend::isOne;
  Redraw();
}

void FriendController::OnDeclinedFriend(const std::string& friendId) {
  std::erase_if(friends, [&](const Friend& each) { return each.friendId == friendId; });
  Redraw();
}

void FriendController::Redraw() {
  friendsContainer->IgnoreSecondTap();
  UpdateBoard(friends);
}

void FriendController::OnInviteMatch(const Friend& somebody) {
  // The button for this shows only if customBattle was found when the row was bound. The panel
  // gets a friend of its own, independent of the list.
  customBattle->Show(std::make_shared<Friend>(somebody));
  Close();
}

void FriendController::OnConnectionChanged(const std::string& friendId, bool isOnline) {
  if (friendId.empty())
    return DebugLog::LogError("FriendController: OnConnectionChanged received null or empty friendId");
  // Noted even if no row shows this friend: one who comes online while out of sight is painted
  // green when Bind reaches them later.
  online[friendId] = isOnline;
  for (auto& row : friendsContainer->Owner().AllInChildren<FriendItemController>())
    if (row->FriendId() == friendId) row->ChangeConnection(isOnline);
}

// ---- looking for others ----

void FriendController::ShowSearchingPlayerModal() {
  const auto search = Screens::Open<SearchPlayerController>("search-players");
  // Before an answer has come, friends is empty only because nobody is known yet.
  if (isLoaded) search->SetCurrentFriends(friends);
  search->InvitedFriendEvent.Remove(this);
  search->InvitedFriendEvent.Add(this, [this](const SearchedPlayer& player) {
    friends.insert(friends.begin(), player.Asked());
    UpdateBoard(friends);
  });
}

// ---- the list ----

void FriendController::Made(Object& cell) {
  // Bind adds no handlers, so a cell that is bound again keeps just these. That's why each event
  // brings its friend along.
  const auto row = cell.Get<FriendItemController>();
  row->AcceptFriendEvent.Add(this, [this](auto& somebody) { OnAcceptedFriend(somebody.friendId); });
  row->DeclineFriendEvent.Add(this, [this](auto& somebody) { OnDeclinedFriend(somebody.friendId); });
  row->InviteMatchEvent.Add(this, [this](auto& somebody) { OnInviteMatch(somebody); });
}

void FriendController::Bind(Object& cell, int row) {
  const Friend& somebody = friends[std::size_t(row)];
  // Leaves a known state alone: an entry that is true stays true, and isNew is false. A first
  // sight stores false and asks the server, so redrawing doesn't ask twice.
  const auto [known, isNew] = online.try_emplace(somebody.friendId, false);
  const auto item = cell.Get<FriendItemController>();
  item->Show(somebody, bool(customBattle));
  item->ChangeConnection(known->second);
  if (isNew) Server().Friendship.ListenToFriendConnection(somebody.friendId);
}

}  // namespace quorvel
