/*
 * Fits images, objects, canvases and scene contents to sizes known only at run time. Download
 * fetches a picture, ReadPicture decodes it or returns null, and FitHeightToSprite then corrects
 * the image's height. The two components start from the screen's size: one chooses which side the
 * canvas follows, the other scales its object once at the start.
 */
#include "ui/scenes/image_fit_utils.h"

#include "catalogue/level_controller.h"
#include "engine/draw/screen.h"
#include "engine/media/pictures.h"
#include "engine/objects/log.h"
#include "engine/web/web.h"
#include "ui/popups/alpha_loading.h"

namespace quorvel {

REGISTER(CanvasScaleMatchModifier, UpdateScaleFactor)
REGISTER(FitLeftPointToScreen)

void ImageFitUtils::FitHeightToSprite(Image& image) {
  auto rect = image.Owner().Get<RectTransform>();
  if (!rect || !image.picture || image.picture->size.x <= 0) return;
  // A picture of 400 x 300 in a rectangle 200 wide gets a height of 200 * 300 / 400 = 150. The
  // test above keeps a width of 0 from being the divisor.
  rect->sizeDelta.y = rect->sizeDelta.x * image.picture->size.y / image.picture->size.x;
}

Object& ImageFitUtils::PlaceUnder(Object& object, Vec3 position, Vec2 scale, Object& parent, bool stays) {
  // Read before the new parent, scale and position replace what it depends on.
  const Placement before = object.WorldPlacement();
  object.SetParent(&parent);
  object.scale = scale;
  object.position = position;
  auto rect = object.Get<RectTransform>();
  if (rect && rect->anchorMin == Vec2(0, 0) && rect->anchorMax == Vec2(1, 1)) rect->sizeDelta = {0, 0};
  // Turns the old world position into the parent's coordinates, with x and y only. Objects with a
  // RectTransform keep the position they were given, even if stays is set.
  if (stays && !rect) object.position = parent.WorldPlacement().Inverse()({before.x, before.y});
  return object;
}

Object& ImageFitUtils::InstantiateUnder(const Object& source, Object& parent, Vec3 position, Vec2 scale) {
  return PlaceUnder(Object::Copy(source, &parent), position, scale, parent);
}

static PicturePtr ReadPicture(const WebTransfer& answer, const std::string& address) {
  // A failed transfer and a body that cannot be decoded both give null, and so both lead to
  // onFail; only the second is logged here.
  if (answer.outcome != Outcome::ok) return nullptr;
  try {
    return Picture::Of(std::make_shared<Texture>(DecodePicture(answer.body)));
  } catch (const std::exception& error) {
    LogWarning("No picture at " + address + ": " + error.what());
    return nullptr;
  }
}

// The address is taken by value because the routine still needs it after its waits, when the
// caller's string may be gone.
Routine ImageFitUtils::Download(std::string address, bool showLoading, Ref<Image> image,
                                std::function<void()> onComplete, std::function<void()> onFail) {
  constexpr float fadeTime = 0.5f;
  if (showLoading) AlphaLoading::Instance().StartLoading(fadeTime);
  auto answer = WebClient::The().Send({.url = address});
  while (answer->outcome == Outcome::running) co_await NextFrame();
  if (showLoading) AlphaLoading::Instance().EndLoading(fadeTime);

  PicturePtr picture = ReadPicture(*answer, address);
  // The image may have gone during the transfer. The picture then has nowhere to appear, but still
  // counts as a success and calls onComplete.
  if (picture && image) {
    image->picture = picture;
    FitHeightToSprite(*image);
  }
  if (auto& then = picture ? onComplete : onFail) then();
}

Vec2 CanvasScaleMatchModifier::GetScreenSize() { return Screen::The().Size(); }

void CanvasScaleMatchModifier::UpdateScaleFactor() {
  const Vec2 size = GetScreenSize();
  if (size.x == lastScreenWidth) return;
  lastScreenWidth = size.x;
  // Scales the screen to the reference width and compares heights. For 1536 x 2048 that is 2048 *
  // 640 / 1536 = 853, less than 1137.8, so the height decides; 1080 x 2400 gives 1422, and the
  // width does.
  const bool isWider = ReferenceResolution.y > size.y * ReferenceResolution.x / size.x;
  Owner().Get<Canvas>()->match = isWider ? 1 : 0;
}

void FitLeftPointToScreen::Started() {
  auto camera = Camera::Main();
  if (!camera || !leftPoint) return;
  const Vec2 screen = Screen::The().Size();
  const bool isWide = LevelController::ins && LevelController::ins->IsPCMode();
  const float shape = isWide ? screen.y / screen.x : screen.x / screen.y;
  // For a camera size of 5 and a shape of 0.5 the numerator is 2.5; a marker at x = -2 with no
  // padding gives a factor of 1.25.
  const float factor = camera->size * shape / (padding + std::abs(leftPoint->WorldPlacement().x));
  Owner().scale = Owner().scale * factor;
}

}  // namespace quorvel
