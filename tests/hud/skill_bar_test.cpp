#include "hud/skill_bar.h"

#include "core/values/setting_controller.h"
#include "engine/objects/template.h"
#include "engine/widgets/shown.h"
#include "hud/game_ui.h"
#include "play/hits.h"
#include "play/song_by_hand.h"
#include "play/song_load.h"
#include "stage/map_data.h"

using namespace quorvel;

namespace {

class SkillBar : public SongByHand {
 protected:
  SkillBar() {
    SettingController::IsControllerEnabled = true;
    Feed({.kind = InputEvent::padCame, .id = 1, .name = "Xbox pad"});
    GameConfig.ENABLE_CHARACTER_SKILL = 1;
    game.load.Follow("player", "singer", [this]() -> Routine {
      auto& singer = Object::Make("volta", &game.mapData->Owner()).Add<Character>();
      singer.characterResource.emplace().skills = skills;
      game.mapData->myPlayer = singer;
      return {};
    });
    Object& screen = Templates::Instantiate("hud/song");
    game.gameUI = screen.Get<GameUI>();
    screen.Find("Play/Hud/Skills")->position.y = -900;  // over the lanes
  }
  void Use(InputEvent press, InputEvent release) {
    Feed(press);
    Frame();
    Feed(release);
    Frame();
  }
  void PlayOn(double seconds) { PlayTo(game.GetCurrentTimePlay() + seconds); }

  std::vector<Skill> skills;
};

Skill Of(SkillType type, int refill) {
  Skill skill;
  skill.type = type;
  skill.refillTimeInSeconds = refill;
  skill.autoPlayInSeconds = 1;
  return skill;
}

TEST_F(SkillBar, IsUsedByFingerKeyAndPadAndNoneOfThemIsAWrongPress) {
  skills = {Of(SkillType::IncreaseCoinSkill, 1), Of(SkillType::HealingSkill, 2)};
  Begin({{0.5, 0, 9}, {11, 1}});
  Frame();
  const auto button = FindShown("HealingSkill");
  ASSERT_TRUE(button);
  const std::pair<InputEvent, InputEvent> ways[] = {
      {{.kind = InputEvent::down, .position = button->at}, {.kind = InputEvent::up, .position = button->at}},
      {{.kind = InputEvent::keyDown, .id = '1'}, {.kind = InputEvent::keyUp, .id = '1'}},
      {{.kind = InputEvent::axis, .name = "Left trigger", .value = 1},
       {.kind = InputEvent::axis, .name = "Left trigger", .value = 0}}};
  for (auto& [press, release] : ways) {
    PlayOn(1.5);
    bar.SetPlayerHealth(10);
    const int misses = card.missCount;
    Use(press, release);
    EXPECT_FLOAT_EQ(bar.currentHealth, 10 + bar.MAX_HEALTH / 2);
    Use(press, release);  // while it still fills up
    EXPECT_FLOAT_EQ(bar.currentHealth, 10 + bar.MAX_HEALTH / 2);
    EXPECT_EQ(card.missCount, misses);
  }
}

TEST_F(SkillBar, EndsTheAutoPlayThatItHasBegunAndNoOther) {
  skills = {Of(SkillType::AutoPlaySkill, 5)};
  Begin({{0.5, 0, 9}, {11, 1}});
  Frame();
  Use({.kind = InputEvent::keyDown, .id = '1'}, {.kind = InputEvent::keyUp, .id = '1'});
  EXPECT_TRUE(GameConfig.AUTO_PLAY);
  PlayOn(1.2);
  EXPECT_FALSE(GameConfig.AUTO_PLAY);
  game.hits.AutoPlay();
  PlayOn(1);
  EXPECT_TRUE(GameConfig.AUTO_PLAY) << "somebody else has begun it";
}

}  // namespace
