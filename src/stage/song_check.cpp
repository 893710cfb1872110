// Whether a song that has come can be sung: asked before anything is taken for it.
#include "catalogue/asset_delivery_download.h"
#include "charts/level_data.h"
#include "stage/map_data.h"
#include "stage/music_player.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

static bool HasNotes(const Play& play, Ref<MapData> stage) {
  Object& desk = Object::Make("chart");
  const bool hasNotes = desk.Add<LevelData>().Init(play, stage);
  desk.Destroy();
  return hasNotes;
}

// A video may be the music, too.
static bool BringsMusic(const Play& play, const MapData& stage) {
  return play.customAudioClip || stage.musicInst || stage.videoPlayer;
}

static Answer<bool> CanBeSung(Play play) {
  const Ref<Object> map = AssetDeliveryDownload::Instance().GetMap(play);
  const Ref<MapData> stage = map ? map->Get<MapData>() : nullptr;
  if (!stage) LogError(play.song->id + " has no stage");
  if (!stage || !HasNotes(play, stage)) co_return false;
  if (BringsMusic(play, *stage)) co_return true;
  const double length = co_await MusicPlayer::LengthOfFiles(*play.song);
  co_return length > 0;
}
static const auto answering =
    SceneController::CanBeSung.Answer([](const Play& play) { return CanBeSung(play); });

}  // namespace quorvel
