// Every way to play by people of three skills: a novice, somebody with practice, and the quickest hands. All
// of it takes long, so it is measured, best with the release build:
//
//   WAYS="FreePlay TwoVimmer" RESULTS=skills.tsv build/release/tests/test-playthrough
//   --gtest_filter=EverySkill.MeasureAll
//
// "OwnMusic" is a way, too: the instruments of each song, as if the player had brought them.
// A finger leads the ball. KEYS=arrows presses what each platform shows, and KEYS=sides only left and right.
// SONGS="lights-out tilt", LEVELS="hard hell" and SKILLS="1 0.3" choose some.
#include <fstream>
#include <sstream>

#include "charts/heard_chart.h"
#include "charts/lanes.h"
#include "core/misc_utils.h"
#include "core/modes.h"
#include "engine/sound/rhythm.h"
#include "modes/food/food_game_controller.h"
#include "modes/shooting/gun_controller.h"
#include "modes/tiles_hop/tiles_hop_game_controller.h"
#include "modes/two_vimmer_game_controller.h"
#include "play/health_bar.h"
#include "reader.h"

using namespace quorvel;
using TilesHop::TilesHopGameController;

namespace {

// Keys that lead a ball: one for each platform that lies aside. One that is still down need not be pressed
// again.
class Presser {
 public:
  Presser(float practice, bool readsArrows) : practice_(practice), readsArrows_(readsArrows) {}

  void Play(const TilesHopGameController& game, Hands& keys) {
    const auto& road = *game.levelGenerator;
    if (!road.IsLaid()) return;
    const float now = game.flow.SongTime() - game.GetNoteTimeOffset();
    for (auto& each : road.platforms) {
      const float then = each->plan.timePlay;
      if (!each->plan.noteData || then <= lastRead_ || then > now + Reader::sight / practice_) continue;
      lastRead_ = then;
      const float way = each->At().x - std::exchange(lastX_, each->At().x);
      if (way == 0) continue;
      const int left = 0, right = 3, side = way < 0 ? left : right;
      const int key = readsArrows_ ? Lanes::Of(each->plan.NoteID()) : side;
      const float choice = readsArrows_ ? Reader::choice : choiceOfSides;
      if (std::exchange(lastKey_, key) != key)
        thinksUntil_ = std::max(thinksUntil_, now) + choice * practice_;
      presses_[then] = {thinksUntil_, key};
    }
    const TilesHop::Platform& to = road.To();
    const auto press = presses_.find(to.plan.timePlay);
    if (press == presses_.end() || now < press->second.readyAt || held_ == press->second.key) return;
    if (held_ >= 0) keys.Press(held_, false);
    keys.Press(held_ = press->second.key, true);
  }

 private:
  static constexpr float choiceOfSides = 0.4f;  // seconds for a novice: there are two keys, and not four
  struct Press {
    float readyAt;
    int key;
  };

  float practice_;
  bool readsArrows_;
  float lastRead_ = 0, lastX_ = 0, thinksUntil_ = 0;
  std::map<float, Press> presses_;  // by the time of the platform
  int lastKey_ = -1, held_ = -1;
};

// A finger that leads a ball: sees where the next platform lies, and moves there from the one before.
class Leader {
 public:
  explicit Leader(float practice) : practice_(practice) {}

  void Play(const TilesHopGameController& game, float frame) {
    const auto& road = *game.levelGenerator;
    if (!road.IsLaid()) return;
    const float now = game.flow.SongTime() - game.GetNoteTimeOffset();
    for (auto& each : road.platforms) Read(*each, now);
    const TilesHop::Platform& to = road.To();
    if (to.plan.timePlay != next_) {
      next_ = to.plan.timePlay;
      aim_ = to.At().x + 0.5f * practice_ * chance_(hand_);
    }
    const auto ready = readyAt_.find(next_);
    if (!std::exchange(isDown_, true)) Feed(InputEvent::down);
    if (ready == readyAt_.end() || now < ready->second) return;
    const float most = 20 / practice_ * frame, way = std::clamp(aim_ - led_, -most, most);
    led_ += way;
    const auto seen = [&](float x) {
      return game.roadCamera->WorldToScreen({x, game.player->Owner().position.y}).x;
    };
    const float sensitivity = 2.7f;
    x_ += way / sensitivity * (seen(1) - seen(0));
    Feed(InputEvent::move);
  }

 private:
  void Read(const TilesHop::Platform& platform, float now) {
    const float then = platform.plan.timePlay;
    if (then <= lastRead_ || then > now + Reader::sight / practice_) return;
    lastRead_ = then;
    const float aside = std::abs(platform.At().x - std::exchange(lastX_, platform.At().x));
    if (aside > 0) thinksUntil_ = std::max(thinksUntil_, now) + way * practice_;
    readyAt_[then] = thinksUntil_;
  }
  void Feed(InputEvent::Kind kind) { Input::The().Feed({.kind = kind, .position = {x_, 300}}); }

  static constexpr float way = 0.4f;  // seconds for a novice: there is no finger to choose

  float practice_, lastX_ = 0;
  std::map<float, float> readyAt_;
  float lastRead_ = 0, thinksUntil_ = 0, next_ = 0, aim_ = 0, led_ = 0, x_ = 540;
  bool isDown_ = false;
  std::mt19937 hand_{1};
  std::normal_distribution<float> chance_;
};

std::vector<std::string> Words(const char* variable, const std::string& otherwise) {
  std::istringstream text(std::getenv(variable) ? std::getenv(variable) : otherwise);
  return {std::istream_iterator<std::string>(text), {}};
}

class EverySkill : public PlayedSong {
 protected:
  static constexpr std::array<int, 4> arrows{276, 274, 273, 275}, letters{97, 115, 119, 100};

  void TearDown() override {
    TwoVimmerGameController::match = nullptr;
    PlayedSong::TearDown();
  }
  void Again() {  // each time somebody else plays, for the first time
    TearDown();
    std::filesystem::remove_all(std::filesystem::path(home));
    SetUp();
    PlayerData::SetShowDialogAdjustLatencyAudio(1);  // it would wait for them after a song
    result.reset();
  }
  bool GoesOn(const GameController& game) const {
    return !result && game.flow.gameState != GameState::GAME_OVER;
  }

  struct Sung {
    bool isWon = false;
    float seconds = 0;
    std::string told;
  };

  Sung Lead(const std::string& song, float practice) {
    auto& game = static_cast<TilesHopGameController&>(LoadAnyWay(song));
    Leader leader(practice);
    const char* by = std::getenv("KEYS");
    Presser presser(practice, by && by == std::string("arrows"));
    Buttons keys(InputEvent::keyDown, InputEvent::keyUp, arrows);
    float seconds = 0;
    for (; GoesOn(game) && seconds < 400; seconds += frame) {
      if (game.isPlaying()) by ? presser.Play(game, keys) : leader.Play(game, frame);
      engine->Step(frame);
    }
    return {result == GameResultType::WIN, seconds, Misses(game)};
  }

  // A run of plates, each of them sung and eaten, to its end.
  Sung Eat(const std::string& song, float practice, unsigned seed) {
    Dice().Seed(seed);  // which deals the songs
    auto& game = dynamic_cast<FoodGameController&>(Load(song));
    Buttons keys(InputEvent::keyDown, InputEvent::keyUp, arrows);
    Reader reader(practice);
    reader.Begin();
    float seconds = 0;
    bool wasSinging = false;
    for (; GoesOn(game) && seconds < 2400; seconds += frame) {
      if (game.IsChoosing()) {
        const auto& disks = game.Disks();
        const auto ready = std::ranges::find_if(disks, [](auto& disk) { return disk->hasFood(); });
        game.OnDiskClicked(ready == disks.end() ? *disks.front() : **ready);
      }
      if (std::exchange(wasSinging, game.IsSinging()) != game.IsSinging()) reader.Begin();
      reader.Play(game, keys);
      engine->Step(frame);
    }
    return {seconds < 2400, seconds, fmt::format("{} plates", DataTransaction::Instance().totalDisk)};
  }

  // Two who are equally good. Won: by the one who sings the player's character.
  Sung SingTogether(const std::string& song, float practice, unsigned seed) {
    seed += unsigned(std::hash<std::string>()(song));  // no two songs with the same luck
    LaneGameController& game = Load(song);
    Buttons right(InputEvent::keyDown, InputEvent::keyUp, arrows),
        left = {InputEvent::keyDown, InputEvent::keyUp, letters};
    Reader first(practice, seed), second(practice, seed + 1000);
    second.isSecond = true;
    first.Begin();
    second.Begin();
    float seconds = 0;
    for (; GoesOn(game) && seconds < 400; seconds += frame) {
      first.Play(game, right);
      second.Play(game, left);
      engine->Step(frame);
    }
    const TwoVimmerMatch& match = *TwoVimmerGameController::match;
    return {match.outcome == TwoVimmerOutcome::FirstPlayerWin, seconds,
            fmt::format("{} to {}", match.first.score, match.second.score)};
  }

  LaneGameController& BringMusic(const std::string& song, const std::string& difficulty) {
    auto& level = HaveLevel();
    const SongPtr stage = level.songs.GetSong("salt-and-sparks");
    auto play = level.MakePlay(stage, GameMode::FreePlay, MiscUtils::ParseEnum<Difficulty>(difficulty));
    const ClipPtr music = DecodeSoundFile(fmt::format("build/content/songs/{0}/Level/{0}_Inst.ogg", song));
    ChartSong heard = HeardChart(FindRhythm(*music), music->Length(), play.difficulty);
    heard.song = song;
    const auto chart = std::make_shared<TextAsset>();
    chart->name = song;
    chart->text = ChartJsonWriter(heard).Text();
    play.BringMusic(song, "", music, nullptr, {chart});
    level.StartGame(play);
    Scenes::Load(play.Scene());
    Arrive();
    return *LaneGameController::THIS;
  }

  Sung Sing(LaneGameController& game, float practice) {
    Buttons keys(InputEvent::keyDown, InputEvent::keyUp, arrows);
    Reader reader(practice);
    reader.Begin();
    float seconds = 0;
    for (; GoesOn(game) && seconds < 400; seconds += frame) {
      reader.Play(game, keys);
      engine->Step(frame);
    }
    return {result == GameResultType::WIN, seconds, Misses(game)};
  }

  static std::string Misses(const GameController& game) {
    return fmt::format("{}/{} missed", game.scoring.card.missCount, game.scoring.card.TotalNote());
  }

  Sung Sing(const std::string& way, const std::string& song, const std::string& level, float practice,
            unsigned seed) {
    Again();
    const std::string all = song + " " + level + " " + way;
    return way == "OwnMusic"           ? Sing(BringMusic(song, level), practice)
           : way == "TilesHopFreePlay" ? Lead(all, practice)
           : way == "Food"             ? Eat(all, practice, seed)
           : way == "TwoVimmer"        ? SingTogether(all, practice, seed)
                                       : Sing(Load(all), practice);
  }
};

}  // namespace

// The chart gives one of them far more notes, and the other one far longer ones.
TEST_F(EverySkill, TwoWhoSingWithoutAFaultAreEqual) {
  for (const char* song : {"mind-the-wax", "small-hours"}) {
    Again();
    GameController& game = LoadAnyWay(song + std::string(" hard TwoVimmer"));
    GameConfig.AUTO_PLAY = true;
    while (GoesOn(game)) engine->Step(frame);
    const TwoVimmerMatch& match = *TwoVimmerGameController::match;
    EXPECT_GT(match.first.score, 100) << song;
    EXPECT_EQ(match.first.score, match.second.score) << song;
    EXPECT_EQ(match.outcome, TwoVimmerOutcome::Draw) << song;
  }
}

TEST_F(EverySkill, MeasureAll) {
  const char* results = std::getenv("RESULTS");
  if (!results) GTEST_SKIP() << "takes an hour";
  std::string songs;
  LoadAnyWay("salt-and-sparks normal FreePlay");
  for (auto& song : LevelController::ins->songs.allSongs)
    if (song->id != Song::TutorialId && song->id != "first-spark") songs += song->id + " ";
  std::ofstream out(results);
  for (auto& way : Words("WAYS", "FreePlay TilesHopFreePlay TwoVimmer Food"))
    for (auto& level : Words("LEVELS", "easy normal hard hell"))
      for (auto& skill : Words("SKILLS", "1 0.7 0.3"))
        for (auto& song : Words("SONGS", songs))
          for (auto& seed : Words("SEEDS", "1")) {
            const Sung sung = Sing(way, song, level, std::stof(skill), unsigned(std::stoi(seed)));
            out << fmt::format("{}\t{}\t{}\t{}\t{}\t{:.0f}\t{}\n", way, level, skill, song,
                               sung.isWon ? "WON" : "lost", sung.seconds, sung.told)
                << std::flush;
          }
}
