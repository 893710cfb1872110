// Photographs figures while they move, to judge them without starting the game. Each figure is a row of the
// picture, each column a moment:
//   example-film dance.png danceLeft,danceRight pip volta     a beat of each clip
//   example-film end.png win:2,sad:3                          the whole cast, for so many seconds
//   example-film outlines.png outlines                        its four directions, by their outlines alone
// Run it in the project's folder.
#include <algorithm>
#include <cmath>
#include <cstdio>

#include "engine/assets/assets.h"
#include "engine/draw/camera.h"
#include "engine/draw/show.h"
#include "engine/media/pictures.h"
#include "engine/motion/figure.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"

using namespace engine;

namespace {

constexpr float cellWidth = 14, cellHeight = 12;  // room for a leap; a hundred pixels of a drawing are 1
constexpr float beat = 0.5f, step = 1 / 60.f;
constexpr int stepsPerPhoto = 6;  // a long clip is seen in larger steps
constexpr int mostPhotos = 10;    // of one clip

const std::vector<std::string> cast{"pip",    "miri",   "skipper", "tock",   "hush",
                                    "volta",  "wick",   "mossop",  "drip",   "nib",
                                    "cinder", "bobbin", "fenella", "tumble", "barnacle"};

std::vector<std::string> Split(const std::string& list, char between) {
  std::vector<std::string> words(1);
  for (char sign : list)
    if (sign == between)
      words.emplace_back();
    else
      words.back() += sign;
  return words;
}

struct Take {
  std::string clip;
  float seconds = beat;
};

Take ReadTake(const std::string& text) {
  const std::vector<std::string> words = Split(text, ':');
  Take take{words[0]};
  if (words.size() > 1) take.seconds = std::stof(words[1]);
  return take;
}

Ref<Figure> Put(const std::string& name, float y) {
  Object& object = Object::Make(name);
  object.position = Vec3(0, y, 0);
  auto& figure = object.Add<Figure>();
  figure.rig = Assets::Load<Rig>("characters/" + name);
  if (!figure.rig) throw std::runtime_error("there is no figure characters/" + name);
  return figure;
}

// A film of figures below each other, put together from left to right.
class Film {
 public:
  Film(const std::vector<std::string>& names, bool isBlack)
      : pixels_(names.size() > 5 ? 12 : 24), height_(int(cellHeight) * pixels_ * int(names.size())) {
    camera_.clear = isBlack ? Color{1, .96f, .85f, 1} : Color{.42f, .36f, .68f, 1};
    camera_.target = Texture::Target(int(cellWidth) * pixels_, height_);
    camera_.size = cellHeight * float(names.size()) / 2;
    for (std::size_t row = 0; row < names.size(); ++row) {
      figures_.push_back(Put(names[row], camera_.size - cellHeight * float(row + 1) + 1));
      if (isBlack) figures_.back()->color = {0, 0, 0, 1};
    }
  }

  void Shoot(const Take& take) {
    for (auto& figure : figures_) {
      if (!figure->Has(take.clip))
        throw std::runtime_error(figure->Owner().name + " has no clip " + take.clip);
      figure->Play(take.clip);
      figure->speed = figure->Playing()->speedBy == "IdleSpeed" ? 1 / beat : 1;
    }
    const int steps = std::max(int(std::lround(take.seconds / step)), stepsPerPhoto);
    const int pause = std::max(stepsPerPhoto, steps / mostPhotos);
    for (int now = pause; now <= steps; now += pause) {
      GoOn(pause);
      Photograph();
      photos_.push_back(camera_.target->Read());
    }
  }
  void GoOn(int steps) {
    for (int i = 0; i < steps; ++i) world_.Frame(step);
  }

  Bitmap Strip() const {
    const int width = int(cellWidth) * pixels_;
    Bitmap strip(width * int(photos_.size()), height_);
    for (std::size_t column = 0; column < photos_.size(); ++column)
      for (int y = 0; y < height_; ++y)
        std::copy_n(photos_[column].At(0, y), width * 4, strip.At(int(column) * width, y));
    return strip;
  }

 private:
  World world_;
  Camera& camera_ = Object::Make("camera").Add<Camera>();
  int pixels_;  // for each unit: in a large cast, a singer stands 100 to 120 high
  int height_;
  std::vector<Ref<Figure>> figures_;
  std::vector<Bitmap> photos_;
};

}  // namespace

int main(int count, char** words) try {
  if (count < 3) {
    std::puts("example-film <picture.png> <clip>[:<seconds>],…|outlines [<figure>...]");
    return 2;
  }
  Assets::AddRoot("assets");
  Assets::AddRoot("build/content");
  const std::string what = words[2];
  const bool isBlack = what == "outlines";
  Film film(count > 3 ? std::vector<std::string>(words + 3, words + count) : cast, isBlack);
  for (const std::string& take : Split(isBlack ? "Sing0:0,Sing1:0,Sing2:0,Sing3:0" : what, ',')) {
    film.Shoot(ReadTake(take));
    if (isBlack) film.GoOn(30);  // back to rest
  }
  if (!WriteFile(words[1], EncodePng(film.Strip())))
    throw std::runtime_error(std::string("cannot write ") + words[1]);
} catch (const std::exception& error) {
  std::fprintf(stderr, "example-film: %s\n", error.what());
  return 1;
}
