/*
 * Gives out turns to download. Each caller holds a Place and waits for its isNext, while the queue
 * keeps only weak pointers, so a place that was let go disappears in the next Frame. Frame counts
 * the turns in use and fills the free ones.
 */
#include "content/image_queue.h"

#include <algorithm>

#include "engine/draw/screen.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

REGISTER(ImageQueue)

std::shared_ptr<ImageQueue::Place> ImageQueue::QueueUp(std::string url, Ref<Image> waiting) {
  auto place = std::make_shared<Place>(Place{std::move(url), waiting});
  places_.push_back(place);
  return place;
}

static bool IsInView(const ImageQueue::Place& place) {
  if (!place.waiting) return true;
  const Object& object = place.waiting->Owner();
  const Rect area = place.waiting->Area();
  const Vec2 low = ToScreen(object, {area.x, area.y}), high = ToScreen(object, {area.Right(), area.Top()}),
             screen = Screen::The().Size();
  // Any overlap counts, but touching an edge does not: with high.x at 0 the image is out of view.
  return high.x > 0 && high.y > 0 && low.x < screen.x && low.y < screen.y;
}

void ImageQueue::Frame() {
  std::erase_if(places_, [](auto& place) { return place.expired(); });
  std::vector<std::shared_ptr<Place>> waiting;
  std::vector<std::string> asked;
  for (auto& each : places_) {
    auto place = each.lock();
    place->isNext ? asked.push_back(place->url) : waiting.push_back(std::move(place));
  }
  if (waiting.empty() || asked.size() >= atOnce) return;
  // Stable, so that both groups keep the order in which they came.
  std::ranges::stable_partition(waiting, [](auto& place) { return IsInView(*place); });
  for (auto& place : waiting) {
    if (asked.size() >= atOnce) return;
    if (std::ranges::find(asked, place->url) != asked.end()) continue;  // it will be there then
    asked.push_back(place->url);
    place->isNext = true;
  }
}

}  // namespace quorvel
