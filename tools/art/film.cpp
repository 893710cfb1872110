#include "film.h"

#include <algorithm>
#include <cmath>
#include <fstream>
#include <stdexcept>

#include "atlas.h"
#include "draft.h"
#include "figure.h"
#include "gif.h"
#include "packing.h"
#include "rig_file.h"

namespace art {
namespace {

struct Actor {
  explicit Actor(const std::string& atlas)
      : sheet(ReadAtlas(atlas)), rig(ReadRig(ListPath(atlas), "", sheet)) {}
  const Clip& Find(const std::string& name) const {
    const Clip* clip = rig.FindClip(name);
    if (!clip) throw std::runtime_error("there is no clip " + name);
    return *clip;
  }
  Sheet sheet;
  Rig rig;
};

int FramesOf(const Clip& clip, double rate) { return std::max(int(std::lround(clip.length * rate)), 1); }

// ==== a timeline ====

constexpr double rate = 24;

// Row by row; the last row says where it lies.
Json Written(const cairo_matrix_t& place) {
  return {place.xx, place.yx, 0, 0, place.xy, place.yy, 0, 0, 0, 0, 1, 0, place.x0, place.y0, 0, 1};
}

// Light says so by its name.
std::string NameOf(const Part& part) { return part.name + (part.glow ? ".glow" : ""); }

// Counted from the figure's foot.
Json Element(const Sheet& sheet, const Part& part, const PlacedPart& placed) {
  cairo_matrix_t place = placed.place, fromFoot;
  cairo_matrix_scale(&place, 1 / sheet.scale, 1 / sheet.scale);
  cairo_matrix_init_translate(&fromFoot, -sheet.foot.x, -sheet.foot.y);
  cairo_matrix_multiply(&place, &place, &fromFoot);
  Json symbol{{"SN", part.name}, {"ST", "G"}, {"FF", 1}, {"LP", "SF"}, {"M3D", Written(place)}};
  symbol["BM"] = {{"N", NameOf(part)}, {"POS", {{"x", part.offsetX}, {"y", part.offsetY}, {"z", 0}}}};
  if (placed.opacity < 1) symbol["color"] = {{"M", "CA"}, {"AM", placed.opacity}};
  return {{"SI", std::move(symbol)}};
}

// What does not change from one frame to the next is one frame that lasts longer.
void AddFrame(Json& frames, Json elements) {
  if (!frames.empty() && frames.back()["E"] == elements) {
    frames.back()["DU"] = frames.back()["DU"].get<int>() + 1;
    return;
  }
  const int index = frames.empty() ? 0 : frames.back()["I"].get<int>() + frames.back()["DU"].get<int>();
  frames.push_back({{"I", index}, {"DU", 1}, {"E", std::move(elements)}});
}

Json LayerOf(const Actor& actor, const Part& part, const std::vector<Pose>& poses) {
  const Figure figure(actor.sheet);
  Json frames = Json::array();
  for (auto& pose : poses) {
    Json elements = Json::array();
    if (const auto placed = figure.Place(part, pose)) elements.push_back(Element(actor.sheet, part, *placed));
    AddFrame(frames, std::move(elements));
  }
  return {{"LN", part.name}, {"FR", std::move(frames)}};
}

void WriteText(const std::string& path, const Json& json) {
  Draft draft(path);
  std::ofstream(draft.Path()) << json << '\n';
  draft.Publish();
}

void WriteSprites(const Sheet& sheet, const std::string& folder) {
  std::vector<Box> sizes;
  for (auto& part : sheet.parts) sizes.push_back({0, 0, part.picture.Width(), part.picture.Height()});
  const Layout layout = Pack(sizes);
  Surface page(layout.width, layout.height);
  Brush brush(page);
  Json sprites = Json::array();
  for (std::size_t i = 0; i < sizes.size(); ++i) {
    const Box& place = layout.places[i];
    brush.Put(sheet.parts[i].picture, place.x, place.y);
    sprites.push_back({{"SPRITE",
                        {{"name", NameOf(sheet.parts[i])},
                         {"x", place.x},
                         {"y", place.y},
                         {"w", place.width},
                         {"h", place.height},
                         {"rotated", false}}}});
  }
  Draft picture(folder + "/spritemap1.png");
  page.WritePng(picture.Path());
  picture.Publish();
  WriteText(folder + "/spritemap1.json", {{"ATLAS", {{"SPRITES", std::move(sprites)}}}});
}

}  // namespace

void WriteClip(const std::string& atlas, const std::string& name, double scale, const std::string& picture) {
  constexpr int delay = 6;  // hundredths of a second
  const double room = 50;   // round the drawing, for arms and jumps
  const Actor actor(atlas);
  const Clip& clip = actor.Find(name);
  const int count = FramesOf(clip, 100. / delay);
  std::vector<Surface> film;
  for (int frame = 0; frame < count; ++frame) {
    Surface& page = film.emplace_back(int((actor.sheet.width + 2 * room) * scale),
                                      int((actor.sheet.height + room) * scale));
    Brush brush(page);
    cairo_scale(brush, scale, scale);
    cairo_translate(brush, room, room);
    Figure(actor.sheet).Draw(brush, actor.rig.At(clip, clip.length * frame / count));
  }
  WriteGif(film, delay, picture);
}

void WriteTimeline(const std::string& atlas, const std::vector<std::string>& clips,
                   const std::string& folder) {
  const Actor actor(atlas);
  std::vector<Pose> poses;
  Json labels = Json::array(), layers = Json::array();
  for (auto& name : clips) {
    const Clip& clip = actor.Find(name);
    const int count = FramesOf(clip, rate);
    labels.push_back({{"N", name}, {"I", poses.size()}, {"DU", count}, {"E", Json::array()}});
    for (int frame = 0; frame < count; ++frame) poses.push_back(actor.rig.At(clip, frame / rate));
  }
  layers.push_back({{"LN", "labels"}, {"FR", std::move(labels)}});
  for (auto part = actor.sheet.parts.rbegin(); part != actor.sheet.parts.rend(); ++part)
    layers.push_back(LayerOf(actor, *part, poses));
  WriteText(folder + "/Animation.json", {{"AN", {{"SN", "figure"}, {"TL", {{"L", std::move(layers)}}}}},
                                         {"SD", {{"S", Json::array()}}},
                                         {"MD", {{"FRT", rate}}}});
  WriteSprites(actor.sheet, folder);
}

}  // namespace art
