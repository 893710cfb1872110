/*
 * Looks up players by name and lets the player ask them for friendship. A search clears the list,
 * fetches the friends if they are not known yet, then asks the server and shows the answer or a
 * notice. The page is the source of its list, and Bind compares each result with currentFriends to
 * decide whether the button shows. A tap on it travels as an event from the row to the page, which
 * updates that set and passes the event on.
 */
#include "battle/lobby/search_player_controller.h"

#include "ads/analytics.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/draw/label.h"
#include "engine/objects/read_text.h"

namespace quorvel {

REGISTER(SearchedPlayerItemController, OnAddFriendButtonClicked)
REGISTER(SearchPlayerController, OnSearchValueChanged, SearchPlayer)

static IApplicationServer& Server() { return ApplicationServerHost::Server(); }

// ==== one who was found ====

void SearchedPlayerItemController::Show(const SearchedPlayer& found, bool canAsk) {
  player = found;
  avatar->UpdateUI(found.Asked());
  btnAddFriend->SetActive(canAsk);
  known->SetActive(!canAsk);
}

void SearchedPlayerItemController::OnAddFriendButtonClicked() {
  const auto& self = *BattleGameConfiguration::Instance().Player;
  // Hidden before the request goes out, so that a second tap cannot send another.
  btnAddFriend->SetActive(false);
  Server().Friendship.InviteFriend(self.playerId, self.name, player.playerId);
  // Hands out a copy, because the page refreshes its list in answer, and that can overwrite this
  // row's player while listeners still read it.
  InvitedFriendEvent(SearchedPlayer(player));
}

// ==== the search ====

void SearchPlayerController::Show(const std::string&) {
  playerContainer->SetSource(this);
  OnSearchValueChanged();
  ShowPlayers({}, Translated("Whom shall I look for? Two letters of the name are enough."));
}

void SearchPlayerController::SetCurrentFriends(const std::vector<Friend>& friends) {
  hasFriends = true;
  // Adds to the set and removes nobody, so those invited meanwhile stay in it.
  for (const Friend& each : friends) currentFriends.insert(each.friendId);
}

static std::string Wanted(const InputField& field) { return std::string(Trimmed(field.Text())); }

void SearchPlayerController::OnSearchValueChanged() {
  // Spaces at the ends do not count: " a " is one letter and leaves the button off, "ab" turns it
  // on.
  btnSearch->SetUsable(TextUtils::CountLetters(Wanted(*inputField)) >= 2);
}

void SearchPlayerController::SearchPlayer() {
  // The button's state guards the search itself, however it was called.
  if (!btnSearch->usable) return;
  btnSearch->SetUsable(false);
  StopRoutines();  // an earlier answer is of no use any more
  ShowPlayers({}, "");
  loading->SetActive(true);
  Run(Search());
}

Routine SearchPlayerController::Search() {
  SearchPlayerRequest request;
  request.playerId = BattleGameConfiguration::PlayerId();
  // Read before the first wait, so typing on does not change a search under way.
  request.keyword = Wanted(*inputField);
  request.size = GameConfig.Online.SEARCHED_PLAYER_PAGE_SIZE;
  // Friends have to be known before results are bound. If the request fails, hasFriends stays
  // false and the next search asks again.
  if (!hasFriends) {
    GetAllFriendsRequest ofPlayer;
    ofPlayer.playerId = request.playerId;
    if (const auto known = co_await Ask(Server().GetAllFriends, ofPlayer)) SetCurrentFriends(known->friends);
  }
  const auto answer = co_await Ask(Server().SearchPlayers, request);
  loading->SetActive(false);
  // The text may have changed meanwhile, so the button follows what is there now.
  OnSearchValueChanged();
  if (answer)
    ShowPlayers(answer->players, Translated("I know nobody of that name. Try fewer letters!"));
  else
    ShowPlayers({}, Translated("I didn't get through. Send me off once more!"));
}

// The notice shows when nobody was found.
void SearchPlayerController::ShowPlayers(std::vector<SearchedPlayer> found, const std::string& notice) {
  players = std::move(found);
  playerContainer->Reload(false);
  // An empty notice, as at the start of a search, keeps the empty list without comment.
  noPlayer->SetActive(players.empty() && !notice.empty());
  txtNoPlayer->SetText(notice);
}

void SearchPlayerController::OnInvitedFriend(const SearchedPlayer& player) {
  // Goes in before Refresh, since Bind reads the set to swap the button for the mark.
  currentFriends.insert(player.playerId);
  playerContainer->Refresh();
  InvitedFriendEvent(player);
  Analytics::SendDesignEvent("CustomBattleController:InviteFriend");
}

// ---- the list ----

void SearchPlayerController::Made(Object& cell) {
  // Subscribed when a cell is made, since Bind may run again for the same cell.
  cell.Get<SearchedPlayerItemController>()->InvitedFriendEvent.Add(
      this, [this](auto& player) { OnInvitedFriend(player); });
}

void SearchPlayerController::Bind(Object& cell, int row) {
  const SearchedPlayer& player = players[std::size_t(row)];
  // The player counts as known too, and so cannot ask themselves.
  const bool isKnown =
      player.playerId == BattleGameConfiguration::PlayerId() || currentFriends.contains(player.playerId);
  cell.Get<SearchedPlayerItemController>()->Show(player, !isKnown);
}

}  // namespace quorvel
