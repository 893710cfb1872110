// The small files beside the media tests; they are the first food of the fuzz targets too.
#pragma once
#include <filesystem>
#include <fstream>
#include <iterator>
#include <string>

inline std::string ReadMediaFile(const std::string& name) {
  std::ifstream in("tests/engine/media/files/" + name, std::ios::binary);
  return {std::istreambuf_iterator<char>(in), {}};
}
