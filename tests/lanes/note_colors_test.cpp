#include "lanes/note_colors.h"

#include "core/new_player.h"

using namespace quorvel;

class NoteColorsTest : public NewPlayer {
 protected:
  static std::string Text(const Color& color) {
    auto percent = [](float part) { return std::to_string(std::lround(part * 100)); };
    return percent(color.r) + " " + percent(color.g) + " " + percent(color.b);
  }
};

TEST_F(NoteColorsTest, GoRoundOnlyWhenThePlayerWantsIt) {
  const Color white, red(1, 0, 0), deep(0.2f, 0.1f, 0.4f);
  EXPECT_EQ(Text(NoteColors::GetColorChangingColor(red, 1, 3)), "100 0 0");
  PlayerData::SetNoteColorChangingEnabled(1);
  EXPECT_EQ(Text(NoteColors::GetColorChangingColor(red, 1, 3)), "0 100 0");
  EXPECT_EQ(Text(NoteColors::GetColorChangingColor(red, 5, 3)), "0 0 100");
  EXPECT_EQ(Text(NoteColors::GetColorChangingColor(white, 0, 3)), "100 20 20") << "a white note joins in";
  EXPECT_EQ(Text(NoteColors::GetColorChangingColor(deep, 3, 3)), "20 10 40") << "once round";
}
