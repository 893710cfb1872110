#include "engine/web/web.h"

#include <arpa/inet.h>
#include <gtest/gtest.h>
#include <sys/socket.h>
#include <unistd.h>

#include <chrono>
#include <thread>

using namespace engine;

namespace {

// Answers one connection after another with a prepared text, and keeps what it was asked.
class Server {
 public:
  explicit Server(std::vector<std::string> answers) {
    socket_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(socket_, 4) != 0)
      std::abort();
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread_ = std::thread([this, answers = std::move(answers)] {
      for (auto& answer : answers) Serve(answer);
    });
  }
  ~Server() {
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
  }
  std::string url, asked;

 private:
  void Serve(const std::string& answer) {
    int peer = accept(socket_, nullptr, nullptr);
    if (peer < 0) return;
    char buffer[4096];
    std::string request;
    while (request.find("\r\n\r\n") == request.npos || !request.ends_with("|")) {  // our bodies end with |
      ssize_t size = recv(peer, buffer, sizeof buffer, 0);
      if (size <= 0) break;
      request.append(buffer, std::size_t(size));
      if (request.starts_with("GET")) break;
    }
    asked = request;
    send(peer, answer.data(), answer.size(), MSG_NOSIGNAL);
    close(peer);
  }
  int socket_;
  std::thread thread_;
};

std::string Answer(const std::string& head, const std::string& body) {
  return "HTTP/1.1 " + head + "\r\nContent-Length: " + std::to_string(body.size()) +
         "\r\nConnection: close\r\n\r\n" + body;
}

std::shared_ptr<WebTransfer> Finished(WebClient& web, WebRequest request) {
  auto transfer = web.Send(std::move(request));
  for (int frame = 0; frame < 5000 && transfer->outcome == Outcome::running; ++frame) {
    web.Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  return transfer;
}

}  // namespace

TEST(Web, PostsExactlyWhatWasGivenAndKeepsTheAnswer) {
  WebClient web;
  Server server({Answer("200 OK\r\nX-Mood: glad", "hello")});
  auto answer = Finished(
      web, {.method = "POST", .url = server.url + "/time", .headers = {{"cloudToken", "t"}}, .body = "{}|"});
  EXPECT_EQ(answer->outcome, Outcome::ok);
  EXPECT_EQ(answer->body, "hello");
  EXPECT_EQ(answer->headers["x-mood"], "glad");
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
      {"an error with its body", Answer("404 Not Found", "no such song"), Outcome::httpError},
      {"an answer that breaks off", "HTTP/1.1 200 OK\r\nContent-Length: 99\r\n\r\nshort",
       Outcome::connectionError},
      {"an answer that is too large", Answer("200 OK", std::string(2000, 'x')), Outcome::dataError},
      {"a redirect to a local file", Answer("302 Found\r\nLocation: file:///etc/passwd", ""),
       Outcome::dataError},
  };
  for (auto& one : cases) {
    Server server({one.answer});
    auto answer = Finished(web, {.url = server.url, .maxBytes = 1000});
    EXPECT_EQ(answer->outcome, one.outcome) << one.what << ": " << answer->error;
    EXPECT_FALSE(answer->error.empty()) << one.what;
  }
  EXPECT_EQ(Finished(web, {.url = "file:///etc/passwd"})->outcome, Outcome::dataError);
  EXPECT_EQ(Finished(web, {.url = "http://127.0.0.1:1/"})->outcome, Outcome::connectionError);
  EXPECT_EQ(Finished(web, {.url = "http://127.0.0.1:1/", .headers = {{"a", "b\r\nc: d"}}})->outcome,
            Outcome::dataError);
}
