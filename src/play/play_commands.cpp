#include "play/play_commands.h"

#include <span>
#include <stdexcept>

#include "catalogue/level_controller.h"
#include "charts/lanes.h"
#include "content/look_kinds.h"
#include "core/data/data_check.h"
#include "core/misc_utils.h"
#include "core/modes.h"
#include "engine/driver/console.h"
#include "engine/objects/scene.h"
#include "play/data_transaction.h"
#include "play/game_controller.h"
#include "play/health.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/lucky_items.h"
#include "play/play_flow.h"
#include "play/seeking.h"
#include "play/sequences.h"
#include "play/song_result.h"
#include "play/song_singers.h"
#include "play/stage_camera.h"
#include "stage/music_controller.h"

namespace quorvel {

LevelController& HaveLevel() {
  if (!LevelController::ins) Object::Make("LevelController").Add<LevelController>();
  return *LevelController::ins;
}

static void PlaySong(std::span<const std::string> arguments) {
  if (arguments.empty() || arguments.size() > 3)
    throw std::invalid_argument("play SONG [easy|normal|hard|hell [MODE]]");
  const auto difficulty =
      arguments.size() > 1 ? MiscUtils::ParseEnum<Difficulty>(arguments[1]) : Difficulty::normal;
  const auto mode = arguments.size() > 2 ? MiscUtils::ParseEnum<GameMode>(arguments[2]) : GameMode::FreePlay;
  auto& level = HaveLevel();
  level.SetGameMode(Of(mode).listOf);
  Play play = level.MakePlay(level.songs.GetSong(arguments[0]), mode, difficulty);
  if (!play.song) throw std::invalid_argument("there is no song " + arguments[0]);
  if (!play.HasScene()) throw std::invalid_argument("there is no scene " + play.Scene());
  play.from = SceneController::MenuFor(mode);
  level.StartGame(play);
  SceneController::SetScreenOrientation(play.Scene());
  Scenes::Load(play.Scene());
}

// So many percent of its notes were met, every third of them a little off. The mistakes lie all over the
// song.
static ScoreCard CardWith(int percent) {
  constexpr int notes = 300;
  ScoreCard card;
  for (int note = 1, met = 0; note <= notes; ++note) {
    if (note * percent / 100 == met) {
      card.CountMiss();
      continue;
    }
    const Judgement judgement = ++met % 3 == 0 ? Judgement::GOOD : Judgement::PERFECT;
    card.Count(judgement);
    card.score += card.GetScoreTouchedBonus(judgement);
  }
  return card;
}

// Of the song that was chosen last, without singing it.
static void ShowResult(int percent) {
  auto& level = HaveLevel();
  const Play play = level.presentPlay.song ? level.presentPlay : level.MakePlay();
  if (!play.song) throw std::invalid_argument("there is no song");
  auto& data = DataTransaction::Instance();
  data.InitDataForTestCase();
  PlayOutcome& outcome = *data.outcome;
  outcome.play = play;
  outcome.next = level.GetNextSong();
  outcome.gameResult = percent > 0 ? GameResultType::WIN : GameResultType::LOSE;
  outcome.card = CardWith(percent);
  outcome.runScore = outcome.highScore = outcome.card.score;
  outcome.topPercent = outcome.card.GetTopPercent(outcome.card.TotalNote());
  outcome.isClearWeek = level.weeks.IsClearWeek();
  outcome.ratingLevel = GetRatingLevel(percent, outcome.card.GetRatingFC(), percent > 0, play.isBotPlay,
                                       Of(play.mode).isPractice);
  SongResult::KeepGrade(data.outcome);
  outcome.coinBonus = percent > 0 ? SongResult::GetDefaultSongCoins(play.difficulty) : 0;
  if (percent > 0) outcome.wonWeek = SongResult::WinSong();
  const std::string scene = SceneController::GetResultSceneName(play.mode);
  SceneController::SetScreenOrientation(scene);
  Scenes::Load(scene);
}

static GameController& Game() {
  if (!GameController::THIS) throw std::runtime_error("no song is being played");
  return *GameController::THIS;
}

static GameController& RunningGame() {
  if (Game().isPreparing()) throw Console::Later("the song has not begun yet");
  return Game();
}

static void SkipScenes() {
  Sequences& scenes = Game().sequences;
  if (!scenes.sequenceRoutine) throw Console::Later("there is no scene before or after the song");
  scenes.SkipAnimationOld();
}

static void Die(const std::string& reason) {
  GameController& game = RunningGame();
  const float now = game.flow.SongTime() - game.GetNoteTimeOffset();
  const NotePtr next = game.musicController->GetNoteByTime(now, playerSide);
  game.health.deathCause = {.gameOverReason = MiscUtils::ParseEnumOrDefault(reason, GameOverReason::NONE),
                            .hit = {.note = next, .lane = next ? Lanes::Of(next->note_id) : 0}};
  game.PreGameOver();
}

// As the lists do from which the player chooses.
static void ChooseLook(const std::string& kind, const std::string& id) {
  const LookKind& chosen = LookKind::Of(MiscUtils::ParseEnum<Look>(kind));
  const std::string before = chosen.InUse();
  chosen.Use(id);
  if (!chosen.collection || id == chosen.usual || chosen.Chosen()) return;
  chosen.Use(before);
  std::vector<std::string> known;
  if (const auto all = chosen.Looks())
    for (auto& look : all->collection) known.push_back(look.id);
  throw std::invalid_argument(DataRules::NoSuch(id, known));
}

static void BringStar(const std::string& type) {
  RunningGame();
  auto kind = LuckyItemManager::ins
                  ? LuckyItemManager::ins->GetListLuckyItemsByType(MiscUtils::ParseEnum<LuckyItemType>(type))
                  : nullptr;
  if (!kind) throw std::runtime_error("this way to play has none");
  kind->GenerateItem();
}

static void SwitchGamePlay() {
  int& isOriginal = GameConfig.Online.USE_ORIGINAL_GAME_PLAY;
  isOriginal = isOriginal == 1 ? 0 : 1;
}

void AddPlayCommands() {
  Console::Add({"play", "Play a song: play salt-and-sparks hard [TwoVimmer]", PlaySong});
  Console::Add("hold", "Hold the next wide screen in another way, 1 to 4",
               [](int way) { LevelController::ins->tapAreaControlMode = way; });
  Console::Add("result", "Show how a song went: result 87 (percent of the notes; 0: it was lost)",
               ShowResult);
  Console::Add("seek", "Go to a second of the song: seek 30",
               [](float seconds) { RunningGame().seeking.SeekToTime(seconds); });
  Console::Add("speed", "Play the song slower or faster, until it ends: speed 0.5",
               [](float speed) { RunningGame().camera.changeGameSpeed(speed); });
  Console::Add("slow", "Slow motion for so many seconds: slow 3",
               [](int seconds) { RunningGame().camera.SetSlowMotionInTime(seconds); });
  Console::Add("swell", "Let the interface swell, and go back slowly: swell 0.2",
               [](float zoom) { RunningGame().camera.AddCameraHudZoom54(zoom, 0.1f, 0.5f, Ease::outQuad); });
  Console::Add("dst", "Debug Skip Time", [](float seconds) { RunningGame().seeking.DebugSkipTime(seconds); });
  Console::Add({"next-event", "Skip to what the stage does next",
                [](auto) { RunningGame().seeking.DebugSkipToNextEvent(); }});
  Console::Add({"sc", "Swap Character: sing the other side from now on",
                [](auto) { RunningGame().seeking.DebugSwapCharacter(); }});
  Console::Add("kc", "Nobody dies any more: kc 1; kc -1 ends it",
               [](int number) { GameController::notDie = number >= 0; });
  Console::Add("sg", "Switch Game Play: other rules for an ordinary song, and back", SwitchGamePlay);
  Console::Add("song", "Play another song of the list: song 3",
               [](int index) { Game().DebugNextGame(index); });
  Console::Add({"skip", "Skip the scenes before or after the song", [](auto) { SkipScenes(); }});
  Console::Add("health", "Set the player's health; the next mistake ends the song: health 1",
               [](float health) { RunningGame().healthBar->SetPlayerHealth(health); });
  Console::Add("die", "End the song by one of the mistakes: die HURT_NOTE", Die);
  Console::Add({"others", "Let others sing the song, or the usual ones again",
                [](auto) { RunningGame().singers.DebugChangeCharacter(); }});
  Console::Add("look", "Choose a look for the songs that follow: look notes neon", ChooseLook);
  Console::Add("star", "Let a lucky star come: star LuckyStar, or the boost: star LuckyStarItemBoost",
               BringStar);
  Console::Add({"autoplay", "Let the song play itself", [](auto) { Game().hits.AutoPlay(); }});
}

}  // namespace quorvel
