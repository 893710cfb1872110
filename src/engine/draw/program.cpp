/*
 * Builds programs for the graphics card from one fixed vertex stage and either the plain fragment
 * stage or a frame filled with a shader's code. Link compiles and joins the stages, then looks up
 * the common uniforms; the constructor for a shader adds the locations of its numbers in their
 * order. Use sets them by index, so its list must have that order and be no shorter. All of it
 * needs a current OpenGL context.
 */
#include "program.h"

#include <GLES3/gl3.h>

#include <cmath>
#include <stdexcept>

#include "engine/draw/window.h"
#include "engine/objects/clock.h"

namespace engine {

namespace {

// The card keeps what has z >= -w. With z = distance - 0.2 and w = distance, that means distance
// >= 0.1. Dividing by w also gives the perspective.
const char* const vertexCode = R"(#version 300 es
layout(location = 0) in vec3 corner;
layout(location = 1) in vec2 at;
layout(location = 2) in vec4 color;
layout(location = 3) in vec4 whole;
layout(location = 4) in float isPlain;
out vec2 onTexture;
out vec4 tint;
flat out vec4 picture;
flat out float plain;
void main() {
  // Nothing is drawn nearer than 0.1 units; there is no depth buffer.
  gl_Position = vec4(corner.xy, corner.z - 0.2, corner.z);
  onTexture = at;
  tint = color;
  picture = whole;
  plain = isPlain;
}
)";

// A plain quad reads white instead of the texture, so it can share a call with textured quads
// whatever is bound.
const char* const fragmentHead = R"(#version 300 es
precision highp float;
uniform sampler2D drawing;
uniform float time, cutoff;
in vec2 onTexture;
in vec4 tint;
flat in vec4 picture;
flat in float plain;
out vec4 result;
vec4 Texel(vec2 p) { return plain > 0.0 ? vec4(1) : texture(drawing, p); }
)";

const char* const plainMain = R"(
void main() {
  result = Texel(onTexture) * tint;
  if (result.a < cutoff) discard;
}
)";

// Outside its picture a quad sees nothing, not the neighbour on the atlas. A whole screen goes on at its
// edge.
const char* const materialHead = R"(
uniform vec2 pixels;
vec4 Sample(vec2 uv) {
  bool alone = picture == vec4(0, 0, 1, 1);
  bool inside = uv == clamp(uv, 0.0, 1.0);
  vec4 found = Texel(mix(picture.xy, picture.zw, clamp(uv, 0.0, 1.0)));
  return alone || inside ? found : vec4(0);
}
)";

// For a picture from 0.25 to 0.5 across a texture 400 pixels wide, size.x is 0.25 and pixel.x is 1
// / 100. The inner braces give the shader's code a scope of its own.
const char* const materialMain = R"(
void main() {
  vec2 size = picture.zw - picture.xy;
  vec2 uv = (onTexture - picture.xy) / size, pixel = 1.0 / (size * pixels);
  vec4 c = Sample(uv);
  {
%
  }
  result = c * tint;
  if (result.a < cutoff) discard;
}
)";

std::string MaterialCode(const Shader& shader) {
  std::string code = fragmentHead, main = materialMain;
  for (auto& number : shader.Numbers()) code += "uniform float " + number.name + ";\n";
  return code + materialHead + main.replace(main.find('%'), 1, shader.Code());
}

unsigned Compile(unsigned kind, const std::string& code) {
  unsigned shader = glCreateShader(kind);
  const char* text = code.c_str();
  glShaderSource(shader, 1, &text, nullptr);
  glCompileShader(shader);
  int fine = 0;
  glGetShaderiv(shader, GL_COMPILE_STATUS, &fine);
  if (fine) return shader;
  char reason[1000] = "";
  glGetShaderInfoLog(shader, sizeof reason, nullptr, reason);
  glDeleteShader(shader);
  throw std::runtime_error(reason);
}

}  // namespace

Program::Program() { Link(std::string(fragmentHead) + plainMain); }

Program::Program(const Shader& shader) {
  Link(MaterialCode(shader));
  for (auto& number : shader.Numbers()) numbers_.push_back(glGetUniformLocation(name_, number.name.c_str()));
}

Program::~Program() {
  if (Window::IsOpen()) glDeleteProgram(name_);
}

void Program::Link(const std::string& fragmentCode) {
  // The fragment stage comes first because it carries the shader's code: if it throws, no vertex
  // stage or program is left behind.
  unsigned fragment = Compile(GL_FRAGMENT_SHADER, fragmentCode);
  unsigned vertex = Compile(GL_VERTEX_SHADER, vertexCode);
  name_ = glCreateProgram();
  glAttachShader(name_, vertex);
  glAttachShader(name_, fragment);
  glLinkProgram(name_);
  // Attached stages are only marked here; they go when the program does.
  glDeleteShader(vertex);
  glDeleteShader(fragment);
  glUseProgram(name_);
  // A uniform that the program does not use gets -1, and glUniform ignores that place.
  time_ = glGetUniformLocation(name_, "time");
  cutoff_ = glGetUniformLocation(name_, "cutoff");
  pixels_ = glGetUniformLocation(name_, "pixels");
}

void Program::Use(float cutoff, const std::vector<float>& numbers, const Texture* drawing) const {
  glUseProgram(name_);
  glUniform1f(time_, float(std::fmod(Time().now, 1000)));  // small enough for smooth steps
  glUniform1f(cutoff_, cutoff);
  if (pixels_ >= 0 && drawing) glUniform2f(pixels_, float(drawing->Width()), float(drawing->Height()));
  for (std::size_t i = 0; i < numbers_.size(); ++i) glUniform1f(numbers_[i], numbers[i]);
}

}  // namespace engine
