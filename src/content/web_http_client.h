// Asks a server, and hands out how it went (core/http_results.h):
//
//   Routine answer = WebHttpClient::Get(url);
//   co_await answer;
//   if (auto* success = answer.Item<HttpSuccessResult>()) Show(success->text);
#pragma once
#include "core/http_results.h"
#include "engine/objects/routine.h"

namespace quorvel {

class WebHttpClient {
 public:
  static Routine Get(std::string url);
};

}  // namespace quorvel
