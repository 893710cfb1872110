/*
 * Builds the row of tabs over a song list and serves it to a ListView, which asks by index for
 * each cell's model, size and content. LoadListTabHeader makes the full row in allTabs; shownTabs
 * is what the view reads, cut down to the mods with findings during a search. A tapped pin is
 * written to PlayerData and the row built again, while a tapped tab goes to FreePlayController,
 * which answers through SetTabEnable.
 */
#include "selection/songs/free_play_tabs.h"

#include <algorithm>
#include <set>

#include "catalogue/level_controller.h"
#include "content/image_downloader.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/widgets/late_picture.h"
#include "online/client/game_mode_leaderboard.h"

namespace quorvel {

REGISTER(FreePlayTabHeaderNew, OnClickTabHeader, OnClickPin)

using Songs = ListSongController;
using Tabs = std::vector<FreePlayTabHeaderData>;

// Size measures the same text that SetInfo shows, so the width fits the title.
static std::string TitleOf(const FreePlayTabHeaderData& tab) {
  if (tab.type == Songs::FAVOURITE_SONGS) return "";  // the heart says it
  return Translated(tab.text);
}

static int PinOf(const FreePlayTabHeaderData& mod) {
  return PlayerData::GetModPinStatus(LevelController::ins->gameMode(), mod.modId);
}

// ---- which there are ----

// The face of a mod is that of its first week. One with nothing but the tutorial has no tab.
Tabs FreePlayTabHeaderControllerNew::GetModList() {
  std::set<std::string> filled;
  for (auto& song : LevelController::ins->listSong())
    if (song->id != Song::TutorialId) filled.insert(song->ModOrWeekId());
  Tabs mods;
  // erase gives 1 only the first time it meets an id, so a mod with three weeks gets one tab, from
  // the first of them.
  for (auto& week : LevelController::ins->weeks.weeksInfo)
    if (filled.erase(week.modId))
      mods.push_back(
          {.type = Songs::MOD_SONGS, .text = week.modName, .modId = week.modId, .icon = week.iconOP.name});
  return mods;
}

void FreePlayTabHeaderControllerNew::LoadListTabHeader(int tab, const std::string& id) {
  allTabs = {{.type = FreePlayTabHeaderData::player},
             {.type = FreePlayTabHeaderData::board},
             {.type = Songs::ALL_SONGS, .text = "ALL", .icon = "ui/icons/music"},
             {.type = Songs::NEWS_SONGS, .text = "NEW", .icon = "ui/icons/bell"},
             {.type = Songs::FAVOURITE_SONGS, .text = "Favorite", .icon = "ui/icons/heart"}};
  // The erase counts on the board standing at index 1 above.
  if (GameConfig.IS_CALL_API_REQUEST < 1 ||
      !GameModeLeaderboardRegistry::Has(LevelController::ins->gameMode()))
    allTabs.erase(allTabs.begin() + 1);
  const Tabs mods = GetModList();
  // These are copies: a pinned mod stands here and again among all mods, where isPinned stays
  // false.
  Tabs pinned = mods;
  std::erase_if(pinned, [](auto& mod) { return PinOf(mod) <= 0; });
  // Ranks 5, 0 and 2 leave two mods here, 2 before 5.
  std::ranges::stable_sort(pinned, {}, PinOf);
  for (auto& mod : pinned) mod.isPinned = true;
  const FreePlayTabHeaderData line{.type = FreePlayTabHeaderData::separate};
  if (!pinned.empty()) allTabs.push_back(line);
  allTabs.insert(allTabs.end(), pinned.begin(), pinned.end());
  allTabs.push_back(line);
  allTabs.insert(allTabs.end(), mods.begin(), mods.end());
  Show(allTabs);
  // This comes after Show, as it also marks shownTabs and scrolls to the open tab.
  SetTabEnable(tab, id);
}

void FreePlayTabHeaderControllerNew::Show(Tabs tabs) {
  shownTabs = std::move(tabs);
  scroller->SetSource(this);
}

void FreePlayTabHeaderControllerNew::SetTabEnable(int tab, const std::string& id) {
  // Both lists are marked, so that ShowAll has the right tab open after a search. A pinned mod
  // matches twice, and the view goes to the first match, the pinned one.
  for (auto* tabs : {&allTabs, &shownTabs})
    for (auto& each : *tabs) each.active = each.type == tab && each.modId == id;
  scroller->Refresh();
  const auto open = std::ranges::find_if(shownTabs, &FreePlayTabHeaderData::active);
  if (open != shownTabs.end()) scroller->Reveal(int(open - shownTabs.begin()));
}

// ---- searching ----

void FreePlayTabHeaderControllerNew::ShowFound(const SongPtrs& songs) {
  std::set<std::string> mods;
  for (auto& song : songs) mods.insert(song->ModOrWeekId());
  Tabs tabs = allTabs;
  std::erase_if(tabs, [&](auto& tab) { return tab.type != Songs::MOD_SONGS || !mods.contains(tab.modId); });
  // Only the copies lose their mark; allTabs keeps it for ShowAll.
  for (auto& tab : tabs) tab.active = false;
  Show(std::move(tabs));
}

void FreePlayTabHeaderControllerNew::ShowAll() { Show(allTabs); }

// ---- taps ----

// Pinned ones stand in the order in which they were pinned.
void FreePlayTabHeaderControllerNew::OnClickPinModButton(const std::string& modId) {
  const GameMode mode = LevelController::ins->gameMode();
  const bool isPinned = PlayerData::GetModPinStatus(mode, modId) > 0;
  // Unpinning leaves the index as it is. With A at 1 and B at 2, unpinning A and pinning it again
  // gives it 3, so B then leads.
  const int next = PlayerData::GetModPinnedIndex(mode) + 1;
  if (!isPinned) PlayerData::SetModPinnedIndex(mode, next);
  PlayerData::SetModPinStatus(mode, modId, isPinned ? 0 : next);
  LoadListTabHeader(Songs::MOD_SONGS, modId);
  const auto place = std::ranges::find(allTabs, modId, &FreePlayTabHeaderData::modId) - allTabs.begin();
  scroller->JumpTo(int(place) - 1);
}

// ---- the cells ----

const Object& FreePlayTabHeaderControllerNew::Model(int tab) {
  switch (shownTabs[std::size_t(tab)].type) {
    case FreePlayTabHeaderData::player: return *tabPlayerInfoPrefab;
    case FreePlayTabHeaderData::board: return *boardPrefab;
    case FreePlayTabHeaderData::separate: return *tabSeparatePrefab;
    default: return *tabHeaderPrefab;
  }
}

float FreePlayTabHeaderControllerNew::Size(int tab, Axis) {
  const FreePlayTabHeaderData& data = shownTabs[std::size_t(tab)];
  switch (data.type) {
    case FreePlayTabHeaderData::board: return 110;
    case FreePlayTabHeaderData::separate: return 10;
    case FreePlayTabHeaderData::player:
    case Songs::MOD_SONGS: return 330;
  }
  // The label of the prefab serves as a ruler. A title 60 wide gives 108 + 60 + 18 = 186, and the
  // heart without a title 108.
  auto title = tabHeaderPrefab->Find("Text")->Get<Label>();
  title->SetText(TitleOf(data));
  return 108 + (title->text.empty() ? 0 : title->Measure().x + 18);
}

// The other kinds need nothing, or follow the player by themselves.
void FreePlayTabHeaderControllerNew::Bind(Object& cell, int tab) {
  if (const auto header = cell.Get<FreePlayTabHeaderNew>())
    header->SetInfo(*this, shownTabs[std::size_t(tab)]);
}

void FreePlayTabHeaderNew::SetInfo(FreePlayTabHeaderControllerNew& of, const FreePlayTabHeaderData& tab) {
  controller = of;
  data = tab;
  Owner().name = tab.text;
  title->SetText(TitleOf(tab));
  title->color = tab.active ? Color{0.23f, 0.12f, 0.42f} : Color{1, 0.96f, 0.88f};
  LatePicture::Show(*icon, tab.icon);
  // A mod's icon gets white, the others the title's colour, which must be set before this.
  ImageDownloader::SetBackgroundColor(*icon, tab.type == Songs::MOD_SONGS ? Color{1, 1, 1} : title->color);
  for (auto& object : listObjectsEnable) object->SetActive(tab.active);
  for (auto& object : listObjectsDisable) object->SetActive(!tab.active);
  // A mod outside the pinned group offers its star only while it is open.
  const bool canPin = tab.type == Songs::MOD_SONGS && (tab.active || tab.isPinned);
  pinModButton->SetActive(canPin);
  // PinOf decides here, not isPinned, so the open copy among all mods shows a lit star too.
  pinModIcon->picture =
      Assets::Load<Picture>(canPin && PinOf(tab) > 0 ? "ui/icons/star.on" : "ui/icons/star.off");
}

}  // namespace quorvel
