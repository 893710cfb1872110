// A list of songs: all of them, or those of a tab, a week, a mod or a search. On a wide screen, two stand
// beside each other.
#pragma once
#include "catalogue/song.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/slider.h"
#include "selection/looks/look_preview.h"
#include "selection/songs/song_ui.h"

namespace quorvel {

class ListSongController : public Component, public ListView::Source {
 public:
  // Their numbers are those of the tabs that show them.
  enum Tab {
    ALL_SONGS = 1,
    FAVOURITE_SONGS = 2,
    SEARCH_SONGS = 3,
    YOUTUBE_SONGS = 4,  // that can only be had online: none yet
    NEWS_SONGS = 5,
    WEEK_SONGS = 6,
    MOD_SONGS = 7
  };

  void PrepareListSong();  // of the present way to play

  // ---- what it shows. A search keeps the tab from which it began: without a text that one comes back ----
  // From `firstSong` on. There the ring of keys and pads begins, too.
  void loadListSong(int tab, const std::string& modId = "", int firstSong = 0);
  void OnSearchSong(const std::string& text, int firstSong);
  void LoadListSongMod(const std::string& modId) { loadListSong(MOD_SONGS, modId); }
  void LoadListSongWeek(int week);
  void reloadData() { loadListSong(currentTab, selectedModId); }
  void Refresh() { scroller->Refresh(); }  // what the rows say has changed
  const SongPtrs& Songs() const { return listSongs; }

  // ---- where it stands ----
  void ScrollToTop();
  void ScrollToBottom();
  void OnVerticalSlide(float value);  // 0: the last song, 1: the first one
  int First() const { return scroller->First(); }
  static int InLine(const ListView& list);  // so many songs can stand beside each other there
  bool ReturnTo(const SongPtr& song);       // who has sung it goes on from there; false: it stands elsewhere

  void OnClickPlayRandomSong();
  void OnSearchEnd(const std::string& text);  // the enter key sings what was found first

  Event<std::string> onSongSelected;       // by a tap or by chance: its id
  static inline SongPtrs listOnlineSongs;  // of the tab for them

 private:
  void Created() override;
  void Started() override;
  void LateFrame() override;

  // A song as searches see it: without accents and capitals.
  struct Searched {
    std::string name, singer, id;
  };
  void PrepareSearch();
  SongPtrs SearchSongs(const std::string& query);
  SongPtrs AllWithNotice() const;
  SongPtrs Favourites() const;
  SongPtrs NewestByMod() const;

  int PlaceOf(const SongPtr& song) const;  // behind all others: it is not here
  int NumberOf(int row) const;
  void Sing(const SongPtr& song);
  Ref<Object> RowTemplate() const;
  Ref<SongUI> RowOf(const SongPtr& song) const;  // none while it does not show
  void OpenDrawer(SongUI& row);
  SongPtr ChooseAny() const;  // none: the player knows why
  Routine ShowNewRating();

  int Count() override { return int(listSongs.size()); }
  int Columns(int row) override { return listSongs[row] ? InLine(*scroller) : 1; }  // the notice stands alone
  const Object& Model(int row) override { return listSongs[row] ? *songTemplate : *textNoticeSongPrefab; }
  float Size(int row, Axis along) override;
  void Made(Object& cell) override;
  void Bind(Object& cell, int row) override;
  void PlaceDrawer(SongUI& row);

  Ref<ListView> scroller;
  Ref<Object> songPrefab;  // only its button sings it
  Ref<Object> songWithButtonPlayFullPrefab, drawerPrefab;
  Ref<Object> textNoticeSongPrefab;
  Ref<Object> informText;        // shows where there is nothing
  Ref<Object> noFavouritesText;  // and how there would be something
  Ref<Slider> verticalSlider;
  Ref<Object> btnGoToTop;
  Ref<LookPreview> freeplayBoyfriendAnim;  // the player's singer, who comes to see a new grade

  SongPtrs listAllSongs;
  SongPtrs listSongs;              // a place without a song shows the notice
  Ref<Object> songTemplate;        // of them
  SongPtr firstChoice;             // where keys and pads begin
  std::vector<Searched> searched;  // of listAllSongs; made by the first search
  SongPtr openSong;                // below which the drawer is open
  Ref<SongDrawer> drawer;
  int currentTab = ALL_SONGS;
  int selectedWeek = -1;
  std::string selectedModId, searchText;
  Ref<SongUI> randomPlayCell;  // never seen

  FIELDS(ListSongController, Component, scroller, songPrefab, songWithButtonPlayFullPrefab, drawerPrefab,
         textNoticeSongPrefab, informText, noFavouritesText, verticalSlider, btnGoToTop,
         freeplayBoyfriendAnim, onSongSelected)
};

}  // namespace quorvel
