#include "old_preferences.h"

#include <sqlite3.h>

#include "engine/objects/log.h"

namespace engine {

using Values = std::map<std::string, Preferences::Value>;

static std::string TextAt(sqlite3_stmt* row, int column) {
  auto* text = static_cast<const char*>(sqlite3_column_blob(row, column));
  return text ? std::string(text, std::size_t(sqlite3_column_bytes(row, column))) : std::string();
}

static Preferences::Value ValueAt(sqlite3_stmt* row, int column) {
  switch (sqlite3_column_type(row, column)) {
    case SQLITE_INTEGER: return sqlite3_column_int(row, column);
    case SQLITE_FLOAT: return float(sqlite3_column_double(row, column));
    default: return TextAt(row, column);
  }
}

static bool ReadRows(sqlite3* database, const char* query, Values& values) {
  sqlite3_stmt* rows = nullptr;
  int step = sqlite3_prepare_v2(database, query, -1, &rows, nullptr);
  if (step == SQLITE_OK)
    while ((step = sqlite3_step(rows)) == SQLITE_ROW) values.try_emplace(TextAt(rows, 0), ValueAt(rows, 1));
  sqlite3_finalize(rows);
  return step == SQLITE_DONE;
}

Values ReadOldPreferences(const std::filesystem::path& file) {
  Values values;
  std::error_code closed;  // as the folder of somebody else
  if (!std::filesystem::exists(file, closed)) return values;
  sqlite3* database = nullptr;
  // Without locks and shared memory it can be read where nothing can be written.
  sqlite3_open_v2(file.c_str(), &database, SQLITE_OPEN_READONLY, "unix-none");
  sqlite3_exec(database, "PRAGMA locking_mode=EXCLUSIVE", nullptr, nullptr, nullptr);
  // A damaged page ends the way from one side, and then also from the other.
  if (!ReadRows(database, "SELECT key, value FROM preferences", values) &&
      !ReadRows(database, "SELECT key, value FROM preferences ORDER BY key DESC", values))
    LogError(file.string() + " is damaged (" + sqlite3_errmsg(database) +
             "): " + std::to_string(values.size()) + " values could be read");
  sqlite3_close(database);
  return values;
}

}  // namespace engine
