// Puts right what some fonts draw wrongly, so that a letter can be read in each of them.
#pragma once
#include <cstdint>

struct FT_FaceRec_;

namespace engine {

// The glyph that the face has loaded. Pictures of letters stay as they are.
void MendOutline(FT_FaceRec_* face, std::uint32_t glyph);

}  // namespace engine
