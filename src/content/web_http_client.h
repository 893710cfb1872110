// Asks a server, and hands out how it went (core/servers/http_results.h):
//
//   Routine answer = WebHttpClient::Get(url);
//   co_await answer;
//   if (auto* success = answer.Item<HttpSuccessResult>()) Show(success->text);
#pragma once
#include <optional>

#include "core/servers/http_results.h"
#include "engine/objects/json.h"
#include "engine/objects/routine.h"
#include "engine/web/web.h"

namespace quorvel {

using Queries = std::vector<std::pair<std::string, std::string>>;  // "?name=value&...", in this order

class WebHttpClient {
 public:
  static constexpr std::size_t longestAnswer = 16 << 20;  // to a record

  // An error that the server reports is an error.
  static Routine Get(std::string url, Headers headers = {}, std::optional<Queries> queries = {},
                     std::size_t maxBytes = longestAnswer);
  // Which may be large, and take its time.
  static Routine GetFile(std::string url, std::size_t maxBytes = WebRequest().maxBytes);

  // These send a record as JSON, or a form. What a server answers to that is a success, whatever its status:
  // its text says what has become of the record.
  template <class Data>
  static Routine Put(std::string url, const Data& data, Headers headers = {}) {
    return PutText(std::move(url), ToJson(data, Layout::indented), std::move(headers));
  }
  template <class Data>
  static Routine Post(std::string url, const Data& data, Headers headers = {},
                      std::size_t maxBytes = longestAnswer) {
    return PostText(std::move(url), ToJson(data, Layout::indented), std::move(headers), maxBytes);
  }
  static Routine PostForm(std::string url, std::vector<WebRequest::Part> form, Headers headers);

 private:
  static Routine PutText(std::string url, std::string json, Headers headers);
  static Routine PostText(std::string url, std::string json, Headers headers, std::size_t maxBytes);
};

}  // namespace quorvel
