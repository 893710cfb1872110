// Turns the layers of an SVG into pictures. The library that does it stays behind renderer.cpp.
#pragma once
#include <memory>
#include <string>

#include "svg.h"

namespace art {

class Renderer {
 public:
  Renderer(const Svg& svg, Box page, double scale);
  ~Renderer();

  Surface Page() const;  // the whole drawing

  Box Extent(const std::string& id) const;  // of its shapes on the page, without what filters add

  // One element alone, cut to what can be seen of it. `place` tells where that lies on the page.
  Surface Layer(const std::string& id, Box& place) const;

 private:
  struct Shapes;  // the drawing without its filters, to measure in
  Surface Draw(const std::string& layer, const Box& window) const;

  const Svg& svg_;
  Box page_;
  double scale_;
  std::unique_ptr<Shapes> shapes_;
};

}  // namespace art
