/*
 * Lets the player pick files by running zenity or kdialog as a child process and reading the paths
 * that it prints. `Ask` hands out a prepared `answer` if there is one; otherwise `AskPlayer` finds
 * a program, starts it as a `Running` and polls `HasEnded` until its output is complete. `FilesIn`
 * then makes a path of each line.
 */
#include "engine/driver/file_dialog.h"

#include <fcntl.h>
#include <signal.h>
#include <spawn.h>
#include <sys/wait.h>
#include <unistd.h>

#include <cctype>
#include <cerrno>
#include <cstdlib>
#include <memory>
#include <sstream>
#include <utility>

#include "engine/draw/window.h"
#include "engine/objects/log.h"

extern char** environ;

namespace engine {

namespace {

using Words = std::vector<std::string>;

// "image/gif": "*.gif *.GIF"
std::string Patterns(const std::string& type) {
  // Without a slash `find` gives npos, and npos + 1 is 0, so the whole type serves as the ending.
  const std::string ending = type.substr(type.find('/') + 1);
  std::string patterns = "*." + ending;
  if (ending == "*") patterns = type == "audio/*" ? "*.mp3 *.ogg *.opus *.wav *.flac *.m4a *.aac" : "*";
  std::string capitals = patterns;
  for (char& letter : capitals) letter = char(std::toupper(static_cast<unsigned char>(letter)));
  return patterns + " " + capitals;
}

// Both programs are told to print one path per line, which is what `FilesIn` splits at.
Words Zenity(const FileDialog& dialog) {
  Words words{"--file-selection", "--title=" + dialog.title, "--file-filter=" + Patterns(dialog.type),
              "--separator=\n"};
  if (dialog.several) words.push_back("--multiple");
  return words;
}

Words Kdialog(const FileDialog& dialog) {
  Words words{"--title", dialog.title, "--getopenfilename", ".", Patterns(dialog.type)};
  if (dialog.several) words.insert(words.end(), {"--multiple", "--separate-output"});
  return words;
}

// Each desktop brings one of them along.
struct Program {
  const char* name;
  Words (*words)(const FileDialog& dialog);
};
constexpr Program programs[] = {{"zenity", Zenity}, {"kdialog", Kdialog}};

// The order of folders in PATH decides first; within one folder zenity goes before kdialog. An
// unset PATH finds nothing.
const Program* FindProgram() {
  const char* path = std::getenv("PATH");
  std::istringstream folders(path ? path : "");
  for (std::string folder; std::getline(folders, folder, ':');)
    for (auto& program : programs)
      if (access((folder + "/" + program.name).c_str(), X_OK) == 0) return &program;
  return nullptr;
}

// It ends when nobody waits for it any more.
class Running {
 public:
  Running(const Program& program, Words words) {
    words.insert(words.begin(), program.name);
    std::vector<char*> arguments;
    // These pointers lead into `words`, which must not change from here until the program is
    // started.
    for (auto& word : words) arguments.push_back(word.data());
    arguments.push_back(nullptr);

    int ends[2];
    if (pipe(ends) != 0) return;
    // The child keeps only its standard output: the copy made by dup2 does not inherit this flag,
    // while both original ends close when the program starts.
    for (int end : ends) fcntl(end, F_SETFD, FD_CLOEXEC);
    fcntl(ends[0], F_SETFL, O_NONBLOCK);
    output_ = ends[0];
    posix_spawn_file_actions_t actions;
    posix_spawn_file_actions_init(&actions);
    posix_spawn_file_actions_adddup2(&actions, ends[1], STDOUT_FILENO);
    if (posix_spawnp(&process_, program.name, &actions, nullptr, arguments.data(), environ) != 0)
      process_ = none;
    posix_spawn_file_actions_destroy(&actions);
    // Our copy of the writing end has to go, or `read` would never report the end of the output
    // and `HasEnded` would stay false.
    close(ends[1]);
  }
  Running(const Running&) = delete;
  Running& operator=(const Running&) = delete;
  // The signal comes before the wait, which would otherwise last as long as the dialogue stays
  // open. The wait itself keeps the ended child from remaining as a zombie.
  ~Running() {
    if (output_ != none) close(output_);
    if (process_ == none) return;
    kill(process_, SIGTERM);
    waitpid(process_, nullptr, 0);
  }

  // Takes what has arrived without blocking. Size 0 means that the writing end is closed, EAGAIN
  // that more may come. A pipe or program that could not be started counts as ended, so the caller
  // gets an empty list instead of waiting forever.
  bool HasEnded() {
    if (output_ == none || process_ == none) return true;
    char part[4096];
    ssize_t size;
    while ((size = read(output_, part, sizeof part)) > 0) said.append(part, std::size_t(size));
    return size == 0 || errno != EAGAIN;
  }
  std::string said;

 private:
  static constexpr int none = -1;
  int output_ = none;
  pid_t process_ = none;
};

FileDialog::Files FilesIn(const std::string& lines) {
  FileDialog::Files files;
  std::istringstream in(lines);
  for (std::string line; std::getline(in, line);)
    if (!line.empty()) files.emplace_back(line);
  return files;
}

Answer<FileDialog::Files> AskPlayer(FileDialog dialog) {
  const Program* program = Window::isWanted ? FindProgram() : nullptr;
  if (!program) {
    LogError("there is no dialogue in which files can be picked: zenity or kdialog is needed");
    co_return {};
  }
  const auto running = std::make_shared<Running>(*program, program->words(dialog));
  // The bare pointer stays valid because `running` lives in this coroutine until the wait is over.
  co_await Until([it = running.get()] { return it->HasEnded(); });
  co_return FilesIn(running->said);
}

Answer<FileDialog::Files> Picked(FileDialog::Files files) { co_return files; }

}  // namespace

bool FileDialog::IsAvailable() { return answer || (Window::isWanted && FindProgram()); }

Answer<FileDialog::Files> FileDialog::Ask() const {
  // The exchange empties `answer`, so it serves one call only. An answer that holds an empty list
  // still counts and stands for a player who cancels.
  return answer ? Picked(*std::exchange(answer, {})) : AskPlayer(*this);
}

}  // namespace engine
