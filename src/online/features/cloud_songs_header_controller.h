// The tabs of shared songs. Each asks its own question, and all show their songs in the one list of the
// screen; the open one fills it. Leaving a tab, or searching for something else, drops the answers that it
// waits for.
#pragma once
#include <unordered_set>

#include "engine/widgets/list_view.h"
#include "online/client/cloud_song_cache.h"

namespace quorvel {

// The screen around the tabs.
class HasCloudTabs {
 public:
  virtual ~HasCloudTabs() = default;
  virtual void OnChangeCloudSongHeader(CloudSongHeaderType headerType) = 0;
  virtual void OnNoConnection() = 0;  // offers to try again
};

class CloudSongsHeaderController : public Component, public ListView::Source {
 public:
  virtual CloudSongHeaderType HeaderType() const { return CloudSongHeaderType::All; }
  virtual bool IsSearchedAtOnce() const { return false; }  // nobody has to be asked

  virtual void Show(const std::string& keyword);
  virtual void OnSearchSong(const std::string& keyword);
  virtual void Blur();
  void OnHeaderClicked();
  void OnLoadMoreButtonClicked();
  virtual void TryAgain();  // if there is nothing to look at

  bool IsActive = false;  // it is open

 protected:
  virtual Routine Load() { co_return; }
  void ShowSongs(const CloudSongs& answer, bool hasPages);
  // Those with it in their names. What is still on its way joins them.
  void ShowFound(const CloudSongs& among, const std::string& keyword);
  struct Marks {  // that the player has given, as they are stored: read once for many songs
    Marks();
    std::unordered_set<std::string> favourite, liked, disliked;
    AdsCloudSongWrapper watched;
  };
  void AddRows(const CloudSongs& songs, const Marks& marks = {});
  void OnLoadFailed();
  void Finish();  // all that there is has come
  void Clear();

  RequestFilter filter;
  Ref<Object> btnHeaderEnable;  // lies below the name of the open tab

 private:
  void Begin(const std::string& keyword);
  void ClearRows();
  void Created() override;
  void LateFrame() override;

  int Count() override { return int(rows.size()) + hasMore; }
  bool IsSong(int row) const { return row < int(rows.size()); }  // the other one loads more
  const Object& Model(int row) override { return IsSong(row) ? *songTemplate : *loadmore; }
  int Columns(int row) override;
  void Made(Object& cell) override;
  void Bind(Object& cell, int row) override;

  Ref<ListView> gSongsContainer;
  Ref<Object> songTemplate, loadmore;  // of the rows
  Ref<Object> loadingCircle, noSong;

  CloudSongs rows;
  bool hasMore = false, isAsking = false;
  bool hasNewRows = false;  // or others beside each other, which the list has yet to show

  FIELDS(CloudSongsHeaderController, Component, gSongsContainer, btnHeaderEnable, songTemplate, loadmore,
         loadingCircle, noSong)
};

// ---- the tabs ----

class AllCloudSongsController : public CloudSongsHeaderController {
  Routine Load() override;

  FIELDS(AllCloudSongsController, CloudSongsHeaderController)
};

class EventCloudSongsController : public CloudSongsHeaderController {
  CloudSongHeaderType HeaderType() const override { return CloudSongHeaderType::Events; }
  Routine Load() override;

  FIELDS(EventCloudSongsController, CloudSongsHeaderController)
};

class NewestCloudSongsController : public CloudSongsHeaderController {
  CloudSongHeaderType HeaderType() const override { return CloudSongHeaderType::Newest; }
  bool IsSearchedAtOnce() const override { return true; }
  void OnSearchSong(const std::string& keyword) override;
  Routine Load() override;

  FIELDS(NewestCloudSongsController, CloudSongsHeaderController)
};

class FavoriteCloudSongsController : public CloudSongsHeaderController {
  CloudSongHeaderType HeaderType() const override { return CloudSongHeaderType::Favorite; }
  bool IsSearchedAtOnce() const override { return true; }
  void OnSearchSong(const std::string& keyword) override;
  Routine Load() override;

  FIELDS(FavoriteCloudSongsController, CloudSongsHeaderController)
};

// Those that keep their last answer, to be searched in the order of its likes.
class RankedCloudSongsController : public CloudSongsHeaderController {
  bool IsSearchedAtOnce() const override { return true; }
  void OnSearchSong(const std::string& keyword) override;
  void Blur() override;
  CloudSongs BestFirst() const;

  CloudSongs songs;

 protected:
  void Take(const auto& answer);

  FIELDS(RankedCloudSongsController, CloudSongsHeaderController)
};

class TrendingCloudSongsController : public RankedCloudSongsController {
  CloudSongHeaderType HeaderType() const override { return CloudSongHeaderType::Trending; }
  Routine Load() override;

  FIELDS(TrendingCloudSongsController, RankedCloudSongsController)
};

class HottestCloudSongsController : public RankedCloudSongsController {
  CloudSongHeaderType HeaderType() const override { return CloudSongHeaderType::Hottest; }
  Routine Load() override;

  FIELDS(HottestCloudSongsController, RankedCloudSongsController)
};

// What shared songs are, in place of a list.
class AboutCloudSongsController : public CloudSongsHeaderController {
 public:
  void GoToWebsite();

 private:
  CloudSongHeaderType HeaderType() const override { return CloudSongHeaderType::About; }
  void Show(const std::string& keyword) override;
  void OnSearchSong(const std::string&) override {}
  void TryAgain() override {}
  void Blur() override;

  Ref<Object> gAbout;

  FIELDS(AboutCloudSongsController, CloudSongsHeaderController, gAbout)
};

}  // namespace quorvel
