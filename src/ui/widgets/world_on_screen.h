// A piece of the world on a screen: singers and notes below it are as large beside each other as in a song,
// and one of their units is 100 pixels.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/painter.h"

namespace quorvel {

class WorldOnScreen : public Visual {
  static constexpr float unit = 100;
  void Created() override { Owner().scale = Owner().scale * unit; }
  void Prepare(Painter& painter) override { painter.EnterWorld(); }
  void Draw(Painter&) override {}

  FIELDS(WorldOnScreen, Visual)
};

}  // namespace quorvel
