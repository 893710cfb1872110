/*
 * Shows one event with its songs, the player's points and the time left. The name of the owning
 * object picks a row of kinds, which decides the event type, the leaderboard, the help link and
 * whether server time is needed. Show finds the event and starts Open, which may sync the clock,
 * waits for the screen to be in view and then calls Rebuild. A running event gets a countdown that
 * closes the panel at its end.
 */
#include "screens/events/event_panel.h"

#include <algorithm>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/time/game_time_manager.h"
#include "core/time/time_helper.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "online/client/player_info_controller.h"
#include "online/features/board_kinds.h"
#include "online/features/event_distrubute_reward_controller.h"
#include "screens/events/event_song_ui.h"
#include "screens/shop/shop_keeper.h"
#include "selection/songs/music_player_screen.h"
#include "ui/popups/download_manager.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/image_fit_utils.h"

namespace quorvel {

REGISTER(EventPanel, OnClickLeaderboard, OnClickReward, OnClickHelpButton)

struct EventPanelKind {
  const char* screen;
  EventType type;
  bool needsServerTime;  // without it, it stays closed
  const char* leaderboard;
  std::string (*helpUrl)();
};

static constexpr EventPanelKind kinds[] = {
    {"farming-event", EventType::FARMING, true, "event-leaderboard",
     [] { return GameConfig.FARMING_EVENT_HELP_URL; }},
    {"ranking-event", EventType::PP_RANKING, false, "pp-ranking",
     [] { return GameConfig.PPRANKING_EVENT_HELP_URL; }},
};

const EventPanelKind& EventPanel::Kind() const {
  // A name that is in no row falls back to the first one, so callers always get a valid kind.
  const auto kind = std::ranges::find(kinds, Owner().name, &EventPanelKind::screen);
  return kind == std::end(kinds) ? kinds[0] : *kind;
}

// ---- it opens ----

// Medals, what is on this device, and which song is heard.
void EventPanel::Started() {
  selectMode->onValueChanged = [this] { RefreshSongs(); };
  for (auto* changed : {&MusicPlayerScreen::changed, &DownloadManager::changed})
    changed->Add(this, [this] { RefreshSongs(); });
}
void EventPanel::RefreshSongs() {
  for (auto& row : eventSongContainer->AllInChildren<EventSongUI>()) row->RefreshCellView();
}

void EventPanel::Show(const std::string& eventId) {
  // Without an id the event is looked up by type. An id may name an event of another type, so the
  // type is tested as well before the panel accepts it.
  eventData =
      eventId.empty() ? EventService::FindEventByType(Kind().type) : EventService::FindEventById(eventId);
  if (!eventData || eventData->eventType != Kind().type) {
    ToastTranslated("Event has ended");
    return Close();
  }
  eventNameTxt->SetText(Translated(eventData->eventName));
  host->lines.front() = eventData->eventDescription;
  // Ends the countdown of an earlier Show. Left running, it would write into the same label and
  // close the panel at the end of the earlier event.
  StopRoutines();
  Run(Open());
}

static Answer<bool> SyncTime() {
  enum { asked, failed, done };
  // Shared with the callback, because the routine may be stopped before the answer comes and the
  // callback still writes here. The wait below can use a plain pointer, since the routine holds
  // its own share meanwhile.
  const auto state = std::make_shared<int>(asked);
  GameTimeManager::Instance().RequestTimeSync([state](bool isDone) { *state = isDone ? done : failed; });
  co_await Until([at = state.get()] { return *at != asked; });
  co_return *state == done;
}

Routine EventPanel::Open() {
  if (GameConfig.IS_CALL_API_REQUEST > 0) {
    panel->SetActive(false);
    playerEnergyItemInfoUI->Owner().SetActive(false);
    loading->SetActive(true);
    const bool isInTime = co_await SyncTime();
    // A failed sync closes only the kinds that need server time: the farming event closes, the
    // ranking event goes on to open.
    if (!isInTime && Kind().needsServerTime) {
      ToastTranslated("Network error, please try again later!");
      co_return Close();
    }
  }
  co_await Until([this] { return Screens::GetSeen().screen == Owner().name; });  // then one chooses here
  loading->SetActive(false);
  panel->SetActive(true);
  Rebuild();
}

void EventPanel::Rebuild() {
  auto& level = *LevelController::ins;
  const bool isRunning = level.eventService.SetCurrentEvent(eventData->eventId);
  // The container is emptied first, so a panel shown again does not list its songs twice.
  CommonUtils::RemoveAllChildren(*eventSongContainer);
  if (isRunning) {
    level.EnterEventMode(eventData->eventId);
    for (auto& song : level.listSong())
      ImageFitUtils::InstantiateUnder(*eventSongUI, *eventSongContainer)
          .Get<EventSongUI>()
          ->Show(eventData, song);
    // Started for a running event only; a finished one would otherwise close the panel at once and
    // not show its finished state.
    Run(CountDown(*EventDataMaster::Read(eventData->endTime)));
  } else {
    eventTimeTxt->SetText(Translated("Event has ended"));
  }
  selectMode->Owner().SetActive(isRunning);
  eventFinishedUI->SetActive(!isRunning);
  const bool hasRanks = BoardKind::Of(Kind().leaderboard).canAsk();
  leaderboardBtn->SetActive(hasRanks);
  // Both are needed: an event with prizes but a board that cannot be asked shows no reward button.
  rewardBtn->SetActive(hasRanks && !eventData->rankingRewards.empty());  // ranks are what it pays
  helpBtn->SetActive(!Kind().helpUrl().empty());
  UpdateEventPoint();
  UpdateItemRequired();
}

void EventPanel::UpdateEventPoint() {
  const std::string& id = eventData->eventId;
  const std::string points = TextUtils::FormatThousands(PlayerData::GetEventPoint(id));
  const int rank = PlayerData::GetEventRank(id);
  // A rank of 0 or less counts as none, and only the points are shown.
  totalPointTxt->SetText(rank > 0 ? Translated("Your Point: {0} - Your Rank: {1}", points, rank)
                                  : Translated("Your Point: {0}", points));
}

void EventPanel::UpdateItemRequired() {
  const ItemMaster& item = eventData->itemRequired;
  // An empty item id means that the event costs nothing to play here, so the row is hidden and no
  // refill is asked for.
  playerEnergyItemInfoUI->Owner().SetActive(!item.id.empty());
  if (item.id.empty()) return;
  PlayerInfoController::CheckAndRefillItem(item);
  playerEnergyItemInfoUI->SetItemInfo(item);
}

// ---- it ends ----

static std::string TextOf(Ticks left) {
  // Rounded up, so the last fraction of a second still reads as 1. With 90061.4 seconds left it is
  // 90062, which gives 1 day, 1 hour, 1 minute and 2 seconds, shown as "1d 01h 01m 02s".
  const auto seconds = std::chrono::ceil<std::chrono::seconds>(left).count();
  const auto days = seconds / 86400, hours = seconds / 3600 % 24;
  constexpr int year = 365;
  if (days > year) return Translated("Always open");  // as for those who play without a server
  const std::string time = Translated("{0:D2}h {1:D2}m {2:D2}s", hours, seconds / 60 % 60, seconds % 60);
  return days > 0 ? Translated("{0}d ", days) + time : time;
}

Routine EventPanel::CountDown(DateTime endTime) {
  // The time left is taken from the clock on each round and not counted down, so late wake-ups do
  // not add up. An end that has already passed skips the loop and goes straight to End.
  for (auto left = endTime - TimeHelper::GetNow(); left > Ticks(0); left = endTime - TimeHelper::GetNow()) {
    eventTimeTxt->SetText(TextOf(left));
    co_await RealSeconds(1);
  }
  End();
}

void EventPanel::End() {
  ToastTranslated("Event has ended");
  Close();
  EventDistrubuteRewardController::CheckAndDistributeAllClosedEventRewards();
}

// ---- its buttons ----

void EventPanel::OnClickLeaderboard() {
  const auto board = Screens::Open(Kind().leaderboard, eventData->eventId);
  // Open may yield no board, hence the test. Points and rank are read again when the board closes,
  // as the values may have changed while it was open.
  if (board) board->onClose.Add(*this, [this] { UpdateEventPoint(); });
}
void EventPanel::OnClickReward() { Screens::Open("event-rewards", eventData->eventId); }
void EventPanel::OnClickHelpButton() { OpenLink(Kind().helpUrl()); }

}  // namespace quorvel
