#include "hud/minecraft_chat.h"

#include <algorithm>

#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "engine/objects/template.h"
#include "engine/widgets/rect_transform.h"

namespace quorvel {

REGISTER(MinecraftChat, ClearChat, ClearChatImmediately)

MinecraftChat& MinecraftChat::The() {
  if (!Instance) Templates::Instantiate("hud/chat");
  return *Instance;
}

void MinecraftChat::Created() {
  Instance = this;
  line->SetActive(false);
}

// ---- lines ----

void MinecraftChat::ShowMinecraftChat(const std::string& character, const std::string& text) {
  messages_.push_back(Write("<" + (character.empty() ? defaultCharacter : character) + "> " +
                            (text.empty() ? defaultText : text)));
  timeLeft_ = messageDisplayTime;
  MoveOldMessages();
}

MinecraftChat::Message MinecraftChat::Write(const std::string& text) {
  constexpr float margin = 20;  // of the text in its box, on both sides together
  Object& made = Object::Copy(*line, &Owner());
  auto label = made.InChildren<Label>(true);
  label->SetText(text);
  const float widest = std::min(maxMessageWidth, Screen::The().Size().x - 2 * marginHorizontal);
  const float width = std::min(label->Measure().x + margin, widest);
  const float height = std::max(boxHeight, label->Measure(width - margin).y);
  made.Get<RectTransform>()->SetSize({width, height});
  made.position.x = CalculateXPosition(width);
  made.SetActive(true);
  return {made, height};
}

float MinecraftChat::CalculateXPosition(float boxWidth) const {
  const float screen = Screen::The().Size().x;
  switch (horizontalAlignment) {
    case ChatHorizontalAlignment::Center: return (screen - boxWidth) / 2;
    case ChatHorizontalAlignment::Right: return screen - boxWidth - marginHorizontal;
    default: return marginHorizontal;
  }
}

void MinecraftChat::MoveOldMessages() {
  const float shape = Screen::The().Size().y / 1920;
  float y = minY * shape;
  for (std::size_t i = messages_.size(); i-- > 0;) {
    messages_[i].line->position.y = std::min(y, maxY * shape);
    y += messages_[i].height + boxSpacing;
  }
  const auto most = std::size_t(maxVisibleMessages);
  for (std::size_t i = 0; i + most < messages_.size(); ++i) FadeOut(messages_[i].line, 0.2f);
}

// ---- their end ----

void MinecraftChat::Frame() {
  if (timeLeft_ <= 0) return;
  timeLeft_ -= Time().step;
  if (timeLeft_ <= 0)
    for (auto& message : std::vector(messages_)) FadeOut(message.line, fadeOutTime);
}

void MinecraftChat::FadeOut(Ref<Object> gone, float seconds) {
  auto group = gone->Get<Group>();
  Tweens::Stop(group);
  FadeTo(group, 0, seconds).Ended(this, [this, gone] {
    std::erase_if(messages_, [&](auto& message) { return message.line == gone; });
    gone->Destroy();
  });
}

void MinecraftChat::ClearChat() {
  timeLeft_ = 0;
  for (auto& message : messages_) FadeOut(message.line, 0.5f);
}

void MinecraftChat::ClearChatImmediately() {
  timeLeft_ = 0;
  for (auto& message : std::exchange(messages_, {})) message.line->DestroyNow();
}

}  // namespace quorvel
