// A source drawing: an SVG whose groups with `data-part` become the parts of a figure.
//
//   <g id="head" data-part="torso" data-pivot="320 450">   hangs on the torso, turns about this point
//   data-slot="eyes"           one of several eyes            data-swing="60 6"   lags behind and swings out
//   data-depth="0.4"           moves less with the camera     data-glow="yes"     is light
//   data-border="40 40 40 40"  rims of a stretching panel     data-ink="7"        contour of its own
//
// The root element may say `data-scale` (pixels a unit), `data-ink` (contour of all parts without a slot)
// and `data-foot="x y"` (the point that stands on the floor).
#pragma once
#include <libxml/tree.h>

#include <memory>
#include <string>

#include "part.h"

namespace art {

class Drawing {
 public:
  // Reads the source and hands it everything that all drawings share (`defs`, an SVG fragment).
  Drawing(const std::string& path, const std::string& defs);

  // All parts, rendered. A drawing without parts is one part of its own size, named after the file.
  Sheet Render();

 private:
  struct Free {
    void operator()(xmlDoc* doc) const { xmlFreeDoc(doc); }
  };
  using Doc = std::unique_ptr<xmlDoc, Free>;
  using Node = xmlNode*;

  static Doc Parse(const std::string& path);
  void Share(const std::string& defs);
  void CheckNames() const;
  void CollectParts(Node node, std::vector<Part>& parts) const;
  Part Describe(Node node) const;
  std::vector<double> Numbers(Node node, const char* attribute, std::size_t count) const;
  double Number(Node node, const char* attribute, double otherwise) const;
  void CheckParents(const std::vector<Part>& parts) const;
  void RenderPart(Part& part, const Box& shape);  // `shape`: where it lies without its filters
  Surface RenderWindow(const std::string* layer, const Box& window);
  std::string Text(const Box& window);

  std::string path;
  Doc doc;
  Sheet sheet;
};

}  // namespace art
