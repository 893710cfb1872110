// The screen "friends": who sings with the player, who asks to, and who was asked. From here, one invites
// them to a battle.
#pragma once
#include <map>

#include "battle/lobby/custom_battle_controller.h"
#include "engine/widgets/button.h"
#include "engine/widgets/list_view.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// One of them. The server hears of what is tapped before the board does.
class FriendItemController : public Component {
 public:
  void Show(const Friend& somebody, bool canInvite);
  void ChangeConnection(bool isOnline);
  const std::string& FriendId() const { return inputPlayer.friendId; }

  void OnAcceptFriendButtonClicked();
  void OnBlockButtonClicked();
  void OnCancelFriendRequestButtonClicked();
  void OnInviteButtonClicked();

  Event<const Friend&> AcceptFriendEvent, DeclineFriendEvent, InviteMatchEvent;

 private:
  Ref<PlayerUI> avatar;
  Ref<Image> imgOnline;
  Ref<Object> btnInviteMatch, btnBlockFriend;
  Ref<Object> txtWaitForAccept, btnCancelFriendRequest;
  Ref<Object> btnAcceptFriend;
  Friend inputPlayer;

  FIELDS(FriendItemController, Component, avatar, imgOnline, btnInviteMatch, btnBlockFriend, txtWaitForAccept,
         btnCancelFriendRequest, btnAcceptFriend)
};

class FriendController : public Page, public ListView::Source {
 public:
  void Show(const std::string&) override { ShowBoard(); }
  void ShowBoard();
  void LoadBoard();
  void ShowSearchingPlayerModal();

 private:
  void Destroyed() override;
  Routine Load();
  void UpdateBoard(std::vector<Friend> all);
  void Redraw();
  void OnAcceptedFriend(const std::string& friendId);
  void OnDeclinedFriend(const std::string& friendId);
  void OnInviteMatch(const Friend& somebody);
  void OnConnectionChanged(const std::string& friendId, bool isOnline);

  int Count() override { return int(friends.size()); }
  const Object& Model(int) override { return *friendPrefab; }
  void Made(Object& cell) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> friendsContainer;
  Ref<Object> friendPrefab, loadingCircle;
  Ref<Button> btnRefresh;
  Ref<Object> noFriend;  // somebody says why the list is empty
  Ref<Label> txtNoFriend;
  Ref<NetworkErrorController> somethingWentWrong;

  std::vector<Friend> friends;
  bool isLoaded = false;
  std::map<std::string, bool> online;        // those whom the server was asked about
  Ref<CustomBattleController> customBattle;  // of the lobby below; elsewhere nobody can be invited

  FIELDS(FriendController, Page, friendsContainer, friendPrefab, loadingCircle, btnRefresh, noFriend,
         txtNoFriend, somethingWentWrong)
};

}  // namespace quorvel
