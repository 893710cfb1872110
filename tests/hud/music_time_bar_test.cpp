#include "hud/music_time_bar.h"

#include "core/values/player_data.h"
#include "engine/objects/template.h"
#include "hud/in_game_debug_controller.h"
#include "play/seeking.h"
#include "play/song_in_play.h"
#include "stage/music_controller.h"

using namespace quorvel;

class MusicTimeBarTest : public SongInPlay {
 protected:
  template <class Bar>
  Bar& Make(const std::string& type) {
    WriteFile(home / "bar.json",
              R"({"components": [{"type": "RectTransform"}, {"type": "Slider"}, {"type": ")" + type +
                  R"(", "sliderTime": "/", "txtTimeLeft": "/Left", "txtTime": "/Now"}],
        "children": [{"name": "Left", "components": [{"type": "Label"}]}, {"name": "Now", "components": [{"type": "Label"}]}]})");
    Assets::AddRoot(home);
    return *Templates::Instantiate("bar").Get<Bar>();
  }
  static std::string TextOf(const Component& bar, const char* name) {
    return bar.Owner().Find(name)->Get<Label>()->text;
  }
  ~MusicTimeBarTest() override { PlayerData::IsDebugMode = false; }
};

TEST_F(MusicTimeBarTest, FollowsThePartThatIsPlayed) {
  auto& bar = Make<MusicTimeBar>("MusicTimeBar");
  Frame();
  EXPECT_EQ(TextOf(bar, "Left"), "00:00");
  PlayTo(1);
  game.musicController->currentSong.startTime = 4;
  game.musicController->currentSong.endTime = 14;
  game.seeking.SeekToTime(6.5f);
  Frame();
  EXPECT_NEAR(bar.Owner().Get<Slider>()->Value(), 0.25f, 0.01f);
  EXPECT_EQ(TextOf(bar, "Left"), "08");
}

TEST_F(MusicTimeBarTest, DevelopersDragTheSong) {
  PlayerData::IsDebugMode = true;
  auto& bar = Make<DebugMusicTimebar>("DebugMusicTimebar");
  PlayTo(1);
  auto slider = bar.Owner().Get<Slider>();
  slider->Set(0.5f);
  EXPECT_EQ(TextOf(bar, "Now"), "10.0");
  EXPECT_LT(game.GetCurrentTimePlay(), 2);
  bar.OnPointerUp();
  Frame();
  EXPECT_NEAR(game.GetCurrentTimePlay(), 10, 0.1f);
}
