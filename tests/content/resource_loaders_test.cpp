#include "content/resource_loaders.h"

#include <gtest/gtest.h>

#include <fstream>

#include "engine/assets/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/group.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "scratch_folder.h"

using namespace quorvel;

namespace {

class ResourceLoadersTest : public testing::Test {
 protected:
  ResourceLoadersTest() {
    Assets::Reset();
    Assets::AddRoot(home);
    std::ofstream(home / "lamp.json") << R"({"components": [{"type": "Group", "opacity": 0.5}]})";
  }
  ~ResourceLoadersTest() override { Assets::Reset(); }

  ScratchFolder home;
  World world;
  LogCapture log;
};

}  // namespace

TEST_F(ResourceLoadersTest, ATemplateIsHandedOutAsWhatWasAskedFor) {
  ResourcesFolderLoader lamp("lamp");
  float heard = 0;
  Routine load = lamp.Load<Group>([&](Ref<Group> group) { heard = group->opacity; });
  while (load.Step()) {}
  ASSERT_TRUE(load.Item<LoadedResult>());
  EXPECT_EQ(load.Item<LoadedResult>()->As<Group>()->opacity, 0.5f);
  EXPECT_EQ(heard, 0.5f);

  Routine whole = lamp.LoadObject();
  while (whole.Step()) {}
  EXPECT_EQ(whole.Item<LoadedResult>()->As<Object>()->name, "lamp");
}

TEST_F(ResourceLoadersTest, WithoutTheTemplateOrTheWantedPartTheLoadFails) {
  for (auto path : {"nowhere", "lamp"}) {
    bool failed = false;
    ResourcesFolderLoader loader(path);
    Routine load = loader.Load<Camera>({}, [&] { failed = true; });
    while (load.Step()) {}
    EXPECT_TRUE(load.Item<LoadFailed>()) << path;
    EXPECT_TRUE(failed) << path;
    EXPECT_TRUE(log.Has("Couldn't not load object from " + std::string(path)));
  }
}
