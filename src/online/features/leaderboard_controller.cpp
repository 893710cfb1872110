/*
 * Shows a leaderboard: the best on a podium, the rest in a list, and the player's own place apart
 * while its row is out of view. What differs between boards comes from the BoardKind, whose
 * optional functions tell whether there is a stored copy, an own best score or a rank to ask for.
 * Show leads to Load, at once or after the player has been asked for a name; Load empties the
 * screen and runs Read, which hands what it gets to ShowBoard. The own place is settled last,
 * since filling the list resets it.
 */
#include "online/features/leaderboard_controller.h"

#include <algorithm>

#include "ads/ads_manager.h"
#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/motion/tween.h"
#include "engine/objects/place_in.h"
#include "online/client/player_info_controller.h"
#include "online/features/player_avatars.h"
#include "online/features/player_name_popup.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(LeaderboardItemController, OnClick)
REGISTER(LeaderboardButtonController, OnClicked)
REGISTER(LeaderboardController, Load, LoadRank, SetName, OpenPoints, OpenPlayer, OnScrollToMyPlayerIndex)

// ---- one place ----

void LeaderboardItemController::Created() {
  // Showing the same place again is enough, as Show takes the player's picture and frame from
  // storage. Other players' rows are left alone.
  PlayerAvatars::changed.Add(*this, [this] {
    if (shown.isMine) Show(shown);
  });
}

void LeaderboardItemController::Show(const BoardPlace& place) {
  shown = place;
  if (place.isMine) {  // who may look different since the board was read
    shown.avatarId = MainStorage::GetPlayerAvatarId();
    shown.frameId = PlayerData::GetCurrentLocalFrameId();
  }
  txtPlayerName->SetText(place.name);
  txtOrder->SetText(std::to_string(place.rank));
  textPlayerScore->SetText(place.score);
  background->picture = Assets::Load<Picture>(place.isMine ? "ui/kit/row.on" : "ui/kit/row");
  // Cells with a details label show texts only. They return here, before medal, frame and picture
  // are touched.
  if (details) {
    details->SetText(place.details);
    return share->SetText(place.share);
  }
  const char* medals[] = {"ui/icons/medal.gold", "ui/icons/medal.silver", "ui/icons/medal.bronze"};
  // Rank 2 takes medals[1], the silver one. The lower bound keeps a rank of 0 from reading before
  // the array.
  const bool hasMedal = place.rank >= 1 && place.rank <= 3;
  medal->Owner().SetActive(hasMedal);
  if (hasMedal) medal->picture = Assets::Load<Picture>(medals[place.rank - 1]);
  playerFrameBorderUI->SetFrame(shown.frameId);
  PlayerInfoController::GetAvatarIcon(shown.avatarId, *avatar);
}

void LeaderboardItemController::OnClick() {
  if (avatar) shown.avatar = avatar->picture;
  if (const auto board = Owner().InParents<LeaderboardController>()) board->Open(shown);
}

// ---- the way there ----

void LeaderboardButtonController::Started() {
  Refresh();
  // The configuration can change whether the board may be asked, so the button is judged again
  // when it has loaded.
  RemoteConfig::onRemoteConfigLoad.Add(this, [this] { Refresh(); });
}
void LeaderboardButtonController::Refresh() { Owner().SetActive(BoardKind::Of(board).canAsk()); }

void LeaderboardButtonController::OnClicked() {
  const std::string mode(NameOf(LevelController::ins->gameMode()));
  AnalyticsHub::NavigationMenuEvents.OnMenuClicked("Leaderboard_" + mode);
  // Board and colour are copied, since the button may be gone when the callback runs. A colour
  // with no alpha leaves the background of the screen as it is.
  AdsManager::Instance().ShowAdsAndLoading(false, [mode, board = board, color = leaderboardBackgroundColor] {
    const auto opened = Screens::Open<LeaderboardController>(board, mode);
    if (opened && color.a > 0) opened->SetBackground(color);
  });
}

// ---- the board ----

void LeaderboardController::Show(const std::string& of) {
  about = of;
  title->SetText(Board().title(about));
  // Set before Load, which already reloads the list.
  scroller->SetSource(this);
  // The name is asked for first only if the board has an own best score and the player is still
  // nameless.
  MainStorage::HasPlayerName() || !Board().best ? Load() : SetName();
}

void LeaderboardController::SetName() {
  PlayerNamePopup::Open([self = Ref<LeaderboardController>(this)] {
    if (self) self->OnNamed();
  });
}

// Most boards first hear of the player's best score.
void LeaderboardController::OnNamed() {
  // If the board has been read and a stored copy exists, that copy is shown again without another
  // question to the server.
  const auto known = isRead && Board().known ? Board().known(about) : std::nullopt;
  known ? ShowBoard(*known) : Load();
}

void LeaderboardController::OpenPoints() { Screens::Open("pp-ranking", GameConfig.PP_RANKING_TABLE_KEY); }

void LeaderboardController::Load() {
  StopRoutines();  // the answer about another board is of no use any more
  isRead = false;
  for (auto& place : podium) place->Owner().SetActive(false);
  // The empty list also clears the own row, the name button and the message about the rank.
  ShowPlaces({});
  Run(Read());
}

Routine LeaderboardController::Read() {
  const BoardKind& kind = Board();
  const auto known = kind.known ? kind.known(about) : std::nullopt;
  // The stored copy bridges the wait and is replaced when the answer comes; the loading sign is
  // for boards that have none.
  if (known) ShowBoard(*known);
  std::optional<BoardPlaces> read;
  if (kind.canAsk()) {
    if (!known) ShowNotice("", false);
    loading->SetActive(!known);
    read = co_await kind.read(about);
  }
  loading->SetActive(false);
  isRead = bool(read);
  const char* sorry = "Could not load the leaderboard, please try again later!";
  if (read) co_return ShowBoard(*read);
  // With a stored board on show a toast is enough, and the board stays. Otherwise the notice fills
  // the empty screen and offers a retry. A board that may not be asked ends here too.
  known ? ToastTranslated(sorry) : ShowNotice(sorry, true);
}

void LeaderboardController::ShowBoard(const BoardPlaces& read) {
  // With three podium places, a board of ten puts three there and seven in the list. With only two
  // entries the split falls at the end, and the list stays empty.
  const auto behind = read.begin() + std::ptrdiff_t(std::min(read.size(), podium.size()));
  const BoardPlaces best(read.begin(), behind);
  ShowPodium(best);
  ShowPlaces({behind, read.end()});
  ShowNotice(read.empty() ? Board().nothing : "", false);
  // ownRow covers only the list, so the podium is searched separately; a player who stands there
  // needs no row below.
  const bool isOnPodium = std::ranges::any_of(best, &BoardPlace::isMine);
  if (Board().best && !isOnPodium) ShowOwnPlace();
}

void LeaderboardController::ShowPodium(const BoardPlaces& best) {
  for (std::size_t i = 0; i < podium.size(); ++i) {
    // Places that nobody has taken yet are still shown, each with its rank.
    const BoardPlace nobody{.rank = int(i) + 1, .name = "???", .frameId = "default", .score = "0"};
    podium[i]->Owner().SetActive(true);
    podium[i]->Show(i < best.size() ? best[i] : nobody);
  }
}

void LeaderboardController::ShowPlaces(const BoardPlaces& read) {
  // Noted before the places are replaced: whether there were rows until now.
  const bool isNewerOne = !places.empty();
  places = read;
  // A row in the list, not a rank: behind a podium of three, the fifth entry is row 1.
  ownRow = PlaceIn(places, std::ranges::find(places, true, &BoardPlace::isMine));
  hasOwnRow = false;
  setNameBtn->SetActive(false);
  ShowNoRank("", false);
  scroller->Reload(isNewerOne);
}

void LeaderboardController::ShowNotice(const std::string& text, bool canRetry) {
  notice->SetText(Translated(text));
  retryBtn->SetActive(canRetry);
}

// ---- the own row ----

void LeaderboardController::ShowOwnPlace() {
  const bool hasName = MainStorage::HasPlayerName();
  setNameBtn->SetActive(!hasName);
  if (!hasName) return;
  // Only a player who is not in the list needs the question. Boards that cannot answer it show the
  // own best score without a rank from the server.
  if (!ownRow && Board().askRank) return LoadRank();
  ShowOwnRow(ownRow ? places[*ownRow] : BoardPlace::Mine(float(Board().best(about))));
}

void LeaderboardController::ShowOwnRow(const BoardPlace& place) {
  hasOwnRow = true;
  myPlayerItem->Show(place);
}

void LeaderboardController::LoadRank() {
  ShowNoRank("", false);
  Run(ReadRank());
}

Routine LeaderboardController::ReadRank() {
  const auto rank = co_await Board().askRank();
  // No answer offers a retry. An answer without a place shows the server's message and no retry,
  // as asking again is not what is missing.
  if (!rank) co_return ShowNoRank(Translated("Your rank could not be loaded."), true);
  if (!rank->IsInRanking()) co_return ShowNoRank(TextUtils::ToLine(Translated(rank->message)), false);
  BoardPlace own = BoardPlace::Mine(float(Board().best(about)));
  own.rank = rank->rank;
  ShowOwnRow(own);
}

void LeaderboardController::ShowNoRank(const std::string& why, bool canRetry) {
  // Not every layout has this label.
  if (!noRank) return;
  noRank->Owner().Parent()->SetActive(!why.empty());
  noRank->SetText(why);
  playerRankWarning->SetActive(canRetry);
}

void LeaderboardController::LateFrame() {
  // Checked every frame, since scrolling can bring the player's real row into view or take it out.
  const bool isInView = ownRow && scroller->Cell(*ownRow);
  myPlayerItem->Owner().SetActive(hasOwnRow && !isInView);
}

void LeaderboardController::OnScrollToMyPlayerIndex() {
  // Without a row to scroll to, the press acts like one on the own place and opens it.
  if (!ownRow) return myPlayerItem->OnClick();
  // Stopped first, or the list's own motion would pull against the move.
  scroller->Stop();
  MoveTo(scroller->content, scroller->PlaceFor(*ownRow, 0.5f), 0.5f);
}

}  // namespace quorvel
