#include "engine/assets/prepare.h"

#include <gtest/gtest.h>

#include "engine/objects/background.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace engine;

namespace {

struct Painting : Asset {};
std::atomic<int> painted = 0;
const HeavyAsset paintings(
    typeid(Painting),
    [](const std::string&) {
      ++painted;
      return std::make_shared<Painting>();
    },
    [](const std::string& name) { return name.starts_with("paintings/") ? name : ""; });

class Visitor : public Component {
 public:
  FIELDS(Visitor, Component)
};
REGISTER(Visitor)

}  // namespace

// Such as a song that is tapped while the result before it prepares the same one.
TEST(Prepare, WhoeverComesLaterWaitsForWhatIsBeingLoaded) {
  ScratchFolder home;
  ASSERT_TRUE(WriteFile(home / "hall.json", R"({"left": "@paintings/sea", "right": "@paintings/quay"})"));
  ASSERT_TRUE(WriteFile(home / "room.json", R"({"wall": "@paintings/sea"})"));
  Assets::AddRoot(home);
  World world;
  Visitor& visitor = Object::Make("visitor").Add<Visitor>();
  const RoutineHandle first = visitor.Run(Prepare({"hall"})), second = visitor.Run(Prepare({"room"}));
  while (first || second) world.Frame(0.01f);
  EXPECT_EQ(painted, 2);
  EXPECT_TRUE(Assets::IsLoaded("paintings/sea", typeid(Painting)));
  Assets::Reset();
}
