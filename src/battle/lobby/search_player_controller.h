// The screen "search-players": somebody to be asked for friendship is found by letters of the name.
#pragma once
#include <set>

#include "engine/widgets/button.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "online/client/application_server.h"
#include "online/features/player_ui.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class SearchedPlayerItemController : public Component {
 public:
  void Show(const SearchedPlayer& found, bool canAsk);
  void OnAddFriendButtonClicked();

  Event<const SearchedPlayer&> InvitedFriendEvent;

 private:
  Ref<PlayerUI> avatar;
  Ref<Object> btnAddFriend, known;
  SearchedPlayer player;

  FIELDS(SearchedPlayerItemController, Component, avatar, btnAddFriend, known)
};

class SearchPlayerController : public Page, public ListView::Source {
 public:
  void Show(const std::string&) override;
  void SetCurrentFriends(const std::vector<Friend>& friends);  // otherwise the server is asked for them
  void OnSearchValueChanged();
  void SearchPlayer();

  Event<const SearchedPlayer&> InvitedFriendEvent;

 private:
  Routine Search();
  void ShowPlayers(std::vector<SearchedPlayer> found, const std::string& notice);
  void OnInvitedFriend(const SearchedPlayer& player);

  int Count() override { return int(players.size()); }
  const Object& Model(int) override { return *searchedPlayerPrefab; }
  void Made(Object& cell) override;
  void Bind(Object& cell, int row) override;

  Ref<InputField> inputField;
  Ref<ListView> playerContainer;
  Ref<Object> searchedPlayerPrefab, loading;
  Ref<Object> noPlayer;  // somebody says why the list is empty
  Ref<Label> txtNoPlayer;
  Ref<Button> btnSearch;

  std::vector<SearchedPlayer> players;
  std::set<std::string> currentFriends;  // ids of all who are some, ask to be or were asked
  bool hasFriends = false;               // they are known

  FIELDS(SearchPlayerController, Page, inputField, playerContainer, searchedPlayerPrefab, loading, noPlayer,
         txtNoPlayer, btnSearch)
};

}  // namespace quorvel
