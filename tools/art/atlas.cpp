/*
 * Packs the parts of a sheet into one PNG with a JSON list, and builds a sheet from the two again.
 * On the way out Keep cuts the parts into pieces, Arrange finds a place for each, and WriteAtlas
 * copies the pixels and lists the pieces in the same order. On the way in ReadPart takes each
 * entry of the list and ReadPicture puts its pieces together. The writing and reading functions
 * share their keys and units, so a change to one side needs the other.
 */
#include "atlas.h"

#include <cmath>
#include <fstream>
#include <map>

#include "draft.h"
#include "engine/objects/near_word.h"
#include "json_source.h"
#include "packing.h"
#include "pieces.h"
#include "rig_file.h"

namespace art {
namespace {

// What the atlas keeps of a part.
struct Kept {
  // Points into the sheet given to Keep, which must stay alive and unchanged as long as this is
  // used.
  const Part* part;
  std::vector<Piece> pieces;
};

// Without its rim, which may cut the last kept pixels in two.
Json Written(const Part& part, const Piece& piece, const Box& place) {
  // The rect is in pixels of the atlas, the offset in pixels of the scaled drawing. A piece 41
  // wide with a shrink of 2 gets a rect 20.5 wide, and the fraction is kept so that AreaOf can
  // find 41 again.
  double scale = 1. / piece.shrink;
  Json json{{"rect",
             {place.x + piece.rim, place.y + piece.rim, piece.area.width * scale, piece.area.height * scale}},
            {"offset", {part.offsetX + piece.area.x, part.offsetY + piece.area.y}}};
  // Left out at full size, where the readers fall back to 1.
  if (piece.shrink > 1) json["scale"] = scale;
  return json;
}

Json Written(const Part& part) {
  Json json{{"name", part.name}};
  // The pivot goes with the parent: a part without one is written without either.
  if (!part.parent.empty()) {
    json["parent"] = part.parent;
    json["pivot"] = {part.pivot.x, part.pivot.y};
  }
  if (!part.slot.empty()) json["slot"] = part.slot;
  if (part.depth) json["depth"] = *part.depth;
  // Asked for presence and not for value, so a border of four zeros is written too.
  if (part.border) json["border"] = *part.border;
  if (part.swing) json["swing"] = *part.swing;
  if (part.mirror) json["mirror"] = *part.mirror;
  if (part.glow) json["glow"] = true;
  return json;
}

// The area of a piece on the scaled drawing.
Box AreaOf(const Json& piece) {
  // Undoes the shrinking: a rect 20.5 wide at a scale of 0.5 is 41 wide on the drawing. Rounding
  // takes away what the division leaves over.
  double scale = piece.value("scale", 1.);
  const Json &rect = piece.at("rect"), &offset = piece.at("offset");
  return {offset.at(0), offset.at(1), int(std::lround(rect.at(2).get<double>() / scale)),
          int(std::lround(rect.at(3).get<double>() / scale))};
}

void ReadPicture(const Json& pieces, const Surface& atlas, Part& part) {
  Box all;
  // The picture becomes just as large as the box round all pieces. Pieces 20 wide at offsets 10
  // and 30 give an offset of 10 and a width of 40, and the second is put back at 20.
  for (const Json& piece : pieces) all = Union(all, AreaOf(piece));
  part.offsetX = all.x;
  part.offsetY = all.y;
  part.picture = Surface(all.width, all.height);
  for (const Json& piece : pieces) {
    Box area = AreaOf(piece);
    area.x -= all.x;
    area.y -= all.y;
    // The list holds the inverse of the shrink, so a third comes back as 3 only after rounding.
    int shrink = int(std::lround(1 / piece.value("scale", 1.)));
    PutBack(atlas, {piece["rect"].at(0), piece["rect"].at(1)}, area, shrink, part.picture);
  }
}

Part ReadPart(const Json& json, const Surface& atlas) {
  Part part;
  part.name = json.at("name").get<std::string>();
  part.parent = json.value("parent", "");
  part.slot = json.value("slot", "");
  part.glow = json.value("glow", false);
  if (json.contains("pivot")) part.pivot = {json["pivot"].at(0), json["pivot"].at(1)};
  if (json.contains("border")) part.border = json["border"].get<std::array<double, 4>>();
  if (json.contains("mirror")) part.mirror = json["mirror"].get<std::array<double, 2>>();
  // A part with a single piece has the rect and offset in its own entry, as WriteAtlas merges
  // them, so the part itself then serves as its only piece.
  ReadPicture(json.value("pieces", Json::array({json})), atlas, part);
  return part;
}

bool IsWholePage(const Sheet& sheet) {
  return sheet.parts.size() == 1 &&
         sheet.parts[0].picture.Width() == std::lround(sheet.width * sheet.scale) &&
         sheet.parts[0].picture.Height() == std::lround(sheet.height * sheet.scale);
}

// A lone picture fills its atlas, so that the PNG can also be used as it is.
std::vector<Kept> Keep(const Sheet& sheet, bool isFigure) {
  std::vector<Kept> all;
  for (const Part& part : sheet.parts) {
    // The reference holds only until the next part is added, as the vector may move its elements.
    Kept& kept = all.emplace_back(Kept{&part, {}});
    if (IsWholePage(sheet))
      kept.pieces.push_back(Whole(part.picture));
    else
      kept.pieces = Pieces(part, isFigure);
  }
  return all;
}

// Pieces that look alike, as those of a wall, lie in the atlas once.
Layout Arrange(const Sheet& sheet, const std::vector<Kept>& all) {
  std::vector<Box> sizes;
  std::map<std::vector<std::uint32_t>, std::size_t> known;
  std::vector<std::size_t> looks;  // of each piece
  for (const Kept& kept : all)
    for (const Piece& piece : kept.pieces) {
      const auto [look, isNew] = known.try_emplace(piece.picture.Pixels(), sizes.size());
      if (isNew) sizes.push_back({0, 0, piece.picture.Width(), piece.picture.Height()});
      looks.push_back(look->second);
    }
  // A whole page has one part, for which Keep made exactly one piece, so the first size is there
  // and is the size of the atlas.
  Layout layout = IsWholePage(sheet) ? Layout{sizes[0].width, sizes[0].height, sizes} : Pack(sizes);
  std::vector<Box> places;
  // From one place for each look back to one for each piece: looks 0, 1, 0 give the first place,
  // the second and the first again.
  for (std::size_t look : looks) places.push_back(layout.places[look]);
  layout.places = std::move(places);
  return layout;
}

void WriteText(const std::string& path, const Json& json) {
  std::ofstream file(path);
  file << json << '\n';
  // Closing writes out what is still buffered, so a full disk shows in the check below and not
  // after it.
  file.close();
  if (!file) throw std::runtime_error("cannot write " + path);
}

}  // namespace

void WriteAtlas(const Sheet& sheet, const Rig& rig, const std::string& output) {
  bool isFigure = !rig.poses.empty();  // everything else is named part by part, as single pictures
  std::vector<Kept> all = Keep(sheet, isFigure);
  Layout layout = Arrange(sheet, all);
  Surface atlas(layout.width, layout.height);
  Json list{{"texture", std::filesystem::path(output).filename().string() + ".png"},
            {"scale", sheet.scale},
            {"size", {sheet.width, sheet.height}},
            {"foot", {sheet.foot.x, sheet.foot.y}},
            {"parts", Json::array()}};
  // Moves on by one for each piece. This relies on the loops here running through parts and pieces
  // in the same order as those in Arrange.
  auto place = layout.places.begin();
  for (const Kept& kept : all) {
    Json part = Written(*kept.part), pieces = Json::array();
    for (const Piece& piece : kept.pieces) {
      atlas.Copy(piece.picture, place->x, place->y);
      pieces.push_back(Written(*kept.part, piece, *place++));
    }
    if (pieces.size() == 1)
      part.update(pieces[0]);
    else
      part["pieces"] = std::move(pieces);
    list["parts"].push_back(std::move(part));
  }
  list.update(Written(rig));

  // Both files are written in full before the first is published, so an error thrown while writing
  // comes before either result is put in place.
  Draft picture(output + ".png"), text(ListPath(output));
  atlas.WritePng(picture.Path());
  WriteText(text.Path(), list);
  picture.Publish();
  text.Publish();
}

static void NeedAtlas(const std::filesystem::path& output) {
  if (std::filesystem::exists(ListPath(output))) return;
  std::vector<std::string> drawings;
  std::error_code none;  // of a folder that is missing, too
  // Given an error code, a missing folder yields no files instead of throwing, and the message
  // below is still the one about the drawing.
  for (auto& file : std::filesystem::directory_iterator(output.parent_path(), none))
    if (const std::string name = file.path().filename(); name.ends_with(".atlas.json"))
      drawings.push_back(name.substr(0, name.find('.')));
  const std::string name = output.filename();
  throw std::runtime_error(
      "there is no drawing " + name +
      engine::DidYouMean(name, std::vector<std::string_view>(drawings.begin(), drawings.end())));
}

Sheet ReadAtlas(const std::string& output) {
  // Comes first, so that a mistyped name is met with a suggestion before any reading is tried.
  NeedAtlas(output);
  Json list = JsonSource(ListPath(output)).json;
  Surface atlas = Surface::ReadPng(output + ".png");
  Sheet sheet;
  sheet.width = list.at("size").at(0);
  sheet.height = list.at("size").at(1);
  sheet.scale = list.at("scale");
  sheet.foot = {list.at("foot").at(0), list.at("foot").at(1)};
  for (const Json& part : list.at("parts")) sheet.parts.push_back(ReadPart(part, atlas));
  return sheet;
}

}  // namespace art
