/*
 * Registers the folders of rewards and of their lists, and finds a reward's text for the current
 * language.
 */
#include "content/reward_data.h"

#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"

namespace quorvel {

static const DataFiles<RewardData> rewards("rewards/");
static const DataFiles<ListRewardData> lists("rewards/collections/");

std::optional<RewardData> RewardData::FromText(std::string_view name) { return NamedAsset<RewardData>(name); }

std::string RewardData::Description() const {
  const auto language = std::size_t(SettingController::CurrentLanguage);
  // The language is the index: with two descriptions, language 1 takes the second, while language
  // 2 falls back to the table.
  const bool hasOwn = GameConfig.SETTING_LANGUAGE_ENABLE != 0 && language < descriptions.size();
  return hasOwn ? descriptions[language] : Translated(description);
}

}  // namespace quorvel
