// The boards on which players compare themselves. What differs between them is a row for each: the screen
// that shows it, whom it asks, and what it is called. What it is about is a way to play, a song, a ranking,
// or one of its players.
#pragma once
#include <optional>

#include "engine/objects/routine.h"
#include "online/client/application_server_records.h"

namespace quorvel {

struct BoardPlace {
  int rank = 0;
  std::string playerId, name, avatarId, frameId;
  std::string score;
  bool isMine = false;
  PicturePtr avatar;           // as soon as its row has one
  std::string details, share;  // of a song: how it was sung, and how much of it counts

  static BoardPlace Mine(float score);  // of the player who has none yet
};
using BoardPlaces = std::vector<BoardPlace>;

struct BoardKind {
  const char* screen;
  std::string (*title)(const std::string& about);
  bool (*canAsk)();
  Answer<std::optional<BoardPlaces>> (*read)(std::string about);  // the best first; none: it cannot be had
  int (*best)(const std::string& about);  // of the player's own scores; none: nobody has a place of their own
  void (*open)(const std::string& about, const BoardPlace& place);  // by a tap
  // What was read last, to look at meanwhile.
  std::optional<BoardPlaces> (*known)(const std::string& about) = nullptr;
  // For the player who is not among the best. None: it cannot be had.
  Answer<std::optional<GetPlayerRankResponse>> (*askRank)() = nullptr;
  const char* nothing = "Nobody stands here yet. Sing, and the first place is yours!";

  static const BoardKind& Of(const std::string& screen);
  static void OpenOwnerOf(const std::string& songs);  // the page of their player
};

}  // namespace quorvel
