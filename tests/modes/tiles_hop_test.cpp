// What a ball meets on a song, without any scene: the notes, the road and the way from one platform to the
// next.
#include <gtest/gtest.h>

#include "core/values/game_config.h"
#include "modes/tiles_hop/hop.h"
#include "modes/tiles_hop/road_plan.h"

using namespace quorvel;
using namespace quorvel::TilesHop;

namespace {

NotePtr Note(float time, int id, bool isPlayers = true, float length = 0) {
  auto note = std::make_shared<BoxBaseData>();
  note->start_time = time;
  note->note_id = id;
  note->mustHitSection = isPlayers;
  note->length = length;
  return note;
}

NoteQueue Queue(const Notes& chart) {
  NoteQueue queue;
  queue.Take(chart);
  return queue;
}

std::vector<float> TimesOf(const NoteQueue& queue) {
  std::vector<float> times;
  for (auto& note : queue.listNotesData) times.push_back(std::round(note->start_time * 100) / 100);
  return times;
}

}  // namespace

TEST(NoteQueue, ALongNoteIsAPlatformForEachFifthOfASecond) {
  struct {
    float length;
    std::vector<float> times;
    bool isHeld;
  } cases[] = {
      {0.39f, {1}, false}, {0.4f, {1, 1.2f}, false}, {0.5f, {1, 1.2f}, true}, {0.6f, {1, 1.2f, 1.4f}, true}};
  for (auto& [length, times, isHeld] : cases) {
    const NoteQueue queue = Queue({Note(1, 2, true, length)});
    EXPECT_EQ(TimesOf(queue), times) << length;
    const NoteData &first = *queue.listNotesData.front(), &last = *queue.listNotesData.back();
    EXPECT_EQ(first.IsHeld(), isHeld) << length;
    EXPECT_FALSE(first.isCloneNote || first.isLastCloneNote);
    EXPECT_EQ(last.isCloneNote && last.isLastCloneNote, times.size() > 1);
  }
}

TEST(NoteQueue, EachSideGetsItsOwnNotesOnce) {
  NoteQueue queue =
      Queue({Note(1, 0), Note(1, 1, false), Note(1.5f, 2), Note(2, 3, false), Note(3, -1), Note(4, 1)});
  EXPECT_EQ(TimesOf(queue), (std::vector<float>{1, 1, 1.5f, 2, 4}));
  EXPECT_EQ(queue.GetNextNote(true)->note_id, 0);
  EXPECT_EQ(queue.GetNextNoteTemp(true)->note_id, 2);
  EXPECT_EQ(queue.GetOpNoteByTime(1, true), nullptr);  // not before its time has passed
  EXPECT_EQ(queue.GetOpNoteByTime(5, true)->note_id, 1);
  EXPECT_EQ(queue.GetOpNoteByTime(5, true)->note_id, 3);
  EXPECT_EQ(queue.GetOpNoteByTime(5, true), nullptr);
  queue.ReturnOpNotes(1.5f, true);  // the song goes back a little
  EXPECT_EQ(queue.GetOpNoteByTime(5, true)->note_id, 3);
  EXPECT_EQ(queue.GetNextNote(true)->note_id, 2);
  queue.SeekNoteToTime(3.5f);
  EXPECT_EQ(queue.GetOpNoteByTime(5, true), nullptr);
  EXPECT_EQ(queue.GetNextNote(true)->note_id, 1);
  EXPECT_EQ(queue.GetNextNote(true), nullptr);
  queue.SeekNoteToTime(0);
  queue.SwapData();
  EXPECT_EQ(queue.GetNextNote(true)->note_id, 1);
}

// Half-way between two, and elsewhere than both. Held notes, rests and the opponent's notes stay as they are.
TEST(NoteQueue, StepsFillTheRoadForQuickHands) {
  NoteQueue queue = Queue({Note(1, 0), Note(1.2f, 3), Note(1.6f, 1), Note(1.7f, 2, false), Note(2.4f, 3),
                           Note(4, 2, true, 0.6f)});
  queue.AddSteps();
  EXPECT_EQ(TimesOf(queue), (std::vector<float>{1, 1.2f, 1.4f, 1.6f, 1.7f, 2, 2.4f, 4, 4.2f, 4.4f}));
  EXPECT_EQ(queue.listNotesData[2]->note_id, 0);
  EXPECT_EQ(queue.listNotesData[5]->note_id, 0);
  for (std::size_t i = 0; i < queue.listNotesData.size(); ++i)
    EXPECT_EQ(queue.listNotesData[i]->noteIndex, int(i));
}

TEST(RoadPlan, NotesThatFollowTooSoonGetNoPlatform) {
  NoteQueue queue = Queue({Note(0.1f, 0), Note(1, 0), Note(1.1f, 3), Note(1.2f, 3)});
  RoadPlan plan(queue);
  EXPECT_EQ(plan.Begin(0).noteData, nullptr);
  EXPECT_FLOAT_EQ(plan.Next(false).timePlay, 1);
  EXPECT_FLOAT_EQ(plan.Next(false).timePlay, 1.2f);
  const PlatformPlan after = plan.Next(false);  // the song may go on for long
  EXPECT_FLOAT_EQ(after.timePlay, 31.2f);
  EXPECT_EQ(after.noteData, nullptr);
}

TEST(RoadPlan, ArrowsLeadToTheirSideAsFarAsThereIsTime) {
  NoteQueue none;
  RoadPlan plan(none);
  plan.TakeLaneConfig(0);
  struct {
    int lane, from, to;
    float gap;
    int least, most;
  } cases[] = {{1, 2, 2, 5, 1, 1},     {1, 1, 2, 5, 1, 1},    {2, 2, 1, 5, 2, 2},    {2, 3, 0, 0.15f, 0, 0},
               {0, 0, 3, 0.15f, 2, 2}, {0, 0, 3, 0.6f, 2, 3}, {0, 0, 3, 0.8f, 3, 4}, {3, 0, 3, 0.8f, 4, 4},
               {1, 3, 0, 0.8f, 0, 0},  {0, 0, 3, 0.1f, 1, 1}};
  for (auto& [lane, from, to, gap, least, most] : cases)
    for (int i = 0; i < 20; ++i) {
      const PlatformPlan last{std::make_shared<NoteData>(*Note(0, from)), 0, lane};
      const int next = plan.GetNextLane(last, {std::make_shared<NoteData>(*Note(gap, to)), gap});
      EXPECT_TRUE(least <= next && next <= most)
          << from << " to " << to << " in " << gap << ": lane " << next;
    }
}

TEST(RoadPlan, PlatformsSwayEverMoreLikely) {
  NoteQueue none;
  RoadPlan plan(none);
  EXPECT_FALSE(plan.IsProbabilityMovingNote(1));  // only 0 would
  EXPECT_FALSE(plan.IsProbabilityMovingNote(31));
  EXPECT_FALSE(plan.IsProbabilityMovingNote(61));
  EXPECT_FALSE(plan.IsProbabilityMovingNote(91));
  EXPECT_TRUE(plan.IsProbabilityMovingNote(99));  // the fifth always does
  EXPECT_FALSE(plan.IsProbabilityMovingNote(31));
  EXPECT_TRUE(plan.IsProbabilityMovingNote(60));
  for (int i = 0; i < 10; ++i) {
    EXPECT_FALSE(plan.IsPlatformMoving(0.4f, 9) || plan.IsPlatformMoving(9, 0.4f));  // no rest around it
    GameConfig.AUTO_PLAY = true;
    EXPECT_FALSE(plan.IsPlatformMoving(9, 9));
    GameConfig.AUTO_PLAY = false;
  }
}

TEST(Hop, ItIsAnArcOfLimitedHeight) {
  const Hop far{{0, 0}, {0, 10}}, near{{-2, 20}, {2, 23}};
  EXPECT_FLOAT_EQ(far.Height(5, 5), 4);  // not 5
  EXPECT_NEAR(near.Height(21.5f, 5), 2.5f, 1e-3f);
  for (float end : {0.f, 10.f}) EXPECT_NEAR(far.Height(end, 5), 0, 1e-3f);
  EXPECT_EQ(far.Progress(12), 1);
  EXPECT_EQ(far.Progress(-1), 0);
}

TEST(Hop, HandsLeadTheBallAsFastAtEveryFrameRate) {
  for (float rate : {30.f, 60.f, 144.f}) {
    float x = -2;
    for (int i = 0; i < int(std::lround(0.15f * rate)); ++i) x = Steered(x, 2, 1 / rate);
    EXPECT_NEAR(x, 2, TilesHopTuning::perfectDistance) << rate;  // two lanes in the shortest time there is
  }
  EXPECT_EQ(Steered(4, 8, 1), 5);
  EXPECT_FLOAT_EQ(Steered(0, 1, 1 / 60.f), 0.4f);
}

TEST(Hop, WhoeverPressesAKeyLateLandsBesideTheMiddle) {
  const auto landing = [](float early) { return JudgeLanding(2 - Steered(0, 2, early, leftByKey)); };
  EXPECT_EQ(landing(0.15f), Judgement::PERFECT);
  EXPECT_NE(landing(0.05f), Judgement::PERFECT);
  EXPECT_LE(4 - Steered(0, 4, TilesHopTuning::minPlatformGap, leftByKey), TilesHopTuning::perfectDistance)
      << "no key can be pressed earlier";
}

TEST(Hop, ALandingCountsByItsDistanceFromTheMiddle) {
  using enum Judgement;
  for (auto [distance, judgement] :
       {std::pair{0.6f, PERFECT}, {0.61f, GOOD}, {0.8f, GOOD}, {1.f, COOL}, {1.3f, BAD}})
    EXPECT_EQ(JudgeLanding(distance), judgement) << distance;
}
