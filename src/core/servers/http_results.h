// What a download or a request hands out: how far it is, and at its end one of the other two.
#pragma once
#include <string>

#include "core/quorvel.h"

namespace quorvel {

struct HttpProgress {
  float progress = 0;  // 0 to 1
};
struct HttpSuccessResult {
  std::string text;        // the whole body, whether it is text or not
  bool fromCache = false;  // read from this device, not from the network
  int status = 200;        // to what was sent, a server may also answer with an error
};
struct HttpErrorResult {
  std::string message;
  int status = 0;      // of the server's answer, if there was one
  bool isSent = true;  // the server may have heard the question
};

}  // namespace quorvel
