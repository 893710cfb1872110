// What the lists of weeks and songs tell a player in the middle of the story.
#include "catalogue/judgement.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/draw/atlas.h"
#include "engine/objects/scene.h"
#include "engine/widgets/image.h"
#include "play/data_transaction.h"
#include "ui/scenes/menu_queue.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class Lists : public ScreenTest {
 protected:
  Lists() {
    Assets::AddRoot("build/content");
    Scenes::Load("ModeSelect5");
    Play(0.3f);
  }
  bool IsOnCard(const std::string& card, const std::string& part) {
    auto shown = FindShown(card);
    auto found = shown ? shown->object->Find(part) : nullptr;
    return found && found->IsActiveInScene();
  }
  PicturePtr PictureOn(const std::string& path) {
    return FindShown("salt-and-sparks")->object->Find(path)->Get<Image>()->picture;
  }
};

}  // namespace

TEST_F(Lists, SongsShowTheBestGradeAtTheChosenDifficultyAndTheirPrice) {
  PlayerData::SetRating("salt-and-sparks", Difficulty::normal, int(RatingLevel::Good), GameMode::FreePlay);
  PlayerData::SetRating("salt-and-sparks", Difficulty::normal, int(RatingLevel::Great), GameMode::StoryMode);
  Tap("Songs");
  Play(0.3f);
  EXPECT_EQ(PictureOn("Medal"), Assets::Load<Picture>("ui/ratings/Great"));
  EXPECT_FALSE(IsOnCard("salt-and-sparks", "Price"));
  EXPECT_TRUE(IsOnCard("overwound", "Price"));
  Tap("Next");  // hard
  Frame();
  EXPECT_EQ(PictureOn("Medal"), Assets::Load<Picture>("ui/ratings/Great")) << "of another difficulty";
}

TEST_F(Lists, ANewGradeWaitsUntilNothingLiesOverIt) {
  PlayerData::SetRating("salt-and-sparks", Difficulty::normal, int(RatingLevel::Great), GameMode::FreePlay);
  auto sung = std::make_shared<PlayOutcome>();
  sung->play.song = LevelController::ins->songs.GetSong("salt-and-sparks");
  sung->ratingLevel = RatingLevel::Great;
  DataTransaction::Instance().newGrade = sung;
  Tap("Songs");
  MenuQueue::Instance().OpenScreen("achievements");
  Play(5);
  Screens::Close();
  Play(0.7f);
  EXPECT_FALSE(IsOnCard("salt-and-sparks", "Medal")) << "it had none before";
  Play(1);
  EXPECT_TRUE(IsOnCard("salt-and-sparks", "Medal"));
}

TEST_F(Lists, SongsShowFacesWithoutTheirFigures) {
  Tap("Songs");
  Play(0.3f);
  EXPECT_EQ(PictureOn("Tile/Icon"), Assets::Load<Picture>("characters/skipper/icon.neutral"));
  EXPECT_TRUE(Assets::IsLoaded("characters/tock.icon", typeid(Atlas)));
  EXPECT_FALSE(Assets::IsLoaded("characters/tock", typeid(Atlas)));
}

TEST_F(Lists, TheStoryBeginsWhereThePlayerHasComeTo) {
  PlayerData::SetWeekUnlocked(GameMode::StoryMode, "lantern-quay", 1);
  PlayerData::SetWeekComplete(GameMode::StoryMode, "lamp-shop", 1);
  Tap("Play");
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("LANTERN QUAY"));
  EXPECT_TRUE(IsTextShown("Foghorn Serenade"));
  EXPECT_TRUE(FindShown("Start"));
  Tap("Clock Hill");
  Play(0.3f);
  EXPECT_TRUE(IsTextShown("Finish the previous week first"));
  for (const char* way : {"Start", "Gem", "Ad"})
    EXPECT_FALSE(FindShown(way)) << "without a gem or an ad there is no way in";
}
