// Lines of a chat that charts write beside the play. New ones push the others up; a while after the last one
// all of them fade together.
#pragma once
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/draw/text.h"
#include "engine/objects/object.h"

namespace quorvel {

ENUM(ChatHorizontalAlignment, Left, Center, Right)

class MinecraftChat : public Component {
 public:
  void ShowMinecraftChat(const std::string& character, const std::string& text);
  void ClearChat();  // fades it
  void ClearChatImmediately();
  static void ClearAllChats();

  // ---- its place. Lengths are units of its canvas, places count from the lower left corner ----
  void SetChatPosition(float x, float y);  // y: of the newest line, as far as there is room above
  void SetChatDisplayArea(float lowest, float highest, int most);                  // so many lines are kept
  void SetChatDisplayAreaByScreenPosition(float lowest, float highest, int most);  // in pixels
  void SetBoxSizeAndSpacing(float height, float spacing);
  void SetMaxMessageWidth(float width);
  void SetHorizontalAlignment(ChatHorizontalAlignment alignment, float margin);
  void InitializeDefaultDisplayArea();

 private:
  struct Message {
    Ref<Object> line;
    float height;
  };

  void Created() override;
  void Frame() override;
  Message Write(const std::string& text);
  float CalculateXPosition(float boxWidth) const;
  void UpdateMessagesPosition();
  void MoveOldMessages();
  void FadeOut(Ref<Object> line, float seconds);

  std::string defaultCharacter = "YourDefaultCharacter",
              defaultText = "YourDefaultText";  // for what is empty
  Ref<Object> line;                             // the model of all: a box around a text
  FontPtr minecraftFont;                        // none: the usual one
  float textSize = 28;
  Color textShadowColor{0.235f, 0.239f, 0.22f}, boxColor{0, 0, 0, 0.4f};
  float messageDisplayTime = 2, fadeOutTime = 1.5f;  // seconds
  float boxHeight = 36, boxSpacing = 15;             // of a line
  ChatHorizontalAlignment horizontalAlignment = ChatHorizontalAlignment::Left;
  float marginHorizontal = 20;
  float maxMessageWidth = 0;  // 0: as wide as the screen
  float textCoordX = 0, textCoordY = 600;
  float lowest = -192,
        highest = 480;  // of its usual area, from the middle of the screen, as lanes and singers
  float minY = 400, maxY = 800;
  int maxVisibleMessages = 5;

  std::vector<Message> messages_;  // the oldest first
  float timeLeft_ = 0;             // before they fade

  FIELDS(MinecraftChat, Component, line, defaultCharacter, defaultText, minecraftFont, textSize,
         textShadowColor, boxColor, messageDisplayTime, fadeOutTime, boxHeight, boxSpacing,
         horizontalAlignment, marginHorizontal, textCoordX, textCoordY, lowest, highest, maxVisibleMessages)
};

// Through it a song speaks to its chat, which is made when somebody speaks first.
class MinecraftChatManager : public Component {
 public:
  static MinecraftChatManager& Instance();  // of this scene

  void ShowChat(const std::string& character, const std::string& text);
  void ClearChat() { chatSystem->ClearChat(); }
  void ClearChatImmediately() { chatSystem->ClearChatImmediately(); }
  static void ClearAllChats() { MinecraftChat::ClearAllChats(); }

  Ref<MinecraftChat> chatSystem;

 private:
  void Created() override;

  FIELDS(MinecraftChatManager, Component, chatSystem)
};

}  // namespace quorvel
