// Whose face is on the record that turns while one hears a song.
#pragma once
#include "content/icon.h"
#include "core/quorvel.h"
#include "engine/objects/component.h"

namespace quorvel {

class SongDiscAvatar : public Component {
 public:
  static inline Ref<SongDiscAvatar> ins;
  Icon getAvatar(const std::string& songId) const;  // the first one for a song that the list does not know

 private:
  void Created() override { ins = this; }

  std::vector<std::string> listId;  // parts of songs' ids
  std::vector<Icon> listAvatar;     // in the same order

  FIELDS(SongDiscAvatar, Component, listId, listAvatar)
};

}  // namespace quorvel
