// The road of platforms that lies ahead of the ball. What the ball has left comes again at its far end.
#pragma once
#include "core/object_pool.h"
#include "modes/tiles_hop/platform.h"

namespace quorvel::TilesHop {

class LevelGenerator : public Component {
 public:
  void Init(RoadPlan& plan, float startTime, float speed);  // anew, from that second of the song on
  void Clear();
  bool IsLaid() const { return !platforms.empty(); }
  void GetNextPlatform();  // the ball has arrived at the next one, and leaves it now
  void Show(float songTime);

  Platform& From() const { return *platforms[0]; }  // that the ball has left
  Platform& To() const { return *platforms[1]; }    // that it flies to

  std::vector<Ref<Platform>> platforms;  // from the ball on
  std::vector<PicturePtr> arrows;        // by lane
  std::vector<MaterialPtr> dyes;         // of the arrows; may be none

  // Everything that the theme colours, whether it lies on the road by now or not.
  std::vector<Ref<Tinted>> Bodies() const;

 private:
  void Created() override;
  void Add(const PlatformPlan& plan);

  int platformsDrawn = 7;
  Ref<Object> platform, movingPlatform;  // templates
  ObjectPool platformPool_, movingPlatformPool_;
  RoadPlan* plan_ = nullptr;
  float speed_ = 1;  // of the ball: how much road a second takes

  FIELDS(LevelGenerator, Component, platformsDrawn, platform, movingPlatform)
};

}  // namespace quorvel::TilesHop
