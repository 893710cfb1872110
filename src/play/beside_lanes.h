// The singers of a song in a wide window. Stages are drawn for an upright one, where notes pass in front of
// them. Here they stand on both sides of the lanes, with the companion above and the words of the song below.
#pragma once
#include <vector>

#include "core/quorvel.h"
#include "engine/draw/camera.h"
#include "stage/map_data.h"

namespace quorvel {

class BesideLanes {
 public:
  // What the stage's camera sees at rest, from the middle of the lanes.
  struct Room {
    float lanes, side, top;
  };
  void Stand(const MapData& stage, const Room& room);  // whoever stands there already stays
  void Return();                                       // to where the stage has them

 private:
  void Move(const MapData& stage, CharacterRole role, Vec2 way);

  struct Home {
    Ref<Object> mark;
    Vec3 position;
  };
  std::vector<Home> homes_;
};

// Words of a stage that show below the lanes, among all that is played with.
class WordsBelowLanes : public Component {
 public:
  static constexpr int frameOrder = 1;  // after the view has moved

  void Hold(Ref<Camera> lanes);  // that sees them; none: they return to the stage

 private:
  void Created() override;
  void LateFrame() override;

  Ref<Camera> lanes_;
  float size_ = 1;  // in the world

  Vec3 home_;
  Vec2 scale_;

  FIELDS(WordsBelowLanes, Component)
};

}  // namespace quorvel
