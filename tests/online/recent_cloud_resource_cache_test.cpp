#include "online/client/recent_cloud_resource_cache.h"

#include "core/new_player.h"
#include "core/values/application_storage.h"

using namespace quorvel;

TEST_F(NewPlayer, SingersWhoHaveNotSungForLongLeaveTheDevice) {
  auto folder = [this](int id) { return home / "cache/resources/SongCharacter" / std::to_string(id); };
  auto sing = [](const std::string& id) {
    SongCharacter singer;
    singer.characterId = id;
    ApplicationStorage::GetRecentResourceTracker().RecordCharacter(singer);
  };
  for (int id = 0; id < 20; ++id) {
    WriteFile(folder(id) / "bundle", "art");
    sing(std::to_string(id));
  }
  sing("0");   // once more
  sing("..");  // from a damaged list
  EXPECT_TRUE(std::filesystem::exists(folder(0)));
  EXPECT_FALSE(std::filesystem::exists(folder(1)));
  for (int id = 100; id < 120; ++id) sing(std::to_string(id));
  EXPECT_TRUE(std::filesystem::exists(home / "cache/resources"));
  EXPECT_EQ(MainStorage::GetRecentResources().characters.size(), 20);
}
