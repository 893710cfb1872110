/*
 * Sends JSON to a REST service, or fetches a named file from a backup server in its place, and
 * reads lists of ad banners from the answers. RQGetAdsData builds the request, GetRequest picks
 * the server, and Send waits frame by frame and calls one of the two callbacks. An answer with an
 * HTTP error goes to the success callback as well, so whoever takes the text must check what it
 * holds.
 */
#include "online/client/gs_rest_api.h"

#include "core/values/game_config.h"
#include "engine/objects/json.h"
#include "engine/web/web.h"

namespace quorvel {

REGISTER(GSRestAPI)

// The address holds the secret of the service, so it never reaches the log.
static std::string CallbackAddress(RestStage stage) {
  const auto& key = GameConfig.REST_API_KEY;
  return "https://" + key + "." + std::string(NameOf(stage)) + "." + GameConfig.REST_DOMAIN + "/callback/" +
         key + "/" + GameConfig.REST_CREDENTIAL + "/" + GameConfig.REST_CREDENTIAL_SECRET;
}

static Routine Send(WebRequest request, std::function<void(const std::string&)> onSuccess,
                    std::function<void()> onFailed) {
  auto answer = WebClient::The().Send(std::move(request));
  while (answer->outcome == Outcome::running) co_await NextFrame();
  // With an HTTP error the server did answer, so its body is handed on like any other. The
  // remaining outcomes are logged and go to onFailed.
  if (answer->outcome == Outcome::ok || answer->outcome == Outcome::httpError) {
    if (onSuccess) onSuccess(answer->body);
    co_return;
  }
  LogWarning("Error While Sending: " + answer->error);
  if (onFailed) onFailed();
}

void GSRestAPI::GetRequest(const std::string& json, std::function<void(const std::string&)> successCallback,
                           std::function<void()> failCallback, const std::string& backupObject) {
  // The backup needs both the switch and a file name from the caller; without a name the request
  // goes to the service even while the switch is on.
  const bool usesFiles = GameConfig.IS_USE_BACKUP_SERVER > 0 && !backupObject.empty();
  // Only the server that was picked needs an address. If that is empty, the failure is reported at
  // once and nothing is sent.
  if ((usesFiles ? GameConfig.REST_BACKUP_URL : GameConfig.REST_DOMAIN).empty()) {
    if (failCallback) failCallback();
    return;
  }
  WebRequest request{
      .method = usesFiles ? "GET" : "POST",
      .url = usesFiles ? GameConfig.REST_BACKUP_URL + "/" + backupObject : CallbackAddress(stage),
      .headers = {{"Content-Type", "application/json;charset=utf-8"}},
      .body = json,
      .maxBytes = 1 << 20};
  Run(Send(std::move(request), std::move(successCallback), std::move(failCallback)));
}

namespace {
struct BannerRequest : Record {
  bool get_banner_ads = true;
  std::string gameId, adsId;
  FIELDS(BannerRequest, Record, get_banner_ads, gameId, adsId)
};
}  // namespace

// The try covers the whole body, so text that cannot be parsed ends as a warning and no list, and
// the exception does not reach the routine that delivered the answer.
std::optional<BannerDataList> GSHelper::ReadBanners(const std::string& text) try {
  // These answers count as no list before any parsing, so they cause no warning.
  if (text.empty() || text == "{}" || text.find("No have function") != text.npos) return {};
  return FromJson<BannerDataList>(text);
} catch (const std::exception& error) {
  LogWarning(std::string("No list of banners: ") + error.what());
  return {};
}

void GSHelper::RQGetAdsData(const std::string& gameId, const std::string& adsId,
                            std::function<void(const std::optional<BannerDataList>&)> callback) {
  // The callback comes on this path too, with no list and before the function returns. Otherwise
  // it comes with the answer, or with no list when the request fails.
  if (GameConfig.IS_CALL_API_REQUEST <= 0) return callback({});
  BannerRequest request;
  request.gameId = gameId;
  request.adsId = adsId;
  // Copies the ids and the callback, because the answer arrives frames later, when the caller's
  // references may be gone.
  auto take = [=](const std::string& text) {
    Log("Banner + " + gameId + " - " + adsId + " : " + text);
    callback(ReadBanners(text));
  };
  GSRestAPI::Instance().GetRequest(
      ToJson(request), take, [=] { callback({}); }, "ads_master.json");
}

}  // namespace quorvel
