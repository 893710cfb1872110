// One screen for all boards on which players compare themselves: "leaderboard", "song-leaderboard",
// "pp-ranking", "player-songs", "event-leaderboard" and "trophies" (board_kinds.h tells what differs).
//
//   Screens::Open("song-leaderboard", song->id);
#pragma once
#include "engine/widgets/list_view.h"
#include "online/features/board_kinds.h"
#include "online/features/player_frame_border_ui.h"
#include "ui/scenes/screens.h"

namespace engine {
class Label;
}

namespace quorvel {

class LeaderboardItemController : public Component {
 public:
  void Show(const BoardPlace& place);
  void OnClick();

 private:
  Ref<Label> txtPlayerName, txtOrder, textPlayerScore;
  Ref<Image> background, avatar;
  Ref<Image> medal;  // of the first three
  Ref<PlayerFrameBorderUI> playerFrameBorderUI;
  Ref<Label> details, share;  // of a song, which has no medal, picture and frame
  BoardPlace shown;

  FIELDS(LeaderboardItemController, Component, txtPlayerName, txtOrder, textPlayerScore, background, avatar,
         medal, playerFrameBorderUI, details, share)
};

// Whoever has no name yet is asked for one first, and sees the board without it, too.
class LeaderboardController : public Page, public ListView::Source {
 public:
  void Show(const std::string& about) override;
  void Load();
  void SetName();
  void OpenPoints();
  void OpenPlayer() { BoardKind::OpenOwnerOf(about); }
  void Open(const BoardPlace& place) { Board().open(about, place); }
  void OnScrollToMyPlayerIndex();  // a tap on the own row below the list

 private:
  const BoardKind& Board() const { return BoardKind::Of(Owner().name); }
  Routine Read();
  void ShowPlaces(const BoardPlaces& read);
  void ShowNotice(const std::string& text, bool canRetry);
  void LateFrame() override;

  int Count() override { return int(places.size()); }
  float Size(int row) override;
  void Build(Object& cell, int kind) override;
  void Bind(Object& cell, int row) override;

  Ref<Label> title, notice;
  Ref<ListView> scroller;
  Ref<Object> rowTemplate, loading, retryBtn, setNameBtn;
  Ref<LeaderboardItemController> myPlayerItem;

  std::string about;
  BoardPlaces places;
  int ownRow = -1;         // in the list; -1: the player is not there
  bool hasOwnRow = false;  // below the list, while the one in it does not show

  FIELDS(LeaderboardController, Page, title, notice, scroller, rowTemplate, loading, retryBtn, setNameBtn,
         myPlayerItem)
};

// On a button that leads to a board: as long as nobody can be asked for it, there is no such button.
class LeaderboardButtonController : public Component {
  void Started() override;
  void Refresh();

  std::string board;

  FIELDS(LeaderboardButtonController, Component, board)
};

}  // namespace quorvel
