// A plain list of songs with the stars that each has brought. No menu of today leads to it.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/media/clip.h"
#include "engine/widgets/image.h"

namespace quorvel::TilesHop {

struct SongTilesHop : Asset, Record {
  ClipPtr song;
  int BPM = 0;
  std::string name;  // of its file
  int stars = 0;
  void LoadStars();

  static constexpr bool hasUnlistedFields = true;
  FIELDS(SongTilesHop, Record, song, BPM)
};
using SongTilesHopPtr = std::shared_ptr<SongTilesHop>;

class SongHolder : public Component {
 public:
  void SetSong(const SongTilesHopPtr& of);
  void UpdateInfo();

 private:
  SongTilesHopPtr song;
  Ref<Label> songName;
  std::vector<Ref<Image>> stars;
  Color activeStars, inactiveStars{1, 1, 1, 0.3f};

  FIELDS(SongHolder, Component, songName, stars, activeStars, inactiveStars)
};

// Makes a row for every song below "Songs".
class SongManager : public Component {
  void Started() override;

  Ref<Object> songHolderPrefab, contentHolder;

  FIELDS(SongManager, Component, songHolderPrefab, contentHolder)
};

}  // namespace quorvel::TilesHop
