/*
 * Makes up a foe with trophies close to the player's and a full set of sung notes. NeighbourOf
 * draws a name and trophies, turns the trophies into a level and a hit rate, and has SingWithHands
 * roll the notes at that rate. The draws share one Random, so their order affects the result.
 */
#include "online/client/neighbours.h"

#include <cmath>

namespace quorvel {

// No chart has more notes that count.
static constexpr int longestChart = 1500;

std::vector<RecordingNote> SingWithHands(float hitRate, Random& dice) {
  std::vector<RecordingNote> song;
  int streak = 0;
  for (int id = 0; id < longestChart; ++id) {
    RecordingNote& note = song.emplace_back();
    note.id = id;
    if (!dice.Chance(hitRate)) {
      note.point = -1;
      streak = 0;
      continue;
    }
    constexpr float onTime = 0.94f;
    const bool isPerfect = dice.Chance(onTime);
    // The first perfect note earns the base score, the third in a row two more, up to the limit. A
    // good note or a miss sets the streak back to 0.
    streak = isPerfect ? std::min(streak + 1, GameConfig.Online.MAX_PERFECT_CONTINUOS) : 0;
    note.point = 1;
    note.rewardScore =
        isPerfect ? GameConfig.SCORE_TOUCHED_PERFECT + streak - 1 : GameConfig.SCORE_TOUCHED_GOOD;
  }
  return song;
}

// Beginners hit seven notes of ten, and whoever has 1000 trophies hardly misses any.
static float HitRateWith(int trophies, Random& dice) {
  // No trophies give 0.7 and 300 give about 0.89, before the dice shift it by up to 0.03.
  const float skill = 0.7f + 0.299f * (1 - std::exp(-float(std::max(trophies, 0)) / 300));
  return std::min(skill + dice.Float(-0.03f, 0.03f), 0.995f);
}

FakeFoe NeighbourOf(const FakeFoeRequest& request, Random& dice) {
  struct Neighbour {
    const char *name, *singer;
    int face;  // of that singer, among all that the catalogue names
  };
  static constexpr Neighbour street[] = {
      {"Juno", "cinder", 7}, {"Theo", "default-bf", 0}, {"Wren", "fenella", 9}, {"Ozzy", "barnacle", 8},
      {"Lumi", "drip", 10},  {"Kit", "nib", 11},        {"Maple", "mossop", 6}, {"Rook", "volta", 5}};
  const Neighbour& who = street[std::size_t(dice.Int(0, int(std::size(street))))];
  FakeFoe foe;
  foe.id = std::string("neighbour-") + who.name;
  foe.name = who.name;
  foe.avatarId = who.face;
  foe.favoriteCharacter = who.singer;
  constexpr int most = 1'000'000'000;
  // Capped before the dice add to it, so that the sum cannot overflow an int.
  foe.totalTrophy = std::max(0, std::min(request.totalTrophy, most) + dice.Int(-15, 16));
  foe.level = 1 + foe.totalTrophy / 40;
  foe.difficulty = request.difficulty;
  // OtherSide computes 1 - side, so the number must be 0 or 1 by then.
  foe.character = OtherSide(CharacterSide(std::clamp(request.character, 0, 1)));
  foe.touchAccuracy = HitRateWith(foe.totalTrophy, dice);
  foe.recordingNotes = SingWithHands(foe.touchAccuracy, dice);
  return foe;
}

}  // namespace quorvel
