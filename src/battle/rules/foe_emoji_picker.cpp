/*
 * Lets a bot react when the player's run of notes hits a mood's trigger count, the share of the
 * bar fits that mood and a roll succeeds. At a share of exactly 0.5 no mood fits.
 */
#include "battle/rules/foe_emoji_picker.h"

#include <vector>

#include "engine/objects/random.h"

namespace quorvel {

using engine::Dice;

struct Mood {
  bool (*fits)(float healthRate);
  std::vector<const char*> emojis;
};

static const Mood moods[] = {
    {[](float rate) { return rate <= 0.25f; }, {"happy", "laughing", "love", "clown"}},
    {[](float rate) { return rate > 0.25f && rate < 0.5f; }, {"happy", "cool", "eyeglass", "love", "clown"}},
    {[](float rate) { return rate > 0.5f && rate < 0.75f; },
     {"confused", "surprise", "depression", "crying"}},
    {[](float rate) { return rate >= 0.75f; }, {"angry", "crying", "dislike", "confused"}}};

FoeEmojiPicker::FoeEmojiPicker() {
  for (int& count : triggerCounts) count = Dice().Int(3, 8);
}

static bool RollChance() { return Dice().Int(0, 1000) < Dice().Int(250, 500); }

std::string FoeEmojiPicker::Pick(const EmojiSituation& situation) {
  const Mood* mood = nullptr;
  for (std::size_t i = 0; i < std::size(moods) && !mood; ++i)
    if (situation.noteRun == triggerCounts[i] && moods[i].fits(situation.healthRate) && RollChance())
      mood = &moods[i];
  // The cooldown must go down at each call, so it stands before the test for a mood. After a 5,
  // four calls stay silent and the fifth may speak.
  if (--cooldown >= 1 || !mood) return "";
  cooldown = Dice().Int(5, 10);
  return mood->emojis[std::size_t(Dice().Int(0, int(mood->emojis.size())))];
}

}  // namespace quorvel
