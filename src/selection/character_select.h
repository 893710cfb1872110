// A list from which the player chooses something to play with. What is tapped is shown above the list; there
// it can be opened, for coins, a gem or a short break, and then used.
#pragma once
#include "economy/wallet.h"
#include "engine/draw/label.h"
#include "engine/widgets/list_view.h"
#include "selection/base_object_list_controller.h"

namespace quorvel {

class CharacterSelect : public Component, public ListView::Source {
 public:
  void OnCellClick(const std::string& id);

  // ---- the buttons of what is shown ----
  void OnPreviewUse();
  void OnPreviewUnlockWithAds();
  void OnUnlockWithCoin();
  void OnUnlockWithGem();

 private:
  void Enabled() override;

  const CustomObjectResource& Previewed() const;
  Routine ShowPreview();
  void UpdateState();
  void BuyPreviewed(Currency currency, const char* name, const char* itemType);
  void CelebrateUnlock();

  int Count() override { return int(looks.size()); }
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<BaseObjectListController> list;  // what it is about
  std::vector<CustomObjectResource> looks;
  std::string previewId;
  RoutineHandle previewRoutine;

  Ref<ListView> scroller;
  Ref<Object> cellView, tCharacterShow;
  Ref<Label> tName, tCoinNumber, tGemNumber;
  Ref<Object> gButtonUse, gButtonUnlockAds, gButtonUnlockCoin, gButtonUnlockGem, gInUse;

  FIELDS(CharacterSelect, Component, scroller, cellView, tCharacterShow, tName, tCoinNumber, tGemNumber,
         gButtonUse, gButtonUnlockAds, gButtonUnlockCoin, gButtonUnlockGem, gInUse)
};

}  // namespace quorvel
