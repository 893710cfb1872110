#include "lanes/lane_input.h"

#include <fmt/format.h>

#include "core/values/setting_controller.h"
#include "engine/draw/screen.h"
#include "lanes/board.h"
#include "lanes/board_layout.h"
#include "lanes/move_to_lane.h"
#include "lanes/note_field.h"
#include "play/game_input_manager.h"
#include "play/hits.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "play/song_by_hand.h"
#include "play/song_view.h"

using namespace quorvel;
using testing::ElementsAre;

namespace {

// One way to press lanes.
struct Device {
  const char* name;
  InputEvent::Kind down, up;
  std::array<int, 4> codes;  // fingers, keys or buttons
};
const Device devices[] = {
    {"fingers", InputEvent::down, InputEvent::up, {3, 19, 0, 7}},
    {"one finger or the mouse", InputEvent::down, InputEvent::up, {0, 0, 0, 0}},
    {"arrow keys", InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275}},
    {"letters", InputEvent::keyDown, InputEvent::keyUp, {97, 115, 119, 100}},
    {"a pad", InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14}},
};

struct Tap {
  double at;  // seconds after the song's start
  int lane;
  double length = 0.05;
};

class LaneInputTest : public SongByHand {
 protected:
  LaneInputTest() {
    SettingController::IsControllerEnabled = true;
    Feed({.kind = InputEvent::padCame, .id = 1, .name = "Xbox pad"});
  }
  void Press(const Device& device, int lane, bool isDown, int board = 0, double time = 0) {
    auto index = std::size_t(lane);
    const Board& played = *game.lanes.PlayedBoards()[std::size_t(board)];
    Feed({.kind = isDown ? device.down : device.up,
          .id = device.codes[index],
          .position = OnScreen({played.LaneX(lane), played.tapY < 0 ? -2.f : 2.f}),
          .time = time});
  }
  void Play(const Device& device, const std::vector<Tap>& taps) {
    for (auto& tap : taps) {
      PlayTo(tap.at);
      Press(device, tap.lane, true);
      PlayTo(tap.at + tap.length);
      Press(device, tap.lane, false);
    }
    PlayTo(8);
  }
};

}  // namespace

namespace {

// The same presses mean the same, whatever the boards of a scene are, and whatever the shape of the screen.
struct BoardSetup {
  const char* name;
  Vec2 screen;
  std::vector<Ref<Board>> boards;
};
constexpr Vec2 upright{1080, 1920}, wide{2520, 1080};

class Layouts : public LaneInputTest, public testing::WithParamInterface<int> {
 protected:
  ~Layouts() override { Show(upright); }
  static Board& Of(Side side, float line, float x = 0, float size = 1) {
    return MakeBoard(line, [=](Board& board) {
      board.side = side;
      board.Owner().position.x = x;
      board.Owner().scale = {size, size};
    });
  }
  static BoardSetup Make(int which) {
    switch (which) {
      case 0: return {"upright", upright, {MakeBoard(-2.9f)}};
      case 1:
        return {"with notes that rise, and hands below",
                upright,
                {MakeBoard(3.8f, [](Board& board) { board.tapArea = Place("hands", 0, -2.9f); })}};
      case 2:
        return {"beside the opponent", wide, {Of(Side::player, -2.9f, 4), Of(Side::opponent, -2.9f, -4)}};
      case 3:
        return {"on half of an upright screen",
                upright,
                {Of(Side::opponent, -2.9f, -1.4f, 0.5f), Of(Side::player, -2.9f, 1.4f, 0.5f)}};
      case 4:
        return {
            "turned round", upright, {MakeBoard(-2.9f, [](Board& board) { board.Owner().rotation = 180; })}};
      default: return {"below a second player", upright, TwoPlayers()};
    }
  }

 public:
  static void Show(Vec2 screen) {
    Screen::The().SetWindow(screen);
    Screen::The().SetOrientation(screen == wide ? Orientation::landscape : Orientation::portrait);
  }
  static std::vector<Ref<Board>> TwoPlayers() {
    Board& upper = Of(Side::opponent, 3.8f);
    upper.hands = Side::opponent;
    return {Of(Side::player, -3.8f), upper};
  }
};

}  // namespace

TEST_P(Layouts, EveryDevicePlaysTheSameSong) {
  const BoardSetup layout = Make(GetParam());
  Show(layout.screen);
  if (layout.screen == wide) game.screenShape = {16, 9};
  game.boards = layout.boards;
  for (auto& device : devices) {
    if (game.lanes.AreTwoPlaying() && device.codes[0] == 'a') continue;  // these are the other player's
    const std::string how = std::string(device.name) + ", " + layout.name;
    bar.SetPlayerHealth(15);  // the song before has left some
    Begin({{1, 0}, {1.5, 1}, {2, 2}, {2.5, 3}, {3, 0, 1}, {4.8, 1}, {5.6, 3}});
    Play(device, {{Due(1), 0},
                  {Due(1.5) + 0.1, 1},
                  {Due(2) - 0.14, 2},
                  {Due(2.5) + 0.2, 3},
                  {Due(3), 0, 1.1},
                  {Due(5.6), 2},           // the wrong lane
                  {Due(5.6) + 0.09, 3}});  // and then the right one
    EXPECT_THAT((std::vector{card.perfectCount, card.goodCount, card.coolCount, card.badCount}),
                ElementsAre(2, 2, 1, 1))
        << how;
    EXPECT_EQ(card.missCount, 2) << how;
    EXPECT_EQ(card.combo, 1) << how;
    EXPECT_EQ(card.score, 25) << how;
    EXPECT_EQ(bar.currentHealth, 15 + 5 + 1 - 2)
        << how << ": five hits, a long one, two misses; the hit after the wrong lane heals nothing";
  }
}
INSTANTIATE_TEST_SUITE_P(, Layouts, testing::Range(0, 6));

TEST_F(LaneInputTest, AHoldEndsWhenItIsLetGo) {
  for (auto& device : devices) {
    Begin({{1, 1, 2}});
    Play(device, {{Due(1), 1, 0.8}});
    EXPECT_EQ(card.score, 3 + 1 + 4) << device.name << ": 5 of 12.5 units";
    EXPECT_EQ(card.missCount, 0) << device.name;
  }
}

TEST_F(LaneInputTest, AHoldOwesNothingToTheOneBefore) {
  Begin({{1, 1, 2}, {4, 1, 2}, {7, 1, 2}, {10, 1, 2}, {13, 1, 2}});
  std::vector<int> held;
  game.onHit.Add(game, [&](const Hit& hit) {
    if (hit.kind == Hit::ended) held.push_back(hit.held);
  });
  for (auto [from, length] : {std::pair(1., 2.3), {4., 2.3}, {7., 2.3}, {10., 0.8}, {13., 0.8}}) {
    PlayTo(Due(from));
    Press(devices[0], 1, true);
    PlayTo(Due(from + length));
    Press(devices[0], 1, false);
  }
  PlayTo(Due(16));
  game.onHit.Remove(game);
  EXPECT_THAT(held, ElementsAre(8, 8, 8, 4, 4));
}

TEST_F(LaneInputTest, AHoldIsPaidAsFarAsItWasSungWhateverEndsIt) {
  struct Case {
    const char* what;
    float from, length;
    double until;
    std::function<void()> then;
    int held, pieces;
  };
  for (auto& [what, from, length, until, then, held, pieces] :
       {Case{"its own end", 1, 1.2f, 3, [] {}, 5, 5}, Case{"the song's end", 16, 3.7f, 19.9, [] {}, 15, 15},
        Case{"the song is lost", 1, 3, Due(2), [&] { game.PreGameOver(); }, 4, 12},
        Case{"half the speed on its way", 1, 4, Due(4), [&] { game.speed.ChangeSpeed(3.125f); }, 8, 8}}) {
    Begin({{from, 1, length}});
    std::vector<Hit> ends;
    game.onHit.Add(game, [&](const Hit& hit) {
      if (hit.kind == Hit::ended) ends.push_back(hit);
    });
    PlayTo(Due(from));
    Press(devices[0], 1, true);
    PlayTo(until);
    then();
    Frames(2);
    game.onHit.Remove(game);
    Press(devices[0], 1, false);
    ASSERT_EQ(ends.size(), 1u) << what;
    EXPECT_EQ(ends[0].held, held) << what;
    EXPECT_EQ(ends[0].pieces, pieces) << what;
    EXPECT_EQ(card.score, ends[0].score) << what;
  }
}

TEST_F(LaneInputTest, AKeyMeansItsLaneHoweverNearTheOthersAre) {
  for (auto& lane : game.boards[0]->lanes) lane->position.x /= 2;
  Begin({{1, 1}, {1.2, 2}});
  PlayTo(Due(1));
  Press(devices[2], 2, true);
  Frame();
  EXPECT_EQ(card.badCount, 1) << "early, but not for the other lane's note";
}

TEST_F(LaneInputTest, SaysWhatABoardLacksAndKeepsTheOthers) {
  struct Case {
    const char* says;
    std::function<void(Board&)> forget;
  };
  const Ref<Board> complete = game.boards[0];
  for (auto& [says, forget] :
       {Case{"a place for each of four \"lanes\"", [](Board& board) { board.lanes.pop_back(); }},
        Case{"\"notes\"", [](Board& board) { board.notes = nullptr; }},
        Case{"a \"line\"", [](Board& board) { board.line = nullptr; }},
        Case{"an \"exit\"", [](Board& board) { board.exit = nullptr; }},
        Case{"lanes that lead up or down", [](Board& board) { board.Owner().rotation = 90; }}}) {
    game.boards = {nullptr, MakeBoard(-2.9f, forget), complete};
    LogCapture log;
    game.lanes.CheckBoards();
    EXPECT_TRUE(log.Has(std::string("/Scene/board: a board needs ") + says)) << says;
    EXPECT_THAT(game.boards, ElementsAre(complete));
  }
  game.boards = {complete, MakeBoard(-2.9f)};
  LogCapture log;
  game.lanes.CheckBoards();
  EXPECT_TRUE(log.Has("a board needs a \"side\" whose notes go to no board before it"));
}

TEST_F(LaneInputTest, FitsAWindowThatChangesItsShapeDuringTheSong) {
  Layouts::Show(wide);
  game.screenShape = {21, 9};
  Begin({{1, 0}, {2, 1}});
  const float height = OnScreen({0, game.boards[0]->lineY}).y;
  Screen::The().SetWindow({1920, 1080});
  Play(devices[0], {{Due(1), 0}, {Due(2), 1}});
  EXPECT_EQ(card.perfectCount, 2);
  EXPECT_NEAR(OnScreen({0, game.boards[0]->lineY}).y, height, 1);
  EXPECT_NEAR(OnScreen({0, game.boards[0]->exitY}).y, -86, 1) << "notes leave below the screen";
  Layouts::Show(upright);
}

TEST_F(LaneInputTest, NotesOfASongThatWaitsMoveWithTheirLine) {
  Begin({{3, 0}});
  PlayTo(2.5);
  const BoxBase& note = *game.notes.Alive()[0];
  const float before = note.PastLine();
  game.PauseGame();
  game.boards[0]->lineHeight += 1;
  game.UpdateTapAreaPosition(0);
  Frame();
  EXPECT_NEAR(note.PastLine(), before, 0.05f);
}

TEST_F(LaneInputTest, AWideScreenHasRoomBesideAnUprightSong) {
  Layouts::Show(wide);
  Begin({{1, 0}});
  EXPECT_FLOAT_EQ(game.mainCamera->size, 5) << "as it was laid out";
  game.view.FitCameraToScreen(1, 0.625f);
  EXPECT_FLOAT_EQ(game.mainCamera->size, 4.5f) << "as for a screen of this shape";
  Layouts::Show(upright);
}

TEST_F(LaneInputTest, TheLineOfNotesThatRiseCanBeTuned) {
  GameConfig.PERFECT_LINE_POS_Y = 3;
  GameConfig.LINE_POS_Y = -2;
  game.boards = {MakeBoard(3.8f, [](Board& board) {
    board.followsSetting = true;
    board.tapArea = Place("hands", 0, -2.9f);
  })};
  Begin({{1, 0}});
  EXPECT_FLOAT_EQ(game.boards[0]->line->position.y, 3);
  EXPECT_FLOAT_EQ(game.boards[0]->tapArea->position.y, -2);
}

TEST_F(LaneInputTest, AMissedNoteDoesNotComeAgainWithAnotherOutput) {
  Begin({{3, 1}, {4, 2}});
  PlayTo(Due(3) + 0.4);
  ASSERT_EQ(card.missCount, 1);
  ASSERT_EQ(game.notes.Alive().size(), 2u);
  game.flow.ChangeOutput();
  for (int i = 0; i < 60; ++i) Frame();
  ASSERT_EQ(game.notes.Alive().size(), 1u);
  EXPECT_EQ(game.notes.Alive()[0]->lane, 2);
}

TEST_F(LaneInputTest, TakesEveryNoteOfAFastRow) {
  for (auto& device : devices) {
    Begin({{1, 1}, {1.08, 1}, {1.16, 1}, {1.24, 1}});
    Play(device, {{Due(1), 1, 0.03}, {Due(1.08), 1, 0.03}, {Due(1.16), 1, 0.03}, {Due(1.24), 1, 0.03}});
    EXPECT_EQ(card.perfectCount, 4) << device.name;
  }
}

TEST_F(LaneInputTest, FourFingersMeetAChordInOneFrame) {
  Begin({{1, 0}, {1, 1}, {1, 2}, {1, 3}});
  PlayTo(Due(1));
  for (int lane = 0; lane < 4; ++lane) Press(devices[0], lane, true);
  Frame();
  EXPECT_EQ(card.perfectCount, 4);
}

TEST_F(LaneInputTest, OnlyAPressThatHadToMeetANoteIsWrong) {
  struct Case {
    const char* what;
    double at;
    int lane, misses;
  };
  for (auto& [what, at, lane, misses] :
       {Case{"before any note is seen", 0.5, 0, 0}, Case{"beside the lane of a note", Due(3), 0, 1},
        Case{"a note that is still far away", Due(3) - 0.4, 1, 1},
        Case{"after a note that was missed", Due(3) + 0.42, 0, 0}}) {
    Begin({{3, 1}});
    PlayTo(at);
    const int before = card.missCount;
    Press(devices[0], lane, true);
    Frame();
    EXPECT_EQ(card.missCount - before, misses) << what;
    Press(devices[0], lane, false);
    Frame();
  }
}

TEST_F(LaneInputTest, AFingerSlidesIntoTheNextLane) {
  Begin({{1, 0}, {1.2, 1}, {4, 3}});
  PlayTo(Due(1));
  Press(devices[1], 0, true);
  PlayTo(Due(1.2));
  Feed({.kind = InputEvent::move, .id = 0, .position = OnScreen({laneX[1], -2})});
  Frame();
  EXPECT_EQ(card.perfectCount, 2);
  PlayTo(Due(3.8));
  Feed({.kind = InputEvent::move, .id = 0, .position = OnScreen({laneX[2], -2})});
  Frame();
  EXPECT_EQ(card.missCount, 0) << "sliding is never wrong";
}

TEST_F(LaneInputTest, NotesThatNobodyCanTakeAreNotInTheWay) {
  Begin({{1, 1}, {1.2, 1}});
  PlayTo(Due(1.1));
  game.notes.Alive()[0]->ignoreTouch = true;
  Press(devices[0], 1, true);
  Frame();
  EXPECT_TRUE(game.notes.Alive()[1]->isTouched);
}

TEST_F(LaneInputTest, SomethingInFrontKeepsTouchesFromTheNotes) {
  Begin({{1, 1}, {1.5, 1}, {2, 1}});
  auto& button = Object::Make("button").Add<Collider>();
  button.Owner().position = {laneX[1], -2};
  button.size = {1, 4};  // in front of the target, too
  PlayTo(Due(1));
  game.hits.touchDownBlockers = {button};
  Press(devices[0], 1, true);
  PlayTo(Due(1.5));
  EXPECT_EQ(card.perfectCount, 0);
  Press(devices[2], 1, true);
  Frame();
  EXPECT_EQ(card.perfectCount, 1) << "keys reach past it";
  Press(devices[2], 1, false);
  Press(devices[0], 1, false);
  PlayTo(Due(2));
  Press(devices[0], 1, true);
  Frame();
  EXPECT_EQ(card.perfectCount, 2) << "until the last finger has lifted";
}

TEST_F(LaneInputTest, TakesTheNoteUnderTheFingerBeforeOneBesideIt) {
  struct Case {
    const char* what;
    float x;
    bool isExact;
    int hits;
  };
  for (auto& [what, x, isExact, hits] :
       {Case{"on it", -0.7f, true, 1}, Case{"just beside it", 0.3f, false, 1},
        Case{"beside one that must be met exactly", 0.3f, true, 0}, Case{"too far away", 0.45f, false, 0}}) {
    Begin({{1, 1}});
    PlayTo(Due(1));
    game.notes.Alive()[0]->isMustTouchExactly = isExact;
    Feed({.kind = InputEvent::down, .id = 0, .position = OnScreen({x, -4})});
    Frame();
    EXPECT_EQ(card.combo, hits) << what;
    Feed({.kind = InputEvent::up, .id = 0, .position = OnScreen({x, -4})});
    Frame();
  }
}

TEST_F(LaneInputTest, ASongThatNobodyPlaysIsLostAndOneThatPlaysItselfIsPerfect) {
  std::vector<ChartNote> chart;
  for (int i = 0; i < 30; ++i) chart.push_back({1 + 0.4 * i, i % 4, i % 7 == 0 ? 0.3 : 0});
  Begin(chart);
  PlayTo(14);
  EXPECT_EQ(card.missCount, 15);
  EXPECT_EQ(bar.currentHealth, 0);
  EXPECT_EQ(game.result, GameResultType::LOSE);

  Begin(chart);
  game.hits.AutoPlay();
  Play(devices[2], {{Due(1.05), 0}, {Due(1.45), 1}});  // hands may go on
  PlayTo(14);
  game.hits.StopAutoPlay();
  EXPECT_EQ(card.GetRatingFC(), "SFC");
  EXPECT_EQ(card.combo, 30);
  EXPECT_EQ(bar.currentHealth, 30);
}

TEST_F(LaneInputTest, PlayersChooseTheirKeys) {
  auto& keys = JOV::GameInputManager::Instance();
  keys.SetEditorControllerMapping(1, 'j');
  keys.SetEditorControllerMapping(7, 'k');  // there is no such lane
  EXPECT_EQ(preferences.GetInt("EditorControllerMapping_1", 0), 'j');
  keys.SetAltControllerMapping(0, "a");
  keys.SetAdditionalDPadMapping(1, "b");
  keys.SetXboxDPadMapping(2, "c");
  EXPECT_EQ(
      keys.AltControllerButtonMappings()[0] + keys.AdditionalDPadMappings()[1] + keys.XboxDPadMappings()[2],
      "abc");
  keys.BringUsualKeysBack();
  keys.SetEditorControllerMapping(1, 'j');

  Begin({{1, 1}, {2, 1}, {3, 1}});
  for (auto [time, key] : {std::pair(1, 'j'), {2, 's'}, {3, 'j'}}) {
    PlayTo(Due(time));
    if (time == 3) keys.SetUseKeyboardAsController(false);
    Feed({.kind = InputEvent::keyDown, .id = key});
    Frame();
    Feed({.kind = InputEvent::keyUp, .id = key});
  }
  EXPECT_EQ(card.perfectCount, 1) << "by the key that was chosen, while that set of keys counts";
}

TEST_F(LaneInputTest, APushedStickIsAPress) {
  JOV::GameInputManager::Instance().ChooseButton(1, "Vertical-");
  Begin({{1, 1}, {2, 1, 1}});
  auto push = [&](float value) { Feed({.kind = InputEvent::axis, .name = "Vertical", .value = value}); };
  for (double time : {1, 2}) {
    PlayTo(Due(time));
    push(-0.4f);  // not far enough
    Frame();
    push(-0.8f);
    Frame();
    PlayTo(Due(time) + (time == 1 ? 0.1 : 1));
    push(0);
  }
  PlayTo(4);
  EXPECT_EQ(card.perfectCount, 2);
  EXPECT_EQ(card.missCount, 0);
}

TEST_F(LaneInputTest, ThingsSlideToALane) {
  Begin({{9, 1}});
  auto& cart = Object::Make("cart");
  cart.position = {1, 1};
  cart.scale = {2, 2};
  auto& runner = Object::Make("runner", &cart).Add<MoveToLane>();
  runner.Owner().position = {3, 4};
  runner.MoveToLaneX(3);
  EXPECT_FLOAT_EQ(runner.Owner().position.x, (laneX[3] - 1) / 2);
  EXPECT_EQ(runner.Owner().position.y, 4);
}

TEST_F(LaneInputTest, TwoPlayersEachHaveABoardKeysAndAScore) {
  game.boards = Layouts::TwoPlayers();
  const ScoreCard& theirs = game.scoring.opponentCard;
  Begin({{1, 0}, {1, 0, 0, false}, {2, 1}, {2, 1, 0, false}, {3, 2, 0, false}});
  PlayTo(Due(1));
  Press(devices[0], 0, true, 1);
  Frame();
  EXPECT_EQ(theirs.perfectCount, 1) << "by a finger on the upper board";
  EXPECT_EQ(card.combo, 0);
  PlayTo(Due(2));
  Feed({.kind = InputEvent::keyDown, .id = 's'});
  Frame();
  EXPECT_EQ(theirs.perfectCount, 2) << "by the second set of keys";
  EXPECT_EQ(card.combo, 0);
  Feed({.kind = InputEvent::keyDown, .id = 274});
  Frame();
  EXPECT_EQ(card.perfectCount, 1) << "by the first one";
  PlayTo(5);
  EXPECT_EQ(theirs.missCount, 1);
  EXPECT_EQ(card.missCount, 1) << "the first note";
  EXPECT_EQ(bar.currentHealth, 15 + 1 - 1) << "the other's mistakes cost this player nothing";
}

TEST_F(LaneInputTest, TellsOfEveryHitOnceAllIsDone) {
  std::vector<std::string> told;
  game.onHit.Add(game, [&](const Hit& hit) {
    const char* kinds[] = {"taken", "ended", "missed", "wrong press"};
    told.push_back(fmt::format("{} {}: {} points, {} of {}, {} missed", kinds[hit.kind], hit.lane, hit.score,
                               hit.held, hit.pieces, card.missCount));
  });
  Begin({{1, 0}, {2, 1, 1}, {4, 2}});
  Play(devices[0], {{Due(1), 0}, {Due(2), 1, 0.5}, {Due(4), 3}});
  EXPECT_THAT(told,
              ElementsAre("taken 0: 4 points, 1 of 1, 0 missed", "taken 1: 0 points, 0 of 4, 0 missed",
                          "ended 1: 7 points, 2 of 4, 0 missed", "wrong press 3: 0 points, 0 of 1, 1 missed",
                          "missed 2: 0 points, 1 of 1, 2 missed"));
}

// 0.5, 0.75, 0.9 and 1.5 units of the usual speed, which are 80, 120, 144 and 240 ms.
TEST_F(LaneInputTest, TheSamePressIsJudgedTheSameAtEveryFrameRateAndSpeed) {
  constexpr double offsets[] = {-0.244, -0.236, -0.148, -0.14, -0.124, -0.116, -0.084, -0.076, 0,
                                0.076,  0.084,  0.116,  0.124, 0.14,   0.148,  0.236,  0.244};
  const std::string expected =
      " - BAD BAD COOL COOL GOOD GOOD PERFECT PERFECT PERFECT GOOD GOOD COOL COOL BAD BAD -";
  std::vector<ChartNote> chart;
  for (int i = 0; i < std::ssize(offsets); ++i) chart.push_back({1. + i, i % 4});
  constexpr double frameTime = 1000;  // of every frame; only how long ago a press was counts
  std::string judged;
  game.onHit.Add(game, [&](const Hit& hit) {
    if (hit.kind == Hit::taken) judged.append(" ").append(NameOf(hit.judgement));
  });
  for (double rate : {30, 60, 144})
    for (float speed : {1.f, 1.6f})
      for (auto& device : {devices[0], devices[2]}) {
        Begin(chart);
        game.speed.ChangeSpeed(speed * GameConfig.DEFAULT_BOX_SPEED);
        judged.clear();
        const auto next = [&] { return double(game.flow.SongTime()) + 1 / rate; };
        const auto frame = [&] {
          Input::The().BeginFrame(frameTime);
          SongInPlay::Frame(1 / rate);
        };
        for (int i = 0; i < std::ssize(offsets); ++i) {
          const double at = Due(1 + i) + offsets[i];
          for (int frames = 0; next() < at; ++frames) {
            ASSERT_LT(frames, 1000) << "the song stands still";
            frame();
          }
          Press(device, i % 4, true, 0, frameTime - (next() - at));
          const std::size_t before = judged.size();
          frame();
          if (judged.size() == before) judged += " -";
          Press(device, i % 4, false);
          frame();
        }
        EXPECT_EQ(judged, expected) << device.name << " at " << rate << " frames and speed " << speed;
      }
}

TEST_F(LaneInputTest, AHitKnowsWhenItsPressWasMadeHoweverLateTheFrame) {
  Begin({{1, 0}, {2, 1}});
  std::vector<float> late;
  game.onHit.Add(game, [&](const Hit& hit) { late.push_back(hit.late); });
  PlayTo(Due(1) + 0.1);
  Feed({.kind = InputEvent::down, .id = 0, .position = OnScreen({laneX[0], -2}), .time = Input::Now() - 0.1});
  Frame();
  PlayTo(Due(2) + 0.1);
  Feed({.kind = InputEvent::keyDown, .id = 's', .time = Input::Now() - 0.1});
  Frame();
  ASSERT_EQ(late.size(), 2u);
  for (float each : late) EXPECT_LT(each, 0.03f) << "the frame was 0.1 seconds late";
}
