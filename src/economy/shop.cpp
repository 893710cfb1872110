/*
 * Decides what the shop shows, whether an offer can still be had and what it costs, and books it
 * when it is bought. Offers are built anew from ShopData on request; what has been claimed lives
 * in kept counters whose keys are made from shelf and productId. Give ties this together: GetState
 * must say open, Fill books the goods, then Count raises the counters and Tell reports to
 * analytics. Payment is left to the caller, who takes the price when Give returns true.
 */
#include "economy/shop.h"

#include <algorithm>

#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "content/reward_type.h"
#include "core/debug_log.h"
#include "core/time/time_helper.h"
#include "economy/active_boosts.h"
#include "engine/assets/assets.h"

namespace quorvel {

// ---- what there is ----

static std::shared_ptr<const ShopData> Data() {
  const SongDataPtr catalogue = LevelController::ins ? LevelController::ins->songData : nullptr;
  // The pointer leads to shopData but shares ownership of the whole catalogue, which so stays
  // alive while the shop data is in use. Shop data in the catalogue comes before the separate
  // file; with neither, an empty ShopData leaves the shelves bare.
  if (catalogue && !catalogue->shopData.IsEmpty()) return {catalogue, &catalogue->shopData};
  return Assets::Has(std::string(ShopData::path) + ".json") ? Assets::Load<ShopData>(ShopData::path)
                                                            : std::make_shared<ShopData>();
}

template <class Item>
static std::vector<ShopOffer> Offers(ShopShelf shelf, const std::vector<Item>& items) {
  std::vector<ShopOffer> offers;
  for (const Item& item : items) {
    ShopOffer& offer = offers.emplace_back();
    offer.shelf = shelf;
    // Shelves may differ in item type; the cast to a reference fills that part of the offer's item
    // and leaves the rest at its defaults.
    static_cast<Item&>(offer.item) = item;
  }
  return offers;
}

static std::vector<ShopOffer> Offers(ShopShelf shelf) {
  const auto data = Data();
  switch (shelf) {
    case ShopShelf::dailyGems: return Offers(shelf, data->dailyFreeGemPacks);
    case ShopShelf::adCoins: return Offers(shelf, data->coinPackByAds);
    case ShopShelf::coins: return Offers(shelf, data->coinPacks);
    case ShopShelf::characters: return Offers(shelf, data->characterPacks);
    case ShopShelf::gachas: return Offers(shelf, data->gachaPacks);
    case ShopShelf::gachasByCoin: return Offers(shelf, data->gachaPacksByCoin);
    case ShopShelf::boosts: return Offers(shelf, data->boostItems);
  }
  return {};
}

std::vector<ShopOffer> Shop::OffersOf(ShopShelf shelf) {
  auto offers = Offers(shelf);
  // A pack taken today stays on the shelf, since it can be had again; one at its maxClaimCount
  // goes.
  if (shelf == ShopShelf::dailyGems)
    std::erase_if(offers, [](auto& offer) { return offer.GetState() == ShopOffer::State::soldOut; });
  return offers;
}

// ---- what is left ----

std::string ShopOffer::TotalKey() const {
  // In the order of ShopShelf, which is the index. nullptr: claims on that shelf are not counted,
  // so maxClaimCount has no effect there.
  constexpr const char* counters[] = {
      "DailyFreeGemPack_", nullptr, "CoinPack_", "CharacterPack_", "GachaPack_", "GachaPackByCoin_", nullptr};
  const char* counter = counters[std::size_t(shelf)];
  return counter ? Key(counter, item.productId, "_TotalClaimed") : "";
}
// The date is part of the key, so the next day's key starts uncounted and nothing has to be reset.
std::string ShopOffer::DayKey() const {
  return Key("DailyFreeGemPack_", item.productId, "_", TimeHelper::GetNow().Text("yyyy-MM-dd"));
}

bool ShopOffer::IsAnyLeft() const {
  switch (shelf) {
    case ShopShelf::characters: return RewardSystem::IsAnyLeft(item.reward);
    case ShopShelf::gachas:
    case ShopShelf::gachasByCoin: return GachaDraw::IsAnyNew(item.gachaMaster);
    default: return true;
  }
}

ShopOffer::State ShopOffer::GetState() const {
  const std::string total = TotalKey();
  // A maxClaimCount below 1 sets no limit. With 3, the offer is sold out once three claims are
  // kept.
  const bool isLast = !total.empty() && item.maxClaimCount >= 1 && Kept<int>(total) >= item.maxClaimCount;
  if (isLast) return State::soldOut;
  if (!IsAnyLeft()) return State::owned;
  return shelf == ShopShelf::dailyGems && Kept<int>(DayKey()) >= 1 ? State::takenToday : State::open;
}

void ShopOffer::Count() const {
  if (const std::string total = TotalKey(); !total.empty()) Keep(total, Kept<int>(total) + 1);
  if (shelf == ShopShelf::dailyGems) Keep(DayKey(), 1);
}

// ---- what it costs ----

bool ShopOffer::TakesAd() const {
  return shelf == ShopShelf::adCoins || (shelf == ShopShelf::boosts && item.priceType == PriceType::Ads);
}

Money ShopOffer::Price() const {
  // A negative price becomes 0, which the Wallet treats as free.
  const int price = std::max(0, item.GetPriceValue());
  switch (shelf) {
    case ShopShelf::dailyGems:
    case ShopShelf::adCoins: return {};
    case ShopShelf::gachasByCoin: return {Currency::coin, price};
    case ShopShelf::boosts:
      if (item.price.empty()) return PriceOfBoosts(item.GetAmount());
      return {item.priceType == PriceType::Gem ? Currency::gem : Currency::coin, price};
    default: return {Currency::gem, price};
  }
}

// ---- what one gets ----

static std::string BoostIn(RewardType reward) {
  switch (reward) {
    case RewardType::GET_BOOST_GHOST_TAP: return "GhostTap";
    case RewardType::GET_BOOST_LUCKY_STAR: return "LuckyStar";
    case RewardType::GET_BOOST_SPEED: return "Speed";
    case RewardType::GET_BOOST_HEALTH: return "Health";
    default: return "";
  }
}

bool ShopOffer::Fill(Goods& goods) const {
  const int amount = std::max(0, item.GetAmount());
  switch (shelf) {
    case ShopShelf::dailyGems: goods.money = {Currency::gem, amount}; break;
    case ShopShelf::adCoins:
    case ShopShelf::coins: goods.money = {Currency::coin, amount}; break;
    case ShopShelf::boosts: goods.money = {Currency::boost, amount, BoostIn(item.reward.rewardType)}; break;
    case ShopShelf::characters:
      goods.received = RewardSystem::HandleReceivedReward(item.reward);
      return !goods.received.empty();
    case ShopShelf::gachas:
    case ShopShelf::gachasByCoin:
      goods.drawn = GachaDraw::DrawNew(item.gachaMaster);
      return bool(goods.drawn);
  }
  // Shared by the money shelves; the others have returned above. Nothing is booked for an amount
  // of 0 or a reward type that BoostIn doesn't know, and Give then counts nothing.
  if (amount == 0 || (shelf == ShopShelf::boosts && goods.money.item.empty())) return false;
  Wallet::Earn(goods.money, "shop");
  return true;
}

// goods.drawn is read without a test on the gacha shelves, so Tell must follow a Fill that
// succeeded.
void ShopOffer::Tell(const Goods& goods) const {
  const auto& events = AnalyticsHub::PurchaseEvents;
  switch (shelf) {
    case ShopShelf::coins: return events.OnCoinPackBought(item.productId);
    case ShopShelf::characters: return events.OnCharacterPackBought(item.productId);
    case ShopShelf::gachas:
      DebugLog::Log("[Analytics] Updating gacha purchase reward ID: ", goods.drawn->entry.reward.id);
      return events.OnGachaPackBought(item.productId, goods.drawn->entry.reward.id);
    case ShopShelf::gachasByCoin:
      return events.OnGachaBoughtWithCoins(item.gachaMaster.id, Price().amount, goods.drawn->entry.reward.id);
    default: return;
  }
}

bool ShopOffer::Give(Goods& goods) const {
  if (GetState() != State::open || !Fill(goods)) return false;
  Count();
  Tell(goods);
  return true;
}

}  // namespace quorvel
