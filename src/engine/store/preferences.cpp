#include "preferences.h"

#include <fcntl.h>
#include <fmt/format.h>
#include <sys/file.h>
#include <unistd.h>

#include <algorithm>
#include <utility>

#include "engine/objects/log.h"
#include "engine/objects/read_text.h"
#include "files.h"
#include "old_preferences.h"

namespace engine {

// ---- lines: "1042	PlayerCoin	i120	PlayerName	tAnn	gone	-" ----

static void Escape(std::string& line, std::string_view text) {
  for (char c : text) {
    const auto special = std::string_view("\\\t\n").find(c);
    if (special == std::string_view::npos)
      line += c;
    else
      line.append({'\\', "\\tn"[special]});
  }
}

static std::string Unescaped(std::string_view text) {
  std::string plain;
  for (std::size_t next; (next = text.find('\\')) < text.size() - 1; text.remove_prefix(next + 2)) {
    const char c = text[next + 1];
    plain.append(text.substr(0, next)) += c == 't' ? '\t' : c == 'n' ? '\n' : c;
  }
  return plain.append(text);
}

static std::vector<std::string_view> Fields(std::string_view line) {
  std::vector<std::string_view> fields;
  for (std::size_t next; (next = line.find('\t')) != std::string::npos; line.remove_prefix(next + 1))
    fields.push_back(line.substr(0, next));
  fields.push_back(line);
  return fields;
}

std::string Preferences::Line(const Keys& keys) const {
  std::string line = std::to_string(number_);
  for (auto& key : keys) {
    Escape(line += '\t', key);
    auto found = values_.find(key);
    if (found == values_.end())
      line += "\t-";
    else if (auto* text = std::get_if<std::string>(&found->second))
      Escape(line += "\tt", *text);
    else if (auto* whole = std::get_if<int>(&found->second))
      line += fmt::format("\ti{}", *whole);
    else
      line += fmt::format("\tf{}", std::get<float>(found->second));
  }
  return line;
}

// Each value has a line of its own, as damage takes whole lines.
std::vector<std::string> Preferences::AllLines() const {
  std::vector<std::string> lines{Line(deleted_)};
  for (auto& [key, value] : values_) lines.push_back(Line({key}));
  return lines;
}

int Preferences::Take(const std::string& line, std::map<std::string, int>& latest) {
  const auto fields = Fields(line);
  const int number = ReadNumber<int>(fields[0]).value_or(0);
  for (std::size_t i = 1; i + 1 < fields.size(); i += 2) {
    const std::string key = Unescaped(fields[i]);
    int& known = latest[key];
    if (fields[i + 1].empty() || number < known) continue;
    known = number;
    const std::string_view content = fields[i + 1].substr(1);
    deleted_.erase(key);
    switch (fields[i + 1][0]) {
      case 'i': values_[key] = ReadNumber<int>(content).value_or(0); break;
      case 'f': values_[key] = ReadNumber<float>(content).value_or(0); break;
      case 't': values_[key] = Unescaped(content); break;
      default: values_.erase(key); deleted_.insert(key);
    }
  }
  return number;
}

// ---- the start and the end ----

Preferences::Preferences(const std::filesystem::path& folder)
    : copies_{Copy(folder / "preferences-1.txt"), Copy(folder / "preferences-2.txt")} {
  the_ = this;
  std::error_code ignored;
  std::filesystem::create_directories(folder, ignored);
  Lock(folder);
  const bool isFine = Read(folder);
  if (areInUse_) return;
  if (!isFine) Mend();
  for (auto& copy : copies_)
    if (copy.journal.IsThere()) copy.problem = copy.journal.Open();
  Commit();
  Shorten();
}

Preferences::~Preferences() {
  Save();
  if (!areInUse_) Shorten();
  close(lock_);
  if (the_ == this) the_ = nullptr;
}

// The folder itself is locked, which also works where no file can be made. The lock ends with the program.
void Preferences::Lock(const std::filesystem::path& folder) {
  lock_ = open(folder.c_str(), O_RDONLY | O_DIRECTORY | O_CLOEXEC);
  areInUse_ = flock(lock_, LOCK_EX | LOCK_NB) != 0 && errno == EWOULDBLOCK;
  if (areInUse_) LogError("The game is already running with " + folder.string() + ": nothing is saved here");
}

bool Preferences::Read(const std::filesystem::path& folder) {
  std::map<std::string, int> latest;
  std::vector<std::string> first;
  bool areSame = true;
  for (auto& copy : copies_) {
    auto lines = copy.journal.Read();
    areSame = lines == first;  // as a rule the second file is
    copy.latest = areSame ? number_ : 0;
    if (!areSame)
      for (auto& line : lines) copy.latest = std::max(copy.latest, Take(line, latest));
    number_ = std::max(number_, copy.latest);
    first = std::move(lines);
  }
  if (number_ == 0) {
    values_ = ReadOldPreferences(folder / "preferences.db");
    number_ = 1;
  }
  for (auto& copy : copies_) {
    if (!copy.journal.IsWhole() || copy.latest == 0) copy.missing = AllKeys();
    for (auto& [key, number] : latest)  // the program may have ended between the two
      if (number > copy.latest) copy.missing.insert(key);
  }
  return areSame && copies_[0].journal.IsWhole() && copies_[1].journal.IsWhole();
}

// Both files are written anew. One of them usually had everything; otherwise the old ones are kept. A file
// that cannot be replaced may still take what it lacks.
void Preferences::Mend() {
  const bool isOneGood = std::ranges::any_of(
      copies_, [&](auto& copy) { return copy.latest == number_ && copy.journal.IsWhole(); });
  for (auto& copy : copies_)
    if (copy.journal.IsThere() && (isOneGood || copy.journal.KeepAside())) Replace(copy);
}

// Drops the lines that later ones have outdated: at the end, and at the start after a program that was
// killed.
void Preferences::Shorten() {
  for (auto& copy : copies_)
    if (copy.missing.empty() && IsTooLong(copy.journal)) (void)copy.journal.Replace(AllLines());
}

bool Preferences::IsTooLong(const Journal& journal) const {
  constexpr std::size_t longest = 1 << 17;
  if (journal.Size() < longest) return false;
  std::size_t needed = 0;
  for (auto& line : AllLines()) needed += line.size();
  return journal.Size() > 2 * needed;
}

// ---- values ----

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

Preferences::Keys Preferences::AllKeys() const {
  Keys keys = deleted_;
  for (auto& [key, value] : values_) keys.insert(key);
  return keys;
}

void Preferences::Set(const std::string& key, Value value) {
  auto [at, isNew] = values_.try_emplace(key, value);
  if (!isNew && at->second == value) return;
  at->second = std::move(value);
  deleted_.erase(key);
  for (auto& copy : copies_) copy.missing.insert(key);
}

void Preferences::Delete(const std::string& key) {
  if (!values_.erase(key)) return;
  deleted_.insert(key);
  for (auto& copy : copies_) copy.missing.insert(key);
}

void Preferences::DeleteAll() {
  for (auto& key : AllKeys()) Delete(key);
}

// ---- writing ----

bool Preferences::AreKept() const {
  return !areInUse_ && std::ranges::any_of(copies_, [](auto& copy) { return copy.problem.empty(); });
}

bool Preferences::Copy::IsDue() const {
  if (!problem.empty()) return std::chrono::steady_clock::now() >= nextTry;
  return !missing.empty() || (latest > 0 && !journal.IsThere());
}

void Preferences::Commit() {
  if (areInUse_) return;
  if (std::ranges::any_of(copies_, &Copy::IsDue)) {
    ++number_;
    for (auto& copy : copies_)
      if (copy.IsDue()) Write(copy);
    const bool wereKept = std::exchange(wereKept_, AreKept());
    if (wereKept && !wereKept_) LogError("Nothing can be saved: " + copies_[0].problem);
    if (!wereKept && wereKept_) Log("Everything is saved again");
  }
  for (auto& copy : copies_) copy.journal.SyncBeside();
}

void Preferences::Write(Copy& copy) {
  if (!copy.journal.IsThere()) return Replace(copy);
  Finish(copy, copy.journal.Add(Line(copy.missing)));
}

void Preferences::Replace(Copy& copy) { Finish(copy, copy.journal.Replace(AllLines())); }

void Preferences::Finish(Copy& copy, std::string problem) {
  copy.problem = std::move(problem);
  if (!copy.problem.empty()) {
    copy.nextTry = std::chrono::steady_clock::now() + std::chrono::seconds(1);
    return;
  }
  copy.missing.clear();
  copy.latest = number_;
}

void Preferences::Save() {
  for (auto& copy : copies_) copy.nextTry = {};
  Commit();
  for (auto& copy : copies_) copy.journal.Sync();
}

}  // namespace engine
