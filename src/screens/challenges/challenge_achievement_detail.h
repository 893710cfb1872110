// What a challenge asks for, and in which of its ways it is sung.
#pragma once
#include "achievements/challenge.h"
#include "core/modes.h"
#include "ui/scenes/screens.h"

namespace engine {
class Image;
class Label;
}  // namespace engine

namespace quorvel {

class ChallengeAchievementDetail : public Page {
 public:
  void Show(const std::string&) override;  // nothing to sing yet: whoever opens it says what it is about
  void Show(const ChallengePtr& challenge, const ChallengeAchievementPtr& achievement);

  void SelectNoteDownMode() { Select(GameMode::FreePlay); }
  void SelectNoteUpMode() { Select(GameMode::FreePlayNoteUp); }
  void SelectTilesHopMode() { Select(GameMode::TilesHopFreePlay); }
  void SelectShootingGameMode() { Select(GameMode::FreePlayShottingGame); }
  void OnPlayButtonClicked();

 private:
  void Select(GameMode mode);

  Ref<Label> txtTitle, txtDescription;
  Ref<Image> imgIcon;
  Ref<Object> adsIcon;  // passed by one, it takes another to be sung
  Ref<Object> playButton;
  Ref<Object> noteDownButton, noteUpButton, tilesHopButton, shootingGameButton;
  std::vector<Ref<Object>> gameDificultModes;  // easy, normal, hard, hell
  ChallengePtr challenge_;
  ChallengeAchievementPtr achievement_;

  FIELDS(ChallengeAchievementDetail, Page, txtTitle, txtDescription, imgIcon, adsIcon, playButton,
         noteDownButton, noteUpButton, tilesHopButton, shootingGameButton, gameDificultModes)
};

}  // namespace quorvel
