/*
 * Registers console commands that put a ScriptedServer in place of the installed one, make it
 * raise events, settle what becomes of questions, and change trophies and coins. The raise command
 * needs company to have run first, since it looks for a ScriptedServer behind
 * ApplicationServerHost. The two cheats go to whichever server is installed, and the trophies it
 * answers with replace those of the current player.
 */
#include "online/client/server_commands.h"

#include "engine/driver/console.h"
#include "online/client/scripted_server.h"

namespace quorvel {

// The people are put in before the server is installed, because the move leaves the local pointer
// empty. The player is asked for last, so that the answer is this server's.
static void HaveCompany(std::span<const std::string> words) {
  auto server = std::make_unique<ScriptedServer>();
  if (!words.empty()) server->book.people = FriendBook::Some(std::stoi(words[0]));
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;
  ApplicationServerHost::server = std::move(server);
  ApplicationServerHost::Server().GetPlayer(
      {}, [](const Jov::Online::PlayerPtr& player) { BattleGameConfiguration::Instance().Player = player; });
}

// "accuracy=9000", or a word that comes alone.
static Dictionary Read(std::span<const std::string> words) {
  // "accuracy=9000" becomes accuracy: 9000, and a bare "angry" becomes value: angry. The split is
  // at the first sign, so a later one stays in the value.
  Dictionary values;
  for (const std::string& word : words) {
    const std::size_t sign = word.find('=');
    const bool isNamed = sign != word.npos;
    values.Set(isNamed ? word.substr(0, sign) : "value", Dictionary(isNamed ? word.substr(sign + 1) : word));
  }
  return values;
}

static void Raise(std::span<const std::string> words) {
  if (words.empty()) throw std::invalid_argument("raise what?");
  auto* server = dynamic_cast<ScriptedServer*>(ApplicationServerHost::server.get());
  if (!server) throw std::runtime_error("nobody else is here: say company first");
  server->Raise({words[0], Read(words.subspan(1))});
}

static void Decide(const std::string& question, const std::string& fate) {
  // An unknown fate leaves the loop and is refused without a look at the question.
  for (Fate each : {Fate::comes, Fate::fails, Fate::never})
    if (fate == NameOf(each)) {
      if (!ServerQuestion::SetFate(question, each))
        throw std::invalid_argument("no server is asked " + question);
      return;
    }
  throw std::invalid_argument("an answer comes, fails or never");
}

// What the server says of the player counts from now on.
static void Take(const PlayerTrophy& trophies) {
  BattleGameConfiguration::Instance().Player->playerTrophy = trophies;
}

static void CheatTrophy(int count) {
  Log("CHEAT TROPHY: " + std::to_string(count));
  ApplicationServerHost::Server().CheatTrophy(GamePlayer::CachedDeviceId(), count, Take);
}

static void CheatCoin(int count) {
  Log("CHEAT COIN: " + std::to_string(count));
  CheatCoinRequest request;
  request.playerId = GamePlayer::CachedDeviceId();
  request.coin = count;
  ApplicationServerHost::Server().CheatCoin(request, Take);
}

void AddServerCommands() {
  Console::Add({"company", "Let others be online: a foe who sings along, and friends, or so many: company 50",
                HaveCompany});
  Console::Add(
      {"raise", "Let the server tell something: raise OnFoeQuitGame, raise OnFoeEmoji angry", Raise});
  Console::Add("answer", "What becomes of a question to a server: answer GetAllFriends fails; never; comes",
               Decide);
  Console::Add("ct", "Cheat Trophy: ct 100", CheatTrophy);
  Console::Add("cc", "Cheat Coin: cc 100", CheatCoin);
}

}  // namespace quorvel
