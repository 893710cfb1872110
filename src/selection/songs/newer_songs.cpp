// Stands on a screen that lists songs or weeks:
//
//   {"type": "NewerSongs", "onYes": [{"on": "/", "do": "WeekSelect.Reload"}]}
//
// When a newer catalogue comes while that screen shows, the player says when the songs change. Without a yes
// they do when the screen closes.
#include "catalogue/song_data_loader_controller.h"
#include "core/texts/text_translator.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/menu_queue.h"

namespace quorvel {

static void UseNewer() {
  if (auto loader = SongDataLoaderController::ins) loader->UseNewer();
}

class NewerSongs : public Component {
  void Enabled() override {
    SongDataLoaderController::onDownloadedSongData.Add(this, [this] {
      MenuQueue::Instance().Add(
          "newer-songs", [self = Ref<NewerSongs>(this)] { return self ? self->Ask() : MenuQueue::IsOpen(); });
    });
  }
  void Disabled() override {
    SongDataLoaderController::onDownloadedSongData.Remove(this);
    const bool isSongComing = SceneLoading::IsShown();  // perhaps one of the last ones
    if (!SongDataLoaderController::onDownloadedSongData.IsHeard() && !isSongComing) UseNewer();
  }
  MenuQueue::IsOpen Ask();

  Event<> onYes;

  FIELDS(NewerSongs, Component, onYes)
};
REGISTER(NewerSongs)

MenuQueue::IsOpen NewerSongs::Ask() {
  auto reload = [self = Ref<NewerSongs>(this)] {
    CommonPopup::ins().Hide();
    if (!self) return;
    UseNewer();
    self->onYes();
  };
  CommonPopup::ins().Show("",
                          Translated("New song data is downloaded, do you want to refresh list song now?"),
                          {{Translated("Yes"), reload}, {Translated("No"), {}}}, true);
  return [] { return CommonPopup::ins().IsShown(); };
}

}  // namespace quorvel
