/*
 * Slides a label across the visible width again and again: MoveText builds a chain of copies,
 * places it at one side and starts a tween whose end calls MoveText once more. The original text
 * is kept apart, so that a chain is not built from an earlier chain.
 */
#include "ui/widgets/text_scroller.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "core/format.h"
#include "engine/draw/group.h"
#include "engine/draw/label.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"

namespace quorvel {

REGISTER(TextScroller, SetText, MoveText, Stop)

static int Letters(const std::string& text) {
  // Counts the bytes that begin a UTF-8 character, so an "é" of two bytes is one letter.
  return int(std::ranges::count_if(text, [](char byte) { return (byte & 0xC0) != 0x80; }));
}

void TextScroller::Init(bool force) {
  if (initialized && !force) return;
  if (!uiText) uiText = Owner().Get<Label>();
  initialized = true;
  // A forced call during a run would record the moving position and the chained text as the ones
  // to return to.
  startLocalPosition = uiText->Owner().position;
  originalText = uiText->text;
}

void TextScroller::Started() {
  if (auToStart) MoveText();
}

void TextScroller::SetText(const std::string& text) {
  uiText->SetText(text);
  originalText = text;
}

std::string TextScroller::Chain(const std::string& text) const {
  const int length = Letters(text);
  int copies = numberTextDupplicate;
  if (length > 0) copies = std::min(copies, maxTextLength / length);
  std::string chain = text;
  for (int made = 1; made < copies; ++made) {
    // The limit above ignores the spaces between copies. With 25 letters and a maximum of 100 it
    // allows 4 copies, but those need 103, so the chain ends at 3.
    const int longer = (made + 1) * length + made;
    if (longer > maxTextLength) {
      DebugLog::LogWarning(
          Format("TextScroller: Text length ({0}) would exceed maxTextLength ({1}). Limiting "
                 "duplicates to {2}.",
                 longer, maxTextLength, made));
      break;
    }
    chain += " " + text;
  }
  return chain;
}

void TextScroller::MoveText() {
  uiText->SetText(Chain(originalText.empty() ? uiText->text : originalText));
  // Measured after SetText, since the whole chain has to be out of sight at the left.
  const float hidden = -uiText->Measure().x, screen = ScreenWidth();
  const float from = moveRight ? hidden : screen + offsetX, to = moveRight ? screen : hidden;
  Object& moving = uiText->Owner();
  moving.position.x = from;
  constexpr float unitsPerSecond = 200;
  // The time follows the distance, so long and short texts move equally fast: 1000 units at speed
  // 2 take 2.5 seconds.
  MoveXTo(moving, to, std::abs(to - from) / speed / unitsPerSecond)
      .With(Ease::linear)
      .Ended(this, &TextScroller::MoveText);
}

// Of the window behind which it shows, if it has one.
float TextScroller::ScreenWidth() const {
  const auto window = Owner().InParents<Group>();
  if (window && window->clips) return window->Owner().Anchored()->Area().width;
  auto canvas = Owner().InParents<Canvas>();
  return canvas ? canvas->Size().x : Screen::The().Size().x;
}

void TextScroller::OnTextChange() {
  // The old tween goes first, or two would move the label at once.
  Tweens::Stop(uiText->Owner());
  MoveText();
}

void TextScroller::Stop() {
  Tweens::Stop(uiText->Owner());
  uiText->Owner().position = startLocalPosition;
  if (!originalText.empty()) uiText->SetText(originalText);
}

bool TextScroller::IsOverflow() const {
  auto rect = RectTransform::Of(&uiText->Owner());
  // Without a rectangle the width counts as 0, so only offsetOverflow is left as the limit.
  return uiText->Measure().x > (rect ? rect->Size().x : 0) + offsetOverflow;
}

}  // namespace quorvel
