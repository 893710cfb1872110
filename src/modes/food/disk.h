// A plate of a food run. Under its cover waits a song, and once that has been sung, something to eat.
#pragma once
#include "catalogue/song.h"
#include "engine/draw/sprite.h"
#include "stage/food.h"

namespace quorvel {

class Disk : public Component {
 public:
  SongPtr song;
  Food food;       // of the song that was sung last
  int health = 0;  // that it gives back
  std::function<void(Disk&)> onClick;

  bool canOpen() const { return state_ == covered; }
  bool hasFood() const { return state_ == served; }

  void OnClick();
  void OpenAnim();
  void ShowFood();
  Routine GiveFood(Vec2 mouth);  // in the world; it flies there
  void Close();                  // over the next song

 private:
  void Created() override;

  enum { covered, open, served } state_ = covered;
  Ref<Object> diskUp;  // the cover
  Ref<Sprite> sprFood;
  Ref<Object> shine;  // behind the food
  Vec3 coverRestPosition_, foodRestPosition_;
  Vec2 foodRestScale_;

  FIELDS(Disk, Component, diskUp, sprFood, shine)
};

}  // namespace quorvel
