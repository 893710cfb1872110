// The colours that the player gives to notes. A dyed picture keeps its arrow, its rim and its shading:
//
//   image->material = NoteColors::Dye(PlayerData::GetNoteColor("neon_2", slot));
#pragma once
#include "core/quorvel.h"
#include "engine/draw/material.h"
#include "engine/objects/shapes.h"

namespace quorvel {

struct NoteColors {
  static MaterialPtr Dye(const Color& color);  // none for white, which leaves a picture as it is drawn
  static void Change(Material& dye, const Color& color);

  // What a colour has become by then, when the player wants them to go round; else the same.
  static Color GetColorChangingColor(const Color& color, float time, float period);
  static Color TurnHue(const Color& color, float by);  // 1: once round
};

// What the player has painted the notes of a look with.
class NoteDyes {
 public:
  NoteDyes() = default;
  explicit NoteDyes(const std::string& look);

  const std::vector<MaterialPtr>& ByLane() const { return dyes_; }
  void GoRound() const;  // in every frame

 private:
  std::vector<Color> colors_;
  std::vector<MaterialPtr> dyes_;
};

}  // namespace quorvel
