// What the game remembers between two starts: numbers and texts by key.
#pragma once
#include <cstdint>
#include <filesystem>
#include <map>
#include <set>
#include <string>
#include <variant>
#include <vector>

struct sqlite3;
struct sqlite3_stmt;

namespace engine {

// All values live in memory. Commit, called at the end of each frame, writes everything that changed in one
// transaction: coins and the goods they paid for are stored together or not at all.
class Preferences {
 public:
  using Value = std::variant<int, float, std::string>;

  // A damaged file is kept aside under another name, and the game starts with an empty store.
  explicit Preferences(const std::filesystem::path& file);
  ~Preferences();
  Preferences(const Preferences&) = delete;
  static Preferences& The() { return *the_; }

  // A value of another kind reads as missing.
  int GetInt(const std::string& key, int missing = 0) const;
  float GetFloat(const std::string& key, float missing = 0) const;
  std::string GetText(const std::string& key, const std::string& missing = {}) const;
  const std::map<std::string, Value>& All() const { return values_; }
  bool AreKept() const { return database_; }  // otherwise they are gone with the program

  void Set(const std::string& key, Value value);
  bool Has(const std::string& key) const { return values_.contains(key); }
  void Delete(const std::string& key);
  void DeleteAll();

  void Commit();
  void Save();  // commits, and waits until the disk has it: before a pause or the end

 private:
  bool Open(const std::filesystem::path& file);
  void Close();
  bool Load();
  bool Run(const char* command);
  bool Write(const std::string& key);

  static inline Preferences* the_ = nullptr;
  sqlite3* database_ = nullptr;
  sqlite3_stmt *put_ = nullptr, *drop_ = nullptr;
  std::map<std::string, Value> values_;
  std::set<std::string> changed_;
  bool failing_ = false;  // the last commit failed: said once, tried again each frame
};

}  // namespace engine
