// Which songs there are in each list, and how screens find one.
#pragma once
#include <map>
#include <optional>

#include "catalogue/choice.h"

namespace quorvel {

class SongLists {
 public:
  explicit SongLists(const Choice& choice) : choice_(choice) {}

  SongPtrs allSongs;            // of the catalogue, in the order of its mods
  DateTime NewSongCreatedDate;  // songs that came then or later are new

  void PrepareListSong();  // after the catalogue, or what orders and prices it, has changed
  void UpdateListSong();   // after an event has changed
  // "week-id:song,song" puts these songs in place of the week, "all:song,song" in place of everything.
  void ChangeListSongWeek(const std::string& text);

  // ---- a list, as the catalogue has it: never in the order of a tab or a search ----
  const SongPtrs& Of(const SongList& list) const;      // of all its weeks
  std::optional<int> PlaceOf(const Play& play) const;  // of its song in its own list
  bool IsThere(const Play& play) const { return play.song && PlaceOf(play); }
  SongPtr After(const Play& play) const;  // none behind the last one
  int WeekOf(const SongList& list) const;
  SongList At(SongList list, int week) const;

  // ---- one song of the open list; none or an empty id where there is no such ----
  SongPtr GetSong(Id songId) const;
  SongPtr GetSongOfAnyMode(Id songId) const;
  SongPtr GetSongById(Id songId) const { return GetSong(songId); }
  SongPtr GetSongByIndex(int index) const;  // goes round
  SongPtr GetSongByIndex(int week, int index) const;
  std::string GetSongIdByIndex(int week, int index) const;         // in the order of their ids; goes round
  std::optional<int> GetIndexOfSongId(int week, Id songId) const;  // in the same order
  std::optional<int> GetCurrentSongIndex(Id partOfId) const;
  std::string GetSongIdKey(Id songId) const;  // under which the present mode keeps what it knows of a song

  // ---- the songs of a week ----
  SongPtrs GetWeekSong(int week) const;
  SongPtrs GetWeekSong(int week, GameMode mode) const;
  SongPtrs GetWeekSong(Id weekId) const;
  SongPtrs GetWeekSong(Id weekId, GameMode) const { return GetWeekSong(weekId); }
  SongPtrs GetSongsByWeekIndex(int weekIndex) const;  // the first week for a place that is none
  std::vector<SongPtrs> ByWeek() const;               // in the order in which the weeks first appear

  // The places in which one can sing. The songs of a week share one, and of them that song stands for it
  // whose stage the player has.
  SongPtrs GetPlaces() const;

  // ---- chance ----
  SongPtr GetRandomSong(int minWeek, int maxWeek) const;  // of the catalogue; any, if these weeks have none
  SongPtr GetSong(int week) const { return GetRandomSong(week, week); }
  SongPtr SetRandomSong() const;
  std::string RandomInBuildMap() const;  // for a background
  SongPtrs GetListSongRecommend(const Song& currentSong) const;

  bool IsSongSkippedInMode(const Song& song) const;
  bool IsSongPlayableInMode(const Song& song) const { return !IsSongSkippedInMode(song); }

 private:
  SongPtrs SongsOf(const SongList& list) const;
  SongPtrs SongsOfEvent(Id id) const;
  SongPtrs InIdOrder(int week) const;

  const SongPtrs& Open() const { return Of(choice_.List()); }

  const Choice& choice_;
  // Those that were asked for, by way to play and event.
  mutable std::map<std::pair<GameMode, std::string>, SongPtrs> lists_;
};

}  // namespace quorvel
