// Why a sound is refused. What is no sound at all is a plain runtime_error.
#pragma once
#include <stdexcept>

namespace engine {

struct SoundTooLong : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct SoundCutOff : std::runtime_error {
  using std::runtime_error::runtime_error;
};
struct SoundOfOtherKind : std::runtime_error {  // other programs may play it
  using std::runtime_error::runtime_error;
};

}  // namespace engine
