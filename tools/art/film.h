// Figures in motion, written in the ways of other programs: as animated pictures, and as texture atlases with
// a timeline. Players bring singers in both; these are the ones that the game has to show them by.
#pragma once
#include <string>
#include <vector>

namespace art {

// One clip of a finished atlas as a GIF, `scale` pixels for a unit of the drawing.
void WriteClip(const std::string& atlas, const std::string& clip, double scale, const std::string& picture);

// Several clips, one after another and labelled by their names: Animation.json, spritemap1.json and
// spritemap1.png in that folder.
void WriteTimeline(const std::string& atlas, const std::vector<std::string>& clips,
                   const std::string& folder);

}  // namespace art
