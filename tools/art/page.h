// A page of a gallery: what a plan asks for is hung on it, taken from the finished atlases.
//   {"atlas": "characters/pip", "pose": "right", "at": [210, 574], "scale": 0.66}   a figure, on its foot
//   {"atlas": "ui/kit", "part": "button.go", "at": [750, 90], "size": [240, 80]}     a picture, by its middle
//   {"text": "Play", "at": [750, 96], "px": 34, "colour": "#FFF6DA", "edge": ["#A8452A", 6]}
// A picture may also have a "scale", a "turn" in degrees and an "opacity"; a "size" stretches it between its
// rims. Lettering stands on its baseline, in the middle of "at" or, with "align", to the "left" or "right" of
// it.
#pragma once
#include <map>
#include <string>
#include <vector>

#include "engine/objects/reflect.h"
#include "part.h"
#include "rig_file.h"

namespace art {

struct Edge : engine::Record {  // of letters
  std::string colour;
  double width = 0;
  FIELDS(Edge, Record, colour, width)
};

struct PageItem : engine::Record {
  std::string atlas, part, pose = "rest", text;
  std::vector<double> at, size, frame;  // a frame cuts off what is outside of it
  double scale = 1, turn = 0, opacity = 1, px = 24;
  std::string colour = "#FFF6DA", align = "middle", font;
  Edge edge;
  FIELDS(PageItem, Record, atlas, part, pose, text, at, size, frame, scale, turn, opacity, px, colour, align,
         font, edge)
};

class Page {
 public:
  Page(int width, int height, std::string content);  // `content` is the folder of the finished atlases

  void Hang(const PageItem& item);
  const Surface& Picture() const { return picture_; }
  std::vector<std::string> Atlases() const;  // that it has taken something from

 private:
  struct Atlas {
    Sheet sheet;
    Rig rig;
  };

  const Atlas& Open(const std::string& name);
  void HangFigure(const Atlas& atlas, const std::string& pose);
  void HangPart(const Atlas& atlas, const PageItem& item);
  void Write(const PageItem& item);

  std::string content_;
  std::map<std::string, Atlas> atlases_;
  Surface picture_;
  Brush brush_;
};

}  // namespace art
