#include "core/servers/cloud_function_names.h"

#include <algorithm>

#include "core/values/game_config.h"

namespace quorvel {

// All but one are called like what they do. Not every one has somebody who asks it yet.
// clang-format off
static constexpr std::string_view functionNames[] = {
    "getRandomFoeForPlayer", "getPlayer", "updatePlayerName", "winSong", "loseSong", "saveSongTrophy",
    "getAllUnlockWeeks", "cheatTrophy", "updatePlayerAvatar", "checkGameVersion", "getLeaderBoard",
    "getAllFriends", "searchPlayer", "inviteFriend", "acceptFriend", "declineFriend", "getBannerAds",
    "matchMakingCreated", "customMatchMakingCreated", "inviteMatch", "readyMatch", "gameCleaner",
    "getAllImportedSong", "removeImportedSong", "convertSong", "saveSong", "getPlayerRank",
    "onWatchedCoinAds", "spendCoin", "cheatMaxWeek", "addCharacter", "addGirlFriend", "addOpponent",
    "addNote", "addStage", "getUnlockedResource", "getResourceDetail", "joinRoom", "leaveRoom", "inviteBot",
    "getRoomPlayers", "cheatCoin", "getWeekDetail", "setPlayerInfo"};
// clang-format on

std::string CloudFunctionNames::functionBaseAddress() {
  const std::string& own = GameConfig.HOSTED_FUNCTIONS_URL;
  const std::string& address = own.empty() ? GameConfig.CLOUD_FUNCTIONS_URL : own;
  return address.empty() || address.ends_with('/') ? address : address + "/";
}

std::string CloudFunctionNames::GetFunctionName(std::string_view operationName) {
  if (operationName == "getLeaderBoard") return "getLeaderBoardv2";
  if (std::ranges::find(functionNames, operationName) == std::end(functionNames))
    throw ApplicationServerException("no function answers " + std::string(operationName));
  return std::string(operationName);
}

}  // namespace quorvel
