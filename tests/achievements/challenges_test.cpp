#include "achievements/challenge.h"

#include <gtest/gtest.h>

#include "catalogue/some_songs.h"
#include "core/modes.h"
#include "core/values/feature_storages.h"

using namespace quorvel;

namespace {

// A fork whose branches go on by themselves, and a hole in the file.
constexpr const char* text =
    R"({"start": {"type": "GeneralChallenge", "id": "first", "challengeAchievements": [
    {"type": "ChallengeAchievement", "id": "clean", "songFilter": {"targetSpecificSong": true, "songId": "ant"}, "filters": [
      {"type": "MissFilter", "totalMiss": 2}, {"type": "ScoreFilter", "compareModes": "MORE_THAN", "score": 9}]},
    {"type": "ChallengeAchievement", "id": "any"}], "nextChallenges": [
  null,
  {"type": "GeneralChallenge", "id": "left", "nextChallenges": [{"type": "GeneralChallenge", "id": "end", "nextChallenges": [null]}]},
  {"type": "EmptyChallenge", "id": "right"}]}})";

class Challenges : public SomeSongs {
 protected:
  Challenges() { Start(Catalogue({{"quay", {"ant"}}})); }

  std::string Open() {
    road.Open();
    std::string open;
    for (auto* challenge : {&first, &left, &end, &right})
      if (!(*challenge)->Locked()) open += (open.empty() ? "" : " ") + (*challenge)->id;
    return open;
  }
  FinishedSongActivity Finish(int misses, int score) {
    auto outcome = std::make_shared<PlayOutcome>();
    outcome->play.song = LevelController::ins->songs.GetSong("ant");
    outcome->card.missCount = misses;
    outcome->card.score = score;
    return FinishedSongActivity(outcome);
  }

  ChallengeRoadMap road = *FromJson<ChallengeRoadMap>(text);
  ChallengePtr first = road.start, left = first->NextChallenges()[0], right = first->NextChallenges()[1],
               end = left->NextChallenges()[0];
  ChallengeAchievement& clean = *first->challengeAchievements[0];
};

}  // namespace

TEST_F(Challenges, OpenOneAfterTheOther) {
  EXPECT_EQ(Open(), "first");
  EXPECT_FALSE(first->check(clean, Finish(2, 100)));
  EXPECT_FALSE(first->check(clean, Finish(0, 9)));
  EXPECT_EQ(Open(), "first");
  EXPECT_TRUE(first->check(clean, Finish(1, 10)));
  EXPECT_EQ(Open(), "first left right");
  EXPECT_FALSE(right->check(clean, Finish(0, 100)));
  EXPECT_FALSE(end->HasNextChallenge());
  ChallengeStorage::UnlockAllChallenges();
  EXPECT_EQ(Open(), "first left end right");
}

TEST_F(Challenges, MayBePassedByAnAdAndSungLater) {
  clean.MarkPassedByAd("first");
  EXPECT_EQ(Open(), "first left right");
  EXPECT_TRUE(clean.IsPassedByAd("first"));
  EXPECT_TRUE(first->check(clean, Finish(0, 100)));
  EXPECT_TRUE(clean.IsPassed("first"));
  EXPECT_FALSE(clean.IsPassedByAd("first"));
}

TEST_F(Challenges, TellWhatIsReached) {
  const auto sung = Finish(3, 100);
  EXPECT_TRUE(clean.IsFailed(*sung.Recorder));
  EXPECT_EQ(clean.GetConditionText(*sung.Recorder),
            "<color=#C2385A>✗</color> <color=#C2385A>Miss < 2: 3</color>\n"
            "<color=#0B7A58>✓</color> <color=#0B7A58>Score > 9: 100</color>");
  EXPECT_EQ(clean.GetLiveText(*Finish(3, 5).Recorder),
            "<color=#FF9A86>Miss < 2: 3</color>   <color=#FFF6DA>Score > 9: 5</color>")
      << "more may still come";
  EXPECT_EQ(first->challengeAchievements[1]->GameModes(), std::vector{GameMode::FreePlay});
}
