/*
 * Runs a list of looks together with the large preview above it. previewId is the state that all
 * share: a tap sets it, the buttons act on it, and UpdateState brings buttons and cells in line
 * with it. Both ways of unlocking, by paying and by watching an ad, end in CelebrateUnlock, which
 * also puts the look to use. What the looks are and which are open is asked of the
 * BaseObjectListController on the same object.
 */
#include "selection/character_select.h"

#include <algorithm>

#include "ads/analytics.h"
#include "content/resource_loader.h"
#include "core/audio_manager2.h"
#include "core/player_data.h"
#include "core/text_translator.h"
#include "selection/character_select_cell.h"
#include "ui/buy.h"
#include "ui/rewarded_ad.h"

namespace quorvel {

REGISTER(CharacterSelect, OnPreviewUse, OnPreviewUnlockWithAds, OnUnlockWithCoin, OnUnlockWithGem)

void CharacterSelect::Enabled() {
  list = Owner().Get<BaseObjectListController>();
  const auto all = list->Kind().Looks();
  // Looks() may give nothing, which counts as an empty list and hides the whole object below.
  looks = all ? all->collection : std::vector<CustomObjectResource>();
  scroller->SetSource(this);
  if (looks.empty()) return Owner().SetActive(false);
  const auto inUse = std::ranges::find(looks, list->Kind().InUse(), &CustomObjectResource::id);
  // Begins with the look in use, or with the first one if that is not in the list.
  OnCellClick(inUse == looks.end() ? looks.front().id : inUse->id);
}

// ==== what is shown ====

const CustomObjectResource& CharacterSelect::Previewed() const {
  // previewId must be the id of one of the looks, as the result is not checked. Enabled sees to
  // that before a button can ask.
  return *std::ranges::find(looks, previewId, &CustomObjectResource::id);
}

void CharacterSelect::OnCellClick(const std::string& id) {
  previewId = id;
  UpdateState();
  // After two quick taps the slower load could otherwise still finish and put its look beside the
  // newer one.
  if (previewRoutine) previewRoutine->Stop();
  previewRoutine = Run(ShowPreview());
}

Routine CharacterSelect::ShowPreview() {
  // The old look goes before the wait, so that it does not stand under the new name while loading.
  for (auto& before : tCharacterShow->Children()) before->DestroyNow();
  const Ref<Object> loaded = co_await Previewed().Load();
  // A look that fails to load leaves the stage empty; name and buttons have been set already.
  if (!loaded) co_return;
  Object& look = Object::Copy(*loaded, tCharacterShow.Get());
  look.position = {};
  look.SetActive(true);
  list->SetupPreviewObject(look);
}

void CharacterSelect::UpdateState() {
  const auto& look = Previewed();
  const bool isOpen = list->Kind().IsUnlocked(previewId), isInUse = list->Kind().InUse() == previewId;
  tName->SetText(look.GetDisplayName());
  tCoinNumber->SetText(std::to_string(look.Price()));
  // Both labels get the same price, as at most one of the two buttons is shown, by the look's
  // unlock type.
  tGemNumber->SetText(std::to_string(look.Price()));
  gInUse->SetActive(isInUse);
  gButtonUse->SetActive(isOpen && !isInUse);
  gButtonUnlockAds->SetActive(!isOpen && look.UnlockTypeRuntime == UnlockType::BY_ADS);
  gButtonUnlockCoin->SetActive(!isOpen && look.UnlockTypeRuntime == UnlockType::BY_COIN);
  gButtonUnlockGem->SetActive(!isOpen && look.UnlockTypeRuntime == UnlockType::BY_GEM);
  // Binds the cells again, so that the marks for locked, previewed and in use move along.
  scroller->Refresh();
}

// ==== opening and using it ====

void CharacterSelect::OnPreviewUse() {
  list->Kind().Use(previewId);
  Analytics::SendDesignEvent(std::string("Game:") + list->Kind().selectId + "CharacterSelect:" + previewId,
                             1);
  UpdateState();
}

void CharacterSelect::OnUnlockWithCoin() { BuyPreviewed(Currency::coin, "Coin", "BonusCoin"); }
void CharacterSelect::OnUnlockWithGem() { BuyPreviewed(Currency::gem, "Gem", "UseGem"); }

void CharacterSelect::BuyPreviewed(Currency currency, const char* name, const char* itemType) {
  // Read once, so that the sum paid and the sum reported are the same.
  const int price = Previewed().Price();
  // The unlock runs inside Buy. If that returns false, nothing is reported or celebrated.
  if (!Buy({currency, price}, "look", [this] { return list->Kind().Unlock(previewId); })) return;
  Analytics::SendSink(name, price, itemType, "UnlockCharacter" + previewId);
  CelebrateUnlock();
}

void CharacterSelect::OnPreviewUnlockWithAds() {
  // The ad may end after this screen is gone, hence a Ref that is tested first and not a bare
  // this.
  ShowRewardedAd([self = Ref<CharacterSelect>(this)] {
    if (self && self->list->Kind().Unlock(self->previewId)) self->CelebrateUnlock();
  });
}

void CharacterSelect::CelebrateUnlock() {
  Analytics::SendDesignEvent(std::string("Game:") + list->Kind().selectId + "CharacterUnlock:" + previewId,
                             1);
  AudioManager2::Instance().PlaySFX("unlock");
  // A look just opened is used at once; this call also refreshes the buttons and the lock on its
  // cell.
  OnPreviewUse();
}

// ==== the cells ====

float CharacterSelect::Size(int) { return cellView->Get<RectTransform>()->Size().x; }

// The copy becomes the cell's first child, which is where Bind looks for it.
void CharacterSelect::Build(Object& cell, int) { Object::Copy(*cellView, &cell).SetActive(true); }

void CharacterSelect::Bind(Object& cell, int row) {
  const auto& look = looks[std::size_t(row)];
  auto view = cell.Children().front()->Get<CharacterSelectCell>();
  view->Show(look);
  view->UpdateStatus(!list->Kind().IsUnlocked(look.id), look.id == previewId,
                     look.id == list->Kind().InUse());
}

}  // namespace quorvel
