#include "hud/minecraft_chat.h"

#include <algorithm>

#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/objects/clock.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/image.h"

namespace quorvel {

REGISTER(MinecraftChat, ClearChat, ClearChatImmediately)
REGISTER(MinecraftChatManager, ClearChat, ClearChatImmediately)

// ---- who speaks to it ----

static Ref<MinecraftChatManager> ofThisScene;

MinecraftChatManager& MinecraftChatManager::Instance() {
  if (!ofThisScene) Object::Make("MinecraftChatManager").Add<MinecraftChatManager>();
  return *ofThisScene;
}

void MinecraftChatManager::Created() {
  ofThisScene = this;
  if (!chatSystem) chatSystem = World::The().ActiveScene().InChildren<MinecraftChat>(true);
  if (!chatSystem) chatSystem = Templates::Instantiate("hud/chat").Get<MinecraftChat>();
}

void MinecraftChatManager::ShowChat(const std::string& character, const std::string& text) {
  chatSystem->ShowMinecraftChat(character, text);
}

// ---- its place ----

void MinecraftChat::Created() {
  line->SetActive(false);
  line->InChildren<Image>(true)->color = boxColor;
  Label& words = *line->InChildren<Label>(true);
  words.font = minecraftFont;
  words.size = textSize;
  words.shadowColor = textShadowColor;
  words.align = Align(horizontalAlignment);
  InitializeDefaultDisplayArea();
  Screen::The().resized.Add(*this, [this] { InitializeDefaultDisplayArea(); });
}

void MinecraftChat::InitializeDefaultDisplayArea() {
  const Vec2 screen = Screen::The().Size();
  SetChatDisplayArea(screen.y / 2 + lowest, screen.y / 2 + highest, maxVisibleMessages);
  SetMaxMessageWidth(0.7f * screen.x);
}

void MinecraftChat::SetChatDisplayAreaByScreenPosition(float lowest, float highest, int most) {
  const auto canvas = Owner().InParents<Canvas>();
  const float scale = canvas ? canvas->Scale() : 1;
  SetChatDisplayArea(lowest / scale, highest / scale, most);
}

void MinecraftChat::SetChatDisplayArea(float lowest, float highest, int most) {
  minY = lowest;
  maxY = highest;
  maxVisibleMessages = most;
  MoveOldMessages();
}

void MinecraftChat::SetChatPosition(float x, float y) {
  textCoordX = x;
  textCoordY = y;
  UpdateMessagesPosition();
}

void MinecraftChat::SetBoxSizeAndSpacing(float height, float spacing) {
  boxHeight = height;
  boxSpacing = spacing;
  UpdateMessagesPosition();
}

void MinecraftChat::SetMaxMessageWidth(float width) {
  maxMessageWidth = width;
  UpdateMessagesPosition();
}

void MinecraftChat::SetHorizontalAlignment(ChatHorizontalAlignment alignment, float margin) {
  horizontalAlignment = alignment;
  marginHorizontal = margin;
  for (auto& words : Owner().AllInChildren<Label>(true)) words->align = Align(alignment);
  UpdateMessagesPosition();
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
  const float room = Screen::The().Size().x - 2 * marginHorizontal;
  const float widest = maxMessageWidth > 0 ? std::min(maxMessageWidth, room) : room;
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
    case ChatHorizontalAlignment::Left: return marginHorizontal;
  }
  return textCoordX;
}

void MinecraftChat::UpdateMessagesPosition() {
  for (auto& [line, height] : messages_)
    line->position.x = CalculateXPosition(line->Get<RectTransform>()->Size().x);
  MoveOldMessages();
}

void MinecraftChat::MoveOldMessages() {
  float total = -boxSpacing;
  for (auto& message : messages_) total += message.height + boxSpacing;
  float y = std::max(minY, std::min(textCoordY, maxY - total));
  for (std::size_t i = messages_.size(); i-- > 0;) {
    messages_[i].line->position.y = std::min(y, maxY);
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

void MinecraftChat::ClearAllChats() {
  for (auto& chat : World::The().ActiveScene().AllInChildren<MinecraftChat>(true))
    chat->ClearChatImmediately();
}

void MinecraftChat::ClearChatImmediately() {
  timeLeft_ = 0;
  for (auto& message : std::exchange(messages_, {})) message.line->DestroyNow();
}

}  // namespace quorvel
