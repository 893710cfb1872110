// What a download or a request hands out once it has worked.
#pragma once
#include <string>

#include "core/quorvel.h"

namespace quorvel {

struct HttpSuccessResult {
  std::string text;        // the whole body, whether it is text or not
  bool fromCache = false;  // read from this device, not from the network
};

}  // namespace quorvel
