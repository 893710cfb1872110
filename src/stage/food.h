// What the song of a neighbour leaves on a plate.
#pragma once
#include "engine/draw/picture.h"
#include "engine/objects/reflect.h"

namespace quorvel {
using namespace engine;

struct Food : Record {
  PicturePtr foodImage;
  Color color;       // it suits the singer whose own colour is nearest
  float weight = 1;  // how often it surprises somebody, beside the others

  FIELDS(Food, Record, foodImage, color, weight)
};

struct FoodList : Asset, Record {
  std::vector<Food> list;
  FIELDS(FoodList, Record, list)
};

}  // namespace quorvel
