#include "selection/songs/free_play_controller.h"

#include <map>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "engine/objects/world.h"
#include "selection/songs/music_player_screen.h"
#include "ui/popups/download_manager.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

namespace {
struct OpenTabs : Component {
  std::map<GameMode, FreePlayTabState> of;
  FIELDS(OpenTabs, Component)
};
}  // namespace

REGISTER(OpenTabs)
REGISTER(FreePlayController, OnSearchSong, CloseSearchContainer, Reload)
REGISTER(FreePlayTabHeaderControllerNew)  // here, since templates name this screen in one of its fields

FreePlayTabState& FreePlayController::GetTabState() {
  return World::The().Kept().GetOrAdd<OpenTabs>().of[LevelController::ins->gameMode()];
}

void FreePlayController::Enabled() {
  listSongController->PrepareListSong();  // it may have grown meanwhile
  OpenLinkedWeek();
  const FreePlayTabState state = GetTabState();
  if (tabHeaderController) tabHeaderController->LoadListTabHeader(state.tab, state.id);
  SelectListSong(state.tab, true, state.id, state.firstSong);
  if (IsSearching()) OnSearchSong(searchInputField->Text());
  selectMode->Owner().SetActive(Of(LevelController::ins->gameMode()).choosesDifficulty);
  selectMode->onValueChanged = [this] { listSongController->Refresh(); };  // medals differ
  for (auto* changed : {&MusicPlayerScreen::changed, &DownloadManager::changed}) {
    changed->Remove(this);  // a reload comes here again
    changed->Add(this, [this] { listSongController->Refresh(); });
  }
}

// It need not be the one that was chosen: others may have followed it, from mod to mod.
void FreePlayController::ReturnTo(const SongPtr& sung) {
  if (!sung || listSongController->ReturnTo(sung)) return;
  CloseSearchContainer();
  const bool isMod = GetTabState().tab == ListSongController::MOD_SONGS;
  SelectListSong(isMod ? ListSongController::MOD_SONGS : ListSongController::ALL_SONGS, true,
                 isMod ? sung->ModOrWeekId() : "", 0);
  listSongController->ReturnTo(sung);
}

// The player may leave at any time. What lies over it may have songs of its own, whose prices and grades the
// rows have shown meanwhile.
void FreePlayController::LateFrame() {
  const bool wasSeen = std::exchange(isSeen, Screens::Cover() == this);
  if (!isSeen) return;
  if (!wasSeen) listSongController->Refresh();
  if (!IsSearching()) GetTabState().firstSong = listSongController->First();
}

void FreePlayController::Show(const std::string& search) {
  searchInputField->Set(search);
  ReturnTo(SceneController::JustSung());
}

// A link from elsewhere names a way to play and a week.
void FreePlayController::OpenLinkedWeek() {
  auto& level = *LevelController::ins;
  if (level.screenName != NameOf(level.gameMode()) || level.currentWeek() < 1) return;
  level.screenName.clear();
  const SongPtrs songs = level.songs.GetWeekSong(level.currentWeek());
  GetTabState() = songs.empty()
                      ? FreePlayTabState{}
                      : FreePlayTabState{ListSongController::MOD_SONGS, songs.front()->ModOrWeekId()};
}

// The tab that is open already leads to the top of its list, and then to its end.
void FreePlayController::SelectListSong(int tab, bool force, const std::string& id, int firstSong) {
  FreePlayTabState& state = GetTabState();
  if (!force && tab == state.tab && id == state.id) {
    scrollToBottomNext ? listSongController->ScrollToBottom() : listSongController->ScrollToTop();
    scrollToBottomNext = !scrollToBottomNext;
    return;
  }
  scrollToBottomNext = false;
  state = {tab, id, firstSong};
  listSongController->loadListSong(tab, id, firstSong);
  if (tabHeaderController) tabHeaderController->SetTabEnable(tab, id);
}

// ---- searching ----

void FreePlayController::OnSearchSong(const std::string& text) {
  closeSearchButton->SetActive(!text.empty());
  listSongController->OnSearchSong(text, GetTabState().firstSong);  // which rests while one searches
  if (!tabHeaderController) return;
  text.empty() ? tabHeaderController->ShowAll() : tabHeaderController->ShowFound(listSongController->Songs());
}

void FreePlayController::CloseSearchContainer() { searchInputField->Set(""); }

// ---- tabs ----

void FreePlayTabHeaderControllerNew::OnClickTabHeader(const FreePlayTabHeaderData& tab) {
  if (freePlayController->IsSearching()) {
    freePlayController->CloseSearchContainer();
    const auto place = std::ranges::find(allTabs, tab.modId, &FreePlayTabHeaderData::modId) - allTabs.begin();
    scroller->JumpTo(int(place) - 2);
  }
  freePlayController->SelectListSong(tab.type, false, tab.modId, 0);
}

}  // namespace quorvel
