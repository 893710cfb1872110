// The ways to play that the menu offers, as players see them one after the other. One that has a title stands
// here by itself, behind the others; a row is for those that have a place of their own, or lead elsewhere
// than to a list of songs. Each has a picture: assets/ui/ways/<its picture>.plan.json.
#pragma once
#include "content/remote_config.h"
#include "core/modes.h"

namespace quorvel {

struct WayToPlay {
  GameMode mode;
  const char* title = Of(mode).title;
  const char* about = Of(mode).about;
  const char* screen = Of(mode).isStory ? "weeks" : "songs";  // where its songs are chosen
  const char* scene = "";                // comes in place of the menu, if there is nothing to choose here
  std::string_view name = NameOf(mode);  // of its screen in players' files
  std::string_view counted = name;       // among the taps of the menu
  const char* road = "";                 // which is counted as begun, too; empty: none
  std::string_view picture = NameOf(mode);
  FeatureFlag feature{};  // switches it from afar
  bool needsServers = false;

  bool IsOffered() const;  // there is a scene for it, and nobody has switched it off
  bool IsLocked() const;
  std::string RequiredWeekName() const;
};

const std::vector<WayToPlay>& WaysToPlay();
const WayToPlay* FindWay(GameMode mode);  // the first one; none: the menu does not offer it
const WayToPlay* FindWay(std::string_view name);

}  // namespace quorvel
