/*
 * Tests which songs and events reach an achievement, and how the handler announces and pays it.
 * Each Sung is turned by Outcome into the result of a won song, wrapped by Finish into an activity
 * and given to a collection read from JSON. The first tests ask the collection directly through
 * CheckActivity. The last ones push the activity to the centre and let a frame pass, so that the
 * handler does the work. Progress lasts from one song to the next, so the order of the songs
 * matters in each test.
 */
#include "achievements/achievement_event_handler.h"

#include <gtest/gtest.h>

#include "achievements/result_filters.h"
#include "achievements/song_filters.h"
#include "catalogue/some_songs.h"
#include "core/modes.h"
#include "core/values/feature_storages.h"
#include "core/values/player_data.h"

using namespace quorvel;

namespace {

// One song as a case writes it down. A case that writes {} for the mode gets the enumerator of
// value 0 and not the default given here, which only holds when the mode is left out.
struct Sung {
  std::string song;
  GameMode mode = GameMode::FreePlay;
  int misses = 0;
  // Changes whatever the other fields cannot express, such as the date or the difficulty.
  std::function<void(PlayOutcome&)> how = [](auto&) {};
};

// What a player has sung, one song after the other, and what came of it.
class AchievementsTest : public SomeSongs {
 protected:
  AchievementsTest() {
    // The filters below count these weeks from 0: lessons is 0, quay is 1 and hill is 2.
    level = Start(Catalogue({{"lessons", {"tutorial"}}, {"quay", {"ant", "bee"}}, {"hill", {"cat"}}}));
    Assets::AddRoot("assets");
  }
  PlayOutcomePtr Outcome(const Sung& sung) {
    level->SetGameMode(sung.mode);
    const SongPtr song = level->songs.GetSong(sung.song);
    // Only the last song of a week clears it, so bee does and ant does not, whatever was sung
    // before.
    const bool isLast = level->songs.GetWeekSong(song->week).back() == song;
    auto outcome = std::make_shared<PlayOutcome>(PlayOutcome{.play = {.song = song, .mode = sung.mode},
                                                             .gameResult = GameResultType::WIN,
                                                             .card = {.perfectCount = 50, .score = 300},
                                                             .isClearWeek = isLast});
    outcome->card.missCount = sung.misses;
    // Runs last, so it can override everything set above.
    sung.how(*outcome);
    return outcome;
  }
  std::shared_ptr<GameActivity> Finish(const Sung& sung) {
    return std::make_shared<FinishedSongActivity>(Outcome(sung));
  }
  static AchievementCollection Collection(const std::string& achievements) {
    return *FromJson<AchievementCollection>("{\"allAchievements\": [" + achievements + "]}");
  }
  // Makes one achievement with the id a; an empty text gives it an empty list of filters.
  static std::string Of(const std::string& filters) {
    return R"({"type": "GeneralAchievement", "id": "a", "filters": [)" + filters + "]}";
  }
  // Joins the ids with spaces in the order of the list, so a comparison with the whole text also
  // fails on an extra achievement or another order.
  static std::string Names(const Achievements& achievements) {
    std::string names;
    for (auto& each : achievements) names += (names.empty() ? "" : " ") + each->id;
    return names;
  }

  Ref<LevelController> level;
};

const auto onHard = [](PlayOutcome& outcome) { outcome.play.difficulty = Difficulty::hard; };
auto At(int day, int hour) {  // of January 2027, which begins with a Friday
  return [=](PlayOutcome& outcome) { outcome.date = DateTime(2027, 1, day, std::chrono::hours(hour)); };
}

}  // namespace

TEST_F(AchievementsTest, AreReachedByTheSongsThatTheyAskFor) {
  const GameMode story = GameMode::StoryMode;
  // The hours of the day filter include the last one. January 2 is the Saturday, so 23 o'clock on
  // that day counts, while day 1 at 21 has the right hour on a Friday and day 3 at 0 is already a
  // Sunday.
  const std::string
      fewMisses = R"({"type": "MissFilter", "totalMiss": 3})",
      quay = R"({"type": "StoryModeWeekFilter", "weekFilter": {"weekId": "quay", "useWeekId": true},
                              "missFilter": {"totalMiss": 3}})",
      ant = R"({"type": "SongFilter", "targetSpecificSong": true, "songId": "ant"})",
      day = R"({"type": "PlayAtDayOfWeekFilter", "dayOfWeek": "Saturday", "fromHour": 20, "toHour": 23})";
  // In the cases for quay, 5 misses break the limit of 3 and also undo an earlier good ant: ant,
  // ant with 5, bee reaches nothing. After such a break ant and bee both have to be sung again,
  // which is why the longer case is reached at 3. The counting filters are more patient: songs
  // that do not match leave the count alone, so ant at 0, 2 and 4 makes three.
  const struct {
    std::string filters;
    std::vector<Sung> songs;
    int reachedBy;  // which of them; -1: none
  } cases[] = {
      {"", {{"tutorial"}, {"ant"}}, 1},
      {fewMisses, {{"ant", {}, 3}, {"ant", {}, 2}}, 1},
      {R"({"type": "MissFilter", "totalMiss": 2, "compareModes": "EQUALS"})",
       {{"ant", {}, 1}, {"ant", {}, 2}},
       1},
      {R"({"type": "AccuracyFilter", "accuracy": 95, "compareModes": "MORE_THAN"})",
       {{"ant", {}, 4}, {"ant", {}, 1}},
       1},
      {R"({"type": "DifficultyModeFilter", "difficultMode": "hard"})", {{"ant"}, {"ant", {}, 0, onHard}}, 1},
      {R"({"type": "GameModeFilter", "gameMode": "TwoVimmer"})", {{"ant"}, {"ant", GameMode::TwoVimmer}}, 1},
      {R"({"type": "GameModeFilter", "gameMode": "FreePlay", "playedInMode": false})",
       {{"ant"}, {"ant", story}},
       1},
      {R"({"type": "MaxTopPercentFilter"})", {{"ant", GameMode::TwoVimmer}, {"ant"}}, 1},
      {day, {{"ant", {}, 0, At(1, 21)}, {"ant", {}, 0, At(3, 0)}, {"ant", {}, 0, At(2, 23)}}, 2},
      {R"({"type": "SongFilter", "targetSpecificSong": true, "songId": "gone"})", {{"ant"}, {"bee"}}, -1},
      // ---- weeks of the story: all songs, on however many evenings ----
      {quay, {{"ant"}, {"bee"}}, -1},
      {quay, {{"ant", story}, {"bee", story}}, 1},
      {quay, {{"ant", story, 5}, {"bee", story}, {"ant", story}, {"bee", story}}, 3},
      {quay, {{"ant", story}, {"ant", story, 5}, {"bee", story}}, -1},
      {quay, {{"ant", story}, {"bee", story, 0, [](auto& sung) { sung.play.isTryWeek = true; }}}, -1},
      // ---- several together ----
      {ant + "," + fewMisses, {{"ant", {}, 9}, {"bee"}, {"ant"}}, 2},
      {R"({"type": "OrFilter", "orCollection": [{"type": "CombinedFilter", "filters": [)" + ant + "," +
           fewMisses + R"(]}, {"type": "CombinedFilter", "filters": [{"type": "WeekFilter", "week": 2}]}]})",
       {{"ant", {}, 9}, {"bee"}, {"cat", {}, 9}},
       2},
      {R"({"type": "OrFilter"})", {{"ant"}}, -1},
      {R"({"type": "NoneVolatineCountableFilter", "count": 3, "targets": [)" + ant + "]}",
       {{"ant"}, {"bee"}, {"ant"}, {"bee"}, {"ant"}},
       4},
      {R"({"type": "VolatineCountableFilter", "count": 2, "targets": [)" + fewMisses + "]}",
       {{"ant"}, {"ant", {}, 9}, {"ant"}},
       2},
  };
  for (auto& [filters, songs, reachedBy] : cases) {
    // All cases use the id a, so what one of them has saved would otherwise count in the next.
    Preferences::The().DeleteAll();
    const AchievementCollection collection = Collection(Of(filters));
    int reached = -1;
    // Other achievements may come in the same answer, so only the end of the names is compared.
    // Because a is collected once, reaching it too early leaves a lower index than the expected
    // one.
    for (int song = 0; song < std::ssize(songs); ++song)
      if (Names(collection.CheckActivity(*Finish(songs[song]))).ends_with("a")) reached = song;
    EXPECT_EQ(reached, reachedBy) << filters;
  }
}

// Each has a list of its own: an easy one must not complete a hard one.
TEST_F(AchievementsTest, OfOneWeekDoNotHelpEachOther) {
  auto week = [](const char* id, int misses) {
    // Doubled braces are plain ones for fmt; only the two single pairs are filled, with the id and
    // the limit.
    return fmt::format(
        R"({{"type": "GeneralAchievement", "id": "{}", "filters": [{{"type": "StoryModeWeekFilter",
        "weekFilter": {{"week": 1}}, "missFilter": {{"totalMiss": {}}}}}]}})",
        id, misses);
  };
  const AchievementCollection collection = Collection(week("strict", 1) + "," + week("easy", 9));
  // The 5 misses on ant are within the 9 of easy but not under the 1 of strict. The clean bee then
  // suits both, yet completes the week for easy alone.
  collection.CheckActivity(*Finish({"ant", GameMode::StoryMode, 5}));
  EXPECT_EQ(Names(collection.CheckActivity(*Finish({"bee", GameMode::StoryMode}))), "easy");
}

// Each kind listens for its own activity: the event gives cat, the lost song gives fallen, and
// neither of them gives hidden. The counting filter in broken sits inside a MultipleFilter and
// ends up without an id, so it is reported in the log while the others are still checked.
TEST_F(AchievementsTest, OfOtherKindsWaitForWhatConcernsThem) {
  const AchievementCollection collection = Collection(R"(
      {"type": "LostGameAchievement", "id": "fallen"}, {"type": "HiddenAchievement", "id": "hidden"},
      {"type": "GeneralAchievement", "id": "cat", "filters": [{"type": "ActionEventFilter", "eventId": "purr"}]},
      {"type": "GeneralAchievement", "id": "broken", "filters": [{"type": "MultipleFilter", "targets": [
        {"type": "NoneVolatineCountableFilter", "count": 1, "targets": [{"type": "WeekFilter", "week": 1}]}]}]})");
  auto names = [&](const GameActivity& activity) { return Names(collection.CheckActivity(activity)); };
  EXPECT_FALSE(collection.allAchievements[1]->Show());
  EXPECT_EQ(names(ActionEventActivity("purr", {})), "cat");
  EXPECT_EQ(names(FailedSongActivity(Outcome({"ant"}))), "fallen");
  // Has to exist before the song is finished, as the message is written during that check.
  LogCapture log;
  EXPECT_EQ(names(*Finish({"ant"})), "hidden");
  EXPECT_TRUE(log.Has("The achievement broken cannot be reached: Achievement id is not assigned!"));
  // The hidden one may be shown as soon as it is reached; the same question was answered with no
  // above.
  EXPECT_TRUE(collection.allAchievements[1]->Show());
  EXPECT_EQ(names(*Finish({"ant"})), "") << "each is collected once";
}

TEST_F(AchievementsTest, TellOfWaysToPlayAfterTheLessons) {
  // Week 2 is hill, so the fifth achievement has to wait for cat.
  GameConfig.TILES_HOP_MODE_UNLOCK_WEEK = 2;
  const AchievementCollection none;
  EXPECT_EQ(none.AllAchievements().size(), 5);
  // Even 40 misses do not matter here: finishing the lesson in the story gives four of the five at
  // once.
  EXPECT_EQ(none.CheckActivity(*Finish({"tutorial", GameMode::StoryMode, 40})).size(), 4);
  EXPECT_EQ(Names(none.CheckActivity(*Finish({"cat", GameMode::StoryMode}))), "TilesHopModeAchievement");
  // GameConfig is shared by all tests, so the value must not stay behind.
  GameConfig.TILES_HOP_MODE_UNLOCK_WEEK = 0;
}

TEST_F(AchievementsTest, SpeakOfTheirFilters) {
  // The song is named two levels down, in the target of the counting filter. The achievement has
  // to find it there to fill in the singer and to borrow the icon of the opponent.
  const AchievementCollection collection = Collection(R"({"type": "GeneralAchievement", "id": "a",
      "title": "~songName~!", "content": "Beat ~singer~", "usedSongOrWeekSprite": true, "filters": [
        {"type": "NoneVolatineCountableFilter", "count": 10, "targets": [
          {"type": "SongFilter", "targetSpecificSong": true, "songId": "ant"}]}]})");
  auto& a = *collection.allAchievements.front();
  const SongPtr ant = level->songs.GetSong("ant");
  EXPECT_FALSE(a.UseAvatarAchievementFilter());
  ant->opCharacterIcon.name = "skipper";
  ant->songName = "Ants & ~singer~";
  EXPECT_EQ(a.SecondaryIcon().name, "skipper");
  EXPECT_EQ(a.Content(), "Beat Singer of quay");
  collection.CheckActivity(*Finish({"ant"}));
  // One matching song counts as 1 of 10, so the achievement shows progress without being reached.
  EXPECT_EQ(a.Progress().current, 1);
  EXPECT_EQ(a.Progress().target, 10);
}

// ---- while a song is sung ----

TEST_F(AchievementsTest, KnowWhenALimitCanNoLongerBeKept) {
  MissFilter filter;
  filter.totalMiss = 2;
  const struct {
    CompareMode mode;
    int failedFrom;  // misses; 9: never
    // The text for a result with 1 miss. Its colour tells whether the limit is met now, not
    // whether it is lost: exactly 2 is red at 1 miss although it can still be kept.
    const char* text;
  } cases[] = {{CompareMode::LESS_THAN, 2, "<color=#00FF00>Miss < 2: 1</color>"},
               {CompareMode::EQUALS, 3, "<color=#FF0000>Miss = 2: 1</color>"},
               {CompareMode::MORE_THAN, 9, "<color=#FF0000>Miss > 2: 1</color>"}};
  for (auto& [mode, failedFrom, text] : cases) {
    filter.compareModes = mode;
    for (int misses = 0; misses < 9; ++misses)
      EXPECT_EQ(filter.IsFailed(*Outcome({"ant", {}, misses})), misses >= failedFrom) << text << misses;
    EXPECT_EQ(filter.GetResultText(*Outcome({"ant", {}, 1})), text);
  }
  // The loop has left the filter in its last mode, MORE_THAN, hence the sign in this text.
  EXPECT_EQ(filter.Description(), "Miss <color=#FF0000>></color> 2");
}

// ---- the handler ----

class AchievementBooking : public AchievementsTest {
 protected:
  // The collection is a member with an initializer, so it is ready before this body runs. It is
  // set in the callback of Add, so that the handler has its list before the first frame.
  AchievementBooking() {
    handler = Object::Make("handler").Add<AchievementEventHandler>([&](auto& made) {
      SetField(made.Class(), &made, "achievementCollection", std::static_pointer_cast<Asset>(collection));
    });
    world->Frame(0.1f);
  }
  // The frame belongs to the telling: the tests read the coins and the text right after it.
  void Tell(const Sung& sung) {
    GameActivityCenter::Instance().PushActivity(Finish(sung));
    world->Frame(0.1f);
  }
  std::shared_ptr<AchievementCollection> collection = std::make_shared<AchievementCollection>(Collection(R"(
      {"type": "GeneralAchievement", "id": "a", "rewards": [{"rewardType": "GET_COIN", "num": 30}]},
      {"type": "GeneralAchievement", "id": "b", "rewards": [{"rewardType": "GET_COIN", "num": 5}]})"));
  Ref<AchievementEventHandler> handler;
  // Collects the ids first and then the amounts, so both rewards together read "a b 30 5".
  std::string told;
  // Declared after the text it writes to, and therefore destroyed before it.
  std::shared_ptr<const void> listener =
      AchievementEventHandler::Told.Answer([this](const auto& all, const auto& received) {
        told += Names(all);
        for (auto& each : received) told += " " + std::to_string(each.amount);
        return Routine();
      });
};

// A song played by the bot, one in practice and one that is not whole give nothing. The first
// proper one pays 30 + 5 = 35 coins, and the same song in another scene pays nothing more.
TEST_F(AchievementBooking, PaysInTheFrameOfTheSongAndOnce) {
  // Compared as a difference, so the test does not depend on the coins a player starts with.
  const int coins = PlayerData::GetCoin();
  Tell({"ant", {}, 0, [](auto& sung) { sung.play.isBotPlay = true; }});
  Tell({"ant", GameMode::PracticeFreePlay});
  Tell({"ant", {}, 0, [](auto& sung) { sung.isWhole = false; }});
  EXPECT_EQ(told, "");
  Tell({"ant"});
  EXPECT_EQ(told, "a b 30 5");
  EXPECT_EQ(PlayerData::GetCoin(), coins + 35);
  Scenes::Load("Result");
  Tell({"ant"});
  EXPECT_EQ(PlayerData::GetCoin(), coins + 35);
}

// Both achievements are still announced, but no amounts follow their names.
TEST_F(AchievementBooking, GivesHonourAloneWhereRewardsAreSwitchedOff) {
  GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 0;
  Tell({"ant"});
  // Set back before the check, so that later tests find the rewards switched on whatever comes out
  // here.
  GameConfig.IS_REWARD_ACHIEVEMENT_ENABLED = 1;
  EXPECT_EQ(told, "a b");
}
