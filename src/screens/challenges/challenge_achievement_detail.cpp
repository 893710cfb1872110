/*
 * Shows one achievement of a challenge and starts its song. The page opens with its buttons
 * hidden, and the Show with two arguments must follow, because it sets the challenge and
 * achievement that Select and OnPlayButtonClicked read. The chosen way of singing is kept in
 * LevelController's gameModeChallenge, while the play itself is made as GameMode::Challenge.
 */
#include "screens/challenges/challenge_achievement_detail.h"

#include <algorithm>

#include "ads/ads_manager.h"
#include "ads/analytics_hub.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"
#include "selection/songs/tapped_song.h"

namespace quorvel {

REGISTER(ChallengeAchievementDetail, SelectNoteDownMode, SelectNoteUpMode, SelectTilesHopMode,
         SelectShootingGameMode, OnPlayButtonClicked)

void ChallengeAchievementDetail::Show(const std::string&) {
  for (auto& button : {playButton, noteDownButton, noteUpButton, tilesHopButton, shootingGameButton})
    button->SetActive(false);
}

void ChallengeAchievementDetail::Show(const ChallengePtr& challenge,
                                      const ChallengeAchievementPtr& achievement) {
  challenge_ = challenge;
  achievement_ = achievement;
  txtTitle->SetText(achievement->Title());
  txtDescription->SetText(achievement->Description());
  imgIcon->picture = achievement->songFilter.Icon().Picture();
  adsIcon->SetActive(achievement->IsPassedByAd(challenge->id));
  playButton->SetActive(bool(achievement->songFilter.GetSong()));  // a newer catalogue may lack it
  // The position in the list is the number of the difficulty, so the objects must stand in the
  // order of that enum.
  for (std::size_t i = 0; i < gameDificultModes.size(); ++i)
    gameDificultModes[i]->SetActive(Difficulty(i) == achievement->difficultMode);
  // The first way is chosen at the start, so an achievement must have at least one.
  Select(achievement->GameModes().front());
}

void ChallengeAchievementDetail::Select(GameMode mode) {
  LevelController::ins->gameModeChallenge = mode;
  const auto modes = achievement_->GameModes();
  for (auto& [button, way] : {std::pair(noteDownButton, GameMode::FreePlay),
                              {noteUpButton, GameMode::FreePlayNoteUp},
                              {tilesHopButton, GameMode::TilesHopFreePlay},
                              {shootingGameButton, GameMode::FreePlayShottingGame}}) {
    // A way that the achievement does not allow is hidden; of the others, the one that equals mode
    // wears the mark.
    button->SetActive(std::ranges::count(modes, way) > 0);
    button->Find("Chosen")->SetActive(way == mode);
  }
}

void ChallengeAchievementDetail::OnPlayButtonClicked() {
  Play play = LevelController::ins->MakePlay(achievement_->songFilter.GetSong(), GameMode::Challenge,
                                             achievement_->difficultMode);
  if (!play.song) return;
  // The errand travels with the play, so the result screen can tell which achievement the song was
  // for.
  play.errand = std::make_shared<ChallengeErrand>(challenge_, achievement_);
  TappedSong tapped{{.play = play}};
  if (achievement_->IsPassedByAd(challenge_->id)) {
    tapped.wayIn = WayIn{.open = [] { return true; }};  // for this one time
    AnalyticsHub::ChallengeEvents.OnWatchAdsToPlay(challenge_->id, achievement_->id);
  }
  const bool isBeginner =
      PlayerData::GetNumberTimePlayGame() < GameConfig.TIME_PLAY_GAME_SHOW_CHANGE_SCREEN_ADS;
  // Beginners go straight to the song, and so does a play that has its own wayIn; the others get
  // the ad between screens first.
  if (isBeginner || tapped.wayIn) return tapped.Sing(*this);
  // The page may be gone when the ad ends, so it is held by a Ref and checked, and tapped is
  // copied.
  AdsManager::Instance().ShowAdsAndLoading(false, [tapped, self = Ref<ChallengeAchievementDetail>(this)] {
    if (self) tapped.Sing(*self);
  });
}

}  // namespace quorvel
