#include "listener.h"

#include <arpa/inet.h>
#include <netinet/tcp.h>
#include <sys/socket.h>
#include <sys/time.h>
#include <unistd.h>

#include <system_error>

namespace backend {

Listener::Listener(Handler handler, int port)
    : handler_(std::move(handler)), socket_(socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0)) {
  const int yes = 1;  // a port is free again as soon as its last server has ended
  setsockopt(socket_, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
  sockaddr_in address{};
  address.sin_family = AF_INET;
  address.sin_port = htons(std::uint16_t(port));
  address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
  socklen_t size = sizeof address;
  auto* name = reinterpret_cast<sockaddr*>(&address);
  if (bind(socket_, name, size) != 0 || listen(socket_, SOMAXCONN) != 0) {
    const int reason = errno;
    close(socket_);
    throw std::system_error(reason, std::generic_category(), "port " + std::to_string(port));
  }
  getsockname(socket_, name, &size);
  url = "http://127.0.0.1:" + std::to_string(ntohs(address.sin_port));
  thread_ = std::thread([this] { Accept(); });
}

Listener::~Listener() {
  shutdown(socket_, SHUT_RDWR);
  thread_.join();
  close(socket_);
  for (auto& client : clients_) {
    shutdown(client.socket, SHUT_RDWR);
    Close(client);
  }
}

std::vector<Request> Listener::Asked() const {
  std::lock_guard lock(lock_);
  return asked_;
}

void Listener::Close(Client& client) {
  client.thread.join();
  close(client.socket);
}

// However many come, and whatever they do then, there is room again when they have gone.
void Listener::Accept() {
  constexpr std::size_t most = 200;
  for (;;) {
    const int socket = accept4(socket_, nullptr, nullptr, SOCK_CLOEXEC);
    if (socket < 0 && errno == EINVAL) return;  // nobody listens any more
    std::erase_if(clients_, [](Client& client) {
      const bool isGone = client.isGone;  // it may go in this very moment
      if (isGone) Close(client);
      return isGone;
    });
    if (socket < 0) {
      std::this_thread::sleep_for(std::chrono::milliseconds(10));
    } else if (clients_.size() == most) {
      close(socket);
    } else {
      const timeval patience{.tv_sec = 60, .tv_usec = 0};
      for (int way : {SO_RCVTIMEO, SO_SNDTIMEO})
        setsockopt(socket, SOL_SOCKET, way, &patience, sizeof patience);
      const int atOnce = 1;  // or the body of an answer waits until its head has arrived
      setsockopt(socket, IPPROTO_TCP, TCP_NODELAY, &atOnce, sizeof atOnce);
      auto& client = clients_.emplace_back(socket);
      client.thread = std::thread([this, &client] { Serve(client); });
    }
  }
}

void Listener::Serve(Client& client) {
  Connection connection(client.socket);
  while (auto request = connection.Read())
    if (!connection.Write(*request, Answer(*request)) || request->Header("connection") == "close") break;
  shutdown(client.socket, SHUT_RDWR);
  client.isGone = true;
}

Reply Listener::Answer(const Request& request) {
  constexpr std::size_t kept = 200;
  std::lock_guard lock(lock_);
  if (asked_.size() == kept) asked_.erase(asked_.begin());
  asked_.push_back(request);
  asked_.back().headers.erase("playersecret");  // is for the handler alone
  return handler_(request);
}

}  // namespace backend
