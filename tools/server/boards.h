// The boards on which players compare themselves. Each one is a file of the server's memory.
#pragma once
#include <filesystem>

#include "engine/objects/reflect.h"

namespace backend {

// What a player has posted. The text says who that is, up to its first "_"; the rest is for the eye.
struct BoardEntry : engine::Record {
  std::string playerId;
  double score = 0;
  int index = 0;  // 1: the best

  std::string Poster() const { return PosterOf(playerId); }
  static std::string PosterOf(const std::string& text) { return text.substr(0, text.find('_')); }

  FIELDS(BoardEntry, engine::Record, playerId, score, index)
};

struct Board : engine::Record {
  std::vector<BoardEntry> board;           // best first
  std::vector<BoardEntry> playerPosition;  // the places around the player who asks; not kept

  FIELDS(Board, engine::Record, board, playerPosition)
};

class Boards {
 public:
  explicit Boards(std::filesystem::path folder) : folder_(std::move(folder)) {}

  // A player has one place, and it only gets better. Everybody keeps theirs, also behind the best whom boards
  // show: prizes go by it. False: nothing can be posted there.
  bool Post(const std::string& key, const std::string& userKey, double value) const;

  struct Look {
    std::string key, deviceId;  // of the player who asks
    int top = 0;                // so many places; 0: all
    int before = 0;             // and so many before and behind the player's own
    bool isOver = false;        // an event that has ended: everybody is told the final rank
  };
  Board Read(const Look& look) const;

 private:
  Board Load(const std::string& key) const;

  const std::filesystem::path folder_;
};

}  // namespace backend
