/*
 * Begins battles from the console, past the lobby. BeginBattle checks the words and resets the
 * shared BattleGameConfiguration, then finds a foe: from the server, a trainer, or one made up
 * here. All ways end in Fight, which stores the foe, prepares the play and loads the battle scene.
 * Lose ends a battle that is under way.
 */
#include "battle/fight/battle_commands.h"

#include "battle/fight/battle_game_controller.h"
#include "catalogue/level_controller.h"
#include "core/misc_utils.h"
#include "core/modes.h"
#include "engine/driver/console.h"
#include "play/play_commands.h"

namespace quorvel {

static UserPtr SomebodyLive(const Song& song) {
  auto foe = std::make_shared<FoundFoe>();
  foe->id = "ann";
  foe->name = "Ann";
  foe->totalTrophy = 130;
  foe->level = 4;
  foe->avatarId = 5;
  foe->favoriteCharacter = "volta";
  foe->character = CharacterSide::Opponent;
  foe->songId = song.id;
  return foe;
}

static void Fight(const SongPtr& song, Difficulty difficulty, const UserPtr& foe) {
  auto& battle = BattleGameConfiguration::Instance();
  battle.Foe = foe;
  HaveLevel().SetGameMode(GameMode::Online);
  HaveLevel().StartGame(battle.MakePlay(song, difficulty));
  // Loaded last, when foe, game mode and play are all in place.
  Scenes::Load(SceneController::SCENE_GAME_BATTLE);
}

// A real server takes its time.
static void FightBot(const SongPtr& song, Difficulty difficulty) {
  FakeFoeRequest request;
  request.totalTrophy = BattleGameConfiguration::Instance().Player->TotalTrophy();
  request.songId = song->id;
  request.songWeek = song->week;
  request.difficulty = difficulty;
  request.character = int(CharacterSide::Boyfriend);
  // Begins as false and is shared with both callbacks, so an answer that comes after this method
  // has returned still has a place to write to.
  const auto isNobodyThere = std::make_shared<bool>();
  const auto fail = [isNobodyThere] {
    *isNobodyThere = true;
    LogError("battle: no server knows a bot");
  };
  const auto begin = [=](const std::string& json) {
    const auto foe = FakeFoe::Read(json);
    foe ? Fight(song, difficulty, foe) : fail();
  };
  ApplicationServerHost::Server().GetFakeFoe(request, begin, fail);
  // Catches a failure that came before GetFakeFoe returned, so that the console can report it. A
  // later one is just logged.
  if (*isNobodyThere) throw std::runtime_error("nobody is there: say company first");
}

static void BeginBattle(std::span<const std::string> words) {
  // One to three words: "battle salt-and-sparks" alone means normal against a bot.
  if (words.empty() || words.size() > 3)
    throw std::invalid_argument("battle SONG [easy|normal|hard|hell [bot|live|friend|trainer]]");
  const auto difficulty = words.size() > 1 ? MiscUtils::ParseEnum<Difficulty>(words[1]) : Difficulty::normal;
  const std::string against = words.size() > 2 ? words[2] : "bot";
  const SongPtr song = HaveLevel().songs.GetSong(words[0]);
  if (!song) throw std::invalid_argument("there is no song " + words[0]);

  auto& battle = BattleGameConfiguration::Instance();
  // The song has been found by now, so a wrong name leaves the earlier match untouched. The flags
  // are set after the reset and before any way into Fight: "friend" gives an invitation match, all
  // the others a ranked one.
  battle.ResetMatch();
  battle.IsInvitationMatch = against == "friend";
  battle.IsRankedMatch = !battle.IsInvitationMatch;
  if (against == "bot") return FightBot(song, difficulty);
  if (against == "trainer") return Fight(song, difficulty, TrainerBot::Create(*song, difficulty, false));
  if (against != "live" && against != "friend") throw std::invalid_argument("there is no foe " + against);
  // Bots and trainers have returned above; live foes and friends need a game to which messages can
  // refer.
  battle.GameId = "scripted-game";
  Fight(song, difficulty, SomebodyLive(*song));
}

static void Lose() {
  auto* battle = dynamic_cast<BattleGameController*>(GameController::THIS.Get());
  // The cast gives null when no game runs or when it is no battle; one that still prepares is
  // refused as well.
  if (!battle || battle->isPreparing()) throw Console::Later("no battle has begun yet");
  battle->DebugGameOver();
}

void AddBattleCommands() {
  Console::Add(
      {"battle", "Fight a battle: battle salt-and-sparks hard [bot|live|friend|trainer]", BeginBattle});
  Console::Add({"lose", "Miss all that is left of a battle", [](auto) { Lose(); }});
}

}  // namespace quorvel
