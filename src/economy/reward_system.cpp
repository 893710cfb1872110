/*
 * Books rewards: money goes into the Wallet, other kinds open looks, parts of songs or weeks in
 * what is kept for the player. HandleReceivedReward asks MoneyIn first; failing that, ThingsFor
 * builds a list of candidates, each with a closure that does the unlocking, and a random pick of
 * them is opened or, if open already, paid out in coins. Building the list unlocks nothing, which
 * lets IsAnyLeft take the same path just to look. An absent list yields nothing, while an empty
 * one means that nothing is left to open and earns coins.
 */
#include "economy/reward_system.h"

#include <algorithm>

#include "catalogue/catalogue_file.h"
#include "catalogue/level_controller.h"
#include "content/look_kinds.h"
#include "content/reward_type.h"
#include "core/data/data_check.h"
#include "core/debug_log.h"
#include "core/modes.h"
#include "core/random_utils.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"

namespace quorvel {

// Something that a reward may open, whatever kind it is of.
struct Thing {
  std::string name;  // as players read it
  bool isOpen = false;
  Money price{};  // 0: it has none
  // Unlocks it and returns what to tell. It refers to the reward and to the data behind the
  // candidate, so both must outlive the call.
  std::function<ReceivedReward()> open{};
};
using Things = std::vector<Thing>;

// The one that the reward names. Otherwise those that are still closed, of which chance takes some.
template <class T, class Make>
static Things Choose(const RewardData& reward, const std::vector<const T*>& all, std::string T::*id,
                     const std::vector<const T*>& closed, Make make) {
  // A name that is empty or not in the list falls through to the closed ones. A named thing is
  // returned even when it is open already, which later turns it into coins.
  const auto named =
      std::ranges::find_if(all, [&](const T* each) { return each->*id == reward.specialRewardId; });
  Things things;
  if (!reward.specialRewardId.empty() && named != all.end()) {
    things.push_back(make(**named));
    return things;
  }
  for (const T* each : closed) things.push_back(make(*each));
  return things;
}

template <class T>
static std::vector<const T*> PointersTo(const std::vector<T>& all) {
  std::vector<const T*> pointers;
  for (auto& each : all) pointers.push_back(&each);
  return pointers;
}

// ==== looks ====

struct RewardedLook {
  RewardType type;
  Look look;
  const char* told;
};
// Found by type, so the order is free; a type that is missing here opens no look. The told texts
// serve the log alone.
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

// Prices serve to value a look that the player has already. Other lock types give an amount of 0,
// for which CoinsFor pays its flat sum.
static Money PriceOf(const CustomObjectResource& look) {
  switch (look.UnlockTypeRuntime) {
    case UnlockType::BY_COIN: return {Currency::coin, look.Price()};
    case UnlockType::BY_GEM: return {Currency::gem, look.Price()};
    default: return {};
  }
}

static std::optional<Things> LooksFor(const RewardData& reward, const RewardedLook& rewarded) {
  const LookKind& kind = LookKind::Of(rewarded.look);
  const auto all = kind.Looks();
  // Without looks there is no list at all, so the caller gives nothing; a list that is merely
  // empty would earn coins.
  if (!all || all->collection.empty()) return {};
  // The closures run after this function has returned, so they carry all along with look, which
  // refers into its collection.
  const auto make = [&](const CustomObjectResource& look) {
    return Thing{.name = look.GetDisplayName(),
                 .isOpen = kind.IsUnlocked(look.id),
                 .price = PriceOf(look),
                 .open = [&reward, &rewarded, &kind, all, &look]() -> ReceivedReward {
                   DebugLog::Log("REWARD UNLOCK ", rewarded.told, " ", look.id);
                   kind.Unlock(look.id);
                   return {.rewardType = reward.rewardType,
                           .icon = *Icon::FromText(look.iconSprite),
                           .title = Translated(reward.title),
                           .message = look.GetDisplayName(),
                           .id = look.id};
                 }};
  };
  return Choose(reward, PointersTo(all->collection), &CustomObjectResource::id, kind.GetAdUnlockableLocked(),
                make);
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

static std::optional<Things> PartsOfSongsFor(const RewardData& reward, const SongPart& part) {
  if (!LevelController::ins || !LevelController::ins->songData) return {};
  const auto all = PointersTo(LevelController::ins->songData->listSong);
  auto selectable = all, closed = all;
  // A name can pick songs with isSelectBackground set and no others, whichever part is meant.
  std::erase_if(selectable, [](const Song* song) { return !song->isSelectBackground; });
  // Music that no reward names may be that of any song.
  const bool isAnySong = &part == &music && reward.specialRewardId.empty();
  const SongPtrs places = LevelController::ins->songs.GetPlaces();  // each is given once
  // Drops what chance must not pick. For music without a name a song needs only to be locked;
  // otherwise isSelectBackground must be set. For a stage the song must also be among places and
  // have no "default-" in its id, so "default-3" is dropped even while it is locked.
  std::erase_if(closed, [&](const Song* song) {
    return (!isAnySong && !song->isSelectBackground) ||
           (&part == &background && std::ranges::find(places, song->id, &Song::id) == places.end()) ||
           (&part == &background && song->id.find("default-") != song->id.npos) ||
           part.kind.IsUnlocked(song->id);
  });
  return Choose(reward, selectable, &Song::id, closed, [&](const Song& song) {
    // No price is set, so a part that is open already is worth the flat sum in CoinsFor.
    return Thing{.name = song.songName,
                 .isOpen = part.kind.IsUnlocked(song.id),
                 .open = [&reward, &part, &song]() -> ReceivedReward {
                   DebugLog::Log("REWARD UNLOCK ", part.told, " ", song.id);
                   part.kind.Unlock(song.id);
                   return {.rewardType = reward.rewardType,
                           .title = Translated(reward.title),
                           .message = Translated(part.message, song.songName),
                           .id = song.id};
                 }};
  });
}

// The game may offer only one of the two: then all such rewards are of that kind.
static std::optional<Things> StageOrMusicFor(const RewardData& reward) {
  // The setting outranks the reward's own type: with CUSTOM_SONG_ENABLE even UNLOCK_BACKGROUND
  // opens music. A value that matches none of the three turns both types off.
  const int offered = GameConfig.CUSTOM_MAP_OR_SONG_ENABLE;
  if (offered == GameConfig.CUSTOM_MAP_ENABLE) return PartsOfSongsFor(reward, background);
  if (offered == GameConfig.CUSTOM_SONG_ENABLE) return PartsOfSongsFor(reward, music);
  if (offered != GameConfig.ENABLE_ALL) return {};
  return PartsOfSongsFor(reward, reward.rewardType == RewardType::UNLOCK_BACKGROUND ? background : music);
}

// ==== weeks ====

static std::optional<Things> WeeksFor(const RewardData& reward) {
  if (!LevelController::ins) return {};
  const Weeks& weeks = LevelController::ins->weeks;
  const auto isOpen = [&](const WeekInfo* info) {
    return weeks.IsWeekUnlocked(GameMode::StoryMode, info->week);
  };
  const auto all = PointersTo(weeks.weeksInfo);
  auto closed = all;
  std::erase_if(closed, isOpen);
  return Choose(reward, all, &WeekInfo::weekId, closed, [&](const WeekInfo& info) {
    return Thing{.name = Translated(info.weekName),
                 .isOpen = isOpen(&info),
                 .open = [&reward, &info]() -> ReceivedReward {
                   DebugLog::Log("REWARD UNLOCK WEEK :: ", info.weekId);
                   PlayerData::SetWeekUnlocked(GameMode::StoryMode, info.weekId, 1);
                   return {.rewardType = reward.rewardType,
                           .title = Translated(reward.title),
                           .message = Translated("You are unlocked the week {0}", Translated(info.weekName)),
                           .id = info.weekId};
                 }};
  });
}

// ==== what a reward may name ====

// Other rewards name nothing.
static std::vector<std::string> NamesFor(const RewardData& reward) {
  // An empty result tells the rule below that there is nothing to compare with, so it accepts
  // whatever name the reward has.
  std::vector<std::string> names;
  const auto* rewarded = std::ranges::find(rewardedLooks, reward.rewardType, &RewardedLook::type);
  if (rewarded != std::end(rewardedLooks))
    if (const auto all = LookKind::Of(rewarded->look).Looks())
      for (auto& look : all->collection) names.push_back(look.id);
  const bool isOfSong = reward.rewardType == RewardType::UNLOCK_BACKGROUND ||
                        reward.rewardType == RewardType::UNLOCK_MUSIC_SONG;
  const bool isWeek = reward.rewardType == RewardType::UNLOCK_WEEK;
  // Weeks are read off their songs, so a weekId appears once for each song of that week, which the
  // search can bear.
  if (const auto catalogue = isOfSong || isWeek ? LoadCatalogue("SongData") : nullptr)
    for (auto& song : catalogue->listSong) names.push_back(isWeek ? song.weekId : song.id);
  if (reward.rewardType == RewardType::GET_ITEM)
    for (auto& file : Assets::List("items")) names.push_back(std::filesystem::path(file).stem().string());
  return names;
}

static const DataRule<RewardData> named([](const RewardData& reward) -> std::string {
  if (reward.num < 1) return "num: nobody gets anything of it";
  const auto names = NamesFor(reward);
  // An empty name passes: for things it means a random pick, and for items MoneyIn falls back to
  // reward.id.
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

// The money comes from MoneyIn for the same reward, so the amount booked and the amount told are
// both reward.num.
static ReceivedRewards Add(const RewardData& reward, const Money& money) {
  Wallet::Earn(money, "reward");
  return {{.rewardType = reward.rewardType,
           .icon = reward.icon,
           .title = Translated(reward.title),
           .message = reward.Description(),
           .amount = reward.num}};
}

// ==== what is there already ====

// A gift that turns out to be one's own is worth what it would cost.
static ReceivedReward CoinsFor(const Thing& owned) {
  constexpr int coinsOfAGem = 200, ofWhatHasNoPrice = 50;
  // A gem counts as 200 coins: a look priced at 3 gems gives 600 coins, one at 450 coins gives
  // 450, and one with no price gives 50.
  const int price = owned.price.amount * (owned.price.currency == Currency::gem ? coinsOfAGem : 1);
  const Money coins{Currency::coin, price > 0 ? price : ofWhatHasNoPrice};
  Wallet::Earn(coins, "reward");
  return {.rewardType = RewardType::GET_COIN,
          .icon = *Icon::FromText("@ui/shop/coins.few"),
          .title = owned.name.empty() ? Translated("Coins") : owned.name,
          .message = Translated("You have that already. Here are coins for it!"),
          .amount = coins.amount};
}

// ==== all of them ====

// None: it opens nothing, or there is nothing of its kind.
static std::optional<Things> ThingsFor(const RewardData& reward) {
  switch (reward.rewardType) {
    case RewardType::UNLOCK_BACKGROUND:
    case RewardType::UNLOCK_MUSIC_SONG: return StageOrMusicFor(reward);
    case RewardType::UNLOCK_WEEK: return WeeksFor(reward);
    default: break;
  }
  const auto* look = std::ranges::find(rewardedLooks, reward.rewardType, &RewardedLook::type);
  return look == std::end(rewardedLooks) ? std::nullopt : LooksFor(reward, *look);
}

ReceivedRewards RewardSystem::HandleReceivedReward(const RewardData& reward) {
  if (const auto money = MoneyIn(reward)) return Add(reward, *money);
  const auto things = ThingsFor(reward);
  if (!things) return {};
  // Nothing is left for chance to pick, so an empty Thing brings 50 coins under the title Coins.
  if (things->empty()) return {CoinsFor({})};
  // A named reward gives at least one even with num 0. Without a name, num 3 asks for three of the
  // closed ones, and a negative num becomes 0 before the cast to an unsigned size could make it
  // huge.
  const int count = std::max(reward.num, reward.specialRewardId.empty() ? 0 : 1);
  ReceivedRewards received;
  for (const Thing& thing : RandomUtils::TakeRandom(*things, std::size_t(count)))
    received.push_back(thing.isOpen ? CoinsFor(thing) : thing.open());
  return received;
}

ReceivedRewards RewardSystem::HandleReceivedRewards(const std::vector<RewardData>& rewards) {
  ReceivedRewards all;
  // Each reward is booked before the next is looked at: if two name the same look, the first opens
  // it and the second pays coins.
  for (auto& reward : rewards) std::ranges::move(HandleReceivedReward(reward), std::back_inserter(all));
  return all;
}

bool RewardSystem::IsAnyLeft(const RewardData& reward) {
  if (MoneyIn(reward)) return true;
  const auto things = ThingsFor(reward);
  // all_of is true for an empty list, so with nothing closed the answer is no; for a reward whose
  // name is found, that one thing decides.
  return things && !std::ranges::all_of(*things, &Thing::isOpen);
}

}  // namespace quorvel
