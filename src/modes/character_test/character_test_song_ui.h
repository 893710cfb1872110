// Songs to try singers with.
#pragma once
#include "selection/songs/song_ui.h"

namespace quorvel {

// Of one singer: what is opened for them stays closed for all others.
class CharacterTestSongUI : public SongUI {
 public:
  void SetCurrentCharacter(const std::string& id) { currentCharacter_ = id; }  // before SetInfo
  void SetInfo(const SongPtr& of) override;
  quorvel::Play MakePlay() const override;

 private:
  SongUnlock Lock() const override { return {song, currentCharacter_}; }
  std::string CountsAdsAs() const override { return "CharacterTest:WatchAds:" + currentCharacter_ + ":"; }

  std::string currentCharacter_;

  FIELDS(CharacterTestSongUI, SongUI)
};

// Of the opponent that each song has, with all that is sung.
class CharacterTestSongUIV2 : public SongUI {
  quorvel::Play MakePlay() const override;

  FIELDS(CharacterTestSongUIV2, SongUI)
};

}  // namespace quorvel
