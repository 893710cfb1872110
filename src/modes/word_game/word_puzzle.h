// The rules of the word game: a phrase is chosen, and its letters are taken in their order.
#pragma once
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/reflect.h"

namespace quorvel {

struct TextGameTextList : Record {
  float time = 0;     // seconds for one of its phrases
  float percent = 0;  // how often it is chosen, compared with others
  std::vector<std::string> listText;

  FIELDS(TextGameTextList, Record, time, percent, listText)
};

struct ChosenText {
  std::string text = "HAHA";  // where none is short enough
  int seconds = 12;
};
ChosenText RandomText(const std::vector<TextGameTextList>& pool, float maxTime);

class WordPuzzle {
 public:
  explicit WordPuzzle(std::string text, std::size_t most);  // without spaces, and no longer than that

  const std::string& Phrase() const { return phrase_; }
  std::string Shuffled() const;
  std::size_t Found() const { return letterIndex_; }
  bool IsSolved() const { return letterIndex_ == phrase_.size(); }
  bool Take(const std::string& letter);  // whether it is the next one

 private:
  std::string phrase_;
  std::size_t letterIndex_ = 0;
};

}  // namespace quorvel
