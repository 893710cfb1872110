// An animation that another program has written as a texture atlas: a timeline of layers, whose frames place
// sprites and, in them, other timelines. It stands in two styles, with long keys and with short ones.
#pragma once
#include <map>
#include <optional>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/shapes.h"

namespace quorvel::Animate {

// A channel c becomes c * multiplier + offset.
struct FrameColorEffect {
  Color multiplier{1, 1, 1, 1}, offset{0, 0, 0, 0};
};
FrameColorEffect BlendColor(const FrameColorEffect& own, const FrameColorEffect& parent);

// y points down in all of it.
struct Element {
  enum Kind { sprite, movieClip, loop, playOnce, singleFrame } kind = sprite;
  std::string name;      // of the sprite or the timeline; empty: nothing stands here
  std::string instance;  // its own name: a clip that goes by it in the next frame, too, plays on
  int firstFrame = 0;    // that a graphic begins with
  int begun = 0;         // the frame in which it appeared
  Placement place;
  Vec2 position;  // of a sprite in that
  FrameColorEffect color;
};

struct Frame {
  std::string name;  // a label
  int index = 0, duration = 0;
  std::vector<Element> elements;  // the hindmost first
};

struct Layer {
  std::string name, clippedBy;  // seen only where that other layer has something
  bool isMask = false;
  std::vector<Frame> frames;

  const Frame* At(int frame) const;  // none: it is empty then
};

struct TimeLine {
  std::vector<Layer> layers;  // the topmost first
  int duration = 0;
};

struct Document {
  TimeLine main;
  std::map<std::string, TimeLine> symbols;
  Placement place;
  float framerate = 0;
};
Document ReadDocument(std::string_view json);  // of a damaged one, what can be read

struct AtlasSprite {
  std::string name;
  Rect area;             // in pixels from the upper left corner
  bool rotated = false;  // it lies there on its right side
};
std::vector<AtlasSprite> ReadSpriteMap(std::string_view json);

}  // namespace quorvel::Animate
