/*
 * Gathers what the player can choose from for a kind of look. Kinds with a collection join its
 * looks with those received and, for singers, with the player's own and those of others; kinds
 * without one are built from the songs of the catalogue. Items builds the list anew at each call,
 * and InUse searches such a list for the chosen id. Lists lent by songs, and LentBy, need
 * LevelController::ins to be set.
 */
#include "selection/looks/look_lists.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "content/custom_character_list.h"
#include "core/modes.h"

namespace quorvel {

// The result of the search is not checked, so a Look passed here must have its row in lookLists.
const LookList& LookList::Of(Look look) { return *std::ranges::find(lookLists, look, &LookList::look); }

const LookList& LookList::Of(const std::string& link) {
  const auto* found = std::ranges::find(lookLists, link, &LookList::link);
  return found == std::end(lookLists) ? Of(Look::player) : *found;
}

// What a song lends to the next one: its tune, or the place in which it is sung.
static CustomObjectResource Lent(const Song& song, bool isStage) {
  CustomObjectResource item;
  item.id = song.id;
  const auto& weeks = LevelController::ins->weeks.weeksInfo;
  const auto place = std::ranges::find(weeks, song.weekId, &WeekInfo::weekId);
  // A stage is named after its week; if the week is not found, the song's name stands in.
  item.characterName = isStage && place != weeks.end() ? place->weekName : song.songName;
  if (!isStage) item.characterDescription = song.singer;
  item.iconSprite = isStage ? "ui/covers/" + song.weekId : song.opCharacterIcon.name;
  return item;
}

static std::vector<CustomObjectResource> LentBySongs(const LookList& list) {
  const bool isStage = list.look == Look::stage;
  // Starts with one item, the song's own, whose id is the usual one of this kind. It stays in
  // front of all that the songs lend.
  std::vector<CustomObjectResource> items(1);
  items[0].id = list.Kind().usual;
  items[0].characterName = "The song's own";
  items[0].iconSprite = isStage ? "ui/looks/stage" : "ui/looks/music";
  const SongLists& songs = LevelController::ins->songs;
  for (auto& song : isStage ? songs.GetPlaces() : songs.allSongs) items.push_back(Lent(*song, isStage));
  // Runs once the list is complete, so that it sees every item, the first one included.
  AssignUnlockTypes(items);
  return items;
}

std::vector<CustomObjectResource> LookList::Items() const {
  if (!Kind().collection) return LentBySongs(*this);
  const auto all = Kind().Looks();
  // Works on a copy, so what is added below does not end up in the shared collection.
  auto items = all ? all->collection : std::vector<CustomObjectResource>();
  auto add = [&](const std::vector<CustomObjectResource>& more) {
    // Inserts behind the usual one, or at the start of an empty list. What is added later stands
    // further ahead: usual, a with r received and then o of the player's own becomes usual, o, r,
    // a.
    items.insert(items.begin() + !items.empty(), more.begin(), more.end());
  };
  add(Kind().Received());
  if (!Kind().IsSinger()) return items;
  add(CustomCharacterList::OwnLooks());
  const auto others = CustomCharacterList::LooksOfOthers();
  items.insert(items.end(), others.begin(), others.end());
  return items;
}

bool IsAvaiable(const CustomObjectResource& look) {
  // A look that names no event passes at once.
  return look.avaiableInEventId.empty() || EventService::FindEvent(look.avaiableInEventId);
}

Play LentBy(const std::string& songId) {
  const LevelController& level = *LevelController::ins;
  return level.MakePlay(level.songs.GetSongOfAnyMode(songId), GameMode::FreePlay, Difficulty::normal);
}

CustomObjectResource LookList::InUse() const {
  const auto items = Items();
  const auto found = std::ranges::find(items, Kind().InUse(), &CustomObjectResource::id);
  if (found != items.end()) return *found;
  // When the chosen id is gone the first item takes its place, which is the usual one; an empty
  // list gives a look with an empty id.
  return items.empty() ? CustomObjectResource() : items.front();
}

}  // namespace quorvel
