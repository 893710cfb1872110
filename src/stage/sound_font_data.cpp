#include "stage/sound_font_data.h"

#include <fmt/format.h>

#include <algorithm>
#include <numeric>

#include "engine/objects/json.h"
#include "engine/objects/log.h"

namespace quorvel {

namespace {
struct Regions : Record {
  std::vector<SFZItem> list;
  FIELDS(Regions, Record, list)
};
}  // namespace

SoundFontData::SoundFontData(ClipPtr clip, const std::string& regions) : SfzClip(std::move(clip)) {
  Items = FromJson<Regions>("{\"list\": " + regions + "}").value_or(Regions()).list;
  constexpr int keys = 128;  // there are no others
  std::erase_if(Items, [](auto& item) {
    const int key = item.EffectiveKey();
    return key < 0 || key >= keys || (key == 0 && !Given(item.key));
  });
  auto hasKey = [](auto& item) { return Given(item.key).has_value(); };
  if (std::ranges::any_of(Items, hasKey)) std::erase_if(Items, std::not_fn(hasKey));
  if (Items.empty()) {
    LogError("ERROR SOUNDFONT " + SfzClip->name);
    return;
  }

  for (auto& item : Items)
    if (hasKey(item)) minKey = std::min(minKey, item.key), maxKey = std::max(maxKey, item.key);
  auto add = [](int sum, auto& item) { return sum + item.EffectiveKey(); };
  averageKey = std::accumulate(Items.begin(), Items.end(), 0, add) / int(Items.size());
  Log(fmt::format("Sfz item count {} average key {}", Items.size(), averageKey));
  std::ranges::stable_sort(Items, {}, &SFZItem::key);
}

void SoundFontData::PrepareForChart(int averageKeyOfChart) {
  offsetKey = (averageKey - averageKeyOfChart) / 12 * 12;
}

const SFZItem* SoundFontData::FindItem(int key) const {
  auto find = [&](auto&& fits) -> const SFZItem* {
    auto found = std::ranges::find_if(Items, fits);
    return found == Items.end() ? nullptr : &*found;
  };
  if (auto* exact = find([&](auto& item) { return item.key == key; })) return exact;
  if (auto* around = find([&](auto& item) { return item.lokey <= key && key <= item.hikey; })) return around;
  if (auto* above = find([&](auto& item) { return item.key >= key; })) return above;
  return Items.empty() ? nullptr : &Items.back();
}

}  // namespace quorvel
