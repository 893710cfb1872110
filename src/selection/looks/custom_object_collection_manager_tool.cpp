/*
 * Loads the looks of a list one after another, places a copy of each below this object,
 * photographs it and writes the cut-out as a PNG named after the look's id. Each step is awaited
 * before the next look begins, so two bars are never in the picture together. The HUD is hidden
 * for the whole run and comes back at its end. Capture needs nothing from the tool and can be used
 * for other objects.
 */
#include "selection/looks/custom_object_collection_manager_tool.h"

#include <cstring>

#include "engine/draw/show.h"
#include "engine/media/pictures.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"
#include "engine/widgets/canvas.h"
#include "play/health_bar.h"
#include "ui/widgets/show_animation.h"

namespace quorvel {

REGISTER(CustomObjectCollectionManagerTool, MakeListHealthBarAvatar)

void CustomObjectCollectionManagerTool::MakeListHealthBarAvatar() {
  const std::filesystem::path folder = DataFolder() / "healthbars";
  std::error_code error;  // shows when a picture is written
  for (auto name : {"items", "prefabs", "avatars"}) std::filesystem::create_directories(folder / name, error);
  Run(MakeAvatars(folder / "avatars"));
}

// The folder comes by value because the routine outlives the call that began it; a reference to
// the caller's temporary path would dangle after the first wait.
Routine CustomObjectCollectionManagerTool::MakeAvatars(std::filesystem::path folder) {
  if (hudContainer) hudContainer->SetActive(false);
  co_await Seconds(0.5f);
  const auto looks = listHealthBars ? listHealthBars->collection : std::vector<CustomObjectResource>();
  for (const CustomObjectResource& look : looks) co_await MakeAvatar(look, folder);
  if (hudContainer) hudContainer->SetActive(true);
}

Routine CustomObjectCollectionManagerTool::MakeAvatar(CustomObjectResource look,
                                                      std::filesystem::path folder) {
  Log("Start make avatar for object :: " + look.id);
  const Ref<Object> loaded = co_await look.Load();
  // A look that does not load, or whose id cannot serve as a file name, is passed over and the run
  // goes on.
  if (!loaded || !IsFileName(look.id)) co_return;
  const Ref<Object> shown = Object::Copy(*loaded, &Owner());
  if (auto entrance = shown->Get<ShowAnimation>()) entrance->SetOn(false);
  shown->scale = {1, 1};
  shown->position = {};
  shown->SetActive(true);
  if (auto bar = shown->Get<HealthBar>()) bar->Init();
  co_await Seconds(0.5f);
  co_await Capture(shown, folder / (look.id + ".png"), 900, 340);
  co_await Seconds(1);
  Log("Make avatar for " + look.id + " COMPLETED!");
  // Has to be gone before the next look is copied to the same spot.
  shown->DestroyNow();
  co_await Seconds(0.5f);
}

// What lies outside stays clear.
static Bitmap Cut(const Bitmap& whole, int left, int top, int width, int height) {
  Bitmap part(width, height);
  // With left -50, width 900 and a screen 800 wide, columns 0 to 799 are copied and land at 50 in
  // the part. Four bytes make a pixel.
  const int from = std::max(left, 0), to = std::min(left + width, whole.width);
  for (int y = std::max(top, 0); y < std::min(top + height, whole.height) && from < to; ++y)
    std::memcpy(part.At(from - left, y - top), whole.At(from, y), std::size_t(to - from) * 4);
  return part;
}

Routine CustomObjectCollectionManagerTool::Capture(Ref<Object> target, std::filesystem::path savePath, int w,
                                                   int h) {
  const Vec2 at = ToScreen(*target, {});
  co_await EndOfFrame();
  const Bitmap screen = Photograph();
  // Screen positions count up from the bottom, bitmap rows down from the top: at height 1080, y
  // 540 and h 340, top is 370.
  const int left = int(at.x) - w / 2, top = screen.height - int(at.y) - h / 2;
  // Odd sizes lose a pixel, 901 becoming 900, so that the halves on both sides of the centre are
  // equal.
  WriteFile(savePath, EncodePng(Cut(screen, left, top, w / 2 * 2, h / 2 * 2)));
}

}  // namespace quorvel
