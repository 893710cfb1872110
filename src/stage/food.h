// What the song of a neighbour leaves on a plate.
#pragma once
#include "engine/draw/picture.h"
#include "engine/objects/reflect.h"

namespace quorvel {
using namespace engine;

struct Food : Record {
  PicturePtr foodImage;
  Color color;  // it suits the singer whose own colour is nearest

  FIELDS(Food, Record, foodImage, color)
};

}  // namespace quorvel
