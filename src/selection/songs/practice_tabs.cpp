#include "selection/songs/practice_tabs.h"

#include <set>

#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/draw/label.h"
#include "engine/widgets/late_picture.h"

namespace quorvel {

REGISTER(FreePlayTabHeader)
REGISTER(PracticeFreePlayTabHeaderController)

using Songs = ListSongController;

void FreePlayTabHeader::SetIcon(const std::string& picture, bool asSign) {
  isSign = asSign;
  LatePicture::Show(*icon, picture);
}

void FreePlayTabHeader::SetActive(bool on) {
  TabHeader::SetActive(on);
  if (isSign) icon->color = text->color;
}

void PracticeFreePlayTabHeaderController::AddTab(const std::string& title, const std::string& icon, int tab,
                                                 const std::string& modId) {
  Object& made = Object::Copy(*tabHeaderPrefab, &Owner());
  made.name = title;
  made.SetActive(true);
  auto header = made.Get<FreePlayTabHeader>();
  header->SetIcon(icon, modId.empty());
  made.Find("Text")->Get<Label>()->SetText(Translated(title));
  if (Owner().Children().size() == 1) header->SetActive(true);  // the list has opened with it
  header->onActive.Add(this, [this, tab, modId] { listSongController->loadListSong(tab, modId); });
}

void PracticeFreePlayTabHeaderController::Started() {
  const auto& level = *LevelController::ins;
  AddTab("ALL", "ui/icons/music", Songs::ALL_SONGS);
  if (level.songData && !level.songData->listNewSongsID.empty())
    AddTab("NEW", "ui/icons/bell", Songs::NEWS_SONGS);
  AddTab("Favorite", "ui/icons/heart", Songs::FAVOURITE_SONGS);
  std::set<std::string> mods;
  for (auto& week : level.weeks.weeksInfo)
    if (level.weeks.IsWeekUnlocked(GameMode::StoryMode, week.week) && mods.insert(week.modId).second)
      AddTab(week.weekName, week.iconOP.name, Songs::MOD_SONGS, week.modId);
  Init();
}

}  // namespace quorvel
