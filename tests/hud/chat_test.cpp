// What songs say beside the play.
#include "engine/draw/label.h"
#include "engine/objects/template.h"
#include "engine/widgets/rect_transform.h"
#include "hud/minecraft_chat.h"
#include "ui/screen_test.h"

using namespace quorvel;

TEST_F(ScreenTest, LinesOfAChatMakeRoomForNewerOnesAndGoWithTheSong) {
  auto& chat = *Templates::Instantiate("hud/chat").Get<MinecraftChat>();
  chat.SetBoxSizeAndSpacing(100, 10);
  chat.SetChatPosition(0, 800);
  for (const char* text : {"Ahoy!", "Who sings?"}) chat.ShowMinecraftChat("Pip", text);
  Frame();
  const auto height = [&](const char* text) {
    // A text that is not shown counts as height 0, so a missing line spoils the differences below
    // instead of crashing the test.
    const auto shown = FindShown(text);
    return shown ? shown->at.y : 0;
  };
  // One step is a box of 100 and a spacing of 10.
  EXPECT_EQ(height("<Pip> Ahoy!") - height("<Pip> Who sings?"), 110);
  const float before = height("<Pip> Who sings?");
  chat.SetChatDisplayAreaByScreenPosition(1000, 1400, 5);
  Frame();
  // The lines stood at 800 and their area now begins at 1000, so the newest moves by 200.
  EXPECT_EQ(height("<Pip> Who sings?") - before, 200);
  chat.SetHorizontalAlignment(ChatHorizontalAlignment::Right, 50);
  chat.ShowMinecraftChat("Pip", "I do!");
  // Looks at the lines from before the change as well as the one added after it.
  for (auto& words : chat.Owner().AllInChildren<Label>())
    EXPECT_EQ(words->align, Align::right) << words->text;
  MinecraftChat::ClearAllChats();
  Frame();
  EXPECT_FALSE(IsTextShown("Who sings?"));
}
