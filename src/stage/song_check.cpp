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

static Answer<bool> CanBeSung(Play play) {
  const Ref<Object> map = AssetDeliveryDownload::Instance().GetMap(play);
  const Ref<MapData> stage = map ? map->Get<MapData>() : nullptr;
  if (!stage) LogError(play.OfStage().id + " has no stage");
  if (stage && play.customAudioClip) co_return true;  // which brings its notes along
  if (!stage || !HasNotes(play, stage)) co_return false;
  if (stage->musicInst || stage->videoPlayer) co_return true;  // a video may be the music, too
  const double length = co_await MusicPlayer::LengthOfFiles(*play.song);
  co_return length > 0;
}
static const auto answering =
    SceneController::CanBeSung.Answer([](const Play& play) { return CanBeSung(play); });

}  // namespace quorvel
