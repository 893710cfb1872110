#include "local_server.h"

#include <sstream>

#include "engine/store/files.h"

namespace backend {

LocalServer::LocalServer(Options options)
    : options_(std::move(options)),
      listener_([this](const Request& request) { return Answer(request); }, options_.port) {}

Reply LocalServer::Answer(const Request& request) {
  if (request.path == "/faults") return faults.Command(request);
  return faults.Spoil(request, File(request));
}

Reply LocalServer::File(const Request& request) const {
  if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
  std::filesystem::path path = options_.content;
  std::istringstream steps(request.path.substr(1));
  for (std::string step; std::getline(steps, step, '/'); path /= step)
    if (!engine::IsFileName(step)) return {.status = 404};
  auto content = engine::ReadFile(path);
  return content ? Reply{.body = std::move(*content)} : Reply{.status = 404, .body = "not found"};
}

}  // namespace backend
