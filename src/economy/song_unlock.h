// What opens a song that is still closed: coins or ads, as its kind of lock says.
//
//   SongUnlock lock(song);
//   if (!lock.IsOpen() && !lock.PayCoins()) ...  // not enough of them
#pragma once
#include "catalogue/song.h"

namespace quorvel {

class SongUnlock {
 public:
  explicit SongUnlock(SongPtr song);  // in the present mode

  bool IsOpen() const;
  bool TakesAds() const;
  bool TakesCoins() const;
  int AdsLeft() const;

  bool PayCoins() const;  // opens it; false: the player has too few
  bool CountAd() const;   // that was watched for it; true: it was the last one
 private:
  void Open() const;
  int AdsNeeded() const;

  SongPtr song_;
  GameMode mode_;
};

}  // namespace quorvel
