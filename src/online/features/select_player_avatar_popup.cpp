/*
 * Shows the faces that a player can be known by and puts the chosen one to use. The popup keeps in
 * shown what the search lets pass, the scroller binds each entry to a PlayerAvatarItem, and a tap
 * there comes back to OnSelectAvatar. PlayerAvatars::changed redraws the big picture and the
 * cells. A picture of the device goes its own way, through PickPicture and TakePicture.
 */
#include "online/features/select_player_avatar_popup.h"

#include "content/gallery_utils.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "online/client/player_info_controller.h"
#include "selection/looks/character_select_cell.h"
#include "ui/money/buy.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/small_loading_ui.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(PlayerAvatarItem, OnClickSelectAvatar)
REGISTER(SelectPlayerAvatarPopup, OnSelectCustomAvatar, OnSearchValueChanged)

// ==== one face ====

void PlayerAvatarItem::SetInfo(const PlayerAvatarData& avatar) {
  // Cells are bound again and again, so the picture is asked for only when the face is another
  // one. The comparison needs the old data, hence it comes before the assignment.
  if (data.id != avatar.id) LatePicture::Show(*avatarImg, avatar.id);
  data = avatar;
  Owner().name = avatar.id;
  // The face in use does not count as locked, even if it is not marked as unlocked.
  const bool isLocked = !avatar.IsUnlocked() && !avatar.IsSelected();
  borderImg->picture = Assets::Load<Picture>(avatar.IsSelected() ? "ui/kit/row.on" : "ui/kit/row");
  selected->SetActive(avatar.IsSelected());
  priceTag->SetActive(isLocked);
  iconPrice->picture = PictureOfPrice(avatar.unlockType);
  priceText->SetText(avatar.price > 0 ? std::to_string(avatar.price) : Translated("FREE"));
}

void PlayerAvatarItem::OnClickSelectAvatar() {
  Owner().InParents<SelectPlayerAvatarPopup>()->OnSelectAvatar(data);
}

// ==== all of them ====

void SelectPlayerAvatarPopup::Enabled() {
  PlayerAvatars::changed.Add(*this, [this] { ShowAvatar(); });
}

void SelectPlayerAvatarPopup::Show(const std::string&) {
  playerFrameBorderUI->SetFrame(PlayerData::GetCurrentLocalFrameId());
  shown = PlayerAvatars::All();
  scroller->SetSource(this);
  ShowAvatar();
}

void SelectPlayerAvatarPopup::ShowAvatar() {
  PlayerInfoController::GetAvatarIcon(PlayerAvatars::Current(), *imgAvatar);
  scroller->Refresh();
}

void SelectPlayerAvatarPopup::OnSearchValueChanged() {
  shown = PlayerAvatars::Find(searchInputField->Text());
  scroller->Reload(false);
  nothing->SetActive(shown.empty());
}

// ==== choosing one ====

static void UnlockAndUse(const PlayerAvatarData& avatar) {
  PlayerAvatars::Unlock(avatar);
  PlayerAvatars::Use(avatar.id);
}

static bool BuyAndUse(const PlayerAvatarData& avatar) {
  return Buy(avatar.Price(), "avatar", [&] {
    // Asked again at the moment of purchase: if the face is unlocked by then, the callback returns
    // false and changes nothing.
    if (avatar.IsUnlocked()) return false;
    UnlockAndUse(avatar);
    return true;
  });
}

// A purchase that fails leaves the screen open. With an ad it closes whether or not the reward has
// come yet, so that callback holds its own copy of the avatar.
void SelectPlayerAvatarPopup::OnSelectAvatar(const PlayerAvatarData& avatar) {
  if (avatar.IsUnlocked())
    PlayerAvatars::Use(avatar.id);
  else if (avatar.unlockType == UnlockType::BY_ADS)
    ShowRewardedAd([avatar] { UnlockAndUse(avatar); });
  else if (!BuyAndUse(avatar))
    return;
  Close();
}

// The path is taken by value because the routine outlives the call that starts it. An empty fault
// means that the upload succeeded.
static Routine TakePicture(std::filesystem::path path) {
  SmallLoadingUI::Instance().ShowLoading();
  const std::string fault = co_await PlayerAvatars::Upload(path);
  SmallLoadingUI::Instance().HideLoading();
  if (!fault.empty()) ToastTranslated(fault);
}

Routine SelectPlayerAvatarPopup::PickPicture() {
  const auto path = co_await GalleryUtils::SelectImage();
  // Whatever becomes of this screen meanwhile, the picture arrives.
  if (!path.empty()) PlayerInfoController::Instance().Run(TakePicture(path));
}

void SelectPlayerAvatarPopup::OnSelectCustomAvatar() {
  if (!GalleryUtils::IsPermitted())
    return ToastTranslated("Permission denine. Please allow permission to access gallery");
  // The handle keeps a second tap from opening another choice while one is under way.
  if (!picking) picking = Run(PickPicture());
}

}  // namespace quorvel
