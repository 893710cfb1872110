#include "selection/week_select.h"

#include "core/format.h"
#include "core/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "ui/common_popup.h"

namespace quorvel {

REGISTER(WeekSelect)

static std::string Translated(const std::string& text) {
  return TextTranslator::GetCurrentLanguageTextByContentDefault(text);
}

void WeekSelect::Enabled() {
  weeks = LevelController::ins->weeks.GetWeekInfos();
  std::erase_if(weeks, [](const WeekInfo& info) {
    return LevelController::ins->songs.GetWeekSong(info.week).empty();  // none in this mode
  });
  list->SetSource(this);
}

void WeekSelect::SelectWeek(int week) {
  LevelController::ins->currentWeek = week;
  if (CanPlayWeek(week))
    onStart();
  else if (CanBuyWeek())
    OfferToUnlock();
}

void WeekSelect::OfferToUnlock() {
  auto unlock = [this] {
    CommonPopup::ins().Hide();
    onUnlock();
  };
  CommonPopup::ins().Show(LevelController::ins->weeks.GetWeekName(LevelController::ins->currentWeek),
                          Format(Translated("Open this week now? Gems: {0}"), GameConfig.NUM_GEM_UNLOCK_WEEK),
                          {{Translated("Yes"), unlock}, {Translated("No"), {}}}, true);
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
  card.Get<Image>()->picture = Assets::Load<Picture>(isOpen ? "ui/kit/row" : "ui/kit/row.locked");
  card.Find("Title")->Get<Label>()->SetText(info.weekName);
  card.Find("Text")->Get<Label>()->SetText(isOpen ? SongNames(info.week)
                                                  : Translated("Finish the week before"));
  card.Find("Cover")->Get<Image>()->picture = Assets::Load<Picture>("ui/covers/" + info.weekId);
  card.Find("Locked")->SetActive(!isOpen);
  card.Find("Play")->SetActive(isOpen);
  card.Find("Done")->SetActive(
      LevelController::ins->weeks.IsWeekCompleted(LevelController::ins->gameMode, info.week));

  auto button = card.Get<Button>();
  button->usable = isOpen || CanBuyWeek();
  button->onTap.Remove(this);
  button->onTap.Add(this, [this, week = info.week] { SelectWeek(week); });
}

}  // namespace quorvel
