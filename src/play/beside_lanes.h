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
  void LeaveMiddle(const MapData& stage);  // to a bar: heads are below it, and the companion above
  void Return();                           // to where the stage has them

 private:
  void Move(const MapData& stage, CharacterRole role, Vec2 way);

  struct Home {
    Ref<Object> mark;
    Vec3 position;
  };
  std::vector<Home> homes_;
};

// Words on a stage that nothing covers, wherever the view turns.
class WordsOfSong : public Component {
 public:
  static constexpr int frameOrder = 1;  // after the view has moved

  struct Place {
    float height;   // of the screen
    float size;     // times what the stage gives them
    bool canWiden;  // nothing stands beside it in a wide window
  };
  static constexpr Place underHealth{0.856f, 0.88f, false}, underLanes{0.106f, 1.25f, true},
      underKeys{0.083f, 0.84f, true},      // that new players are shown below their lanes
      underTargets{0.122f, 0.88f, false},  // and over what is told first
      overKeys{0.29f, 0.88f, false},       // where notes rise
      underHands{0.048f, 0.66f, true};     // of the lower of two players

  void Hold(Ref<Camera> lanes, const Place& place);  // the lanes' camera shows them

 private:
  void LateFrame() override;

  Ref<Camera> lanes_;
  Place place_{};
  float size_ = 1, width_ = 0;  // that the stage gives them

  FIELDS(WordsOfSong, Component)
};

}  // namespace quorvel
