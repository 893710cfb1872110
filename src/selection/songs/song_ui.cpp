/*
 * Draws one row of a song list and decides what a tap on it leads to. SetInfo fills the row for a
 * song, and ShowState redraws what depends on lock, file, score, favourite and drawer. A tap goes
 * through Play, which opens a link, refuses, sings or offers the song for coins or an ad. Singing
 * passes through StartPlay with a TappedSong, while callbacks that may come late hold a Ref to the
 * row and compare its song before they redraw it.
 */
#include "selection/songs/song_ui.h"

#include <fmt/ranges.h>

#include <algorithm>

#include "ads/analytics.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "core/common_utils.h"
#include "core/format.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "economy/song_unlock.h"
#include "engine/assets/assets.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "engine/motion/tween.h"
#include "engine/widgets/late_picture.h"
#include "selection/looks/look_lists.h"
#include "selection/songs/medals.h"
#include "selection/songs/music_player_screen.h"
#include "ui/popups/common_popup.h"
#include "ui/popups/toast_manager.h"
#include "ui/scenes/screens.h"

namespace quorvel {

REGISTER(SongUI, Play, OnBtnPlayClick, OnClickMore, OnClickPreviewSong)

static PicturePtr Drawn(const std::string& name) { return Assets::Load<Picture>("ui/" + name); }
static GameMode Mode() { return LevelController::ins->gameMode(); }

// Where it is sung, how fast it is, and how hard, if the catalogue says so.
static std::string AboutSong(const Song& song) {
  // Values of 0 are left out. A bpm of 150 and a maxPP of 80 add "♩150" and "Level 8" to the
  // singer.
  std::string text = Translated(song.singer);
  if (song.bpm > 0) text += Format(" · ♩{0}", song.bpm);
  if (song.maxPP > 0) text += " · " + Translated("Level {0}", song.maxPP / 10);
  return text;
}

// Whoever has just won it there wonders why it has a price here.
static bool IsFreeInStory(const Song& song) {
  return Of(Mode()).isFree && LevelController::ins->weeks.IsWeekUnlocked(GameMode::StoryMode, song.week);
}

static std::string TitleOf(const Song& song, const std::string& indexText) {
  // In debug mode the name follows its number, as in "12.Name", and an ad goes without its tag.
  if (PlayerData::IsDebugMode) return indexText + "." + song.songName;
  return song.songType == SongType::ADS ? "<color=#0F7F92>[ADS]</color>" + song.songName : song.songName;
}

void SongUI::SetInfo(const SongPtr& of) {
  // RefreshCellView runs all of this again for the same song. The owner has to set indexText,
  // onMore and drawer beforehand, as they are read here and in ShowState.
  song = of;
  indexTxt->SetText(indexText);
  songNameTxt->SetText(TitleOf(*song, indexText));
  weekTxt->SetText(std::to_string(song->week));
  const bool isInWeek =
      song->week > 0 && song->songType != SongType::ADS;  // the lesson comes before all weeks
  weekTxt->Owner().Parent()->SetActive(isInWeek);
  LatePicture::Show(*icon, song->opCharacterIcon.name);
  // A short list marks nothing as new: if the limit is 10, a list of 10 songs has no marks and one
  // of 11 may have them.
  const bool isAnyOld = std::ssize(LevelController::ins->listSong()) > GameConfig.NUM_SONGS_NEW_IN_LIST;
  gNewIcon->SetActive(isAnyOld && song->IsNew());
  btnPreviewMusic->SetActive(CanBeHeard());
  const bool isHeard = MusicPlayerScreen::ins && MusicPlayerScreen::ins->Current() == song;
  previewIcon->picture = Drawn(isHeard ? "icons/stop" : "icons/sound");
  ShowState();
}

// Not every list has a player beside it.
bool SongUI::CanBeHeard() const {
  const auto player = MusicPlayerScreen::ins;
  // A player on another page does not count, so both have to hang under the same one.
  const bool isHere = player && player->Owner().InParents<Page>() == Owner().InParents<Page>();
  return isHere && GameConfig.SONG_MUSIC_PREVIEW_ENABLE >= 1 && MusicPlayerScreen::Has(*song);
}

// What tells songs apart at a glance: colour and sign of the button, price or grade, the heart.
void SongUI::ShowState() {
  const bool isAd = song->songType == SongType::ADS;
  // An ad counts as open and as present, so neither its lock nor its file is asked about.
  const bool isOpen = isAd || IsOpen();
  // Built by hand and not by MakePlay, so the switches in the drawer do not change how the row
  // looks.
  const quorvel::Play play{.song = song, .difficulty = LevelController::ins->gameDifficultMode};
  const bool isHere = isAd || AssetDeliveryDownload::Instance().IsOnDevice(play);
  mainBackground->picture = Drawn(!isOpen ? "kit/row.locked" : drawer ? "kit/row.on" : "kit/row");
  playBackground->picture = Drawn(!isOpen ? "kit/key.plain" : isHere ? "kit/key.go" : "kit/key.blue");
  playIcon->picture = Drawn(isAd      ? "icons/link"
                            : !isOpen ? "icons/lock"
                            : isHere  ? "icons/play"
                                      : "icons/download");
  const bool hasScore = isOpen && Mode() != GameMode::TwoVimmer;  // a closed song has its price there
  highScore->RefreshInfo(Mode(), hasScore ? song->id : "");
  // ShowMedal is asked only for an open song, and its answer decides whether the image shows.
  // HasMedal reads that same state later.
  ratingImage->Owner().SetActive(isOpen && ShowMedal(*ratingImage, *song));
  favoriteStar->Owner().SetActive(PlayerData::IsFavoriteSong(Mode(), song->id));
  // OnClickMore calls onMore without a check, so the button has to stay hidden while there is
  // none.
  btnMore->SetActive(onMore && isOpen && !isAd);
  moreIcon->Owner().rotation = drawer ? 180 : 0;
  unlockByCoinObject->SetActive(!isOpen);
  if (!isOpen) ShowPrice();
  singerTxt->SetText(!isOpen && IsFreeInStory(*song) ? Translated("Always free in the story")
                                                     : AboutSong(*song));
}

void SongUI::ShowPrice() {
  const SongUnlock lock = Lock();
  // A song that takes neither coins nor ads shows a gift and no number. Where both are taken,
  // coins win: a price of 500 shows "500", while a song for ads alone with 3 left shows "x3".
  const bool isPrize = !lock.TakesCoins() && !lock.TakesAds();
  priceIcon->picture = Drawn(isPrize ? "icons/gift" : lock.TakesCoins() ? "icons/coin" : "icons/video");
  numCoinNeedText->SetText(isPrize             ? ""
                           : lock.TakesCoins() ? std::to_string(song->GetCoinToUnlock())
                                               : "x" + std::to_string(lock.AdsLeft()));
}

void SongUI::SetRating(RatingLevel rating) {
  ratingImage->Owner().SetActive(rating != RatingLevel::None);
  // With no grade there is no picture to load, so the hidden image keeps its old one.
  if (rating == RatingLevel::None) return;
  ratingImage->picture = Drawn("ratings/" + std::string(NameOf(rating)));
  CommonUtils::SetImageAlpha(*ratingImage, 1);
}

static void PlayOf(const std::vector<ClipPtr>& sounds, RatingLevel rating) {
  // The lists begin with grade 1, so grade 3 plays place 2. Grade 0 would wrap round to the
  // largest size_t, which the check below refuses just as it does a grade without a sound.
  const auto place = std::size_t(rating) - 1;
  if (place < sounds.size()) AudioManager2::Instance().PlaySFX(sounds[place]);
}

// The row gives way, and stars fly.
void SongUI::DisplayRatingAnimation(std::function<void()> callback, RatingLevel rating) {
  SetRating(rating);
  // The medal starts at three times its size and shrinks to 1 in 0.35 seconds. The second sound,
  // the jolt of the row, the stars and the callback wait until it has landed.
  ratingImage->Owner().scale = {3, 3};
  PlayOf(ratingSoundIn, rating);
  Sequence(this).Then(ScaleTo(ratingImage, 1, 0.35f).With(Ease::inSine)).Call([this, rating, callback] {
    PlayOf(ratingSoundOut, rating);
    PunchPosition(mainBackground, {0, -14}, 0.4f, 12);
    if (rating != RatingLevel::Bad) ratingStars->Play();
    callback();
  });
}

// ---- its buttons ----

void SongUI::toggleLikeSong() {
  PlayerData::SetFavoriteSong(Mode(), song->id, !PlayerData::IsFavoriteSong(Mode(), song->id));
  ShowState();
}

void SongUI::OnClickPreviewSong() {
  if (auto player = MusicPlayerScreen::ins) player->Toggle(song);
}

void SongUI::OnClickCustomSongOptionPopup() { Screens::Open("song-options", song->id); }

// ---- the tap ----

void SongUI::OnBtnPlayClick() {
  // Told before anything is decided, so the owner hears of the tap even if the song turns out to
  // be refused, closed or a link.
  if (onClickSong) onClickSong();
  constexpr float squeeze = 0.2f;
  // Ends a squeeze that is still running, so that two quick taps do not pull at the same label
  // together.
  Tweens::Finish(songNameTxt);
  Sequence(songNameTxt)
      .Then(ScaleTo(songNameTxt, {1.5f, 0.2f}, squeeze).With(Ease::inOutBounce))
      .Then(ScaleTo(songNameTxt, 1, squeeze).With(Ease::inOutBounce));
  Play();
}

void SongUI::Play() {
  // The order matters: an ad has no play to start, and a song that the mode cannot play is refused
  // before anyone is offered to pay for it.
  if (song->songType == SongType::ADS) return OpenLink();
  if (Refuses()) return;
  IsOpen() ? StartPlay({{.play = MakePlay()}}) : OfferToUnlock();
}

bool SongUI::Refuses() const {
  if (!song->IsSkippedInMode(Mode())) return false;
  ToastManager::Instance().showToast(
      Mode() == GameMode::Online
          ? Translated("This song cannot be played in Online mode due to unbalanced note distribution.")
          : Translated("This song cannot be played in {0} mode.", NameOf(Mode())));
  return true;
}

void SongUI::OpenLink() const {
  // The order is the preference: the song's own link, then those of ads with the same weekId, then
  // the default. The search stops at the first one that opens, and the error is logged only if
  // none does.
  std::vector<std::string> links{song->songAdsUrl};
  if (auto ads = LevelController::ins->songDataAds)
    for (auto& other : ads->listSong)
      if (other.weekId == song->weekId) links.push_back(other.songAdsUrl);
  links.push_back(GameConfig.DEFAULT_SONG_ADS_TARGET_URL);
  if (!std::ranges::any_of(links, engine::OpenLink)) LogError(song->id + " leads nowhere");
}

// Open songs and those just offered both come through here, so a class that overrides it catches
// the two alike.
void SongUI::StartPlay(const TappedSong& tapped) { tapped.Sing(*this); }

// ---- a closed one ----

static std::string PriceText(const Song& song, const SongUnlock& lock) {
  // Coins give two paragraphs and ads one, so a song that takes both shows three with blank lines
  // between them.
  std::vector<std::string> ways;
  if (lock.TakesCoins())
    ways = {Translated("Light up this song for {0} coins?", song.GetCoinToUnlock()),
            Translated("One song in {0} has a price. Every song you win brings coins.",
                       GameConfig.NUM_SONG_BEFORE_SONG_MUST_UNLOCK_BY_COIN)};
  if (lock.TakesAds())
    ways.push_back(Translated("Each ad lets you sing it once.") + "\n" +
                   Translated("Ads until it is yours: {0}", lock.AdsLeft()));
  return fmt::format("{}", fmt::join(ways, "\n\n"));
}

void SongUI::OfferToUnlock() {
  const SongUnlock lock = Lock();
  // The play is made now and kept by the answers, so a later tap sings what the popup asked about,
  // even if the cell shows another song by then.
  auto sing = [self = Ref<SongUI>(this), play = MakePlay()](const WayIn& wayIn) {
    return [=] {
      CommonPopup::ins().Hide();
      if (self) self->StartPlay({{.play = play}, wayIn});
    };
  };
  CommonPopup::Answers answers;
  if (lock.TakesCoins()) answers.push_back({Translated("Yes"), sing(ForCoins())});
  if (lock.TakesAds()) answers.push_back({Translated("Watch an ad"), sing(ForAd())});
  // Checked before "No" is added, since after that the list is never empty.
  if (answers.empty()) return ToastTranslated(fromEvents);
  answers.push_back({Translated("No"), {}});
  CommonPopup::ins().Show(song->songName, PriceText(*song, lock), answers, true);
}

static void TellThatItIsOpen() {
  ToastTranslated("Unlocked successfully");
  AudioManager2::Instance().PlaySFX("unlock");
}

WayIn SongUI::ForCoins() {
  const SongUnlock lock = Lock();
  return {.price = lock.Price(), .reason = "song", .open = [self = Ref<SongUI>(this), lock, of = song] {
            // False means that nothing was opened by this call, so there is no message and the row
            // stays as it is.
            if (!lock.Open()) return false;
            TellThatItIsOpen();
            // The cell may be showing another song by now, and then it has nothing to redraw.
            if (self && self->song == of) self->RefreshCellView();
            return true;
          }};
}

std::string SongUI::CountsAdsAs() const { return Of(Mode()).adsCountedAs + std::string(":WatchAds:"); }

// Each ad lets the player sing once, and the last one opens the song for good.
WayIn SongUI::ForAd() {
  // The event's name is put together now, while the mode is still the one in which the ad was
  // offered.
  return {.open = [self = Ref<SongUI>(this), lock = Lock(), of = song, event = CountsAdsAs() + song->id] {
    const bool isOpened = lock.CountAd();
    if (isOpened) TellThatItIsOpen();
    // Sent for each ad that is watched, not just for the one that opens the song.
    Analytics::SendDesignEvent(event);
    if (self && self->song == of) self->RefreshCellView();
    // Says only whether the song is now open for good. WatchAd does not look at it and lets the
    // player sing either way.
    return isOpened;
  }};
}

}  // namespace quorvel
