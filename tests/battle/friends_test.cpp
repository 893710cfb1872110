// The friends board and the search, with a server that answers late, twice or nonsense.
#include "engine/widgets/input_field.h"
#include "engine/widgets/list_view.h"
#include "online/client/scripted_server.h"
#include "ui/scenes/screens.h"
#include "ui/screen_test.h"

using namespace quorvel;

namespace {

class Friends : public ScreenTest {
 protected:
  Friends() {
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    ApplicationServerHost::server = std::make_unique<ScriptedServer>();
  }
  ~Friends() override {
    ApplicationServerHost::server.reset();
    ServerQuestion::SetFate("GetAllFriends", Fate::comes);
    GameConfig.IS_ENABLE_ONLINE_MODE = 0;
  }
  static ScriptedServer& Server() { return static_cast<ScriptedServer&>(*ApplicationServerHost::server); }
  void OpenBoard() {
    Screens::Open("friends");
    Play(0.5f);
  }
  void TapTwice(const std::string& what, float higher = 0) {
    const Vec2 place = FindShown(what)->at + Vec2(0, higher);
    TapAt(place);
    Play(0.3f);
    TapAt(place);
    Play(0.5f);
  }
  void SearchFor(const std::string& name) {
    World::The().ActiveScene().InChildren<InputField>()->Set(name);
    Frame();
    Tap("Find");
  }
};

}  // namespace

TEST_F(Friends, TappingTwiceActsOnceAndNobodyIsLostByMistake) {
  const float row = 172;  // another one is below, and moves up
  Server().book.people = FriendBook::Some(4);
  for (auto& person : Server().book.people) person.relationship = Friend::wasAsked;
  OpenBoard();
  TapTwice("Cancel", row);
  EXPECT_EQ(Server().book.people.size(), 3u);
  for (auto& person : Server().book.people) person.relationship = Friend::asks;
  Tap("Refresh");
  Play(0.2f);
  TapTwice("Accept", row);
  EXPECT_EQ(std::ranges::count(Server().book.people, Friend::isOne, &Friend::relationship), 1);
  Tap("Remove");
  Play(0.5f);
  EXPECT_EQ(Server().book.people.size(), 3u) << "the player is asked first";
  Tap("Yes");
  EXPECT_EQ(std::ranges::count(Server().book.people, Friend::isOne, &Friend::relationship), 0);
}

TEST_F(Friends, OnlyStrangersAreAskedAndOnlyOnce) {
  for (bool fromBoard : {true, false}) {
    if (fromBoard) OpenBoard();
    fromBoard ? Tap("Find") : (void)Screens::Open("search-players");
    Play(0.5f);
    SearchFor("ann");
    Play(0.5f);
    EXPECT_TRUE(IsTextShown("Ann"));
    EXPECT_FALSE(FindShown("Add")) << "a friend already";
    SearchFor(fromBoard ? "tumb" : "moss");
    Play(0.5f);
    TapTwice("Add");
    EXPECT_FALSE(FindShown("Add"));
    Screens::Close();
    Play(0.2f);
    if (fromBoard) EXPECT_TRUE(IsTextShown("Tumble")) << "asked, as the board knows at once";
    Screens::Close();
  }
  EXPECT_EQ(Server().book.people.size(), 6u);
}

TEST_F(Friends, AnAnswerToAnEarlierSearchChangesNothing) {
  std::vector<ThenTake<SearchPlayerResponse>> answers;
  Server().SearchPlayers.answer = [&](auto&, auto& onSuccess, auto&) { answers.push_back(onSuccess); };
  const auto answer = [&](std::size_t search, const std::string& name) {
    SearchPlayerResponse found;
    found.players.emplace_back().name = name;
    answers.at(search)(found);
    Play(0.2f);
  };
  Screens::Open("search-players");
  Play(0.2f);
  SearchFor(" x ");
  EXPECT_TRUE(answers.empty()) << "one letter is too little";
  SearchFor("first");
  SearchFor("second");
  answer(0, "Early");
  EXPECT_FALSE(IsTextShown("Early"));
  answer(1, "Late");
  EXPECT_TRUE(IsTextShown("Late"));
  SearchFor("third");
  Screens::Close();
  answer(2, "Never");
}

TEST_F(Friends, SayWhyNobodyIsThere) {
  const auto says = [&](const std::string& text) {
    OpenBoard();
    EXPECT_TRUE(IsTextShown(text)) << DescribeShown();
    Screens::Close();
  };
  Server().book.people.clear();
  says("No friends yet? Find somebody you like, and I'll carry them a letter!");
  ServerQuestion::SetFate("GetAllFriends", Fate::never);
  says("Asking who's there...");
  GameConfig.IS_ENABLE_ONLINE_MODE = 0;
  says("No letter gets out of town today. Come back when battles are on!");
  GameConfig.IS_ENABLE_ONLINE_MODE = 1;

  ServerQuestion::SetFate("GetAllFriends", Fate::fails);
  OpenBoard();
  ServerQuestion::SetFate("GetAllFriends", Fate::comes);
  Server().book.people = FriendBook::Some(1000);
  Tap("Try again");
  Play(0.5f);
  EXPECT_TRUE(IsTextShown("Singer 5"));
  const auto list = World::The().ActiveScene().InChildren<ListView>();
  EXPECT_LT(list->Last(), 20) << "only what shows is made";
}
