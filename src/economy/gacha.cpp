#include "economy/gacha.h"

#include <algorithm>
#include <iterator>

#include "content/data_asset.h"
#include "core/time/time_helper.h"

namespace quorvel {

static const Assets::Loader collections(typeid(GachaMasterCollection), ReadDataAsset<GachaMasterCollection>);

std::vector<GachaMaster> GachaMasterCollection::GetActiveGachaMasters() const {
  const DateTime now = TimeHelper::GetNow();
  auto isOpen = [now](const GachaMaster& gacha) {
    auto start = DateTime::Parse(gacha.startTime), end = DateTime::Parse(gacha.endTime);
    return (!start || *start <= now) && (!end || *end > now);
  };
  std::vector<GachaMaster> open;
  std::ranges::copy_if(listGachaMaster, std::back_inserter(open), isOpen);
  return open;
}

}  // namespace quorvel
