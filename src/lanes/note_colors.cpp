/*
 * Makes the materials that colour notes, one for each lane of a look, and lets their hues go round
 * if the player's setting asks for it. NoteDyes reads the colours and builds the dyes once;
 * GoRound rewrites those same materials from the clock, so the colours move only as often as it is
 * called.
 */
#include "lanes/note_colors.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "core/values/player_data.h"
#include "engine/objects/clock.h"

namespace quorvel {

MaterialPtr NoteColors::Dye(const Color& color) {
  if (color == Color()) return nullptr;
  MaterialPtr dye = Material::Make("shaders/dye");
  if (dye) Change(*dye, color);
  return dye;
}

void NoteColors::Change(Material& dye, const Color& color) {
  dye.Set("red", color.r);
  dye.Set("green", color.g);
  dye.Set("blue", color.b);
}

// ==== colours that go round ====

namespace {

float Fraction(float number) { return number - std::floor(number); }

struct HueColor {
  float hue = 0, saturation = 0, value = 0;  // each from 0 to 1

  explicit HueColor(const Color& c) : value(std::max({c.r, c.g, c.b})) {
    const float range = value - std::min({c.r, c.g, c.b});
    if (range <= 0) return;
    saturation = range / value;
    const float sixths = value == c.r   ? (c.g - c.b) / range
                         : value == c.g ? (c.b - c.r) / range + 2
                                        : (c.r - c.g) / range + 4;
    // Hues between red and blue come out negative and are brought round: (1, 0, 0.5) gives -0.5
    // sixths, about -0.083, and so 0.917.
    hue = Fraction(sixths / 6);
  }
  Color ToColor(float alpha) const {
    auto part = [&](float shift) {
      const float away = std::abs(Fraction(hue + shift) * 6 - 3) - 1;
      return value * (1 - saturation + saturation * std::clamp(away, 0.f, 1.f));
    };
    return {part(0), part(2 / 3.f), part(1 / 3.f), alpha};
  }
};

}  // namespace

Color NoteColors::TurnHue(const Color& color, float by) {
  HueColor turned(color);
  turned.hue = Fraction(turned.hue + by);
  return turned.ToColor(color.a);
}

Color NoteColors::GetColorChangingColor(const Color& color, float time, float period) {
  if (!PlayerData::IsNoteColorChangingEnabled()) return color;
  HueColor strong(color);
  // Grey has no hue that could be seen turning, so pale colours are strengthened first: white
  // becomes (1, 0.2, 0.2) before the turn.
  if (strong.saturation < 0.5f) strong.saturation = 0.8f;
  // One period is one full turn: 1 second of a period of 4 adds 0.25 to the hue. The lower limit
  // keeps a period of 0 from dividing by zero.
  return TurnHue(strong.ToColor(color.a), time / std::max(period, 0.01f));
}

// ==== all notes of a look ====

NoteDyes::NoteDyes(const std::string& look) {
  const bool goRound = PlayerData::IsNoteColorChangingEnabled();
  for (int lane = 0; lane < Lanes::count; ++lane) {
    colors_.push_back(PlayerData::GetNoteColor(Key(look, "_", lane)));
    // Dye returns null for the default colour, and GoRound skips null. Red only makes sure that a
    // material is asked for; GoRound overwrites it.
    dyes_.push_back(NoteColors::Dye(goRound ? Color(1, 0, 0) : colors_.back()));  // a white note joins in
  }
}

void NoteDyes::GoRound() const {
  if (!PlayerData::IsNoteColorChangingEnabled()) return;
  const float now = float(Time().now), period = PlayerData::GetNoteColorChangingCycleTime();
  for (std::size_t lane = 0; lane < dyes_.size(); ++lane)
    if (dyes_[lane])
      NoteColors::Change(*dyes_[lane], NoteColors::GetColorChangingColor(colors_[lane], now, period));
}

}  // namespace quorvel
