/*
 * Fetches songs and looks one by one. Offer asks for an ad first, unless one is already paid for,
 * and then calls the fetch it was given; the Download methods put an Item into queue_, and Work
 * takes the items from the front until none is left. The name of an item ties it all together: it
 * keeps doubles out, answers the IsDownloading questions and is the key of the paid mark.
 */
#include "ui/popups/download_manager.h"

#include <algorithm>

#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/debug_log.h"
#include "core/texts/text_translator.h"
#include "core/values/game_config.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(DownloadManager)

// Difficulties may share a file.
static std::string NameOf(const Play& play) {
  return "song " + play.song->GetCachedAssetPath(play.difficulty).filename().string();
}
// The first word keeps songs and looks apart, which share one queue and one set of paid marks.
static std::string NameOf(const CharacterResource& look) {
  return "look " + look.prefabFolder + "/" + look.id;
}

bool DownloadManager::Has(const std::string& name) const {
  return std::ranges::find(queue_, name, &Item::name) != queue_.end();
}
bool DownloadManager::IsDownloadingSong(const Play& play) const { return Has(NameOf(play)); }
bool DownloadManager::IsDownloadingCharacter(const CharacterResource& character) const {
  return Has(NameOf(character));
}

bool DownloadManager::CanOffer(const Play& play) {
  return GameConfig.ENABLE_DOWNLOAD_SONG_BUTTON >= 1 && !AssetDeliveryDownload::Instance().IsOnDevice(play);
}

void DownloadManager::OfferSong(const Play& play) {
  if (Instance().IsDownloadingSong(play)) return;  // another ad would bring nothing more
  Offer(NameOf(play), [play] { Instance().DownloadSong(play); });
}

static std::string PaidKey(const std::string& what) { return "PaidDownload:" + what; }

// Once it is there the mark goes, so fetching the same thing again later takes a new ad.
void DownloadManager::HasCome(const std::string& what) { Preferences::The().Delete(PaidKey(what)); }

void DownloadManager::Offer(const std::string& what, std::function<void()> fetch) {
  if (Kept<int>(PaidKey(what)) >= 1) return fetch();
  auto watchAd = [what, fetch] {
    CommonPopup::ins().Hide();
    ShowRewardedAd([what, fetch] {
      // Noted before the fetch begins: if that fails, the mark stays and the next try goes
      // straight to fetch.
      Keep(PaidKey(what), 1);
      fetch();
    });
  };
  CommonPopup::ins().Show(
      Translated("DOWNLOAD SONG"),
      Translated("Watch an ads to download song and play it offline? Thank for support us!"),
      {{Translated("Yes"), watchAd}, {Translated("No"), {}}}, true);
}

void DownloadManager::DownloadSong(const Play& play) {
  Add({NameOf(play), [play] { return AssetDeliveryDownload::Instance().DownloadMap(play); }});
}

void DownloadManager::DownloadSongAnew(const Play& play) {
  Add({NameOf(play), [play] { return AssetDeliveryDownload::Instance().DownloadMap(play, nullptr, 0); }});
}

// The look is taken by value, because the routine still needs it after its caller has returned.
static Answer<bool> Fetch(CharacterResource look) {
  const Ref<Object> loaded = co_await look.Load();
  co_return bool(loaded);
}

void DownloadManager::DownloadCharacter(const CharacterResource& character) {
  Add({NameOf(character), [character] { return Fetch(character); }});
}

void DownloadManager::Add(Item item) {
  if (Has(item.name)) return;
  queue_.push_back(std::move(item));
  // An item stays in the queue while it is fetched, so a size of 1 means that nothing was under
  // way. Otherwise the loop that runs gets to the new one in its turn.
  if (queue_.size() == 1) Run(Work());
  changed();
}

// Nothing stands between the notes.
static void Tell(bool isThere) {
  if (LevelController::IsAnySung()) return;
  ToastTranslated(isThere ? "Downloaded successfully" : "Download failed");
}

Routine DownloadManager::Work() {
  while (!queue_.empty()) {
    DebugLog::Log("START DOWNLOAD :: ", queue_.front().name);
    bool isThere = false;
    try {
      isThere = co_await queue_.front().fetch();
    } catch (const std::exception& error) {
      // A fetch that throws counts as failed: isThere stays false, and the loop goes on to the
      // next item.
      LogError(queue_.front().name + " cannot be fetched: " + error.what());
    }
    // front() is read anew after the wait, as an Add in the meantime may have moved the items in
    // memory.
    if (isThere) HasCome(queue_.front().name);
    // Removed before anybody is told, so whoever asks in answer to changed no longer finds it.
    queue_.erase(queue_.begin());
    Tell(isThere);
    changed();
  }
}

}  // namespace quorvel
