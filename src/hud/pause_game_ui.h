// The panel of a paused song. The player may have chosen another look for it: that one stands in its place,
// and its buttons do what the buttons of the same names do here.
#pragma once
#include "core/quorvel.h"
#include "ui/widgets/reveal.h"

namespace quorvel {

class PauseGameUI : public Component {
 public:
  void Show();
  void Hide();
  void OnBtnReplayClick();

  std::string CustomPauseId;  // of a look: which one it is

 private:
  void Disabled() override;
  Reveal& Panel() { return Owner().GetOrAdd<Reveal>(); }

  void PutOn(const std::string& look);
  Ref<PauseGameUI> FindLook(
      const std::string& look) const;  // on a wide screen "sea_landscape", if there is one
  void TakePlaceOf(const PauseGameUI& panel);
  void HandClicksTo(const PauseGameUI& panel);

  bool isLandscape = false;              // takes a look's form for wide screens in every window
  Ref<PauseGameUI> customPauseInstance;  // the look that stands here

  FIELDS(PauseGameUI, Component, isLandscape)
};

}  // namespace quorvel
