// Lines of a chat that charts write beside the play. New ones push the others up; a while after the last one
// all of them fade together.
#pragma once
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

ENUM(ChatHorizontalAlignment, Left, Center, Right)

class MinecraftChat : public Component {
 public:
  static MinecraftChat& The();  // of this scene, which gets one when somebody speaks first

  void ShowMinecraftChat(const std::string& character, const std::string& text);
  void ClearChat();  // fades it
  void ClearChatImmediately();

 private:
  struct Message {
    Ref<Object> line;
    float height;
  };

  void Created() override;
  void Frame() override;
  Message Write(const std::string& text);
  float CalculateXPosition(float boxWidth) const;
  void MoveOldMessages();
  void FadeOut(Ref<Object> line, float seconds);

  static inline Ref<MinecraftChat> Instance;

  std::string defaultCharacter = "YourDefaultCharacter",
              defaultText = "YourDefaultText";  // for what is empty
  // Lengths are pixels of the reported screen, places count from its lower left corner.
  Ref<Object> line;                                  // the model of all: a box around a text
  float messageDisplayTime = 2, fadeOutTime = 1.5f;  // seconds
  float boxHeight = 36, boxSpacing = 15;             // of a line
  ChatHorizontalAlignment horizontalAlignment = ChatHorizontalAlignment::Left;
  float marginHorizontal = 20;
  float maxMessageWidth = 756;
  float minY = 768, maxY = 1440;  // on a screen 1920 high: the newest line stands below, the oldest above
  int maxVisibleMessages = 5;

  std::vector<Message> messages_;  // the oldest first
  float timeLeft_ = 0;             // before they fade

  FIELDS(MinecraftChat, Component, line, defaultCharacter, defaultText, messageDisplayTime, fadeOutTime,
         boxHeight, boxSpacing, horizontalAlignment, marginHorizontal, maxMessageWidth, minY, maxY,
         maxVisibleMessages)
};

}  // namespace quorvel
