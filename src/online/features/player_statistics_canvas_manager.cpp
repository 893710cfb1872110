/*
 * Fills the page of one player: name, frame and picture from what the caller passes, the numbers
 * once their rows are there. Both ways to open it set the picture and then share ShowPlayer, which
 * stops running routines, clears the old facts and starts LoadPlayerInfo. The rows come from this
 * device or from a server, are condensed by PlayerStatisticsData and reach the labels through
 * ShowStatistics. Greet runs apart from that, whenever a holder reports that it has shown a
 * singer.
 */
#include "online/features/player_statistics_canvas_manager.h"

#include <algorithm>

#include "charts/lanes.h"
#include "core/format.h"
#include "core/servers/application_client.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"
#include "online/client/player_info_controller.h"
#include "stage/character.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(PlayerStatisticsUI)

void PlayerStatisticsUI::Enabled() {
  for (auto& holder : {favoriteBF, favoriteGF})
    holder->onShown.Add(*this, [this, holder] { Run(Greet(holder)); });
}

static bool IsOfThisDevice(const std::string& playerId) {
  // What follows the first underscore does not count: on the device "abc", both "abc" and "abc_1"
  // are its own. Without an underscore, substr keeps the whole id.
  return playerId.empty() || playerId.substr(0, playerId.find('_')) == GamePlayer::CachedDeviceId();
}

void PlayerStatisticsUI::Open(const std::string& playerId, const std::string& name,
                              const std::string& frameId, const std::string& avatarId) {
  PlayerInfoController::GetAvatarIcon(avatarId, *playerAvatarImg);
  ShowPlayer(playerId, name, frameId);
}

// Wraps a picture that is already there as an answer, the form in which LatePicture::Show takes
// it.
static Answer<PicturePtr> AtOnce(PicturePtr picture) { co_return picture; }

void PlayerStatisticsUI::Open(const std::string& playerId, const std::string& name,
                              const std::string& frameId, const PicturePtr& avatar) {
  LatePicture::Show(*playerAvatarImg, [avatar](auto) { return AtOnce(avatar); });
  ShowPlayer(playerId, name, frameId);
}

void PlayerStatisticsUI::ShowPlayer(const std::string& playerId, const std::string& name,
                                    const std::string& frameId) {
  StopRoutines();  // the answer about another player is of no use any more
  playerNameTxt->SetText(TextUtils::NameToShow(name));
  playerFrameBorderUI->SetFrame(frameId);
  // Hidden first, since the page may have shown the player of this device before.
  updateAvatar->Owner().SetActive(false);
  if (IsOfThisDevice(playerId)) updateAvatar->Show();
  // Must come before the load, because ShowStatistics skips facts without a value and would leave
  // those of the previous player standing.
  ResetDisplay();
  Run(LoadPlayerInfo(playerId));
}

void PlayerStatisticsUI::ResetDisplay() {
  for (auto& fact : {totalPPTxt, maxPPOfSongTxt, favoriteSongTxt}) ShowFact(*fact, "");
  // A routine that was stopped during its request never gets to hide this itself.
  loading->SetActive(false);
}

void PlayerStatisticsUI::ShowFact(Label& fact, const std::string& text) {
  fact.SetText(text);
  fact.Owner().Parent()->SetActive(!text.empty());
  // The box goes with its last visible child and comes back with the first.
  facts->SetActive(std::ranges::any_of(facts->Children(), &Object::IsActive));
}

static bool CanAsk() {
  return GameConfig.IS_CALL_API_REQUEST >= 1 && PlayerInfoController::IsPlayerInfoCloudEnable();
}

// The id is a copy, because the routine can outlive the caller's string. If no server may be
// asked, or none answers, the rows stay empty: the facts remain hidden and the usual singers
// appear.
Routine PlayerStatisticsUI::LoadPlayerInfo(std::string playerId) {
  std::vector<PlayerInfoRowData> rows;
  if (IsOfThisDevice(playerId)) {
    rows = PlayerInfoController::GetPlayerInfo();
  } else if (CanAsk()) {
    loading->SetActive(true);
    const auto answer =
        co_await Ask(ApplicationClient::PlayerInfoClient().GetPlayerInfo, GetPlayerInfoRequest(playerId));
    loading->SetActive(false);
    if (answer) rows = answer->board;
  }
  ShowStatistics(PlayerStatisticsData(rows));
}

void PlayerStatisticsUI::ShowStatistics(const PlayerStatisticsData& data) {
  if (data.totalPP != 0) ShowFact(*totalPPTxt, TextUtils::FormatThousands(data.totalPP));
  if (data.maxPP > 0) ShowFact(*maxPPOfSongTxt, Format("{0} - {1}", data.maxPPSongName, data.maxPP));
  if (data.favoriteSongCount > 0) ShowFact(*favoriteSongTxt, data.favoriteSongName);
  ShowFavoriteCharacter(*favoriteBF, Look::player, data.favoriteBFId);
  ShowFavoriteCharacter(*favoriteGF, Look::partner, data.favoriteGFId);
}

// ---- the favourite singers ----

// The usual one stands in for one that this game does not know.
void PlayerStatisticsUI::ShowFavoriteCharacter(LookPreview& holder, Look kind, const std::string& id) {
  const LookList& list = LookList::Of(kind);
  const auto singers = list.Items();
  // front() below needs at least one singer; without any, the holder stays as it is.
  if (singers.empty()) return;
  const auto found = std::ranges::find(singers, id, &CustomObjectResource::id);
  holder.Show(list, found == singers.end() ? singers.front() : *found);
}

Routine PlayerStatisticsUI::Greet(Ref<LookPreview> holder) {
  if (!holder->TemplateOf(holder->Shown())) {  // its picture shows instead
    ToastTranslated("Network error, please try again later!");
    co_return;
  }
  const Ref<Character> singer = holder->Owner().InChildren<Character>();
  // Runs from 0 through Lanes::count inclusive, so Sing is called once more than there are lanes,
  // with half a second before each call.
  for (int direction = 0; direction <= Lanes::count; ++direction) {
    co_await Seconds(0.5f);
    // The singer can disappear during the wait, so the Ref is tested after each one.
    if (!singer) co_return;
    singer->Sing(direction);
  }
}

// ---- from anywhere ----

void PlayerStatisticsCanvasManager::Open(const std::string& playerId, const std::string& userName,
                                         const std::string& frameId, const std::string& avatarId) {
  if (const auto page = Screens::Open<PlayerStatisticsUI>("player"))
    page->Open(playerId, userName, frameId, avatarId);
}

void PlayerStatisticsCanvasManager::Open(const std::string& playerId, const std::string& userName,
                                         const std::string& frameId, const PicturePtr& avatar) {
  if (const auto page = Screens::Open<PlayerStatisticsUI>("player"))
    page->Open(playerId, userName, frameId, avatar);
}

}  // namespace quorvel
