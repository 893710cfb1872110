/*
 * Plays the server's part for friends, with a made-up town and a list of those the player has to
 * do with. The town is built anew on each call but always alike, so an id that Search found is
 * known to Ask as well. Ask lists somebody as asked, with the second of the answer, and the first
 * call of Friends from that second on makes a friend of them. No timer runs, so time passes only
 * through the now that callers hand in.
 */
#include "online/client/friend_book.h"

#include "core/texts/text_utils.h"

namespace quorvel {

static Acquaintance Person(const std::string& id, const std::string& name, int trophies, int face,
                           int relationship = Friend::asks) {
  Acquaintance person;
  person.friendId = id;
  person.name = name;
  person.avatarId = face;
  person.totalTrophy = trophies;
  // Whole division: 130 trophies give level 4, and fewer than 40 give level 1.
  person.level = 1 + trophies / 40;
  person.favoriteCharacter = "default-bf";
  person.relationship = relationship;
  return person;
}

// ---- who there is ----

std::vector<Acquaintance> FriendBook::Some(int count) {
  std::vector<Acquaintance> some{
      Person("ann", "Ann", 130, 2, Friend::isOne), Person("bo", "Bo", 70, 5, Friend::isOne),
      Person("cleo", "Cleo", 40, 7, Friend::asks), Person("dov", "Dov", 210, 9, Friend::wasAsked)};
  for (int i = int(some.size()); i < count; ++i)
    some.push_back(Person(Key("singer-", i), Key("Singer ", i), i * 7 % 1900, i, Friend::isOne));
  // Cuts from the end when fewer than the four fixed people are wanted: 2 leaves Ann and Bo. A
  // negative count gives an empty list.
  some.resize(std::size_t(std::max(0, count)));
  return some;
}

// Players call themselves whatever they like.
static std::vector<Acquaintance> Everybody() {
  const char* const names[] = {
      "Pip", "Miri", "Skipper Glum", "Professor Tock", "The Hush", "Volta", "Gran Wick", "Mossop", "Cinder",
      "Duchess Drip", "Nib", "Bobbin and Bo", "Foghorn Fenella", "Tumble", "Old Barnacle",
      // as nobody would expect it
      "<size=300><color=red>Tina</color></size>", "Lina 🎤", "نورا Nora", "Ørjan O'Neill", "Ming 李小龍",
      "Anastasia-Wilhelmina of the Seven Lanterns behind the Old Lighthouse, who sings there every evening"};
  auto all = FriendBook::Some(4);
  // Trophies follow from the position, not from chance: position 9 gets 873 % 800 = 73.
  for (int i = 0; i < int(std::size(names)); ++i)
    all.push_back(Person(Key("town-", i), names[i], i * 97 % 800, i));
  return all;
}

SearchPlayerResponse FriendBook::Search(const SearchPlayerRequest& request) {
  const std::string wanted = TextUtils::ToSearchable(request.keyword);
  SearchPlayerResponse answer;
  // How many matches lie on earlier pages: page 2 with a size of 10 skips 20, as pages count from
  // 0. Widened first, so that the product cannot overflow an int.
  std::int64_t before = std::int64_t(request.pageIndex) * request.size;
  for (const Friend& person : Everybody()) {
    // A keyword that comes out empty matches everybody, since find gives 0 for it.
    const bool isMeant = TextUtils::ToSearchable(person.name).find(wanted) != std::string::npos;
    // The countdown runs only for people who match, because || stops at the first true part.
    // Otherwise those who do not match would use up the pages before.
    if (!isMeant || before-- > 0) continue;
    if (int(answer.players.size()) >= request.size) break;
    SearchedPlayer& found = answer.players.emplace_back();
    found.playerId = person.friendId;
    found.name = person.name;
    found.level = person.level;
    found.totalTrophy = person.totalTrophy;
    found.avatarId = person.avatarId;
  }
  return answer;
}

bool FriendBook::IsOnline(const std::string& id, double now) {
  constexpr int visit = 20;  // seconds; every third one is spent elsewhere
  // The last character shifts the rhythm. For "ann" it is 110: from second 0, 110 % 3 = 2 means
  // online; from 20, 111 % 3 = 0 means away; from 40 she is back. The test for an empty id must
  // come first, as back() needs a character.
  return !id.empty() && (id.back() + std::int64_t(now / visit)) % 3 != 0;
}

// ---- what they are to the player ----

GetAllFriendsResponse FriendBook::Friends(double now) {
  GetAllFriendsResponse answer;
  // By reference, so that a friendship made here stays in the list and is not only in this answer.
  for (Acquaintance& person : people) {
    // A moment of 0 means that no answer is planned: Dov, who starts as asked, stays so.
    const bool hasThought = person.answersAt > 0 && person.answersAt <= now;
    if (person.relationship == Friend::wasAsked && hasThought) person.relationship = Friend::isOne;
    answer.friends.push_back(person);
  }
  return answer;
}

void FriendBook::Ask(const std::string& id, double now) {
  constexpr double whileTheyThink = 20;
  // Whoever is listed already is not added twice. If they have asked the player, asking back
  // accepts them; otherwise nothing changes.
  if (std::ranges::find(people, id, &Friend::friendId) != people.end()) return Accept(id);
  const auto all = Everybody();
  const auto person = std::ranges::find(all, id, &Friend::friendId);
  // An id from outside the town leaves the list as it is.
  if (person == all.end()) return;
  people.insert(people.begin(), *person);
  people.front().relationship = Friend::wasAsked;
  people.front().answersAt = now + whileTheyThink;
}

void FriendBook::Accept(const std::string& id) {
  for (Acquaintance& person : people)
    if (person.friendId == id && person.relationship == Friend::asks) person.relationship = Friend::isOne;
}

void FriendBook::Remove(const std::string& id) {
  std::erase_if(people, [&](auto& person) { return person.friendId == id; });
}

}  // namespace quorvel
