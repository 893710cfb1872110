// How quads and whole pictures are coloured: a shader with its named numbers.
#pragma once
#include <map>
#include <memory>
#include <string>

#include "engine/objects/reflect.h"

namespace engine {

class Shader;
using ShaderPtr = std::shared_ptr<Shader>;

class Material : public Asset {
 public:
  ShaderPtr shader;
  float Get(const std::string& name) const;
  void Set(const std::string& name, float value);

 private:
  friend class Renderer;
  std::map<std::string, float> values_;
};
using MaterialPtr = std::shared_ptr<Material>;

}  // namespace engine
