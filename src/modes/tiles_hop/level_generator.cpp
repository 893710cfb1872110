/*
 * Keeps a short window of platforms ahead of the ball, taken from two pools and laid where a
 * RoadPlan says. Init fills the window, and GetNextPlatform then drops the first and adds one at
 * the far end, so the count stays the same. The plan is held by pointer and must outlive its use
 * here.
 */
#include "modes/tiles_hop/level_generator.h"

namespace quorvel::TilesHop {

REGISTER(LevelGenerator)

// All that it will ever need, so that nothing is made while the ball runs. Those behind the ball sink for a
// while.
void LevelGenerator::Created() {
  const int sinking = 8;
  // With 7 drawn this makes 16 of each kind, enough even if the whole window is of one kind.
  for (int i = 0; i <= platformsDrawn + sinking; ++i) {
    platformPool_.CreateInstance(*platform, &Owner());
    movingPlatformPool_.CreateInstance(*movingPlatform, &Owner());
  }
  platforms.reserve(std::size_t(platformsDrawn) + 1);
}

std::vector<Ref<Tinted>> LevelGenerator::Bodies() const {
  std::vector<Ref<Tinted>> bodies;
  for (auto& each : Owner().AllInChildren<Platform>(true)) bodies.push_back(each->body);
  return bodies;
}

void LevelGenerator::Clear() {
  platformPool_.ReturnAll();
  movingPlatformPool_.ReturnAll();
  platforms.clear();
}

void LevelGenerator::Init(RoadPlan& plan, float startTime, float speed) {
  Clear();
  plan_ = &plan;
  speed_ = speed;
  Add(plan.Begin(startTime));
  while (std::ssize(platforms) < platformsDrawn) Add(plan.Next(false));
}

void LevelGenerator::Add(const PlatformPlan& plan) {
  static constexpr float laneX[] = {-4, -2, 0, 2, 4};
  const Ref<Object> made = (plan.isMoving ? movingPlatformPool_ : platformPool_).Get(true);
  Platform& next = *made->Get<Platform>();
  // Without arrows the divisor is 1 and the index 0, which fails the size test below, so the
  // note's own id chooses the sprite. With 4 arrows, id 6 takes arrow 2.
  const std::size_t arrow = std::size_t(plan.NoteID()) % std::max<std::size_t>(arrows.size(), 1);
  if (!plan.noteData)
    next.SetSprite(nullptr, nullptr);
  else if (arrow < arrows.size())
    next.SetSprite(arrows[arrow], arrow < dyes.size() ? dyes[arrow] : nullptr);
  else
    next.SetSprite(plan.NoteID());
  // Time becomes road: second 3 at speed 10 lies at y 30. Show has to use the same speed, or
  // platforms and ball drift apart.
  next.Lay(plan, {laneX[plan.currentLane], plan.timePlay * speed_});
  platforms.push_back(next);
}

void LevelGenerator::GetNextPlatform() {
  Platform& left = From();
  left.Sink();
  (left.plan.isMoving ? movingPlatformPool_ : platformPool_).Return(left.Owner());
  // What was To becomes From here. The platform had to go back first, to the pool that its plan
  // names.
  platforms.erase(platforms.begin());
  Add(plan_->Next(true));
}

void LevelGenerator::Show(float songTime) {
  constexpr float horizon = 80;
  for (auto& each : platforms) {
    // At speed 10 a platform appears 8 seconds before its time.
    each->Owner().SetActive(each->Owner().position.y - songTime * speed_ < horizon);
    each->Sway(songTime);
  }
}

}  // namespace quorvel::TilesHop
