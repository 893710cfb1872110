// A file of lines to which lines are only added. Each has a checksum of its own, so that damage costs no more
// than the lines it hits.
#pragma once
#include <atomic>
#include <chrono>
#include <filesystem>
#include <memory>
#include <string>
#include <string_view>
#include <vector>

namespace engine {

// Writing says what went wrong; empty: nothing. What was taken outlives the program, however that ends, and a
// second later also a power cut.
class Journal {
 public:
  explicit Journal(std::filesystem::path path) : path_(std::move(path)) {}

  std::vector<std::string> Read();           // the good lines; once, before anything is written
  bool IsWhole() const { return isWhole_; }  // all lines were good
  bool KeepAside() const;                    // a copy of the whole file, for somebody to look into
  std::size_t Size() const { return end_; }

  bool IsThere() const;  // otherwise it has to be replaced: it was never made, was deleted, or got lost
  std::string Open();    // for writing, as Add does by itself
  std::string Add(std::string_view line);
  std::string Replace(const std::vector<std::string>& lines);  // all or none, and the disk has them

  void Sync();        // waits until the disk has all of it
  void SyncBeside();  // the same beside the game, at most once a second

 private:
  struct File {
    explicit File(int handle) : handle(handle) {}
    ~File();
    void Sync();

    const int handle;
    std::atomic<bool> isLost = false;  // the disk refused what it had seemed to take
  };

  std::filesystem::path path_;
  std::shared_ptr<File> file_;  // once it is open for writing
  std::size_t end_ = 0;         // of the last line
  bool isThere_ = false, isReadable_ = true, isWhole_ = true, isSynced_ = true;
  std::chrono::steady_clock::time_point lastSync_;
};

}  // namespace engine
