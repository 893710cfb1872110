// The tabs of the songs to practise: all, new and favourite ones, and the mods that the player knows from the
// story.
#pragma once
#include "engine/widgets/image.h"
#include "selection/songs/list_song_controller.h"
#include "ui/widgets/tab_controller.h"

namespace quorvel {

class FreePlayTabHeader : public TabHeader {
 public:
  void SetActive(bool on) override;
  void SetIcon(const std::string& picture, bool asSign);

 private:
  Ref<Image> icon;
  bool isSign = false;  // it has the colour of the text; a face keeps its own

  FIELDS(FreePlayTabHeader, TabHeader, icon)
};

class PracticeFreePlayTabHeaderController : public TabController {
  void Started() override;
  void AddTab(const std::string& title, const std::string& icon, int tab, const std::string& modId = "");

  Ref<Object> tabHeaderPrefab;
  Ref<ListSongController> listSongController;

  FIELDS(PracticeFreePlayTabHeaderController, TabController, tabHeaderPrefab, listSongController)
};

}  // namespace quorvel
