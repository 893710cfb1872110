// A line that ends in "..." where it does not fit into its rectangle, though it be as small as it may.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/label.h"

namespace quorvel {

class TextEllipsis : public Label {
 public:
  void Prepare(Painter& painter) override;

  FIELDS(TextEllipsis, Label)
};

}  // namespace quorvel
