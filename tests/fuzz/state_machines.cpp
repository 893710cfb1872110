// Any text as a state machine: an animator plays it while all its parameters change.
#include "engine/assets/assets.h"
#include "engine/assets/bundle_file.h"
#include "engine/draw/sprite.h"
#include "engine/motion/animator.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"

using namespace engine;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  LogCapture quiet;
  World world;
  // The input is the one entry of the bundle, and the name "lamp" with this ending is what lets
  // the path below find it as a state machine.
  std::vector<BundleFile::Entry> files{{"lamp.animator.json", {reinterpret_cast<const char*>(data), size}}};
  const std::string path =
      Assets::Mount(std::make_shared<BundleFile>(BundleFile::Pack("fuzz", files)), "") + "lamp";
  if (auto machine = Assets::Load<const StateMachine>(path)) {
    Object& lamp = Object::Make("lamp");
    Object::Make("Flame", &lamp).Add<Sprite>();
    Animator& animator = lamp.Add<Animator>([&](Animator& it) { it.controller = machine; });
    // Nothing here sets a parameter back, so the rounds build on each other: by the third, the
    // first three have been set to 1. The limit of ten bounds the time of one input.
    for (std::size_t i = 0; i < machine->parameters.size() && i < 10; ++i) {
      animator.SetNumber(machine->parameters[i].name, 1);
      for (float seconds : {0.02f, 0.5f}) world.Frame(seconds);
    }
    // The first ten states are then entered directly, halfway through, so that those which no
    // transition reached are played as well.
    for (std::size_t i = 0; i < machine->states.size() && i < 10; ++i) {
      animator.PlayFrom(machine->states[i].name, 0.5f);
      world.Frame(0.02f);
    }
  }
  // The mounted bundle must not be left for the next input.
  Assets::Reset();
  return 0;
}
