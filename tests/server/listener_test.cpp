#include "server/listener.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/resource.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/web/web.h"

using namespace backend;

namespace {

int Connect(const std::string& url) {
  const int client = socket(AF_INET, SOCK_STREAM, 0);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(std::uint16_t(std::stoi(url.substr(url.rfind(':') + 1))));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  if (client >= 0) (void)connect(client, reinterpret_cast<sockaddr*>(&address), sizeof address);
  return client;
}

}  // namespace

TEST(ListenerTest, AnswersAgainWhenACrowdHasGone) {
  engine::WebClient web;
  Listener listener([](const Request&) { return Reply{.body = "here"}; });
  rlimit usual;
  getrlimit(RLIMIT_NOFILE, &usual);
  const rlimit few{.rlim_cur = 100, .rlim_max = usual.rlim_max};
  setrlimit(RLIMIT_NOFILE, &few);
  std::vector<int> crowd;
  for (int client; (client = Connect(listener.url)) >= 0;) crowd.push_back(client);
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  for (int client : crowd) close(client);
  setrlimit(RLIMIT_NOFILE, &usual);

  const auto answer = web.Send({.url = listener.url, .timeout = 10});
  while (answer->outcome == engine::Outcome::running) web.Frame();
  EXPECT_EQ(answer->body, "here");
}
