#include "play/song_view.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "engine/widgets/canvas.h"
#include "play/game_controller.h"
#include "play/health_bar.h"
#include "play/song_screen.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/placing.h"
#include "ui/widgets/text_animation.h"

namespace quorvel {

// A screen that is taller than the scene was laid out for sees more above and below, never less at the sides.
// On a wide one an upright song stays as large as it is, and its stage goes on to the edges. A scene that
// plays several songs fits once for each.
void SongView::FitCameraToScreen(float zoomOut, std::optional<float> widest) {
  Ref<Camera> main = game_.mainCamera, stage = game_.mapCamera;
  if (!main || !stage) return;
  if (mainCameraSize == 0) laidOutSize_ = {main->size, stage->size};
  const float usual = game_.screenShape.x / game_.screenShape.y;
  const float seen = main->PictureSize().x / main->PictureSize().y;
  const bool hasRoomBeside = usual < 1 && seen > 1;
  const float shape = std::min(seen, widest.value_or(hasRoomBeside ? usual : seen));
  const float taller = usual / std::max(shape, 0.25f);  // whatever a server calls the widest
  const float before = mainCameraSize == 0 ? main->size : mainCameraSize;  // a stage may have zoomed it
  mainCameraSize = main->size = std::clamp(laidOutSize_.x * taller, 3.5f, 10.f) * zoomOut;
  isWide = hasRoomBeside && LiesDown();
  constexpr float narrowestWide = 4.f / 3;  // a wide song's companion has room below the health bar there
  FitStage(laidOutSize_.y * (usual > 1 ? usual / narrowestWide : taller), seen);
  if (usual < 1 && taller > 1) game_.camera.turn = 0.2f;  // further, one of the singers would leave it
  game_.OnSizeChange(before, mainCameraSize);
}

// A way to play whose interface stays upright has all of it in the middle.
bool SongView::LiesDown() const {
  const Ref<Object> hud = game_.gameUI ? game_.gameUI->HudContainer() : nullptr;
  const Ref<Canvas> canvas = hud ? hud->InParents<Canvas>() : nullptr;
  return canvas && !canvas->StaysUpright();
}

// Nearer, the ground stays at its height of the screen. The narrower the window, the less: there is less room
// beside the lanes.
void SongView::FitStage(float size, float shape) {
  isBesideLanes =
      isWide && !game_.AreTwoPlaying() && game_.mapData && game_.mapData->myPlayer && game_.mapData->opPlayer;
  constexpr float ground = -2.4f, narrow = 4.f / 3, usual = 16.f / 9;
  const float part = std::clamp((shape - narrow) / (usual - narrow), 0.f, 1.f);
  const float nearer = isBesideLanes ? std::lerp(0.84f, 0.7f, part) : 1, height = ground * (1 - nearer);
  game_.camera.turn = isBesideLanes || hasBarInMiddle ? 0.12f : 1;  // a glance: all stay where no lanes are
  game_.camera.Fit(size * nearer, height);
  constexpr float lanes = 0.53f;  // half of their width, where half of the height is 1
  room_ = {size * nearer * lanes, size * nearer * shape, height + size * nearer};
  PlaceSingers();
}

void SongView::PlaceSingers() {
  singers_.Return();
  if (!game_.mapData) return;
  StandSingers();
  HoldWords();
}

void SongView::StandSingers() {
  if (isBesideLanes) singers_.Stand(*game_.mapData, room_);
  if (hasBarInMiddle) singers_.LeaveMiddle(*game_.mapData);
}

// Where notes rise, they are met above.
bool SongView::IsHealthBelow() const {
  const RectTransform* bar = game_.healthBar ? RectTransform::Of(&game_.healthBar->Owner()) : nullptr;
  return bar && bar->anchorMax.y < 0.5f;
}

void SongView::HoldWords() {
  const Ref<Camera> lanes = game_.mainCamera;
  const bool isLaidOutWide = game_.screenShape.x > game_.screenShape.y;
  if (!lanes || lanes->perspective || isLaidOutWide) return;
  const bool isForTwo = game_.AreTwoPlaying();
  const auto& place = hasBarInMiddle                 ? WordsOfSong::underHands
                      : isForTwo && isWide           ? WordsOfSong::underLanes
                      : isBesideLanes                ? WordsOfSong::underKeys
                      : hasNamesBelowBar || isForTwo ? WordsOfSong::underTargets
                      : IsHealthBelow()              ? WordsOfSong::overKeys
                                                     : WordsOfSong::underHealth;
  for (auto& words : game_.mapData->Owner().AllInChildren<TextAnimation>(true)) {
    SetLayerRecursively(words->Owner(), 0, {});
    words->Owner().GetOrAdd<WordsOfSong>().Hold(lanes, place);
  }
}

// A stage is drawn a little higher than an upright screen shows. A taller one sees all of that before the
// stage grows, so that both singers stay in sight.
float SongView::StageFor(float size) const {
  constexpr float drawn = 1.13f;
  const float taller = size / laidOutSize_.x;
  const bool isTall = game_.screenShape.x < game_.screenShape.y && taller > 1;
  return isTall ? std::max(taller / drawn, 1.f) : taller;
}

void SongView::OnSizeChange(float before, float now) {
  DebugLog::Log("onSizeChange ", before, " -> ", now);
  screenSizeRatio *= now / before;
  if (game_.background)
    game_.background->scale = game_.background->scale * (StageFor(now) / StageFor(before));
}

// ==== the stage, which a camera of its own draws ====

void SongView::SetupMapLayer() {
  if (!game_.mapData) return;
  game_.camera.TakeStage();
  std::vector<Ref<Object>> skipped;
  if (game_.mapData->animCustomGameOver) skipped.push_back(game_.mapData->animCustomGameOver->Owner());
  SetLayerRecursively(game_.mapData->Owner(), mapLayer, skipped);
  PlaceSingers();  // the stage may be larger now
  game_.mapData->singersChanged.Add(game_, [this] { StandSingers(); });
  if (!game_.mapCamera) return;
  for (auto& pinned : game_.mapData->Owner().AllInChildren<WorldObjectPositionController>(true))
    pinned->OnUpdatePosition(*game_.mapCamera);
}

void SongView::SetLayerRecursively(Object& object, int layer, const std::vector<Ref<Object>>& skipped) {
  if (object.tag == "LayerSkip" || std::ranges::find(skipped, Ref<Object>(object)) != skipped.end()) return;
  object.layer = layer;
  for (Object* child : object.Children()) SetLayerRecursively(*child, layer, skipped);
}

}  // namespace quorvel
