#include "content/web_http_client.h"

#include "core/debug_log.h"
#include "engine/web/web.h"

namespace quorvel {

Routine WebHttpClient::Get(std::string url) {
  DebugLog::Log(url);
  auto answer = WebClient::The().Send({.url = url});
  while (answer->outcome == Outcome::running) {
    co_yield HttpProgress{float(answer->progress)};
    co_await NextFrame();
  }
  if (answer->outcome == Outcome::ok)
    co_yield HttpSuccessResult{std::move(answer->body)};
  else if (answer->outcome == Outcome::httpError)
    co_yield HttpErrorResult{"Protocol error, checking url again!!!"};
  else
    co_yield HttpErrorResult{"Connection error!!!"};
}

}  // namespace quorvel
