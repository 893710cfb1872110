/*
 * Makes the files of lucky draws known, with the rules their content must keep, and answers for
 * loaded ones which are open and how they are described.
 */
#include "content/gacha_master.h"

#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/texts/text_translator.h"
#include "core/time/time_window.h"
#include "core/values/setting_controller.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

static const DataFiles<GachaMaster> draws("gacha/");
static const UniqueName names(&GachaMaster::Class, "id");
static const DataFiles<GachaMasterCollection> collections(GachaMasterCollection::path);

static const DataRule<GachaRewardMaster> chances([](const GachaRewardMaster& reward) {
  // A weight of 0 passes.
  return reward.weight < 0 ? "weight: no chance is less than none" : std::string();
});
static const DataRule<GachaMaster> tickets([](const GachaMaster& draw) -> std::string {
  if (draw.numItemPerRound < 1) return "numItemPerRound: a draw takes one ticket at least";
  return FaultOfWindow(draw);
});

std::optional<GachaMaster> GachaMaster::FromText(std::string_view name) {
  // "@gacha/harbour-barrel" loads "gacha/harbour-barrel" and hands out a copy of it, or nothing if
  // there is none.
  return NamedAsset<GachaMaster>(name);
}

std::string GachaMaster::DescriptionByCurrentLanguage() const {
  const auto language = std::size_t(SettingController::CurrentLanguage);
  // The number of the language is the index, so the order of `descriptions` must match that of the
  // languages. With two of them, language 2 falls back to the table of texts, as all do while the
  // setting is off.
  const bool hasOwn = GameConfig.SETTING_LANGUAGE_ENABLE != 0 && language < descriptions.size();
  return hasOwn ? descriptions[language] : Translated(description);
}

std::vector<GachaMaster> GachaMasterCollection::GetActiveGachaMasters() const {
  return OpenNow(listGachaMaster);
}

}  // namespace quorvel
