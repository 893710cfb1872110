#include "late_picture.h"

#include "engine/assets/prepare.h"

namespace engine {

REGISTER(LatePicture)

void LatePicture::Show(Image& image, const std::string& name, std::function<void()> then) {
  auto& late = image.Owner().GetOrAdd<LatePicture>();
  late.StopRoutines();
  late.name_ = name;
  late.then_ = std::move(then);
  image.picture = nullptr;
  image.SetOn(false);  // without a picture it would show its colour
  late.Begin();
}

// One that was hidden before its picture came goes on.
void LatePicture::Enabled() {
  if (!Owner().Get<Image>()->picture) Begin();
}

void LatePicture::Begin() {
  if (name_.empty()) return;
  if (Assets::IsLoaded(name_, typeid(Picture))) return Finish();
  if (Owner().IsActiveInScene()) Run(Load());
}

Routine LatePicture::Load() {
  co_await Prepare({name_});
  Finish();
}

void LatePicture::Finish() {
  auto image = Owner().Get<Image>();
  image->picture = Assets::Load<Picture>(name_);
  image->SetOn(true);
  if (then_) then_();
}

}  // namespace engine
