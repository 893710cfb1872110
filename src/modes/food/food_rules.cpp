#include "modes/food/food_rules.h"

#include <cmath>

#include "engine/objects/random.h"

namespace quorvel {

SongPtrs WithoutLessons(SongPtrs songs) {
  std::erase_if(songs, [](auto& song) { return song->id == Song::TutorialId; });
  return songs;
}

SongPtr SongBag::Draw(const SongPtrs& all) {
  if (songs_.empty()) songs_ = WithoutLessons(all);
  if (songs_.empty()) return nullptr;
  const auto drawn = songs_.begin() + Dice().Int(0, int(songs_.size()));
  const SongPtr song = *drawn;
  songs_.erase(drawn);
  return song;
}

float ColorDistance(const Color& one, const Color& other) {
  return std::hypot(one.r - other.r, one.g - other.g, one.b - other.b);
}

int FindClosestColorIndex(const std::vector<Food>& foods, const Color& target) {
  const auto closest =
      std::ranges::min_element(foods, {}, [&](auto& food) { return ColorDistance(food.color, target); });
  return closest == foods.end() ? -1 : int(closest - foods.begin());
}

}  // namespace quorvel
