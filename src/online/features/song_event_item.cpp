/*
 * Shows one song of an event as playable, locked or finished, and reports a tap on it together
 * with whether its reward can still be earned.
 */
#include "online/features/song_event_item.h"

#include "engine/draw/label.h"

namespace quorvel {

REGISTER(SongEventItem, OnClickPlay)

void SongEventItem::Show(const SongEvent& event, bool isLast, bool playable) {
  song = event;
  title->SetText(song.songName);
  coins->SetText("+" + std::to_string(song.coin));
  // A song with 0 coins hides the reward, although its text reads "+0".
  reward->SetActive(song.coin > 0 && !song.Finished());
  singer->SetActive(!song.rewardCharacter.IsDefault() && !song.Finished());
  received->SetActive(song.Finished());
  replay->SetActive(song.Finished());
  nextSong->SetActive(!isLast);
  locked->SetActive(!playable);
  play->Owner().SetActive(playable && !song.Finished());
}

void SongEventItem::OnClickPlay() {
  if (OnPlaySongEvent) OnPlaySongEvent(song.identifier, !song.Finished());
}

}  // namespace quorvel
