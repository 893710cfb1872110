// An event of some days: songs that players share, sung in their order.
#pragma once
#include "online/client/application_server.h"
#include "ui/popups/network_error_controller.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class ModeEventSceneController : public Component {
 public:
  void Show(const ModeGameEvent& event);
  void OnNextSongButtonClicked();
  void PlaySongEvent(const std::string& songIdentifier, bool canGetReward);

 private:
  void Started() override;
  void ShowBackground();
  void ShowSongs();
  Routine FindCloudSong(std::string songIdentifier, bool canGetReward);
  Routine PlayCloudSong(CloudSongPtr song);
  void Fail(std::function<void()> retry);

  Ref<Object> songEventTemplate, songEventContainer;
  Ref<Label> txtTitle, txtExpireDate;
  Ref<Image> background;
  Ref<Object> circleLoading;  // while a song is looked up or downloaded
  Ref<NetworkErrorController> somethingWentWrong;
  Ref<Object> nextSong, finishedEvent;  // one of them shows

  ModeGameEvent currentEvent;

  FIELDS(ModeEventSceneController, Component, songEventTemplate, songEventContainer, txtTitle, txtExpireDate,
         background, circleLoading, somethingWentWrong, nextSong, finishedEvent)
};

}  // namespace quorvel
