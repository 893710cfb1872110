/*
 * Turns the server's raw banner records into banners that the game can show, and sorts them for
 * the player. ToBanner picks the class by the record's adsId, and the constructor resolves the
 * text and the target screen once, so that later readers find plain strings. BannersOfKind builds
 * on both: it makes the banners of one kind, drops those that do not apply and puts the tapped
 * ones last.
 */
#include "ads/cloud_ads_banner.h"

#include <algorithm>

#include "ads/ads_banner_storage.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/servers/application_client.h"
#include "core/values/application.h"
#include "core/values/main_storage.h"
#include "engine/objects/json_tree.h"
#include "engine/web/web.h"

namespace quorvel {

// ---- any of them ----

// Whoever writes them types "\n" for a new line and "\u2665" for a heart, as in JSON.
static std::string ResolveEscapes(const std::string& text) {
  // The text is put between quotes and read as a JSON string. Bare quotes and real line breaks
  // would end or spoil that string, so they are escaped on the way: say "hi" is read as say
  // \"hi\".
  std::string literal = "\"";
  bool isEscaped = false;
  for (const char letter : text) {
    if (letter == '"' && !isEscaped) literal += '\\';
    // A backslash escapes the next letter unless it is escaped itself. After two of them in a row
    // a quote counts as bare again and gets its own backslash.
    isEscaped = letter == '\\' && !isEscaped;
    letter == '\n' ? literal += "\\n" : literal += letter;
  }
  // Text that still is no valid JSON, such as one with a lone backslash at its end, is shown just
  // as it was written.
  const JsonTree read = ReadJsonTree(literal + '"');
  return read.fault.empty() ? read.root.Text() : text;
}

static std::string ScreenTypeOf(const RawCloudAdsBanner& banner) {
  const bool isLocal = banner.adsId == "local";
  if (isLocal && !banner.screenName.empty()) return banner.screenName;
  // Negative numbers count as 0: both -1 and 0 give "StoryMode", 7 gives "Challenge". Local
  // banners come here when they name no screen.
  return std::string(NameOf(ModeSelectSubScreen(std::max(banner.screenType, 0))));
}

CloudAdsBanner::CloudAdsBanner(const RawCloudAdsBanner& banner)
    : id(banner.id),
      adsId(banner.adsId),
      content(ResolveEscapes(banner.text)),
      description(banner.description),
      gameUrl(banner.url),
      backgroundUrl(banner.bgUrl),
      iconUrl(banner.imageUrl),
      screenType(ScreenTypeOf(banner)),
      screenId(banner.screenId) {}

void CloudAdsBanner::OnClick() const { AdsBannerStorage::MarkBannerClicked(id); }

std::string CloudAdsBanner::GameIdFromUrl() const {
  const std::string name = "id=";
  // Goes from the question mark to each "&" and looks for "id=" right behind it, so "appid=" does
  // not match. In "?hl=en&id=com.example.game#top" the second mark fits and the value ends before
  // "#". With no further mark the length is larger than the rest, and substr stops at the end.
  for (auto mark = gameUrl.find('?'); mark != gameUrl.npos; mark = gameUrl.find('&', mark + 1)) {
    if (gameUrl.compare(mark + 1, name.size(), name) != 0) continue;
    const auto value = mark + 1 + name.size();
    return UnescapeUrl(gameUrl.substr(value, gameUrl.find_first_of("&#", value) - value));
  }
  return "";
}

bool CloudAdsBanner::IsMatchedGame() const { return GameIdFromUrl() == Application::identifier; }

std::shared_ptr<const CloudAdsBanner> ToBanner(const RawCloudAdsBanner& banner) {
  constexpr const char* others[] = {"home-banner", "home-fullscreen", "support", "local"};
  if (banner.adsId == "force-update") return std::make_shared<ForceUpdateBanner>(banner);
  // Kinds that are not listed give no banner, so a new kind has to be added here before it can
  // show.
  if (std::ranges::find(others, banner.adsId) == std::end(others)) return nullptr;
  return std::make_shared<CloudAdsBanner>(banner);
}

CloudAdsBanners BannersOfKind(const CloudAdsBannerCollection& all, const std::string& kind) {
  CloudAdsBanners banners;
  for (auto& raw : all.banners)
    if (raw.adsId == kind) banners.push_back(ToBanner(raw));
  std::erase_if(banners, [](auto& banner) { return !banner->Applies(); });
  // Stable, so the server's order holds within both halves: of a, b and c with a tapped before,
  // the result is b, c, a.
  std::ranges::stable_partition(banners,
                                [](auto& banner) { return !AdsBannerStorage::IsBannerClicked(banner->id); });
  return banners;
}

// ---- a newer version ----

ForceUpdateBanner::ForceUpdateBanner(const RawCloudAdsBanner& banner)
    : CloudAdsBanner(banner),
      gameVersion(banner.gameVersion),
      packageId(banner.gamePackageIds.empty() ? "" : banner.gamePackageIds.front()),
      backupDataId(MainStorage::GetBackupDataId()) {}

bool ForceUpdateBanner::NeedsForceUpdate() const {
  DebugLog::Log("Force update's package id: ", packageId);
  DebugLog::Log("Gameversion: ", Application::version);
  return packageId == Application::identifier && gameVersion != Application::version;
}

// Reports to the server and does not call the base class, so the tap leaves no mark in
// AdsBannerStorage and BannersOfKind does not move this banner back for it.
void ForceUpdateBanner::OnClick() const {
  OnAdsBannerClickedRequest click;
  click.bannerId = id;
  ApplicationClient::AdsBannerClient().OnBannerClicked(click);
}

}  // namespace quorvel
