/*
 * Puts requests straight to the backend's functions, without a network, and checks the replies.
 * The fixture gives each test its own folder, settings, clock and functions. Ask builds a request
 * with token, player and secret and keeps the status of the last reply; the other helpers wrap it
 * for hosted functions, scores and boards. Tests change settings, clock, player or secret between
 * requests, and the same functions object has to follow.
 */
#include "server/functions.h"

#include <gmock/gmock.h>

#include "engine/objects/json_tree.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"
#include "scratch_folder.h"

using namespace backend;
using testing::ElementsAre;

namespace {

class FunctionsTest : public testing::Test {
 protected:
  FunctionsTest() {
    settings.SONG_LEADERBOARD_TOKEN = settings.CLIENT_DATA_TOKEN = settings.SUPPORTER_TOKEN = "token";
  }

  // The player in the header is asks if set, else the one named in the body. No reply counts as
  // 404 with an empty body. Each call overwrites status, so a test has to read it before it asks
  // again.
  engine::JsonTree Ask(const std::string& method, const std::string& path, const std::string& body,
                       std::vector<std::pair<std::string, std::string>> query = {}) {
    Request request{.method = method, .path = path, .query = std::move(query), .body = body};
    request.headers["cloudtoken"] = "token";
    request.headers["playerid"] = asks.empty() ? Named(body) : asks;
    request.headers["playersecret"] = secret;
    const auto reply = functions.Answer(request);
    status = reply ? reply->status : 404;
    return engine::ReadJsonTree(reply ? reply->body : "");
  }
  // The player of whom a game speaks.
  static std::string Named(const std::string& body) {
    // A userKey such as "a_Ann_pip|gold" is cut at the first "_" and gives "a". playerId wins over
    // userKey, and the spelling has to match down to the blank after the colon.
    for (const std::string key : {R"("playerId": ")", R"("userKey": ")"})
      if (const auto at = body.find(key); at != body.npos) {
        const auto from = at + key.size();
        return body.substr(from, body.find_first_of("_\"", from) - from);
      }
    return "";
  }
  // A hosted function, which takes these values.
  engine::JsonValue Call(const std::string& function, const std::string& values = "") {
    // The result is JSON inside a JSON string, so it is parsed twice: first the reply, then the
    // text of "result".
    const auto answer = Ask("POST", "/" + function, R"({"data": {)" + values + "}}");
    return engine::ReadJsonTree(answer.root["result"].Text()).root;
  }
  bool Post(const std::string& board, const std::string& userKey, double value) {
    // to_string writes six decimals: 20.5 goes out as 20.500000 and is listed as 20.5 again.
    const std::string body = R"({"leaderboardKey": ")" + board + R"(", "userKey": ")" + userKey +
                             R"(", "value": )" + std::to_string(value) + "}";
    return Ask("POST", "/songLeaderboard/leaderboard", body).root["success"].Bool();
  }
  // The list is the part of the reply to read: "board" for the best, "playerPosition" for the
  // places around deviceId. An entry becomes "index key score".
  std::vector<std::string> Places(const std::string& list, const std::string& board,
                                  const std::string& top = "", const std::string& deviceId = "") {
    std::vector<std::string> places;
    const auto answer =
        Ask("GET", "/songLeaderboard/leaderboard", "",
            {{"leaderboardKey", board}, {"top", top}, {"before", "1"}, {"deviceId", deviceId}});
    for (auto& entry : answer.root[list].Items())
      places.push_back(entry["index"].Text() + " " + entry["playerId"].Text() + " " + entry["score"].Text());
    return places;
  }
  // Members are built in the order they are declared, and content and functions need the folder,
  // settings, clock and start above them, so the order has to stay.
  ScratchFolder home;
  engine::LogCapture log;
  Settings settings;
  Clock clock;
  const quorvel::DateTime start = clock.Now();
  Content content{home / "content", quorvel::DateTime(2026, 12, 24), start};
  Functions functions{home / "data", content, settings, clock};
  int status = 0;
  std::string asks, secret = "known to nobody else";  // without a name: whoever is named
};

TEST_F(FunctionsTest, TellEventsByWhetherTheyAreOver) {
  engine::WriteFile(home / "content/events.json",
                    R"({"events": [{"eventId": "old", "expireDate": "2001-01-01 00:00:00"},
                                   {"eventId": "new", "expireDate": "2901-01-01 00:00:00"}]})");
  const std::pair<const char*, std::vector<std::string>> cases[] = {
      {"/events", {"old", "new"}}, {"/events/upToDate", {"new"}}, {"/events/expired", {"old"}}};
  for (auto& [path, expected] : cases) {
    std::vector<std::string> ids;
    const auto answer = Ask("GET", std::string("/songEvents") + path, "");
    for (auto& event : answer.root["events"].Items()) ids.push_back(event["eventId"].Text());
    EXPECT_EQ(ids, expected) << path;
  }
}

TEST_F(FunctionsTest, RememberWhatPlayersHaveWonAndFindFoesToMatch) {
  const std::string ann = R"("playerId": "ann")";
  // A loss at 0 stays at 0 instead of going below; each win adds 10.
  EXPECT_EQ(Call("loseSong", ann)["totalTrophy"].Text(), "0");
  Call("winSong", ann);
  EXPECT_EQ(Call("winSong", ann)["totalTrophy"].Text(), "20");
  // The same roomId twice is one game told twice: both replies say -10, but the total goes only
  // from 20 to 10.
  for (int again = 0; again < 2; ++again)
    EXPECT_EQ(Call("loseSong", ann + R"(, "roomId": "one")")["changedTrophy"].Text(), "-10");
  EXPECT_EQ(Call("getPlayer", ann)["playerTrophy"]["totalTrophy"].Text(), "10") << "counted once";
  EXPECT_EQ(Call("cheatTrophy", ann + R"(, "trophy": "300")")["totalTrophy"].Text(), "300");
  Call("cheatMaxWeek", ann + R"(, "maxWeek": 3)");
  Call("onWatchedCoinAds", ann);
  const auto player = Call("getPlayer", ann);
  EXPECT_EQ(player["playerTrophy"]["totalTrophy"].Text() + " " + player["playerTrophy"]["maxWeek"].Text(),
            "300 3");
  EXPECT_EQ(player["availableCoinAds"].Text(), "2");
  // One of three ads was used up above; a day later all three are there again.
  clock.Pass(std::chrono::days(1));
  EXPECT_EQ(Call("getPlayer", ann)["availableCoinAds"].Text(), "3");
  EXPECT_EQ(Call("getPlayer", R"("playerId": "bo")")["playerTrophy"]["totalTrophy"].Text(), "0");
  EXPECT_GT(Call("getRandomFoeForPlayer", ann)["recordingNotes"].Items().size(), 500u);
}

TEST_F(FunctionsTest, TellEverybodyWhoIsBest) {
  // Written after functions was built, so the board has to look into the folder when asked. Name,
  // avatar and frame are missing and get defaults, while the torn record below is left out without
  // spoiling the board.
  engine::WriteFile(home / "data/battles/old",
                    R"({"playerId": "old", "totalTrophy": 50})");  // of an earlier server
  engine::WriteFile(home / "data/battles/torn", R"({"playerId": "to)");
  Call("winSong", R"("playerId": "ann")");
  Call("updatePlayerName", R"("playerId": "ann", "name": "Ann")");
  Call("setPlayerInfo", R"("playerId": "ann", "info": {"avatarId": "pip", "frameId": "gold"})");
  // A player with 0 trophies gets no place on the board, and a message when asking for the rank.
  Call("loseSong", R"("playerId": "bo")");
  std::vector<std::string> places;
  const auto board = Call("getLeaderBoardv2");
  for (auto& place : board["topRank"].Items()) places.push_back(place.Json());
  EXPECT_THAT(
      places,
      ElementsAre(
          R"({"rank":1,"playerId":"old","name":"Anonymous","trophy":50,"avatarId":"","frameId":"default"})",
          R"({"rank":2,"playerId":"ann","name":"Ann","trophy":10,"avatarId":"pip","frameId":"gold"})"));
  EXPECT_EQ(Call("getPlayerRank", R"("playerId": "ann")").Json(), R"({"rank":2,"message":""})");
  EXPECT_NE(Call("getPlayerRank", R"("playerId": "bo")")["message"].Text(), "");
}

TEST_F(FunctionsTest, LetPlayersFindAndBefriendEachOther) {
  for (std::string name : {"Annika", "Bo", "Hannah"})
    Call("updatePlayerName", R"("playerId": ")" + name.substr(0, 1) + R"(", "name": ")" + name + '"');
  Call("getPlayer", R"("playerId": "nameless")");
  // "ann" is found in Annika and Hannah, whatever the case and wherever it stands in the name.
  const auto found = Call("searchPlayer", R"("playerId": "B", "keyword": "ann", "size": 10)");
  EXPECT_EQ(found["players"].Items().size(), 2u);

  const auto change = [&](const std::string& function, const std::string& player, const std::string& other) {
    Call(function, R"("playerId": ")" + player + R"(", "friendId": ")" + other + '"');
  };
  // The number after a name is 1 for the one who asked, 0 for the one who was asked and 2 once
  // both are friends.
  const auto friends = [&](const std::string& player) {
    std::string names;
    const auto answer = Call("getAllFriends", R"("playerId": ")" + player + '"');
    for (auto& each : answer["friends"].Items())
      names += each["name"].Text() + each["relationship"].Text() + " ";
    return names;
  };
  const auto requests = [&](const std::string& player) {
    const auto answer = Ask("POST", "/matches/exchange", R"({"playerId": ")" + player + "\"}");
    return answer.root["friendInvitations"].Items().size();
  };
  change("inviteFriend", "A", "B");
  change("inviteFriend", "A", "nobody");
  change("acceptFriend", "A", "B");
  EXPECT_EQ(friends("A") + friends("B"), "Bo1 Annika0 ") << "only the one who was asked can say yes";
  EXPECT_EQ(requests("B"), 1u);
  change("acceptFriend", "B", "A");
  EXPECT_EQ(friends("A") + friends("B"), "Bo2 Annika2 ");
  EXPECT_EQ(requests("B"), 0u);
  // Two invitations that cross make a friendship without any acceptFriend.
  change("inviteFriend", "H", "A");
  change("inviteFriend", "A", "H");
  EXPECT_EQ(friends("A"), "Hannah2 Bo2 ");
  // Declining also ends a friendship already agreed, and on both sides: B's list is empty
  // afterwards.
  change("declineFriend", "A", "B");
  EXPECT_EQ(friends("A") + friends("B"), "Hannah2 ");
}

TEST_F(FunctionsTest, CountEachOpinionOfASharedSongOnce) {
  const auto count = [&](const std::string& player, const std::string& opinion) {
    const auto answer =
        Ask("POST", "/sharedSongs/count",
            R"({"playerId": ")" + player + R"(", "songId": "tilt", ")" + opinion + R"(": 1})");
    const auto& song = answer.root["songs"].Items()[0];
    return song["like"].Text() + " " + song["dislike"].Text() + " " + song["played"].Text();
  };
  for (std::string opinion : {"like", "like", "dislike", "played"}) count("ann", opinion);
  // ann sent like twice and it counts once; her dislike counts beside it, and played counts each
  // time.
  EXPECT_EQ(count("ann", "played"), "1 1 2");
  EXPECT_EQ(count("bo", "like"), "2 1 2");
}

TEST_F(FunctionsTest, RefuseWhatNobodyCanHaveMeant) {
  // The bodies hold an id that is a path, JSON broken off, an object as id, a trophy that is no
  // number or does not fit 32 bits, a name of 9999 letters, the largest 32-bit count, a list and
  // nothing at all.
  const std::pair<const char*, std::string> cases[] = {
      {"/winSong", R"({"data": {"playerId": "../elsewhere"}})"},
      {"/winSong", R"({"data": {"playerId": )"},
      {"/winSong", R"({"data": {"playerId": {"a": 1}}})"},
      {"/cheatTrophy", R"({"data": {"playerId": "ann", "trophy": "many"}})"},
      {"/cheatTrophy", R"({"data": {"playerId": "ann", "trophy": 99999999999}})"},
      {"/setPlayerInfo",
       R"({"data": {"playerId": "ann", "info": {"avatarId": ")" + std::string(9999, 'x') + R"("}}})"},
      {"/sharedSongs/count", R"({"playerId": "ann", "songId": "a", "like": 2147483647, "played": 1})"},
      {"/winSong", "[]"},
      {"/winSong", ""}};
  for (auto& [path, body] : cases) {
    Ask("POST", path, body);
    EXPECT_EQ(status, 400) << body;
  }
  Ask("POST", "/getLeaderBoard", R"({"data": {}})");
  EXPECT_EQ(status, 404) << "it is called otherwise";
}

TEST_F(FunctionsTest, OpenOnlyForTheirOwnToken) {
  settings.CLIENT_DATA_TOKEN = "another";
  EXPECT_TRUE(Post("game_FreePlay", "a_Ann_pip|gold", 1));
  Ask("GET", "/clientData/restore", "", {{"backupDataId", "mine"}});
  EXPECT_EQ(status, 401);
  Ask("GET", "/json", "");
  EXPECT_EQ(status, 200);
}

// Ann's id is known to everybody.
TEST_F(FunctionsTest, HearAPlayerOnlyByTheirSecret) {
  // ann is meant in several ways: by a plain id, by the part of a userKey before "_", by a board
  // that bears her id, and by the second of two playerIds, where the first says eve.
  const std::pair<const char*, const char*> cases[] = {
      {"/matches/exchange", R"({"playerId": "ann", "count": 1})"},
      {"/sharedSongs/count", R"({"playerId": "ann", "songId": "tilt", "like": 1})"},
      {"/supporter/subscribe", R"({"deviceId": "ann"})"},
      {"/songLeaderboard/leaderboard", R"({"userKey": "ann_Fool", "leaderboardKey": "songs", "value": 1})"},
      {"/songLeaderboard/leaderboard", R"({"userKey": "tilt_0", "leaderboardKey": "best_ann", "value": 1})"},
      {"/loseSong", R"({"data": {"playerId": "ann"}})"},
      {"/loseSong", R"({"data": {"playerId": "eve", "playerId": "ann"}})"},
      {"/declineFriend", R"({"data": {"playerId": "ann", "friendId": "bo"}})"}};
  // Gives one letter for each request, y for status 200; the GET after the loop adds the ninth.
  const auto isHeard = [&](const std::string& who, const std::string& whose) {
    asks = who;
    secret = whose;
    std::string heard;
    for (auto& [path, body] : cases) {
      Ask("POST", path, body);
      heard += status == 200 ? "y" : "n";
    }
    Ask("GET", "/supporter/user-information", "", {{"deviceId", "ann"}});
    return heard + (status == 200 ? "y" : "n");
  };
  // The first use of a secret binds it to ann. The same check at the end shows that the refused
  // attempts in between did not replace it.
  EXPECT_EQ(isHeard("ann", "hers"), "yyyyyyyyy");
  EXPECT_EQ(isHeard("ann", "a guess"), "nnnnnnnnn");
  EXPECT_EQ(isHeard("ann", ""), "nnnnnnnnn");
  EXPECT_EQ(isHeard("eve", "eve's own"), "nnnnnnnnn");
  EXPECT_EQ(isHeard("ann", "hers"), "yyyyyyyyy");
  Ask("POST", "/sharedSongs/count", "{}");
  EXPECT_EQ(status, 200) << "what all think of songs is no secret";
}

TEST_F(FunctionsTest, APlayerHasOnePlaceOnABoardWhateverTheName) {
  Post("game_FreePlay", "a_Ann_pip|gold", 10);
  Post("game_FreePlay", "b_Ben_|default", 30);
  Post("game_FreePlay", "c_Cleo_|default", 20.5);
  Post("game_FreePlay", "d_Dot_|default", 20.5);
  Post("game_FreePlay", "a_Anna_pip|gold", 25);
  // Being lower than 30, this changes neither score nor name, whereas a's 25 beat 10 and brought
  // the name Anna along.
  Post("game_FreePlay", "b_Benno_|default", 5);
  EXPECT_THAT(Places("board", "game_FreePlay", "3"),
              ElementsAre("1 b_Ben_|default 30", "2 a_Anna_pip|gold 25", "3 c_Cleo_|default 20.5"));
  // c is third, so the part runs from 2 to 4. Equal scores still get places of their own.
  EXPECT_THAT(Places("playerPosition", "game_FreePlay", "1", "c"),
              ElementsAre("2 a_Anna_pip|gold 25", "3 c_Cleo_|default 20.5", "4 d_Dot_|default 20.5"));
  EXPECT_THAT(Places("playerPosition", "game_FreePlay", "1", "nobody"), ElementsAre());
  EXPECT_THAT(Places("board", "game_StoryMode"), ElementsAre());
}

TEST_F(FunctionsTest, AnEventThatHasEndedTellsEverybodyTheFinalRank) {
  engine::WriteFile(home / "content/SongData.json",
                    R"({"eventDataMasters": [{"eventId": "fair-{start}", "endTime": "{minute+90}"}]})");
  // In the id {start} becomes the time the test began, and {minute+90} is an end 90 minutes on,
  // which the two hours passed below go beyond.
  const std::string fair = "game_fair-" + start.Text("yyyyMMdd-HHmmss");
  // The name "Ann|a" holds the separator itself, so the fields have to be told from the end: -1
  // becomes rank 2, while Ben's key, which has no such field, gets |1 added.
  EXPECT_TRUE(Post(fair, "a_Ann|a_pip|gold|-1", 10));
  EXPECT_TRUE(Post(fair, "b_Ben_volta|default", 30));
  EXPECT_THAT(Places("board", fair), ElementsAre("1 b_Ben_volta|default 30", "2 a_Ann|a_pip|gold|-1 10"));
  clock.Pass(std::chrono::hours(2));
  EXPECT_FALSE(Post(fair, "a_Ann_pip|gold|-1", 99));
  EXPECT_EQ(status, 403);
  EXPECT_THAT(Places("board", fair), ElementsAre("1 b_Ben_volta|default|1 30", "2 a_Ann|a_pip|gold|2 10"));
  EXPECT_TRUE(Post("game_FreePlay_fair", "a_Ann_pip|gold", 1));
}

TEST_F(FunctionsTest, GiveEachParcelToOneDevice) {
  std::string otherSecret = "guessed";
  // Gives two entries without brackets, which send adds. The ids may name several parcels, as in
  // "p2,p1".
  auto parcel = [](const std::string& ids, const std::string& coins) {
    return R"({"data": ")" + ids + R"(", "key": "Parcel", "typeCode": 18}, {"data": ")" + coins +
           R"(", "key": "PlayerCoin", "typeCode": 9})";
  };
  auto send = [&](const std::string& values) {
    return Ask("POST", "/clientData/backup", R"({"backupDataId": "mine", "backupDatas": [)" + values + "]}")
        .root["success"]
        .Bool();
  };
  // Sets asks too, so that the header and deviceId name the same device. The Parcel entry only
  // labels the rest and is left out.
  auto fetch = [&](const std::string& device, const std::string& code = "mine") {
    asks = device;
    std::string values;
    const auto answer = Ask("GET", "/clientData/restore", "", {{"backupDataId", code}, {"deviceId", device}});
    for (auto& value : answer.root["backupDatas"].Items())
      if (value["key"].Text() != "Parcel") values += value["data"].Text() + " ";
    return values;
  };
  engine::WriteFile(home / "data/backups/mine",  // of an earlier server
                    R"({"backupDatas": [{"data": "7", "key": "PlayerGem", "typeCode": 9}]})");
  EXPECT_TRUE(send(parcel("p1", "5000")));
  // The first device takes the old 7 and the parcel, and gets both again on asking again; the
  // other gets nothing.
  EXPECT_EQ(fetch("new") + fetch("other") + fetch("new"), "7 5000 7 5000 ");
  EXPECT_EQ(fetch("new", "yours"), "");
  secret.swap(otherSecret);
  fetch("new");
  EXPECT_EQ(status, 401) << "somebody who knows the device's id";
  secret.swap(otherSecret);

  settings.CLIENT_DATA_TOKEN = "another";
  // p1 has arrived before, so sending it again succeeds even when the token no longer holds. p2 is
  // new and is refused until the token fits.
  EXPECT_TRUE(send(parcel("p1", "5000"))) << "it has come, whatever holds now";
  EXPECT_FALSE(send(parcel("p2,p1", "4000")));
  settings.CLIENT_DATA_TOKEN = "token";
  EXPECT_TRUE(send(parcel("p2,p1", "4000")));
  // "p2,p1" takes the place of p1, so 5000 is gone and the device that now asks first gets 4000.
  // The 7 stays with the device that took it.
  EXPECT_EQ(fetch("other") + "| " + fetch("new"), "4000 | 7 ") << "the later one holds the earlier one";
}

TEST_F(FunctionsTest, NamesFromOutsideLeadNowhereElse) {
  // The file has to exist, or a refused name could not be told from one that leads to nothing.
  EXPECT_TRUE(engine::WriteFile(home / "secret", "{}"));
  for (std::string name : {"../secret", "..", "", "a/b"}) {
    // Matches the deviceId, so the refusal is due to the name alone; it is cleared below so that
    // Post speaks for a.
    asks = "mine";
    Ask("GET", "/clientData/restore", "", {{"backupDataId", name}, {"deviceId", "mine"}});
    EXPECT_EQ(status, 400) << name;
    asks.clear();
    EXPECT_FALSE(Post(name, "a_Ann_", 1)) << name;
    EXPECT_FALSE(content.Read("/" + name, "")) << name;
  }
  Ask("POST", "/clientData/backup", R"({"backupDataId": "mine", "backupDatas": 5})");
  EXPECT_EQ(status, 400);
}

}  // namespace
