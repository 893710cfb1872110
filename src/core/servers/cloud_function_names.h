// The functions of a hosted platform that answer what players ask about battles, friends and each other:
// which of them answers which operation, and where they are.
#pragma once
#include <stdexcept>
#include <string>
#include <string_view>

namespace quorvel {

// A question that no server can be asked.
struct ApplicationServerException : std::runtime_error {
  using std::runtime_error::runtime_error;
};

struct CloudFunctionNames {
  static std::string functionBaseAddress();                            // ends in "/"; empty: there are none
  static std::string GetFunctionName(std::string_view operationName);  // throws for one that there is not
};

}  // namespace quorvel
