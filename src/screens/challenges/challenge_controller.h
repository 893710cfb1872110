// The road of challenges as a map: a lantern for each song that waits there. Whoever comes back from one that
// was passed sees its lantern go on, and the road light up to those that follow.
#pragma once
#include <optional>
#include <set>

#include "achievements/challenge.h"
#include "engine/widgets/scroll_view.h"
#include "ui/scenes/screens.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class LinePath;

class ChallengeAchievementItemController : public Component {
 public:
  void Show(const ChallengePtr& challenge, const ChallengeAchievementPtr& achievement, bool isLit);
  void Light();
  void OnClick();

 private:
  Ref<Image> lantern, icon;
  Ref<Object> halo;
  Ref<Label> txtTitle;
  Ref<Object> byPassIcon, collectedIcon;  // passed by an ad, and by singing
  PicturePtr lit, unlit;
  ChallengePtr challenge_;
  ChallengeAchievementPtr achievement_;

  FIELDS(ChallengeAchievementItemController, Component, lantern, icon, halo, txtTitle, byPassIcon,
         collectedIcon, lit, unlit)
};

class ChallengeItemController : public Component {
 public:
  void Show(const ChallengePtr& challenge, bool isOpen, bool isLit);
  void Light();
  void Open();

 private:
  Ref<Object> challengeAchievementContainer, challengeAchievementTemplate, lockObject;

  FIELDS(ChallengeItemController, Component, challengeAchievementContainer, challengeAchievementTemplate,
         lockObject)
};

class ChallengeController : public Page {
 public:
  void Show(const std::string& about) override;

 private:
  struct Stop {
    ChallengePtr challenge;
    Vec2 place;
    Ref<ChallengeItemController> item;
    std::optional<int> before;  // the stop from which its road comes
    Ref<LinePath> light;        // on that road, as far as it is lit
  };

  void Build();
  void Place(const ChallengePtr& challenge, std::optional<int> before, float left, float right, int row);
  void DrawRoad(Stop& stop);
  std::vector<Vec2> RoadTo(const Stop& stop, float part) const;
  bool IsTold(const BaseChallenge& challenge) const { return told_.contains(challenge.id); }
  int Latest() const;
  int LastSung() const;
  Vec2 ShowingOf(const Stop& stop) const;
  Routine LightUp();
  void LightRoad(const Stop& stop);

  std::shared_ptr<ChallengeRoadMap> challengeRoadMap;
  Ref<Object> rootContainer, singleChallengeTemplate, roadTemplate;
  Ref<Object> walker;  // stands at the latest stop, and goes on with the light
  Ref<ScrollView> scrollContainer;
  float rowHeight = 420, width = 1040, sway = 130;

  std::vector<Stop> stops_;
  // Those that the player has seen alight. It is known since the game was started, before any of them is
  // sung.
  static inline std::set<std::string> told_;
  static inline bool isAnyTold_ = false;

  FIELDS(ChallengeController, Page, challengeRoadMap, rootContainer, singleChallengeTemplate, roadTemplate,
         walker, scrollContainer, rowHeight, width, sway)
};

}  // namespace quorvel
