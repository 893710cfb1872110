// Any bytes as a song's bundle. What is accepted is used as the game does it: its templates are made and live
// for a moment. Nothing may lead out of the bundle, crash or hang.
#include <cstdlib>

#include "content/bundle_limits.h"
#include "engine/assets/asset_bundle.h"
#include "engine/assets/assets.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"

using namespace quorvel;

// Whoever makes a bad bundle on purpose gives it the right checksum, too.
static std::shared_ptr<const BundleFile> Open(std::string bytes) {
  BundleFile::Seal(bytes);
  try {
    return std::make_shared<BundleFile>(std::move(bytes));
  } catch (const std::runtime_error&) {
    return nullptr;
  }
}

static void Use(AssetBundle& bundle, World& world) {
  for (auto& name : bundle.AssetNames()) {
    if (name.starts_with('/') || ("/" + name + "/").find("/../") != name.npos) std::abort();
    try {
      Templates::Instantiate(bundle.PathOf(name));
      for (int frame = 0; frame < 3; ++frame) world.Frame(0.02f);
    } catch (const std::exception&) {}
  }
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  LogCapture quiet;
  Mixer mixer;
  World world;
  Assets::AddRoot("assets");
  if (auto file = Open({reinterpret_cast<const char*>(data), size})) {
    AssetBundle& bundle = AssetBundle::Use(file, "downloads/song", BundleLimits());
    Use(bundle, world);
    bundle.Unload(true);
  }
  Assets::Reset();
  return 0;
}
