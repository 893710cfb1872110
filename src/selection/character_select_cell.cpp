/*
 * Draws one look and its marks as CharacterSelect tells it to. It decides nothing itself: a tap
 * only passes the id that Show stored up to the list.
 */
#include "selection/character_select_cell.h"

#include "core/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/widgets/late_picture.h"
#include "selection/character_select.h"

namespace quorvel {

REGISTER(CharacterSelectCell, OnClick)

void CharacterSelectCell::Show(const CustomObjectResource& look) {
  characterModel = look.id;
  Owner().name = look.id;
  LatePicture::Show(*image, look.iconSprite);
  txtName->SetText(look.GetDisplayName());
}

void CharacterSelectCell::UpdateStatus(bool isLocked, bool isPreviewed, bool isInUse) {
  gLock->SetActive(isLocked);
  gSelect->SetActive(isPreviewed);
  gInUse->SetActive(isInUse);
  // Set in both cases, because a cell can be bound again to another look, or its look be unlocked.
  background->picture = Assets::Load<Picture>(isLocked ? "ui/kit/row.locked" : "ui/kit/row");
}

// Needs a CharacterSelect among its parents, as the result is used unchecked.
void CharacterSelectCell::OnClick() { Owner().InParents<CharacterSelect>()->OnCellClick(characterModel); }

}  // namespace quorvel
