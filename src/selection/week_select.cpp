/*
 * Lists the weeks that have songs as cards and decides what a tap on one does. Enabled filters the
 * weeks and then makes this object the source of the list, which gets its cards through Count,
 * Size, Build and Bind. A tap leads to SelectWeek, which makes the week current and then starts
 * it, offers to unlock it, or tells the player to finish the previous one. Starting and unlocking
 * themselves are left to the WeekPlay above the owner.
 */
#include "selection/week_select.h"

#include <algorithm>

#include "core/format.h"
#include "core/text_translator.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "selection/medals.h"
#include "selection/week_progression_item.h"
#include "ui/common_popup.h"
#include "ui/focus.h"
#include "ui/high_score.h"
#include "ui/toast_manager.h"

namespace quorvel {

REGISTER(WeekSelect)

void WeekSelect::Enabled() {
  weeks = LevelController::ins->weeks.GetWeekInfos();
  // Rows are indexes into weeks, so the filtering has to be over before the list gets its source.
  std::erase_if(weeks, [](const WeekInfo& info) {
    return LevelController::ins->songs.GetWeekSong(info.week).empty();  // none in this mode
  });
  selectMode->onValueChanged = [this] { list->Refresh(); };  // medals differ
  list->SetSource(this);
}

void WeekSelect::SelectWeek(int week) {
  // The week becomes current even if it turns out to be closed; OfferToUnlock takes the title of
  // its popup from there.
  LevelController::ins->currentWeek = week;
  if (CanPlayWeek(week)) return Owner().InParents<WeekPlay>()->OnClickStartStoryMode();
  if (CanBuyWeek() || CanWatchAd()) return OfferToUnlock();
  ToastManager::Instance().showToast(Translated("Finish the previous week first"));
}

void WeekSelect::OfferToUnlock() {
  // Turns a method of WeekPlay into an answer for the popup: it hides the popup first and then
  // calls the method, provided the scene reference is still set.
  auto then = [scene = Owner().InParents<WeekPlay>()](void (WeekPlay::*unlock)()) {
    return [scene, unlock] {
      CommonPopup::ins().Hide();
      if (scene) ((*scene).*unlock)();
    };
  };
  CommonPopup::Answers answers;
  if (CanBuyWeek()) answers.push_back({Translated("Yes"), then(&WeekPlay::OnClickTryWeekWithGem)});
  // With gems and an ad both at hand the answers are "Yes", "Watch an ad" and "No"; with the ad
  // alone they are "Yes" and "No", and the question speaks of the ad instead of the price.
  if (CanWatchAd())
    answers.push_back(
        {Translated(CanBuyWeek() ? "Watch an ad" : "Yes"), then(&WeekPlay::OnClickTryWeekWithAds)});
  answers.push_back({Translated("No"), {}});
  const std::string question =
      CanBuyWeek() ? Format(Translated("Open this week now? Gems: {0}"), GameConfig.NUM_GEM_UNLOCK_WEEK)
                   : Translated("Watch an ad to open this week?");
  CommonPopup::ins().Show(LevelController::ins->weeks.GetWeekName(LevelController::ins->currentWeek),
                          question, answers, true);
}

bool WeekSelect::CanPlayWeek(int week) {
  auto& level = *LevelController::ins;
  return level.weeks.IsWeekUnlocked(level.gameMode, week);
}

// ---- the cards ----

int WeekSelect::Count() { return int(weeks.size()); }

float WeekSelect::Size(int) { return cardTemplate->Get<RectTransform>()->Size().y; }

// The copy becomes a child of the cell, where Bind picks it up as the first one.
void WeekSelect::Build(Object& cell, int) { Object::Copy(*cardTemplate, &cell).SetActive(true); }

// Its name, and what the player has earned with it.
static void ShowSong(Object& line, const Song& song) {
  auto medal = line.Find("Medal")->Get<Image>();
  if (!ShowMedal(*medal, song)) medal->picture = Assets::Load<Picture>("ui/icons/star.off");
  line.Find("Text")->Get<Label>()->SetText(song.songName);
}

static bool IsDone(const WeekInfo& info) {
  auto& level = *LevelController::ins;
  return level.weeks.IsWeekCompleted(level.gameMode, info.week);
}

// Where the story goes on.
bool WeekSelect::IsNext(const WeekInfo& info) const {
  // The first week in list order that is open and not completed. If 1 and 2 are done and 3 is
  // open, it is 3; if no week qualifies, no card is marked.
  auto next = std::ranges::find_if(weeks, [](auto& week) { return CanPlayWeek(week.week) && !IsDone(week); });
  return next != weeks.end() && next->week == info.week;
}

// What the tap will offer.
void WeekSelect::ShowWayIn(Object& price, bool isClosed) {
  price.SetActive(isClosed && (CanBuyWeek() || CanWatchAd()));
  // Gems go before the ad, as in the popup: the amount is shown only when the player can pay it,
  // otherwise the icon is that of the ad.
  price.Find("Icon")->Get<Image>()->picture =
      Assets::Load<Picture>(CanBuyWeek() ? "ui/icons/gem" : "ui/icons/video");
  price.Find("Text")->SetActive(CanBuyWeek());
  price.Find("Text")->Get<Label>()->SetText(std::to_string(GameConfig.NUM_GEM_UNLOCK_WEEK));
}

void WeekSelect::Bind(Object& cell, int row) {
  const WeekInfo& info = weeks[row];
  const bool isOpen = CanPlayWeek(info.week);
  Object& card = *cell.Children().front();
  card.name = info.weekId;
  auto item = card.Get<WeekProgressionItem>();
  item->SetInfo(info.week, info.weekId, "ui/covers/" + info.weekId, info.weekName, isOpen, IsDone(info));
  // The frame and the first focus go to the week where the story continues, not to the one tapped
  // last.
  item->SetWeekSelected(IsNext(info));
  card.Get<FirstChoice>()->SetOn(IsNext(info));
  const auto& level = *LevelController::ins;
  card.Find("HighScore")
      ->Get<HighScore>()
      ->RefreshInfo(level.gameMode, level.eventId + "week-" + info.weekId);
  card.Get<Image>()->picture = Assets::Load<Picture>(isOpen ? "ui/kit/row" : "ui/kit/row.locked");

  const SongPtrs songs = level.songs.GetWeekSong(info.week);
  auto lines = card.Find("Songs")->Children();
  for (std::size_t i = 0; i < lines.size(); ++i) {
    // The card has a fixed set of lines. With three lines and two songs the third is hidden, songs
    // beyond the last line are left out, and a closed week shows none.
    const bool isUsed = isOpen && i < songs.size();
    lines[i]->SetActive(isUsed);
    if (isUsed) ShowSong(*lines[i], *songs[i]);
  }
  card.Find("Text")->SetActive(!isOpen);
  card.Find("Play")->SetActive(isOpen);
  ShowWayIn(*card.Find("Price"), !isOpen);

  auto button = card.Get<Button>();
  // Bind can meet the same card again, so the former handler goes first; otherwise one tap would
  // also select the week shown there before. The new handler holds the number by value,
  // independent of the weeks vector.
  button->onTap.Remove(this);
  button->onTap.Add(this, [this, week = info.week] { SelectWeek(week); });
}

}  // namespace quorvel
