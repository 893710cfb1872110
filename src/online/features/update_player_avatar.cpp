/*
 * Lets the player step through the avatars they own and puts the chosen one to use. The arrows
 * call Step, which moves the drop-down; its onChange leads to UpdateAvatar and on to
 * PlayerAvatars::Use. PlayerAvatars::changed then brings the picture and the drop-down in line
 * through Show.
 */
#include "online/features/update_player_avatar.h"

#include <algorithm>

#include "content/icon.h"
#include "content/image_utils.h"
#include "core/debug_log.h"
#include "online/client/player_info_controller.h"
#include "online/features/player_avatars.h"

namespace quorvel {

REGISTER(NormalPlayerUI)
REGISTER(UpdatePlayerAvatar)

// ---- the list ----

static Option OptionOf(const std::string& avatar) {
  Option option;
  option.picture =
      avatar.starts_with("custom")
          ? ImageUtils::LoadSpriteFromInternalPath(PlayerInfoController::MakeCustomAvatarPath(avatar))
          : Icon::FromText(avatar)->Picture();
  return option;
}

// The options are built in the order of avatars, so an index of the drop-down is also an index
// there. Both must be filled before Show looks up the current one.
void NormalPlayerUI::Enabled() {
  dropdownAvatar->onChange.Add(*this, [this](int index) { UpdateAvatar(index); });
  PlayerAvatars::changed.Add(*this, [this] { Show(); });
  avatars = PlayerAvatars::Owned();
  std::vector<Option> options;
  for (auto& avatar : avatars) options.push_back(OptionOf(avatar));
  dropdownAvatar->SetOptions(std::move(options));
  Show();
}

void NormalPlayerUI::Show() {
  const std::string current = PlayerAvatars::Current();
  PlayerInfoController::GetAvatarIcon(current, *imgAvatar);
  dropdownAvatar->Set(int(std::ranges::find(avatars, current) - avatars.begin()), false);
}

void NormalPlayerUI::UpdateAvatar(int index) {
  DebugLog::Log("UpdateAvatar ", avatars[std::size_t(index)]);
  PlayerAvatars::Use(avatars[std::size_t(index)]);
}

void NormalPlayerUI::Step(int by) {
  const int count = int(avatars.size());
  // Adding count keeps the sum from going below 0: with 4 avatars, a step of -1 from 0 gives 3.
  // The list must not be empty.
  dropdownAvatar->Set((dropdownAvatar->Value() + by + count) % count);
}

// ---- what leads through it ----

void UpdatePlayerAvatar::Created() {
  nextButton->onTap.Add(*this, [this] { battlePlayerUI->Step(1); });
  previousButton->onTap.Add(*this, [this] { battlePlayerUI->Step(-1); });
}

void UpdatePlayerAvatar::Show() {
  // Switched on first, so that a NormalPlayerUI beneath it can run Enabled and fill the list that
  // HasChoice counts.
  Owner().SetActive(true);
  Owner().SetActive(battlePlayerUI->HasChoice());
}

}  // namespace quorvel
