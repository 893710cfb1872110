// Several songs in one scene, as a run of them is sung.
#include <fmt/format.h>

#include "charts/note_mapping.h"
#include "play/health.h"
#include "play/scroll_speed.h"
#include "play/song_load.h"
#include "play/stage_camera.h"
#include "song_by_hand.h"
#include "stage/map_data.h"

using namespace quorvel;

class NextSong : public SongByHand {
 protected:
  NextSong() { game.background = Object::Make("background"); }

  // All that a song could leave behind.
  std::string Now() const {
    const auto place = [](const Object& thing) {
      return fmt::format("{} {}", thing.position.x, thing.position.y);
    };
    const StageCamera& camera = game.camera;
    return fmt::format(
        "stage {} at {}, seen from {}, zoomed {} to {}, turns in {}, locked {}\n"
        "speed {}, time {}, touches {}, protected {}\n"
        "score {}, misses {}, damage {}, own song {}, own stage {}, second score {}, turn {}",
        game.background->scale.x, place(*game.background), place(game.mapCamera->Owner()),
        game.mapCamera->size, camera.mapCameraRestSize, camera.cameraFocusTime, camera.isFocusLocked,
        game.speed.boxSpeed, Time().scale, game.flow.canTouchedNote, game.IsUnDying(), card.score,
        card.missCount, game.health.damageReceivedWhenMissNote, game.isCustomSong, game.load.isUseCustomMap,
        game.scoring.opponentCard.score, game.scoring.currentTurnIndex);
  }
};

TEST_F(NextSong, HasItsNotesAsLateAsItsChartSays) {
  game.load.Follow("chosen song", "late chart", [this]() -> Routine {
    game.mapData->noteMappingData = Object::Make("mapping").Add<NoteMappingData>(
        [](NoteMappingData& mapping) { mapping.dataOffsetTime = 500; });
    return {};
  });
  Begin({{2, 0}, {20, 1}});
  PlayTo(Due(2.5));
  Feed({.kind = InputEvent::keyDown, .id = 276});
  Frame();
  EXPECT_EQ(card.perfectCount, 1);
}

TEST_F(NextSong, BeginsAnewButForHealth) {
  Begin({{2, 0}, {20, 1}});
  const std::string first = Now();
  PlayTo(3);
  game.camera.SetCameraZoom(3, 0, Ease::linear);
  game.camera.SetCameraSpeed55(2);
  game.camera.LockFocusCharacter();
  game.camera.changeGameSpeed(1.5f);
  game.background->position = {3, 1};
  game.speed.ChangeScrollSpeed(2, 5);
  game.health.damageReceivedWhenMissNote = 7;
  game.flow.undyingEndTime = 100;
  game.isCustomSong = game.load.isUseCustomMap = true;
  game.scoring.opponentCard.score = game.scoring.currentTurnIndex = 5;
  bar.SetPlayerHealth(9);
  game.PauseGame();
  Begin({{2, 0}, {20, 1}});
  EXPECT_EQ(Now(), first);
  EXPECT_EQ(bar.currentHealth, 9);
  PlayTo(Due(2));
  Feed({.kind = InputEvent::keyDown, .id = 276});
  Frame();
  EXPECT_EQ(card.perfectCount, 1);
}
