// The drawing of a cut-out figure: its parts on one texture, how they hang together, and its poses and clips.
// Loaded from <name>.atlas.json, where y points down; here it points up, from the point that the figure
// stands on. Lengths are units of the drawing, which are pixels of the reported screen.
#pragma once
#include <map>
#include <optional>

#include "engine/draw/painter.h"
#include "engine/motion/clip.h"
#include "engine/motion/ease.h"

namespace engine {

class Rig : public Asset, public std::enable_shared_from_this<Rig> {
 public:
  // How a part is held, away from its rest.
  struct Joint {
    float turn = 0, x = 0, y = 0;
    float scaleX = 1, scaleY = 1, opacity = 1;
  };
  struct Bone {
    std::string name;
    int parent = -1;  // always stands before its children
    int slot = -1;    // parts of one slot are alternatives
    Vec2 pivot;
    Vec2 tip;  // the middle of its picture
    float depth = 1;
    float stiffness = 0, damping = 0;  // of its swing; 0: it is held firmly
  };
  struct Layer {  // in drawing order
    int bone;
    bool glow;
    std::vector<Tile> tiles{};      // of a large part only where there is something to see
    Rect area{};                    // of all tiles
    std::optional<float> mirror{};  // seen in a mirror that stands there
    bool shines = false;            // night leaves it bright
  };
  // What a pose changes, which is a small part of a figure. The rest is at rest.
  struct Pose {
    struct Move {
      int bone;
      Joint joint;
    };
    struct Pick {
      int slot, bone;  // that it shows
    };
    std::vector<Move> moves;
    std::vector<Pick> picks;
  };
  // How all parts are held at a moment.
  struct Stance {
    std::vector<Joint> joints;  // one for each bone
    std::vector<int> picks;     // one for each slot: the bone that it shows, or -1 for no wish
    explicit Stance(const Rig& rig) : joints(rig.bones.size()), picks(rig.slots.size(), -1) {}
    Stance() = default;
    void Add(const Pose& pose, float weight);        // on top of this one
    void Add(const Stance& other);                   // the same
    void Approach(const Stance& other, float part);  // a part of the way there
  };
  struct Clip : AnimationClip {
    struct Key {
      float time;
      int pose;
      Ease ease;  // of the way to the next key
    };
    const Rig* rig = nullptr;
    std::vector<Key> keys;
  };
  struct Blink {
    int slot = -1, with = -1;
    float shortest = 2, longest = 5;  // time between two
    float length = 0.12f;
  };

  std::string drawing;  // where its picture is found, too
  TexturePtr texture;
  Rect area;  // of the whole drawing
  Rect body;  // of what is drawn in it, except light
  std::vector<Bone> bones;
  std::vector<int> slots;  // the bone that each shows at rest
  std::vector<Layer> layers;
  std::vector<Pose> poses;
  std::map<std::string, int, std::less<>> poseNames;
  std::vector<Clip> clips;
  std::vector<const Clip*> always;  // played on top of everything else
  Blink blink;

  std::shared_ptr<const Clip> FindClip(std::string_view name) const;  // keeps the rig, too
  const Pose* FindPose(std::string_view name) const;
  void Sample(const Clip& clip, double time, Stance& into) const;
};
using RigPtr = std::shared_ptr<const Rig>;

}  // namespace engine
