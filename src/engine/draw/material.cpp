/*
 * Splits a shader's text into numbers and code, and keeps a value for each number in every
 * material. A place in Numbers() is also the place in values_, so the two must keep the same
 * order. Place gives the length of the list for an unknown name, and callers take that as absent.
 * The loader makes the material that a path stands for.
 */
#include "material.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>
#include <stdexcept>

#include "engine/assets/assets.h"
#include "engine/objects/log.h"

namespace engine {

namespace {

Shader::Number ReadNumber(const std::string& line) {
  std::istringstream words(line);
  std::string kind, name, equals;
  words >> kind >> name;
  if (kind != "float" || name.empty())
    throw std::runtime_error("\"" + line + "\" should read \"float name = 1;\"");
  Shader::Number number;
  number.name = name.substr(0, name.find(';'));
  // Reading "0.5;" stops at the semicolon. After "float glow;" nothing is left, so equals stays
  // empty and the usual value 0.
  if (words >> equals >> number.usual; equals != "=" && !equals.empty())
    throw std::runtime_error("\"" + line + "\" should read \"float name = 1;\"");
  return number;
}

std::size_t Place(const Shader& shader, const std::string& name) {
  auto& numbers = shader.Numbers();
  return std::ranges::find(numbers, name, &Shader::Number::name) - numbers.begin();
}

}  // namespace

Shader::Shader(std::string_view file) {
  std::istringstream lines{std::string(file)};
  std::string line;
  while (std::getline(lines, line) && line != "---")
    if (!line.empty() && !line.starts_with("//")) numbers_.push_back(ReadNumber(line));
  // Here line is "---" only if that ended the loop; the stream then stands at the start of the
  // code.
  if (line != "---") throw std::runtime_error("a shader needs a line --- between its numbers and its code");
  code_.assign(std::istreambuf_iterator<char>(lines), {});
}

Material::Material(ShaderPtr shader) : shader_(std::move(shader)) {
  for (auto& number : shader_->Numbers()) values_.push_back(number.usual);
  margin_ = Place(*shader_, "margin");
  amount_ = Place(*shader_, "amount");
}

MaterialPtr Material::Make(const std::string& shader) {
  auto shared = Assets::Load<Material>(shader);
  // Only the shader is shared: the new material starts from the usual values, whatever was set on
  // the shared one.
  return shared ? std::make_shared<Material>(shared->shader_) : nullptr;
}

float Material::Get(const std::string& name) const {
  std::size_t place = Place(*shader_, name);
  return place < values_.size() ? values_[place] : 0;
}

void Material::Set(const std::string& name, float value) {
  std::size_t place = Place(*shader_, name);
  if (place < values_.size()) {
    values_[place] = value;
  } else {
    LogWarning("a shader has no number " + name);
  }
}

static const Assets::Loader materials(typeid(Material), [](const std::string& path) {
  if (Assets::IsInBundle(path))
    throw std::runtime_error("a bundle may not bring shaders, since they are programs");
  return std::make_shared<Material>(std::make_shared<Shader>(Assets::Read(path + ".shader")));
});

}  // namespace engine
