#include "modes/food/food_rules.h"

#include <gtest/gtest.h>

#include <set>

using namespace quorvel;

static SongPtr Named(const std::string& id) {
  return std::make_shared<Song>(id, "", id, "", true, false, true, true);
}

TEST(FoodRules, EverySongComesOnceBeforeAnyComesAgain) {
  const SongPtrs all{Named(Song::TutorialId), Named("a"), Named("b"), Named("c")};
  SongBag bag;
  for (int round = 0; round < 3; ++round) {
    std::set<std::string> dealt;
    for (int i = 0; i < 3; ++i) dealt.insert(bag.Draw(all)->id);
    EXPECT_EQ(dealt, (std::set<std::string>{"a", "b", "c"}));
  }
  EXPECT_EQ(SongBag().Draw({Named(Song::TutorialId)}), nullptr);
}

TEST(FoodRules, WhatWeighsMoreComesMoreOften) {
  std::vector<Food> foods(3);
  foods[0].weight = 0;
  foods[1].weight = 3;
  int often = 0;
  for (int i = 0; i < 400; ++i) {
    const Food& picked = PickByWeight(foods);
    EXPECT_NE(&picked, &foods[0]);
    often += &picked == &foods[1];
  }
  EXPECT_NEAR(often, 300, 50);
}

TEST(FoodRules, TheFirstOfTheNearestColoursIsTaken) {
  const std::vector<Food> foods = [] {
    std::vector<Food> made(4);
    const Color colors[] = {{1, 0, 0}, {0, 0, 1}, {0, 0, 1, 0}, {0, 1, 0}};
    for (std::size_t i = 0; i < made.size(); ++i) made[i].color = colors[i];
    return made;
  }();
  EXPECT_EQ(FindClosestColorIndex(foods, {0.1f, 0.2f, 0.9f}), 1);
  EXPECT_EQ(FindClosestColorIndex(foods, {0, 0.8f, 0.1f}), 3);
  EXPECT_FALSE(FindClosestColorIndex({}, {}));
}
