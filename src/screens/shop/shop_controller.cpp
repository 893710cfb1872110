/*
 * Fills the shelves with cards and carries a tap on one through to the goods. OnBuy turns away
 * what is not open and asks for confirmation where needed, then Claim pays or WatchAd shows an ad,
 * and Thank or Refuse tells the outcome. The cards are kept in `items`, so that their states can
 * be brought up to date after a purchase. A routine compares the date with `today` each second and
 * builds the daily offers anew when they differ.
 */
#include "screens/shop/shop_controller.h"

#include <algorithm>

#include "core/common_utils.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/time/day_mark.h"
#include "core/time/time_helper.h"
#include "engine/draw/label.h"
#include "engine/widgets/canvas.h"
#include "screens/shop/gacha_animation_popup.h"
#include "screens/shop/gacha_reward_probability_popup.h"
#include "ui/money/buy.h"
#include "ui/money/currency_animation_controller.h"
#include "ui/money/reward_received_popup.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

using namespace std::chrono_literals;

REGISTER(ShopController)

// ---- shelves ----

void ShopController::Created() {
  // Also sets `today`, which the timer started later compares with. The daily shelf and the one
  // for ad coins are built in there, so the list below leaves them out.
  BuildDailyPacks();
  for (ShopShelf shelf : {ShopShelf::coins, ShopShelf::characters, ShopShelf::gachas, ShopShelf::gachasByCoin,
                          ShopShelf::boosts})
    BuildShelf(shelf);
}

void ShopController::Started() { Run(DailyPackTimer()); }

void ShopController::BuildShelf(ShopShelf shelf) {
  // `shelves` must hold its objects in the order of the ShopShelf values.
  Object& place = *shelves[std::size_t(shelf)];
  for (const ShopOffer& offer : Shop::OffersOf(shelf)) {
    ShopItemUI& item = *Object::Copy(*shopItemPrefab, &place).Get<ShopItemUI>();
    item.Owner().name = offer.item.productId;
    item.SetData(offer);
    item.OnBuyButtonClickListener = [this](ShopItemUI& tapped) { OnBuy(tapped); };
    item.OnShowProbabilityClickListener = [](ShopItemUI& tapped) {
      Screens::Open<GachaRewardProbabilityPopup>("gacha-chances")->Show(tapped.Data().item.gachaMaster);
    };
    items.push_back(item);
  }
  // An empty shelf leaves no bare heading, and Show reads from this whether there is anything to
  // scroll to.
  place.Parent()->SetActive(!place.Children().empty());  // with its title
}

void ShopController::BuildDailyPacks() {
  today = TimeHelper::GetNow().Date();
  DayMark::dailyPacks.SetOn(today);  // for support: which offers show goes by `today` alone
  shopConfirmPurchasePopup->Hide();  // it may show one of those that go
  // Goes through a copy of the children, as destroying them changes the list. They go at once, so
  // that their refs are already empty when `items` is swept below.
  for (Object* before : std::vector(shelves[std::size_t(ShopShelf::dailyGems)]->Children()))
    before->DestroyNow();
  std::erase_if(items, [](auto& item) { return !item; });
  BuildShelf(ShopShelf::dailyGems);
  BuildShelf(ShopShelf::adCoins);  // beside them
}

// Whoever lacks something sees first where there is some.
void ShopController::Show(const std::string& currency) {
  // Any other word, "gem" and an empty one included, leads to the daily gems.
  const ShopShelf shelf = currency == "coin"    ? ShopShelf::coins
                          : currency == "boost" ? ShopShelf::boosts
                                                : ShopShelf::dailyGems;
  Object& place = *shelves[std::size_t(shelf)]->Parent();
  if (!place.IsActive()) return;
  After(0, [this, place = Ref<Object>(place)] {
    const Vec2 corner =
        FromScreen(scroll->Owner(), ToScreen(*place, {0, place->Anchored()->Area().height / 2}));
    const Rect view = scroll->Owner().Anchored()->Area();
    // The target is as high as the view and has its top at the top of the shelf. With the corner
    // at y 100 and a view 600 high it reaches from -500 to 100.
    scroll->GlideTo({corner.x, corner.y - view.height, 0, view.height});
  });
}

void ShopController::ShowStates() {
  // A card may have been destroyed since it was listed, so each ref is tested.
  for (auto& item : items)
    if (item) item->SetStatus(item->Data().GetState());
}

// It looks at the date itself: a tick may come late, and a clock may be set back. Some gifts come only a few
// times, and nobody is told to wait for more.
Routine ShopController::DailyPackTimer() {
  while (true) {
    const DateTime now = TimeHelper::GetNow();
    const bool isMoreToCome = !Shop::OffersOf(ShopShelf::dailyGems).empty();
    if (now.Date() != today) {
      BuildDailyPacks();
      if (isMoreToCome) ToastTranslated("Daily packs have been reset!");
    }
    // Time left until midnight: at 21:30 this is 2 hours and 30 minutes.
    const Ticks left = now.Date() + 24h - now;
    dailyPackTimeText->SetText(isMoreToCome ? Translated("Reset in {0}", CommonUtils::FormatCountdown(left))
                                            : "");
    co_await RealSeconds(1);
  }
}

// ---- a purchase ----

void ShopController::OnBuy(ShopItemUI& item) {
  const ShopOffer& offer = item.Data();
  if (offer.GetState() != ShopOffer::State::open) return Refuse(offer);
  // Coins for an ad skip the question. Other offers that take an ad are asked about first and
  // reach WatchAd through Claim.
  if (offer.shelf == ShopShelf::adCoins) return WatchAd(item);
  // What remains unasked is a free offer outside the daily gems that takes no ad.
  const bool isAsked = offer.shelf == ShopShelf::dailyGems || offer.TakesAd() || offer.Price().amount > 0;
  if (!isAsked) return Claim(item);
  shopConfirmPurchasePopup->Show(item, [this](ShopItemUI& confirmed) { Claim(confirmed); });
}

void ShopController::Claim(ShopItemUI& item) {
  // A copy, so that the offer stays the same while the payment and the thanks go on.
  const ShopOffer offer = item.Data();
  if (offer.TakesAd()) return WatchAd(item);
  Goods goods;
  if (!Affords(offer.Price())) return;
  // The goods are handed over inside the payment, and the result of Give decides whether it
  // succeeds. An offer that was open when tapped can still be turned down here.
  if (!Buy(offer.Price(), "shop", [&] { return offer.Give(goods); })) return Refuse(offer);
  Thank(offer, goods, item);
}

// Whoever has watched it is paid, even if the shop has closed meanwhile.
void ShopController::WatchAd(ShopItemUI& item) {
  // Holds refs to the shop and the card but a copy of the offer, because either object may be gone
  // when the ad ends. Give therefore comes before the test of `self`.
  ShowRewardedAd([self = Ref<ShopController>(this), offer = item.Data(), shown = Ref<ShopItemUI>(item)] {
    Goods goods;
    if (!offer.Give(goods)) return;
    if (self) return self->Thank(offer, goods, shown);
    ToastTranslated("Successfully");
  });
}

void ShopController::Refuse(const ShopOffer& offer) const {
  const bool isGift = offer.shelf == ShopShelf::dailyGems;
  switch (offer.GetState()) {
    case ShopOffer::State::takenToday: return ToastTranslated("You have already claimed this reward today!");
    case ShopOffer::State::soldOut:
      return ToastTranslated(isGift ? "You have reached the maximum number of claims for this reward!"
                                    : "You have reached the maximum number of purchases for this pack!");
    case ShopOffer::State::owned:
    // Reached with an open offer when Give itself turned it down in Claim.
    case ShopOffer::State::open: return ToastTranslated("You have that already. It costs you nothing.");
  }
}

void ShopController::Thank(const ShopOffer& offer, const Goods& goods, Ref<ShopItemUI> item) {
  // Comes before the early returns, so that the cards are right whichever way the goods are shown.
  ShowStates();
  if (goods.drawn) {
    const GachaMaster& master = offer.item.gachaMaster;
    return Screens::Open<GachaAnimationPopup>("gacha-carousel")->PlayGachaAnimation(master, *goods.drawn);
  }
  // Draws and listed rewards have screens of their own. Only plain money or a silent unlock goes
  // on to the sound, the toast and the keeper's thanks.
  if (!goods.received.empty()) return RewardReceivedPopup::Instance().Show(goods.received);
  AudioManager2::Instance().PlaySFX("unlock");
  // After an ad the card may no longer exist, and then there is no place for the money to fly
  // from.
  if (item) CurrencyAnimationController::Instance().Play(goods.money, item->Picture());
  const bool isGift = offer.shelf == ShopShelf::dailyGems;
  ToastManager::Instance().showToast(isGift ? Translated("You received {0} gems!", goods.money.amount)
                                            : Translated("Successfully"));
  keeper->Cheer(Translated("Thank you kindly!"));
}

}  // namespace quorvel
