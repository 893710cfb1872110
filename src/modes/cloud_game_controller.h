// A song that players share. Whoever made it may have sent a stage and singers along; for all others, those
// of the game stand in.
#pragma once
#include "charts/stage_records.h"
#include "engine/assets/asset_bundle.h"
#include "lanes/lane_game_controller.h"
#include "online/client/cloud_resource.h"
#include "online/client/cloud_song.h"

namespace quorvel {

class CloudGameController : public LaneGameController {
 public:
  void Created() override;
  void Destroyed() override;

  Routine LoadMap(SongPtr song) override;
  Routine LoadMyPlayer(Ref<MapData> others) override;
  Routine LoadOPPlayer(Ref<MapData> others) override;
  Routine LoadGirlfriendCharacter(Ref<MapData> others) override;
  void KeepWin() override;

 private:
  Answer<Ref<Object>> FindStage();
  Answer<Ref<Object>> StageOfTheGame();
  Answer<bool> LoadBrought(CharacterRole role, CloudFileRecord singer);  // false: there is none
  // The first template below that folder of the bundle. None: there is no such bundle, or nothing in it.
  Answer<Ref<Object>> LoadPrefabFromBundle(CloudFileRecord file, std::string folder);

  CloudSongPtr cloudSong_;
  std::vector<Ref<AssetBundle>> bundles_;  // of this song

  FIELDS(CloudGameController, LaneGameController)
};

}  // namespace quorvel
