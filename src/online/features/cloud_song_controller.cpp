#include "online/features/cloud_song_controller.h"

#include "ads/analytics_hub.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/main_storage.h"
#include "online/client/application_server.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/scene_loading.h"
#include "ui/popups/scene_loading_icon.h"

namespace quorvel {

REGISTER(CloudSongController, OnSearchTyped, OnSearchSongButtonClicked, OnBackButtonClicked)

static void EndOverlays() {
  SceneLoading::Instance().EndLoading();
  if (SceneLoadingIcon::Exists()) SceneLoadingIcon::Instance().EndLoading();
  if (AlphaLoading::Exists()) AlphaLoading::Instance().EndLoading(0.5f);
}

// Who comes for the first time reads what shared songs are.
void CloudSongController::Started() {
  SceneController::Started();
  AudioManager2::Instance().PlayBGMusic("menuTheme");
  const bool isKnown = MainStorage::IsCloudSongAboutShown();
  MainStorage::SetCloudSongAboutShown();
  OnChangeCloudSongHeader(isKnown ? CloudSongHeaderType::Hottest : CloudSongHeaderType::About);
  EndOverlays();

  IAuthentication& authentication = ApplicationServerHost::Server().Authentication;
  authentication.OnAuthenticated.Add(this, [](const std::string& id) {
    Log("Authentication successfull with user id: " + id);
    EndOverlays();
  });
  authentication.OnAuthenticationFailed.Add(this, [this] { OnNoConnection(); });
  Authentiate();
}

void CloudSongController::Authentiate() {
  if (GameConfig.IS_ENABLE_ONLINE_MODE == 0) return OnNoConnection();  // there is no server
  ApplicationServerHost::Server().Authentication.Authenticate();
}

void CloudSongController::OnNoConnection() {
  networkErrorController->Show([this] {
    Authentiate();
    for (auto& tab : Owner().AllInChildren<CloudSongsHeaderController>())
      if (tab->IsActive) tab->TryAgain();
  });
}

// ==== the tabs ====

void CloudSongController::Open(CloudSongHeaderType headerType, const std::string& keyword) {
  const auto tabs = Owner().AllInChildren<CloudSongsHeaderController>();
  for (auto& tab : tabs) tab->Blur();
  for (std::size_t i = 0; i < tabs.size(); ++i) {
    if (tabs[i]->HeaderType() != headerType) continue;
    tabs[i]->Show(keyword);
    scrollbarTab->SetPart({float(i) / float(tabs.size() - 1), 0});
  }
}

void CloudSongController::OnChangeCloudSongHeader(CloudSongHeaderType headerType) {
  txtSearchSong->Set("", false);
  Open(headerType, "");
}

// ==== searching ====

void CloudSongController::OnSearchTyped() {
  for (auto& tab : Owner().AllInChildren<CloudSongsHeaderController>())
    if (tab->IsActive && tab->IsSearchedAtOnce()) tab->OnSearchSong(txtSearchSong->Text());
}

void CloudSongController::OnSearchSongButtonClicked() {
  for (auto& tab : Owner().AllInChildren<CloudSongsHeaderController>())
    if (tab->IsActive && !tab->IsSearchedAtOnce() && tab->HeaderType() != CloudSongHeaderType::About)
      return tab->OnSearchSong(txtSearchSong->Text());
  AnalyticsHub::ProgressEvents.OnSearchedCloudSong(txtSearchSong->Text());
  Open(CloudSongHeaderType::All, txtSearchSong->Text());
}

}  // namespace quorvel
