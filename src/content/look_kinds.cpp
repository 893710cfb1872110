/*
 * Answers for each row of lookKinds which looks exist, which are open and which one is in use.
 * Lists from servers are held in memory by Look and hide those of the game; unlocked ids, the
 * choice and received looks are kept under keys that begin with selectId. A choice is only an id:
 * Chosen turns it into a look by searching one source after another, and Load turns that into a
 * template. Use and Reset also pass the choice on to the places that songs read.
 */
#include "content/look_kinds.h"

#include <algorithm>
#include <array>

#include "content/custom_character_list.h"
#include "core/data/data_asset.h"
#include "core/step_routine_runner.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/store/files.h"

namespace quorvel {

using Looks = BaseCustomObjectCollection;

// The table is constexpr, so this may go through it during static initialisation, whatever the
// order of files. Songs and stages have no collection and are left out.
static const auto lists = [] {
  std::vector<std::unique_ptr<DataKind>> all;
  for (auto& kind : lookKinds)
    if (kind.collection) all.push_back(std::make_unique<DataKind>(kind.collection, &Looks::Class<>));
  return all;
}();

// One value says whether songs lend both their stages and their music, or only one of them.
bool LookKind::IsOn() const {
  const int lent = GameConfig.CUSTOM_MAP_OR_SONG_ENABLE;
  // Stage and song have no switch of their own in the table, so they must be decided before the
  // last line, which would call them on.
  if (look == Look::stage) return lent == GameConfig.ENABLE_ALL || lent == GameConfig.CUSTOM_MAP_ENABLE;
  if (look == Look::song) return lent == GameConfig.ENABLE_ALL || lent == GameConfig.CUSTOM_SONG_ENABLE;
  return !enabled || GameConfig.*enabled >= 1;
}

// ==== what there is ====

// From servers.
static std::array<std::shared_ptr<Looks>, std::size(lookKinds)> newerLooks;

void LookKind::SetLooks(std::shared_ptr<quorvel::Looks> newer) const {
  // The place is the number of the Look, as in LookKind::Of, so the rows of the table must stay in
  // the order of the enum.
  newerLooks[std::size_t(look)] = std::move(newer);
}

static std::shared_ptr<Looks> OwnLooks(const LookKind& kind) {
  return kind.collection ? Assets::Load<Looks>(kind.collection) : nullptr;
}

// The price of a singer may have been forgotten. Then the place in the list gives one, as to all who say no
// more.
static void LetNobodyBeFree(std::vector<CustomObjectResource>& singers) {
  for (auto& singer : singers)
    if (singer.price < 1 &&
        (singer.unlockType == UnlockType::BY_COIN || singer.unlockType == UnlockType::BY_GEM))
      singer.unlockType = UnlockType::NONE;
}

std::shared_ptr<const Looks> LookKind::Looks() const {
  const auto newer = newerLooks[std::size_t(look)], all = newer ? newer : OwnLooks(*this);
  // This must come before AssignUnlockTypes: a singer for coins with price 0 is set to NONE here,
  // and NONE is what lets the next step give a type. Both change the shared list in place.
  if (all && IsSinger()) LetNobodyBeFree(all->collection);
  if (all) AssignUnlockTypes(all->collection);
  return all;
}

static std::string ReceivedKey(const LookKind& kind) { return std::string(kind.selectId) + "ReceivedLooks"; }

// One that the game brings along by now needs no server any more.
std::vector<CustomObjectResource> LookKind::Received() const {
  // Within members, Looks is the method, so the type needs its namespace.
  auto received = KeptRecord<quorvel::Looks>(ReceivedKey(*this)).collection;
  const auto all = Looks();
  std::erase_if(received, [&](auto& look) { return all && all->Find(look.id); });
  return received;
}

void LookKind::Receive(const std::vector<CustomObjectResource>& looks) const {
  quorvel::Looks received;
  received.collection = Received();
  // A look that comes again replaces the older one and moves to the end: a, b kept and a, c
  // received give b, a, c. Looks that the current list names are kept here too, but the next call
  // of Received leaves them out.
  for (auto& look : looks) {
    std::erase_if(received.collection, [&](auto& each) { return each.id == look.id; });
    received.collection.push_back(look);
    Unlock(look.id);
  }
  Keep(ReceivedKey(*this), ToJson(received));
}

std::vector<const CustomObjectResource*> LookKind::GetAdUnlockableLocked() const {
  std::vector<const CustomObjectResource*> locked;
  const auto all = Looks();
  if (!all) return locked;
  // The text "default-" shuts a look out wherever it stands in the id, not only at its start.
  for (auto& each : all->collection)
    if (each.canUnlockByAds && each.id.find("default-") == each.id.npos && !IsUnlocked(each.id))
      locked.push_back(&each);
  return locked;
}

// ==== what the player has of it ====

bool LookKind::IsUnlocked(const std::string& id) const {
  return id == usual || PlayerData::IsCharacterUnlocked(selectId, id);
}

bool LookKind::Unlock(const std::string& id) const {
  // The usual one counts as open without an entry, so nothing is ever stored for it.
  if (IsUnlocked(id)) return false;
  PlayerData::SetCharacterUnlocked(selectId, id, 1);
  return true;
}

// ==== what the player plays with ====

static std::string InUseKey(const LookKind& kind) { return std::string(kind.selectId) + "InUseCharacter"; }

// The keys are "InUseCharacter" for the player and "GF-InUseCharacter" for the partner. Another
// selectId in the table would lose what players have chosen.
std::string LookKind::InUse() const { return Kept<std::string>(InUseKey(*this), usual); }

// A singer whom no game brings along also sings what players share, whomever they have sent with it.
static SongCharacter GuestOf(const std::optional<CustomObjectResource>& singer) {
  SongCharacter guest = SongCharacter::Default();
  if (!singer || singer->cloudAssetUrl.empty()) return guest;
  guest.characterId = singer->id;
  guest.assetId = singer->assetId;
  guest.name = singer->characterName;
  guest.avatarUrl = singer->iconSprite;
  guest.assetBundleUrl = singer->cloudAssetUrl;
  return guest;
}

void LookKind::PassOn() const {
  if (look == Look::player) {
    const SongCharacter guest = GuestOf(Chosen());
    // Compared as JSON, so that nothing is stored when nothing has changed. The usual singer, or
    // one without an address, gives the default guest and so clears an earlier one.
    if (ToJson(guest) != ToJson(MainStorage::GetSelectedCloudSongCharacter()))
      MainStorage::SetSelectedCloudSongCharacter(guest);
  }
  if (look == Look::pause) {
    const std::string panel = IsCustomInUse() ? InUse() : "";  // that of the song is the usual one
    if (MainStorage::GetCustomGamePause() != panel) MainStorage::SetCustomGamePause(panel);
  }
}

void LookKind::Use(const std::string& id) const {
  // The id is stored first, because PassOn reads it back through InUse and Chosen. Whether the
  // look is unlocked is for the caller to ask.
  Keep(InUseKey(*this), id);
  PassOn();
}

void LookKind::Reset() const {
  Preferences::The().Delete(InUseKey(*this));
  PassOn();
}

// What no list names any more may still be there by itself: "healthbars/items/neon".
static std::optional<CustomObjectResource> FindSingle(const LookKind& kind, const std::string& id) {
  const bool hasSingles = kind.address && kind.enabled;  // all but singers, notes and the pause
  // The id becomes part of a path, so it must be a plain file name. Checking hasSingles first also
  // keeps rows without a collection from reaching the string below, which may not be made from
  // null.
  if (!hasSingles || !IsFileName(id)) return {};
  const std::string list = kind.collection, path = list.substr(0, list.rfind('/')) + "/items/" + id;
  CustomObjectResource look;
  const bool isThere =
      Assets::Has(path + ".json") && ReadDataFile(path, CustomObjectResource::Class(), &look);
  return isThere ? std::optional(look) : std::nullopt;
}

std::optional<CustomObjectResource> LookKind::Chosen() const {
  if (!IsCustomInUse()) return {};
  const std::string id = InUse();
  // A newer list may have dropped a look that the game still brings along, so the game's own list
  // is searched as well. The look is returned as a copy and does not depend on how long a list
  // lives.
  for (const auto& all : {Looks(), std::shared_ptr<const quorvel::Looks>(OwnLooks(*this))})
    if (const auto* found = all ? all->Find(id) : nullptr) return *found;
  const auto received = Received();
  const auto found = std::ranges::find(received, id, &CustomObjectResource::id);
  if (found != received.end()) return *found;
  return IsSinger() ? CustomCharacterList::Find(id) : FindSingle(*this, id);
}

// Each singer is compared with those copied so far, so a repeated id is dropped within one list as
// well as between lists. The first one stays, in the order player, partner, opponent.
std::vector<CustomObjectResource> SelectedCharacters() {
  std::vector<CustomObjectResource> singers;
  for (Look part : {Look::player, Look::partner, Look::opponent})
    if (const auto all = LookKind::Of(part).Looks())
      std::ranges::copy_if(all->collection, std::back_inserter(singers), [&](auto& singer) {
        return std::ranges::find(singers, singer.id, &CustomObjectResource::id) == singers.end();
      });
  return singers;
}

// When one singer has several parts, the first in this order is given. The usual ids count too,
// since InUse returns them.
std::optional<Look> GetSelectedCharacterType(const std::string& id) {
  for (Look part : {Look::player, Look::partner, Look::opponent})
    if (LookKind::Of(part).InUse() == id) return part;
  return {};
}

static Routine Fetch(CustomObjectResource look) { co_await look.Load(); }

static Answer<Ref<Object>> LoadChosen(LookKind kind) {
  const std::string id = kind.InUse();
  const std::optional<CustomObjectResource> chosen = kind.Chosen();
  // Of a singer of pictures, those that are here are enough.
  const bool isThere = chosen && (chosen->cloudAssetUrl.empty() || chosen->IsDownloaded());
  const Ref<Object> loaded = isThere ? co_await chosen->LoadNow() : nullptr;
  if (!loaded) LogError("the look \"" + id + "\" cannot be had; the usual one stays");
  // Fetching goes on in the runner while the song starts without it. A singer with only some of
  // its pictures here is loaded above and completed this way.
  if (chosen && !chosen->IsDownloaded()) StepRoutineRunner::Instance().Run(Fetch(*chosen));
  co_return loaded;
}

// Gives callers an Answer to await even when there is nothing to load.
static Answer<Ref<Object>> LoadNone() { co_return nullptr; }

Answer<Ref<Object>> LookKind::Load() const {
  return IsOn() && IsCustomInUse() ? LoadChosen(Of(look)) : LoadNone();
}

}  // namespace quorvel
