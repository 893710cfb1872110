// What the game remembers between two starts: numbers and texts by key.
#pragma once
#include <array>
#include <chrono>
#include <map>
#include <set>
#include <string>
#include <variant>

#include "journal.h"

namespace engine {

// All values live in memory. Commit, called at the end of each frame, writes everything that changed as one
// line: coins and the goods they paid for are stored together or not at all. Two files get each line, and at
// the start the latest good line about a value counts, whichever of them has it. So what happens to one of
// them loses nothing.
class Preferences {
 public:
  using Value = std::variant<int, float, std::string>;

  explicit Preferences(const std::filesystem::path& folder);
  ~Preferences();
  Preferences(const Preferences&) = delete;
  static Preferences& The() { return *the_; }

  // A value of another kind reads as missing.
  int GetInt(const std::string& key, int missing = 0) const;
  float GetFloat(const std::string& key, float missing = 0) const;
  std::string GetText(const std::string& key, const std::string& missing = {}) const;
  const std::map<std::string, Value>& All() const { return values_; }

  void Set(const std::string& key, Value value);
  bool Has(const std::string& key) const { return values_.contains(key); }
  void Delete(const std::string& key);
  void DeleteAll();

  void Commit();
  void Save();  // commits, and waits until the disk has it: before a pause or the end

  // False while nothing can be written. All that is unsaved is tried again every second.
  bool AreKept() const;
  // Another running game has the folder: that one writes, this one only reads.
  bool AreInUse() const { return areInUse_; }

 private:
  using Keys = std::set<std::string>;
  struct Copy {
    explicit Copy(std::filesystem::path file) : journal(std::move(file)) {}
    bool IsDue() const;

    Journal journal;
    Keys missing;         // whose latest state it has not got
    int latest = 0;       // the number of its last line
    std::string problem;  // why it could not be written; empty: it could
    std::chrono::steady_clock::time_point nextTry;
  };

  void Lock(const std::filesystem::path& folder);
  bool Read(const std::filesystem::path& folder);  // whether both files are whole and the same
  int Take(const std::string& line, std::map<std::string, int>& latest);  // gives its number
  void Mend();
  void Shorten();
  bool IsTooLong(const Journal& journal) const;
  void Write(Copy& copy);
  void Replace(Copy& copy);
  void Finish(Copy& copy, std::string problem);
  std::string Line(const Keys& keys) const;
  std::vector<std::string> AllLines() const;
  Keys AllKeys() const;

  static inline Preferences* the_ = nullptr;
  std::map<std::string, Value> values_;
  Keys deleted_;  // remembered, since a damaged copy may only know the time before
  std::array<Copy, 2> copies_;
  int number_ = 0;  // of the last line
  int lock_ = -1;
  bool areInUse_ = false, wereKept_ = true;
};

}  // namespace engine
