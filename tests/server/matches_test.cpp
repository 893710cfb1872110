/*
 * Plays several games against one Matches and checks what each hears of the others: a found game,
 * a foe's battle, invitations and friends. A Game is a whole LiveState that a test edits and sends
 * again through Exchange, so clearing a field is how something is taken back. Time passes only
 * through the fixture's clock, which Matches is built on, so a silence of 16 seconds costs no
 * waiting.
 */
#include "server/matches.h"

#include <gmock/gmock.h>

using namespace backend;
using namespace quorvel;
using testing::ElementsAre;

namespace {

class MatchesTest : public testing::Test {
 protected:
  // A game that tells all of itself, again and again.
  struct Game : LiveState {
    explicit Game(const std::string& name) {
      playerId = name;
      run = 1;
    }
    void Look(const std::string& in, int week = 1) {
      queue = in;
      search.week = week;
    }
    // Fills the battle along with the invitation, as the inviter already waits in that game.
    // Whoever takes the invitation back has to clear both.
    void Invite(const std::string& whom, const std::string& game) {
      invitation.gameId = battle.gameId = game;
      invitation.invitorId = playerId;
      invitation.inviteeId = battle.foeId = whom;
    }
    void Meet(const std::string& foe, const std::string& game) {
      battle = {};
      battle.gameId = game;
      battle.foeId = foe;
    }
  };
  // Counts up before sending, so that each message is newer than the one before. A test that needs
  // a late message calls matches->Exchange itself.
  LiveAnswer Exchange(Game& game) {
    ++game.count;
    return matches->Exchange(game);
  }
  void Pass(int seconds) { clock.Pass(std::chrono::seconds(seconds)); }

  Clock clock;
  // Optional so that emplace can replace it in the middle of a test, which forgets all that was
  // heard, like a restart of the servers.
  std::optional<Matches> matches{clock};
  Game ann{"ann"}, bo{"bo"}, cleo{"cleo"};
};

TEST_F(MatchesTest, LeadTwoWhoWantTheSameToOneBattle) {
  ann.Look("matchmaking", 1);
  bo.Look("matchmaking", 2);
  Exchange(ann);
  EXPECT_EQ(Exchange(bo).foundGameId, "") << "another week";
  cleo.Look("matchmaking", 1);
  ann.search.character = 1;
  Exchange(ann);
  const LiveAnswer toCleo = Exchange(cleo), toAnn = Exchange(ann);
  EXPECT_NE(toCleo.foundGameId, "");
  EXPECT_EQ(toAnn.foundGameId, toCleo.foundGameId);
  // ann is told "cleo" and cleo is told "ann"; joined in this order they give "cleoann", so nobody
  // has found herself.
  EXPECT_EQ(toAnn.found.userId + toCleo.found.userId, "cleoann");
  EXPECT_NE(toAnn.found.character, toCleo.found.character);

  cleo.queue = "";  // has found a bot meanwhile
  Exchange(cleo);
  EXPECT_EQ(Exchange(ann).foundGameId, "") << "she looks on";
}

TEST_F(MatchesTest, GiveEachASideOfTheSongThatBothHaveChosen) {
  for (Game* each : {&ann, &bo}) {
    each->Look("customMatchMaking");
    each->search.character = 1;
  }
  Exchange(ann);
  EXPECT_NE(Exchange(bo).found.character, Exchange(ann).found.character);
}

TEST_F(MatchesTest, HearInABattleOnlyItsTwoPlayers) {
  ann.Meet("bo", "game");
  bo.Meet("ann", "game");
  cleo.Meet("ann", "game");
  ann.battle.score.totalHit = 7;
  Exchange(ann);
  EXPECT_EQ(Exchange(cleo).foe.gameId, "");
  EXPECT_EQ(Exchange(bo).foe.score.totalHit, 7);
  ann.battle.score.totalHit = 8;
  // The copy is made before the next Exchange counts up, so it stays one count behind. Sent
  // afterwards with an empty battle, it must neither take back the score of 8 nor look as if ann
  // had left.
  Game overtaken = ann;
  Exchange(ann);
  overtaken.battle = {};
  matches->Exchange(overtaken);
  const LiveAnswer toBo = Exchange(bo);
  EXPECT_EQ(toBo.foe.score.totalHit, 8);
  EXPECT_FALSE(toBo.hasFoeLeft);
}

TEST_F(MatchesTest, TellWhoHasLeft) {
  // Starts each case with new Matches in which ann has been heard once, lets something happen, and
  // then asks as bo. Meet also wipes what an earlier case left in the battles.
  const auto hasLeft = [&](auto happens) {
    matches.emplace(clock);
    ann.Meet("bo", "game");
    bo.Meet("ann", "game");
    Exchange(ann);
    happens();
    return Exchange(bo).hasFoeLeft;
  };
  EXPECT_FALSE(hasLeft([] {}));
  // Silence counts as leaving somewhere between 14 and 16 seconds.
  EXPECT_FALSE(hasLeft([&] { Pass(14); }));
  EXPECT_TRUE(hasLeft([&] { Pass(16); }));
  EXPECT_TRUE(hasLeft([&] { ann.battle = {}, Exchange(ann); }));
  // isFinished has to be sent before the battle is emptied; after that neither the empty battle
  // nor a minute of silence means that she left.
  EXPECT_FALSE(hasLeft([&] {
    ann.battle.isFinished = true, Exchange(ann), ann.battle = {}, Exchange(ann), Pass(60);
  })) << "she has sung to the end";
  EXPECT_FALSE(hasLeft([&] { matches.emplace(clock); })) << "new servers wait until she is heard";
  // Here bo speaks to the new servers first, and 16 seconds without a word from ann are enough,
  // although they have never heard her.
  EXPECT_TRUE(hasLeft([&] { matches.emplace(clock), Exchange(bo), Pass(16); }));
  EXPECT_TRUE(hasLeft([&] {
    // A new Game counts from the beginning, so its count is lower than ann's, as in a late
    // message. Its run of 2 sets it apart, and its empty battle counts.
    Game anew("ann");
    anew.run = 2;
    Exchange(anew);
  })) << "her game was started anew";
}

TEST_F(MatchesTest, LetTheFirstOfTwoInvitationsCount) {
  ann.Invite("bo", "first");
  Exchange(ann);
  EXPECT_EQ(Exchange(bo).invitations.size(), 1u);
  // Puts a second between the invitations, so that it is plain which was first. Only bo, who came
  // later, is told of the crossing and moves over to "first".
  Pass(1);
  bo.Invite("ann", "second");
  EXPECT_EQ(Exchange(bo).crossed.gameId, "first");
  EXPECT_EQ(Exchange(ann).crossed.gameId, "");
  bo.invitation = {};
  bo.Meet("ann", "first");
  Exchange(bo);
  EXPECT_EQ(Exchange(ann).foe.gameId, "first");
}

TEST_F(MatchesTest, CarryAnInvitationUntilItIsDeclinedOrTakenBack) {
  ann.Invite("bo", "game");
  Exchange(ann);
  Exchange(bo);
  EXPECT_FALSE(Exchange(ann).isDeclined);
  EXPECT_TRUE(Exchange(cleo).invitations.empty());
  bo.declined = {"game"};
  EXPECT_TRUE(Exchange(bo).invitations.empty());
  EXPECT_TRUE(Exchange(ann).isDeclined);

  // ann still sends her invitation, so it shows up again as soon as bo no longer declines it.
  bo.declined = {};
  EXPECT_EQ(Exchange(bo).invitations.size(), 1u);
  ann.invitation = {};
  ann.battle = {};
  Exchange(ann);
  EXPECT_TRUE(Exchange(bo).invitations.empty());
}

TEST_F(MatchesTest, TellWhichFriendsAreThere) {
  ann.friends = {"bo", "cleo"};
  // bo has been heard and cleo has not, so one of the two friends is there.
  Exchange(bo);
  EXPECT_THAT(Exchange(ann).friendsThere, ElementsAre("bo"));
  Pass(16);
  EXPECT_THAT(Exchange(ann).friendsThere, ElementsAre());
}

}  // namespace
