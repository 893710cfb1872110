#include "local_server.h"

#include "memory.h"

namespace backend {

LocalServer::LocalServer(Options options)
    : options_(std::move(options)),
      settings_(Settings::Remembered(SettingsFolder() / "servers.json")),
      content_(options_.content, quorvel::DateTime::Parse(settings_.firstDay).value(), clock.Now()),
      functions_(options_.data, content_, settings_, clock),
      listener_(
          [this](const Request& request) {
            if (request.path == "/faults") return faults.Command(request);
            if (request.path == "/clock") return clock.Command(request);
            return faults.Answer(request, [this](auto& asked) { return Answer(asked); });
          },
          options_.port) {
  if (options_.data.empty()) return;
  settings_.MoveTo(Url());
  if (!Keep(SettingsFolder() / "servers.json", settings_)) throw std::runtime_error("there is no room");
}

Reply LocalServer::Answer(const Request& request) const {
  if (!options_.data.empty())
    if (auto reply = functions_.Answer(request)) return std::move(*reply);
  if (request.method != "GET" && request.method != "HEAD") return {.status = 405};
  auto file = content_.Read(request.path, request.Header("host"));
  return file ? Reply{.body = std::move(*file)} : Reply{.status = 404, .body = "not found"};
}

}  // namespace backend
