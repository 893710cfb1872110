// The screen "player-avatar": the player chooses a picture to be known by. Most faces have to be opened
// first: their row says whether for an ad, for coins or for a gem.
#pragma once
#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "online/features/player_avatars.h"
#include "online/features/player_frame_border_ui.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

namespace quorvel {

// One face.
class PlayerAvatarItem : public Component {
 public:
  void SetInfo(const PlayerAvatarData& avatar);
  void OnClickSelectAvatar();

 private:
  Ref<Image> avatarImg, borderImg;
  Ref<Object> selected;  // marks the one that the player has
  Ref<Object> priceTag;  // of one that is locked
  Ref<Image> iconPrice;
  Ref<Label> priceText;

  PlayerAvatarData data;

  FIELDS(PlayerAvatarItem, Component, avatarImg, borderImg, selected, priceTag, iconPrice, priceText)
};

class SelectPlayerAvatarPopup : public Page, public ListView::Source {
 public:
  void Show(const std::string& about) override;
  void OnSelectAvatar(const PlayerAvatarData& avatar);
  void OnSelectCustomAvatar();  // a picture of this device
  void OnSearchValueChanged();

 private:
  void Enabled() override;
  void ShowAvatar();
  Routine PickPicture();

  int Count() override { return int(shown.size()); }
  int Columns(int) override { return PlayerAvatars::inRow; }
  const Object& Model(int) override { return *playerAvatarItem; }
  void Bind(Object& cell, int row) override { cell.Get<PlayerAvatarItem>()->SetInfo(shown[row]); }

  std::vector<PlayerAvatarData> shown;  // what the search lets pass
  RoutineHandle picking;

  Ref<Image> imgAvatar;
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;
  Ref<Object> playerAvatarItem;  // the model of a face
  Ref<ListView> scroller;
  Ref<InputField> searchInputField;
  Ref<Object> nothing;  // says that no face is called so

  FIELDS(SelectPlayerAvatarPopup, Page, imgAvatar, playerFrameBorderUI, playerAvatarItem, scroller,
         searchInputField, nothing)
};

}  // namespace quorvel
