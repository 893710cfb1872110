// A row of an event: one of its songs, and what singing it earns.
#pragma once
#include "engine/widgets/button.h"
#include "online/client/server_events.h"

namespace engine {
class Label;
}

namespace quorvel {

class SongEventItem : public Component {
 public:
  void Show(const SongEvent& song, bool isLast, bool playable);
  void OnClickPlay();

  std::function<void(const std::string& songIdentifier, bool canGetReward)> OnPlaySongEvent;

 private:
  SongEvent song;

  Ref<Label> title, coins;
  Ref<Object> reward, singer;    // until they are earned
  Ref<Object> received, replay;  // afterwards
  Ref<Object> nextSong;          // leads the eye to the row below
  Ref<Object> locked;
  Ref<Button> play;

  FIELDS(SongEventItem, Component, title, coins, reward, singer, received, replay, nextSong, locked, play)
};

}  // namespace quorvel
