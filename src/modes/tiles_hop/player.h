// The ball. It runs along the road with the song and hops from platform to platform: hands only lead it to
// the sides. Its place follows from the time that is heard, so that no frame, pause or hitch throws it off.
#pragma once
#include "engine/draw/camera.h"
#include "engine/draw/sprite.h"
#include "engine/motion/particles.h"
#include "modes/tiles_hop/level_generator.h"
#include "play/steering.h"

namespace quorvel::TilesHop {

class Player : public Component {
 public:
  void StartMoving();
  void StopMoving();           // it falls onto the road and rolls to rest
  void Reset(float songTime);  // onto the first platform
  void Revive();               // back to the platform that it has left last

  void ReadHands();
  std::optional<int> PressedAstray() const;  // a key that leads nowhere went down in this frame
  // Up to this second of the song, or only to the next platform: then it has arrived there.
  bool MoveUntil(float songTime);
  void Land(const Platform& on);

  Vec3 At() const { return {lateralX_, Owner().position.y, -height_}; }
  float X() const { return lateralX_; }  // how far to the right of the middle of the road
  float Hand() const { return steering_.hand; }
  float DistanceTo(const Platform& platform) const { return std::abs(lateralX_ - platform.At().x); }
  float SpeedMoving = 10;  // units of the road in a second
  bool isMoving = false;

 private:
  void Frame() override;
  void Show();
  void Place();
  void Stretch(Vec2 moved);
  std::optional<float> Wanted() const;

  Ref<LevelGenerator> road;
  Ref<Camera> mainCamera;   // that sees the road
  Ref<Object> jumpingPart;  // what is seen of it, standing above the road
  Ref<Object> look;         // the picture in it, which stays upright
  Ref<Object> shadow;
  Ref<Particles> hitEffect, tail;
  float jumpHeigh = 5, baseSize = 1, scaleMultiplyer = 1;

  Steering steering_;
  float sensitivity_ = 1;
  float dragged_ = 0;      // by the finger that leads it, on the screen
  float draggedFrom_ = 0;  // where the ball was when that came down
  float songTime_ = 0;
  float lateralX_ = 0, height_ = 0;
  Vec2 lastBallPosition_;
  struct Fall {
    float speed = 0, along = 0;  // upwards, and on
  };
  std::optional<Fall> fall_;

  FIELDS(Player, Component, road, mainCamera, jumpingPart, look, shadow, hitEffect, tail, jumpHeigh, baseSize,
         scaleMultiplyer)
};

}  // namespace quorvel::TilesHop
