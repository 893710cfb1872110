// The same song, pressed in the same moments, means the same on every board.
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/input/window_input.h"
#include "engine/widgets/canvas.h"
#include "lanes/note_field.h"
#include "modes/landscape_game_controller.h"
#include "modes/two_vimmer_game_controller.h"
#include "modes/two_vimmer_song_ui_detail.h"
#include "play/game_input_manager.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "played_song.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

// A finger where the hands of this layout are: on the lane, or on its button or part of the screen.
class WideFingers : public Hands {
 public:
  WideFingers(LaneGameController& game, int control) : game_(game), control_(control) {}
  // Controls 1 and 2 keep the first position, on the lane itself. Control 3 takes the middle of a
  // quarter of the screen: lane 2 on a width of 1600 gives 1600 * 2.5 / 4 = 1000. Control 4 takes
  // the drawn button. The lane is also the finger's id, so lanes can be held together and each
  // release finds its press.
  void Press(int lane, bool down) override {
    const Vec2 screen = Screen::The().Size();
    Vec2 at = game_.mainCamera->WorldToScreen({game_.boards[0]->LaneX(lane), -2.5f});
    if (control_ == 3) at = {screen.x * (float(lane) + 0.5f) / 4, screen.y * 0.8f};
    if (control_ == 4) {
      const char* names[] = {"Left hand/Left", "Left hand/Down", "Right hand/Up", "Right hand/Right"};
      at = ToScreen(*game_.Owner().Find("Screen/Play/Buttons")->Find(names[lane]), {0, 0});
    }
    Input::The().Feed({.kind = down ? InputEvent::down : InputEvent::up, .id = lane, .position = at});
  }

 private:
  LaneGameController& game_;
  int control_;
};

class EveryLayout : public PlayedSong {};

}  // namespace

TEST_F(EveryLayout, ThePressesOfAPerfectSongArePerfect) {
  struct Layout {
    const char* mode;
    int control = 1;
  };
  // Empty until the first layout has been played, which is then compared with itself. Each later
  // layout must reach the same score as the one before it.
  std::optional<int> score;
  for (const Layout& layout : {Layout{"FreePlay"},
                               {"FreePlayNoteUp"},
                               {"FreePlayLandscape", 1},
                               {"FreePlayLandscape", 2},
                               {"FreePlayLandscape", 3},
                               {"FreePlayLandscape", 4},
                               {"FreePlayNoteUpLandscape", 1},
                               {"FreePlayNoteUpLandscape", 3},
                               {"FreePlayNoteUpLandscape", 4}}) {
    SCOPED_TRACE(std::string(layout.mode) + " " + std::to_string(layout.control));
    // Otherwise the win of the previous layout could pass for this one's.
    result.reset();
    // Set before loading. There is no controller yet on the first round, which is why the first
    // layout has to do with the default.
    if (LevelController::ins) LevelController::ins->tapAreaControlMode = layout.control;
    auto& game = Load(std::string("salt-and-sparks normal ") + layout.mode);
    WideFingers fingers(game, layout.control);
    Play(game, &fingers);
    const ScoreCard& card = game.scoring.card;
    EXPECT_EQ(result, GameResultType::WIN);
    EXPECT_EQ(card.missCount + card.goodCount + card.coolCount + card.badCount, 0);
    EXPECT_EQ(card.score, score.value_or(card.score));
    score = card.score;
  }
}

namespace {

// One plays with the arrows, the other with the letters, or each with an own pad.
class TwoPeople : public PlayedSong {
 protected:
  struct Device {
    InputEvent::Kind down, up;
    std::array<int, 4> codes;
    int pad = 0;
  };
  void Move(LaneGameController& game, Hands&) override {
    if (!game.isPlaying()) return;
    // One frame ahead, as what is fed now is handled in the step that follows.
    const float now = game.GetCurrentTimePlay() - game.flow.clock.NoteDelay() + frame;
    for (auto& note : game.notes.Alive()) {
      if (!note || note->ignoreTouch) continue;
      const bool isUpper = note->board == game.boards[1];
      // From that moment on the upper player lets every new note pass, while the lower one plays
      // on.
      if (isUpper && upperStopsAt && note->noteStartTime > *upperStopsAt) continue;
      auto& held = held_[isUpper][std::size_t(note->lane)];
      // Letting go comes before pressing, so a lane that has just become free can take its next
      // note in the same pass.
      if (held && *held < now) {
        Press(isUpper, note->lane, false);
        held.reset();
      }
      // A note is pressed in the first pass that comes within half a frame of its start, so the
      // error stays around half a frame to either side.
      if (held || note->isTouched || note->noteStartTime > now + frame / 2) continue;
      Press(isUpper, note->lane, true);
      // Held to the end of the note and one frame more, so that even a note without length is down
      // for a while. At 60 frames a second, one that starts at 10 s and lasts 0.5 s is held until
      // about 10.517 s.
      held = note->noteStartTime + note->lengthNote + frame;
    }
  }

  std::array<Device, 2> devices;  // of the lower half, and of the upper
  std::optional<float> upperStopsAt;

 private:
  void Press(bool isUpper, int lane, bool down) {
    const Device& device = devices[isUpper];
    Input::The().Feed(
        {.kind = down ? device.down : device.up, .id = device.codes[std::size_t(lane)], .pad = device.pad});
  }
  // By half and lane: when the key is to be let go, or empty while it is up.
  std::array<std::optional<float>, 4> held_[2];
};

}  // namespace

TEST_F(TwoPeople, EachHasAHalfAndKeysOrAPadForIt) {
  const Device arrows{InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275}};
  const Device letters{InputEvent::keyDown, InputEvent::keyUp, {97, 115, 119, 100}};
  const Device pad{InputEvent::buttonDown, InputEvent::buttonUp, {13, 12, 11, 14}};
  Device otherPad = pad;
  otherPad.pad = 1;
  for (auto& pair : {std::array{arrows, letters}, {pad, otherPad}}) {
    result.reset();
    // Both keyboard sets have pad 0, which gives true; pads 0 and 1 give false.
    WindowInput::isTouched =
        pair[0].pad == pair[1].pad;  // at one keyboard opposite each other, or side by side
    devices = pair;
    // Still holds 30 from the pair before, whose upper player had to lose.
    upperStopsAt.reset();
    auto& game = Load("salt-and-sparks normal TwoVimmer");
    JOV::GameInputManager::Instance().SetUseKeyboardAsController(false);  // the letters are the second one's
    // Move ignores the hands that it is given, but null would mean that nobody plays.
    Buttons unused(InputEvent::keyDown, InputEvent::keyUp, {});
    Play(game, &unused, 30);
    const TwoVimmerMatch& match = *TwoVimmerGameController::match;
    // Up to here both play everything, so a key that reached the wrong half would show as a miss
    // or a poor hit.
    for (auto* stats : {&match.first, &match.second}) {
      EXPECT_GT(stats->perfects, 10);
      EXPECT_EQ(stats->misses + stats->goods + stats->cools + stats->bads, 0);
    }
    upperStopsAt = 30;  // and so loses
    Play(game, &unused);
    // The song counts as won although one of the two has lost; who it was stands in the outcome.
    EXPECT_EQ(result, GameResultType::WIN);
    EXPECT_EQ(match.outcome, TwoVimmerOutcome::FirstPlayerWin);
    EXPECT_GT(match.second.misses, 10);
    EXPECT_EQ(PlayerData::GetHighScore(GameMode::TwoVimmer, "salt-and-sparks"), 0) << "it is nobody's alone";
  }
  // Static, so it would otherwise carry over into the tests that follow.
  WindowInput::isTouched = true;
}

TEST_F(TwoPeople, FindTheirKeysBelowTheirSingersWhoeverTheyChoose) {
  WindowInput::isTouched = false;
  Scenes::Load("ModeSelect5");
  engine->Step(frame);
  auto& level = HaveLevel();
  const auto page = Screens::Open<TwoVimmerSongUIDetail>("two-players");
  page->Ask({{.play = level.MakePlay(level.songs.GetSong("tilt"), GameMode::TwoVimmer, Difficulty::normal)}},
            *page);
  const auto place = [&](const char* part) { return page->Owner().Find(part)->position.x; };
  // The lower keys belong under the singer just chosen, the upper keys under the other. Choosing 2
  // and then 1 makes them change places, so keys that stayed where they were would fail in one of
  // the rounds.
  for (auto [choose, right, left] :
       {std::tuple(&TwoVimmerSongUIDetail::SelectCharacter2, "Panel/Singer 2", "Panel/Singer 1"),
        {&TwoVimmerSongUIDetail::SelectCharacter1, "Panel/Singer 1", "Panel/Singer 2"}}) {
    ((*page).*choose)();
    EXPECT_EQ(place("Panel/Seats/Lower keys"), place(right));
    EXPECT_EQ(place("Panel/Seats/Upper keys"), place(left));
  }
  WindowInput::isTouched = true;
}
