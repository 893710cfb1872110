#include "preferences.h"

#include <sqlite3.h>

#include "engine/objects/log.h"

namespace engine {

Preferences::Preferences(const std::filesystem::path& file) {
  the_ = this;
  std::error_code ignored;
  std::filesystem::create_directories(file.parent_path(), ignored);
  if (Open(file)) return;

  int error = sqlite3_errcode(database_);
  std::string reason = sqlite3_errmsg(database_);
  Close();
  values_.clear();
  // Only a file that is damaged may be put aside: one that is locked or unreadable is still good.
  if (error == SQLITE_CORRUPT || error == SQLITE_NOTADB) {
    auto aside = file;
    aside += ".damaged";
    for (const char* part : {"", "-wal", "-shm"})
      std::filesystem::rename(file.string() + part, aside.string() + part, ignored);
    LogError(file.string() + " is damaged (" + reason + "); kept as " + aside.filename().string() +
             ", starting with an empty one");
    if (Open(file)) return;
    reason = sqlite3_errmsg(database_);
    Close();
    values_.clear();
  }
  LogError(file.string() + " cannot be used (" + reason + "): nothing will be remembered");
}

Preferences::~Preferences() {
  if (database_) Save();
  Close();
  if (the_ == this) the_ = nullptr;
}

bool Preferences::Run(const char* command) {
  return sqlite3_exec(database_, command, nullptr, nullptr, nullptr) == SQLITE_OK;
}

bool Preferences::Open(const std::filesystem::path& file) {
  if (sqlite3_open(file.c_str(), &database_) != SQLITE_OK) return false;
  sqlite3_busy_timeout(database_, 1000);
  return Run("PRAGMA journal_mode=WAL") && Run("PRAGMA synchronous=NORMAL") &&
         Run("CREATE TABLE IF NOT EXISTS preferences (key TEXT PRIMARY KEY, value) WITHOUT ROWID") &&
         Load() &&
         sqlite3_prepare_v2(database_, "INSERT OR REPLACE INTO preferences VALUES (?, ?)", -1, &put_,
                            nullptr) == SQLITE_OK &&
         sqlite3_prepare_v2(database_, "DELETE FROM preferences WHERE key = ?", -1, &drop_, nullptr) ==
             SQLITE_OK;
}

void Preferences::Close() {
  sqlite3_finalize(put_);
  sqlite3_finalize(drop_);
  sqlite3_close(database_);
  put_ = drop_ = nullptr;
  database_ = nullptr;
}

static std::string TextAt(sqlite3_stmt* row, int column) {
  auto* text = static_cast<const char*>(sqlite3_column_blob(row, column));
  return text ? std::string(text, std::size_t(sqlite3_column_bytes(row, column))) : std::string();
}

bool Preferences::Load() {
  sqlite3_stmt* rows = nullptr;
  if (sqlite3_prepare_v2(database_, "SELECT key, value FROM preferences", -1, &rows, nullptr) != SQLITE_OK)
    return false;
  int step;
  while ((step = sqlite3_step(rows)) == SQLITE_ROW) {
    Value& value = values_[TextAt(rows, 0)];
    switch (sqlite3_column_type(rows, 1)) {
      case SQLITE_INTEGER: value = sqlite3_column_int(rows, 1); break;
      case SQLITE_FLOAT: value = float(sqlite3_column_double(rows, 1)); break;
      default: value = TextAt(rows, 1);
    }
  }
  sqlite3_finalize(rows);
  return step == SQLITE_DONE;
}

template <class T>
static T Get(const std::map<std::string, Preferences::Value>& values, const std::string& key,
             const T& missing) {
  auto found = values.find(key);
  const T* value = found == values.end() ? nullptr : std::get_if<T>(&found->second);
  return value ? *value : missing;
}
int Preferences::GetInt(const std::string& key, int missing) const { return Get(values_, key, missing); }
float Preferences::GetFloat(const std::string& key, float missing) const {
  return Get(values_, key, missing);
}
std::string Preferences::GetText(const std::string& key, const std::string& missing) const {
  return Get(values_, key, missing);
}

void Preferences::Set(const std::string& key, Value value) {
  auto [at, isNew] = values_.try_emplace(key, value);
  if (!isNew && at->second == value) return;
  at->second = std::move(value);
  changed_.insert(key);
}

void Preferences::Delete(const std::string& key) {
  if (values_.erase(key)) changed_.insert(key);
}

void Preferences::DeleteAll() {
  for (auto& [key, value] : values_) changed_.insert(key);
  values_.clear();
}

bool Preferences::Write(const std::string& key) {
  auto found = values_.find(key);
  sqlite3_stmt* statement = found == values_.end() ? drop_ : put_;
  sqlite3_bind_text(statement, 1, key.data(), int(key.size()), SQLITE_STATIC);
  if (statement == put_) {
    if (auto* whole = std::get_if<int>(&found->second)) sqlite3_bind_int(put_, 2, *whole);
    if (auto* part = std::get_if<float>(&found->second)) sqlite3_bind_double(put_, 2, *part);
    if (auto* text = std::get_if<std::string>(&found->second))
      sqlite3_bind_text(put_, 2, text->data(), int(text->size()), SQLITE_STATIC);
  }
  bool done = sqlite3_step(statement) == SQLITE_DONE;
  sqlite3_reset(statement);
  return done;
}

void Preferences::Commit() {
  if (changed_.empty() || !database_) return;
  bool whole = Run("BEGIN IMMEDIATE");
  for (auto& key : changed_) whole = whole && Write(key);
  whole = whole && Run("COMMIT");
  if (whole) {
    changed_.clear();
  } else {
    if (!failing_) LogError(std::string("preferences were not written: ") + sqlite3_errmsg(database_));
    Run("ROLLBACK");
  }
  failing_ = !whole;
}

void Preferences::Save() {
  Commit();
  if (database_) sqlite3_wal_checkpoint_v2(database_, nullptr, SQLITE_CHECKPOINT_TRUNCATE, nullptr, nullptr);
}

}  // namespace engine
