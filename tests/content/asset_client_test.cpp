#include "content/asset_client.h"

#include "downloads.h"

using namespace quorvel;

namespace {

class AssetClients : public Downloads {
 protected:
  static std::string Bundle(const std::string& name) {
    return BundleFile::Pack(name, {{"noise.txt", std::string(3000, '.')}});
  }
  const std::filesystem::path file = home / "player/bundles/tilt";
};

}  // namespace

TEST_F(AssetClients, TheLastGoodFileStaysUntilAnotherHasComeWhole) {
  EXPECT_TRUE(WriteFile(file, Bundle("old")));
  Offer("tilt", Bundle("new"));
  for (Fault fault : {Fault::notFound, Fault::cut, Fault::empty, Fault::length, Fault::page}) {
    server.faults.Set("/tilt", fault);
    const auto items = Run(AssetClient::Download(server.Url() + "/tilt", file, 0, ""));
    EXPECT_TRUE(Find<HttpErrorResult>(items)) << int(fault);
    EXPECT_FALSE(Find<HttpSuccessResult>(items)) << int(fault);
    EXPECT_EQ(ReadFile(file), Bundle("old")) << int(fault);
  }
  server.faults.Clear();
  EXPECT_TRUE(Find<HttpSuccessResult>(Run(AssetClient::Download(server.Url() + "/tilt", file, 0, ""))));
  EXPECT_EQ(ReadFile(file), Bundle("new"));
}

TEST_F(AssetClients, SeveralWhoWantAFileFetchItOnce) {
  Offer("tilt", Bundle("new"));
  auto& runner = StepRoutineRunner::Instance();
  auto other = runner.Run(AssetClient::Download(server.Url() + "/tilt", file, 1, ""));
  const auto items = Run(AssetClient::Download(server.Url() + "/tilt", file, 1, ""));
  EXPECT_TRUE(Find<HttpSuccessResult>(items));
  EXPECT_FALSE(other);
  EXPECT_EQ(server.Asked().size(), 1);
}
