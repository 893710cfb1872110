/*
 * Lets the player search, preview, unlock and use the looks of one list. Show chooses the list and
 * loads it into `all`; Choose filters that into `shown`, to which the cells are bound, while
 * `previewed` is a copy of the look in the preview. UpdateState sets buttons and texts from that
 * copy, so it has to run after a change of what is owned, used or loaded. Coins, gems and ads lead
 * through CompleteUnlock to UseCell, which fetches what is needed before the look is put to use.
 */
#include "selection/looks/character_select.h"

#include <algorithm>
#include <cmath>

#include "ads/analytics.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "content/custom_character_list.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/player_data.h"
#include "engine/draw/screen.h"
#include "engine/objects/clock.h"
#include "online/client/player_info_controller.h"
#include "online/client/resource_catalog_cache.h"
#include "selection/looks/character_select_cell.h"
#include "selection/looks/color_picker.h"
#include "ui/money/buy.h"
#include "ui/popups/download_manager.h"
#include "ui/popups/rewarded_ad.h"
#include "ui/popups/small_loading_ui.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(CharacterSelect, OnNext, OnPreviewUse, OnPreviewUnlock, OnVoice, OnColors, OnMake, Filter, AskServer,
         OnVerticalSlide)

static void TellOfNetwork() { ToastTranslated("Network error, please try again later!"); }

// A lost connection and a full disk get their own message, because the player can do something
// about them.
static void TellWhyNot(const CustomObjectResource& look) {
  const NoFile why = look.WhyNot();
  if (why == NoFile::connection) return TellOfNetwork();
  ToastTranslated(why == NoFile::disk
                      ? "There is no room for it. Is the disk full? Make some room and try again."
                      : "Download failed");
}

void CharacterSelect::Enabled() {
  preview->onShown.Add(*this, [this] {
    // Emptied whatever is shown, so that the cheering comes at most once after buying, and not for
    // another look chosen meanwhile.
    if (std::exchange(bought, "") == previewed.id) preview->Cheer();
    const bool isThere = preview->TemplateOf(previewed.id) || previewed.id == Kind().usual;
    // The usual look needs no template to count as there. Without a cloud address a look is not
    // called missing, since trying again would have nothing to fetch.
    isMissing = !isThere && !previewed.cloudAssetUrl.empty();
    if (!isThere) TellWhyNot(previewed);
    UpdateState();
  });
  colorPicker->onPainted.Add(*this, [this] { preview->Paint(); });
  DownloadManager::changed.Add(*this, [this] { UpdateState(); });
  onCharacterChange.Add(*this, [this] { UpdateState(); });
  CustomCharacterList::changed.Add(*this, [this](const std::string& id) { ShowOwn(id); });
  Screen::The().resized.Add(*this, [this] {
    // Arrange comes first: the new size decides how many columns fit, and with that where the
    // previewed look is found.
    Arrange();
    scroller->Reload(false);
    JumpToPreviewed();
  });
}

void CharacterSelect::Open(std::function<void()> nextStep) {
  const auto singers = Screens::Open<CharacterSelect>("look", std::string(NameOf(Look::player)));
  if (!singers) return;
  // Set after opening, because Show clears it. The state is then updated again, as the next button
  // depends on it.
  singers->nextStep = std::move(nextStep);
  singers->UpdateState();
}

void CharacterSelect::OnNext() {
  // Copied first, so that the call does not depend on a field of a screen that has been closed.
  const auto next = nextStep;
  Close();
  next();
}

void CharacterSelect::Show(const std::string& about) {
  nextStep = nullptr;
  // The text is the name of a list, or that name, a space and the id of a look. Without an id the
  // look in use is wanted.
  const std::size_t space = about.find(' ');
  list = &LookList::Of(about.substr(0, space));
  std::string wanted = space == about.npos ? Kind().InUse() : about.substr(space + 1);
  // A fetch begun earlier must not finish later and put its look to use behind the list that opens
  // now.
  StopUsing();
  searchInputField->Set("", false);
  title->SetText(Translated(list->title));
  ShowItems();
  scroller->SetSource(this);
  // Also keeps an empty list from reaching all.front() below.
  if (all.empty() || !Kind().IsOn()) return Close();
  // Taken and cleared at once, so that it does not count again next time. It goes before `wanted`,
  // but only if this list has it.
  const std::string asked = std::exchange(LevelController::ins->screenId, "");  // by whoever led here
  if (std::ranges::find(all, asked, &CustomObjectResource::id) != all.end()) wanted = asked;
  const auto found = std::ranges::find(all, wanted, &CustomObjectResource::id);
  PreviewCell(found == all.end() ? all.front().id : found->id);
  JumpToPreviewed();
  AskServer();
}

void CharacterSelect::ShowItems() {
  all = list->Items();
  const std::size_t seenAtOnce = 12;
  // With 12 looks the search stays hidden, with 13 it appears. This has to be settled before
  // Choose and Arrange, which both ask whether it is active.
  search->SetActive(all.size() > seenAtOnce);
  Choose();
  Arrange();
}

// The player has made a singer, or changed one.
void CharacterSelect::ShowOwn(const std::string& id) {
  ShowItems();
  scroller->Reload(true);
  // The first of these that the list contains is previewed. A list that does not have the new
  // singer therefore stays at the look it showed.
  for (auto& wanted : {id, previewed.id, all.front().id})
    if (std::ranges::find(all, wanted, &CustomObjectResource::id) != all.end()) return PreviewCell(wanted);
}

void CharacterSelect::AskServer() {
  // Trying again covers both things that can fail: the look in the preview and the rest of the
  // list.
  if (isMissing) PreviewCell(previewed.id);
  Run(LoadMore());
}

Routine CharacterSelect::LoadMore() {
  auto& catalogue = ResourceCatalogCache::Instance();
  // Remembered because the player may open another list during the wait; its loading sign and
  // state must then be left alone.
  const LookList* asked = list;
  const bool hasMore = !catalogue.IsLoaded(list->look);
  circleLoading->SetActive(hasMore);
  // Cleared before asking, so that the list no longer calls for the retry button while it loads.
  // After a failure the looks that are already there stay usable.
  isListCut = false;
  UpdateState();
  if (!hasMore) co_return;
  const bool isThere = co_await catalogue.Load(list->look);
  if (list != asked) co_return;  // another one has opened
  circleLoading->SetActive(false);
  isListCut = !isThere;
  if (isListCut) {
    UpdateState();
    co_return TellOfNetwork();
  }
  ShowItems();
  scroller->Reload(true);
  UpdateState();
}

// Upright, a short list leaves more room to what is shown.
void CharacterSelect::Arrange() {
  const bool isWide = Screen::The().Size().x > Screen::The().Size().y;
  const float most = 860, width = 1020, searchHeight = search->IsActive() ? 112 : 0;
  // Rounds up to whole rows of three once the floor is taken: 7 looks give 9 / 3 = 3 rows, 10 give
  // 12 / 3 = 4.
  const float rows = float(all.size() + 2) / 3;
  const float needed = 56 + searchHeight + std::floor(rows) * (Size(0, Axis::y) + scroller->spacing);
  body->way = isWide ? Way::row : Way::column;
  side->anchorMin = isWide ? Vec2(0.5f, 0) : Vec2(0, 0.5f);
  side->anchorMax = isWide ? Vec2(0.5f, 1) : Vec2(1, 0.5f);
  const float least = list->look == Look::notes ? 640 : 0;  // so that their colours hide no note
  // Upright, the height follows the number of looks up to 860; for notes it is at least 640. Wide,
  // the width is fixed and the height is that of the screen.
  side->sizeDelta = isWide ? Vec2(width, 0) : Vec2(0, std::clamp(needed, least, most));
  const Vec2 window = preview->Owner().Parent()->Get<RectTransform>()->Size();
  // The preview is laid out for 1000 by 600. The smaller ratio is taken so that all of it fits
  // without being distorted: a window of 500 by 450 gives 0.5 and not 0.75.
  const float fit = std::min(window.x / 1000, window.y / 600);
  preview->Owner().scale = {fit, fit};
}

// ==== search ====

bool CharacterSelect::Passes(const CustomObjectResource& look) const {
  const std::string about =
      Key(look.GetDisplayName(), "\n", Translated(look.characterDescription), "\n", look.id);
  if (TextUtils::ToSearchable(about).find(TextUtils::ToSearchable(searchInputField->Text())) == about.npos)
    return false;
  // Asked before the price: a look that is already owned belongs to the first box, whatever it
  // once cost. Types without a box of their own count as ads.
  if (Kind().IsUnlocked(look.id)) return unlockCheckBox->Value();
  switch (look.UnlockTypeRuntime) {
    case UnlockType::BY_COIN: return lockByCoinCheckBox->Value();
    case UnlockType::BY_GEM: return lockByGemCheckBox->Value();
    case UnlockType::BY_EVENT: return lockByEventCheckBox->Value();
    default: return lockByAdsCheckBox->Value();
  }
}

void CharacterSelect::Choose() {
  shown.clear();
  // While the search is hidden everything passes. A box switched off in a long list therefore
  // cannot hide looks in a short one.
  std::ranges::copy_if(all, std::back_inserter(shown),
                       [&](auto& look) { return !search->IsActive() || Passes(look); });
  informText->SetActive(shown.empty());
}

void CharacterSelect::Filter() {
  Choose();
  scroller->Reload(false);
}

void CharacterSelect::JumpToPreviewed() {
  // Looked up in `shown`, since the scroller counts those. A look that the filter hides leaves the
  // scroller where it is.
  const auto found = std::ranges::find(shown, previewed.id, &CustomObjectResource::id);
  if (found != shown.end()) scroller->JumpTo(int(found - shown.begin()));
}

void CharacterSelect::OnScrollRect() {
  sliderBar->Owner().SetActive(search->IsActive());  // a short list needs neither
  sliderBar->Set(scroller->Part().y, false);
}

void CharacterSelect::OnVerticalSlide(float value) { scroller->SetPart({0, value}); }

// ==== what is shown ====

// Whoever taps fast has not read the price yet.
void CharacterSelect::OnCellClick(const std::string& id) {
  const double hasty = 0.4;
  if (id != previewed.id) return PreviewCell(id);
  // A second tap after 0.3 seconds does nothing, one after 0.5 seconds counts. Then a missing look
  // is tried again, an owned one greets, and a locked one is unlocked.
  if (Time().real - previewedAt < hasty) return;
  if (isMissing) return PreviewCell(id);
  if (Kind().IsUnlocked(id)) return preview->Greet();
  OnPreviewUnlock();
}

void CharacterSelect::PreviewCell(const std::string& id) {
  const auto found = std::ranges::find(all, id, &CustomObjectResource::id);
  if (found != all.end()) previewed = *found;  // a newer list may lack the one that is shown
  previewedAt = Time().real;
  // Not known yet; the onShown listener decides it when the preview is ready.
  isMissing = false;
  colorPicker->CloseCustomNoteColorDetail();
  preview->Show(*list, previewed);
  UpdateState();
}

// What the player has to know about it.
std::string CharacterSelect::Guide(const CustomObjectResource& look, bool isFromEvents) const {
  if (isFromEvents) return Translated(list->fromEvents);
  if (!Kind().IsUnlocked(look.id)) {
    if (look.UnlockTypeRuntime == UnlockType::BY_COIN) return Translated("Every song you win brings coins.");
    if (look.UnlockTypeRuntime == UnlockType::BY_GEM) return Translated("Gems are prizes of events.");
  }
  // Looks that are locked behind an ad come this far too, so the player reads what a stage or song
  // does before watching one.
  if (look.id == Kind().usual) return "";
  if (list->look == Look::stage) return Translated("Your next song is sung on this stage.");
  if (list->look != Look::song) return "";
  return Translated("The music of song <color=#FF9800>{0}</color> will be used for any other songs!",
                    look.GetDisplayName()) +
         "\n" + Translated("Use custom song will not submit score to leaderboard");
}

// An event that runs may have a screen of its own.
static bool HasEventScreen(const CustomObjectResource& look) {
  return Screens::Has(look.avaiableInEventId) && IsAvaiable(look);
}

void CharacterSelect::UpdateState() {
  // May run at any time, so it derives everything from the present state and keeps nothing from
  // the call before.
  const CustomObjectResource& look = previewed;
  const bool isOpen = Kind().IsUnlocked(look.id), isInUse = Kind().InUse() == look.id;
  const bool isFromEvents = look.UnlockTypeRuntime == UnlockType::BY_EVENT;
  tName->SetText(look.GetDisplayName());
  tDescription->SetText(Translated(look.characterDescription));
  guideText->SetText(Guide(look, !isOpen && isFromEvents));
  gInUse->SetActive(isInUse && !nextStep);
  // If the list was opened on the way to something else, the look in use offers the next step in
  // place of the mark that it is in use.
  nextButton->SetActive(isInUse && nextStep);
  gButtonUse->SetActive(isOpen && !isInUse && !isMissing);
  // One button serves a look that did not load and a list that did not arrive, as AskServer
  // handles both.
  gButtonRetry->SetActive(isMissing || isListCut);
  gButtonUnlock->SetActive(!isOpen);
  const bool isForMoney =
      look.UnlockTypeRuntime == UnlockType::BY_COIN || look.UnlockTypeRuntime == UnlockType::BY_GEM;
  unlockText->SetText(Translated(isForMoney ? "Unlock" : isFromEvents ? "Event" : "Watch an ad"));
  currency->picture = PictureOfPrice(look.UnlockTypeRuntime);
  price->SetText(TextOfPrice(look));
  price->Owner().SetActive(isForMoney);
  gButtonVoice->SetActive(preview->HasVoice());
  gVoiceOff->SetActive(!look.IsVoiceEnabled());
  gButtonColors->SetActive(list->look == Look::notes && look.id != Kind().usual);
  gButtonMake->SetActive(Kind().IsSinger() && GameConfig.CHARACTER_BUILDER_ENABLE >= 1);
  // The cells show locks and marks of their own, which are out of date after the same changes.
  scroller->Refresh();
}

void CharacterSelect::OnVoice() {
  previewed.SetVoiceEnabled(!previewed.IsVoiceEnabled());
  UpdateState();
}

void CharacterSelect::OnColors() {
  // Empty while the template is not there; then the button opens nothing.
  const Ref<Object> notes = preview->TemplateOf(previewed.id);
  if (colorPicker->Owner().IsActive())
    colorPicker->CloseCustomNoteColorDetail();
  else if (notes)
    colorPicker->OpenCustomNoteColorDetail(*notes->Get<NoteThemeData>(), previewed.id);
}

void CharacterSelect::OnMake() {
  // A singer of the game cannot be edited. For it the builder gets an empty id, and begins with
  // the player's own singer in use, or with its sample.
  const bool isOwn = previewed.prefabFolder == CustomCharacterList::folder;
  Screens::Open("own-singer", isOwn ? previewed.id : "");
}

static bool OnlyAccompanies(const CustomObjectResource& look) {
  const bool isOfPictures = look.prefabFolder == CustomCharacterList::folder;
  // Only singers made by the player have such a description; for every other look the answer is
  // false.
  const auto singer = isOfPictures ? CustomCharacterList::GetCharacterGifData(look.id) : std::nullopt;
  return singer && singer->isGFOnly();
}

// ==== opening it ====

// Who only accompanies stands in all lists of singers, and is paid for once.
static bool Unlock(const LookKind& kind, const CustomObjectResource& look) {
  if (!kind.Unlock(look.id)) return false;
  if (OnlyAccompanies(look))
    for (Look part : {Look::player, Look::partner, Look::opponent}) LookKind::Of(part).Unlock(look.id);
  return true;
}

void CharacterSelect::OnPreviewUnlock() {
  switch (previewed.UnlockTypeRuntime) {
    case UnlockType::BY_COIN: return BuyPreviewed(Currency::coin, "Coin", "BonusCoin");
    case UnlockType::BY_GEM: return BuyPreviewed(Currency::gem, "Gem", "UseGem");
    case UnlockType::BY_EVENT: return LeadToEvent();
    default: break;
  }
  // The player may have moved on when the ad ends, so list and look are captured as they were. The
  // look is unlocked in any case; it is put to use only if this screen still exists and shows the
  // same list.
  ShowRewardedAd([self = Ref<CharacterSelect>(this), from = list, look = previewed] {
    if (Unlock(from->Kind(), look) && self && self->list == from) self->CompleteUnlock(look);
  });
}

void CharacterSelect::BuyPreviewed(Currency currency, const char* name, const char* itemType) {
  // A copy, so that what is bought, counted and put to use stays the same look even if the preview
  // changes meanwhile.
  const CustomObjectResource look = previewed;
  if (!Buy({currency, look.Price()}, "look", [&] { return Unlock(Kind(), look); })) return;
  Analytics::SendSink(name, look.Price(), itemType, "UnlockCharacter" + look.id);
  CompleteUnlock(look);
}

void CharacterSelect::LeadToEvent() {
  // Without a running event that has its own screen, the player is told where the look comes from
  // and is led to the shop.
  if (HasEventScreen(previewed)) return void(Screens::Open(previewed.avaiableInEventId));
  ToastTranslated(list->fromEvents);
  Screens::Open("shop");
}

void CharacterSelect::CountLook(const char* event, const std::string& id) const {
  Analytics::SendDesignEvent(Key("Game:", Kind().selectId, event, id), 1);
}

void CharacterSelect::CompleteUnlock(const CustomObjectResource& look) {
  CountLook("CharacterUnlock:", look.id);
  AudioManager2::Instance().PlaySFX("unlock");
  UpdateState();  // it is the player's, though its template may still be on its way
  // Has to be set before the preview is shown again, because the onShown listener compares it to
  // decide about cheering.
  bought = look.id;
  if (look.id == previewed.id) preview->Show(*list, look);  // more of it may be seen now
  // Is refused for a singer who only accompanies, if this is not the list of partners; the look
  // stays unlocked all the same.
  UseCell(look);
  onUnlockCharacter();
  for (auto& cell : scroller->Owner().AllInChildren<CharacterSelectCell>())
    if (cell->Id() == look.id) cell->OnUnlock();
}

// Kept for later, while the player goes on.
void CharacterSelect::Download(const CustomObjectResource& look) {
  DownloadManager::Instance().DownloadCharacter(look);
}

// ==== using it ====

void CharacterSelect::StopUsing() {
  if (!useRoutine) return;
  // A routine that is stopped does not reach its own HideLoading, so the loading sign has to be
  // taken away here.
  useRoutine->Stop();
  SmallLoadingUI::Instance().HideLoading();
}

void CharacterSelect::OnPreviewUse() {
  // Counts the choice as soon as the fetch has begun; UseCell returns false only for a look that
  // may not play this role.
  if (UseCell(previewed)) CountLook("CharacterSelect:", previewed.id);
}

bool CharacterSelect::UseCell(const CustomObjectResource& look) {
  // Such a singer is found in all lists of singers, but can be used in that of the partners alone.
  if (list->look != Look::partner && OnlyAccompanies(look)) {
    ToastTranslated("This character is GF only");
    return false;
  }
  StopUsing();
  useRoutine = Run(UseCellRoutine(look));
  return true;
}

// Others see whom a player likes best.
static void TellFavorite(Look look, const std::string& id) {
  if (look == Look::player) PlayerInfoController::CountSinger(PlayerInfoRowType::FavoriteCharacterBF, id);
  if (look == Look::partner) PlayerInfoController::CountSinger(PlayerInfoRowType::FavoriteCharacterGF, id);
}

// What the next song needs is fetched first. One that lends its stage or its music may still come then.
static Answer<bool> Fetch(Look kind, CustomObjectResource look) {
  if (kind == Look::stage || kind == Look::song) {
    const Play lender = LentBy(look.id);
    // The result of the download is not looked at, so a failure here does not keep the look from
    // being used.
    if (lender.song) co_await AssetDeliveryDownload::Instance().DownloadMap(lender);
    co_return true;
  }
  if (look.IsDownloaded()) co_return true;
  co_return bool(co_await look.Load());
}

Routine CharacterSelect::UseCellRoutine(CustomObjectResource look) {
  // Kept across the wait: `list` may point to another one afterwards, and the look has to be used
  // in the list it came from.
  const LookList& from = *list;
  SmallLoadingUI::Instance().ShowLoading(false);
  const bool isThere = co_await Fetch(from.look, look);
  SmallLoadingUI::Instance().HideLoading();
  if (!isThere) {
    TellWhyNot(look);
    co_return;
  }
  // Asked before Use, which changes the answer. Choosing the look already in use thus does not
  // alert the listeners.
  const bool isOther = from.Kind().InUse() != look.id;
  from.Kind().Use(look.id);
  TellFavorite(from.look, look.id);
  if (isOther) onCharacterChange();
  // Needed even so, as onCharacterChange is not called when the same look was chosen again.
  UpdateState();
}

// ==== the cells ====

int CharacterSelect::Columns(int) {
  const float width = cellView->Get<RectTransform>()->Size().x, gap = scroller->spacing;
  // The last column needs no gap behind it, so one gap is added to the width. With an area of
  // 1000, cells of 300 and gaps of 20 it is 1020 / 320, so 3 columns, which take 940. An area
  // narrower than a cell still gets one.
  return std::max(1, int((scroller->Area().width + gap) / (width + gap)));
}

void CharacterSelect::Bind(Object& cell, int row) {
  // `row` counts looks in `shown`, the same numbers that JumpToPreviewed passes on, and not lines
  // of the grid.
  const CustomObjectResource& look = shown[std::size_t(row)];
  const auto view = cell.Get<CharacterSelectCell>();
  view->Show(look);
  view->UpdateStatus(!Kind().IsUnlocked(look.id), look.id == previewed.id, look.id == Kind().InUse());
}

}  // namespace quorvel
