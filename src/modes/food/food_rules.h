// The rules of a food run: which song waits under which cover, and what it leaves to eat.
#pragma once
#include <optional>

#include "catalogue/song.h"
#include "engine/objects/random.h"
#include "stage/food.h"

namespace quorvel {

// Deals each song once before any of them comes again.
class SongBag {
 public:
  SongPtr Draw(const SongPtrs& all);  // none: there is nothing to sing

 private:
  SongPtrs songs_;
};

// So that every run ends: the first round feeds well, and each further one half as much. There every mistake
// costs three times as much as before.
int FoodOfRound(int round, int usual);
float CostOfMiss(int round);

SongPtrs WithoutLessons(SongPtrs songs);

float ColorDistance(const Color& one, const Color& other);
std::optional<int> FindClosestColorIndex(const std::vector<Food>& foods,
                                         const Color& target);  // the first of several

const Food& PickByWeight(const std::vector<Food>& foods, Random& dice = Dice());  // there must be one

}  // namespace quorvel
