#include "core/sounds/audio_manager2.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/widgets/button.h"
#include "engine/widgets/shown.h"
#include "lanes/note_field.h"
#include "play/scroll_speed.h"
#include "play/song_by_hand.h"
#include "screens/adjust_tap_area_position_controller.h"
#include "screens/setting_screen.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

// A single sample of half height, as a sound file.
std::string Click() {
  auto number = [](unsigned value, int bytes) {
    std::string text;
    for (; bytes > 0; --bytes, value >>= 8) text += char(value & 255);
    return text;
  };
  const unsigned rate = Clip::rate, length = 960;
  std::string samples(length, '\0');
  samples[1] = 64;
  return "RIFF" + number(36 + length, 4) + "WAVEfmt " + number(16, 4) + number(1, 2) + number(1, 2) +
         number(rate, 4) + number(2 * rate, 4) + number(2, 2) + number(16, 2) + "data" + number(length, 4) +
         samples;
}

// Somebody who hears everything `late` seconds after the engine believes it.
class SettingsInASong : public SongByHand {
 protected:
  SettingsInASong() {
    WriteFile(home / "Audio/calibrationClick.wav", Click());
    Assets::AddRoot(home);
  }
  void Frame() {
    Input::The().BeginFrame(clock_ += frame);
    SongInPlay::Frame(frame);
  }
  void Frames(double seconds) {
    for (int i = 0; i < std::lround(seconds / frame); ++i) Frame();
  }
  // A finger comes down in the next frame, but so long before it.
  void TapAt(Vec2 place, double ago = 0) {
    Feed({.kind = InputEvent::down, .position = place, .time = clock_ + frame - ago});
    Frame();
    Feed({.kind = InputEvent::up, .position = place});
    Frame();
  }
  void Tap(const std::string& what, double ago = 0) {
    auto shown = FindShown(what);
    ASSERT_TRUE(shown) << what << " does not show:\n" << DescribeShown();
    TapAt(shown->at, ago);
  }

  void TapWithTheBeat(double late) {
    const double from = Played();
    Frames(2.5);
    double beat = 0;  // the first one since then
    for (long click : FindClicks(studio.heard))
      if (beat == 0 && double(click) / Clip::rate > from) beat = double(click) / Clip::rate;
    const double heard = beat + 2 + late;
    while (Played() < heard) Frame();
    Tap("Lane", Played() - heard);
  }
  double Played() const { return double(studio.heard.size()) / Clip::rate; }

  static constexpr double frame = 1 / 60.;
  double clock_ = 1;
};

}  // namespace

TEST_F(SettingsInASong, WhoeverMovesTheLineOntoTheMarkHitsTheNotesThatAreHeard) {
  std::optional<Hit> hit;
  game.onHit.Add(game, [&](const Hit& made) { hit = made; });
  for (double late : {0., 0.04, 0.12, 0.25}) {
    SCOPED_TRACE(late);
    Ref<Page> page = Screens::Open("latency");
    TapWithTheBeat(late);
    auto text = [&](const char* path) { return page->Owner().Find(path)->Get<Label>()->text; };
    for (int i = 0; i < 40 && text("Body/Time") != text("Body/Lane/Mark/Time"); ++i) Tap("Later");
    Tap("Done");
    EXPECT_NEAR(SettingController::GetTimeNoteDelay(""), late * 1000, 5);

    Begin({{2, 0}});
    const double heard = Due(2) + late;
    while (game.GetCurrentTimePlay() + frame < heard) Frame();
    hit.reset();
    TapAt(OnScreen({laneX[0], -2.9f}), game.GetCurrentTimePlay() + frame - heard);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->judgement, Judgement::PERFECT);
    EXPECT_NEAR(hit->late, 0, 0.01);
    SettingController::SetTimeNoteDelay(0, "");
  }
}

TEST_F(SettingsInASong, APausedSongTakesUpWhatChangesAndStaysWhereItIs) {
  Begin({{2, 0}});
  PlayTo(1.7);
  game.PauseGame();
  Time().scale = 0;
  const BoxBase& note = *game.notes.Alive().front();
  const float height = note.boxPosition.y, time = game.GetCurrentTimePlay();
  Screens::Open("settings");
  Frames(0.5);
  const Vec2 delay = FindShown("Notes come later by")->at;
  auto step = [&](const char* button) {
    const float across = FindShown(button)->at.x;  // all rows have theirs in one column
    for (int i = 0; i < 10; ++i) TapAt({across, delay.y});
  };
  step("More");
  EXPECT_FLOAT_EQ(SettingController::GetTimeNoteDelay(""), 100);
  EXPECT_NEAR(note.boxPosition.y, height + 0.1f * game.speed.boxSpeed, 0.001);
  step("Less");
  EXPECT_NEAR(note.boxPosition.y, height, 0.001);
  EXPECT_EQ(game.GetCurrentTimePlay(), time);
  Screens::Close();
  Time().scale = 1;
}

TEST_F(ScreenTest, SettingsActAtOnceAndStopAtTheirEnds) {
  Screens::Open("settings");
  Frame();
  EXPECT_FALSE(log.Has("there is nothing to set"));
  auto tapInRow = [this](const char* row, const char* button, int times = 1) {
    const Vec2 place{FindShown(button)->at.x, FindShown(row)->at.y};
    for (int i = 0; i < times; ++i) TapAt(place);
  };
  tapInRow("Music", "Switch");
  EXPECT_FALSE(SettingController::isBgMusicOn);
  EXPECT_EQ(AudioManager2::musicVolume, 0);
  Tap("Sound effects");  // the words do, too
  EXPECT_FALSE(SettingController::isSfxOn);
  tapInRow("Volume", "Less", 3);
  EXPECT_FLOAT_EQ(SettingController::CurrentVolume, 0.7f);
  tapInRow("Volume", "More", 5);
  EXPECT_FLOAT_EQ(SettingController::CurrentVolume, 1);
  tapInRow("Heard through", "More");
  tapInRow("Notes come later by", "More", 70);
  EXPECT_EQ(SettingController::GetTimeNoteDelay("bluetooth"), 1000);
  EXPECT_EQ(SettingController::GetTimeNoteDelay(""), 0);
  tapInRow("Tap line", "Less", 2);  // from the middle over the lowest to the highest
  EXPECT_EQ(SettingController::TapAreaPositionSetting, 2);
}

TEST_F(ScreenTest, OnlyWhatLeadsSomewhereIsOffered) {
  for (const char* address : {"", "https://chat.example"}) {
    GameConfig.DISCORD_URL = address;
    const Ref<Page> settings = Screens::Open("settings");
    Frame();
    const Object& rows = *settings->Owner().Find("List/Rows");
    EXPECT_EQ(rows.Find("Support")->IsActive(), *address != '\0');
    rows.Find("Credits")->Get<Button>()->onTap();
    Frame();
    EXPECT_TRUE(IsTextShown("MuseScore General"));
    while (Screens::IsAnyOpen()) Screens::Close(), Play(0.5f);
  }
}

TEST_F(ScreenTest, WhoeverDeletesEverythingBeginsLikeANewPlayer) {
  HaveScene("Home");
  LevelController& level = world.Kept().Add<LevelController>();
  level.gameDifficultMode = Difficulty::hell;
  PlayerData::SetCoin(7);
  Scenes::Load("ModeSelect5");
  Play(0.3f);
  Screens::Open("settings");
  Play(0.3f);
  world.ActiveScene().InChildren<SettingScreen>()->AskToClearData();
  Play(0.3f);
  Tap("Yes");
  Play(0.1f);
  EXPECT_EQ(Scenes::ActiveName(), "Home");
  EXPECT_EQ(level.gameDifficultMode, Difficulty::normal);
  EXPECT_EQ(PlayerData::GetCoin(), GameConfig.DEFAULT_PLAYER_COIN);
}

TEST_F(ScreenTest, ATapLineThatHasLostItsHeightIsTheUsualOneAgain) {
  SettingController::TapAreaPositionSetting = 3;
  Screens::Open("settings");
  EXPECT_EQ(SettingController::TapAreaPositionSetting, GameConfig.TAP_AREA_POS_SETTING);
}

TEST_F(ScreenTest, TheTapLineStaysWhereItIsDragged) {
  auto drag = [this](float y) {
    Input::The().Feed({.kind = InputEvent::down, .position = {500, 400}});
    Frame();
    Input::The().Feed({.kind = InputEvent::move, .position = {500, y}});
    Frame();
    Input::The().Feed({.kind = InputEvent::up, .position = {500, y}});
    Frame();
  };
  auto look = [&](std::optional<float> y) {
    Screens::Open("tap-line");
    Play(0.5);
    if (y) drag(*y);
    Screens::Close();
    Play(0.5);
  };
  look({});
  EXPECT_FALSE(SettingController::HasCustomTapAreaPosition()) << "the player has only looked";
  look(620);
  EXPECT_EQ(SettingController::GetCustomTapAreaPosition(), 620);
  EXPECT_EQ(SettingController::TapAreaPositionSetting, 3);
  const Camera& camera = Object::Make("Camera").Add<Camera>();
  for (auto way : {Orientation::landscape, Orientation::portrait}) {  // upright songs are as large on both
    Screen::The().SetWindow(way == Orientation::portrait ? Vec2(1080, 1920) : Vec2(1920, 1080));
    Screen::The().SetOrientation(way);
    EXPECT_NEAR(SettingController::TapAreaPosition(&camera), camera.size * (620 / 960.f - 1), 0.01f);
  }
  look(1200);  // beyond the lower half
  EXPECT_EQ(SettingController::GetCustomTapAreaPosition(), 400);
  SettingController::SetCustomTapAreaPosition(1000);  // on a taller screen
  Screens::Open<AdjustTapAreaPositionController>("tap-line")->OnClickApply();
  EXPECT_EQ(SettingController::GetCustomTapAreaPosition(), 1920 / 2 - 150);
}
