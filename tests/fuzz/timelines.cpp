// Any text as an animation of another program, and as the list of its sprites: it is played.
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "stage/main_animation.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static const PicturePtr atlas = Picture::Of(std::make_shared<Texture>(Bitmap(8, 8)));
  LogCapture quiet;
  World world;
  auto text = std::make_shared<TextAsset>();
  text->text.assign(reinterpret_cast<const char*>(data), size);
  auto& animation = Object::Make("animation").Add<Animate::MainAnimation>();
  animation.animationJson = animation.spritemapJson = text;
  animation.spritemap = atlas;
  animation.Init();
  animation.PlayAnimation("Walk");
  for (int frame = 0; frame < 10; ++frame) animation.UpdateTimeline();
  return 0;
}
