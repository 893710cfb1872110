// What opens a song that is still closed: coins or ads, as its kind of lock says.
//
//   SongUnlock lock(song);
//   if (lock.TakesCoins()) Buy(lock.Price(), "song", [&] { return lock.Open(); });
#pragma once
#include "catalogue/song.h"
#include "economy/wallet.h"

namespace quorvel {

class SongUnlock {
 public:
  explicit SongUnlock(SongPtr song);  // in the present mode

  bool IsOpen() const;
  bool TakesAds() const;
  bool TakesCoins() const;
  int AdsLeft() const;

  Money Price() const;
  bool Open() const;     // false: it was open before
  bool CountAd() const;  // that was watched for it; true: it was the last one

 private:
  int AdsNeeded() const;

  SongPtr song_;
  GameMode mode_;
};

}  // namespace quorvel
