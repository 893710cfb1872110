#include "late_picture.h"

#include <utility>

#include "engine/assets/prepare.h"
#include "engine/draw/atlas.h"

namespace engine {

REGISTER(LatePicture)

static Answer<PicturePtr> FromGame(std::string name) {
  if (!Assets::IsLoaded(name, typeid(Picture))) co_await Prepare({name});
  const PicturePtr picture = Assets::Load<Picture>(name);  // which logs that it is missing
  co_return IsStandIn(picture) ? nullptr : picture;
}

void LatePicture::Show(Image& image, const std::string& name, std::function<void()> then) {
  if (name.empty()) return Show(image, Load());
  auto load = [name](Ref<Image> waiting) {
    return IsAddress(name) ? fromWeb(name, waiting) : FromGame(name);
  };
  Show(image, load, std::move(then));
}

void LatePicture::Show(Image& image, Load load, std::function<void()> then) {
  auto& late = image.Owner().GetOrAdd<LatePicture>();
  late.StopRoutines();
  late.load_ = std::move(load);
  late.then_ = std::move(then);
  image.picture = nullptr;
  image.SetOn(false);  // without a picture it would show its colour
  late.Begin();
}

void LatePicture::Enabled() {
  if (!drawing.empty()) return Show(*Owner().Get<Image>(), std::exchange(drawing, {}));
  Begin();
}

// One that was hidden before its picture came goes on when it is seen again.
void LatePicture::Begin() {
  if (load_ && !Owner().Get<Image>()->picture && Owner().IsActiveInScene()) Run(Fetch());
}

Routine LatePicture::Fetch() {
  const PicturePtr picture = co_await load_(Owner().Get<Image>());
  if (!picture) co_return;
  auto image = Owner().Get<Image>();
  image->picture = picture;
  image->SetOn(true);
  if (then_) then_();
}

}  // namespace engine
