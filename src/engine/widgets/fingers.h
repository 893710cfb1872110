// Brings fingers, the mouse's wheel and the back key to widgets.
#pragma once
#include <optional>
#include <vector>

#include "engine/input/input.h"
#include "engine/widgets/widget.h"

namespace engine {

// One for each world, made when the first widget appears. It runs before the game's own frame calls, which
// may ask it whether a finger meant a widget or the stage.
class Fingers : public Component {
 public:
  static constexpr int frameOrder = -1000;
  static Fingers& The();

  // The widget that would be hit at a point of the reported screen: the last one drawn there.
  static Ref<Widget> Hit(Vec2 screen);
  // The widget that a finger of Input::Touches() came down on; none: it is free for the stage.
  Ref<Widget> Under(int finger) const;
  // It came down on a button, and means nothing that lies behind it.
  bool MeansButton(int finger) const;
  // Fingers on widgets of this tree don't mean them any more, because they now show something else.
  static void LetGo(const Object& tree);

 private:
  struct Held {
    int id;
    Ref<Widget> hit, owner;
    Vec2 start, last;     // on the screen
    bool moves = false;   // far enough to be no tap
    bool lifted = false;  // in this frame
  };
  void Frame() override;
  void Follow(const Touch& touch);
  void Begin(const Touch& touch);
  bool IsSecondHalf(Vec2 at, const Widget& on) const;
  void Move(Held& held, const Touch& touch);
  void End(Held& held, const Touch& touch);
  void TurnWheel();
  void Point();

  std::vector<Held> held_;
  Vec2 tapped_;  // where a widget was let go last, and when
  double tappedAt_ = -1;
  std::optional<Vec2> mouse_;

  FIELDS(Fingers, Component)
};

}  // namespace engine
