/*
 * Turns raw events into ones the game can use: texts become dates, songs learn which event they
 * belong to, and MainStorage tells which of them were sung. An event's current song is the first
 * unsung one, and the event is finished when there is none.
 */
#include "online/client/server_events.h"

#include "core/time/time_helper.h"
#include "core/values/main_storage.h"
#include "engine/store/files.h"

namespace quorvel {

// ---- a song and what it earns ----

bool SongEvent::Finished() const { return !identifier.empty() && MainStorage::IsEventSongPlayed(identifier); }

// ---- an event ----

GameEvent::GameEvent(const RawEvent& raw)
    : EventId(raw.eventId),
      Title(raw.title),
      PrimaryContent(raw.primaryContent),
      SecondaryContent(raw.secondaryContent),
      BackgroundUrl(raw.backgroundUrl),
      LocalPublishedDate(DateTime::Parse(raw.publishDate).value_or(DateTime())),
      LocalExpiredDate(DateTime::Parse(raw.expireDate).value_or(DateTime())),  // then it is long over
      SongEvents(raw.songs) {
  // The event's id is not among a song's listed fields, so it is copied in here.
  for (SongEvent& song : SongEvents) song.EventId = EventId;
}

bool GameEvent::Expired() const { return LocalExpiredDate <= TimeHelper::GetNow(); }
bool GameEvent::Published() const {
  const DateTime now = TimeHelper::GetNow();
  return LocalPublishedDate <= now && now <= LocalExpiredDate;
}

SongEvent GameEvent::GetCurrentSongEvent() const {
  auto next = std::ranges::find_if(SongEvents, [](const SongEvent& song) { return !song.Finished(); });
  // The empty song stands for none: Finished() tests its identifier.
  return next == SongEvents.end() ? SongEvent() : *next;
}

std::vector<ModeGameEvent> GetEventResponse::ModeGameEvents() const {
  std::vector<ModeGameEvent> found;
  for (const RawEvent& raw : events)
    if (raw.type == GameEvent::ModeEvent) found.emplace_back(raw);
  // Events published at the same moment keep the server's order.
  std::ranges::stable_sort(found, {}, &ModeGameEvent::LocalPublishedDate);
  return found;
}

}  // namespace quorvel
