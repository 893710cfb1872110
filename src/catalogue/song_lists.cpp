#include "catalogue/song_lists.h"

#include <algorithm>
#include <ranges>

#include "catalogue/events.h"
#include "catalogue/song_order.h"
#include "content/look_kinds.h"
#include "core/debug_log.h"
#include "core/id_list.h"
#include "core/modes.h"
#include "core/random_utils.h"
#include "core/values/game_static.h"
#include "engine/objects/place_in.h"
#include "engine/objects/read_text.h"

namespace quorvel {

static SongPtrs Filtered(const SongPtrs& songs, auto matches) {
  SongPtrs found;
  for (auto& song : songs)
    if (matches(*song)) found.push_back(song);
  return found;
}

static SongPtr AnyOf(const SongPtrs& songs) {
  return songs.empty() ? nullptr : RandomUtils::PickRandom(songs);
}

// ---- the lists ----

void SongLists::PrepareListSong() {
  if (!choice_.songData) return UpdateListSong();
  allSongs = InModOrder(SongData::SongsOf(choice_.songData), GameConfig.LIST_MOD_ID_SORTED);
  SetPrices(allSongs);
  NumberWeeks(allSongs);
  NumberWeeks(SongData::SongsOf(choice_.songDataCharacterTest));
  UpdateListSong();

  auto newest = Newest(Open(), GameConfig.NUM_SONGS_NEW_IN_LIST);
  NewSongCreatedDate = newest.empty() ? DateTime::Now() : newest.back()->CreatedDate();
  DebugLog::Log("Prepare list song done  new songs ", newest.size());
}

void SongLists::UpdateListSong() { lists_.clear(); }

const SongPtrs& SongLists::Of(const SongList& list) const {
  const auto [found, isNew] = lists_.try_emplace({list.mode, list.event});
  SongPtrs& songs = found->second;
  if (!isNew) return songs;
  songs = SongsOf(list);
  const auto skipped =
      std::ranges::stable_partition(songs, [&](auto& song) { return !song->IsSkippedInMode(list.mode); });
  if (skipped.empty()) return songs;
  DebugLog::Log(fmt::format("Skipping {} songs for game mode {}: {}", skipped.size(), NameOf(list.mode),
                            fmt::join(std::views::transform(skipped, &Song::id), ", ")));
  songs.erase(skipped.begin(), skipped.end());
  return songs;
}

SongPtrs SongLists::SongsOf(const SongList& list) const {
  switch (quorvel::Of(list.mode).songs) {
    case Repertoire::story: return Filtered(allSongs, [](auto& song) { return !song.isFreePlayOnly; });
    case Repertoire::rising:
      return Filtered(allSongs, [&](auto& song) { return song.HasRisingNotes(list.mode); });
    case Repertoire::solos: return SongData::SongsOf(choice_.songDataCharacterTest);
    case Repertoire::event: return SongsOfEvent(list.event);
    case Repertoire::all: break;
  }
  return allSongs;
}

// An event has weeks of its own, made of the catalogue's.
SongPtrs SongLists::SongsOfEvent(Id id) const {
  const EventPtr event = choice_.eventService.FindCurrent(id);
  if (!event) return allSongs;
  SongPtrs songs;
  int week = 0;
  for (auto& eventWeek : event->eventWeeksData) {
    for (auto& song : allSongs) {
      if (song->weekId != eventWeek.weekId) continue;
      songs.push_back(std::make_shared<Song>(song->CopyForList()));
      songs.back()->week = week;
    }
    ++week;
  }
  return songs;
}

// ---- places in a list ----

std::optional<int> SongLists::PlaceOf(const Play& play) const {
  const SongPtrs& songs = Of(play.List());
  const auto isIt = [&](auto& song) { return song->id == play.song->id && play.IsInWeekOf(*song); };
  return PlaceIn(songs, std::ranges::find_if(songs, isIt));
}

SongPtr SongLists::After(const Play& play) const {
  if (!play.song) return nullptr;
  const SongPtrs& songs = Of(play.List());
  const auto place = PlaceOf(play);
  return place && *place + 1 < std::ssize(songs) ? songs[std::size_t(*place + 1)] : nullptr;
}

int SongLists::WeekOf(const SongList& list) const {
  if (list.event.empty())
    if (const auto song = std::ranges::find(allSongs, list.week, &Song::weekId); song != allSongs.end())
      return (*song)->week;
  return ReadNumber<int>(list.week).value_or(0);
}

SongList SongLists::At(SongList list, int week) const {
  const auto song = std::ranges::find(allSongs, week, &Song::week);
  const bool isOfCatalogue = list.event.empty() && song != allSongs.end();
  list.week = isOfCatalogue ? (*song)->weekId : std::to_string(week);
  return list;
}

void SongLists::ChangeListSongWeek(const std::string& text) {
  auto colon = text.find(':');
  if (colon == text.npos) return DebugLog::LogWarning("no week and songs: ", text);
  const std::string weekId = text.substr(0, colon);

  SongPtrs songs;
  auto catalogue = SongData::SongsOf(choice_.songData);
  for (auto& id : SplitIds(text.substr(colon + 1)))
    if (auto found = std::ranges::find(catalogue, id, &Song::id); found != catalogue.end())
      songs.push_back(*found);

  SongPtrs list = Open();
  if (weekId == "all") list.clear();
  auto place = std::ranges::find(list, weekId, &Song::weekId) - list.begin();  // at the end, if it had none
  std::erase_if(list, [&](auto& song) { return song->weekId == weekId; });
  list.insert(list.begin() + place, songs.begin(), songs.end());
  lists_[{choice_.gameMode(), choice_.eventId()}] = std::move(list);
}

// ---- one song ----

SongPtr SongLists::GetSong(Id songId) const {
  auto& songs = Open();
  const auto found = std::ranges::find(songs, songId, &Song::id);
  return found == songs.end() ? nullptr : *found;
}
bool SongLists::IsSongSkippedInMode(const Song& song) const {
  return song.IsSkippedInMode(choice_.gameMode());
}

SongPtr SongLists::GetSongOfAnyMode(Id songId) const {
  const auto found = std::ranges::find(allSongs, songId, &Song::id);
  return found == allSongs.end() ? GetSong(songId) : *found;
}

SongPtr SongLists::GetSongByIndex(int index) const {
  auto& songs = Open();
  return songs.empty() || index < 0 ? nullptr : songs[std::size_t(index) % songs.size()];
}

SongPtr SongLists::GetSongByIndex(int week, int index) const {
  return week == 0 ? GetSongByIndex(index) : GetSongById(GetSongIdByIndex(week, index));
}

SongPtrs SongLists::InIdOrder(int week) const {
  SongPtrs songs = GetWeekSong(week);
  std::ranges::stable_sort(songs, {}, &Song::id);
  return songs;
}

std::string SongLists::GetSongIdByIndex(int week, int index) const {
  SongPtrs songs = InIdOrder(week);
  if (songs.empty() || index < 0) return "";
  return songs[std::size_t(index) % songs.size()]->id;
}

std::optional<int> SongLists::GetIndexOfSongId(int week, Id songId) const {
  const SongPtrs songs = InIdOrder(week);
  return PlaceIn(songs, std::ranges::find(songs, songId, &Song::id));
}

std::optional<int> SongLists::GetCurrentSongIndex(Id partOfId) const {
  const auto hasIt = [&](auto& song) { return song->id.find(partOfId) != std::string::npos; };
  return PlaceIn(Open(), std::ranges::find_if(Open(), hasIt));
}

std::string SongLists::GetSongIdKey(Id songId) const {
  if (choice_.gameMode() == GameMode::FreePlayShottingGame)
    return GameStatic::MakeKeyForShottingGameMode(songId);
  if (choice_.gameMode() == GameMode::TilesHopFreePlay) return GameStatic::MakeKeyForTilesHopMode(songId);
  return songId;
}

// ---- weeks ----

SongPtrs SongLists::GetWeekSong(int week) const {
  return Filtered(Open(), [&](auto& song) { return song.week == week; });
}
SongPtrs SongLists::GetWeekSong(int week, GameMode mode) const {
  bool needsVocal = mode == GameMode::CharacterTestV2;
  return Filtered(GetWeekSong(week), [&](auto& song) { return song.hasVocal || !needsVocal; });
}
SongPtrs SongLists::GetWeekSong(Id weekId) const {
  return Filtered(Open(), [&](auto& song) { return song.weekId == weekId; });
}

std::vector<SongPtrs> SongLists::ByWeek() const {
  std::vector<SongPtrs> weeks;
  for (auto& song : Open()) {
    auto own = std::ranges::find_if(weeks, [&](auto& songs) { return songs.front()->week == song->week; });
    if (own == weeks.end()) own = weeks.emplace(own);
    own->push_back(song);
  }
  return weeks;
}

SongPtrs SongLists::GetSongsByWeekIndex(int weekIndex) const {
  auto weeks = ByWeek();
  if (weeks.empty()) return {};
  return weeks[weekIndex >= 0 && weekIndex < std::ssize(weeks) ? std::size_t(weekIndex) : 0];
}

SongPtrs SongLists::GetPlaces() const {
  const LookKind& stages = LookKind::Of(Look::stage);
  auto worth = [&](const Song& song) {
    return stages.InUse() == song.id ? 2 : int(stages.IsUnlocked(song.id));
  };
  SongPtrs places;
  for (auto& song : allSongs) {
    if (!song->isSelectBackground) continue;
    if (places.empty() || places.back()->weekId != song->weekId)  // they lie side by side
      places.push_back(song);
    else if (worth(*song) > worth(*places.back()))
      places.back() = song;
  }
  return places;
}

// ---- chance ----

SongPtr SongLists::GetRandomSong(int minWeek, int maxWeek) const {
  auto songs = SongData::SongsOf(choice_.songData);
  auto ofWeeks = Filtered(songs, [&](auto& song) { return minWeek <= song.week && song.week <= maxWeek; });
  return AnyOf(ofWeeks.empty() ? songs : ofWeeks);
}

SongPtr SongLists::SetRandomSong() const { return AnyOf(Open()); }

std::string SongLists::RandomInBuildMap() const {
  const std::string usual = "turtorial";
  SongPtr song = AnyOf(Filtered(Open(), [&](auto& each) {
    return each.isSelectBackground && each.isIncludeInBuild && each.id != usual;
  }));
  return song ? song->id : usual;
}

// The rest of its week, something new, something that many like, and whatever else it takes to make ten. The
// next song leads.
SongPtrs SongLists::GetListSongRecommend(const Song& currentSong) const {
  constexpr std::size_t each = 3, enough = 10;
  SongPtrs songs;
  auto add = [&](const SongPtrs& more) { songs.insert(songs.end(), more.begin(), more.end()); };
  auto isOther = [&](const Song& song) { return song.id != currentSong.id; };

  add(Filtered(Open(), [&](auto& song) { return song.weekId == currentSong.weekId && isOther(song); }));
  add(RandomUtils::TakeRandom(Newest(Open(), GameConfig.NUM_SONGS_NEW_IN_LIST), each));
  if (choice_.songData) {
    auto& hot = choice_.songData->listHotSongsID;
    auto isHot = [&](auto& song) { return isOther(song) && std::ranges::find(hot, song.id) != hot.end(); };
    add(RandomUtils::TakeRandom(Filtered(Open(), isHot), each));
  }
  if (songs.size() < enough) {
    auto isMissing = [&](auto& song) {
      return isOther(song) && std::ranges::find(songs, &song, &SongPtr::get) == songs.end();
    };
    add(RandomUtils::TakeRandom(Filtered(Open(), isMissing), enough - songs.size()));
  }
  if (SongPtr next = After(choice_.presentPlay)) {
    std::erase(songs, next);
    songs.insert(songs.begin(), next);
  }
  return songs;
}

}  // namespace quorvel
