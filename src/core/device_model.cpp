#include "core/device_model.h"

#include "engine/store/files.h"

namespace quorvel {

std::string& DeviceModel() {
  static std::string model = [] {
    std::string name = engine::ReadFile("/sys/class/dmi/id/product_name").value_or("unknown");
    return name.substr(0, name.find('\n'));
  }();
  return model;
}

}  // namespace quorvel
