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
