/*
 * Decides whether a sung song meets an achievement's condition on song, week, difficulty, mode,
 * day or lanes, and words that condition for the player. A result comes in through
 * RecordFilter::check, which unwraps the record and hands it to the filter's own Matches;
 * ActionEventFilter answers check itself, as an event carries no record. Song and week filters
 * look up their target in LevelController at every call, so that must exist first, and the answer
 * can change with the list. StoryModeWeekFilter also keeps progress in AchievementStorage, so its
 * Matches has effects and is no mere question.
 */
#include "achievements/song_filters.h"

#include <algorithm>

#include "catalogue/catalogue_file.h"
#include "catalogue/level_controller.h"
#include "core/data/data_check.h"
#include "core/debug_log.h"
#include "core/format.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/feature_storages.h"

namespace quorvel {

// What designers name. `id` is that of a song, or of its week.
static std::string NoneCalled(const std::string& name, std::string Song::*id) {
  // Without a catalogue, or with an empty one, `known` stays empty and no name is complained of.
  const SongDataPtr catalogue = LoadCatalogue("SongData");
  std::vector<std::string> known;
  if (catalogue)
    for (auto& song : catalogue->listSong) known.push_back(song.*id);
  return known.empty() || std::ranges::find(known, name) != known.end() ? "" : DataRules::NoSuch(name, known);
}
// An id is held against the catalogue only while the filter goes by it, so one left over in a
// filter that goes by place passes.
static const DataRule<SongFilter> songs([](const SongFilter& filter) {
  return filter.targetSpecificSong ? NoneCalled(filter.songId, &Song::id) : "";
});
static const DataRule<WeekFilter> weeks([](const WeekFilter& filter) {
  return filter.useWeekId ? NoneCalled(filter.weekId, &Song::weekId) : "";
});

REGISTER(SongFilter)
REGISTER(WeekFilter)
REGISTER(StoryModeWeekFilter)
REGISTER(DifficultyModeFilter)
REGISTER(GameModeFilter)
REGISTER(PlayAtDayOfWeekFilter)
REGISTER(LimitLaneFilter)
REGISTER(ActionEventFilter)

bool RecordFilter::check(const IAchievementCondition& condition) {
  // Another kind of condition gives null here and leaves the filter unmet, as does a result
  // without a record.
  const auto* result = dynamic_cast<const GameResultCondition*>(&condition);
  return result && result->record && Matches(*result->record);
}

// ---- words ----

static std::string Replace(std::string text, std::string_view word, const std::string& by) {
  // The search goes on behind the inserted text, so a replacement that contains the word is not
  // replaced again. The word must not be empty, or the loop would never end.
  for (auto at = text.find(word); at != text.npos; at = text.find(word, at + by.size()))
    text.replace(at, word.size(), by);
  return text;
}

// Without a song both marks stay in the text as they are.
static std::string SayWeek(const std::string& text, const SongPtr& song) {
  if (!song) return text;
  return Replace(Replace(text, "~singer~", Translated(song->singer)), "~week~", std::to_string(song->week));
}

// ---- one song ----

SongPtr SongFilter::GetSong() const {
  const SongLists& songs = LevelController::ins->songs;
  if (targetSpecificSong) return songs.GetSongOfAnyMode(songId);
  // An id is sought among the songs of any mode, a place only in the present list. With 40 songs,
  // place 40 is logged and gives the last one, at 39; only an empty list gives none.
  if (songIndex >= 0 && songIndex < std::ssize(songs.allSongs)) return songs.allSongs[std::size_t(songIndex)];
  DebugLog::LogError(Format("Song filter {0} has index is out of range{1}", achievementId, songIndex));
  return songs.allSongs.empty() ? nullptr : songs.allSongs.back();
}

bool SongFilter::Matches(const MatchRecorder& record) {
  const SongPtr song = GetSong();
  return song && song->id == record.SongId();
}

std::string SongFilter::Description() const {
  return Translated("Play {0} song", ReplaceKeywords("~songName~"));
}

quorvel::Icon SongFilter::Icon() const {
  const SongPtr song = GetSong();
  return song ? song->opCharacterIcon : quorvel::Icon();
}

std::string SongFilter::ReplaceKeywords(const std::string& text) const {
  const SongPtr song = GetSong();
  // A song that is gone is called by its id. The name goes in first, so SayWeek runs over the
  // finished text.
  return SayWeek(Replace(text, "~songName~", song ? song->songName : songId), song);
}

// ---- weeks ----

// Whatever the present mode lists.
SongPtr WeekFilter::FirstSong() const {
  const SongPtrs& all = LevelController::ins->songs.allSongs;
  // The first song in list order stands for its week and lends it singer and icon.
  const auto first = std::ranges::find_if(
      all, [&](auto& song) { return useWeekId ? song->weekId == weekId : song->week == week; });
  return first == all.end() ? nullptr : *first;
}

int WeekFilter::Week() const {
  if (!useWeekId) return week;
  const SongPtr first = FirstSong();
  // A week named by id that has no song in the present list gives -1; one given by number comes
  // back unchecked above.
  return first ? first->week : -1;
}

bool WeekFilter::Matches(const MatchRecorder& record) {
  // The record alone is not enough: the present list must still have a song of that week.
  return FirstSong() && (useWeekId ? record.WeekId() == weekId : record.Week() == week);
}

std::string WeekFilter::Description() const {
  return Translated("Play at {0} week", ReplaceKeywords("~singer~"));
}

quorvel::Icon WeekFilter::Icon() const {
  const SongPtr first = FirstSong();
  return first ? first->opCharacterIcon : quorvel::Icon();
}

std::string WeekFilter::ReplaceKeywords(const std::string& text) const { return SayWeek(text, FirstSong()); }

// ---- a week of the story ----

bool StoryModeWeekFilter::Matches(const MatchRecorder& record) {
  const bool isInStory = record.GetGameMode() == GameMode::StoryMode && !record.IsTryWeek();
  // This comes before the misses are looked at, so songs of other weeks or modes cannot touch the
  // kept progress.
  if (!isInStory || !weekFilter.Matches(record)) return false;
  if (!missFilter.Matches(record)) {
    // Too many misses strike the song out, even if it was sung well enough on an earlier evening.
    AchievementStorage::RemoveWeekSong(achievementId, record.Week(), record.SongId());
    return false;
  }
  const auto sung = AchievementStorage::AddWeekSong(achievementId, record.Week(), record.SongId());
  // In a week of songs a, b and c, a and b sung on one evening are kept but win nothing yet. If c
  // is sung later and its record clears the week, all three are found and the filter matches.
  return record.IsClearWeek() &&
         std::ranges::all_of(LevelController::ins->songs.GetWeekSong(record.Week()),
                             [&](auto& song) { return std::ranges::count(sung, song->id) > 0; });
}

std::string StoryModeWeekFilter::Description() const {
  return Translated("{0} and unlock it in the Story Mode", weekFilter.Description());
}

std::shared_ptr<StoryModeWeekFilter> StoryModeWeekFilter::ToUnlock(GameMode mode) {
  auto filter = std::make_shared<StoryModeWeekFilter>();
  // The number is taken once, at the call, and `useWeekId` stays false, so the filter goes by
  // number.
  filter->weekFilter.week = LevelController::ins->weeks.RequiredWeek(mode);
  filter->missFilter = MissFilter::UnlimitMissFilter();
  return filter;
}

// ---- how, and when ----

std::string DifficultyModeFilter::Description() const {
  std::string name(NameOf(difficultMode));
  // The text to translate begins with a capital: "easy" is looked up as "Easy".
  name[0] = char(std::toupper(name[0]));
  return Translated("Play in {0} mode", Translated(name));
}

std::string GameModeFilter::Description() const {
  // The mark passes through the translation untouched and is replaced afterwards, so translators
  // never see the colour tags.
  return ReplaceKeywords(Translated("Finish song in {0} mode", "~mode~"));
}
std::string GameModeFilter::ReplaceKeywords(const std::string& text) const {
  return Replace(text, "~mode~",
                 Format("<color={0}>{1}</color>", AchievementTextColors[true], DisplayName(gameMode)));
}

bool PlayAtDayOfWeekFilter::Matches(const MatchRecorder& record) {
  const std::chrono::weekday day{std::chrono::sys_days(record.date.Calendar())};
  const int hour = int(std::chrono::floor<std::chrono::hours>(record.date.TimeOfDay()).count());
  // The days compare as numbers, which needs DayOfWeek to begin with Sunday as 0, like c_encoding.
  // The hour is cut to a whole one: 23:59 counts as 23 and is within 20 to 23, while from 20.5 on
  // means from 21. A range cannot run over midnight: 22 to 2 matches no hour.
  return int(day.c_encoding()) == int(dayOfWeek) && fromHour <= float(hour) && float(hour) <= toHour;
}
std::string PlayAtDayOfWeekFilter::Description() const {
  return Translated("Playing from {0} to {1} on {2}", fromHour, toHour,
                    Translated(std::string(NameOf(dayOfWeek))));
}

std::string LimitLaneFilter::Description() const { return Translated("Only press on {0} lanes", limitLane); }

bool ActionEventFilter::check(const IAchievementCondition& condition) {
  const auto* event = dynamic_cast<const ActionEventCondition*>(&condition);
  return event && event->eventId == eventId;
}
std::string ActionEventFilter::Description() const { return Translated("Hit") + " " + eventId; }

}  // namespace quorvel
