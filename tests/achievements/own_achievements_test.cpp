// Those that the game brings along.
#include <gtest/gtest.h>

#include <set>

#include "catalogue/some_songs.h"
#include "core/texts/text_translator.h"
#include "faults.h"

using namespace quorvel;

class OwnAchievements : public SomeSongs {
 protected:
  void SetUp() override {
    Assets::AddRoot("assets");
    Assets::AddRoot("build/content");
    if (!Assets::Has("SongData.json"))
      GTEST_SKIP() << "build the content first (cmake --build build/content)";
    Start(nullptr);
  }
};

TEST_F(OwnAchievements, CanBeReachedAndTold) {
  std::set<std::string> ids;
  const auto collection = Assets::Load<AchievementCollection>("achievements/AchievementCollection");
  ASSERT_TRUE(collection);
  EXPECT_GE(collection->allAchievements.size(), 20);
  for (auto& achievement : collection->allAchievements) {
    EXPECT_EQ(FaultOf(*achievement), "") << achievement->id;
    EXPECT_TRUE(ids.insert(achievement->id).second) << achievement->id << " is there twice";
    EXPECT_TRUE(achievement->icon.Picture()) << achievement->id;
    for (auto& text : {achievement->title, achievement->content})
      EXPECT_TRUE(TextTranslator::Table().contains(text)) << text;
    EXPECT_EQ(achievement->Content().find('~'), std::string::npos) << achievement->Content();
  }
}

TEST_F(OwnAchievements, LeadAlongARoadThatForksOnce) {
  const auto road = Assets::Load<ChallengeRoadMap>("achievements/ChallengeRoadMap");
  std::vector<ChallengePtr> stops{road->start};
  std::set<std::string> ids;
  int forks = 0;
  for (std::size_t i = 0; i < stops.size(); ++i) {
    const BaseChallenge& stop = *ChallengePtr(stops[i]);
    EXPECT_TRUE(ids.insert(stop.id).second) << stop.id << " is there twice";
    for (auto& achievement : stop.challengeAchievements)
      EXPECT_EQ(FaultOf(*achievement, "build/content/songs"), "") << stop.id << " " << achievement->id;
    const auto next = stop.NextChallenges();
    forks += next.size() > 1;
    stops.insert(stops.end(), next.begin(), next.end());
  }
  EXPECT_EQ(stops.size(), 12);
  EXPECT_EQ(forks, 1);
}

TEST_F(OwnAchievements, WouldBeNoticedIfTheyCouldNot) {
  const std::string ant = R"({"type": "SongFilter", "targetSpecificSong": true, "songId": "tilt"})",
                    thrice =
                        R"({"type": "NoneVolatineCountableFilter", "count": 3, "targets": [)" + ant + "]}";
  const std::pair<std::string, const char*> cases[] = {
      {thrice, ""},
      {R"({"type": "MissFilter", "totalMiss": 0})", "fewer than 0"},
      {R"({"type": "CombinedFilter", "filters": [{"type": "ScoreFilter"}]})", "fewer than 0"},
      {R"({"type": "AccuracyFilter", "accuracy": 100, "compareModes": "MORE_THAN"})", "more than 100%"},
      {thrice + "," + ant, "a count beside other filters"},
      {R"({"type": "MultipleFilter", "targets": [)" + thrice + "]}", "a count below another filter"},
      {R"({"type": "SongFilter", "songIndex": 3})",
       "a place in a list, which each mode has in its own order"},
      {R"({"type": "SongFilter", "targetSpecificSong": true, "songId": "gone"})", "no such song"},
      {R"({"type": "StoryModeWeekFilter", "weekFilter": {"week": 99}, "missFilter": {"totalMiss": 9}})",
       "no such week"},
  };
  for (auto& [filters, fault] : cases)
    EXPECT_EQ(FaultOf(*FromJson<GeneralAchievement>("{\"filters\": [" + filters + "]}")), fault) << filters;
}

TEST_F(OwnAchievements, WouldBeNoticedOnTheRoad) {
  const std::pair<const char*, const char*> cases[] = {
      {R"("songId": "tilt"}, "filters": [{"type": "MissFilter", "totalMiss": 1}])", ""},
      {R"("songId": "tilt"}, "filters": [])", "no words"},
      {R"("songId": "gone"}, "filters": [])", "no such song"},
      {R"("songId": "tilt"}, "filters": [{"type": "VolatineCountableFilter"}])",
       "a count, which has no words"},
  };
  auto read = [](const std::string& more) {
    return *FromJson<ChallengeAchievement>("{\"songFilter\": {\"targetSpecificSong\": true, " + more + "}");
  };
  for (auto& [more, fault] : cases) EXPECT_EQ(FaultOf(read(more), "build/content/songs"), fault) << more;
  EXPECT_EQ(FaultOf(read(cases[0].first), home), "no chart tilt.json");
}
