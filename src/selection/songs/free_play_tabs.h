// The tabs over a list of songs: all, new and favourite ones, the mods that the player has pinned, and all
// mods, with lines between them. Before them stands who sings. While one searches it shows only the mods in
// which something was found.
#pragma once
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "engine/widgets/list_view.h"
#include "selection/songs/list_song_controller.h"

namespace quorvel {

class FreePlayController;

struct FreePlayTabHeaderData {
  // No tabs, but who sings, how that compares, and a line between groups of tabs.
  static constexpr int player = 1000, board = 1001, separate = 1002;

  int type = ListSongController::ALL_SONGS;
  std::string text;  // its name. That of a mod is the same in every language
  std::string modId, icon;
  bool active = false;
  bool isPinned = false;  // it stands among the pinned ones
};

class FreePlayTabHeaderControllerNew : public Component, public ListView::Source {
 public:
  void LoadListTabHeader(int tab, const std::string& id);  // after mods or pins have changed
  void SetTabEnable(int tab, const std::string& id);
  void OnClickTabHeader(const FreePlayTabHeaderData& tab);
  void OnClickPinModButton(const std::string& modId);
  void ShowFound(const SongPtrs& songs);  // of a search
  void ShowAll();

 private:
  static std::vector<FreePlayTabHeaderData> GetModList();
  void Show(std::vector<FreePlayTabHeaderData> tabs);

  int Count() override { return int(shownTabs.size()); }
  const Object& Model(int tab) override;
  float Size(int tab, Axis along) override;
  void Bind(Object& cell, int tab) override;

  Ref<ListView> scroller;
  Ref<Object> tabHeaderPrefab, tabPlayerInfoPrefab, boardPrefab, tabSeparatePrefab;
  Ref<FreePlayController> freePlayController;
  std::vector<FreePlayTabHeaderData> allTabs, shownTabs;

  FIELDS(FreePlayTabHeaderControllerNew, Component, scroller, tabHeaderPrefab, tabPlayerInfoPrefab,
         boardPrefab, tabSeparatePrefab, freePlayController)
};

class FreePlayTabHeaderNew : public Component {
 public:
  void SetInfo(FreePlayTabHeaderControllerNew& of, const FreePlayTabHeaderData& tab);
  void OnClickTabHeader() { controller->OnClickTabHeader(FreePlayTabHeaderData(data)); }
  void OnClickPin() { controller->OnClickPinModButton(std::string(data.modId)); }

 private:
  std::vector<Ref<Object>> listObjectsEnable, listObjectsDisable;  // seen while it is chosen, and while not
  Ref<Image> icon, pinModIcon;
  Ref<Object> pinModButton;
  Ref<Label> title;
  Ref<FreePlayTabHeaderControllerNew> controller;
  FreePlayTabHeaderData data;

  FIELDS(FreePlayTabHeaderNew, Component, listObjectsEnable, listObjectsDisable, icon, pinModIcon,
         pinModButton, title)
};

}  // namespace quorvel
