#include "lanes/lucky_stars.h"

#include "economy/active_boosts.h"
#include "engine/objects/template.h"
#include "play/play_flow.h"
#include "song_by_hand.h"

using namespace quorvel;

class LuckyItemsTest : public SongByHand {
 protected:
  LuckyItemsTest() {
    Begin({{1, 1}, {19, 1}});
    LuckyItemManager::ins->GetListLuckyItemsByType(LuckyItemType::LuckyStar)->itemInfo.numberItemMax = 2;
  }
  LuckyItemManager& items = *Templates::Instantiate("hud/lucky").Get<LuckyItemManager>();
  LuckyItemController& stars = *items.GetListLuckyItemsByType(LuckyItemType::LuckyStar);
  const Board& board = *game.boards[0];
};

TEST_F(LuckyItemsTest, ACaughtStarHelpsForAWhileThatAPauseDoesNotShorten) {
  stars.GenerateItem();
  LuckyItem& star = *stars.AllLuckyItems()[0];
  EXPECT_FALSE(items.HandleTouch({0, board.lineY}, false)) << "it is not there yet";
  for (int frames = 0; frames < 600 && star.Owner().position.y > board.lineY; ++frames) Frame();
  ASSERT_TRUE(items.HandleTouch({star.Owner().position.x, board.lineY}, false));
  EXPECT_FALSE(items.HandleTouch({star.Owner().position.x, board.lineY}, false)) << "once";
  Hit hit{.judgement = Judgement::GOOD};
  game.scoring.Pay(hit);
  EXPECT_EQ(hit.score, 2 * game.scoring.CalculateScore(hit));
  const float health = bar.currentHealth;
  game.MissNote({.damage = 4});
  EXPECT_EQ(bar.currentHealth, health);

  game.PauseGame();
  Frames(20);
  EXPECT_TRUE(star.IsActivating());
  game.flow.gameState = GameState::PLAYING;
  Frames(9);
  EXPECT_EQ(items.GetScoreBoost(), 1);
  EXPECT_FALSE(star.Owner().IsActive());
}

TEST_F(LuckyItemsTest, TheLowestIsCaughtFirstAndNoMoreComeThanMay) {
  auto& all = stars.AllLuckyItems();
  for (std::size_t lower : {0u, 1u}) {
    stars.Reset();
    for (int i = 0; i < 2; ++i) stars.GenerateItem();
    EXPECT_FALSE(stars.CanGenerateItem());
    all[lower]->Owner().position = {0, board.lineY - 0.5f};
    all[1 - lower]->Owner().position = {0, board.lineY + 0.5f};
    EXPECT_TRUE(items.HandleTouch({0, board.lineY}, false));
    EXPECT_TRUE(all[lower]->IsActivating()) << lower;
    EXPECT_FALSE(all[1 - lower]->IsActivating()) << lower;
  }
  stars.itemInfo.numberItemMax = 3;
  stars.Reset();  // the next song
  for (int i = 0; i < 2; ++i) stars.GenerateItem();
  bar.SetPlayerHealth(1);  // when stars are likeliest
  bool comesOneMore = false;
  for (int i = 0; i < 100; ++i) comesOneMore |= stars.CanGenerateItem();
  EXPECT_TRUE(comesOneMore);
}

TEST_F(LuckyItemsTest, TheBoostComesOnceHoweverOftenPlayBegins) {
  PlayerData::SetBoostItemCount(BoostType::LuckyStar, 1);
  ActiveBoosts::Set(BoostType::LuckyStar, true);
  for (int i = 0; i < 2; ++i) game.BeginPlay();
  EXPECT_EQ(items.GetListLuckyItemsByType(LuckyItemType::LuckyStarItemBoost)->AllLuckyItems().size(), 1);
}

TEST_F(LuckyItemsTest, TheBoostWaitsForATapThatMeansNoNote) {
  items.GenerateLuckyItem(LuckyItemType::LuckyStarItemBoost);
  LuckyItem& boost = *items.GetListLuckyItemsByType(LuckyItemType::LuckyStarItemBoost)->AllLuckyItems()[0];
  boost.Owner().position = {laneX[1], -2};
  PlayTo(Due(1));
  EXPECT_EQ(items.GetScoreBoost(), 1);
  Feed({.kind = InputEvent::down, .id = 0, .position = OnScreen({laneX[1], -2})});
  Frame();
  EXPECT_EQ(items.GetScoreBoost(), 2);
  EXPECT_EQ(card.perfectCount, 0);
}
