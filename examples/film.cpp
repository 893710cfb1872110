// Photographs figures while they move, one frame after another, to judge a new character without starting the
// game:
//   example-film <folder for the frames> <clip> <seconds> <figure>...
// "sing" sings all four directions in turn. Run it in the project's folder; the frames are 1/20 second apart.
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

constexpr int width = 360, height = 480;  // pixels for each figure
constexpr float step = 1 / 60.f;
constexpr int stepsPerBeat = 30, stepsPerPhoto = 3;

Figure& Put(const std::string& name, float x) {
  Object& object = Object::Make(name);
  object.position = Vec3(x, -4.2f, 0);
  auto& figure = object.Add<Figure>();
  figure.rig = Assets::Load<Rig>("characters/" + name);
  return figure;
}

// What to do on this beat: loops go on by themselves, the rest is shown again.
void Cue(Figure& figure, const std::string& clip, int beat) {
  if (clip == "sing")
    figure.Play("Sing" + std::to_string(beat % 4));
  else if (beat == 0 || (beat % 2 == 0 && figure.Playing() && !figure.Playing()->loop))
    figure.Play(clip);
}

void Save(const Camera& camera, const std::string& folder, int photo) {
  char name[32];
  std::snprintf(name, sizeof name, "/%03d.png", photo);
  if (!WriteFile(folder + name, EncodePng(camera.target->Read())))
    throw std::runtime_error("cannot write to " + folder);
}

void CheckClip(const std::string& name, const Figure& figure, const std::string& clip) {
  if (!figure.rig) throw std::runtime_error("there is no figure characters/" + name);
  if (clip != "sing" && !figure.Has(clip)) throw std::runtime_error(name + " has no clip " + clip);
}

}  // namespace

int main(int count, char** words) try {
  if (count < 5) {
    std::puts("example-film <folder for the frames> <clip> <seconds> <figure>...");
    return 2;
  }
  std::string folder = words[1], clip = words[2];
  int steps = int(std::stof(words[3]) / step), figures = count - 4;
  Assets::AddRoot("assets");
  Assets::AddRoot("build/content");

  World world;
  auto& camera = Object::Make("camera").Add<Camera>();
  camera.clear = {.42f, .36f, .68f, 1};
  camera.target = Texture::Target(width * figures, height);
  camera.size = 4.8f;
  std::vector<Ref<Figure>> cast;
  for (int i = 0; i < figures; ++i)
    cast.push_back(Put(words[i + 4], (float(i) - float(figures - 1) / 2) * 7.2f));
  for (int i = 0; i < figures; ++i) CheckClip(words[i + 4], *cast[std::size_t(i)], clip);

  for (int now = 0; now < steps; ++now) {
    if (now % stepsPerBeat == 0)
      for (auto& figure : cast) Cue(*figure, clip, now / stepsPerBeat);
    world.Frame(step);
    Photograph();
    if (now % stepsPerPhoto == 0) Save(camera, folder, now / stepsPerPhoto);
  }
} catch (const std::exception& error) {
  std::fprintf(stderr, "example-film: %s\n", error.what());
  return 1;
}
