/*
 * Plays the challenge map and the result screen on a road of two challenges, of which the second
 * opens once the first is passed. The fixture writes the road, gives the catalogue the first
 * challenge's song and loads the road for the tests to use. Finish takes the place of singing: it
 * hands an outcome to DataTransaction and then loads the result scene. The tests go on from there
 * with the buttons on offer, the lock on the map and the ads that lead past a challenge.
 */
#include "achievements/challenge.h"
#include "ads/analytics.h"
#include "ads_by_hand.h"
#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/feature_storages.h"
#include "engine/objects/scene.h"
#include "play/data_transaction.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// The first challenge allows fewer than two misses, and its title is filled in with the name of
// its song. The second asks for the song "gone", which the catalogue does not have.
constexpr const char* text =
    R"({"start": {"type": "GeneralChallenge", "id": "first", "challengeAchievements": [
    {"type": "ChallengeAchievement", "id": "clean", "title": "~songName~", "songFilter": {"targetSpecificSong": true, "songId": "ant"},
     "filters": [{"type": "MissFilter", "totalMiss": 2}]}], "nextChallenges": [
  {"type": "GeneralChallenge", "id": "second", "challengeAchievements": [
    {"type": "ChallengeAchievement", "id": "lost", "title": "A lost song", "songFilter": {"targetSpecificSong": true, "songId": "gone"},
     "filters": [{"type": "MissFilter", "totalMiss": 2}]}]}]}})";

class ChallengeScreens : public ScreenTest {
 protected:
  ChallengeScreens() {
    WriteFile(home / "achievements/ChallengeRoadMap.json", text);
    HaveScene("GameChallenge");
    level = world.Kept().Add<LevelController>();
    auto catalogue = std::make_shared<SongData>();
    catalogue->listSong.emplace_back().id = "ant";
    catalogue->listSong.back().songName = "Ants";
    level->PrepareListSong(catalogue);
    // The file has to be written before this, or there would be no road of the test's own to load.
    road = Assets::Load<ChallengeRoadMap>("achievements/ChallengeRoadMap");
  }
  // Before it is sung for the first time, its player has seen the map.
  void SeeMap() {
    Scenes::Load("ModeSelect5");
    Play(0.5f);
    Screens::Open("challenges");
    Play(0.5f);
  }
  // The misses and the result are given separately, because a song can be won while its challenge
  // is lost.
  void Finish(int misses, GameResultType result) {
    const ChallengePtr& first = road->start;
    auto outcome = std::make_shared<PlayOutcome>();
    outcome->play = {.song = level->songs.GetSong("ant"),
                     .mode = GameMode::Challenge,
                     .errand = std::make_shared<ChallengeErrand>(first, first->challengeAchievements[0])};
    outcome->gameResult = result;
    outcome->card.missCount = misses;
    // The bound is the totalMiss of the road above: 1 miss passes, while 2 or 9 do not.
    if (misses < 2) first->challengeAchievements[0]->MarkPassed("first");
    // The outcome must be in place before the result scene is loaded.
    DataTransaction::Instance().outcome = outcome;
    Scenes::Load("ChallengeGameResult");
    Play(0.5f);
  }
  // Names the buttons that are shown, in a fixed order, so that one comparison also tells which
  // are missing. "Home Next" means that there is neither Skip nor Replay.
  std::string Ways() {
    std::string ways;
    for (auto way : {"Home", "Skip", "Replay", "Next"})
      if (FindShown(way)) ways += std::string(ways.empty() ? "" : " ") + way;
    return ways;
  }

  Ref<LevelController> level;
  std::shared_ptr<ChallengeRoadMap> road;
};

}  // namespace

TEST_F(ChallengeScreens, TheRoadLightsUpAfterAVictory) {
  SeeMap();
  EXPECT_TRUE(FindShown("Lock"));
  Tap("A lost song");
  Play(0.5f);
  EXPECT_FALSE(IsTextShown("Miss")) << "it is still closed";
  Finish(1, GameResultType::WIN);
  EXPECT_TRUE(IsTextShown("VICTORY"));
  EXPECT_EQ(Ways(), "Home Next");
  Tap("Next");
  // The map opens with the lock still on it, and the lock goes within the four seconds that
  // follow.
  Play(0.3f);
  EXPECT_TRUE(FindShown("Lock")) << "before one's eyes";
  Play(4);
  EXPECT_FALSE(FindShown("Lock"));
  Tap("A lost song");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Miss"));
  EXPECT_FALSE(FindShown("Play")) << "no catalogue has it any more";
}

TEST_F(ChallengeScreens, AWonSongMayBeALostChallenge) {
  // Two misses reach the limit, so the won song brings no victory.
  Finish(2, GameResultType::WIN);
  EXPECT_FALSE(IsTextShown("VICTORY"));
  EXPECT_EQ(Ways(), "Home Skip Replay");
}

TEST_F(ChallengeScreens, AnAdLeadsPastAndIsAskedForAgainToSing) {
  AdsByHand ads;
  SeeMap();
  Finish(9, GameResultType::CHALLENGE_BROKEN);
  Tap("Skip");
  Play(0.5f);
  ads.Watch();
  Play(5);
  // The pass is stored as one by ads, which opens the next challenge but leaves a sign on this
  // one.
  EXPECT_TRUE(ChallengeStorage::IsPassedByAds("first", "clean"));
  EXPECT_FALSE(FindShown("Lock"));
  Tap("Ants");
  Play(0.5f);
  EXPECT_TRUE(FindShown("Ad")) << DescribeShown();

  // The closed ad has to come first. HasSent looks back on what was sent before, so after a
  // watched ad it could no longer show that nothing was sent.
  for (auto end : {&AdsByHand::Close, &AdsByHand::Watch}) {
    Tap("Play");
    Play(0.5f);
    (ads.*end)();
    Play(0.5f);
    const bool isSung = end == &AdsByHand::Watch;
    EXPECT_EQ(Analytics::HasSent("IChallengeEvent:OnStartedChallenge:first:clean"), isSung);
  }
}
