/*
 * Keeps each board as a list, best score first, in a file named by its key. Post reads the list,
 * replaces the player's entry and stores the whole again. Read numbers the places in a copy for
 * the one who asks, so ranks follow from the order alone.
 */
#include "boards.h"

#include <algorithm>

#include "memory.h"

namespace backend {

static constexpr std::size_t mostEntries = 10'000;

Board Boards::Load(const std::string& key) const {
  return engine::IsFileName(key) ? Remember<Board>(folder_ / key) : Board();
}

bool Boards::Post(const std::string& key, const std::string& userKey, double value) const {
  BoardEntry entry;
  entry.playerId = userKey;
  entry.score = value;
  if (!engine::IsFileName(key) || entry.Poster().empty()) return false;

  auto entries = Load(key).board;
  const auto own = std::ranges::find(entries, entry.Poster(), &BoardEntry::Poster);
  if (own != entries.end()) {
    // A worse score changes nothing, yet counts as posted.
    if (own->score > value) return true;
    entries.erase(own);
  }
  // Who was there first stays before those who do as well.
  entries.insert(std::ranges::upper_bound(entries, value, std::greater(), &BoardEntry::score), entry);
  entries.resize(std::min(entries.size(), mostEntries));

  Board board;
  board.board = std::move(entries);
  return Keep(folder_ / key, board);
}

// "device_name_avatar|frame|-1", where the last number is the rank that is rewarded. It may still be missing.
static std::string WithRank(const std::string& userKey, int rank) {
  // A mark that is not found stays npos through the chain. The frame is sought behind the second
  // "_", so a "|" in the name is skipped. For rank 3, "d1_Ann_7|gold|-1" becomes
  // "d1_Ann_7|gold|3", and "d1_Ann_7" becomes "d1_Ann_7|default|3".
  const auto after = [&](char mark, std::size_t from) {
    return from == userKey.npos ? from : userKey.find(mark, from + 1);
  };
  const auto frame = after('|', after('_', userKey.find('_')));
  return userKey.substr(0, after('|', frame)) + (frame == userKey.npos ? "|default|" : "|") +
         std::to_string(rank);
}

Board Boards::Read(const Look& look) const {
  Board answer = Load(look.key);
  auto& entries = answer.board;
  for (std::size_t i = 0; i < entries.size(); ++i) {
    entries[i].index = int(i) + 1;
    if (look.isOver) entries[i].playerId = WithRank(entries[i].playerId, entries[i].index);
  }
  const auto own = std::ranges::find(entries, look.deviceId, &BoardEntry::Poster);
  if (own != entries.end()) {
    // Copied before top cuts the list, so players far down still see their surroundings. For the
    // first of five with before = 2, these are places 1 to 3.
    const auto place = own - entries.begin(), around = std::ptrdiff_t(std::max(look.before, 0));
    answer.playerPosition.assign(
        entries.begin() + std::max<std::ptrdiff_t>(place - around, 0),
        entries.begin() + std::min(place + around + 1, std::ptrdiff_t(entries.size())));
  }
  if (look.top > 0) entries.resize(std::min(entries.size(), std::size_t(look.top)));
  return answer;
}

}  // namespace backend
