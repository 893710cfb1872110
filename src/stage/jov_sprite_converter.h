// Plays a sheet of pictures that an XML text describes, as other tools write it for singers and stages:
//
//   <TextureAtlas><SubTexture name="idle0000" x="0" y="0" width="240" height="310"/> …
#pragma once
#include "core/quorvel.h"
#include "core/xml_tags.h"
#include "engine/assets/text_asset.h"
#include "engine/draw/sprite.h"

namespace quorvel {

class JovSpriteConverter : public Component {
 public:
  // A picture for each part, on its feet. A frame that is listed again is taken once. Throws where the text
  // is damaged.
  static std::vector<PicturePtr> Convert(const TexturePtr& texture, const std::string& xmlText);

  static bool HasAttribute(const XmlTag& node, const std::string& name) {
    return node.attributes.contains(name);
  }
  static std::string GetAttribute(const XmlTag& node, const std::string& name, const std::string& otherwise);
  static float GetFloatAttribute(const XmlTag& node, const std::string& name, float otherwise);

 private:
  void Started() override;
  Routine Play(std::vector<PicturePtr> frames);  // once: the last one stays

  Ref<Sprite> spriteRenderer;
  PicturePtr texture;
  TextPtr textAsset;
  float animTime = 0.1f;  // seconds for each frame

  FIELDS(JovSpriteConverter, Component, spriteRenderer, texture, textAsset, animTime)
};

}  // namespace quorvel
