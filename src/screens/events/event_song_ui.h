// A song in the panel of an event. Everybody may sing it, and each time it takes some of the event's energy.
#pragma once
#include "catalogue/event_service.h"
#include "content/item_master.h"
#include "selection/songs/song_ui.h"

namespace quorvel {

class EventSongUI : public SongUI {
 public:
  void Show(const EventPtr& of, const SongPtr& song);
  void SetInfo(const SongPtr& of) override;
  void SetItemRequiredInfo(const ItemMaster& item, int count);
  quorvel::Play MakePlay() const override;

 private:
  bool IsOpen() const override { return true; }
  void StartPlay(const TappedSong& tapped) override;
  void AskForName(const TappedSong& tapped);
  void StartNow(const TappedSong& tapped);

  EventPtr event;
  ItemMaster requiredItem;  // without an id: it costs nothing
  int requiredItemCount = 0;

  Ref<Object> itemRequiredObj;
  Ref<Image> itemRequiredImg;
  Ref<Label> itemRequiredTxt;

  FIELDS(EventSongUI, SongUI, itemRequiredObj, itemRequiredImg, itemRequiredTxt)
};

}  // namespace quorvel
