/*
 * Fills a player's badge and leads its picture through the icons of the song catalogue. UpdateUI
 * ends in UpdateAvatar, and so do the steps to the next and the previous face, so one place keeps
 * currentAvatarIndex within the list. The list is asked for anew each time; without a catalogue it
 * is empty and the picture stays as it was.
 */
#include "online/features/player_ui.h"

#include "catalogue/level_controller.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/assets/prepare.h"
#include "engine/draw/label.h"
#include "engine/draw/picture.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(PlayerUI, NextAvatar, PreviousAvatar)

void PlayerUI::UpdateUI(const BaseUser& user, std::optional<int> trophies) {
  txtPlayerName->SetText(TextUtils::NameToShow(user.name));
  txtPlayerTrophy->SetText(TextUtils::FormatThousands(trophies.value_or(user.TotalTrophy())));
  if (txtPlayerLevel) txtPlayerLevel->SetText(Translated("Lv.{0}", user.level));
  UpdateAvatar(user.avatarId);
}

void PlayerUI::UpdateNameColor(Color color) { txtPlayerName->color = color; }

static std::vector<Icon> Faces() {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  return catalogue ? catalogue->CharacterIcons() : std::vector<Icon>();
}

// Icons whose names are addresses are left out, so the result can be shorter than Faces() and its
// places need not match avatar numbers.
Answer<std::vector<PicturePtr>> PlayerUI::LoadFaces() {
  std::vector<std::string> names;
  for (const Icon& face : Faces())
    if (!LatePicture::IsAddress(face.name)) names.push_back(face.name);
  co_await Prepare(names);
  std::vector<PicturePtr> pictures;
  for (const std::string& name : names) pictures.push_back(Assets::Load<Picture>(name));
  co_return pictures;
}

// Others send their numbers: whatever comes, some face shows.
void PlayerUI::UpdateAvatar(int number) {
  const auto faces = Faces();
  if (faces.empty()) return;
  // Negative numbers become 0 and large ones wrap round: with 12 faces, 14 shows face 2.
  currentAvatarIndex = int(std::size_t(std::max(number, 0)) % faces.size());
  LatePicture::Show(*playerAvatar, faces[std::size_t(currentAvatarIndex)].name);
}

bool PlayerUI::IsMaxAvatar() const { return currentAvatarIndex + 1 >= std::ssize(Faces()); }
void PlayerUI::PreviousAvatar() {
  UpdateAvatar(IsMinAvatar() ? int(Faces().size()) - 1 : currentAvatarIndex - 1);
}

}  // namespace quorvel
