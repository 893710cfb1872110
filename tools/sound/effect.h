// A sound effect from its recipe: every line is a layer, with its start and length in milliseconds.
//   bell d5 at 60 for 100 db -12      any instrument of tones.h; db is the layer's peak
//   font celesta d5 at 0 for 300      an instrument of the sound font
//   drum clap at 0 db -6
//   sweep 420 150 for 190             a sine that glides between two frequencies
//   air 900 300 for 160               a band of noise that glides
//   sing pip d4 la for 260            a singer of the cast with a syllable
//   crowd for 2200                    the whole harbour cheers
//   end 300                           nothing rings on after that time
//   room .9 .2                        seconds and strength of the echo on all of it
#pragma once
#include <string>

#include "signal.h"

namespace sound {

// Throws SourceError when the recipe is wrong.
Stereo RenderEffect(const std::string& recipe, const std::string& soundFont);

}  // namespace sound
