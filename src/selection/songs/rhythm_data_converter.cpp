#include "selection/songs/rhythm_data_converter.h"

#include "ads/analytics.h"
#include "catalogue/asset_delivery_download.h"
#include "catalogue/level_controller.h"
#include "charts/heard_chart.h"
#include "content/gallery_utils.h"
#include "content/look_kinds.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "engine/objects/background.h"
#include "engine/store/files.h"
#include "engine/web/web.h"
#include "selection/looks/character_select.h"
#include "selection/songs/tapped_song.h"
#include "ui/popups/alpha_loading.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(RhythmDataConverter, StartLoadData)

static constexpr float overlayTime = 0.5f;

// ---- the file ----

void RhythmDataConverter::StartLoadData() {
  if (!FileDialog::IsAvailable())
    return ToastTranslated("Files cannot be picked here: the program zenity or kdialog is missing.");
  if (!isBusy_) Run(Load());
}

Routine RhythmDataConverter::Load() {
  isBusy_ = true;
  const FileDialog::Files files = co_await FileDialog{Translated("Choose a song"), "audio/*"}.Ask();
  if (!files.empty()) {
    title_ = files.front().stem().string();
    AlphaLoading::Instance().StartLoading(overlayTime);
    audioClip = co_await LoadAudioClip(GalleryUtils::AddressOf(files.front()));
    co_await AnalyzeAudio();
  }
  isBusy_ = false;
}

static ClipPtr Decode(const std::string& url, std::string downloaded) {
  const std::string onDevice = "file://";
  if (url.starts_with(onDevice)) {
    const std::filesystem::path path = UnescapeUrl(url.substr(onDevice.size()));
    (void)std::filesystem::file_size(path);  // throws when it has gone since it was picked
    return DecodeSoundFile(path);
  }
  const auto file = std::make_shared<const std::string>(std::move(downloaded));
  return DecodeSound(*file, file);
}

// For the player, in English.
static const std::string unplayable = "This song cannot be played.";
static std::string WhyNot(const std::exception& error) {
  if (dynamic_cast<const NoRoom*>(&error)) return unplayable;
  if (dynamic_cast<const std::filesystem::filesystem_error*>(&error)) return unplayable;
  if (dynamic_cast<const SoundTooLong*>(&error)) return "This song is too long: 20 minutes are the most.";
  if (dynamic_cast<const SoundCutOff*>(&error))
    return "The end of this song is missing. Copy or download it once more.";
  if (dynamic_cast<const SoundOfOtherKind*>(&error))
    return "This kind of file cannot be played here. MP3, Ogg and WAV can.";
  return "There is no sound in this file.";
}

Answer<ClipPtr> RhythmDataConverter::LoadAudioClip(std::string url) {
  whyNot_ = unplayable;
  std::string downloaded, fault;
  if (!url.starts_with("file://")) {
    const auto answer = WebClient::The().Send({.url = url, .timeout = 0});
    co_await Until([transfer = answer.get()] { return transfer->outcome != Outcome::running; });
    if (answer->outcome != Outcome::ok) fault = answer->error;
    downloaded = std::move(answer->body);
  }
  if (fault.empty()) {
    const auto clip = InBackground([url, downloaded] { return Decode(url, downloaded); });
    co_await Done(clip);
    try {
      co_return clip.Result();
    } catch (const std::exception& error) {
      fault = error.what();
      whyNot_ = WhyNot(error);
    }
  }
  Log("File load error.\n" + fault);
  co_return nullptr;
}

// ---- what is heard in it ----

namespace {
struct Heard {
  Rhythm rhythm;
  std::vector<TextPtr> charts;  // by difficulty
  std::string whyNot;           // nobody can sing to it
};
}  // namespace

static const char* WhyNot(const Rhythm& rhythm, double length) {
  constexpr double twoTurns = 12;  // seconds: the opponent's comes first
  if (rhythm.onsets.empty()) return "This song is silent.";
  return length < twoTurns ? "This song is too short to sing to it." : "This song has no beat to sing to.";
}

static Heard Listen(const Clip& clip, const std::string& title) {
  Heard heard{FindRhythm(clip), {}, {}};
  bool hasNotes = false;
  for (const Difficulty difficulty :
       {Difficulty::easy, Difficulty::normal, Difficulty::hard, Difficulty::hell}) {
    ChartSong chart = HeardChart(heard.rhythm, clip.Length(), difficulty);
    chart.song = title;
    for (auto& section : chart.sections)
      hasNotes |= section.mustHitSection && !section.sectionNotes.entries.empty();
    heard.charts.push_back(std::make_shared<TextAsset>());
    heard.charts.back()->name = title;
    heard.charts.back()->text = ChartJsonWriter(chart).Text();
  }
  if (!hasNotes) heard.whyNot = WhyNot(heard.rhythm, clip.Length());
  return heard;
}

Routine RhythmDataConverter::AnalyzeAudio() {
  AlphaLoading::Instance().StartLoading(overlayTime);
  if (audioClip) {
    const auto listening = InBackground([clip = audioClip, title = title_] { return Listen(*clip, title); });
    co_await Done(listening);
    Heard& heard = listening.Result();
    rhythmData = std::move(heard.rhythm);
    charts_ = std::move(heard.charts);
    whyNot_ = std::move(heard.whyNot);
  }
  AlphaLoading::Instance().EndLoading(overlayTime);
  if (!whyNot_.empty()) {
    LogError("The player's music " + title_ + " is not played: " + whyNot_);
    ToastTranslated(whyNot_);
    co_return;
  }
  Log("Onset count " + std::to_string(rhythmData.onsets.size()));
  AudioManager2::Instance().PlaySFX("confirmMenu");
  CharacterSelect::Open([self = Ref<RhythmDataConverter>(this)] {
    if (self) self->ShowRewardedAdThenStart();
  });
  Analytics::SendDesignEvent("DataConvert:end-load-data");
}

// ---- singing to it ----

// The one that the player has chosen, or any: some would have to be fetched, and there may be no connection.
SongPtr RhythmDataConverter::StageSong() const {
  const LookKind& stage = LookKind::Of(Look::stage);
  const auto& songs = LevelController::ins->songs;
  if (stage.IsCustomInUse())
    if (SongPtr chosen = songs.GetSongOfAnyMode(stage.InUse())) return chosen;
  SongPtr song = songs.SetRandomSong();
  constexpr int tries = 100;
  for (int i = 0; i < tries && song && !AssetDeliveryDownload::Instance().CanBeHad({.song = song}); ++i)
    song = songs.SetRandomSong();
  return song;
}

void RhythmDataConverter::ShowRewardedAdThenStart() { StartCustomGame(GameMode::FreePlay, false); }

// The ad comes when the stage is there, so that nobody watches one for nothing.
void RhythmDataConverter::StartCustomGame(GameMode mode, bool isTryWeek) {
  const auto& level = *LevelController::ins;
  const SongPtr stage = StageSong();
  if (!stage) return LogError("There is no song whose stage could be lent");
  Play play = level.MakePlay(stage, mode, level.gameDifficultMode);
  play.isTryWeek = isTryWeek;
  play.BringMusic(title_, Translated("Your music"), audioClip, nullptr, charts_);
  const auto countStart = [] {
    Analytics::SendDesignEvent("DataConvert:start-game");
    return true;
  };
  TappedSong{{.play = play}, WayIn{.price = {}, .reason = "own music", .open = countStart}}.Sing(*this);
}

}  // namespace quorvel
