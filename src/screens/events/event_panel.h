// The panel of an event whose songs are sung for points: how long it goes on, how the player stands, and its
// songs. A song that was chosen here leads back here.
//
//   Screens::Open("farming-event", event->eventId);   // every song adds to the points
//   Screens::Open("ranking-event", event->eventId);   // the best points of each song count
#pragma once
#include "catalogue/event_service.h"
#include "core/date_time.h"
#include "selection/songs/select_mode.h"
#include "ui/money/player_item_info_ui.h"
#include "ui/scenes/screens.h"

namespace quorvel {

struct EventPanelKind;  // what differs between the two
class ShopKeeper;

class EventPanel : public Page {
 public:
  void Show(const std::string& eventId) override;  // empty: the event that runs now
  void UpdateEventPoint();
  void UpdateItemRequired();

  // ---- its buttons ----
  void OnClickLeaderboard();
  void OnClickReward();
  void OnClickHelpButton();

 private:
  const EventPanelKind& Kind() const;
  void Started() override;
  void RefreshSongs();
  Routine Open();
  Routine CountDown(DateTime endTime);
  void Rebuild();
  void End();

  EventPtr eventData;

  Ref<Label> eventNameTxt, eventTimeTxt, totalPointTxt;
  Ref<Object> panel, loading;  // the first comes when the second goes
  Ref<Object> eventSongUI, eventSongContainer, eventFinishedUI;
  Ref<SelectMode> selectMode;
  Ref<Object> leaderboardBtn, rewardBtn, helpBtn;
  Ref<PlayerEnergyItemInfoUI> playerEnergyItemInfoUI;
  Ref<ShopKeeper> host;  // tells what the event is about

  FIELDS(EventPanel, Page, eventNameTxt, eventTimeTxt, totalPointTxt, panel, loading, eventSongUI,
         eventSongContainer, selectMode, eventFinishedUI, leaderboardBtn, rewardBtn, helpBtn,
         playerEnergyItemInfoUI, host)
};

}  // namespace quorvel
