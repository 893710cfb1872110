// The scene "CloudSong", where players find the songs that others share. One line searches: the letters
// narrow the open list, and the enter key asks for all songs of that name.
#pragma once
#include "engine/widgets/input_field.h"
#include "engine/widgets/scroll_view.h"
#include "online/features/cloud_songs_header_controller.h"
#include "ui/popups/network_error_controller.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

class CloudSongController : public SceneController, public HasCloudTabs {
 public:
  void OnChangeCloudSongHeader(CloudSongHeaderType headerType) override;
  void OnSearchTyped();
  void OnSearchSongButtonClicked();
  void OnBackButtonClicked() { Leave(SCENE_BATTLE); }
  void Authentiate();
  void OnNoConnection() override;

 private:
  void Started() override;
  void Open(CloudSongHeaderType headerType, const std::string& keyword);

  Ref<InputField> txtSearchSong;
  Ref<NetworkErrorController> networkErrorController;
  Ref<ScrollView> scrollbarTab;  // the tabs

  FIELDS(CloudSongController, SceneController, txtSearchSong, networkErrorController, scrollbarTab)
};

}  // namespace quorvel
