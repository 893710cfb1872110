#include "sheet.h"

#include <gtest/gtest.h>

#include "small_score.h"

namespace sound {
namespace {

TEST(Sheet, ChangesOnlyWithWhatIsHeard) {
  const std::string song =
      smallHead + "bpm 120\n[all 4]\nat 2 bump .1 .1\nchords C\nbass x\npip | -.32 c4.4 -.28\norder all";
  struct {
    const char *from, *to;
    bool isHeard;
  } cases[] = {
      {"bump .1", "bump .2", false},
      {"stage lantern-quay", "stage clock-hill", false},
      {"song  Small", "hard 3\nsong  Small", false},
      {"c4.4", "c4.4<", false},
      {"c4.4", "d4.4", true},
      {"c4.4", "c4.4:ma", true},
      {"octave 2", "octave 3", true},
      {"bpm 120", "bpm 121", true},
      {"bass x", "bass X", true},
  };
  const std::string before = SheetText(SmallScore(song).Read());
  for (auto& change : cases) {
    std::string changed = song;
    changed.replace(changed.find(change.from), std::string(change.from).size(), change.to);
    EXPECT_EQ(SheetText(SmallScore(changed).Read()) != before, change.isHeard) << change.to;
  }
}

}  // namespace
}  // namespace sound
