// A short text that two files share only if they are the same.
#pragma once
#include <string>
#include <string_view>

namespace engine {

std::string Md5(std::string_view bytes);  // 32 hexadecimal digits

}  // namespace engine
