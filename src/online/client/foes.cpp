/*
 * Makes the bots that a player can meet: one read from JSON, which gets a default name if it has
 * none, and a trainer set up for a song and a difficulty. Text that cannot be read is logged and
 * gives no foe, so callers of Read must expect a null pointer.
 */
#include "online/client/foes.h"

#include <algorithm>

#include "catalogue/song.h"
#include "engine/objects/json.h"
#include "engine/objects/log.h"
#include "engine/objects/random.h"

namespace quorvel {

std::shared_ptr<FakeFoe> FakeFoe::Read(const std::string& json) {
  try {
    auto foe = FromJson<FakeFoe>(json);
    if (!foe) return nullptr;
    if (foe->name.empty()) foe->name = "Fake Foe";
    return std::make_shared<FakeFoe>(std::move(*foe));
  } catch (const std::exception& fault) {
    LogError(std::string("a foe cannot be read: ") + fault.what());
    return nullptr;
  }
}

std::shared_ptr<TrainerBot> TrainerBot::Create(const Song& song, Difficulty difficulty,
                                               bool playerIsSwapped) {
  auto bot = std::make_shared<TrainerBot>();
  bot->name = "Trainer";
  bot->character = playerIsSwapped ? CharacterSide::Boyfriend : CharacterSide::Opponent;
  bot->difficulty = difficulty;
  bot->touchAccuracy = GetTouchAccuracy(song, difficulty);
  return bot;
}

float TrainerBot::GetTouchAccuracy(const Song& song, Difficulty difficulty) {
  static constexpr float easier[] = {0.2f, 0, -0.1f, 0};  // by Difficulty
  const float later = std::clamp(float(song.week) * 0.01f, 0.01f, 0.3f);
  // In week 10 with the first entry, 0.1 and 0.2 come off a roll between 0.7 and 1, which leaves
  // 0.4 to 0.7. The week takes off at least 0.01 and, from week 30 on, 0.3; the negative entry
  // adds to the roll instead.
  return Dice().Float(0.7f, 1) - later - easier[int(difficulty)];
}

}  // namespace quorvel
