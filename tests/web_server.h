// A web server for one test, on this machine only. It answers one connection after another with a prepared
// text.
#pragma once
#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

#include <cstdlib>
#include <string>
#include <thread>
#include <vector>

class WebServer {
 public:
  explicit WebServer(std::vector<std::string> answers) {
    socket_ = socket(AF_INET, SOCK_STREAM, 0);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    if (bind(socket_, reinterpret_cast<sockaddr*>(&address), size) != 0 || listen(socket_, 4) != 0)
      std::abort();
    // The port was left at 0, so the system chose a free one. It has to be read back before the
    // url can be built.
    getsockname(socket_, reinterpret_cast<sockaddr*>(&address), &size);
    url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
    thread_ = std::thread([this, answers = std::move(answers)] {
      for (auto& answer : answers) Serve(answer);
    });
  }
  ~WebServer() {
    // Wakes the thread if it waits in accept, which then fails, and so do the calls for the
    // answers left over. Without this the join could wait for ever. The socket is closed last,
    // when the thread no longer uses it.
    shutdown(socket_, SHUT_RDWR);
    thread_.join();
    close(socket_);
  }

  static std::string Answer(const std::string& head, const std::string& body) {
    return "HTTP/1.1 " + head + "\r\nContent-Length: " + std::to_string(body.size()) +
           "\r\nConnection: close\r\n\r\n" + body;
  }

  std::string url;
  std::string asked;  // the last request

 private:
  void Serve(const std::string& answer) {
    int peer = accept(socket_, nullptr, nullptr);
    if (peer < 0) return;
    char buffer[4096];
    std::string request;
    // Content-Length is not read. A request with a body is whole when it has the blank line after
    // its head and ends with the mark.
    while (request.find("\r\n\r\n") == request.npos || !request.ends_with("|")) {  // our bodies end with |
      ssize_t size = recv(peer, buffer, sizeof buffer, 0);
      if (size <= 0) break;
      request.append(buffer, std::size_t(size));
      if (request.starts_with("GET")) break;
    }
    // Set before the answer goes out, so a client that has its answer finds its request here.
    asked = request;
    for (std::size_t sent = 0; sent < answer.size();) {
      // One call may take only part of the text, hence the loop. The flag turns a peer that has
      // gone into an error instead of a signal that would end the tests.
      ssize_t size = send(peer, answer.data() + sent, answer.size() - sent, MSG_NOSIGNAL);
      if (size <= 0) break;
      sent += std::size_t(size);
    }
    close(peer);
  }
  int socket_;
  std::thread thread_;
};
