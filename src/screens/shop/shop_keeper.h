// Somebody of the town who welcomes players to a screen: to the shop, a draw, a calendar.
#pragma once
#include "screens/menu_music.h"
#include "ui/widgets/reveal.h"

namespace engine {
class Label;
}

namespace quorvel {

// Says something for a moment, in a bubble. A tap on the figure is answered by the next of its lines.
class ShopKeeper : public Component {
 public:
  void Say(const std::string& text);  // translated
  void Cheer(const std::string& text);
  void Chat();

  std::vector<std::string> lines;  // the first one greets

 private:
  void Started() override;

  Ref<MenuDancer> dancer;
  Ref<Object> bubble;
  Ref<Label> words;
  std::size_t next = 0;

  FIELDS(ShopKeeper, Component, dancer, bubble, words, lines)
};

}  // namespace quorvel
