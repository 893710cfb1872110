// Tries the chat without a song (scenes/examples/chat.json): T says something, C clears it.
#include "engine/input/input.h"
#include "hud/minecraft_chat.h"

namespace quorvel {

class MinecraftChatExample : public Component {
 public:
  void ShowExampleMessage() { chatSystem->ShowMinecraftChat("Steve", "Hello world!"); }
  void ClearAllMessages() { chatSystem->ClearChat(); }

 private:
  void Frame() override {
    if (Input::The().KeyDown('t')) ShowExampleMessage();
    if (Input::The().KeyDown('c')) ClearAllMessages();
  }

  Ref<MinecraftChat> chatSystem;

  FIELDS(MinecraftChatExample, Component, chatSystem)
};

REGISTER(MinecraftChatExample, ShowExampleMessage, ClearAllMessages)

}  // namespace quorvel
