// A world with a folder of its own for the files that animations come from.
#pragma once
#include <gmock/gmock.h>
#include <unistd.h>

#include <filesystem>
#include <fstream>

#include "engine/assets/assets.h"
#include "engine/objects/world.h"

namespace engine {

class MotionStage : public testing::Test {
 protected:
  MotionStage() {
    std::filesystem::create_directories(home);
    Assets::Reset();
    Assets::AddRoot(home);
  }
  ~MotionStage() override {
    Assets::Reset();
    std::filesystem::remove_all(home);
  }
  void Write(const std::string& file, std::string_view text) { std::ofstream(home / file) << text; }
  void Frames(int count, float seconds = 0.1f) {
    for (int i = 0; i < count; ++i) world.Frame(seconds);
  }

  std::filesystem::path home =
      std::filesystem::temp_directory_path() / ("quorvel-motion-" + std::to_string(getpid()));
  World world;
  Object& box = Object::Make("box");
};

}  // namespace engine
