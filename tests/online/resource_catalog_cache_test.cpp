#include "online/client/resource_catalog_cache.h"

#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"
#include "online/client/application_server.h"

using namespace quorvel;

namespace {

// A player whom a server knows, and who has won "ann" and the look "neon" there.
struct Catalogue : NewPlayer {
  Catalogue() {
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    auto& server = *(ApplicationServerHost::server = std::make_unique<MockApplicationServer>());
    server.GetGameResource.answer = [this](const auto& request, const auto& take, const auto& fail) {
      asked += "list:" + request.resourceType + " ";
      GetGameResourceResponse answer;
      answer.resources = won;
      isBroken ? fail() : take(answer);
    };
    server.GetGameResourceDetail.answer = [this](const auto&, const auto& take, const auto& fail) {
      asked += "details ";
      isBroken ? fail() : take({});
    };
    server.GetCloudCharacterById.answer = [this](const auto& ids, const auto& take, const auto& fail) {
      asked += "singers:" + std::to_string(ids.size()) + " ";
      GetCloudCharacterResourceResponse answer;
      for (auto& id : ids) answer.characters.emplace_back().characterId = id;
      isBroken ? fail() : take(answer);
    };
  }
  ~Catalogue() override { ApplicationServerHost::server.reset(); }

  // What the server hears when the list of this kind opens.
  std::string Open(Look look) {
    asked.clear();
    auto load = ResourceCatalogCache::Instance().Load(look);
    load.Step();  // each answer is known at once
    return asked + (load.Take() ? "done" : "failed");
  }

  std::vector<GameResources> won = {GameResources::CreateCharacter("ann", "Ann", true),
                                    GameResources::CreateCharacter("neon", "Neon", false)};
  bool isBroken = false;
  std::string asked;
  LogCapture log;
  World world;
};

}  // namespace

TEST_F(Catalogue, IsAskedForOnceAndAgainWhenThePlayerHasWonASinger) {
  EXPECT_EQ(Open(Look::player), "list:character details singers:1 done");
  EXPECT_EQ(Open(Look::player), "done");
  ResourceCatalogCache::Instance().InvalidateList();
  won = {GameResources::CreateCharacter("bo", "Bo", true)};
  EXPECT_EQ(Open(Look::player), "list:character singers:1 done");
  EXPECT_EQ(LookKind::Of(Look::player).Received().size(), 2) << "the first one stays";
  EXPECT_EQ(Open(Look::partner), "list:girlFriend details singers:1 done");
  EXPECT_EQ(Open(Look::partner), "done");
  won.clear();
  EXPECT_EQ(Open(Look::opponent), "list:opponent details done") << "nobody to ask about";
  EXPECT_EQ(Open(Look::notes), "list:note details done");
  EXPECT_EQ(Open(Look::bar), "done");
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
  ApplicationServerHost::server.reset();
  EXPECT_EQ(Open(Look::stage), "done");
}

TEST_F(Catalogue, HasTheSingerOfAnEventAlsoWhereNoServerDescribesThem) {
  SongCharacter cleo;
  cleo.characterId = "cleo";
  ResourceCatalogCache::Instance().Win(cleo);
  const LookKind& singers = LookKind::Of(Look::player);
  EXPECT_TRUE(singers.IsUnlocked("cleo"));
  EXPECT_EQ(singers.Received().front().id, "cleo");
}

TEST_F(Catalogue, GoesOnWithTheQuestionThatFailed) {
  isBroken = true;
  EXPECT_EQ(Open(Look::player), "list:character failed");
  isBroken = false;
  ApplicationServerHost::server->GetGameResourceDetail.answer = [](const auto&, const auto&,
                                                                   const auto& fail) { fail(); };
  EXPECT_EQ(Open(Look::player), "list:character failed");
  ApplicationServerHost::server->GetGameResourceDetail.answer = nullptr;
  isBroken = true;
  EXPECT_EQ(Open(Look::player), "singers:1 done") << "all else can be shown without them";
  isBroken = false;
  EXPECT_EQ(Open(Look::player), "singers:1 done");
}

TEST_F(Catalogue, TellsWhatIsThePlayersOwnToPlayWith) {
  Open(Look::player);
  Open(Look::notes);
  EXPECT_TRUE(LookKind::Of(Look::notes).IsUnlocked("neon"));
  const LookKind& singers = LookKind::Of(Look::player);
  EXPECT_TRUE(singers.IsUnlocked("ann"));
  singers.Use("ann");
  ASSERT_TRUE(singers.Chosen());
  EXPECT_EQ(singers.Chosen()->id, "ann");
}
