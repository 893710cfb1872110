#include "selection/week_select.h"

#include "core/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"

namespace quorvel {

REGISTER(WeekSelect)

void WeekSelect::Enabled() {
  weeks = LevelController::ins->weeks.GetWeekInfos();
  std::erase_if(weeks, [](const WeekInfo& info) {
    return LevelController::ins->songs.GetWeekSong(info.week).empty();  // none in this mode
  });
  list->SetSource(this);
}

void WeekSelect::SelectWeek(int week) {
  LevelController::ins->currentWeek = week;
  if (CanPlayWeek(week)) onStart();
}

bool WeekSelect::CanPlayWeek(int week) {
  auto& level = *LevelController::ins;
  return level.weeks.IsWeekUnlocked(level.gameMode, week);
}

// ---- the cards ----

int WeekSelect::Count() { return int(weeks.size()); }

float WeekSelect::Size(int) { return cardTemplate->Get<RectTransform>()->Size().y; }

void WeekSelect::Build(Object& cell, int) { Object::Copy(*cardTemplate, &cell).SetActive(true); }

static std::string SongNames(int week) {
  std::string names;
  for (auto& song : LevelController::ins->songs.GetWeekSong(week))
    names += (names.empty() ? "" : "\n") + song->songName;
  return names;
}

void WeekSelect::Bind(Object& cell, int row) {
  const WeekInfo& info = weeks[row];
  const bool isOpen = CanPlayWeek(info.week);
  Object& card = *cell.Children().front();
  card.name = info.weekId;
  card.Find("Title")->Get<Label>()->SetText(info.weekName);
  card.Find("Text")->Get<Label>()->SetText(
      isOpen ? SongNames(info.week)
             : TextTranslator::GetCurrentLanguageTextByContentDefault("Finish the week before"));
  card.Find("Cover")->Get<Image>()->picture = Assets::Load<Picture>("ui/covers/" + info.weekId);
  card.Find("Locked")->SetActive(!isOpen);
  card.Find("Play")->SetActive(isOpen);
  card.Find("Done")->SetActive(
      LevelController::ins->weeks.IsWeekCompleted(LevelController::ins->gameMode, info.week));

  auto button = card.Get<Button>();
  button->usable = isOpen;
  button->onTap.Remove(this);
  button->onTap.Add(this, [this, week = info.week] { SelectWeek(week); });
}

}  // namespace quorvel
