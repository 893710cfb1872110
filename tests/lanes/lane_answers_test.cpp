#include "lanes/lane_answers.h"

#include "engine/objects/template.h"
#include "lanes/tap_area_controller.h"
#include "lanes/touch_effect.h"
#include "play/song_by_hand.h"

using namespace quorvel;

class LaneAnswersTest : public SongByHand {
 protected:
  LaneAnswersTest() {
    Object& look = Object::Make("splash", &World::The().Templates());
    look.Add<TouchEffect>().time = 0.3f;
    game.touchEffectPrefab = look;
  }
  void Press(int lane, bool down) {
    Feed({.kind = down ? InputEvent::down : InputEvent::up,
          .id = 0,
          .position = OnScreen({laneX[lane], -2.9f})});
    Frame();
  }
  std::vector<Ref<TouchEffect>> Splashes() { return game.Owner().AllInChildren<TouchEffect>(); }
};

TEST_F(LaneAnswersTest, APerfectHitSplashesAndAHoldKeepsItsSplash) {
  Begin({{1, 1}, {2, 2, 1}});
  PlayTo(Due(1));
  Press(1, true);
  ASSERT_EQ(Splashes().size(), 1);
  EXPECT_NEAR(Splashes()[0]->Owner().position.x, laneX[1], 0.01);
  Press(1, false);
  Frames(0.4);
  EXPECT_EQ(Splashes().size(), 0);

  preferences.Set("is_touch_effect_repeating", 1);
  PlayTo(Due(2));
  Press(2, true);
  const Ref<TouchEffect> held = Splashes()[0];
  PlayTo(Due(2.8));
  EXPECT_TRUE(held->Owner().IsActive()) << "it serves no other lane before its hold has ended";
  Press(2, false);
  Frames(0.4);
  EXPECT_FALSE(held->Owner().IsActive());
}

TEST_F(LaneAnswersTest, ThereIsNoSplashForWhomItDisturbs) {
  preferences.Set("is_show_note_splash", 0);
  Begin({{1, 1}});
  PlayTo(Due(1));
  Press(1, true);
  EXPECT_EQ(card.perfectCount, 1);
  EXPECT_EQ(game.Owner().AllInChildren<TouchEffect>(true).size(), 0);
}

TEST_F(LaneAnswersTest, TargetsAnswerInTheirOwnWay) {
  game.boards[0]->line = Templates::Instantiate("notes/tap-area", &game.boards[0]->Owner());
  TapAreaController& row = *game.boards[0]->line->Get<TapAreaController>();
  Frame();
  struct Case {
    const char* state;
    std::function<void()> act;
  };
  for (auto& [state, act] : {Case{"Touch", [&] { game.PlayTouchAnim(*game.boards[0], 2); }},
                             Case{"Miss", [&] { game.PlayTouchAnimMiss(*game.boards[0], 2); }},
                             Case{"LongTouch", [&] { game.StartLoopTouchAnim(*game.boards[0], 2); }},
                             Case{"EndLongTouch", [&] { game.StopLoopTouchAnime(*game.boards[0], 2); }}}) {
    act();
    Frame();
    EXPECT_EQ(row.targets[2]->State(), state);
    EXPECT_EQ(row.targets[1]->State(), "Idle");
  }
  row.sNotesLayer1[3]->order = 4;
  row.PrepareSortingOrderLayer();
  for (int twice = 0; twice < 2; ++twice) row.ChangeSortingOrderLayer1ByOffset(99 - row.SortingOrderLayer1());
  EXPECT_EQ(row.sNotesLayer1[0]->order, 99);
  EXPECT_EQ(row.sNotesLayer1[3]->order, 103);
  row.ChangeSortingOrderLayer2ByOffset(98 - row.SortingOrderLayer2());
  if (!row.sNotesLayer2.empty()) EXPECT_EQ(row.sNotesLayer2[0]->order, 98);
  row.ChangeLayer1(5);
  EXPECT_EQ(row.sNotesLayer1[3]->order, 5);
}
