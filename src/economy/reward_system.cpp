#include "economy/reward_system.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "content/custom_object_resource.h"
#include "content/selected_looks.h"
#include "core/debug_log.h"
#include "core/format.h"
#include "core/player_data.h"
#include "core/random_utils.h"
#include "core/text_translator.h"
#include "economy/wallet.h"
#include "engine/assets/assets.h"

namespace quorvel {

// The one that the reward names. Otherwise chance takes some of those that are still closed.
template <class T>
static std::vector<const T*> Choose(const RewardData& reward, const std::vector<const T*>& all,
                                    std::string T::*id, const std::vector<const T*>& closed) {
  const auto named =
      std::ranges::find_if(all, [&](const T* each) { return each->*id == reward.specialRewardId; });
  if (!reward.specialRewardId.empty() && named != all.end()) return {*named};
  return RandomUtils::TakeRandom(closed, std::size_t(std::max(0, reward.num)));
}

template <class T>
static std::vector<const T*> PointersTo(const std::vector<T>& all) {
  std::vector<const T*> pointers;
  for (auto& each : all) pointers.push_back(&each);
  return pointers;
}

// False: the player had it already.
static bool Open(const std::string& prefix, const std::string& id, const char* told) {
  const bool isNew = !PlayerData::IsCharacterUnlocked(prefix, id);
  PlayerData::SetCharacterUnlocked(prefix, id, 1);
  DebugLog::Log("REWARD UNLOCK ", told, " ", id);
  return isNew;
}

// ==== looks ====

struct LookKind {
  RewardType type;
  const char *prefix, *collection, *told;
};
// clang-format off
static constexpr LookKind lookKinds[] = {
    {RewardType::UNLOCK_CHARACTER_BF,         "",                   "characters/collections/boyfriends",           "character ::  --"},
    {RewardType::UNLOCK_CHARACTER_GF,         "GF-",                "characters/collections/girlfriends",          "character :: GF- --"},
    {RewardType::UNLOCK_CHARACTER_OP,         "OP-",                "characters/collections/opponents",            "character :: OP- --"},
    {RewardType::UNLOCK_NOTE,                 "NOTE-",              SelectedNoteResource::collection,              "NOTE ::"},
    {RewardType::UNLOCK_TOUCH_EFFECT,         "toucheffect-",       SelectedTouchEffectResource::collection,       "TOUCH EFFECT ::"},
    {RewardType::UNLOCK_COMBO_TEXT,           "combotext-",         SelectedComboTextResource::collection,         "COMBO TEXT ::"},
    {RewardType::UNLOCK_HEALTH_BAR,           "healthbar-",         SelectedHealthBarResource::collection,         "HEALTH BAR ::"},
    {RewardType::UNLOCK_COMBO_TEXT_EACH_TURN, "combotexteachturn-", SelectedComboTextEachTurnResource::collection, "COMBO TEXT ::"},
};
// clang-format on

static ReceivedRewards UnlockLooks(const RewardData& reward, const LookKind& kind) {
  if (!Assets::Has(std::string(kind.collection) + ".json")) return {};
  const auto all = Assets::Load<BaseCustomObjectCollection>(kind.collection);
  if (!all) return {};
  ReceivedRewards received;
  for (auto* look : Choose(reward, PointersTo(all->collection), &CustomObjectResource::id,
                           all->GetAdUnlockableLocked(kind.prefix))) {
    received.push_back({.rewardType = reward.rewardType,
                        .icon = *Icon::FromText(look->iconSprite),
                        .title = Translated(reward.title),
                        .message = Translated(look->characterName),
                        .wasThere = !Open(kind.prefix, look->id, kind.told)});
  }
  return received;
}

// ==== stages and music of songs ====

struct SongPart {
  const char *prefix, *told, *message;
};
static constexpr SongPart background{"MAP-", "Background ::", "You are unlocked the background of song: {0}"};
static constexpr SongPart music{"SONG-", "Music Song ::", "You are unlocked the custom music of song: {0}"};

static ReceivedRewards UnlockOfSong(const RewardData& reward, const SongPart& part) {
  if (!LevelController::ins || !LevelController::ins->songData) return {};
  const auto all = PointersTo(LevelController::ins->songData->listSong);
  auto selectable = all, closed = all;
  std::erase_if(selectable, [](const Song* song) { return !song->isSelectBackground; });
  // Music that no reward names may be that of any song.
  const bool isAnySong = &part == &music && reward.specialRewardId.empty();
  std::erase_if(closed, [&](const Song* song) {
    return (!isAnySong && !song->isSelectBackground) ||
           (&part == &background && song->id.find("default-") != song->id.npos) ||
           PlayerData::IsCharacterUnlocked(part.prefix, song->id);
  });
  ReceivedRewards received;
  for (auto* song : Choose(reward, selectable, &Song::id, closed)) {
    received.push_back({.rewardType = reward.rewardType,
                        .icon = song->opCharacterIcon,
                        .title = Translated(reward.title),
                        .message = Format(Translated(part.message), song->songName),
                        .wasThere = !Open(part.prefix, song->id, part.told)});
  }
  return received;
}

// The game may offer only one of the two: then all such rewards are of that kind.
static ReceivedRewards UnlockStageOrMusic(const RewardData& reward) {
  const int offered = GameConfig.CUSTOM_MAP_OR_SONG_ENABLE;
  if (offered == GameConfig.CUSTOM_MAP_ENABLE) return UnlockOfSong(reward, background);
  if (offered == GameConfig.CUSTOM_SONG_ENABLE) return UnlockOfSong(reward, music);
  if (offered != GameConfig.ENABLE_ALL) return {};
  return UnlockOfSong(reward, reward.rewardType == RewardType::UNLOCK_BACKGROUND ? background : music);
}

// ==== weeks ====

static ReceivedRewards UnlockWeeks(const RewardData& reward) {
  if (!LevelController::ins) return {};
  const Weeks& weeks = LevelController::ins->weeks;
  const auto all = PointersTo(weeks.weeksInfo);
  auto closed = all;
  std::erase_if(closed,
                [&](const WeekInfo* info) { return weeks.IsWeekUnlocked(GameMode::StoryMode, info->week); });
  ReceivedRewards received;
  for (auto* info : Choose(reward, all, &WeekInfo::weekId, closed)) {
    const bool wasThere = weeks.IsWeekUnlocked(GameMode::StoryMode, info->week);
    PlayerData::SetWeekUnlocked(GameMode::StoryMode, info->weekId, 1);
    DebugLog::Log("REWARD UNLOCK WEEK :: ", info->weekId);
    received.push_back({.rewardType = reward.rewardType,
                        .icon = info->iconOP,
                        .title = Translated(reward.title),
                        .message = Format(Translated("You are unlocked the week {0}"), info->weekName),
                        .wasThere = wasThere});
  }
  return received;
}

// ==== numbers ====

static ReceivedRewards Add(const RewardData& reward, Currency currency) {
  Money money{currency, reward.num};
  if (currency == Currency::ticket)
    money.item = reward.specialRewardId.empty() ? reward.id : reward.specialRewardId;
  Wallet::Earn(money, "reward");
  return {{.rewardType = reward.rewardType,
           .icon = reward.icon,
           .title = Translated(reward.title),
           .message = reward.Description(),
           .amount = reward.num}};
}

// ==== all of them ====

ReceivedRewards RewardSystem::HandleReceivedReward(const RewardData& reward) {
  switch (reward.rewardType) {
    case RewardType::GET_COIN: return Add(reward, Currency::coin);
    case RewardType::GET_GEM: return Add(reward, Currency::gem);
    case RewardType::GET_ITEM: return Add(reward, Currency::ticket);
    case RewardType::UNLOCK_BACKGROUND:
    case RewardType::UNLOCK_MUSIC_SONG: return UnlockStageOrMusic(reward);
    case RewardType::UNLOCK_WEEK: return UnlockWeeks(reward);
    default: break;
  }
  const auto* kind = std::ranges::find(lookKinds, reward.rewardType, &LookKind::type);
  return kind == std::end(lookKinds) ? ReceivedRewards() : UnlockLooks(reward, *kind);
}

ReceivedRewards RewardSystem::HandleReceivedRewards(const std::vector<RewardData>& rewards) {
  ReceivedRewards all;
  for (auto& reward : rewards) std::ranges::move(HandleReceivedReward(reward), std::back_inserter(all));
  return all;
}

bool RewardSystem::IsAnyNew(const ReceivedRewards& received) {
  return !std::ranges::all_of(received, &ReceivedReward::wasThere);
}

}  // namespace quorvel
