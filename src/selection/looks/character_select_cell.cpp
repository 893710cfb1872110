/*
 * Paints one entry of a list of looks from its own copy of the look, and hands taps back to the
 * list. Show has to come first, because UpdateStatus, Id and both click handlers read that copy.
 * UpdateStatus is told by its caller whether the look is locked, previewed or in use, and can be
 * called again whenever that changes. Clicks go to the ShowsLooks found among the cell's parents,
 * so a cell has to stand below one.
 */
#include "selection/looks/character_select_cell.h"

#include "content/custom_character_list.h"
#include "content/look_kinds.h"
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "engine/assets/assets.h"
#include "engine/motion/tween.h"
#include "engine/widgets/late_picture.h"
#include "ui/popups/download_manager.h"

namespace quorvel {

REGISTER(CharacterSelectCell, OnClick, OnClickDownloadButton)

PicturePtr PictureOfPrice(UnlockType type) {
  // Has to sort the types as TextOfPrice does, or picture and words disagree. Both treat whatever
  // is not coin, gem or event as an ad.
  switch (type) {
    case UnlockType::BY_COIN: return Assets::Load<Picture>("ui/icons/coin");
    case UnlockType::BY_GEM: return Assets::Load<Picture>("ui/icons/gem");
    case UnlockType::BY_EVENT: return Assets::Load<Picture>("ui/icons/calendar");
    default: return Assets::Load<Picture>("ui/icons/video");
  }
}

std::string TextOfPrice(const CustomObjectResource& look) {
  switch (look.UnlockTypeRuntime) {
    case UnlockType::BY_COIN:
    case UnlockType::BY_GEM: return std::to_string(look.Price());
    case UnlockType::BY_EVENT: return Translated("Event");
    default: return Translated("Ad");
  }
}

void CharacterSelectCell::Show(const CustomObjectResource& look) {
  // Compares before `shown` is overwritten, so a cell given a look with the same picture does not
  // ask for it again.
  if (shown.iconSprite != look.iconSprite) LatePicture::Show(*image, look.iconSprite);
  shown = look;
  Owner().name = look.id;
  txtName->SetText(look.GetDisplayName());
}

// The player's own singers stand in the lists of all parts.
static std::optional<Look> PartOf(const CustomObjectResource& look) {
  return look.prefabFolder == CustomCharacterList::folder ? GetSelectedCharacterType(look.id) : std::nullopt;
}

void CharacterSelectCell::UpdateStatus(bool isLocked, bool isPreviewed, bool isInUse) {
  const auto part = PartOf(shown);
  // A part past the end of typeSprites gets no sign: with three pictures, part 3 hides it instead
  // of reading beyond the vector.
  const bool hasSign = part && int(*part) < std::ssize(typeSprites);
  imageType->Owner().Parent()->SetActive(hasSign);
  if (hasSign) imageType->picture = typeSprites[std::size_t(*part)];
  gInUse->SetActive(isInUse);
  currency->Owner().SetActive(isLocked);
  if (isLocked) currency->picture = PictureOfPrice(shown.UnlockTypeRuntime);
  // A singer of the player's own that has any part reads "In use" even in the list of another
  // part, where isInUse is false and gInUse stays hidden.
  status->SetText(isLocked ? TextOfPrice(shown) : Translated(isInUse || part ? "In use" : "Yours"));
  const char* look = isPreviewed ? "ui/kit/row.on" : isLocked ? "ui/kit/row.locked" : "ui/kit/row";
  background->picture = Assets::Load<Picture>(look);
  // Button and loading icon exclude each other, and a look that is already downloaded shows
  // neither.
  const bool canBeFetched = GameConfig.ENABLE_DOWNLOAD_CHARACTER_BUTTON >= 1 && !shown.IsDownloaded();
  const bool isOnItsWay = canBeFetched && DownloadManager::Instance().IsDownloadingCharacter(shown);
  downloadButton->SetActive(canBeFetched && !isOnItsWay);
  iconLoading->SetActive(isOnItsWay);
}

// Once the eye comes back from the preview, which cheers first.
void CharacterSelectCell::OnUnlock() {
  onUnlock();
  Tweens::Finish(image);
  PunchScale(image, {1.1f, 1.1f}, 0.5f).After(1.5f);
}

void CharacterSelectCell::OnClick() { Owner().InParents<ShowsLooks>()->OnCellClick(shown.id); }
void CharacterSelectCell::OnClickDownloadButton() { Owner().InParents<ShowsLooks>()->Download(shown); }

}  // namespace quorvel
