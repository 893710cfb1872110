/*
 * Turns a tap on an event's song into a play paid with the event's item. The tap passes a stock
 * check, then a question for players without a name, and reaches StartNow, which hangs the payment
 * on the song as its wayIn and leaves the start to SongUI. The stock is checked again in wayIn, as
 * it may have changed since the tap.
 */
#include "screens/events/event_song_ui.h"

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "engine/draw/label.h"
#include "online/client/player_info_controller.h"
#include "online/features/player_name_popup.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(EventSongUI)

void EventSongUI::Show(const EventPtr& of, const SongPtr& song) {
  // The event has to be set before SetInfo, which builds the score's key from its id.
  event = of;
  SetItemRequiredInfo(event->itemRequired, 1);
  SetInfo(song);
}

void EventSongUI::SetInfo(const SongPtr& of) {
  SongUI::SetInfo(of);
  // The key is the event's id with the song's id right behind it, so "e1" and "s7" give "e1s7",
  // and a song keeps a separate score for another event.
  highScore->RefreshInfo(GameMode::EventMode, event->eventId + song->id);
}

void EventSongUI::SetItemRequiredInfo(const ItemMaster& item, int count) {
  requiredItem = item;
  requiredItemCount = count;
  itemRequiredObj->SetActive(!item.id.empty());
  itemRequiredImg->picture = item.icon.Picture();
  itemRequiredTxt->SetText(std::to_string(count));
}

// ---- the tap ----

quorvel::Play EventSongUI::MakePlay() const {
  return LevelController::ins->MakePlay(song, GameMode::EventMode, LevelController::ins->gameDifficultMode);
}

static bool HasEnough(const ItemMaster& item, int count) {
  if (PlayerInfoController::GetEventPlayStatus(item, count).canPlay) return true;
  ToastTranslated("You don't have enough item {0}", Translated(item.itemName));
  return false;
}

void EventSongUI::StartPlay(const TappedSong& tapped) {
  if (!HasEnough(requiredItem, requiredItemCount)) return;
  MainStorage::HasPlayerName() ? StartNow(tapped) : AskForName(tapped);
}

// Before anything is paid for a song that can bring no points.
void EventSongUI::AskForName(const TappedSong& tapped) {
  const auto start = [self = Ref<EventSongUI>(this), tapped] {
    if (self) self->StartNow(tapped);
  };
  const auto name = [start] {
    CommonPopup::ins().Hide();
    PlayerNamePopup::Open([start] {
      // If there is still no name when the popup calls back, the tap ends here with nothing paid.
      if (MainStorage::HasPlayerName()) start();
    });
  };
  const auto sing = [start] {
    CommonPopup::ins().Hide();
    start();
  };
  CommonPopup::ins().Show("", Translated("Your songs bring points here once you have a name."),
                          {{Translated("Choose a name"), name}, {Translated("Sing without points"), sing}},
                          true);
}

// While the song was fetched, the event may have ended or been left, and another song may have taken the
// energy.
void EventSongUI::StartNow(const TappedSong& tapped) {
  TappedSong song = tapped;
  // Copies of the id, item and count are captured instead of the row, so the payment does not
  // depend on the row still being there. The item is used last: an event that cannot be made
  // current, or too small a stock, refuses the way in before anything is taken.
  song.wayIn = WayIn{.take = [id = event->eventId, item = requiredItem, count = requiredItemCount] {
    auto& level = *LevelController::ins;
    if (!level.eventService.SetCurrentEvent(id) || !HasEnough(item, count)) return false;
    level.EnterEventMode(id);
    return PlayerInfoController::Instance().UseItem(item, count);
  }};
  SongUI::StartPlay(song);
}

}  // namespace quorvel
