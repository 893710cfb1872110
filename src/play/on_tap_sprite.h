// A thing of a stage or a song that can be tapped: its Collider says where. Notes behind it are not meant.
#pragma once
#include "core/quorvel.h"
#include "engine/input/input.h"
#include "engine/widgets/collider.h"

namespace quorvel {

class OnTapSprite : public Component {
 public:
  static constexpr int frameOrder = -1;  // before the lanes take the same touches

  Event<> onTap, onTapUp;
  Ref<Object> messageObject;  // whose components may answer OnTapSpriteDown and OnTapSpriteUp
  bool isPreventTouchNoteBehide = true;
  bool ignoreWhenPauseGame = true, ignoreWhenGameOver = true;

  FIELDS(OnTapSprite, Component, onTap, onTapUp, messageObject, isPreventTouchNoteBehide, ignoreWhenPauseGame,
         ignoreWhenGameOver)

 private:
  void Created() override;
  void Frame() override;
  void Disabled() override;

  void Follow(const Touch& touch);
  bool IsUnder(const Touch& touch) const;
  bool IsIgnored() const;
  void TapDown();
  void Release();
  void Send(const char* message);

  static constexpr int none = -1;
  int finger_ = none;  // that holds it
  Ref<Collider> area_;
};

}  // namespace quorvel
