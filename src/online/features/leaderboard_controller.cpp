#include "online/features/leaderboard_controller.h"

#include <algorithm>

#include "content/remote_config.h"
#include "core/texts/text_translator.h"
#include "core/values/main_storage.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "online/client/player_info_controller.h"
#include "online/features/player_name_popup.h"

namespace quorvel {

REGISTER(LeaderboardItemController, OnClick)
REGISTER(LeaderboardButtonController)
REGISTER(LeaderboardController, Load, SetName, OpenPoints, OpenPlayer, OnScrollToMyPlayerIndex)

// ---- one place ----

void LeaderboardItemController::Show(const BoardPlace& place) {
  shown = place;
  txtPlayerName->SetText(place.name);
  txtOrder->SetText(std::to_string(place.rank));
  textPlayerScore->SetText(place.score);
  background->picture = Assets::Load<Picture>(place.isMine ? "ui/kit/row.on" : "ui/kit/row");
  if (details) {
    details->SetText(place.details);
    return share->SetText(place.share);
  }
  const char* medals[] = {"ui/icons/medal.gold", "ui/icons/medal.silver", "ui/icons/medal.bronze"};
  const bool hasMedal = place.rank >= 1 && place.rank <= 3;
  medal->Owner().SetActive(hasMedal);
  if (hasMedal) medal->picture = Assets::Load<Picture>(medals[place.rank - 1]);
  playerFrameBorderUI->SetFrame(place.frameId);
  PlayerInfoController::GetAvatarIcon(place.avatarId, *avatar);
}

void LeaderboardItemController::OnClick() {
  if (const auto board = Owner().InParents<LeaderboardController>()) board->Open(shown);
}

// ---- the way there ----

void LeaderboardButtonController::Started() {
  Refresh();
  RemoteConfig::onRemoteConfigLoad.Add(this, [this] { Refresh(); });
}
void LeaderboardButtonController::Refresh() { Owner().SetActive(BoardKind::Of(board).canAsk()); }

// ---- the board ----

void LeaderboardController::Show(const std::string& of) {
  about = of;
  title->SetText(Board().title(about));
  scroller->SetSource(this);
  MainStorage::HasPlayerName() || !Board().best ? Load() : SetName();
}

void LeaderboardController::SetName() {
  PlayerNamePopup::Open([self = Ref<LeaderboardController>(this)] {
    if (self) self->Load();
  });
}

void LeaderboardController::OpenPoints() { Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY); }

void LeaderboardController::Load() {
  StopRoutines();  // the answer about another board is of no use any more
  ShowPlaces({});
  Run(Read());
}

Routine LeaderboardController::Read() {
  const BoardKind& kind = Board();
  std::optional<BoardPlaces> read;
  if (kind.canAsk()) {
    ShowNotice("", false);
    loading->SetActive(true);
    read = co_await kind.read(about);
  }
  loading->SetActive(false);
  if (!read) {
    ShowNotice("Could not load the leaderboard, please try again later!", true);
    co_return;
  }
  ShowPlaces(*read);
  ShowNotice(places.empty() ? kind.nothing : "", false);
  if (!kind.best) co_return;
  const bool hasName = MainStorage::HasPlayerName();
  setNameBtn->SetActive(!hasName);
  hasOwnRow = hasName;
  if (hasName) myPlayerItem->Show(ownRow >= 0 ? places[ownRow] : BoardPlace::Mine(float(kind.best(about))));
}

void LeaderboardController::ShowPlaces(const BoardPlaces& read) {
  places = read;
  const auto own = std::ranges::find(places, true, &BoardPlace::isMine);
  ownRow = own == places.end() ? -1 : int(own - places.begin());
  hasOwnRow = false;
  setNameBtn->SetActive(false);
  scroller->Reload(false);
}

void LeaderboardController::ShowNotice(const std::string& text, bool canRetry) {
  notice->SetText(Translated(text));
  retryBtn->SetActive(canRetry);
}

// ---- the own row ----

void LeaderboardController::LateFrame() {
  const bool isInView = ownRow >= 0 && ownRow >= scroller->First() && ownRow <= scroller->Last();
  myPlayerItem->Owner().SetActive(hasOwnRow && !isInView);
}

void LeaderboardController::OnScrollToMyPlayerIndex() {
  if (ownRow < 0) return myPlayerItem->OnClick();
  scroller->Stop();
  MoveTo(scroller->content, scroller->PlaceFor(ownRow, 0.5f), 0.5f);
}

// ---- the list ----

float LeaderboardController::Size(int) { return rowTemplate->Get<RectTransform>()->Size().y; }
void LeaderboardController::Build(Object& cell, int) { Object::Copy(*rowTemplate, &cell).SetActive(true); }
void LeaderboardController::Bind(Object& cell, int row) {
  cell.InChildren<LeaderboardItemController>(true)->Show(places[row]);
}

}  // namespace quorvel
