// Any text as the description of a drawing: its pictures are found, and its figure plays all that it can.
#include "engine/assets/assets.h"
#include "engine/assets/bundle_file.h"
#include "engine/draw/atlas.h"
#include "engine/media/pictures.h"
#include "engine/motion/figure.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"

using namespace engine;

// Packs the input as the text of a bundle beside a picture of 8 by 8, mounts it and loads the same
// path twice, as an atlas and as a rig. Either may come back empty, and then its part is skipped.
extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static const std::string dot = EncodePng(Bitmap(8, 8));
  LogCapture quiet;
  World world;
  std::vector<BundleFile::Entry> files{{"drawing.atlas.json", {reinterpret_cast<const char*>(data), size}},
                                       {"drawing.png", dot}};
  const std::string path =
      Assets::Mount(std::make_shared<BundleFile>(BundleFile::Pack("fuzz", files)), "") + "drawing";
  if (auto atlas = Assets::Load<Atlas>(path))
    for (auto& [name, picture] : atlas->parts) (void)atlas->Find(name);
  if (auto rig = Assets::Load<const Rig>(path)) {
    Figure& figure = Object::Make("figure").Add<Figure>([&](Figure& it) { it.rig = rig; });
    // At most ten clips are played, which bounds the time one input can take. Each gets a short
    // and a long frame, 0.52 seconds together.
    for (std::size_t i = 0; i < rig->clips.size() && i < 10; ++i) {
      figure.Play(rig->clips[i].name);
      for (float seconds : {0.02f, 0.5f}) world.Frame(seconds);
    }
    for (auto& [name, pose] : rig->poseNames) figure.Blend(name, 0.5f);
    world.Frame(0.02f);
  }
  // Assets are static and outlive the call, so without the reset this bundle could still be met by
  // the next input.
  Assets::Reset();
  return 0;
}
