#include "engine/objects/room.h"

#include <gtest/gtest.h>

using namespace engine;

TEST(Room, IsOneBudgetForAllStrangers) {
  Room picture = Room::ForStrangers(), film = Room::ForStrangers(), own;
  picture.Take(Room::budget / 4, 3);
  EXPECT_THROW(film.Take(Room::budget / 2), NoRoom);
  film.Take(Room::budget / 4);
  EXPECT_THROW(film.Take(1), NoRoom);
  own.Take(Room::budget);
  picture.Keep(100);
  film.Take(Room::budget / 4 * 3 - 100);
  Room moved = std::move(film);
  EXPECT_THROW(picture.Take(1), NoRoom);
  moved = {};
  picture.Take(Room::budget - 100);
}

// Their product would be a small number.
TEST(Room, IsNotTakenInByNumbersBeyondAll) {
  Room room = Room::ForStrangers();
  EXPECT_THROW(room.Take(std::uint64_t(1) << 62, 4), NoRoom);
  EXPECT_THROW(room.Take(~std::uint64_t(0), ~std::uint64_t(0)), NoRoom);
  room.Take(Room::budget);
}
