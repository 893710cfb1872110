// What the player's singer can do for the player, as buttons beside the song. Fingers, the keys 1, 2 … and
// the triggers of a pad use them.
#pragma once
#include "content/skill.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"

namespace quorvel {

class MapData;

// One of them. After its use it fills up again.
class SkillItemController : public Component {
 public:
  using Use = std::function<void(const Skill&, bool begins)>;
  void Show(const Skill& of, std::string keySign, Use does);
  void OnClick();

 private:
  void Frame() override;
  void Disabled() override { End(); }
  void End();

  Ref<Image> icon, imgRefill;
  Ref<Label> countDown, extraInfo;
  Ref<Object> keyCap;  // with a label "Text"

  Skill skill;
  Use use;
  float time = 0;  // in seconds since its use, not counting pauses
  bool isInUse = false, isActing = false;

  FIELDS(SkillItemController, Component, icon, imgRefill, countDown, extraInfo, keyCap)
};

class SkillContainerController : public Component {
 private:
  void Frame() override;
  void ShowThoseOfTheSinger();

  Ref<Object> container, itemPrefab;
  std::vector<Ref<SkillItemController>> items;
  Ref<MapData> stage;  // whose player's singer they belong to

  FIELDS(SkillContainerController, Component, container, itemPrefab)
};

}  // namespace quorvel
