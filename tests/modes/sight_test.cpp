#include "modes/shooting/sight.h"

#include <gmock/gmock.h>

using namespace quorvel;
using testing::ElementsAre;

TEST(Sight, HitsWhatIsInItAndALittleBeside) {
  struct Case {
    const char* what;
    Vec2 sight;
    float length;
    bool isOn, isNear;
  };
  constexpr float tolerance = 0.3f;  // the note is at (0, 0)
  for (auto& [what, sight, length, isOn, isNear] : std::vector<Case>{
           {"in the middle", {0, 0}, 1.6f, true, true},
           {"at its edge", {0.79f, 0}, 1.6f, true, true},
           {"beside it", {1, 0}, 1.6f, false, true},
           {"beyond", {1.1f, 0}, 1.6f, false, false},
           {"well aimed, and not earlier for that", {0, -0.31f}, 1.6f, false, false},
           {"about to come", {0, -0.3f}, 1.6f, true, true},
           {"on the tail of a long one", {0, 5}, 5, true, true},
           {"behind it", {0, 5.1f}, 5, false, false},
       }) {
    SCOPED_TRACE(what);
    EXPECT_EQ(IsSightOnNote(sight, {{0, 0}, length}, tolerance), isOn);
    EXPECT_EQ(IsSightNearNote(sight, {{0, 0}, length}, tolerance), isNear);
  }
}

TEST(Sight, ForgivesMoreTheFasterNotesAre) {
  EXPECT_FLOAT_EQ(SightTolerance(0.3f, 6.25f), 0.3f);
  EXPECT_FLOAT_EQ(SightTolerance(0.3f, 12.5f), 0.6f);
  EXPECT_FLOAT_EQ(SightTolerance(0.3f, 50), 1);
}

TEST(Sight, FindsTogetherWhatComesTogether) {
  struct Case {
    const char* what;
    std::vector<BoxBaseData> notes;
    std::vector<int> ids;
  };
  const auto note = [](int id, float start, float length = 0, bool isPlayers = true) {
    return BoxBaseData{.note_id = id, .mustHitSection = isPlayers, .length = length, .start_time = start};
  };
  for (auto& [what, written, ids] : std::vector<Case>{
           {"a chord", {note(0, 1), note(3, 1)}, {0, 1}},
           {"three at once", {note(3, 1), note(0, 1), note(1, 1)}, {3, 2, 2}},
           {"one after the other", {note(0, 1), note(3, 1.1f)}, {0, 3}},
           {"during a long one", {note(1, 1, 2), note(3, 2), note(0, 2.5f), note(3, 3.1f)}, {1, 2, 0, 3}},
           {"of another kind", {note(0, 1), note(7, 1)}, {0, 5}},
           {"of the other side", {note(0, 1, 0, false), note(3, 1)}, {0, 3}},
       }) {
    Notes notes;
    for (auto& each : written) notes.push_back(std::make_shared<BoxBaseData>(each));
    BringTogether(notes, true);
    std::vector<int> now;
    for (auto& each : notes) now.push_back(each->note_id);
    EXPECT_EQ(now, ids) << what;
  }
}
