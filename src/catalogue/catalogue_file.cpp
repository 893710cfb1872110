/*
 * Turns JSON into song catalogues and checks the records in them. The game's own text goes through
 * ReadCatalogue(), which keeps what it can and logs the faults, while a downloaded bundle goes
 * through OpenCatalogue(), which throws instead. LoadCachedCatalogue() turns such an exception
 * into a deleted file and a null result. WithSongsOf() fills one catalogue up from another. The
 * static loader and rules register themselves when the program starts, and a rule answers with the
 * first fault it meets or with an empty string.
 */
#include "catalogue/catalogue_file.h"

#include <algorithm>

#include "catalogue/events.h"
#include "content/reward_type.h"
#include "core/data/data_asset.h"
#include "core/data/data_check.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/values/local_file_system.h"
#include "engine/assets/assets.h"
#include "engine/assets/bundle_file.h"
#include "engine/objects/json.h"
#include "engine/objects/unique_name.h"

namespace quorvel {

// Nothing can find a song without an id.
static void DropNameless(std::vector<Song>& songs, const std::string& file) {
  const auto dropped = std::erase_if(songs, [](const Song& song) { return song.id.empty(); });
  if (dropped == 0) return;
  const std::string what = dropped == 1 ? "a song" : std::to_string(dropped) + " songs";
  LogError(file + ": left out " + what + " without an id");
}

SongDataPtr ReadCatalogue(const std::string& file, std::string_view text) {
  auto catalogue = std::make_shared<SongData>();
  auto tell = [&](const std::string& fault) { LogError(file + ": " + fault); };
  // A fault does not end the reading: it goes to the log, and a catalogue comes back even when no
  // song is left in it. Callers get an empty list then, not null.
  FromDamagedJson(SongData::Class(), catalogue.get(), text, tell);
  DropNameless(catalogue->listSong, file);
  if (catalogue->listSong.empty()) tell("there are no songs in it");
  // A time that cannot be read is only told; the event stays in the list.
  for (auto& event : catalogue->eventDataMasters)
    for (auto& time : {event.startTime, event.endTime, event.closeTime})
      if (!time.empty() && !EventDataMaster::Read(time))
        tell("event " + event.eventId + " does not run: " + time +
             " is not written as 07/01/2025 08:00:00AM");
  return catalogue;
}

static std::shared_ptr<Asset> LoadFromAssets(const std::string& name) {
  return ReadCatalogue(name + ".json", Assets::Read(name + ".json"));
}
static const Assets::Loader catalogues(typeid(SongData), LoadFromAssets);
static const DataKind season("songs/season", &SongData::Class);  // which the content build adds to the songs

static const DataRule<EventWeekData> weeks([](const EventWeekData& week) {
  std::vector<std::string> known;
  if (const auto catalogue = LoadCatalogue("SongData"))
    for (auto& song : catalogue->listSong) known.push_back(song.weekId);
  // Without a catalogue, or with one that has no songs, there is nothing to compare with, and the
  // week passes.
  const bool isKnown = known.empty() || std::ranges::find(known, week.weekId) != known.end();
  return isKnown ? std::string() : "weekId: " + DataRules::NoSuch(week.weekId, known);
});

static std::string FaultOfPicture(const std::string& field, const std::string& name) {
  const auto picture = Icon::FromText(name);
  const std::string fault = DataRules::Fault(Icon::Class(), &*picture);
  return fault.empty() ? "" : field + ": " + fault;
}

static const UniqueName events(&EventDataMaster::Class, "eventId");
static const UniqueName weeksOfEvent(&EventWeekData::Class, "weekId");
static const UniqueName banners(&RawCloudAdsBanner::Class, "id");
static const DataRule<EventDataMaster> seasons([](const EventDataMaster& event) -> std::string {
  const auto start = event.Read(event.startTime), end = event.Read(event.endTime),
             close = event.Read(event.closeTime);
  const std::string form = "it is no time: one looks like 07/31/2025 08:00:00AM, month first";
  if (!start) return "startTime: " + form;
  if (!end) return "endTime: " + form;
  if (!close) return "closeTime: " + form;
  // An event needs some length, but it may close at the very moment it ends; it has no reward
  // period then.
  if (*end <= *start) return "endTime: it is over before it begins";
  if (*close < *end) return "closeTime: it closes before it is over";
  // The bands of ranks must begin at 1 and join without a gap or an overlap. With 1 to 1, 2 to 5
  // and 6 to 10, next goes to 2, 6 and 11, and they pass. If the third began at 7, the fault would
  // name rankingRewards[2] and rank 6, for which GetRankingRewards() would find nothing.
  int next = 1;
  for (std::size_t i = 0; i < event.rankingRewards.size(); ++i) {
    const int from = event.rankingRewards[i].rankFrom, to = event.rankingRewards[i].rankTo;
    if (from != next || to < from)
      return "rankingRewards[" + std::to_string(i) + "]: it goes on from rank " + std::to_string(next);
    next = to + 1;
  }
  return FaultOfPicture("bgUrl", event.bgUrl);
});
static const DataRule<RawCloudAdsBanner> news([](const RawCloudAdsBanner& banner) {
  return FaultOfPicture("bgUrl", banner.bgUrl);
});

SongDataPtr LoadCatalogue(const std::string& name) {
  // Asking first gives null for a missing catalogue, so that LoadFromAssets() is not sent to read
  // a file that is not there.
  return Assets::Has(name + ".json") ? Assets::Load<SongData>(name) : nullptr;
}

SongDataPtr OpenCatalogue(const std::filesystem::path& path) {
  const auto bundle = BundleFile::Open(path);
  // The text may stand anywhere in the entry's name, not only at its end.
  auto isCatalogue = [](auto& entry) { return entry.name.find(".asset") != entry.name.npos; };
  const auto entry = std::ranges::find_if(bundle->Entries(), isCatalogue);
  if (entry == bundle->Entries().end()) throw std::runtime_error("there is no catalogue in it");

  auto catalogue = std::make_shared<SongData>();
  const bool isThere = FromJson(SongData::Class(), catalogue.get(), entry->content);
  DropNameless(catalogue->listSong, path.filename().string());
  // This comes after the nameless songs are dropped, so a catalogue that has no others is refused
  // too.
  if (!isThere || catalogue->listSong.empty()) throw std::runtime_error("there are no songs in it");
  return catalogue;
}

SongDataPtr LoadCachedCatalogue() {
  const auto path = SongData::AbsoluteCachedSongDataAssetPath();
  if (!LocalFileSystem::Exists(path)) return nullptr;
  try {
    auto catalogue = OpenCatalogue(path);
    // This stands inside the try as well: an exception from it also deletes the file, and the next
    // call does not meet the same one again.
    catalogue->ClearExpiredSongAssets();
    DebugLog::Log("Load list song from cache");
    return catalogue;
  } catch (const std::exception& error) {
    LogError(path.filename().string() + ": " + error.what() + "; the game's own catalogue counts again");
    LocalFileSystem::DeleteFile(path);
    return nullptr;
  }
}

// ---- after an update of the game ----

// What stands in `from` and is unknown here goes behind its likes.
template <class T, class Value, class Group>
static void AddMissing(std::vector<T>& to, const std::vector<T>& from, Value T::*id, Group T::*group) {
  // What the list already has wins over the entry in from. The last one of the group is looked for
  // anew each time, so that several missing songs of a week keep their order: with songs of weeks
  // a, a, b, the first missing song of a goes to index 2 and the next one to index 3.
  for (const T& one : from) {
    if (std::ranges::find(to, one.*id, id) != to.end()) continue;
    const auto last =
        std::find_if(to.rbegin(), to.rend(), [&](auto& each) { return each.*group == one.*group; });
    // base() of a reverse iterator points one place behind the element that was found, which is
    // where the new one belongs. A group that is not there yet goes to the end.
    to.insert(last == to.rend() ? to.end() : last.base(), one);
  }
}

// The catalogue is changed in place and must not be null; the pointer that comes back is the one
// handed in.
SongDataPtr WithSongsOf(const SongData& own, SongDataPtr catalogue) {
  AddMissing(catalogue->listSong, own.listSong, &Song::id, &Song::weekId);
  // Id and group are the same field here, so a missing entry has no likes and goes to the end.
  AddMissing(catalogue->modInfos, own.modInfos, &ModInfo::modId, &ModInfo::modId);
  AddMissing(catalogue->weeksRelationships, own.weeksRelationships, &WeekRelationship::weekId,
             &WeekRelationship::weekId);
  if (catalogue->localAdsBanners.empty()) catalogue->localAdsBanners = own.localAdsBanners;
  return catalogue;
}

}  // namespace quorvel
