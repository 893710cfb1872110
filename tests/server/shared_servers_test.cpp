/*
 * Lets two SharedServers share one url and checks that the first waits for the last game to go. A
 * shared flock on the "games" file stands for a running game, and closing that file ends it.
 */
#include "server/shared_servers.h"

#include <fcntl.h>
#include <gmock/gmock.h>
#include <sys/file.h>
#include <unistd.h>

#include <future>

#include "scratch_folder.h"

using namespace backend;

TEST(SharedServers, ComeWithTheFirstGameAndGoWithTheLast) {
  ScratchFolder home;
  const LocalServer::Options options{.content = home / "content", .data = home / "data"};
  std::filesystem::create_directories(options.data);
  const int game = open((options.data / "games").c_str(), O_RDWR | O_CREAT, 0600);
  ASSERT_EQ(flock(game, LOCK_SH), 0);

  SharedServers first(options), second(options);
  EXPECT_EQ(second.Url(), first.Url());
  second.WaitForLastGame();  // is not theirs to do
  auto end = std::async(std::launch::async, [&] { first.WaitForLastGame(); });
  EXPECT_EQ(end.wait_for(std::chrono::milliseconds(200)), std::future_status::timeout);
  close(game);
  end.get();

  // The port starts at character 17 of the url. It can be taken here because end.get() has seen
  // the first servers finish.
  Listener stranger([](auto&) { return Reply{.status = 401}; }, std::stoi(first.Url().substr(17)));
  SharedServers elsewhere(options);
  EXPECT_NE(elsewhere.Url(), first.Url()) << "somebody else has their port now";
}
