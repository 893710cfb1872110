// The whole road of challenges: each of them is won, and lost, by somebody with a keyboard.
#include "achievements/challenge.h"
#include "achievements/game_activity_center.h"
#include "charts/lanes.h"
#include "core/modes.h"
#include "core/values/feature_storages.h"
#include "engine/widgets/shown.h"
#include "modes/tiles_hop/tiles_hop_game_controller.h"
#include "play/hit.h"
#include "played_song.h"

using namespace quorvel;

namespace {

class Road : public PlayedSong {
 protected:
  void SetUp() override {
    PlayedSong::SetUp();
    if (!engine) return;
    Scenes::Load("ModeSelect5");
    engine->Step(frame);
    road = Assets::Load<ChallengeRoadMap>("achievements/ChallengeRoadMap");
    Collect(road->start);
  }
  void Collect(const ChallengePtr& challenge) {
    for (auto& achievement : challenge->challengeAchievements)
      errands.push_back(std::make_shared<ChallengeErrand>(challenge, achievement));
    for (auto& next : challenge->NextChallenges()) Collect(next);
  }

  GameController& Begin(const std::shared_ptr<ChallengeErrand>& errand) {
    const ChallengeAchievement& achievement = *errand->PlayingChallengeAchievement;
    result.reset();
    auto& level = *LevelController::ins;
    quorvel::Play play =
        level.MakePlay(achievement.songFilter.GetSong(), GameMode::Challenge, achievement.difficultMode);
    play.sungAs = achievement.GameModes().front();
    play.errand = errand;
    level.StartGame(play);
    Scenes::Load(play.Scene());
    return Arrive();
  }

  // Hits everything, and now and then a key too many, if that is what it takes: it counts while notes come.
  void Move(LaneGameController& game, Hands& hands) override {
    PlayedSong::Move(game, hands);
    if (!game.isPlaying() || game.scoring.card.missCount == wantedMisses) return;
    const float soon = game.GetCurrentTimePlay() + 1;
    std::array<bool, 4> isFree{true, true, true, true};
    for (auto& note : game.notes.Alive())
      if (note && !note->isOpponent && note->noteStartTime < soon) isFree[std::size_t(note->lane)] = false;
    const auto lane = std::ranges::find(isFree, true) - isFree.begin();
    if (lane == 4 || !game.notes.HasPlayerNoteOnScreen(*game.boards[0])) return;
    hands.Press(int(lane), true);
    engine->Step(frame);
    hands.Press(int(lane), false);
  }
  // The ball goes where the arrow of the next platform is pressed.
  void Sing(GameController& game, Hands& keys) {
    auto* hop = dynamic_cast<TilesHop::TilesHopGameController*>(&game);
    if (!hop) return Play(game, &keys);
    for (int held = -1; !result; engine->Step(frame)) {
      const int arrow = game.isPlaying() ? Lanes::Of(hop->levelGenerator->To().plan.NoteID()) : -1;
      if (arrow == held) continue;
      if (held != -1) keys.Press(held, false);
      if (arrow != -1) keys.Press(arrow, true);
      held = arrow;
    }
  }
  static int MissesAskedFor(const ChallengeAchievement& achievement) {
    for (auto& filter : achievement.filters)
      if (auto* misses = dynamic_cast<const MissFilter*>(filter.get()))
        if (misses->compareModes == CompareMode::EQUALS) return misses->totalMiss;
    return 0;
  }

  std::shared_ptr<ChallengeRoadMap> road;
  std::vector<std::shared_ptr<ChallengeErrand>> errands;
  int wantedMisses = 0;
};

}  // namespace

TEST_F(Road, IsWonToBothEnds) {
  Buttons keys(InputEvent::keyDown, InputEvent::keyUp, {276, 274, 273, 275});
  for (auto& errand : errands) {
    const auto& [challenge, achievement] =
        std::tie(errand->PlayingChallenge, errand->PlayingChallengeAchievement);
    road->Open();
    EXPECT_TRUE(challenge->CanPlay) << challenge->id << " is closed";
    const int coins = PlayerData::GetCoin();
    wantedMisses = MissesAskedFor(*achievement);
    GameController& game = Begin(errand);
    Sing(game, keys);
    EXPECT_EQ(result, GameResultType::WIN) << achievement->id;
    EXPECT_TRUE(achievement->IsPassed(challenge->id))
        << achievement->id << "\n"
        << achievement->GetConditionText(*DataTransaction::Instance().outcome);
    EXPECT_GT(PlayerData::GetCoin(), coins);
    for (int frames = 0; frames < 60; ++frames) engine->Step(frame);
    EXPECT_EQ(Scenes::ActiveName(), "ChallengeGameResult") << achievement->id;
  }
}

// Who does nothing breaks most of them. Where something has to be reached, the song is won and still pays
// nothing.
TEST_F(Road, IsLostByWhoeverMissesEverything) {
  GameConfig.MAX_HEALTH = 5000;
  for (auto& errand : errands) {
    const auto& [challenge, achievement] =
        std::tie(errand->PlayingChallenge, errand->PlayingChallengeAchievement);
    const int coins = PlayerData::GetCoin();
    GameController& game = Begin(errand);
    int misses = 0;
    game.onHit.Add(game, [&](const Hit& hit) { misses += !hit.isOpponent; });
    Play(game, nullptr);
    const bool isLimit = achievement->IsFailed(*DataTransaction::Instance().outcome);
    EXPECT_EQ(result, isLimit ? GameResultType::CHALLENGE_BROKEN : GameResultType::WIN) << achievement->id;
    EXPECT_FALSE(achievement->IsPassed(challenge->id)) << achievement->id;
    EXPECT_EQ(PlayerData::GetCoin(), coins) << achievement->id;
    if (isLimit) EXPECT_LE(misses, 30) << achievement->id << " goes on though it is broken";
  }
}

// Whoever listens hears each note, and the end.
class Listener : public Component, public IGameActivityHandler {
 public:
  std::string heard;

 private:
  void Started() override { GameActivityCenter::Instance().Register(*this); }
  ActivityTypes Accepted() const override {
    return {typeid(ChallengeProgressActivity), typeid(ChallengeFailedActivity)};
  }
  void Handle(const GameActivity& activity) override {
    heard += dynamic_cast<const ChallengeFailedActivity*>(&activity) ? "broken" : ".";
  }
  FIELDS(Listener, Component)
};
REGISTER(Listener)

TEST_F(Road, IsNotOfferedToGoOnWhereItIsBroken) {
  GameController& game = Begin(errands.front());
  const auto listener = Ref<Listener>(Object::Make("listener", &World::The().Kept()).Add<Listener>());
  Play(game, nullptr, 1);
  game.scoring.card.missCount = 11;
  ASSERT_TRUE(Console::Run("health 1"));
  Play(game, nullptr);
  EXPECT_EQ(result, GameResultType::CHALLENGE_BROKEN) << "by the mistake that would have ended any song";
  EXPECT_TRUE(listener->heard.ends_with(".broken")) << listener->heard;
}
