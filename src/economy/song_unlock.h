// What opens a song that is still closed: coins or ads, as its kind of lock says.
//
//   SongUnlock lock(song);
//   if (lock.TakesCoins()) Buy(lock.Price(), "song", [&] { return lock.Open(); });
#pragma once
#include "catalogue/play.h"
#include "economy/wallet.h"

namespace quorvel {

class SongUnlock {
 public:
  explicit SongUnlock(SongPtr song);      // in the list that is open
  explicit SongUnlock(const Play& play);  // in its own list
  // For one singer alone, where each is tried out with songs of their own.
  SongUnlock(SongPtr song, std::string singer);

  bool IsOpen() const;
  bool TakesAds() const;
  bool TakesCoins() const;
  int AdsLeft() const;

  Money Price() const;
  bool Open() const;     // false: it was open before
  bool CountAd() const;  // that was watched for it; true: it was the last one

 private:
  int AdsNeeded() const;
  int AdsWatched() const;

  SongPtr song_;
  std::string singer_;  // none: for everybody
  GameMode mode_;
};

}  // namespace quorvel
