// Requests to the web. They run beside the game: a frame call moves them on, and nothing ever waits.
#pragma once
#include <cstdint>
#include <memory>
#include <string>
#include <string_view>
#include <utility>
#include <vector>

namespace engine {

using Headers = std::vector<std::pair<std::string, std::string>>;  // sent in this order

struct WebRequest {
  struct Part {  // of a form with files
    std::string name, content, fileName, type;
  };
  std::string method = "GET", url;
  Headers headers;
  std::string body;
  std::vector<Part> parts;  // sent instead of the body
  std::size_t maxBytes = 256u << 20;
  static inline double longest = 60;
  double timeout =
      longest;           // seconds for the whole request; 0, for large files: as long as something arrives
  double patience = 30;  // seconds without a byte, after which it counts as broken off
};

enum class Outcome {
  running,
  ok,
  httpError,        // the server answered with 400 or more; its body is kept
  connectionError,  // no answer, or one that broke off
  dataError         // refused: an address or a size that is not allowed
};

// Follow it as long as you like; letting go of it ends the request.
//
// An address may lead on to another one. What the headers say is for the server that was asked, so another
// server hears nothing of it, and nothing that was sent safely is repeated in the open.
struct WebTransfer {
  Outcome outcome = Outcome::running;
  int status = 0;
  bool isSent = false;  // some of it has left this machine: the server may have acted on it, answer or not
  std::string body, error;
  double progress = 0;  // 0 to 1, as far as the server said how much there is
  Headers headers;      // names in lower case

  std::string Header(std::string_view name) const;  // "content-type"; empty when there is none
};

class WebClient {
 public:
  WebClient();
  ~WebClient();
  WebClient(const WebClient&) = delete;
  static WebClient& The() { return *the_; }

  // while (answer->outcome == Outcome::running) co_await NextFrame();
  std::shared_ptr<WebTransfer> Send(WebRequest request);
  void Frame();

 private:
  struct Running;
  bool FollowRedirect(Running& running);
  void Finish(Running& running, int result);

  static inline WebClient* the_ = nullptr;
  void* multi_;
  std::vector<std::unique_ptr<Running>> running_;
};

std::string EscapeUrl(const std::string& text);
std::string UnescapeUrl(const std::string& text);
// For the log: whoever reads that must not be able to log in, or to fetch somebody's backup.
std::string WithoutSecrets(std::string_view url);

}  // namespace engine
