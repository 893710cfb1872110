/*
 * Sends requests and reports on them as coroutines, which yield result objects to whoever awaits
 * them. The public methods build a WebRequest and hand it to one of two routines: Fetch yields
 * progress and treats an HTTP error as an error, while Exchange yields a single result and counts
 * an HTTP error as success too. Both look at the shared answer once a frame until it stops
 * running.
 */
#include "content/web_http_client.h"

#include "core/debug_log.h"
#include "core/texts/text_utils.h"

namespace quorvel {

// The text equals "?" only until the first pair is added, which tells when to leave out the "&":
// the pairs a, 1 and b, 2 give "?a=1&b=2". An empty list still gives "?".
static std::string QueryText(const Queries& queries) {
  std::string text = "?";
  for (auto& [name, value] : queries) text += (text == "?" ? "" : "&") + name + "=" + EscapeUrl(value);
  return text;
}

// Takes the request by value, so that the coroutine owns it after the caller has returned.
static Routine Fetch(WebRequest request) {
  DebugLog::Log(WithoutSecrets(request.url));
  auto answer = WebClient::The().Send(std::move(request));
  while (answer->outcome == Outcome::running) {
    co_yield HttpProgress{float(answer->progress)};
    co_await NextFrame();
  }
  // An HTTP error passes on the server's status; without an answer the status is 0 and isSent goes
  // along instead.
  if (answer->outcome == Outcome::ok)
    co_yield HttpSuccessResult{std::move(answer->body), false, answer->status};
  else if (answer->outcome == Outcome::httpError)
    co_yield HttpErrorResult{"Protocol error, checking url again!!!", answer->status};
  else
    co_yield HttpErrorResult{"Connection error!!!", 0, answer->isSent};
}

Routine WebHttpClient::Get(std::string url, Headers headers, std::optional<Queries> queries,
                           std::size_t maxBytes) {
  if (queries) url += QueryText(*queries);
  return Fetch({.url = std::move(url), .headers = std::move(headers), .maxBytes = maxBytes});
}

Routine WebHttpClient::GetFile(std::string url, std::size_t maxBytes) {
  return Fetch({.url = std::move(url), .maxBytes = maxBytes, .timeout = 0});
}

static Routine Exchange(WebRequest request, std::string connectionError,
                        std::size_t maxBytes = WebHttpClient::longestAnswer) {
  Log(WithoutSecrets(request.url));
  // Replaces whatever limit the request came with.
  request.maxBytes = maxBytes;
  auto answer = WebClient::The().Send(std::move(request));
  while (answer->outcome == Outcome::running) co_await NextFrame();
  if (answer->outcome == Outcome::ok || answer->outcome == Outcome::httpError)
    co_yield HttpSuccessResult{std::move(answer->body), false, answer->status};
  else
    co_yield HttpErrorResult{connectionError, 0, answer->isSent};
}

Routine WebHttpClient::PutText(std::string url, std::string json, Headers headers) {
  return Exchange(
      {.method = "PUT", .url = std::move(url), .headers = std::move(headers), .body = std::move(json)},
      "Connection error");
}

Routine WebHttpClient::PostText(std::string url, std::string json, Headers headers, std::size_t maxBytes) {
  // Header names mean the same in upper and lower case, so a caller's "content-type" has to go
  // too, or the request would carry two.
  std::erase_if(headers, [](auto& header) { return TextUtils::ToLower(header.first) == "content-type"; });
  headers.emplace_back("Content-Type", "application/json");
  return Exchange(
      {.method = "POST", .url = std::move(url), .headers = std::move(headers), .body = std::move(json)},
      "Connection error!!!", maxBytes);
}

Routine WebHttpClient::PostForm(std::string url, std::vector<WebRequest::Part> form, Headers headers) {
  return Exchange(
      {.method = "POST", .url = std::move(url), .headers = std::move(headers), .parts = std::move(form)},
      "Connection error!!!");
}

}  // namespace quorvel
