#include "content/look_kinds.h"

#include <array>

#include "core/main_storage.h"
#include "core/player_data.h"
#include "engine/assets/assets.h"

namespace quorvel {

using Looks = BaseCustomObjectCollection;

// Templates of what the player has chosen, which the next song need not load again.
static std::array<Ref<Object>, std::size(lookKinds)> atHand;

static Ref<Object>& AtHand(const LookKind& kind) { return atHand[std::size_t(kind.look)]; }

// ==== what there is ====

std::shared_ptr<const Looks> LookKind::Looks() const {
  if (!collection) return nullptr;
  auto all = Assets::Load<quorvel::Looks>(collection);
  if (all) AssignUnlockTypes(all->collection);
  return all;
}

std::vector<const CustomObjectResource*> LookKind::GetAdUnlockableLocked() const {
  std::vector<const CustomObjectResource*> locked;
  const auto all = Looks();
  if (!all) return locked;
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
  if (IsUnlocked(id)) return false;
  PlayerData::SetCharacterUnlocked(selectId, id, 1);
  return true;
}

// ==== what the player plays with ====

static std::string InUseKey(const LookKind& kind) { return std::string(kind.selectId) + "InUseCharacter"; }

std::string LookKind::InUse() const { return Kept<std::string>(InUseKey(*this), usual); }

void LookKind::Use(const std::string& id, const Ref<Object>& loaded) const {
  if (id != InUse()) AtHand(*this) = nullptr;
  if (loaded) AtHand(*this) = loaded;
  Keep(InUseKey(*this), id);
  // The panel of the song is the usual one. Nothing has to be put over it.
  if (look == Look::pause) MainStorage::SetCustomGamePause(id == usual ? "" : id);
}

void LookKind::Reset() const {
  AtHand(*this) = nullptr;
  Preferences::The().Delete(InUseKey(*this));
  if (look == Look::pause) MainStorage::SetCustomGamePause("");
}

std::optional<CustomObjectResource> LookKind::Chosen() const {
  const auto all = IsCustomInUse() ? Looks() : nullptr;
  const auto* found = all ? all->Find(InUse()) : nullptr;
  return found ? std::optional(*found) : std::nullopt;
}

static Answer<Ref<Object>> LoadChosen(LookKind kind) {
  if (Ref<Object> there = AtHand(kind)) co_return there;
  const std::string id = kind.InUse();
  const std::optional<CustomObjectResource> chosen = kind.Chosen();
  const Ref<Object> loaded = chosen ? co_await chosen->Load() : nullptr;
  if (!loaded) LogError("the look \"" + id + "\" cannot be had; the usual one stays");
  if (id == kind.InUse()) AtHand(kind) = loaded;
  co_return loaded;
}

static Answer<Ref<Object>> LoadNone() { co_return nullptr; }

Answer<Ref<Object>> LookKind::Load() const {
  const bool isOn = !enabled || GameConfig.*enabled >= 1;
  return isOn && IsCustomInUse() ? LoadChosen(Of(look)) : LoadNone();
}

}  // namespace quorvel
