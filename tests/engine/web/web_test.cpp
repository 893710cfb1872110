#include "engine/web/web.h"

#include <gtest/gtest.h>

#include <chrono>
#include <ctime>

#include "web_server.h"

using namespace engine;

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
  WebServer server({WebServer::Answer("200 OK\r\nX-Mood: glad", "hello")});
  auto answer = Finished(
      web, {.method = "POST", .url = server.url + "/time", .headers = {{"cloudToken", "t"}}, .body = "{}|"});
  EXPECT_EQ(answer->outcome, Outcome::ok);
  EXPECT_EQ(answer->body, "hello");
  EXPECT_EQ(answer->Header("x-mood"), "glad");
  EXPECT_TRUE(server.asked.starts_with("POST /time HTTP/1.1"));
  EXPECT_NE(server.asked.find("cloudToken: t\r\n"), std::string::npos);
  EXPECT_EQ(server.asked.find("Content-Type"), std::string::npos);
  EXPECT_TRUE(server.asked.ends_with("\r\n\r\n{}|"));
}

TEST(Web, NamesEveryKindOfFailure) {
  WebClient web;
  struct Case {
    const char* what;
    std::string answer;
    Outcome outcome;
  };
  const Case cases[] = {
      {"an error with its body", WebServer::Answer("404 Not Found", "no such song"), Outcome::httpError},
      {"an answer that breaks off", "HTTP/1.1 200 OK\r\nContent-Length: 99\r\n\r\nshort",
       Outcome::connectionError},
      {"an answer that is too large", WebServer::Answer("200 OK", std::string(2000, 'x')),
       Outcome::dataError},
      {"a redirect to a local file", WebServer::Answer("302 Found\r\nLocation: file:///etc/passwd", ""),
       Outcome::dataError},
  };
  for (auto& one : cases) {
    WebServer server({one.answer});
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
  WebServer server({WebServer::Answer("200 OK\r\nContent-Encoding: gzip", PackedZeros(100))});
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
    const char *status, *method, *body;
    bool leadsElsewhere;
    const char* asked;  // of the address that it leads to
    bool tellsToken;
  };
  const Case cases[] = {
      {"302 Found", "GET", "", false, "GET /next", true},
      {"302 Found", "GET", "", true, "GET /next", false},
      {"303 See Other", "POST", "{}|", false, "GET /next", true},
      {"307 Temporary Redirect", "POST", "{}|", false, "POST /next", true},
      {"308 Permanent Redirect", "POST", "{}|", true, "", false},  // nor what was sent
  };
  for (auto& one : cases) {
    WebClient web;
    const std::string found = WebServer::Answer("200 OK", "found");
    WebServer other({found});
    const std::string next = one.leadsElsewhere ? other.url + "/next" : "/next";
    WebServer server({WebServer::Answer(one.status + ("\r\nLocation: " + next), ""), found});
    auto answer = Finished(web, {.method = one.method,
                                 .url = server.url + "/first",
                                 .headers = {{"cloudToken", "secret"}},
                                 .body = one.body});
    const std::string& asked = one.leadsElsewhere ? other.asked : server.asked;
    EXPECT_EQ(answer->outcome, *one.asked ? Outcome::ok : Outcome::dataError) << one.status << answer->error;
    EXPECT_TRUE(asked.starts_with(one.asked)) << asked;
    EXPECT_EQ(asked.find("secret") != asked.npos, one.tellsToken) << asked;
    EXPECT_EQ(asked.ends_with("{}|"), asked.starts_with("POST")) << asked;
  }
}

TEST(Web, ShowsAddressesWithoutWhatOpensThem) {
  EXPECT_EQ(WithoutSecrets("https://ann:pw@a.example/restore?backupDataId=77&os=android&accessToken=x"),
            "https://a.example/restore?backupDataId=...&os=android&accessToken=...");
  EXPECT_EQ(WithoutSecrets("https://a.example/@ann?top"), "https://a.example/@ann?top");
}
