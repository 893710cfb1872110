// How popups, panels and overlays come and go.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/group.h"

namespace quorvel {

// Whenever its object becomes active it springs open; fingers reach it from the first frame on. Hide lets it
// fade. Meanwhile fingers fall through, and whoever asks is told that it is gone.
class Reveal : public Component {
 public:
  void Show();
  void Hide();
  bool IsShown() const;

  Event<> onHide;  // at once, before it has faded

 private:
  void Created() override;
  void Enabled() override;
  void Disabled() override;
  void Open();
  float FullScale() const;
  Group& Whole() { return Owner().GetOrAdd<Group>(); }

  Ref<Object> box;  // what springs; none: it only fades
  std::string openSound, closeSound;
  bool leaving_ = false;

  FIELDS(Reveal, Component, box, openSound, closeSound, onHide)
};

}  // namespace quorvel
