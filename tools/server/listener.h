// Answers web requests, each client in a thread of its own. Only programs on this machine reach it.
#pragma once
#include <atomic>
#include <functional>
#include <list>
#include <mutex>
#include <thread>

#include "http.h"

namespace backend {

class Listener {
 public:
  using Handler = std::function<Reply(const Request&)>;  // is asked one thing at a time

  explicit Listener(Handler handler, int port = 0);  // 0: any that is free. Throws when the port is taken.
  ~Listener();
  Listener(const Listener&) = delete;

  std::string url;                     // http://127.0.0.1:4711
  std::vector<Request> Asked() const;  // the latest requests, the last one at the end

 private:
  struct Client {
    int socket;
    std::thread thread;
    std::atomic<bool> isGone = false;
  };
  void Accept();
  void Serve(Client& client);
  Reply Answer(const Request& request);
  static void Close(Client& client);

  Handler handler_;
  mutable std::mutex lock_;
  std::vector<Request> asked_;
  int socket_;
  std::list<Client> clients_;
  std::thread thread_;
};

}  // namespace backend
