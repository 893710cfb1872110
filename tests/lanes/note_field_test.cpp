#include "lanes/note_field.h"

#include <gmock/gmock.h>

#include <set>

#include "charts/lanes.h"
#include "charts/level_data.h"
#include "engine/objects/world.h"
#include "engine/store/preferences.h"
#include "lanes/lane_game_controller.h"
#include "lanes/note_object.h"
#include "lanes/note_sprite_list.h"
#include "play/play_flow.h"
#include "play/scroll_speed.h"
#include "scratch_folder.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"
#include "ui/widgets/image_animate.h"

using namespace quorvel;

namespace {

// A song clock in the test's hand.
struct TestMusic : MusicController {
  NotePtr GetNextNote(float time) override {
    if (next >= notes.size() || notes[next]->start_time > time) return nullptr;
    return notes[next++];
  }
  bool CanGenerateNextNote() const override { return true; }
  void SeekNotes(float time) {
    next = 0;
    while (next < notes.size() && notes[next]->start_time <= time) ++next;
  }
  Notes notes;
  std::size_t next = 0;
  FIELDS(TestMusic, MusicController)
};

struct TestGame : LaneGameController {
  void Created() override { THIS = this; }
  void Started() override {}
  void Frame() override {}
  void Destroyed() override {}
  float GetCurrentTimePlay() const override { return position; }
  float position = 0;
  FIELDS(TestGame, LaneGameController)
};

REGISTER(TestMusic)
REGISTER(TestGame)

class NoteFieldTest : public testing::Test {
 protected:
  NoteFieldTest() {
    game.boards = {MakeBoard(false)};
    game.boxSquarePrefab = Template();
    game.boxSquareLongPrefab = Template();
    game.mapData = Object::Make("stage").Add<MapData>();
    game.musicController = music;
    music.levelData = Object::Make("chart").Add<LevelData>();
    game.speed.baseBoxSpeed = GameConfig.DEFAULT_BOX_SPEED;
    game.play.song = std::make_shared<Song>();
    game.resetSpeed();
    game.flow.gameState = GameState::PLAYING;
  }
  static Object& Place(const char* name, float y) {
    Object& made = Object::Make(name);
    made.position.y = y;
    return made;
  }
  static Board& MakeBoard(bool rises, Side side = Side::both) {
    return Object::Make("board").Add<Board>([=](Board& board) {
      board.side = side;
      board.rises = rises;
      board.line = Place("line", rises ? 3.8f : -2.9f);
      board.exit = Place("exit", rises ? 5.6f : -5.6f);
      board.notes = Object::Make("notes");
      for (int lane = 0; lane < Lanes::count; ++lane) board.lanes.push_back(Place("lane", rises ? -5 : 5.8f));
    });
  }
  static Object& Template() {
    Object& made = Object::Make("note", &World::The().Templates());
    made.Add<BoxBase>();
    return made;
  }
  NotePtr Add(float time, bool isPlayers = true, int id = 0, float length = 0) {
    auto note = std::make_shared<BoxBaseData>();
    note->note_id = id;
    note->start_time = time;
    note->length = length;
    note->mustHitSection = isPlayers;
    music.notes.push_back(note);
    return note;
  }
  // What the game does in each frame of play.
  void Step(float seconds) {
    auto& clock = game.flow.clock;
    if (clock.musicLeadTimeLeft <= 0) game.position += seconds;
    clock.musicLeadTimeLeft -= seconds;
    clock.currentTimePlayNote += seconds;
    game.speed.Frame();
    clock.SetSpawnLine(game.position);
    game.StepNotes();
    world.Frame(seconds);
  }
  void Seek(float to) {
    game.position = to;
    game.notes.ReturnAll();
    music.SeekNotes(to);
    game.notes.RepositionBoxes();
  }
  std::vector<float> Placed() const {
    std::vector<float> times;
    for (auto& note : game.notes.Alive()) times.push_back(note->noteStartTime);
    return times;
  }

  ScratchFolder home;
  Preferences preferences{home};
  World world;
  TestMusic& music = Object::Make("music").Add<TestMusic>();
  TestGame& game = Object::Make("game").Add<TestGame>();
};

// Plays on, with something happening on the way, and compares when each note crosses its line with when it is
// due. A frame cannot show it earlier than the next one.
class NoteTiming : public NoteFieldTest {
 protected:
  struct Event {
    const char* name;
    std::function<void(NoteTiming&)> happens;
    float at = 3;  // seconds after the first frame
  };

  void Play(const Event& event, float frame) {
    SCOPED_TRACE(std::string(event.name) + " at " + std::to_string(int(1 / frame + 0.5f)) +
                 " frames a second");
    for (int i = 0; i < 60; ++i) Add(0.25f * float(i), true, i);
    game.flow.clock.musicLeadTimeLeft = game.flow.clock.timeMoving;
    bool hasHappened = false;
    for (float time = 0; time < 14; time += frame) {
      if (!hasHappened && time >= event.at) {
        event.happens(*this);
        hasHappened = true;
        crossed.clear();  // those that it took past the line say nothing
        for (auto& note : game.notes.Alive())
          if (note->PastLine() >= 0) crossed.insert(note->noteStartTime);
      }
      Step(frame);
      Compare(frame);
    }
    EXPECT_GT(compared, 30);
  }

  void Compare(float frame) {
    for (auto& note : game.notes.Alive()) {
      if (note->PastLine() < 0 || !crossed.insert(note->noteStartTime).second) continue;
      float late = game.flow.SongTime() - (note->noteStartTime + delay);
      EXPECT_GE(late, -0.001f) << "the note of " << note->noteStartTime;
      EXPECT_LE(late, frame + 0.001f) << "the note of " << note->noteStartTime;
      ++compared;
    }
  }

  float delay = 0.225f;  // of the music: what is heard when it reports 0
  std::set<float> crossed;
  int compared = 0;

  friend class WhateverHappens;
};

class WhateverHappens : public NoteTiming, public testing::WithParamInterface<std::tuple<float, int>> {
 public:
  static const std::vector<Event>& Events() {
    static const std::vector<Event> events = {
        {"nothing", [](auto&) {}},
        {"a pause",
         [](auto& t) {
           t.game.flow.gameState = GameState::PAUSE;
           for (int i = 0; i < 90; ++i) t.world.Frame(0.02f);
           t.game.flow.gameState = GameState::PLAYING;
         }},
        {"a hitch that the music plays through",
         [](auto& t) {
           t.game.position += 0.4f;
           t.game.notes.MoveBoxesContainer();
         }},
        {"a seek forward", [](auto& t) { t.Seek(6.1f); }},
        {"a seek back", [](auto& t) { t.Seek(0.3f); }},
        {"a revival",
         [](auto& t) {
           t.game.position = std::max(0.f, t.game.position - 2);
           t.game.flow.clock.musicLeadTimeLeft = t.game.flow.clock.timeMoving;
           t.game.notes.RepositionBoxes();
         }},
        {"twice the speed at once", [](auto& t) { t.game.speed.ChangeSpeed(12.5f); }},
        {"half the speed, eased", [](auto& t) { t.game.speed.ChangeScrollSpeed(0.5f, 1.5f); }},
        {"twice the speed before the music", [](auto& t) { t.game.speed.ChangeSpeed(12.5f); }, 0.3f},
        {"a start in the middle", [](auto& t) { t.Seek(4); }, 0},
        {"a line that moves up", [](auto& t) { t.game.boards[0]->line->position.y = -2; }},
        {"headphones that lag, on a stage that is early",
         [](auto& t) {
           t.game.flow.clock.noteTimeDelayMs = 180;
           t.game.flow.clock.mapOffsetMs = -30;
           t.delay = 0.375f;
           t.game.notes.RepositionBoxes();
         },
         0},
        {"notes that rise",
         [](auto& t) {
           t.game.boards = {MakeBoard(true)};
           t.Seek(0);
         },
         0},
        {"two players on one screen",
         [](auto& t) {
           t.game.boards = {MakeBoard(false, Side::player), MakeBoard(true, Side::opponent)};
           for (std::size_t i = 0; i < t.music.notes.size(); i += 2) t.music.notes[i]->mustHitSection = false;
           t.Seek(0);
         },
         0},
    };
    return events;
  }
};

}  // namespace

TEST_P(WhateverHappens, NotesCrossTheLineWhenTheyAreHeard) {
  auto [framesPerSecond, event] = GetParam();
  Play(Events()[std::size_t(event)], 1 / framesPerSecond);
}
INSTANTIATE_TEST_SUITE_P(, WhateverHappens,
                         testing::Combine(testing::Values(30.f, 60.f, 240.f),
                                          testing::Range(0, int(WhateverHappens::Events().size()))));

TEST_F(NoteFieldTest, LeavesOutWhatStandsInAnothersWay) {
  Add(1, true, 0, 2);
  Add(1.005f, true, 0);      // the same one twice
  Add(2, true, 0, 0.5f);     // inside the hold
  Add(2.1f, true, 4, 1.5f);  // goes on after it, in the same lane
  Add(2.1f, true, 1);
  Add(2.1f, true, 1);
  Add(2.1f, false, 1);  // the other side's, at the very same place
  Seek(0);
  for (int i = 0; i < 100; ++i) Step(0.02f);
  EXPECT_THAT(Placed(), testing::ElementsAre(1, 2.1f, 2.1f));
  EXPECT_EQ(music.next, 7u);
  const BoxBase& hold = *game.notes.Alive()[0];
  EXPECT_FLOAT_EQ(hold.sizeY, 1.1f * game.speed.boxSpeed) << "ends where the next one begins";
}

TEST_F(NoteFieldTest, ANoteShowsTheFlipBookOfItsLaneOrItsPicture) {
  const auto still = std::make_shared<Picture>(), first = std::make_shared<Picture>(),
             second = std::make_shared<Picture>();
  Object& made = Object::Make("note");
  made.Add<ImageAnimate>();
  made.Add<NoteSpriteList>().iconSpriteList.emplace_back().sprites = {first, second};
  BoxBase& note = made.Add<BoxBase>();
  note.icon = made.Add<Sprite>();
  note.iconSpriteList.assign(Lanes::count, still);
  note.initBox();
  EXPECT_EQ(note.icon->picture, first);
  made.Get<ImageAnimate>()->UpdateSprite(1);
  EXPECT_EQ(note.icon->picture, second);
  note.lane = 1;
  note.initBox();
  EXPECT_EQ(note.icon->picture, still);
}

TEST_F(NoteFieldTest, AHoldThatWasLetGoStaysAsItIs) {
  Add(1, true, 0, 5);
  Add(4, true, 4, 5);
  Step(0.02f);
  BoxBase& hold = *game.notes.Alive()[0];
  const float length = hold.sizeY;
  hold.StopHolding();
  for (int i = 0; i < 200; ++i) Step(0.02f);
  ASSERT_EQ(game.notes.Alive().size(), 2u);
  EXPECT_EQ(hold.sizeY, length);
}

TEST_F(NoteFieldTest, HidesTheOpponentsNotesNearThePlayers) {
  Add(1);
  Add(1.4f, false, 1);
  Add(1.6f, false, 2);
  for (int i = 0; i < 60; ++i) Step(0.02f);
  ASSERT_EQ(game.notes.Alive().size(), 3u);
  EXPECT_FALSE(game.notes.Alive()[1]->isShowNote);
  EXPECT_TRUE(game.notes.Alive()[2]->isShowNote);
}

TEST_F(NoteFieldTest, ChangesSidesOnceForEachNote) {
  NotePtr note = Add(1);
  game.play.song->isDataSwap = true;
  for (int times = 0; times < 3; ++times) {
    Seek(0);
    Step(0.02f);
    EXPECT_FALSE(note->mustHitSection);
  }
}

TEST_F(NoteFieldTest, HoldsKeepTheirEndInTimeWhenTheSpeedChanges) {
  Add(1, true, 0, 2);
  Step(0.02f);
  game.speed.ChangeSpeed(10);
  const BoxBase& hold = *game.notes.Alive()[0];
  EXPECT_FLOAT_EQ(hold.sizeY, 20);
  while (!hold.IsTailPassed()) Step(0.01f);
  EXPECT_NEAR(game.flow.SongTime(), 3.225f, 0.02f);
}

TEST_F(NoteFieldTest, IgnoresWhatIsNoSpeedAndEasesNoFasterThanEyesFollow) {
  float start = game.speed.boxSpeed;
  for (float none : {0.f, -1.f, NAN, INFINITY}) {
    game.speed.ChangeSpeed(none);
    game.speed.ChangeScrollSpeed(none, 0);
    game.speed.AddScrollSpeed(none == 0 ? -start : none * 20, 1);
    Step(0.02f);
  }
  EXPECT_EQ(game.speed.boxSpeed, start);

  game.speed.ChangeScrollSpeed(2, 0.1f);
  for (int i = 0; i < 15; ++i) Step(0.02f);
  for (int i = 0; i < 100; ++i) world.Frame(0.02f);  // a pause
  for (int i = 0; i < 5; ++i) Step(0.02f);
  EXPECT_LT(game.speed.boxSpeed, 2 * start);
  for (int i = 0; i < 3; ++i) Step(0.02f);
  EXPECT_EQ(game.speed.boxSpeed, 2 * start);
}

TEST_F(NoteFieldTest, UsesNotesAgain) {
  for (int i = 0; i < 200; ++i) Add(0.1f * float(i), i % 2, i, i % 5 == 0 ? 0.3f : 0);
  Object& container = *game.boards[0]->notes;
  for (int i = 0; i < 500; ++i) Step(0.02f);
  std::size_t made = container.Children().size();
  for (int i = 0; i < 400; ++i) Step(0.02f);
  EXPECT_EQ(container.Children().size(), made);
  EXPECT_LT(made, 60u);
}

TEST_F(NoteFieldTest, NotesOfOneTagMayLookOtherwiseOnEachSide) {
  auto& mapping = Object::Make("mapping").Add<NoteMappingData>();
  auto look = [&](const char* name, int side) {
    Object& made = Template();
    made.name = name;
    NoteMappingPrefab& entry = mapping.listNotePrefab.emplace_back();
    entry.id = NoteMappingData::ID_FOR_ALL_NOTE;
    entry.tag = "fish";
    entry.noteType = side;
    entry.prefab = made;
  };
  look("mine", playerSide);
  look("theirs", opponentSide);
  game.mapData->noteMappingData = mapping;
  for (int i = 0; i < 40; ++i) Add(0.5f * float(i), i / 10 % 2, i)->note_tag = "fish";
  std::set<std::string> seen;
  for (int i = 0; i < 900; ++i) {
    Step(0.02f);
    for (auto& note : game.notes.Alive())
      seen.insert(note->Owner().name + (note->isOpponent ? " there" : ""));
  }
  EXPECT_THAT(seen, testing::ElementsAre("mine(Clone)", "theirs(Clone) there"));
}

TEST(NoteFilter, ForgetsTheSongBefore) {
  NoteFilter filter;
  filter.minTimeBetweenTwoSpecialNote = 1;
  BoxBaseData horn{.note_tag = "horn", .start_time = 50};
  filter.Remember(horn, true);
  filter.Reset();
  horn.start_time = 2;
  EXPECT_TRUE(filter.Passes(horn, true, true));
}
