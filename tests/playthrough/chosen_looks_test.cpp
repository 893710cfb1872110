// The looks that the player has chosen, in the next song.
#include "core/values/main_storage.h"
#include "engine/widgets/image.h"
#include "hud/intro_data.h"
#include "play/health_bar.h"
#include "play/play_flow.h"
#include "played_song.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

using namespace quorvel;

TEST_F(PlayedSong, ShowsTheLooksThatThePlayerHasChosen) {
  Keep("countdown-InUseCharacter", "neon");
  Keep("healthbar-InUseCharacter", "Neon");  // as an older file may spell it
  LaneGameController& game = Load("salt-and-sparks");
  Play(game, nullptr, 1);
  EXPECT_EQ(game.healthBar->Owner().Get<Image>()->picture, Assets::Load<Picture>("hud/neon/health"));
  EXPECT_TRUE(game.healthBar->Owner().IsActiveInScene());
  EXPECT_EQ(game.healthBar->Share(), 0.5f);
  const Ref<Object> face = game.healthBar->myIcon->Owner();
  EXPECT_EQ(std::ranges::count(game.musicController->ListTick(), face), 1) << "it nods with the beat";
  auto count = game.mapData->introAsset->Get<IntroData>();
  EXPECT_EQ(count->goSprite->Get<Image>()->picture, Assets::Load<Picture>("hud/neon/count.go"));

  game.healthBar->Decrease(1000);
  EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER) << "the new bar decides, too";
}
