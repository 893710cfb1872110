// What this device is called by those who built it. How late its sound is depends on it.
#pragma once
#include <string>

namespace quorvel {

std::string& DeviceModel();  // tests may name another one

}  // namespace quorvel
