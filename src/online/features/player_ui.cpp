#include "online/features/player_ui.h"

#include "catalogue/level_controller.h"
#include "core/format.h"
#include "core/texts/text_utils.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(PlayerUI)

void PlayerUI::UpdateUI(const BaseUser& user) {
  txtPlayerName->SetText(TextUtils::NameToShow(user.name));
  txtPlayerTrophy->SetText(std::to_string(user.TotalTrophy()));
  if (txtPlayerLevel) txtPlayerLevel->SetText(Format("Lv.{0}", user.level));
  UpdateAvatar(user.avatarId);
}

// Others send their numbers: whatever comes, some face shows.
void PlayerUI::UpdateAvatar(int number) {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  const auto faces = catalogue ? catalogue->CharacterIcons() : std::vector<Icon>();
  if (!faces.empty())
    LatePicture::Show(*playerAvatar, faces[std::size_t(std::max(number, 0)) % faces.size()].name);
}

}  // namespace quorvel
