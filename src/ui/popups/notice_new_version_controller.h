// Before a song is sung again or the next one begins: its week may have a newer version elsewhere.
#pragma once
#include <functional>

#include "catalogue/song.h"
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class NoticeNewVersionController : public Component {
 public:
  static inline Ref<NoticeNewVersionController> ins;

  static bool HasNewVersionOfSong(const Song& song) { return HasNewVersionOfWeek(song.weekId); }
  static bool HasNewVersionOfWeek(Id weekId);
  void CheckAndShowNewGameVersionPopup(const SongPtr& song, std::string newGameUrl,
                                       std::function<void()> onContinue);

 private:
  void Created() override { ins = this; }

  FIELDS(NoticeNewVersionController, Component)
};

}  // namespace quorvel
