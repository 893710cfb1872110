// How quads and whole pictures are coloured: a shader with its named numbers.
#pragma once
#include <map>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

#include "engine/objects/reflect.h"

namespace engine {

// Masks are one for each camera: what "inside" draws shows only where something was written, "outside" only
// elsewhere. Transparent parts of a mask write nothing.
ENUM(MaskMode, none, inside, outside, write)

// A small piece of colouring code, from a file such as assets/shaders/wave.shader: first its numbers with
// their usual values, then, after a line "---", the code.
//
//   float glow = 0.5;
//   ---
//   c.rgb += glow * c.a;
//
// A number called `amount` says how much is changed: with 0 an effect on a camera is left out and costs
// nothing. The code changes `c`, the pixel so far (colours already multiplied by their opacity). It also
// knows `uv` (from 0 to 1 across the picture), `Sample(uv)`, `pixel` (the size of one pixel in uv) and `time`
// in seconds.
class Shader {
 public:
  struct Number {
    std::string name;
    float usual = 0;
  };

  explicit Shader(std::string_view file);  // throws when the file has no "---" or an unknown declaration
  const std::vector<Number>& Numbers() const { return numbers_; }
  const std::string& Code() const { return code_; }

 private:
  friend class Renderer;
  std::vector<Number> numbers_;
  std::string code_;
  mutable std::shared_ptr<class Program> program_;  // made when first drawn with
  mutable bool isFaulty_ = false;
};
using ShaderPtr = std::shared_ptr<const Shader>;

// Templates name the shader: "@shaders/wave". All that name it share one material, so what must glow alone
// takes a material of its own: Material::Make("shaders/wave").
class Material : public Asset {
 public:
  explicit Material(ShaderPtr shader);
  static std::shared_ptr<Material> Make(const std::string& shader);

  const ShaderPtr& GetShader() const { return shader_; }
  float Get(const std::string& name) const;
  void Set(const std::string& name, float value);
  bool ChangesNothing() const { return amount_ < values_.size() && values_[amount_] == 0; }

 private:
  friend class Renderer;
  ShaderPtr shader_;
  friend class ScenePainter;
  float Margin() const { return margin_ < values_.size() ? values_[margin_] : 0; }
  std::vector<float> values_;  // in the order of the shader's numbers
  std::size_t margin_, amount_;
};
using MaterialPtr = std::shared_ptr<Material>;

}  // namespace engine
