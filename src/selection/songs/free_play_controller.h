// The songs of one way to play, with tabs and a search. It opens again where the player left it.
#pragma once
#include "engine/widgets/input_field.h"
#include "selection/songs/free_play_tabs.h"
#include "selection/songs/select_mode.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// Kept for each way to play as long as the program runs.
struct FreePlayTabState {
  int tab = ListSongController::ALL_SONGS;
  std::string id;     // of the mod
  int firstSong = 0;  // that shows
};

class FreePlayController : public Page {
 public:
  void Show(const std::string& search) override;  // empty: what was open last
  void Reload() { Enabled(); }                    // there are other songs now

  void SelectListSong(int tab, bool force, const std::string& id, int firstSong);
  void OnSearchSong(const std::string& text);
  void CloseSearchContainer();
  bool IsSearching() const { return !searchInputField->Text().empty(); }

 private:
  void Enabled() override;
  void LateFrame() override;
  static FreePlayTabState& GetTabState();
  void OpenLinkedWeek();
  void ReturnTo(const SongPtr& sung);

  Ref<ListSongController> listSongController;
  Ref<FreePlayTabHeaderControllerNew> tabHeaderController;  // none: the tabs are others
  Ref<InputField> searchInputField;
  Ref<Object> closeSearchButton;
  Ref<SelectMode> selectMode;
  bool scrollToBottomNext = false;
  bool isSeen = true;  // nothing lies over it

  FIELDS(FreePlayController, Page, listSongController, tabHeaderController, searchInputField,
         closeSearchButton, selectMode)
};

}  // namespace quorvel
