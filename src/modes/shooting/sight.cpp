#include "modes/shooting/sight.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "core/values/game_config.h"

namespace quorvel {

static constexpr float halfWidth = 0.79f;  // of a note

float SightTolerance(float factor, float speed) {
  return std::clamp(factor * speed / GameConfig.DEFAULT_BOX_SPEED, 0.f, 1.f);
}

// Whoever aims better must not hit earlier: both begin at the same height.
static bool Meets(Vec2 sight, const NoteInSight& note, float tolerance, float reachX, float leastLength) {
  const float past = sight.y - note.at.y;
  return std::abs(sight.x - note.at.x) <= reachX && -tolerance <= past &&
         past <= std::max(leastLength, note.length);
}

bool IsSightOnNote(Vec2 sight, const NoteInSight& note, float tolerance) {
  return Meets(sight, note, tolerance, halfWidth, GameConfig.DEFAULT_BOX_SIZE / 2);
}

bool IsSightNearNote(Vec2 sight, const NoteInSight& note, float tolerance) {
  return Meets(sight, note, tolerance, halfWidth + tolerance, tolerance);
}

void SightRest::Follow(float x, float seconds) {
  constexpr float tremble = 0.15f;  // a tenth of a lane
  since_ += seconds;
  if (std::abs(x - at_) <= tremble) return;
  at_ = x;
  since_ = 0;
}

// Three frames: whoever stops on a note that is due still hits it.
bool SightRest::IsThere() const { return since_ > 0.045f; }

void BringTogether(const Notes& notes, bool isPlayersSide) {
  constexpr float together = 0.05f;  // seconds; for notes farther apart a hand has time to move
  struct Span {
    int lane;
    float end;
  };
  std::vector<Span> present;
  for (auto& note : notes) {
    if (!note->IsInPlay() || note->mustHitSection != isPlayersSide) continue;
    std::erase_if(present, [&](const Span& span) { return span.end <= note->start_time; });
    int lane = Lanes::Of(note->note_id);
    const int group = note->note_id - lane;
    if (!present.empty()) {
      const auto [least, most] = std::ranges::minmax(present, {}, &Span::lane);
      lane = std::clamp(lane, most.lane - 1, least.lane + 1);
    }
    note->note_id = group + lane;
    present.push_back({lane, std::max(note->start_time + together, note->end_time())});
  }
}

}  // namespace quorvel
