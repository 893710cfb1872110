/*
 * Mixes hit samples into one track with the ffmpeg program, in two runs: MixTracks lays the
 * samples out in time and writes an unfinished file, then NormalizeTrack evens its loudness and
 * writes the finished one. RunFfmpeg starts the program, logs what it says and blocks until it
 * ends. An empty string means success, and otherwise the text tells what failed. Programs keeps
 * the ids of the running programs, so that they can be stopped when the game ends.
 */
#include "charts/audio_transcoder.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <algorithm>
#include <array>
#include <cerrno>
#include <cstdlib>
#include <cstring>
#include <filesystem>
#include <mutex>
#include <set>
#include <utility>
#include <vector>

#include "engine/objects/log.h"
#include "engine/store/files.h"

extern char** environ;

namespace quorvel {

// ---- the program ----

// Those that run now, each started by a thread of its own. They end with the game, which waits for its
// threads.
class Programs {
 public:
  static Programs& The() {
    static auto& the = *new Programs;  // the threads may outlive whatever is destroyed
    static const int atEnd = std::atexit([] { The().End(); });
    (void)atEnd;
    return the;
  }

  int Start(pid_t& program, const posix_spawn_file_actions_t& actions, char** words) {
    // One lock covers the start and the entry in running_, so End either finds the program there
    // or has already set ended_ and nothing starts.
    std::lock_guard lock(mutex_);
    if (ended_) return ECANCELED;
    const int error = posix_spawnp(&program, words[0], &actions, nullptr, words, environ);
    if (error == 0) running_.insert(program);
    return error;
  }
  int WaitFor(pid_t program) {
    siginfo_t info;
    // WNOWAIT leaves the ended program unreaped, so its id cannot be given to another. The wait is
    // outside the lock, or End could not get in to stop the program.
    while (waitid(P_PID, id_t(program), &info, WEXITED | WNOWAIT) < 0 && errno == EINTR) {}
    std::lock_guard lock(mutex_);  // its number belongs to nobody else until here
    running_.erase(program);
    int status = 0;
    waitpid(program, &status, 0);
    return status;
  }

 private:
  void End() {
    std::lock_guard lock(mutex_);
    ended_ = true;
    for (pid_t program : running_) kill(program, SIGTERM);
  }

  std::mutex mutex_;
  std::set<pid_t> running_;
  bool ended_ = false;
};

// Each line goes to the log as it comes. The last one is what it said in the end.
static std::string LastLine(int pipe) {
  std::string line, last;
  std::array<char, 4096> block;
  for (ssize_t size = 0; (size = read(pipe, block.data(), block.size())) > 0;)
    for (char letter : std::string_view(block.data(), std::size_t(size))) {
      // ffmpeg ends its progress lines with a carriage return, so both signs end a line. An
      // unfinished line is carried into the next block, and empty ones do not replace the last.
      if (letter != '\n' && letter != '\r') {
        line += letter;
      } else if (!line.empty()) {
        engine::Log(line);
        last = std::exchange(line, "");
      }
    }
  return line.empty() ? last : line;
}

// No shell reads the arguments, so a name may hold anything.
static std::string RunFfmpeg(std::vector<std::string> arguments, const std::string& folder) {
  arguments.insert(arguments.begin(), "ffmpeg");
  std::vector<char*> words;
  // These pointers lead into arguments, which must not change until the program is started.
  for (std::string& word : arguments) words.push_back(word.data());
  words.push_back(nullptr);

  std::array<int, 2> said;
  if (pipe(said.data()) != 0) return std::string("no pipe: ") + std::strerror(errno);
  for (int end : said) fcntl(end, F_SETFD, FD_CLOEXEC);
  posix_spawn_file_actions_t actions;
  posix_spawn_file_actions_init(&actions);
  posix_spawn_file_actions_addopen(&actions, STDIN_FILENO, "/dev/null", O_RDONLY, 0);
  posix_spawn_file_actions_addopen(&actions, STDOUT_FILENO, "/dev/null", O_WRONLY, 0);
  posix_spawn_file_actions_adddup2(&actions, said[1], STDERR_FILENO);
  // Only the new program changes its folder. The game writes the script of MixTracks but ffmpeg
  // opens it from there, so with a workFolder outputName must be absolute.
  if (!folder.empty()) posix_spawn_file_actions_addchdir_np(&actions, folder.c_str());
  pid_t program = 0;
  const int error = Programs::The().Start(program, actions, words.data());
  posix_spawn_file_actions_destroy(&actions);
  // If the game kept the writing end open, LastLine would never see the end of the pipe. Reading
  // comes before WaitFor, as a full pipe would stall ffmpeg.
  close(said[1]);
  const std::string last = error == 0 ? LastLine(said[0]) : "";
  close(said[0]);
  if (error != 0) return std::string("ffmpeg cannot be started: ") + std::strerror(error);
  const int status = Programs::The().WaitFor(program);
  // A program stopped by a signal has not exited in this sense, and counts as failed.
  return WIFEXITED(status) && WEXITSTATUS(status) == 0 ? "" : "ffmpeg: " + last;
}

// ---- tracks ----

// Some formats are lists of other files: a beatmap's sound could have others of the player's mixed in.
static std::vector<std::string> Input(const std::string& path) {
  // The whitelist applies to the input that follows it, so each -i needs one.
  return {"-format_whitelist", "ogg,mp3,wav,flac,aac,aiff,mov,matroska,webm", "-i", path};
}

static std::string Loudness(int volume) { return fmt::format("{:.2f}", volume / 100.); }
static std::string Unfinished(const std::string& outputName) { return outputName + "_low.ogg"; }

std::string AudioTranscoder::MixTracks(const std::string& basePath, const HitSamples& samples,
                                       const std::string& outputName, const std::string& workFolder,
                                       int volume) {
  std::vector<std::string> arguments = Input(basePath), files;
  std::string filter = "[0]volume=0:precision=fixed[s0];", labels = "[s0]";  // it only gives its length
  int number = 0;
  for (auto& [time, file] : samples) {
    ++number;
    auto known = std::ranges::find(files, file);
    if (known == files.end()) {
      known = files.insert(files.end(), file);
      std::ranges::move(Input(file), std::back_inserter(arguments));
    }
    // Input 0 is the base track, so files count from 1. Hits at 500 and 800 with a.wav and at 900
    // with b.wav give [1]adelay=500|500[s1], [1]adelay=800|800[s2] and [2]adelay=900|900[s3]; amix
    // then joins 4 labels, the silent base included.
    filter += fmt::format("[{0}]adelay={1}|{1}[s{2}];", known - files.begin() + 1, time, number);
    labels += fmt::format("[s{}]", number);
  }
  // The filter grows with each hit; a file keeps it off the command line, whose length is limited.
  const std::string script = outputName + "_filter.txt";
  const std::string fault =
      engine::ReplaceFile(script, fmt::format("{}{}amix={},dynaudnorm=p={}:m=100:s=12:g=15", filter, labels,
                                              samples.size() + 1, Loudness(volume)));
  if (!fault.empty()) return fault;
  arguments.insert(arguments.end(),
                   {"-filter_complex_script", script, "-c:v", "-o", Unfinished(outputName), "-y"});
  const std::string outcome = RunFfmpeg(arguments, workFolder);
  std::error_code ignored;
  std::filesystem::remove(script, ignored);
  return outcome.empty() ? NormalizeTrack(outputName, volume) : outcome;
}

// Needs the file that MixTracks has left and removes it whatever the outcome, so it works once for
// each mix.
std::string AudioTranscoder::NormalizeTrack(const std::string& outputName, int volume) {
  const std::string mix = Unfinished(outputName);
  std::vector<std::string> arguments = Input(mix);
  arguments.insert(arguments.end(),
                   {"-af", "dynaudnorm=p=" + Loudness(volume) + ":m=100:s=12:g=15", outputName, "-y"});
  const std::string outcome = RunFfmpeg(arguments, "");
  std::error_code ignored;
  std::filesystem::remove(mix, ignored);
  return outcome;
}

}  // namespace quorvel
