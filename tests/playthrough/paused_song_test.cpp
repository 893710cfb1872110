// Where a paused song leads: to the settings, from there to the shop, and on. Somebody taps all that can be
// tapped there, comes back from everywhere, and sings on.
#include <ranges>
#include <set>

#include "economy/wallet.h"
#include "engine/driver/script.h"
#include "engine/widgets/back_key.h"
#include "engine/widgets/button.h"
#include "engine/widgets/canvas.h"
#include "engine/widgets/fingers.h"
#include "engine/widgets/scroll_view.h"
#include "engine/widgets/shown.h"
#include "played_song.h"
#include "ui/popups/ad_card.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

class PausedSong : public PlayedSong {
 protected:
  static bool IsPaused() { return Time().scale == 0 && !Screens::IsAnyOpen(); }

  // The latest first, so that the way back comes last. The pause itself also leads out of the song.
  Ref<Button> FindNew() {
    std::vector<Ref<Button>> all;
    for (const Object* root : {&World::The().ActiveScene(), &World::The().Kept()})
      std::ranges::copy(root->AllInChildren<Button>(), std::back_inserter(all));
    for (auto& button : all | std::views::reverse)
      if (button && button->usable && (!IsPaused() || button->Owner().Get<Opens>()) &&
          !tapped.contains(NameOf(*button)) && IsReached(*button))
        return button;
    return nullptr;
  }
  static std::string NameOf(const Button& button) {  // those of a row may share theirs
    return button.Owner().Path() + " " + std::to_string(button.Owner().SiblingIndex());
  }
  bool IsReached(const Button& button) {
    const auto list = button.Owner().InParents<ScrollView>();
    if (list && IsOnTop(*list) && !IsOnTop(button)) {
      const Vec2 place = FromScreen(list->Owner(), MiddleOf(button));
      list->GlideTo({place.x - 100, place.y - 100, 200, 200});
      Wait(0.5f);
    }
    return IsOnTop(button);
  }
  static bool IsOnTop(const Widget& widget) {
    const Ref<Widget> hit = engine::Fingers::Hit(MiddleOf(widget));
    return hit && hit->Owner().IsBelow(widget.Owner());
  }
  static Vec2 MiddleOf(const Widget& widget) {
    const Rect area = widget.Area();
    return ToScreen(widget.Owner(), {area.x + area.width / 2, area.y + area.height / 2});
  }

  void Tap(const Button& button) {
    const Vec2 at = MiddleOf(button);
    tapped.insert(NameOf(button));
    for (auto kind : {InputEvent::down, InputEvent::up}) {
      Input::The().Feed({.kind = kind, .position = at});
      Wait(frame);
    }
  }
  void Wait(float seconds) {
    for (float waited = 0; waited < seconds; waited += frame) engine->Step(frame);
  }

  std::set<std::string> tapped;
};

}  // namespace

TEST_F(PausedSong, LeadsNowhereWithoutAWayBack) {
  AdCard::Offer();
  Wallet::Earn({Currency::coin, 10'000}, "test");
  Wallet::Earn({Currency::gem, 1000}, "test");
  Load("salt-and-sparks");
  Wait(8);
  BackKey::Press();
  Wait(1);

  std::set<std::string> seen;
  for (int backs = 0; backs < 10;) {  // whoever needs more is stuck
    seen.insert(Screens::GetSeen().screen);
    if (const Ref<Button> button = FindNew()) {
      Tap(*button);
      backs = 0;
    } else if (IsPaused()) {
      break;
    } else {
      BackKey::Press();
      ++backs;
    }
    Wait(1);
  }
  EXPECT_TRUE(IsPaused()) << DescribeShown();
  EXPECT_THAT(seen, testing::Contains("shop"));
  EXPECT_TRUE(Script::Play("on", "tap Play\nwait 5"));
  EXPECT_TRUE(GameController::THIS->isPlaying());
}
