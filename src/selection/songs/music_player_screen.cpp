#include "selection/songs/music_player_screen.h"

#include <fmt/format.h>

#include <algorithm>

#include "catalogue/level_controller.h"
#include "content/web_http_client.h"
#include "core/random_utils.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/assets/prepare.h"
#include "engine/motion/tween.h"
#include "engine/objects/background.h"
#include "engine/widgets/late_picture.h"
#include "selection/songs/song_disc_avatar.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(MusicPlayerScreen, OnClickButtonPlay, OnClickButtonPause, OnClickButtonNext, OnClickButtonPrevious,
         OnClickButtonRandomMusic, OnClickButtonRepeatMusic, OnSongProgressChanged, OnClickButtonHide,
         OnClickButtonShow, Hide)

// Those of the game's own songs lie among its files, all others on a server.
static std::string OwnPreview(const Song& song) { return "Audio/previews/" + song.GetFileId(); }
static bool IsOwn(const Song& song) { return Assets::Has(OwnPreview(song) + ".ogg"); }

bool MusicPlayerScreen::Has(const Song& song) { return IsOwn(song) || !song.MusicPreviewAssetUrl().empty(); }

SongPtrs MusicPlayerScreen::Playlist() {
  SongPtrs songs = LevelController::ins->listSong();
  std::erase_if(songs, [](auto& song) { return !Has(*song); });
  return songs;
}

void MusicPlayerScreen::Started() {
  audioSource->SetVolume(SettingController::CurrentVolume);
  SettingController::volumeChanged.Add(this,
                                       [this] { audioSource->SetVolume(SettingController::CurrentVolume); });
  ShowChoices();
}

void MusicPlayerScreen::Disabled() {
  if (currentSong) Hide();
}

// ---- one song ----

void MusicPlayerScreen::Play(const SongPtr& song) {
  if (song == currentSong) return;
  if (!currentSong) AudioManager2::Instance().PauseBGM();
  AudioManager2::isMusicPlayerPlaying = true;
  currentSong = song;
  isPaused_ = false;
  audioSource->Stop();
  audioSource->SetClip(nullptr);  // nothing counts until the new one has come
  isPlaying = false;
  if (!btnShow->IsActive()) container->SetActive(true);
  btnPause->SetActive(true);
  btnPlay->SetActive(false);
  songNameTxt->SetText(song->songName);
  LatePicture::Show(*discImage, SongDiscAvatar::ins->getAvatar(song->id).name);
  ShowTime(0);
  if (loadRoutine) loadRoutine->Stop();
  loadRoutine = Run(Load(song));
  changed();
}

void MusicPlayerScreen::Toggle(const SongPtr& song) {
  if (song == currentSong) return Hide();
  OnClickButtonShow();
  Play(song);
}

static ClipPtr Decoded(const std::string& file) {
  try {
    return DecodeSound(file);
  } catch (const std::exception& error) {
    LogWarning(std::string("a preview cannot be played: ") + error.what());
    return nullptr;
  }
}

static Answer<ClipPtr> Fetch(std::string address) {
  Routine request = WebHttpClient::GetFile(address);
  std::string file;
  while (co_await request.Next())
    if (auto whole = request.Item<HttpSuccessResult>()) file = whole->text;
  if (file.empty()) co_return nullptr;
  Background<ClipPtr> clip = InBackground([file] { return Decoded(file); });
  co_await Done(clip);
  co_return clip.Result();
}

Routine MusicPlayerScreen::Load(SongPtr song) {
  ClipPtr clip;
  if (IsOwn(*song)) {
    co_await Prepare({OwnPreview(*song)});
    clip = Assets::Load<Clip>(OwnPreview(*song));
  } else {
    clip = co_await Fetch(song->MusicPreviewAssetUrl());
  }
  if (!clip) co_return Fail();
  audioSource->SetClip(clip);
  songPlayProgress->to = float(clip->Length());
  SetPlaying(!isPaused_);
}

void MusicPlayerScreen::Fail() {
  ToastTranslated("No ads or network is not available, please try again later");
  Hide();
}

void MusicPlayerScreen::SetPlaying(bool playing) {
  isPlaying = playing;
  playing ? audioSource->Play() : audioSource->Pause();
  btnPlay->SetActive(!playing);
  btnPause->SetActive(playing);
}

void MusicPlayerScreen::Frame() {
  if (!isPlaying) return;
  const double second = audioSource->Time();
  ShowTime(float(second));
  if (second >= audioSource->Length() - 0.05) EndTrack();
}

void MusicPlayerScreen::ShowTime(float second) {
  songPlayProgress->Set(second, false);
  songTimeTxt->SetText(fmt::format("{:02}:{:02}", int(second) / 60, int(second) % 60));
}

void MusicPlayerScreen::EndTrack() {
  const int repeat = PlayerData::GetPlayRepeatMusicType();
  if (repeat == PLAY_REPEAT_ALL && Playlist().size() > 1) return Step(1);
  audioSource->SetTime(0);
  ShowTime(0);
  SetPlaying(repeat != PLAY_REPEAT_NONE);
}

void MusicPlayerScreen::Hide() {
  if (loadRoutine) loadRoutine->Stop();
  isPlaying = false;
  audioSource->Stop();
  container->SetActive(false);
  btnShow->SetActive(false);
  AudioManager2::isMusicPlayerPlaying = false;
  if (currentSong) AudioManager2::Instance().PlayBGM();
  currentSong = nullptr;
  changed();
}

// ---- its buttons ----

static constexpr float slide = 0.3f;  // seconds

void MusicPlayerScreen::OnClickButtonHide() {
  const float away = -10 - container->Anchored()->Area().width;
  btnShow->SetActive(true);
  Tweens::Finish(container);
  MoveXTo(container, away, slide).Ended(this, [this] { container->SetActive(false); });
}

void MusicPlayerScreen::OnClickButtonShow() {
  btnShow->SetActive(false);
  Tweens::Finish(container);
  if (currentSong) container->SetActive(true);
  MoveXTo(container, 0, slide);
}

void MusicPlayerScreen::OnClickButtonPlay() {
  if (!currentSong) return PlayAny();
  isPaused_ = false;
  if (audioSource->GetClip()) SetPlaying(true);
}

void MusicPlayerScreen::OnClickButtonPause() {
  isPaused_ = true;
  SetPlaying(false);
}

void MusicPlayerScreen::Step(int by) {
  if (PlayerData::IsPlayRandomMusic()) return PlayAny();
  const SongPtrs songs = Playlist();
  if (songs.empty()) return;
  const int count = int(songs.size()), at = int(std::ranges::find(songs, currentSong) - songs.begin());
  const int from = at < count ? at : by > 0 ? -1 : 0;  // without a song: the first one, or the last
  Play(songs[std::size_t((from + by + count) % count)]);
}

void MusicPlayerScreen::PlayAny() {
  SongPtrs songs = Playlist();
  std::erase(songs, currentSong);
  if (!songs.empty()) Play(RandomUtils::PickRandom(songs));
}

void MusicPlayerScreen::OnSongProgressChanged(float second) {
  audioSource->SetTime(std::clamp(double(second), 0.0, std::max(audioSource->Length() - 0.4, 0.0)));
}

void MusicPlayerScreen::OnClickButtonRandomMusic() {
  PlayerData::SetPlayRandomMusic(!PlayerData::IsPlayRandomMusic());
  ShowChoices();
}

void MusicPlayerScreen::OnClickButtonRepeatMusic() {
  PlayerData::SetPlayRepeatMusicType((PlayerData::GetPlayRepeatMusicType() + 1) % 3);
  ShowChoices();
}

void MusicPlayerScreen::ShowChoices() {
  constexpr Color off{0.5f, 0.5f, 0.5f}, on{1, 1, 1};
  const int repeat = PlayerData::GetPlayRepeatMusicType();
  btnRandomImage->color = PlayerData::IsPlayRandomMusic() ? on : off;
  btnRepaeatImage->color = repeat == PLAY_REPEAT_NONE ? off : on;
  repeatTypeTxt->SetText(repeat == PLAY_REPEAT_ONE ? "1" : "");
}

}  // namespace quorvel
