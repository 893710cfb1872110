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

// How a run grows harder. Its songs go round, from easy over normal to hard. Those with more notes forgive
// more, or beginners would fall at their first hard one and somebody who sings nothing would not. Each round
// costs four times as much as the one before: beginners eat about five plates, good singers a dozen, and in
// the end a single mistake is too much for anybody.
float CostOfMistake(int round, Difficulty difficulty);  // of the strength, which is 100 at most
int HealthOfFood(Difficulty difficulty, float speed);

SongPtrs WithoutLessons(SongPtrs songs);

float ColorDistance(const Color& one, const Color& other);
std::optional<int> FindClosestColorIndex(const std::vector<Food>& foods,
                                         const Color& target);  // the first of several

const Food& PickByWeight(const std::vector<Food>& foods, Random& dice = Dice());  // there must be one

}  // namespace quorvel
