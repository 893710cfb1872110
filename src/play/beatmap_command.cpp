/*
 * Adds a console command that turns a beatmap into a song folder and starts it in free play on the
 * stage of another song. The command checks its arguments at once and throws if they do not fit.
 * Then a routine lets the converter, the deleting and the decoding run in the background while a
 * loading sign shows. Level and scenes are touched after that wait, outside the background work.
 */
#include "play/beatmap_command.h"

#include <span>
#include <stdexcept>

#include "catalogue/level_controller.h"
#include "charts/beatmap_chart_converter.h"
#include "core/modes.h"
#include "core/step_routine_runner.h"
#include "core/texts/text_translator.h"
#include "engine/driver/console.h"
#include "engine/objects/background.h"
#include "engine/store/files.h"
#include "play/play_commands.h"
#include "ui/popups/small_loading_ui.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

namespace fs = std::filesystem;

namespace {
// Filled in the background and handed over whole. hitSounds stays null if the converter has left
// no file of voices.
struct ConvertedSong {
  std::string title, singer;
  ClipPtr music, hitSounds;
  TextPtr chart;
};
}  // namespace

static std::string Need(const std::string& path) {
  auto file = ReadFile(path);
  if (!file) throw std::runtime_error("there is no file " + path);
  return std::move(*file);
}

// Whatever an earlier version of the beatmap has left is replaced.
static ConvertedSong Converted(const fs::path& beatmap) {
  const std::string id = beatmap.stem().string();
  // This must come before remove_all. The stem of "...osu" is "..", and "beatmaps/.." would be the
  // data folder itself.
  if (!IsFileName(id)) throw std::runtime_error("its name cannot be that of a folder");  // as "...osu"
  const fs::path folder = DataFolder() / "beatmaps" / id;
  fs::remove_all(folder);
  BeatmapChartConverter converter(beatmap.string(), folder.string());
  const BeatmapReader& read = *converter.beatmap;
  const std::string title = read.Title.empty() ? id : read.Title;
  // With 1000 hit objects the flag for Convert is still true, with 1001 it is false.
  constexpr std::size_t mostMixed = 1000;  // they take 20 s, and twice as many some minutes
  if (!converter.Convert(title, id, read.HitObjects.size() <= mostMixed, 100, {}))
    throw std::runtime_error("it could not be turned into a song");
  ConvertedSong song{title, read.Artist, DecodeSoundFile(converter.files.instrumental), nullptr, nullptr};
  if (fs::exists(converter.files.voices)) song.hitSounds = DecodeSoundFile(converter.files.voices);
  song.chart = std::make_shared<TextAsset>();
  song.chart->name = id;
  song.chart->text = Need(converter.files.chart);
  return song;
}

static Routine ConvertAndPlay(std::string beatmap, SongPtr stage) {
  // The path is made absolute before the work starts, and the work owns its copy of it.
  const auto work = InBackground([path = fs::absolute(beatmap)] { return Converted(path); });
  SmallLoadingUI::Instance().ShowLoading(false);
  co_await Done(work);
  SmallLoadingUI::Instance().HideLoading();
  try {
    // An exception from here on is logged with the name of the beatmap and does not leave the
    // routine. The loading sign is hidden by then, so a failure leaves none behind.
    const ConvertedSong& song = work.Result();
    auto& level = HaveLevel();
    Play play = level.MakePlay(stage, GameMode::FreePlay, level.gameDifficultMode);
    const std::string singer = song.singer.empty() ? Translated("Your music") : song.singer;
    play.BringMusic(song.title, singer, song.music, song.hitSounds, {song.chart});
    level.StartGame(play);
    SceneController::SetScreenOrientation(play.Scene());
    Scenes::Load(play.Scene());
  } catch (const std::exception& error) {
    LogError("The beatmap " + beatmap + " is not played: " + error.what());
  }
}

static void PlayBeatmap(std::span<const std::string> arguments) {
  if (arguments.empty() || arguments.size() > 2) throw std::invalid_argument("beatmap FILE [SONG]");
  if (!fs::is_regular_file(arguments[0])) throw std::invalid_argument("there is no file " + arguments[0]);
  auto& songs = HaveLevel().songs;
  const SongPtr stage = arguments.size() > 1 ? songs.GetSong(arguments[1]) : songs.SetRandomSong();
  // Covers both ways of choosing: a named song that was not found, and a random choice that gave
  // none.
  if (!stage) throw std::invalid_argument("there is no song whose stage could be lent");
  StepRoutineRunner::Instance().Run(ConvertAndPlay(arguments[0], stage));
}

void AddBeatmapCommand() {
  Console::Add({"beatmap",
                "Turn a beatmap into a song, and play it on the stage of another one: beatmap tune.osu tilt",
                PlayBeatmap});
}

}  // namespace quorvel
