#include "engine/web/web.h"

#include <dlfcn.h>
#include <gtest/gtest.h>
#include <netdb.h>

#include <chrono>
#include <ctime>

#include "server/listener.h"

using namespace engine;
using backend::Listener, backend::Reply, backend::Request;

// Name servers say nothing about one address. libcurl finds this before the system's own.
extern "C" int getaddrinfo(const char* host, const char* service, const addrinfo* hints, addrinfo** found) {
  if (host && std::string_view(host) == "silent.example") {
    std::this_thread::sleep_for(std::chrono::seconds(5));
    return EAI_AGAIN;
  }
  static const auto system = reinterpret_cast<decltype(&getaddrinfo)>(dlsym(RTLD_NEXT, "getaddrinfo"));
  return system(host, service, hints, found);
}

namespace {

std::shared_ptr<WebTransfer> Finished(WebClient& web, WebRequest request) {
  auto transfer = web.Send(std::move(request));
  for (int frame = 0; frame < 5000 && transfer->outcome == Outcome::running; ++frame) {
    web.Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return transfer;
}

// A gzip file of zeros: after the first one, every 13 bits repeat the byte before them 258 times.
std::string PackedZeros(std::size_t megabytes) {
  std::string bits =
      "110"
      "00110000";
  for (std::size_t i = 0; i < (megabytes << 20) / 258; ++i) bits += "1100010100000";
  std::string packed("\x1f\x8b\x08\0\0\0\0\0\0\xff", 10);
  for (std::size_t i = 0; i < bits.size(); ++i) {
    if (i % 8 == 0) packed += '\0';
    if (bits[i] == '1') packed.back() = char(packed.back() | 1 << i % 8);
  }
  return packed;
}

}  // namespace

TEST(Web, PostsExactlyWhatWasGivenAndKeepsTheAnswer) {
  WebClient web;
  Listener server([](const Request&) { return Reply{.body = "hello", .headers = {{"X-Mood", "glad"}}}; });
  auto answer = Finished(
      web, {.method = "POST", .url = server.url + "/time", .headers = {{"cloudToken", "t"}}, .body = "{}"});
  EXPECT_EQ(answer->outcome, Outcome::ok);
  EXPECT_EQ(answer->body, "hello");
  EXPECT_EQ(answer->Header("x-mood"), "glad");
  const Request asked = server.Asked().front();
  EXPECT_EQ(asked.method + asked.path + asked.body, "POST/time{}");
  EXPECT_EQ(asked.Header("cloudtoken"), "t");
  EXPECT_FALSE(asked.headers.contains("content-type"));
}

TEST(Web, NamesEveryKindOfFailure) {
  WebClient web;
  struct Case {
    const char* what;
    Reply answer;
    Outcome outcome;
  };
  const Case cases[] = {
      {"an error with its body", {.status = 404, .body = "no such song"}, Outcome::httpError},
      {"an answer that breaks off", {.body = "short", .way = backend::Way::cutOff}, Outcome::connectionError},
      {"an answer that is too large", {.body = std::string(2000, 'x')}, Outcome::dataError},
      {"a redirect to a local file",
       {.status = 302, .headers = {{"Location", "file:///etc/passwd"}}},
       Outcome::dataError},
  };
  for (auto& one : cases) {
    Listener server([&](const Request&) { return one.answer; });
    auto answer = Finished(web, {.url = server.url, .maxBytes = 1000});
    EXPECT_EQ(answer->outcome, one.outcome) << one.what << ": " << answer->error;
    EXPECT_FALSE(answer->error.empty()) << one.what;
  }
  EXPECT_EQ(Finished(web, {.url = "file:///etc/passwd"})->outcome, Outcome::dataError);
  EXPECT_EQ(Finished(web, {.url = "http://127.0.0.1:1/"})->outcome, Outcome::connectionError);
  EXPECT_EQ(Finished(web, {.url = "http://127.0.0.1:1/", .headers = {{"a", "b\r\nc: d"}}})->outcome,
            Outcome::dataError);
}

TEST(Web, UnpacksALargeAnswerInManyFrames) {
  WebClient web;
  const Reply packed{.body = PackedZeros(100), .headers = {{"Content-Encoding", "gzip"}}};
  Listener server([&](const Request&) { return packed; });
  auto answer = web.Send({.url = server.url, .maxBytes = 64 << 20});
  std::clock_t whole = 0, longest = 0;
  while (answer->outcome == Outcome::running) {
    const std::clock_t start = std::clock();
    web.Frame();
    const std::clock_t took = std::clock() - start;
    whole += took;
    longest = std::max(longest, took);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  EXPECT_EQ(answer->error, "the answer is larger than allowed");
  EXPECT_LT(longest, whole / 3);
}

TEST(Web, TellsItsSecretsToNobodyElse) {
  struct Case {
    int status;
    const char *method, *body;
    bool leadsElsewhere;
    const char* asked;  // of the address that it leads to
    bool tellsToken;
  };
  const Case cases[] = {
      {302, "GET", "", false, "GET/next", true},    {302, "GET", "", true, "GET/next", false},
      {303, "POST", "{}", false, "GET/next", true}, {307, "POST", "{}", false, "POST/next", true},
      {308, "POST", "{}", true, "", false},  // nor what was sent
  };
  for (auto& one : cases) {
    WebClient web;
    Listener other([](const Request&) { return Reply{.body = "found"}; });
    const std::string next = one.leadsElsewhere ? other.url + "/next" : "/next";
    Listener server([&](const Request& request) {
      return request.path == "/next" ? Reply{.body = "found"}
                                     : Reply{.status = one.status, .headers = {{"Location", next}}};
    });
    auto answer = Finished(web, {.method = one.method,
                                 .url = server.url + "/first",
                                 .headers = {{"cloudToken", "secret"}},
                                 .body = one.body});
    EXPECT_EQ(answer->outcome, *one.asked ? Outcome::ok : Outcome::dataError) << one.status << answer->error;
    const auto all = (one.leadsElsewhere ? other : server).Asked();
    const Request asked = all.empty() ? Request() : all.back();
    EXPECT_EQ(asked.method + asked.path, one.asked) << one.status;
    EXPECT_EQ(asked.Header("cloudtoken") == "secret", one.tellsToken) << one.status;
    EXPECT_EQ(asked.body, asked.method == "POST" ? "{}" : "") << one.status;
  }
}

TEST(Web, ShowsAddressesWithoutWhatOpensThem) {
  EXPECT_EQ(WithoutSecrets("https://ann:pw@a.example/restore?backupDataId=77&os=android&accessToken=x"),
            "https://a.example/restore?backupDataId=...&os=android&accessToken=...");
  EXPECT_EQ(WithoutSecrets("https://a.example/@ann?top"), "https://a.example/@ann?top");
}

TEST(Web, GoesOnWhileOthersStall) {
  WebClient web;
  Listener server([](const Request& request) {
    return request.path == "/answer" ? Reply{.body = "here"} : Reply{.way = backend::Way::never};
  });
  std::vector<std::shared_ptr<WebTransfer>> pictures;
  for (int i = 0; i < 20; ++i) pictures.push_back(web.Send({.url = server.url + "/picture", .patience = 1}));
  EXPECT_EQ(Finished(web, {.url = server.url + "/answer"})->body, "here");
  EXPECT_EQ(pictures.front()->outcome, Outcome::running);
  EXPECT_EQ(Finished(web, {.url = server.url + "/picture", .patience = 1})->outcome,
            Outcome::connectionError);
}

TEST(Web, NobodyWaitsForSilentNameServers) {
  const auto begin = std::chrono::steady_clock::now();
  {
    WebClient web;
    auto kept = web.Send({.url = "http://silent.example/"}),
         letGo = web.Send({.url = "http://silent.example/"});
    for (int frame = 0; frame < 10; ++frame) {
      web.Frame();
      std::this_thread::sleep_for(std::chrono::milliseconds(1));
    }
    letGo.reset();
    web.Frame();
  }
  EXPECT_LT(std::chrono::steady_clock::now() - begin, std::chrono::seconds(2));
}
