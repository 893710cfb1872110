// The lists in which the player chooses how songs look and who sings them: one for each kind of look.
#pragma once
#include "catalogue/play.h"
#include "content/look_kinds.h"

namespace quorvel {

struct LookList {
  Look look;
  const char* title;
  const char* link;        // as links from outside call it
  const char* fromEvents;  // said about one that only events give away

  static const LookList& Of(Look look);
  static const LookList& Of(const std::string& link);  // an unknown one leads to the player's singers

  const LookKind& Kind() const { return LookKind::Of(look); }
  // The usual one comes first, then those that only this player has. Songs of the catalogue lend their stage
  // or their music.
  std::vector<CustomObjectResource> Items() const;
  CustomObjectResource InUse() const;  // the usual one in place of one that is gone
};

// Whether the event that gives it away runs, where one does.
bool IsAvaiable(const CustomObjectResource& look);

// The notes of the player's songs.
inline CustomObjectResource GetCustomNote() { return LookList::Of(Look::notes).InUse(); }

// The play whose bundle holds what a song lends. Without a song there is no such one.
Play LentBy(const std::string& songId);

inline constexpr const char* fromEvents = "This item is received from event only!";

// In the order in which the player sees them.
inline constexpr LookList lookLists[] = {
    {Look::player, "You", "Character", "This character is received from event only!"},
    {Look::opponent, "Opponent", "Opponent", "This character is received from event only!"},
    {Look::partner, "Companion", "Companion", "This character is received from event only!"},
    {Look::notes, "Notes", "Note", "This note theme is received from event only!"},
    {Look::hits, "Hits", "TouchEffect", fromEvents},
    {Look::words, "Praise", "ComboText", fromEvents},
    {Look::turns, "Combo", "ComboTextEachTurn", fromEvents},
    {Look::bar, "Health bar", "HealthBar", fromEvents},
    {Look::countdown, "Countdown", "CountDownStartGame", fromEvents},
    {Look::stage, "Stage", "Map", "This map is received from event only!"},
    {Look::song, "Music", "Song", fromEvents},
    {Look::pause, "Pause", "CustomPause", fromEvents},
};

}  // namespace quorvel
