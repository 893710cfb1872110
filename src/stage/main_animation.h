// Plays an animation that another program has written as a texture atlas. Whoever owns it calls for each
// frame, `framerate` times a second:
//
//   animation->Init();
//   animation->PlayAnimation("Sing0");  // a label of its timeline
//   animation->UpdateTimeline();
#pragma once
#include "engine/assets/text_asset.h"
#include "engine/draw/painter.h"
#include "stage/animation_document.h"

namespace quorvel::Animate {

class MainAnimation : public Visual {
 public:
  TextPtr animationJson, spritemapJson;
  PicturePtr spritemap;

  void Init();  // reads them
  // From a label to the next one, over and over. What is no label is a state of the animator on this object
  // or below it, which then shows itself instead.
  void PlayAnimation(const std::string& name);
  void UpdateTimeline();  // shows a frame, and goes on to the next
  void HideAllSceneObjects() { shown.clear(); }
  Vec2 GetScaling() const;                               // of the whole, as the document says
  static int SpriteCount(const std::string& directory);  // pictures of an atlas that lie there
  float framerate = 0;

  FIELDS(MainAnimation, Visual, animationJson, spritemapJson, spritemap)

 private:
  struct Sprite {
    Rect uv;
    Vec2 size;
    bool rotated, glows;
  };
  struct Shown {
    const Sprite* sprite;
    Placement place;
    Color color;
    MaterialPtr material;  // that adds colours
    MaskMode mask;
  };
  struct View {  // in which a timeline is seen
    Placement place;
    FrameColorEffect color;
    MaskMode mask = MaskMode::none;
    int depth = 0;
  };

  void ShowTimeLine(const TimeLine& timeline, int frame, const View& view);
  void ShowLayer(const Layer& layer, int frame, const View& view);
  void ShowElement(const Element& element, int frame, const View& view);
  void ShowSprite(const Sprite& sprite, const View& view);
  void Draw(Painter& painter) override;

  Document document;
  std::map<std::string, Sprite> atlasSprites;
  std::vector<Shown> shown;  // the hindmost first
  int currentFrame = 0, rangeStart = 0, rangeEnd = 0;
  int steps = 0;  // that this frame has taken so far
};

}  // namespace quorvel::Animate
