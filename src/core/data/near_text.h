// Texts that the tables have, but for a letter.
#pragma once
#include <string>

namespace quorvel {

// "; did you mean Settings?" for "Setings". Mostly empty: what is new stands in no table yet.
std::string NearText(const std::string& text);

}  // namespace quorvel
