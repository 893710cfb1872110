#include "atlas.h"

#include "engine/assets/prepare.h"
#include "engine/draw/window.h"
#include "engine/media/pictures.h"
#include "engine/objects/json.h"
#include "engine/objects/log.h"
#include "engine/objects/near_word.h"

namespace engine {

namespace {

// What <name>.atlas.json says about a part, as far as pictures need it. y points down here.
struct AtlasPart : Record {
  std::string name;
  Rect rect;        // empty for a part in pieces
  float scale = 1;  // smooth parts are kept small
  Vec2 offset;
  Vec2 pivot;                 // zero: the middle
  std::vector<float> border;  // left, top, right, bottom
  FIELDS(AtlasPart, Record, name, rect, scale, offset, pivot, border)
};
struct AtlasFile : Record {
  std::string texture;
  float scale = 1;
  std::vector<AtlasPart> parts;
  FIELDS(AtlasFile, Record, texture, scale, parts)
};

Picture MakePicture(const AtlasPart& part, const Atlas& atlas) {
  Picture picture;
  Vec2 drawn = Vec2(part.rect.width, part.rect.height) * (1 / part.scale);
  picture.texture = atlas.texture;
  picture.uv = atlas.On(part.rect);
  picture.size = drawn * (1 / atlas.scale);
  if (!(part.pivot == Vec2())) {
    Vec2 pivot = (part.pivot * atlas.scale - part.offset) / drawn;
    picture.pivot = {pivot.x, 1 - pivot.y};
  }
  if (part.border.size() == 4) {
    picture.left = part.border[0];
    picture.top = part.border[1];
    picture.right = part.border[2];
    picture.bottom = part.border[3];
  }
  return picture;
}

TexturePtr LoadTexture(const std::string& file) {
  Room room = Assets::RoomFor(file);
  Bitmap pixels = DecodePicture(Assets::Open(file), room);
  return std::make_shared<Texture>(std::move(pixels), std::move(room));
}

std::shared_ptr<Atlas> LoadAtlas(const std::string& path) {
  auto file = FromJson<AtlasFile>(Assets::Read(path + ".atlas.json")).value();
  auto atlas = std::make_shared<Atlas>();
  std::string folder = path.substr(0, path.rfind('/') + 1);
  atlas->texture = LoadTexture(folder + file.texture);
  if (Window::isWanted) atlas->texture->MakeSizes();
  if (file.scale > 0) atlas->texture->density = atlas->scale = file.scale;
  for (auto& part : file.parts)
    if (part.rect.width > 0 && part.scale > 0) atlas->parts[part.name] = MakePicture(part, *atlas);
  return atlas;
}

// What is seen in place of a picture that cannot be loaded: squares in colours that nothing else has.
PicturePtr StandIn() {
  static const PicturePtr picture = [] {
    Bitmap squares(96, 96);
    for (int y = 0; y < squares.height; ++y)
      for (int x = 0; x < squares.width; ++x) {
        bool light = (x / 24 + y / 24) % 2 == 0;
        std::uint8_t* pixel = squares.At(x, y);
        pixel[0] = light ? 255 : 40;
        pixel[1] = light ? 0 : 40;
        pixel[2] = light ? 220 : 40;
        pixel[3] = 255;
      }
    return Picture::Of(std::make_shared<Texture>(std::move(squares)));
  }();
  return picture;
}

// "ui/kit", and "ui/kit/button.go" for a part of it. Parts that are often needed without the others have an
// atlas of their own: "characters/pip/icon.losing" lies on "characters/pip.icon".
std::string FindAtlas(const std::string& name) {
  const auto slash = name.rfind('/');
  const std::string drawing = name.substr(0, slash), part = slash == name.npos ? "" : name.substr(slash + 1);
  for (const std::string& path : {name, drawing + '.' + part.substr(0, part.find('.')), drawing})
    if (Assets::Has(path + ".atlas.json")) return path;
  return "";
}

PicturePtr FindPart(const std::string& path) {
  const std::string name = FindAtlas(path);
  if (name.empty()) throw std::runtime_error("there is no such picture");
  auto atlas = Assets::Load<Atlas>(name);
  if (!atlas) return StandIn();  // the atlas itself was reported
  // A drawing of a single part goes by its own name.
  if (name == path && atlas->parts.size() == 1) return atlas->Find(atlas->parts.begin()->first);
  const std::string partName = path.substr(path.rfind('/') + 1), small = "icon.";
  if (auto part = atlas->Find(partName)) return part;
  // A part of which there is no small picture stands for it.
  if (auto part = partName.starts_with(small) ? atlas->Find(partName.substr(small.size())) : nullptr)
    return part;
  std::vector<std::string_view> known;
  for (auto& [each, part] : atlas->parts) known.push_back(each);
  throw std::runtime_error("the atlas has no such picture" + DidYouMean(partName, known));
}

// A PNG without a list of parts is one picture.
std::string FindWhole(const std::string& name) {
  return Assets::Has(name + ".png") && !Assets::Has(name + ".atlas.json") ? name : "";
}

std::shared_ptr<Picture> LoadWhole(const std::string& path) {
  TexturePtr texture = LoadTexture(path + ".png");
  if (Window::isWanted) texture->MakeSizes();
  return Picture::Of(std::move(texture));
}

PicturePtr LoadPicture(const std::string& path) {
  try {
    return FindWhole(path).empty() ? FindPart(path) : LoadWhole(path);
  } catch (const std::exception& error) {
    LogError("@" + path + ": " + error.what());
    return StandIn();
  }
}

bool HandOver(const Texture& texture, HeavyAsset::Moment until) {
  return !Window::IsOpen() || texture.HandOver(until);
}

}  // namespace

bool IsStandIn(const PicturePtr& picture) { return picture == StandIn(); }

const HeavyAsset atlases(typeid(Atlas), LoadAtlas, FindAtlas, [](Asset& atlas, HeavyAsset::Moment until) {
  return HandOver(*static_cast<Atlas&>(atlas).texture, until);
});
const HeavyAsset pictures(typeid(Picture), LoadPicture, FindWhole,
                          [](Asset& picture, HeavyAsset::Moment until) {
                            return HandOver(*static_cast<Picture&>(picture).texture, until);
                          });

PicturePtr Atlas::Find(const std::string& part) {
  auto at = parts.find(part);
  return at == parts.end() ? nullptr : PicturePtr(shared_from_this(), &at->second);
}

Rect Atlas::On(const Rect& pixels) const {
  float width = float(texture->Width()), height = float(texture->Height());
  return {pixels.x / width, 1 - pixels.Top() / height, pixels.width / width, pixels.height / height};
}

}  // namespace engine
