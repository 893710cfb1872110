// The screen on which the player chooses one of a kind of looks to play with. What is tapped is seen as songs
// show it; there it can be opened, for coins, a gem or a short break, and then used. A second tap opens it,
// too.
//
//   Screens::Open("look", "Note");
//   Screens::Open("look", "Note fish");  // shows that one first
#pragma once
#include "economy/wallet.h"
#include "engine/draw/label.h"
#include "engine/widgets/flow.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/switch.h"
#include "selection/looks/character_select_cell.h"
#include "selection/looks/look_lists.h"
#include "selection/looks/look_preview.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class ColorPicker;

class CharacterSelect : public Page, public ListView::Source, public ShowsLooks {
 public:
  // The player's singers, with a button that leads on.
  static void Open(std::function<void()> nextStep);
  void OnNext();

  void Show(const std::string& about) override;
  void OnCellClick(const std::string& id) override;

  static inline Event<> onCharacterChange;  // the player has chosen another one to play with
  Event<> onUnlockCharacter;                // one has been opened here

  // ---- the buttons of what is shown ----
  void OnPreviewUse();
  void OnPreviewUnlock();
  void OnVoice();    // a singer sings with a voice of its own, or with that of the song
  void OnColors();   // of notes
  void OnMake();     // a singer of the player's own
  void Filter();     // the search or one of the boxes has changed
  void AskServer();  // for what did not come; all else can be chosen meanwhile
  void Download(const CustomObjectResource& look) override;
  void OnVerticalSlide(float value);  // the bar beside the list. 0: its end, 1: its beginning

 private:
  void Enabled() override;
  void LateFrame() override { OnScrollRect(); }
  void OnScrollRect();

  const LookKind& Kind() const { return list->Kind(); }
  bool Passes(const CustomObjectResource& look) const;
  void ShowItems();
  void ShowOwn(const std::string& id);
  void Choose();  // what the search and the boxes let pass
  void Arrange();
  void JumpToPreviewed();
  void PreviewCell(const std::string& id);
  std::string Guide(const CustomObjectResource& look, bool isFromEvents) const;
  void UpdateState();

  void BuyPreviewed(Currency currency, const char* name, const char* itemType);
  void LeadToEvent();
  void CompleteUnlock(const CustomObjectResource& look);
  void CountLook(const char* event, const std::string& id) const;
  bool UseCell(const CustomObjectResource& look);  // false: it cannot, and says why
  void StopUsing();
  void Destroyed() override { StopUsing(); }
  Routine LoadMore();
  Routine UseCellRoutine(CustomObjectResource look);

  int Count() override { return int(shown.size()); }
  int Columns(int row) override;
  const Object& Model(int) override { return *cellView; }
  void Bind(Object& cell, int row) override;

  const LookList* list = &LookList::Of(Look::player);
  std::vector<CustomObjectResource> all, shown;  // `shown` has what the search and the boxes let pass
  CustomObjectResource previewed;                // stays, though a newer list may lack it
  double previewedAt = 0;
  bool isMissing = false, isListCut = false;  // that one, or more of its kind, could not be had
  std::string bought;                         // cheers as soon as it is there
  RoutineHandle useRoutine;
  std::function<void()> nextStep;

  Ref<Flow> body;           // holds what is shown and the list, one below the other or side by side
  Ref<RectTransform> side;  // the list
  Ref<ListView> scroller;
  Ref<Slider> sliderBar;
  Ref<Object> cellView;
  Ref<LookPreview> preview;
  Ref<Label> title, tName, tDescription, guideText, unlockText, price;
  Ref<Image> currency;
  Ref<Object> gButtonUse, gButtonUnlock, gInUse, gButtonVoice, gVoiceOff, gButtonColors, gButtonMake,
      nextButton;
  Ref<ColorPicker> colorPicker;
  Ref<Object> circleLoading, gButtonRetry;  // while the server is asked, and when something did not come
  Ref<Object> search;                       // for long lists only
  Ref<Object> informText;                   // shows when it finds nothing
  Ref<InputField> searchInputField;
  Ref<Switch> unlockCheckBox, lockByAdsCheckBox, lockByCoinCheckBox, lockByGemCheckBox, lockByEventCheckBox;

  FIELDS(CharacterSelect, Page, onUnlockCharacter, body, side, scroller, sliderBar, cellView, preview, title,
         tName, tDescription, guideText, unlockText, price, currency, nextButton, gButtonUse, gButtonUnlock,
         gInUse, gButtonVoice, gVoiceOff, gButtonColors, gButtonMake, colorPicker, circleLoading,
         gButtonRetry, search, informText, searchInputField, unlockCheckBox, lockByAdsCheckBox,
         lockByCoinCheckBox, lockByGemCheckBox, lockByEventCheckBox)
};

}  // namespace quorvel
