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
};
struct HttpErrorResult {
  std::string message;
};

}  // namespace quorvel
