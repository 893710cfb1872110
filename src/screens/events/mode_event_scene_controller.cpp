/*
 * Shows an event of shared songs, pays what its songs have earned and starts the one that is
 * chosen. An id is looked up on the server and leads to Show with the whole event, which fills the
 * screen and keeps a copy in latest for the next instance of the screen. A chosen song passes
 * through FindCloudSong, which fetches its data, and PlayCloudSong, which starts it. Where a step
 * fails, Fail offers a retry that repeats that step.
 */
#include "screens/events/mode_event_scene_controller.h"

#include "ads/analytics_hub.h"
#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "online/features/cloud_song_start.h"
#include "online/features/song_event_item.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/image_fit_utils.h"

namespace quorvel {

REGISTER(ModeEventSceneController, OnNextSongButtonClicked)

static ModeGameEvent latest;

// Who comes back from a song finds the event again for which it was sung.
void ModeEventSceneController::Started() {
  // An id set by an earlier Show wins over the remembered event.
  if (currentEvent.EventId.empty()) Show(latest);
}

void ModeEventSceneController::Show(const std::string& eventId) {
  currentEvent.EventId = eventId;
  if (!eventId.empty()) Run(FindEvent(eventId));  // otherwise whoever opens it has the event
}

// Also one that has just ended: a prize may wait there.
Routine ModeEventSceneController::FindEvent(std::string eventId) {
  circleLoading->SetActive(true);
  const auto answer = co_await Ask(ApplicationServerHost::Server().EventServer.GetAllEvents);
  const auto events = answer ? answer->ModeGameEvents() : std::vector<ModeGameEvent>();
  // No answer gives an empty list, so a failed request and an unknown id end in the same retry.
  const auto found = std::ranges::find(events, eventId, &ModeGameEvent::EventId);
  if (found == events.end()) co_return Fail([this, eventId] { Show(eventId); });
  Show(*found);
}

void ModeEventSceneController::Show(const ModeGameEvent& event) {
  // Set first, because ShowSongs and PayRewards read currentEvent and not the argument.
  currentEvent = latest = event;
  txtTitle->SetText(Translated(event.Title));
  txtExpireDate->SetText(Translated("Exp: {0}", CommonUtils::FormatDateTime(event.LocalExpiredDate)));
  circleLoading->SetActive(false);
  LatePicture::Show(*background, currentEvent.BackgroundUrl);
  ShowSongs();
  PayRewards();
}

void ModeEventSceneController::PayRewards() {
  std::vector<SongEventReward> owed;
  // The rewards of the songs are joined into one list, so the notification runs through them in a
  // single chain.
  for (auto& song : currentEvent.SongEvents) std::ranges::move(song.OwedRewards(), std::back_inserter(owed));
  if (!owed.empty()) eventRewardNotificationController->Show(owed, currentEvent.EventId);
}

void ModeEventSceneController::ShowSongs() {
  CommonUtils::RemoveAllChildren(*songEventContainer);
  const bool isOver = currentEvent.Expired();
  // An event that is over has no current song. The empty id then hides the button for the next
  // song and leaves the finished songs as the ones passed on with true.
  const std::string current = isOver ? "" : currentEvent.GetCurrentSongEvent().identifier;
  for (auto& song : currentEvent.SongEvents) {
    auto row = ImageFitUtils::InstantiateUnder(*songEventTemplate, *songEventContainer).Get<SongEventItem>();
    // Comparing addresses works because song is a reference into the list itself; a copy would
    // never match the last element.
    const bool isLast = &song == &currentEvent.SongEvents.back();
    row->Show(song, isLast, song.Finished() || song.identifier == current);
    row->OnPlaySongEvent = [this](const std::string& id, bool canGetReward) {
      PlaySongEvent(id, canGetReward);
    };
  }
  nextSong->SetActive(!current.empty());
  finishedEvent->SetActive(currentEvent.Finished());
}

void ModeEventSceneController::OnNextSongButtonClicked() {
  PlaySongEvent(currentEvent.GetCurrentSongEvent().identifier, true);
}

// ---- into a song ----

void ModeEventSceneController::Fail(std::function<void()> retry) {
  circleLoading->SetActive(false);
  somethingWentWrong->Show(std::move(retry));
}

void ModeEventSceneController::PlaySongEvent(const std::string& id, bool canGetReward) {
  Run(FindCloudSong(id, canGetReward));
}

Routine ModeEventSceneController::FindCloudSong(std::string id, bool canGetReward) {
  circleLoading->SetActive(true);
  GetFavoriteCloudSongsRequest request;
  request.identifiers = {id};
  const auto answer = co_await Ask(ApplicationServerHost::Server().GetFavoriteCloudSongs, request);
  // One id was asked for, so the first song is the answer; an empty list is treated like a failed
  // request.
  if (!answer || answer->songs.empty())
    co_return Fail([this, id, canGetReward] { PlaySongEvent(id, canGetReward); });
  const auto song = std::make_shared<CloudSong>(answer->songs.front());
  // The event's song travels with the cloud song when a reward can be earned; otherwise none is
  // attached here.
  if (canGetReward) song->SongEvent = currentEvent.GetCurrentSongEvent();
  co_await PlayCloudSong(song);
}

Routine ModeEventSceneController::PlayCloudSong(CloudSongPtr song) {
  const CloudSongStart start = co_await SingCloudSong(song, Difficulty::normal);
  circleLoading->SetActive(false);
  // The retry keeps the song that was already found and repeats the start alone, without another
  // lookup.
  if (start == CloudSongStart::notFetched) Fail([this, song] { Run(PlayCloudSong(song)); });
  if (start == CloudSongStart::unplayable) ToastTranslated("This song cannot be played.");
  if (start == CloudSongStart::sings)
    AnalyticsHub::CustomGameEvents.OnPlaySongEvent(currentEvent.EventId, currentEvent.Title, song->songId);
}

}  // namespace quorvel
