#include "shared_servers.h"

#include <fcntl.h>
#include <sys/file.h>
#include <unistd.h>

#include <system_error>
#include <thread>

#include "engine/web/web.h"
#include "memory.h"

namespace backend {

namespace {

// Waits until nobody else has it, and gives it back at the end.
class Lock {
 public:
  explicit Lock(const std::filesystem::path& file)
      : file_(open(file.c_str(), O_RDWR | O_CREAT | O_CLOEXEC, 0600)) {
    int result = -1;
    do result = file_ < 0 ? -1 : flock(file_, LOCK_EX);
    while (result != 0 && errno == EINTR);
    if (result != 0) throw std::system_error(errno, std::generic_category(), file);
  }
  ~Lock() { close(file_); }
  Lock(const Lock&) = delete;

 private:
  const int file_;
};

// Only ours know their token.
bool Answer(const Settings& settings) {
  if (settings.TIME_FUNCTION_URL.empty()) return false;
  engine::WebClient web;
  const auto answer = web.Send({.url = settings.TIME_FUNCTION_URL + "/time/now",
                                .headers = {{"cloudToken", settings.TIME_TOKEN}},
                                .timeout = 3});
  while (answer->outcome == engine::Outcome::running) {
    web.Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(5));
  }
  return answer->outcome == engine::Outcome::ok && answer->body.find("utcTime") != std::string::npos;
}

int PortOf(const std::string& url) { return std::atoi(url.substr(url.rfind(':') + 1).c_str()); }

}  // namespace

SharedServers::SharedServers(LocalServer::Options options) : data_(options.data) {
  std::filesystem::create_directories(data_);
  const Lock oneAfterTheOther(data_ / "starting");
  const auto known = Remember<Settings>(data_ / "settings/servers.json");
  url_ = known.TIME_FUNCTION_URL;
  if (Answer(known)) return;
  if (!url_.empty()) options.port = PortOf(url_);
  try {
    server_.emplace(options);
  } catch (const std::system_error&) {  // somebody else has that port
    options.port = 0;
    server_.emplace(options);
  }
  url_ = server_->Url();
}

// A game that comes just now waits for the lock, finds nobody, and starts them again.
void SharedServers::WaitForLastGame() {
  if (!server_) return;
  const Lock alone(data_ / "games");
  server_.reset();
}

}  // namespace backend
