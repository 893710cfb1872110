#include "content/asset_client.h"

#include "downloads.h"
#include "full_disk.h"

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

TEST_F(AssetClients, TellWhatIsToBlame) {
  std::string damaged = Bundle("new");
  damaged.back() = '!';
  const struct {
    const char* name;
    std::string content;
    bool isDiskFull;
    NoFile why;
  } cases[] = {{"nothing", "", false, NoFile::connection},
               {"page", "<html>", false, NoFile::connection},  // of a network that wants a login
               {"damaged", damaged, false, NoFile::content},
               {"sound", Bundle("new"), true, NoFile::disk},
               {"gone", "", false, NoFile::connection}};  // whatever it was before
  for (auto& [name, content, isDiskFull, why] : cases) {
    if (!content.empty()) Offer(name, content);
    std::optional<FullDisk> full;
    if (isDiskFull) full.emplace();
    Run(AssetClient::Download(server.Url() + "/" + name, file, 0, ""));
    EXPECT_EQ(AssetClient::WhyNot(file), why) << name;
  }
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
