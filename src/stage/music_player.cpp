#include "stage/music_player.h"

#include "core/debug_log.h"
#include "core/step_routine_runner.h"
#include "core/values/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/store/files.h"
#include "stage/map_data.h"
#include "stage/sound_delay.h"

namespace quorvel {

REGISTER(MusicPlayer, Play, Pause, ChangeTime, ChangePlaybackSpeed)

void MusicPlayer::Created() {
  instrumentalSource = Object::Make("Instrumental", &Owner()).Add<AudioSource>();
  voicesSource = Object::Make("Voices", &Owner()).Add<AudioSource>();
  ApplyVolume();
  SettingController::volumeChanged.Add(*this, [this] { ApplyVolume(); });
  DebugLog::Log("Init audio source");
}

// ---- files ----

static ClipPtr DecodeFile(const std::filesystem::path& path) {
  auto bytes = ReadFile(path);
  if (!bytes) throw std::runtime_error("there is no file " + path.string());
  const auto kept = std::make_shared<const std::string>(std::move(*bytes));
  return DecodeSound(*kept, kept);
}

// A downloaded track comes before one that the game brought along.
static Background<ClipPtr> LoadTrack(const std::string& fileId) {
  DebugLog::Log("load from directory :: path :: ", fileId);
  return InBackground([name = fileId + ".mp3", folder = DataFolder() / "MusicData"] {
    if (!IsFileName(name)) throw std::runtime_error("no name for a file: " + name);
    if (std::filesystem::exists(folder / name)) return DecodeFile(folder / name);
    const OpenFile file = Assets::Open("MusicData/" + name);
    return DecodeSound(file, file.keeper);
  });
}

static Background<ClipPtr> LoadTrackAt(const std::string& path) {
  return InBackground([path] { return DecodeFile(path); });
}

// ---- loading ----

void MusicPlayer::Begin(bool hasVocal) {
  Dispose();
  hasVocal_ = hasVocal;
  isLoadCompleteRaised = false;
}

void MusicPlayer::LoadSongAudio(const Song& song, const ClipPtr& clip, const ClipPtr& voices) {
  DebugLog::Log("Play ", song.id, " with music of the player's choice");
  Begin(bool(voices));
  instrumentalSource->SetClip(clip);
  voicesSource->SetClip(voices);
  OnClipLoaded();
}

void MusicPlayer::LoadSongAudio(const Song& song, Ref<MapData> map) {
  if (!map || !map->musicInst) {
    Begin(song.hasVocal);
    std::optional<Track> voices;
    if (hasVocal_) voices = LoadTrack(song.GetVoicesFileName());
    load_ = StepRoutineRunner::Instance().Run(TakeFiles(LoadTrack(song.GetInstFileName()), voices));
    return;
  }
  Begin(song.hasVocal && map->musicVoice);
  load_ = StepRoutineRunner::Instance().Run(TakeClips(map->musicInst, hasVocal_ ? map->musicVoice : nullptr));
}

void MusicPlayer::LoadCloudSongAudio(const Song& song) {
  auto load = song.HasCustomInstAudio() ? LoadTrackAt : LoadTrack;
  Begin(song.hasVocal);
  std::optional<Track> voices;
  if (hasVocal_) voices = load(song.GetVoicesFileName());
  load_ = StepRoutineRunner::Instance().Run(TakeFiles(load(song.GetInstFileName()), voices));
}

Answer<double> MusicPlayer::LengthOfFiles(Song song) {
  auto load = song.HasCustomInstAudio() ? LoadTrackAt : LoadTrack;
  std::vector<Track> tracks{load(song.GetInstFileName())};
  if (song.hasVocal) tracks.push_back(load(song.GetVoicesFileName()));
  for (auto& track : tracks) co_await Done(track);
  try {
    for (auto& track : tracks) track.Result();
    co_return tracks.front().Result()->Length();
  } catch (const std::exception& error) {
    LogError(song.id + " has no music: " + error.what());
    co_return 0;
  }
}

// Whoever asked for the song is still busy with it in this frame. The shared runner waits, because a stage's
// video may be hidden until the song starts.
Routine MusicPlayer::TakeClips(ClipPtr instrumental, ClipPtr voices) {
  co_await NextFrame();
  instrumentalSource->SetClip(instrumental);
  voicesSource->SetClip(voices);
  OnClipLoaded();
}

Routine MusicPlayer::TakeFiles(Track instrumental, std::optional<Track> voices) {
  co_await Done(instrumental);
  if (voices) co_await Done(*voices);
  try {
    instrumentalSource->SetClip(instrumental.Result());
    if (voices) voicesSource->SetClip(voices->Result());
  } catch (const std::exception& error) {
    Fail(error.what());
    co_return;
  }
  OnClipLoaded();
}

bool MusicPlayer::IsReadyToPlay() const {
  return instrumentalSource->GetClip() && (!hasVocal_ || voicesSource->GetClip());
}

void MusicPlayer::OnClipLoaded() {
  if (isLoadCompleteRaised || !IsReadyToPlay()) return;
  isLoadCompleteRaised = true;
  DebugLog::Log("Load song complete");
  onLoadMusicCompleted();
}

void MusicPlayer::Fail(const std::string& reason) {
  isLoadCompleteRaised = true;
  LogError("The song cannot be played: " + reason);
  onLoadMusicError();
}

void MusicPlayer::Dispose() {
  if (load_) load_->Stop();
  instrumentalSource->SetClip(nullptr);
  voicesSource->SetClip(nullptr);
}

// ---- playing ----

void MusicPlayer::Play() {
  instrumentalSource->HeardAfter(SoundDelay());
  voicesSource->HeardAfter(SoundDelay());
  instrumentalSource->Play();
  if (GetTime() == 0) voicesSource->SetTime(0);
  PlayVoices();
}

// They may end before the song does. Then they must not begin anew.
void MusicPlayer::PlayVoices() {
  if (voicesSource->Time() < voicesSource->Length()) voicesSource->Play();
}

void MusicPlayer::Pause() {
  instrumentalSource->Pause();
  voicesSource->Pause();
}

void MusicPlayer::ChangeTime(float seconds) {
  instrumentalSource->SetTime(seconds);
  voicesSource->SetTime(seconds);
  if (instrumentalSource->IsPlaying()) PlayVoices();
}

void MusicPlayer::ChangePlaybackSpeed(float speed) {
  instrumentalSource->SetPitch(speed);
  voicesSource->SetPitch(speed);
}

float MusicPlayer::GetTime() const { return float(instrumentalSource->Time()); }
float MusicPlayer::GetLength() const { return float(instrumentalSource->Length()); }

void MusicPlayer::SetVolume(bool voices, float volume) {
  (voices ? voicesVolume_ : instrumentalVolume_) = volume;
  ApplyVolume();
}

void MusicPlayer::ApplyVolume() {
  instrumentalSource->SetVolume(SettingController::CurrentVolume * instrumentalVolume_);
  voicesSource->SetVolume(SettingController::CurrentVolume * voicesVolume_);
}

}  // namespace quorvel
