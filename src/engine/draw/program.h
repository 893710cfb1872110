// Shaders as the graphics card runs them.
#pragma once
#include <string>
#include <vector>

#include "engine/draw/material.h"
#include "engine/draw/texture.h"

namespace engine {

class Program {
 public:
  Program();                               // draws plainly
  explicit Program(const Shader& shader);  // throws when the code has a fault
  ~Program();
  Program(const Program&) = delete;

  // Pixels less opaque than the cutoff are left out.
  void Use(float cutoff, const std::vector<float>& numbers = {}, const Texture* drawing = nullptr) const;

 private:
  void Link(const std::string& fragmentCode);
  unsigned name_ = 0;
  int time_ = -1, cutoff_ = -1, pixels_ = -1;
  std::vector<int> numbers_;
};

}  // namespace engine
