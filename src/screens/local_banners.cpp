#include "screens/local_banners.h"

#include <algorithm>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "screens/mode_select_controller.h"

namespace quorvel {

REGISTER(LocalAdsBannerItemController)
REGISTER(LocalAdsBannerController)

// ---- one of them ----

// Whom one meets there: the neighbour of the first song that belongs to a mod or a week.
static std::string NeighbourOf(const std::string& screenId) {
  const auto& songs = LevelController::ins->songData->listSong;
  const auto song = std::ranges::find_if(
      songs, [&](const Song& each) { return each.modId == screenId || each.weekId == screenId; });
  return song == songs.end() ? "" : song->opCharacterIcon.name;
}

void LocalAdsBannerItemController::Show(const CloudAdsBanner& banner) {
  CloudAdsBannerItemController::Show(banner);
  content->SetText(Translated(banner.content));
  descriptionTxt->SetText(Translated(banner.description));
  const bool leadsToSomebody = banner.iconUrl.empty() && !banner.screenId.empty();
  if (leadsToSomebody) LatePicture::Show(*icon, NeighbourOf(banner.screenId));
}

void LocalAdsBannerItemController::Open(const CloudAdsBanner& banner) {
  if (banner.screenId.empty()) return CloudAdsBannerItemController::Open(banner);
  const bool isThere = ModeSelectController::ins->Follow({banner.screenType, banner.screenId});
  if (!isThere) Owner().InParents<LocalAdsBannerController>()->LoadListBanner();  // an event has ended
}

// ---- all of them ----

static std::shared_ptr<const CloudAdsBanner> BannerOf(const EventDataMaster& event) {
  auto banner = std::make_shared<CloudAdsBanner>();
  banner->screenId = event.eventId;
  banner->screenType = EventService::GetEventTypeKey(event.eventType);
  banner->content = event.eventName;
  banner->description = event.eventDescription;
  banner->backgroundUrl = event.bgUrl;
  return banner;
}

void LocalAdsBannerController::Created() {
  for (auto* changed : {&RemoteConfig::onRemoteConfigLoad, &TextTranslator::languageChanged})
    changed->Add(*this, [this] { LoadListBanner(); });
}

void LocalAdsBannerController::LoadListBanner() {
  CloudAdsBanners banners;
  const SongDataPtr catalogue = LevelController::ins->songData;
  if (catalogue && GameConfig.LOCAL_ADS_BANNER_ENABLE != 0)
    for (auto& raw : catalogue->localAdsBanners)
      if (auto banner = ToBanner(raw)) banners.push_back(banner);
  if (auto event = EventService::FindEventInRewardPeriod()) banners.push_back(BannerOf(*event));
  for (auto& event : EventService::GetRunningEvents()) banners.push_back(BannerOf(*event));
  adsBanner->Show(std::move(banners));
}

}  // namespace quorvel
