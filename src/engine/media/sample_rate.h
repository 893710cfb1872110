#pragma once

namespace engine {

inline constexpr int sampleRate = 48000;  // samples a second, of every clip

}  // namespace engine
