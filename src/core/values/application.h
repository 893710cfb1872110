#pragma once

namespace quorvel {

// This program, as stores and servers know it.
struct Application {
  static constexpr const char* identifier = "com.Pellacrux.jov.quorvel";
  static constexpr const char* version = "5.9.3";
};

}  // namespace quorvel
