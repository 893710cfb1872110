// A player before a small catalogue, and the service that leads through it.
#pragma once
#include <fmt/format.h>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

namespace quorvel {

using WeekOfSongs = std::pair<std::string, std::vector<std::string>>;

inline SongDataPtr Catalogue(const std::vector<WeekOfSongs>& weeks) {
  auto catalogue = std::make_shared<SongData>();
  for (auto& [week, ids] : weeks)
    for (auto& id : ids) {
      Song& song = catalogue->listSong.emplace_back();
      song.id = id;
      song.weekId = week;
      song.singer = "Singer of " + week;
    }
  return catalogue;
}

inline std::vector<std::string> Ids(const SongPtrs& songs) {
  std::vector<std::string> ids;
  for (auto& song : songs) ids.push_back(song->id);
  return ids;
}

inline std::string IdOf(const SongPtr& song) { return song ? song->id : "none"; }

class SomeSongs : public NewPlayer {
 protected:
  ~SomeSongs() override {
    world.reset();
    Assets::Reset();
  }

  // The program starts, with what the player has kept.
  LevelController& Start(SongDataPtr catalogue) {
    world.reset();
    world.emplace();
    return Object::Make("LevelController").Add<LevelController>([&](LevelController& made) {
      made.songData = catalogue;
    });
  }

  std::optional<World> world;
};

}  // namespace quorvel
