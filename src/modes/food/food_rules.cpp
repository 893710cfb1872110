/*
 * Works out songs, costs and food for a run. SongBag keeps the songs still to be drawn between
 * calls; the functions below it reckon from what they are given.
 */
#include "modes/food/food_rules.h"

#include <algorithm>
#include <cmath>

#include "core/data/data_asset.h"
#include "core/values/game_config.h"
#include "engine/objects/place_in.h"
#include "engine/objects/random.h"

namespace quorvel {

static const DataFiles<FoodList> menu("food/foods");

SongPtrs WithoutLessons(SongPtrs songs) {
  std::erase_if(songs, [](auto& song) { return song->id == Song::TutorialId; });
  return songs;
}

SongPtr SongBag::Draw(const SongPtrs& all) {
  // The list is looked at only when the bag is empty, so a changed one counts from the next
  // filling on.
  if (songs_.empty()) songs_ = WithoutLessons(all);
  if (songs_.empty()) return nullptr;
  const auto drawn = songs_.begin() + Dice().Int(0, int(songs_.size()));
  const SongPtr song = *drawn;
  songs_.erase(drawn);
  return song;
}

float CostOfMistake(int round, Difficulty difficulty) {
  // An easy song costs 1 in round 0; a hard one in round 2 costs 16 / 9, about 1.8.
  return std::pow(4.f, float(round)) / std::pow(3.f, float(difficulty));
}

int HealthOfFood(Difficulty difficulty, float speed) {
  const int helpings = 3;
  // The speed is cut to a whole number: 1.9 gives as much as 1.
  return helpings * (int(difficulty) + int(speed) + GameConfig.DEFAULT_HEALTH_INCREASE_FOOD);
}

float ColorDistance(const Color& one, const Color& other) {
  return std::hypot(one.r - other.r, one.g - other.g, one.b - other.b);
}

const Food& PickByWeight(const std::vector<Food>& foods, Random& dice) {
  float all = 0;
  for (auto& food : foods) all += food.weight;
  // With weights 1 and 3, a throw of 2.5 leaves 1.5 after the first food and falls below 0 at the
  // second.
  float left = dice.Float(0, all);
  for (auto& food : foods)
    if ((left -= food.weight) < 0) return food;
  // Reached when rounding leaves a rest, or when all weights are 0.
  return foods.back();
}

std::optional<int> FindClosestColorIndex(const std::vector<Food>& foods, const Color& target) {
  const auto distance = [&](auto& food) { return ColorDistance(food.color, target); };
  return PlaceIn(foods, std::ranges::min_element(foods, {}, distance));
}

}  // namespace quorvel
