/*
 * Draws a phrase from the lists whose time fits, and keeps how far it has been solved. The letters
 * before letterIndex_ are found, and Take moves it on for the letter that stands there.
 */
#include "modes/word_game/word_puzzle.h"

#include "engine/objects/random.h"

namespace quorvel {

ChosenText RandomText(const std::vector<TextGameTextList>& pool, float maxTime) {
  std::vector<const TextGameTextList*> candidates;
  float total = 0;
  for (auto& list : pool) {
    if (list.time > maxTime || list.listText.empty()) continue;
    candidates.push_back(&list);
    total += list.percent;
  }
  // With weights 30 and 10 the lot lies between 0 and 40: 25 picks the first list; 35 leaves 5
  // after it and picks the second.
  float lot = Dice().Float(0, total);
  for (auto* list : candidates) {
    if (lot < list->percent)
      return {list->listText[std::size_t(Dice().Int(0, int(list->listText.size())))], int(list->time)};
    lot -= list->percent;
  }
  return {};
}

WordPuzzle::WordPuzzle(std::string text, std::size_t most) : phrase_(std::move(text)) {
  std::erase(phrase_, ' ');
  if (phrase_.size() > most) phrase_.resize(most);
}

std::string WordPuzzle::Shuffled() const {
  std::string left = phrase_, shuffled;
  while (!left.empty()) {
    const std::size_t next = std::size_t(Dice().Int(0, int(left.size())));
    shuffled += left[next];
    left.erase(next, 1);
  }
  return shuffled;
}

bool WordPuzzle::Take(const std::string& letter) {
  // At the end of the phrase substr gives an empty text, which an empty letter would match;
  // IsSolved is asked first so the index cannot pass the end.
  const bool isNext = !IsSolved() && letter == phrase_.substr(letterIndex_, 1);
  letterIndex_ += isNext;
  return isNext;
}

}  // namespace quorvel
