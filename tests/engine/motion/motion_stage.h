// A world with a folder of its own for the files that animations come from.
#pragma once
#include <gmock/gmock.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/assets.h"
#include "engine/objects/world.h"
#include "scratch_folder.h"

namespace engine {

class MotionStage : public testing::Test {
 protected:
  MotionStage() {
    Assets::Reset();
    Assets::AddRoot(home);
  }
  ~MotionStage() override { Assets::Reset(); }
  void Write(const std::string& file, std::string_view text) { std::ofstream(home / file) << text; }
  void Frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) world.Frame(seconds);
  }

  ScratchFolder home;
  World world;
  Object& box = Object::Make("box");
};

}  // namespace engine
