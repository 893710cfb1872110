#include "journal.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/stat.h>
#include <unistd.h>

#include <cerrno>
#include <cstdint>
#include <cstring>
#include <utility>

#include "engine/objects/background.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace engine {

static std::string Reason() { return std::strerror(errno); }

// ---- lines ----

// Whatever single byte changes, the sum changes too.
static std::string Checksum(std::string_view text) {
  std::uint64_t sum = 0xcbf29ce484222325;
  for (unsigned char c : text) sum = (sum ^ c) * 0x100000001b3;
  return fmt::format("{:016x} ", sum);
}
static constexpr std::size_t checksumLength = 17;

static std::string Sealed(std::string_view line) { return Checksum(line).append(line) + '\n'; }

static bool IsGood(std::string_view line) {
  return line.size() >= checksumLength && line.starts_with(Checksum(line.substr(checksumLength)));
}

// ---- reading ----

// A page that the disk cannot read any more costs only itself.
static std::string Content(int file) {
  struct stat about {};
  if (fstat(file, &about) != 0) return {};
  std::string text(std::size_t(about.st_size), '\0');
  constexpr std::size_t page = 4096;
  for (std::size_t at = 0; at < text.size();) {
    const ssize_t length = pread(file, text.data() + at, text.size() - at, off_t(at));
    if (length == 0) break;
    if (length > 0)
      at += std::size_t(length);
    else if (errno != EINTR)
      at = (at / page + 1) * page;
  }
  return text;
}

std::vector<std::string> Journal::Read() {
  const int file = open(path_.c_str(), O_RDONLY | O_CLOEXEC);
  isThere_ = file >= 0 || errno != ENOENT;
  isReadable_ = file >= 0 || !isThere_;
  if (file < 0) return {};
  const std::string text = Content(file);
  close(file);

  std::vector<std::string> lines;
  for (std::size_t next; (next = text.find('\n', end_)) != std::string::npos; end_ = next + 1) {
    const auto line = std::string_view(text).substr(end_, next - end_);
    if (IsGood(line))
      lines.emplace_back(line.substr(checksumLength));
    else
      isWhole_ = false;
  }
  if (end_ < text.size()) isWhole_ = false;
  return lines;
}

bool Journal::KeepAside() const {
  std::error_code error;
  auto isTaken = [&](const std::string& name) { return std::filesystem::exists(name, error); };
  const std::string aside = NameForDamaged(path_.string(), isTaken);
  std::filesystem::copy_file(path_, aside, error);
  LogError(path_.string() + " is damaged; " +
           (error ? "it stays as it is, since it cannot be copied: " + error.message() : "kept as " + aside));
  return !error;
}

// ---- writing ----

bool Journal::IsThere() const {
  struct stat about {};
  return isThere_ && (!file_ || (!file_->isLost && fstat(file_->handle, &about) == 0 && about.st_nlink > 0));
}

std::string Journal::Open() {
  if (file_) return {};
  if (!isReadable_) return "it cannot be read";  // and may hold more than we know
  const int file = open(path_.c_str(), O_WRONLY | O_CLOEXEC);
  if (file < 0) return Reason();
  file_ = std::make_shared<File>(file);
  lastSync_ = std::chrono::steady_clock::now();  // whoever only looks in starts no threads
  return {};
}

std::string Journal::Add(std::string_view line) {
  if (auto problem = Open(); !problem.empty()) return problem;
  const std::string sealed = Sealed(line);
  for (std::size_t done = 0; done < sealed.size();) {
    const ssize_t length =
        pwrite(file_->handle, sealed.data() + done, sealed.size() - done, off_t(end_ + done));
    if (length > 0) {
      done += std::size_t(length);
    } else if (length == 0 || errno != EINTR) {
      std::string problem = Reason();
      if (ftruncate(file_->handle, off_t(end_)) != 0) isWhole_ = false;  // the next line covers it
      return problem;
    }
  }
  end_ += sealed.size();
  isSynced_ = false;
  return {};
}

std::string Journal::Replace(const std::vector<std::string>& lines) {
  if (!isReadable_) return "it cannot be read";
  std::string text;
  for (auto& line : lines) text += Sealed(line);
  if (auto problem = ReplaceFile(path_, text); !problem.empty()) return problem;
  const File folder(open(path_.parent_path().c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC));
  fsync(folder.handle);  // or a power cut could bring the old one back, without what is added from now on
  file_.reset();
  end_ = text.size();
  isThere_ = isWhole_ = isSynced_ = true;
  return Open();
}

// ---- until the disk has it ----

Journal::File::~File() { close(handle); }

void Journal::File::Sync() {
  if (fdatasync(handle) != 0) isLost = true;
}

// Another thread that is at it holds the file, too.
static bool IsSyncing(const auto& file) { return file.use_count() > 1; }

void Journal::Sync() {
  if (!file_ || (isSynced_ && !IsSyncing(file_))) return;
  isSynced_ = true;
  file_->Sync();
}

void Journal::SyncBeside() {
  if (isSynced_ || !file_ || IsSyncing(file_)) return;
  const auto now = std::chrono::steady_clock::now();
  if (now - lastSync_ < std::chrono::seconds(1)) return;
  lastSync_ = now;
  isSynced_ = true;
  Workers::Do([file = file_] { file->Sync(); });
}

}  // namespace engine
