#include "online/features/player_ui.h"

#include "catalogue/level_controller.h"
#include "core/format.h"
#include "core/texts/text_utils.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(PlayerUI, NextAvatar, PreviousAvatar)

void PlayerUI::UpdateUI(const BaseUser& user, int trophies) {
  txtPlayerName->SetText(TextUtils::NameToShow(user.name));
  txtPlayerTrophy->SetText(std::to_string(trophies == -1 ? user.TotalTrophy() : trophies));
  if (txtPlayerLevel) txtPlayerLevel->SetText(Format("Lv.{0}", user.level));
  UpdateAvatar(user.avatarId);
}

void PlayerUI::UpdateNameColor(const Color& color) { txtPlayerName->color = color; }

static std::vector<Icon> Faces() {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  return catalogue ? catalogue->CharacterIcons() : std::vector<Icon>();
}

int PlayerUI::Count() { return int(Faces().size()); }

// Others send their numbers: whatever comes, some face shows.
void PlayerUI::UpdateAvatar(int number) {
  const auto faces = Faces();
  if (faces.empty()) return;
  currentAvatarIndex = std::max(number, 0) % int(faces.size());
  LatePicture::Show(*playerAvatar, faces[std::size_t(currentAvatarIndex)].name);
}

}  // namespace quorvel
