// Stands on a screen that lists songs or weeks:
//
//   {"type": "NewerSongs", "onYes": [{"on": "/", "do": "WeekSelect.Reload"}]}
//
// When a newer catalogue comes while that screen shows, the player says when the list changes. One that does
// not show asks nothing: it lists what there is when it shows next.
#include "catalogue/song_data_loader_controller.h"
#include "core/text_translator.h"
#include "ui/common_popup.h"

namespace quorvel {

class NewerSongs : public Component {
  void Enabled() override {
    SongDataLoaderController::onDownloadedSongData.Add(this, [this] { Run(Ask()); });
  }
  void Disabled() override { SongDataLoaderController::onDownloadedSongData.Remove(this); }
  Routine Ask();

  Event<> onYes;

  FIELDS(NewerSongs, Component, onYes)
};
REGISTER(NewerSongs)

Routine NewerSongs::Ask() {
  co_await Until([] { return !CommonPopup::ins().IsShown(); });  // one question at a time
  auto reload = [self = Ref<NewerSongs>(this)] {
    CommonPopup::ins().Hide();
    if (self) self->onYes();
  };
  CommonPopup::ins().Show("",
                          Translated("New song data is downloaded, do you want to refresh list song now?"),
                          {{Translated("Yes"), reload}, {Translated("No"), {}}}, true);
}

}  // namespace quorvel
