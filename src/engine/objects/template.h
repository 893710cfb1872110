// Templates: object trees stored as JSON, loaded once and copied into scenes.
#pragma once
#include "object.h"

namespace engine {

class Templates {
 public:
  static Object& Load(
      const std::string& path);  // the prototype; throws with file, object and field on a fault
  static Object& Instantiate(const std::string& path, Object* parent = nullptr) {
    return Object::Copy(Load(path), parent);
  }

  static inline std::function<std::string(const std::string& path)> readText;
  static inline std::function<std::shared_ptr<Asset>(const std::string& path, const std::type_info& type)>
      loadAsset;
};

}  // namespace engine
