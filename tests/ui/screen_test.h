// A player in front of the game's own screens, with its templates and without a window.
#pragma once
#include "core/new_player.h"
#include "engine/assets/assets.h"
#include "engine/draw/screen.h"
#include "engine/input/input.h"
#include "engine/objects/background.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "engine/store/files.h"
#include "engine/widgets/shown.h"
#include "names_are_songs.h"

namespace quorvel {

class ScreenTest : public NewPlayer {
 protected:
  ScreenTest() {
    Workers::atOnce = true;
    Assets::Reset();
    Assets::AddRoot("assets");
    Input::The() = Input();
    Screen::The().SetOrientation(Orientation::portrait);
  }
  ~ScreenTest() override {
    Workers::atOnce = false;
    Assets::Reset();
  }

  // An empty one in place of the game's own.
  void HaveScene(const std::string& name) {
    WriteFile(home / "scenes" / (name + ".json"), "{}");
    Assets::Reset();
    Assets::AddRoot(home);
    Assets::AddRoot("assets");
  }
  void Frame(float seconds = 1 / 60.f) {
    Input::The().BeginFrame();
    world.Frame(seconds);
  }
  void Play(float seconds) {
    for (int i = 0; i < std::lround(seconds * 60); ++i) Frame();
  }
  // What a finger does to the thing of that name or text.
  void Tap(const std::string& what) {
    auto shown = FindShown(what);
    ASSERT_TRUE(shown) << what << " does not show:\n" << DescribeShown();
    TapAt(shown->at);
  }
  void TapAt(Vec2 place) {
    Input::The().Feed({.kind = InputEvent::down, .position = place});
    Frame();
    Input::The().Feed({.kind = InputEvent::up, .position = place});
    Frame();
  }

  LogCapture log;
  Mixer mixer;
  World world;
  std::optional<NamesAreSongs> namesAreSongs{std::in_place};
};

}  // namespace quorvel
