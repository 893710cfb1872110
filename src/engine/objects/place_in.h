// Searches tell a place in a list, or none.
#pragma once
#include <optional>

namespace engine {

//   const std::optional<int> place = PlaceIn(songs, std::ranges::find(songs, id, &Song::id));
template <class List>
std::optional<int> PlaceIn(const List& list, typename List::const_iterator found) {
  if (found == list.end()) return {};
  return int(found - list.begin());
}

}  // namespace engine
