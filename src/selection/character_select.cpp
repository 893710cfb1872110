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
  kind = Owner().Get<BaseObjectListController>();
  looks = kind->BuildCollection();
  scroller->SetSource(this);
  if (looks.empty()) return Owner().SetActive(false);
  const auto inUse = std::ranges::find(looks, kind->InUse(), &CustomObjectResource::id);
  OnCellClick(inUse == looks.end() ? looks.front().id : inUse->id);
}

// ==== what is shown ====

const CustomObjectResource& CharacterSelect::Previewed() const {
  return *std::ranges::find(looks, previewId, &CustomObjectResource::id);
}

void CharacterSelect::OnCellClick(const std::string& id) {
  previewId = id;
  UpdateState();
  if (previewRoutine) previewRoutine->Stop();
  previewRoutine = Run(ShowPreview());
}

Routine CharacterSelect::ShowPreview() {
  for (auto& before : tCharacterShow->Children()) before->DestroyNow();
  const Ref<Object> loaded = co_await Previewed().Load();
  if (!loaded) co_return;
  Object& look = Object::Copy(*loaded, tCharacterShow.Get());
  look.position = {};
  look.SetActive(true);
  kind->SetupPreviewObject(look);
}

void CharacterSelect::UpdateState() {
  const auto& look = Previewed();
  const bool isOpen = kind->IsUnlocked(previewId), isInUse = kind->InUse() == previewId;
  tName->SetText(Translated(look.characterName));
  tCoinNumber->SetText(std::to_string(look.price));
  tGemNumber->SetText(std::to_string(look.price));
  gInUse->SetActive(isInUse);
  gButtonUse->SetActive(isOpen && !isInUse);
  gButtonUnlockAds->SetActive(!isOpen && look.unlockType == UnlockType::BY_ADS);
  gButtonUnlockCoin->SetActive(!isOpen && look.unlockType == UnlockType::BY_COIN);
  gButtonUnlockGem->SetActive(!isOpen && look.unlockType == UnlockType::BY_GEM);
  scroller->Refresh();
}

// ==== opening and using it ====

void CharacterSelect::OnPreviewUse() {
  kind->UseCell(previewId);
  Analytics::SendDesignEvent("Game:" + kind->selectId + "CharacterSelect:" + previewId, 1);
  UpdateState();
}

void CharacterSelect::OnUnlockWithCoin() { BuyPreviewed(Currency::coin, "Coin", "BonusCoin"); }
void CharacterSelect::OnUnlockWithGem() { BuyPreviewed(Currency::gem, "Gem", "UseGem"); }

void CharacterSelect::BuyPreviewed(Currency currency, const char* name, const char* itemType) {
  const int price = Previewed().price;
  if (!Buy({currency, price}, "look", [this] { return kind->Unlock(previewId); })) return;
  Analytics::SendSink(name, price, itemType, "UnlockCharacter" + previewId);
  CelebrateUnlock();
}

void CharacterSelect::OnPreviewUnlockWithAds() {
  ShowRewardedAd([self = Ref<CharacterSelect>(this)] {
    if (self && self->kind->Unlock(self->previewId)) self->CelebrateUnlock();
  });
}

void CharacterSelect::CelebrateUnlock() {
  Analytics::SendDesignEvent("Game:" + kind->selectId + "CharacterUnlock:" + previewId, 1);
  AudioManager2::Instance().PlaySFX("unlock");
  OnPreviewUse();
}

// ==== the cells ====

float CharacterSelect::Size(int) { return cellView->Get<RectTransform>()->Size().x; }

void CharacterSelect::Build(Object& cell, int) { Object::Copy(*cellView, &cell).SetActive(true); }

void CharacterSelect::Bind(Object& cell, int row) {
  const auto& look = looks[std::size_t(row)];
  auto view = cell.Children().front()->Get<CharacterSelectCell>();
  view->Show(look);
  view->UpdateStatus(!kind->IsUnlocked(look.id), look.id == previewId, look.id == kind->InUse());
}

}  // namespace quorvel
