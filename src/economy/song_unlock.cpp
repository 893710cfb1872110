/*
 * Answers whether a song is open and what would open it, and books the unlock. Progress is kept in
 * PlayerData: under mode and song id for everybody, or under song id and singer when singer_ is
 * set. CountAd records a watched ad and calls Open on the last one; for coins the caller passes
 * Open to a purchase, where its result decides whether the price is taken.
 */
#include "economy/song_unlock.h"

#include "catalogue/level_controller.h"
#include "core/values/game_static.h"
#include "core/values/player_data.h"

namespace quorvel {

SongUnlock::SongUnlock(SongPtr song) : song_(std::move(song)), mode_(LevelController::ins->gameMode()) {}

SongUnlock::SongUnlock(const Play& play) : song_(play.song), mode_(play.List().mode) {}

SongUnlock::SongUnlock(SongPtr song, std::string singer) : SongUnlock(std::move(song)) {
  singer_ = std::move(singer);
}

bool SongUnlock::IsOpen() const {
  // Enough watched ads open the song on their own, whether or not an unlock was saved.
  if (TakesAds() && AdsLeft() <= 0) return true;
  if (song_->IsOnline && song_->costAds == 0) return true;
  if (!singer_.empty()) return PlayerData::IsCharacterTestSongUnlocked(song_->id, singer_);
  return PlayerData::IsSongUnlockedForSong(mode_, {song_->id, song_->unlockType});
}

bool SongUnlock::TakesAds() const {
  return song_->unlockType == SongUnlockType::ALL || song_->unlockType == SongUnlockType::BY_ADS;
}
bool SongUnlock::TakesCoins() const {
  return GameConfig.IS_COIN_SYSTEM_ENABLED >= 1 &&
         (song_->unlockType == SongUnlockType::ALL || song_->unlockType == SongUnlockType::BY_COIN);
}

int SongUnlock::AdsNeeded() const {
  return song_->IsOnline ? song_->costAds : GameConfig.NUMBER_ADS_TO_UNLOCK_SONG;
}
int SongUnlock::AdsWatched() const {
  return singer_.empty() ? PlayerData::GetAdsSongWatched(mode_, song_->id)
                         : PlayerData::GetCharacterTestAdsSongWatched(song_->id, singer_);
}
// Below 0 when more ads were watched than are needed now, hence the test for <= 0 in IsOpen.
int SongUnlock::AdsLeft() const { return song_->unlock ? 0 : AdsNeeded() - AdsWatched(); }

Money SongUnlock::Price() const { return {Currency::coin, song_->GetCoinToUnlock()}; }

bool SongUnlock::CountAd() const {
  const int watched = AdsWatched() + 1;
  const bool isLast = watched >= AdsNeeded();
  // With three ads needed and two kept, Open still sees one left here and books the unlock; had
  // the third been saved before, it would return false and book nothing.
  if (isLast) Open();  // first: with all its ads watched it counts as open
  singer_.empty() ? PlayerData::SetAdsSongWatched(mode_, song_->id, watched)
                  : PlayerData::SetCharacterTestAdsSongWatched(song_->id, singer_, watched);
  return isLast;
}

bool SongUnlock::Open() const {
  if (IsOpen()) return false;
  singer_.empty() ? PlayerData::SetSongUnlocked(mode_, song_->id, 1)
                  : PlayerData::SetCharacterTestSongUnlocked(song_->id, singer_, 1);
  GameStatic::setLastSongsUnlock(song_->id);
  GameStatic::countTotalNumberSongUnlock();
  return true;
}

}  // namespace quorvel
