// A text that ends in "..." where it does not fit into its rectangle, though it be as small as it may.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class TextEllipsis : public Label {
 public:
  void Prepare(Painter& painter) override;

 private:
  bool Fits(Vec2 room);

  std::string whole_, fitted_;  // what was set, and what shows of it
  Vec2 room_;

  FIELDS(TextEllipsis, Label)
};

}  // namespace quorvel
