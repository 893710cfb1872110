// artc: turns drawings into atlases, and atlases into pictures to judge them by, or into films.
#include <iostream>
#include <vector>

#include "build.h"
#include "film.h"
#include "gallery.h"

namespace {

constexpr const char* usage =
    "artc <drawing.svg> <output> <shared folder>   writes <output>.png and <output>.atlas.json\n"
    "artc poses <atlas> <picture.png>\n"
    "artc gallery <plan.json> <content folder> <picture.png> <used.d>\n"
    "artc clip <atlas> <clip> <scale> <picture.gif>\n"
    "artc timeline <atlas> <folder> <clip> ...\n";

}  // namespace

// The commands come first: "poses" also takes three words and would otherwise pass for a drawing.
// Returns 0 when done, 1 after an error and 2 when the words fit no form.
int main(int count, char** words) try {
  std::vector<std::string> given(words + 1, words + count);
  if (given.size() == 3 && given[0] == "poses") {
    art::WritePoseSheet(given[1], given[2]);
    return 0;
  }
  if (given.size() == 5 && given[0] == "gallery") {
    art::WriteGallery(given[1], given[2], given[3], given[4]);
    return 0;
  }
  if (given.size() == 5 && given[0] == "clip") {
    // A scale that is no number makes stod throw, which ends in the handler below like any other
    // error.
    art::WriteClip(given[1], given[2], std::stod(given[3]), given[4]);
    return 0;
  }
  if (given.size() > 3 && given[0] == "timeline") {
    // The folder is given before the clips but passed on after them; at least one clip is needed.
    art::WriteTimeline(given[1], {given.begin() + 3, given.end()}, given[2]);
    return 0;
  }
  if (given.size() != 3) {
    std::cerr << usage;
    return 2;
  }
  art::Build({given[0], given[1], given[2]});
} catch (const std::exception& error) {
  std::cerr << error.what() << "\n";
  return 1;
}
