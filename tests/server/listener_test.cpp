/*
 * Puts a real Listener on the loopback address and speaks to it through engine::WebClient, whose
 * Frame must be called until the answer is no longer running. One test crowds the listener with
 * raw sockets first, the other compares the header its handler receives with the one kept in
 * Asked.
 */
#include "server/listener.h"

#include <gtest/gtest.h>
#include <netinet/in.h>
#include <sys/socket.h>
#include <unistd.h>

#include "engine/web/web.h"

using namespace backend;

namespace {

// Takes the port from behind the last colon, so a url that ends in ":8080" gives 8080. A failed
// connect is ignored; the caller closes whatever comes back.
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
  std::vector<int> crowd;  // more than it takes at once
  for (int i = 0; i < 250; ++i) crowd.push_back(Connect(listener.url));
  std::this_thread::sleep_for(std::chrono::milliseconds(50));
  // Nobody in the crowd has sent a byte by now.
  for (int client : crowd) close(client);

  const auto answer = web.Send({.url = listener.url, .timeout = 10});
  while (answer->outcome == engine::Outcome::running) web.Frame();
  EXPECT_EQ(answer->body, "here");
}

TEST(ListenerTest, RemembersNoSecretOfAPlayer) {
  engine::WebClient web;
  std::string heard;
  Listener listener([&](const Request& request) {
    heard = request.Header("playersecret");
    return Reply{};
  });
  const auto answer = web.Send({.url = listener.url, .headers = {{"playerSecret", "hers"}}, .timeout = 10});
  while (answer->outcome == engine::Outcome::running) web.Frame();
  EXPECT_EQ(heard, "hers");
  ASSERT_EQ(listener.Asked().size(), 1u);
  // The handler saw "hers", but the kept copy of the same request must come without it.
  EXPECT_EQ(listener.Asked()[0].Header("playersecret"), "");
}
