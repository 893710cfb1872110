#include "online/features/cloud_song_start.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "charts/lanes.h"
#include "content/loading_text.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/local_file_system.h"
#include "engine/assets/prepare.h"
#include "online/client/application_server.h"
#include "stage/music_player.h"
#include "ui/popups/scene_loading.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

static Routine Fetch(CloudSongPtr song, Difficulty difficulty, std::shared_ptr<std::string> chart) {
  const auto text = co_await song->DownloadFiles(difficulty);
  if (text) *chart = *text;
}

// Whoever made it wrote its names, and all of them is to be read: behind a letter without a look, nothing is
// a tag.
static std::string WithoutTags(std::string text) {
  for (auto at = text.find('<'); at != text.npos; at = text.find('<', at + 1)) text.insert(at + 1, "\u200b");
  return text;
}

// What has really come, or one would wait at 99% for a server that has fallen silent.
static Routine ShowDownload(CloudSongPtr song, Difficulty difficulty) {
  const std::string what = Key(Translated("Downloading map"), " ", WithoutTags(song->DisplayName()), "...");
  for (float part = 0; (part = song->DownloadedPart(difficulty)) < 1; co_await NextFrame())
    LoadingText::Show(what + TextUtils::FormatPercent(int(part * 100)));
}

static Ref<LevelData> ReadChart(const CloudSongPtr& song, Difficulty difficulty, const std::string& text) {
  LevelData& chart = LevelController::ins->Owner().GetOrAdd<LevelData>();
  const Play play{.mode = GameMode::Cloud, .difficulty = difficulty};
  chart.InitCloudSong(play, text, song->GetChartPath(difficulty), song->identifier, song);
  chart.songName = WithoutTags(song->DisplayName());
  chart.singer = WithoutTags(song->OwnerDisplayName());
  return chart;
}

// A song that leaves the player nothing to sing before its music ends would win itself. Lanes from the fifth
// on belong to the other side, or to whom the stage gives them.
static bool HasNotesToSing(const LevelData& chart, double end) {
  return std::ranges::any_of(chart.boxes, [end](auto& note) {
    return note->IsInPlay() && (note->mustHitSection || note->note_id >= Lanes::count) &&
           note->start_time < end;
  });
}

static void TellServer(const CloudSong& song) {
  PlayedCloudSongRequest request;
  request.ownerId = song.playerId;
  request.songId = song.songId;
  request.identifier = song.identifier;
  ApplicationServerHost::Server().OnPlayedCloudSong(request);
}

static void Sing(SceneController& scene, const CloudSongPtr& song, const Ref<LevelData>& chart) {
  auto& level = *LevelController::ins;
  level.cloudSongLevelData = chart;
  level.selectedCloudSong = song;
  CloudSong logged = *song;
  logged.owner = song->OwnerDisplayName();  // players send their log to others
  Log("PLAY CLOUD SONG: " + ToJson(logged));
  TellServer(*song);
  AudioManager2::Instance().StopBGM();
  Play play = chart->play;
  play.song = chart->GetSong();
  play.from = SceneController::Here();
  scene.SingSong({.play = play});
}

Answer<CloudSongStart> SingCloudSong(CloudSongPtr song, Difficulty difficulty) {
  const Ref<SceneController> scene = World::The().ActiveScene().Get<SceneController>();
  if (!scene || scene->IsLeaving()) co_return CloudSongStart::stays;
  const auto text = std::make_shared<std::string>();
  auto& overlay = SceneLoading::Instance();
  overlay.StartLoading();
  const RoutineHandle files = scene->Run(Fetch(song, difficulty, text));
  const RoutineHandle pictures = scene->Run(Prepare({"scenes/" + std::string(Of(GameMode::Cloud).scene)}));
  const RoutineHandle shown = scene->Run(ShowDownload(song, difficulty));
  const bool isPatient = co_await overlay.WaitFor({files, pictures});
  if (shown) shown->Stop();
  if (!isPatient || text->empty()) {
    scene->StayHere();
    co_return isPatient ? CloudSongStart::notFetched : CloudSongStart::stays;
  }
  const Ref<LevelData> chart = ReadChart(song, difficulty, *text);
  const double end = co_await MusicPlayer::LengthOfFiles(*chart->GetSong());
  if (!HasNotesToSing(*chart, end)) {
    LocalFileSystem::DeleteDirectory(CloudSong::GetMusicDataFolder(song->identifier));  // to come anew
    scene->StayHere();
    co_return CloudSongStart::unplayable;
  }
  Sing(*scene, song, chart);
  co_return CloudSongStart::sings;
}

}  // namespace quorvel
