// What goes wrong on purpose, wherever the path that is asked for begins so:
//
//   server.faults.Set("/maps", Fault::cut);      in a test
//   curl -d 'cut /maps' ADDRESS/faults           from outside
#pragma once
#include <functional>
#include <map>
#include <mutex>
#include <string>

#include "http.h"

namespace backend {

enum class Fault { notFound, unavailable, stall, slow, cut, empty, length, redirect, page };

class Faults {
 public:
  // `more`: the seconds that a slow answer takes or a silence lasts, or the server that a redirect leads to.
  void Set(const std::string& path, Fault fault, const std::string& more = {});
  void Clear();  // all is well again

  // The answer, and what becomes of it on its way. Some faults keep the question from being heard at all.
  Reply Answer(const Request& request, const std::function<Reply(const Request&)>& answer) const;
  Reply Command(const Request& request);  // the requests to /faults, which tell what can be said there

 private:
  struct Chosen {
    Fault fault;
    std::string more;
  };
  std::optional<Chosen> Find(const std::string& path) const;
  std::string Told() const;

  mutable std::mutex lock_;
  std::map<std::string, Chosen> chosen_;  // by path
};

}  // namespace backend
