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
  void Created() override;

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
  void SetBackground(const Color& color) { Owner().Get<Image>()->color = color; }
  void OnScrollToMyPlayerIndex();  // a tap on the own row below the list
  void LoadRank();                 // of the player who is not in the list

 private:
  const BoardKind& Board() const { return BoardKind::Of(Owner().name); }
  Routine Read();
  Routine ReadRank();
  void OnNamed();
  void ShowBoard(const BoardPlaces& read);
  void ShowPodium(const BoardPlaces& best);
  void ShowPlaces(const BoardPlaces& read);
  void ShowOwnPlace();
  void ShowOwnRow(const BoardPlace& place);
  void ShowNoRank(const std::string& why, bool canRetry);
  void ShowNotice(const std::string& text, bool canRetry);
  void LateFrame() override;

  int Count() override { return int(places.size()); }
  const Object& Model(int) override { return *rowTemplate; }
  void Bind(Object& cell, int row) override { cell.Get<LeaderboardItemController>()->Show(places[row]); }

  Ref<Label> title, notice;
  Ref<ListView> scroller;
  Ref<Object> rowTemplate, loading, retryBtn, setNameBtn;
  std::vector<Ref<LeaderboardItemController>>
      podium;  // where the best stand, above the list; not on every board
  Ref<LeaderboardItemController> myPlayerItem;
  Ref<Label> noRank;              // why there is no own row; not on every board
  Ref<Object> playerRankWarning;  // with it, asks for the rank again

  std::string about;
  BoardPlaces places;         // in the list
  bool isRead = false;        // the server has told them since the screen opened
  std::optional<int> ownRow;  // in the list
  bool hasOwnRow = false;     // below the list, while the one in it does not show

  FIELDS(LeaderboardController, Page, title, notice, scroller, rowTemplate, loading, retryBtn, setNameBtn,
         podium, myPlayerItem, noRank, playerRankWarning)
};

// On a button that leads to a board: as long as nobody can be asked for it, there is no such button.
class LeaderboardButtonController : public Component {
 public:
  void OnClicked();  // to that of the way to play whose songs are listed

 private:
  void Started() override;
  void Refresh();

  std::string board;
  Color leaderboardBackgroundColor{0, 0, 0, 0};  // in which it opens; transparent: in its own

  FIELDS(LeaderboardButtonController, Component, board, leaderboardBackgroundColor)
};

}  // namespace quorvel
