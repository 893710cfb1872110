#include "online/client/parcel.h"

#include <algorithm>
#include <ranges>

#include "content/look_kinds.h"
#include "core/id_list.h"
#include "core/unique_id.h"
#include "core/values/binary_file_store.h"
#include "core/values/player_data.h"
#include "online/client/player_pp_system.h"

namespace quorvel {

static constexpr const char *waiting = "WaitingParcel", *sent = PlayerData::sentParcels,
                            *unpacked = "UnpackedParcels";

// The first entry of a parcel: its id, and behind it those of all parcels that it may have parts of.
static constexpr const char* label = "Parcel";

// The latest first, and no more than anybody needs: a parcel may have been written by hand.
static std::vector<std::string> IdsIn(const std::string& text) {
  constexpr std::size_t most = 1000;
  std::vector<std::string> ids = EachOnce(SplitIds(text));
  ids.resize(std::min(ids.size(), most));
  return ids;
}
static std::vector<std::string> Ids(const char* list) { return IdsIn(Kept<std::string>(list)); }
static void Note(const char* list, const std::vector<std::string>& ids) {
  Keep(list, JoinIds(IdsIn(JoinIds(ids) + "," + Kept<std::string>(list))));
}
static bool IsAnyIn(const char* list, std::span<const std::string> ids) {
  const auto known = Ids(list);
  return std::ranges::any_of(ids, [&](auto& id) { return std::ranges::find(known, id) != known.end(); });
}

static void PassOnLooks() {
  for (const LookKind& kind : lookKinds) kind.PassOn();
}

// ---- songs with their performance points, or with how often they were sung ----

static constexpr std::string_view points = "_AllSongPP.dat", counts = "_NumTimePlaySongData.dat";

static bool HoldsSongs(const std::string& key) { return key.ends_with(points) || key.ends_with(counts); }

// Of two numbers for one song the larger counts. Whoever hands on the id of a backup may have written it
// himself, so that what comes has its limits.
static void RestoreSongs(const BackupData& entry) {
  constexpr std::size_t mostSongs = 10'000;
  constexpr int most = 1'000'000;
  const std::string list = entry.key.substr(0, entry.key.rfind(".dat"));
  auto load = [&] { return BinaryFileStore::Load<ListPlayerPPData>(list).value_or(ListPlayerPPData()); };
  const ListPlayerPPData here = load();
  entry.Restore();
  ListPlayerPPData all = load();
  auto& songs = all.listPlayerPP;
  songs.resize(std::min(songs.size(), mostSongs));
  for (auto& song : songs) song.pp = std::clamp(song.pp, 0, most);
  for (auto& song : here.listPlayerPP) all.KeepBest(song.songId, song.pp);
  std::ranges::stable_sort(songs, std::greater(), &PlayerPPData::pp);
  BinaryFileStore::Save(all, list);

  if (!entry.key.ends_with(points)) return;
  const std::string table = entry.key.substr(0, entry.key.size() - points.size());
  for (auto& song : songs | std::views::take(std::max(0, GameConfig.TOP_PP_EACH_PLAYER)))
    PlayerPPSystem::IsNewTopPP(table, song.songId, song.pp);
}

// ---- out of the values and back ----

bool Parcel::IsAnyWaiting() { return Preferences::The().Has(waiting); }
BackupDataCollection Parcel::Waiting() { return KeptRecord<BackupDataCollection>(waiting); }
void Parcel::Drop() { Preferences::The().Delete(waiting); }

void Parcel::Pack(const std::string& backupDataId) {
  PlayerData::SetCoin(PlayerData::GetCoin());  // the first coins of all are kept nowhere
  const std::string id = NewUniqueId();
  BackupData about;
  about.key = label;
  about.data = JoinIds({id, Kept<std::string>(unpacked)});

  BackupDataCollection parcel;
  parcel.backupDataId = backupDataId;
  parcel.backupDatas = BackupData::OfAllProgress();
  for (auto& entry : parcel.backupDatas) entry.DeleteLocal();
  parcel.backupDatas.insert(parcel.backupDatas.begin(), about);
  Keep(waiting, ToJson(parcel));
  Note(sent, {id});
  PassOnLooks();
}

void Parcel::Return() {
  Unpack(Waiting().backupDatas);
  Drop();
}

// `entries` of one parcel. Earlier versions of the game sent some without a label.
static void UnpackOne(std::span<const BackupData> entries) {
  const bool isLabelled = entries.front().key == label;
  const auto ids = isLabelled ? IdsIn(entries.front().data) : std::vector<std::string>();
  if (!ids.empty() && IsAnyIn(unpacked, std::span(ids).first(1))) return;
  const bool comesBack = IsAnyIn(sent, ids);
  for (auto& entry : entries) {
    if (HoldsSongs(entry.key))
      RestoreSongs(entry);
    else if (comesBack)
      entry.ComeBack();
    else
      entry.Restore();
  }
  Note(unpacked, ids);
}

void Parcel::Unpack(const std::vector<BackupData>& entries) {
  for (auto begin = entries.begin(); begin != entries.end();) {
    const auto end = std::ranges::find(begin + 1, entries.end(), std::string_view(label), &BackupData::key);
    UnpackOne({begin, end});
    begin = end;
  }
  PassOnLooks();
}

}  // namespace quorvel
