#include "battle/fight/battle_commands.h"

#include "battle/fight/battle_game_controller.h"
#include "catalogue/level_controller.h"
#include "core/misc_utils.h"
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

static UserPtr SomeBot(const Song& song, Difficulty difficulty) {
  FakeFoeRequest request;
  request.totalTrophy = BattleGameConfiguration::Instance().Player->TotalTrophy();
  request.songId = song.id;
  request.songWeek = song.week;
  request.difficulty = difficulty;
  request.character = int(CharacterSide::Boyfriend);
  UserPtr foe;
  ApplicationServerHost::Server().GetFakeFoe(request,
                                             [&](const std::string& json) { foe = FakeFoe::Read(json); });
  if (!foe) throw std::runtime_error("nobody is there: say company first");
  return foe;
}

static void BeginBattle(std::span<const std::string> words) {
  if (words.empty() || words.size() > 3)
    throw std::invalid_argument("battle SONG [easy|normal|hard|hell [bot|live|friend|trainer]]");
  const auto difficulty = words.size() > 1 ? MiscUtils::ParseEnum<Difficulty>(words[1]) : Difficulty::normal;
  const std::string against = words.size() > 2 ? words[2] : "bot";
  auto& level = HaveLevel();
  const SongPtr song = level.songs.GetSong(words[0]);
  if (!song) throw std::invalid_argument("there is no song " + words[0]);

  auto& battle = BattleGameConfiguration::Instance();
  battle.ResetMatch();
  battle.IsInvitationMatch = against == "friend";
  battle.IsRankedMatch = !battle.IsInvitationMatch;
  const bool isLive = against == "live" || against == "friend";
  if (isLive) battle.GameId = "scripted-game";
  battle.Foe = isLive                 ? SomebodyLive(*song)
               : against == "trainer" ? TrainerBot::Create(*song, difficulty, false)
                                      : SomeBot(*song, difficulty);
  level.SetGameMode(GameMode::Online);
  level.StartGame(battle.MakePlay(song, difficulty));
  Scenes::Load(SceneController::SCENE_GAME_BATTLE);
}

static void Lose() {
  auto* battle = dynamic_cast<BattleGameController*>(GameController::THIS.Get());
  if (!battle || battle->isPreparing()) throw Console::Later("no battle has begun yet");
  battle->DebugGameOver();
}

void AddBattleCommands() {
  Console::Add(
      {"battle", "Fight a battle: battle salt-and-sparks hard [bot|live|friend|trainer]", BeginBattle});
  Console::Add({"lose", "Miss all that is left of a battle", [](auto) { Lose(); }});
}

}  // namespace quorvel
