#include "stage/jov_sprite_converter.h"

#include <cmath>
#include <set>
#include <stdexcept>

#include "core/read_number.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(JovSpriteConverter)

std::string JovSpriteConverter::GetAttribute(const XmlTag& node, const std::string& name,
                                             const std::string& otherwise) {
  const auto found = node.attributes.find(name);
  return found == node.attributes.end() ? otherwise : found->second;
}

float JovSpriteConverter::GetFloatAttribute(const XmlTag& node, const std::string& name, float otherwise) {
  if (!HasAttribute(node, name)) return otherwise;
  const std::string text = GetAttribute(node, name, "");
  if (const auto number = ReadNumber<float>(text); number && std::isfinite(*number)) return *number;
  throw std::runtime_error(name + " is no number: " + text);
}

// The text counts from the upper edge.
static PicturePtr Cut(const TexturePtr& texture, Rect part) {
  const float width = float(texture->Width()), height = float(texture->Height());
  auto picture = std::make_shared<Picture>();
  picture->texture = texture;
  picture->uv = {part.x / width, 1 - (part.y + part.height) / height, part.width / width,
                 part.height / height};
  picture->size = {part.width, part.height};
  picture->pivot = {0.5f, 0};
  return picture;
}

std::vector<PicturePtr> JovSpriteConverter::Convert(const TexturePtr& texture, const std::string& xmlText) {
  std::vector<PicturePtr> frames;
  std::set<std::pair<float, float>> seen;
  for (const XmlTag& node : ReadXmlTags(xmlText)) {
    if (node.name != "SubTexture") continue;
    Log(GetAttribute(node, "name", ""));
    auto number = [&](const char* name) { return GetFloatAttribute(node, name, 0); };
    const Rect part{number("x"), number("y"), number("width"), number("height")};
    if (seen.emplace(std::trunc(part.x), std::trunc(part.y)).second) frames.push_back(Cut(texture, part));
  }
  return frames;
}

void JovSpriteConverter::Started() {
  if (texture && textAsset && spriteRenderer) Run(Play(Convert(texture->texture, textAsset->text)));
}

Routine JovSpriteConverter::Play(std::vector<PicturePtr> frames) {
  for (auto& frame : frames) {
    spriteRenderer->picture = frame;
    co_await Seconds(animTime);
  }
}

}  // namespace quorvel
