#include "economy/reward_system.h"

#include <algorithm>

#include "catalogue/catalogue_file.h"
#include "catalogue/level_controller.h"
#include "content/look_kinds.h"
#include "content/reward_type.h"
#include "core/data/data_check.h"
#include "core/debug_log.h"
#include "core/random_utils.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"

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
static bool Open(const LookKind& kind, const std::string& id, const char* told) {
  DebugLog::Log("REWARD UNLOCK ", told, " ", id);
  return kind.Unlock(id);
}

// ==== looks ====

struct RewardedLook {
  RewardType type;
  Look look;
  const char* told;
};
static constexpr RewardedLook rewardedLooks[] = {
    {RewardType::UNLOCK_CHARACTER_BF, Look::player, "character ::  --"},
    {RewardType::UNLOCK_CHARACTER_GF, Look::partner, "character :: GF- --"},
    {RewardType::UNLOCK_CHARACTER_OP, Look::opponent, "character :: OP- --"},
    {RewardType::UNLOCK_NOTE, Look::notes, "NOTE ::"},
    {RewardType::UNLOCK_TOUCH_EFFECT, Look::hits, "TOUCH EFFECT ::"},
    {RewardType::UNLOCK_COMBO_TEXT, Look::words, "COMBO TEXT ::"},
    {RewardType::UNLOCK_HEALTH_BAR, Look::bar, "HEALTH BAR ::"},
    {RewardType::UNLOCK_COMBO_TEXT_EACH_TURN, Look::turns, "COMBO TEXT ::"},
};

static ReceivedRewards UnlockLooks(const RewardData& reward, const RewardedLook& rewarded) {
  const LookKind& kind = LookKind::Of(rewarded.look);
  const auto all = kind.Looks();
  if (!all) return {};
  ReceivedRewards received;
  for (auto* look :
       Choose(reward, PointersTo(all->collection), &CustomObjectResource::id, kind.GetAdUnlockableLocked())) {
    received.push_back({.rewardType = reward.rewardType,
                        .icon = *Icon::FromText(look->iconSprite),
                        .title = Translated(reward.title),
                        .message = look->GetDisplayName(),
                        .wasThere = !Open(kind, look->id, rewarded.told),
                        .id = look->id});
  }
  return received;
}

// ==== stages and music of songs ====

struct SongPart {
  const LookKind& kind;
  const char *told, *message;
};
static constexpr SongPart background{LookKind::Of(Look::stage),
                                     "Background ::", "You are unlocked the background of song: {0}"};
static constexpr SongPart music{LookKind::Of(Look::song),
                                "Music Song ::", "You are unlocked the custom music of song: {0}"};

static ReceivedRewards UnlockOfSong(const RewardData& reward, const SongPart& part) {
  if (!LevelController::ins || !LevelController::ins->songData) return {};
  const auto all = PointersTo(LevelController::ins->songData->listSong);
  auto selectable = all, closed = all;
  std::erase_if(selectable, [](const Song* song) { return !song->isSelectBackground; });
  // Music that no reward names may be that of any song.
  const bool isAnySong = &part == &music && reward.specialRewardId.empty();
  const SongPtrs places = LevelController::ins->songs.GetPlaces();  // each is given once
  std::erase_if(closed, [&](const Song* song) {
    return (!isAnySong && !song->isSelectBackground) ||
           (&part == &background && std::ranges::find(places, song->id, &Song::id) == places.end()) ||
           (&part == &background && song->id.find("default-") != song->id.npos) ||
           part.kind.IsUnlocked(song->id);
  });
  ReceivedRewards received;
  for (auto* song : Choose(reward, selectable, &Song::id, closed)) {
    received.push_back({.rewardType = reward.rewardType,
                        .icon = song->opCharacterIcon,
                        .title = Translated(reward.title),
                        .message = Translated(part.message, song->songName),
                        .wasThere = !Open(part.kind, song->id, part.told),
                        .id = song->id});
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
                        .message = Translated("You are unlocked the week {0}", Translated(info->weekName)),
                        .wasThere = wasThere,
                        .id = info->weekId});
  }
  return received;
}

// ==== what a reward may name ====

// Other rewards name nothing.
static std::vector<std::string> NamesFor(const RewardData& reward) {
  std::vector<std::string> names;
  const auto* rewarded = std::ranges::find(rewardedLooks, reward.rewardType, &RewardedLook::type);
  if (rewarded != std::end(rewardedLooks))
    if (const auto all = LookKind::Of(rewarded->look).Looks())
      for (auto& look : all->collection) names.push_back(look.id);
  const bool isOfSong = reward.rewardType == RewardType::UNLOCK_BACKGROUND ||
                        reward.rewardType == RewardType::UNLOCK_MUSIC_SONG;
  const bool isWeek = reward.rewardType == RewardType::UNLOCK_WEEK;
  if (const auto catalogue = isOfSong || isWeek ? LoadCatalogue("SongData") : nullptr)
    for (auto& song : catalogue->listSong) names.push_back(isWeek ? song.weekId : song.id);
  if (reward.rewardType == RewardType::GET_ITEM)
    for (auto& file : Assets::List("items")) names.push_back(std::filesystem::path(file).stem().string());
  return names;
}

static const DataRule<RewardData> named([](const RewardData& reward) {
  const auto names = NamesFor(reward);
  const bool isKnown = names.empty() || reward.specialRewardId.empty() ||
                       std::ranges::find(names, reward.specialRewardId) != names.end();
  return isKnown ? "" : "specialRewardId: " + DataRules::NoSuch(reward.specialRewardId, names);
});

// ==== numbers ====

std::optional<Money> RewardSystem::MoneyIn(const RewardData& reward) {
  switch (reward.rewardType) {
    case RewardType::GET_COIN: return Money{Currency::coin, reward.num};
    case RewardType::GET_GEM: return Money{Currency::gem, reward.num};
    case RewardType::GET_ITEM:
      return Money{Currency::ticket, reward.num,
                   reward.specialRewardId.empty() ? reward.id : reward.specialRewardId};
    default: return {};
  }
}

static ReceivedRewards Add(const RewardData& reward, const Money& money) {
  Wallet::Earn(money, "reward");
  return {{.rewardType = reward.rewardType,
           .icon = reward.icon,
           .title = Translated(reward.title),
           .message = reward.Description(),
           .amount = reward.num}};
}

// ==== all of them ====

ReceivedRewards RewardSystem::HandleReceivedReward(const RewardData& reward) {
  if (const auto money = MoneyIn(reward)) return Add(reward, *money);
  switch (reward.rewardType) {
    case RewardType::UNLOCK_BACKGROUND:
    case RewardType::UNLOCK_MUSIC_SONG: return UnlockStageOrMusic(reward);
    case RewardType::UNLOCK_WEEK: return UnlockWeeks(reward);
    default: break;
  }
  const auto* look = std::ranges::find(rewardedLooks, reward.rewardType, &RewardedLook::type);
  return look == std::end(rewardedLooks) ? ReceivedRewards() : UnlockLooks(reward, *look);
}

ReceivedRewards RewardSystem::HandleReceivedRewards(const std::vector<RewardData>& rewards) {
  ReceivedRewards all;
  for (auto& reward : rewards) std::ranges::move(HandleReceivedReward(reward), std::back_inserter(all));
  return all;
}

bool RewardSystem::IsAnyLeft(const RewardData& reward) {
  const auto* rewarded = std::ranges::find(rewardedLooks, reward.rewardType, &RewardedLook::type);
  if (rewarded == std::end(rewardedLooks)) return true;
  const LookKind& kind = LookKind::Of(rewarded->look);
  return reward.specialRewardId.empty() ? !kind.GetAdUnlockableLocked().empty()
                                        : !kind.IsUnlocked(reward.specialRewardId);
}

bool RewardSystem::IsAnyNew(const ReceivedRewards& received) {
  return !std::ranges::all_of(received, &ReceivedReward::wasThere);
}

}  // namespace quorvel
