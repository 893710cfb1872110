// Whole songs sung by hands that do not look. From normal on none of them wins: a song is won by singing it,
// also with "Ghost Tap". The worst ones are tests. All of them are measured so, best with the release build:
//
//   WAY=FreePlay RESULTS=blind.tsv build/release/tests/test-playthrough --gtest_filter=BlindHands.MeasureAll
//
// GHOST=1 gives them the boost; HANDS=roll, SONGS="lights-out tilt" and LEVELS="hard hell" choose some.
#include <cmath>
#include <fstream>
#include <numbers>
#include <random>
#include <sstream>

#include "economy/active_boosts.h"
#include "economy/wallet.h"
#include "engine/objects/random.h"
#include "engine/sound/mixer.h"
#include "play/health_bar.h"
#include "played_song.h"
#include "ui/popups/common_popup.h"

using namespace quorvel;

namespace {

class BlindHands : public PlayedSong {
 protected:
  using Move = std::function<void(BlindHands&, int frame)>;  // what they do in a frame of play

  // ---- four keys ----
  void Hold(std::initializer_list<int> lanes) {
    for (int lane = 0; lane < 4; ++lane) {
      const bool down = std::ranges::find(lanes, lane) != lanes.end();
      if (std::exchange(isDown_[std::size_t(lane)], down) == down) continue;
      constexpr int codes[] = {276, 274, 273, 275};
      Input::The().Feed({.kind = down ? InputEvent::keyDown : InputEvent::keyUp, .id = codes[lane]});
    }
  }

  // ---- a thumb ----
  void Touch(float x) {
    const auto kind = std::exchange(isTouching_, true) ? InputEvent::move : InputEvent::down;
    Input::The().Feed({.kind = kind, .position = {x_ = x, 500}});
  }
  void Lift() {
    if (std::exchange(isTouching_, false)) Input::The().Feed({.kind = InputEvent::up, .position = {x_, 500}});
  }

  int Any(int below) { return int(chance_() % unsigned(below)); }

  static std::map<std::string, Move> All();

  struct Song {
    bool isWon = false;
    float seconds = 0, leastHealth = 1;
    int missed = 0, notes = 0;
  };
  // Each time somebody else plays, for the first time.
  Song Sing(const std::string& song, const Move& move, bool isGhost) {
    TearDown();
    std::filesystem::remove_all(std::filesystem::path(home));
    SetUp();
    result.reset();
    chance_.seed(7);
    isDown_ = {};
    isTouching_ = false;
    if (isGhost) {
      Wallet::Earn({Currency::boost, 1, "GhostTap"}, "test");
      ActiveBoosts::Set(BoostType::GhostTap, true);
    }
    GameController& game = LoadAnyWay(song);
    Song sung;
    int frames = 0;
    for (; !result && game.flow.gameState != GameState::GAME_OVER && frames < 20'000; ++frames) {
      if (game.isPlaying()) move(*this, frames);
      engine->Step(frame);
      if (game.healthBar) sung.leastHealth = std::min(sung.leastHealth, game.healthBar->Share());
    }
    sung.isWon = result == GameResultType::WIN;
    sung.seconds = float(frames) * frame;
    sung.missed = game.scoring.card.missCount;
    sung.notes = game.scoring.card.TotalNote();
    return sung;
  }

 private:
  std::array<bool, 4> isDown_{};
  bool isTouching_ = false;
  float x_ = 0;
  std::mt19937 chance_;
};

std::map<std::string, BlindHands::Move> BlindHands::All() {
  std::map<std::string, Move> all;
  const auto named = [&](const std::string& name, int number) -> Move& {
    return all[name + "-" + std::to_string(number)];
  };
  all["idle"] = [](BlindHands&, int) {};
  all["hold-all"] = [](BlindHands& hands, int) { hands.Hold({0, 1, 2, 3}); };
  for (int lane = 0; lane < 4; ++lane)
    named("hold", lane) = [=](BlindHands& hands, int) { hands.Hold({lane}); };
  for (int every : {3, 6, 10, 16, 24})
    named("drum", every) = [=](BlindHands& hands, int now) {
      now % every < every / 2 ? hands.Hold({0, 1, 2, 3}) : hands.Hold({});
    };
  for (int each : {2, 4, 6, 9, 15})
    named("roll", each) = [=](BlindHands& hands, int now) { hands.Hold({now / each % 4}); };
  for (int each : {6, 20, 40})
    named("pair", each) = [=](BlindHands& hands, int now) { hands.Hold({1 + now / each % 2}); };
  for (int each : {4, 10, 20})
    named("random", each) = [=](BlindHands& hands, int now) {
      if (now % each == 0) hands.Hold({hands.Any(4)});
    };
  for (int x : {200, 400, 540, 700, 900})
    named("thumb", x) = [=](BlindHands& hands, int) { hands.Touch(float(x)); };
  for (int frames : {15, 30, 60, 120, 240})
    for (int reach : {150, 400})
      named("swing-" + std::to_string(reach), frames) = [=](BlindHands& hands, int now) {
        const float turns = float(now) / float(frames);
        hands.Touch(540 + float(reach) * std::sin(2 * std::numbers::pi_v<float> * turns));
      };
  for (int each : {10, 20, 40})  // as fast as a thumb can
    named("wipe", each) = [=, from = 540.f, to = 540.f](BlindHands& hands, int now) mutable {
      if (now % each == 0) from = std::exchange(to, 200 + float(hands.Any(680)));
      hands.Touch(std::lerp(from, to, std::min(float(now % each + 1) / 4, 1.f)));
    };
  for (int frames : {8, 15, 30})  // over all lanes, then lifted
    named("stroke", frames) = [=](BlindHands& hands, int now) {
      const float part = float(now % frames) / float(frames - 1);
      part < 1 ? hands.Touch(std::lerp(140.f, 940.f, part)) : hands.Lift();
    };
  for (int each : {8, 16})
    named("tap", each) = [=](BlindHands& hands, int now) {
      if (now % each == 0) hands.Touch(200 + float(hands.Any(680)));
      if (now % each == each / 2) hands.Lift();
    };
  for (int reach : {25, 35, 60})
    named("tremble", reach) = [=](BlindHands& hands, int now) {
      const float part = float(now % 30) / 30;
      hands.Touch(540 + float(reach) * (part < 0.5f ? 4 * part - 1 : 3 - 4 * part));
    };
  all["steps"] = [](BlindHands& hands, int now) {
    constexpr int lanes[] = {0, 1, 2, 3, 2, 1};
    hands.Touch(300 + 160 * float(lanes[now / 15 % 6]));
  };
  return all;
}

std::vector<std::string> Words(const char* variable, const std::string& otherwise) {
  std::istringstream text(std::getenv(variable) ? std::getenv(variable) : otherwise);
  return {std::istream_iterator<std::string>(text), {}};
}

}  // namespace

// Each of these has won its song before.
TEST_F(BlindHands, NobodyWinsWithoutLooking) {
  struct Case {
    const char *hands, *song;
    bool isGhost = false;
  };
  const auto all = All();
  for (const Case& each : std::initializer_list<Case>{
           {"roll-9", "tilt hard FreePlay"},
           {"tremble-35", "salt-and-sparks normal FreePlay"},
           {"swing-150-60", "salt-and-sparks hard FreePlay"},
           {"swing-400-30", "rope-and-reel normal FreePlay"},
           {"roll-4", "lights-out hell FreePlay", true},
           {"drum-24", "salt-and-sparks normal FreePlay", true},
           {"stroke-30", "salt-and-sparks normal FreePlay", true},
           {"hold-1", "half-past-dusk normal TilesHopFreePlay"},
           {"tremble-35", "half-past-dusk normal TilesHopFreePlay"},
           {"tremble-35", "foghorn-serenade hell TilesHopFreePlay"},
           {"thumb-540", "at-both-ends hard FreePlayShottingGame"},
           {"steps", "foghorn-serenade normal FreePlayShottingGame"},
           {"wipe-20", "foghorn-serenade normal FreePlayShottingGame"},
           {"roll-4", "every-lamp-in-town hell FreePlayShottingGame"},
       })
    EXPECT_FALSE(Sing(each.song, all.at(each.hands), each.isGhost).isWon) << each.hands << ": " << each.song;
}

TEST_F(BlindHands, HeadphonesThatComeAndGoSaveNobody) {
  for (float seconds : {3.f, 5.f}) {
    GameController& game = LoadAnyWay("salt-and-sparks normal FreePlay");
    float played = 0;
    for (int frames = 0; !result && game.flow.gameState != GameState::GAME_OVER && frames < 40'000;
         ++frames) {
      played = game.isPlaying() ? played + frame : 0;
      if (played > seconds) Mixer::The().outputChanged();
      if (game.isPreparing() && CommonPopup::Exists() && CommonPopup::ins().IsShown()) {
        CommonPopup::ins().Hide();
        game.startGame(0);
      }
      engine->Step(frame);
    }
    EXPECT_EQ(game.flow.gameState, GameState::GAME_OVER) << seconds;
  }
}

TEST_F(BlindHands, MeasureAll) {
  const char *way = std::getenv("WAY"), *results = std::getenv("RESULTS");
  if (!way || !results) GTEST_SKIP() << "takes an hour";
  std::string songs;
  LoadAnyWay("salt-and-sparks normal FreePlay");
  for (auto& song : LevelController::ins->songs.allSongs)
    if (song->id != quorvel::Song::TutorialId && song->id != "first-spark") songs += song->id + " ";
  const auto chosen = Words("HANDS", "");
  const auto isChosen = [&](const std::string& name) {
    return chosen.empty() ||
           std::ranges::any_of(chosen, [&](auto& start) { return name.starts_with(start); });
  };
  std::ofstream out(results);
  for (auto& [name, move] : All())
    for (auto& level : Words("LEVELS", "normal hard hell"))
      for (auto& song : Words("SONGS", songs)) {
        if (!isChosen(name)) continue;
        const Song sung = Sing(song + " " + level + " " + way, move, std::getenv("GHOST"));
        out << fmt::format("{}\t{}\t{}\t{}\t{}\t{:.0f}\t{:.2f}\t{}/{}\n", way, name, level, song,
                           sung.isWon ? "WON" : "lost", sung.seconds, sung.leastHealth, sung.missed,
                           sung.notes)
            << std::flush;
      }
}
