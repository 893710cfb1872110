/*
 * Makes texts for players and names for files and keys, and rearranges objects of a screen. The
 * longest path is that of a download: ReadAddress splits the address into host and file and strips
 * special signs, LeadsDown checks the folder, and MakeLocalPathForUrl joins them below the data
 * folder and creates the directories. A failure there is logged and comes back as an empty text.
 */
#include "core/common_utils.h"

#include <algorithm>
#include <optional>
#include <stdexcept>

#include "core/format.h"
#include "engine/objects/log.h"
#include "engine/store/files.h"

namespace quorvel {

std::string CommonUtils::CompareModeSymbol(CompareMode mode, const std::string& color) {
  std::string symbol = mode == CompareMode::LESS_THAN ? "<" : mode == CompareMode::MORE_THAN ? ">" : "=";
  return color.empty() ? symbol : Format("<color={0}>{1}</color>", color, symbol);
}

// Splits whole seconds by division: 93784 gives 1 day, 2 hours, 3 minutes and 4 seconds, so "01d -
// 02:03:04". Below one day the text does not use the last argument.
std::string CommonUtils::FormatCountdown(Ticks rest) {
  auto seconds = std::chrono::floor<std::chrono::seconds>(rest).count();
  auto days = seconds / 86400;
  const std::string text = days < 1 ? "{0:00}:{1:00}:{2:00}" : Translate("{3:00}d - {0:00}:{1:00}:{2:00}");
  return Format(text, seconds / 3600 % 24, seconds / 60 % 60, seconds % 60, days);
}

std::string CommonUtils::ToOrdinal(int n) {
  if (n <= 0) throw std::invalid_argument(Format("number {0} is invalid order", n));
  // A tens digit of 1 means "th" whatever follows: 12 and 111 give 0 here, while 22 gives 2 and so
  // "22nd".
  const int last = n / 10 % 10 == 1 ? 0 : n % 10;  // 11th, 12th, 13th
  return std::to_string(n) + (last == 1 ? "st" : last == 2 ? "nd" : last == 3 ? "rd" : "th");
}

std::string CommonUtils::GetDifficultySuffix(Difficulty difficulty) {
  return difficulty == Difficulty::normal ? "" : "-" + std::string(NameOf(difficulty));
}

// Compares ASCII ranges, so the bytes of accented letters do not count: as a key, "My Song-1"
// becomes "MySong1".
static bool IsKeySign(char c) {
  return (c >= 'a' && c <= 'z') || (c >= 'A' && c <= 'Z') || (c >= '0' && c <= '9') || c == '_' || c == '.';
}

std::string CommonUtils::ToStorageKey(std::string_view text) {
  std::string key;
  std::ranges::copy_if(text, std::back_inserter(key), IsKeySign);
  return key;
}

// ---- downloads ----
namespace {

// Drops spaces and control signs as well. The cast matters where char is signed: the bytes of
// other alphabets in UTF-8 would be negative there and get lost.
std::string Without(std::string_view signs, std::string_view text) {
  std::string rest;
  std::ranges::copy_if(text, std::back_inserter(rest),
                       [&](char c) { return std::uint8_t(c) > ' ' && signs.find(c) == signs.npos; });
  return rest;
}

// What a web address has to name folders and a file with.
struct Address {
  std::string host, file;  // file: with the slash before it, and without dots, so that it cannot lead up
};

std::optional<Address> ReadAddress(std::string_view url) {
  constexpr std::string_view colon = "://", signs = "@$%^*&'()<>#", moreSigns = "@$%^*&'()<>#.\\";
  auto begin = url.find(colon);
  if (begin == url.npos || begin == 0) return {};
  url.remove_prefix(begin + colon.size());
  // The query goes first, so that a "/" or "@" in it is not taken for part of the path or the
  // server.
  url = url.substr(0, url.find_first_of("?#"));

  auto server = url.substr(0, url.find('/'));
  // Dots go too, so "/a/b.png" becomes "/a/bpng".
  Address address{.host = {}, .file = Without(moreSigns, url.substr(server.size()))};
  if (address.file.empty()) address.file = "/";
  // User and password have to go before the port is cut off: in "me:x@host:80" the first colon
  // belongs to them.
  if (auto user = server.rfind('@'); user != server.npos) server.remove_prefix(user + 1);
  address.host = Without(signs, server.substr(0, server.find(':')));
  return address;
}

// The folder may be named after something that was downloaded, too.
bool LeadsDown(std::string_view folder) {
  // An empty folder has no steps and passes.
  return std::ranges::all_of(std::filesystem::path(folder),
                             [](const auto& step) { return IsFileName(step.string()); });
}

}  // namespace

std::string CommonUtils::MakeLocalPathForUrl(std::string_view url, std::string_view folder) {
  auto fail = [&](std::string_view reason) {
    LogError(std::string(reason) + " - " + std::string(url));
    return std::string();
  };
  auto address = ReadAddress(url);
  if (!address) return fail("not a web address");
  // Unlike the file, the host keeps its dots, so it needs a check of its own.
  if (!IsFileName(address->host) || !LeadsDown(folder)) return fail("leads out of its folder");

  auto path = DataFolder().string() + "/" + std::string(folder) + "/" + address->host + "/" + address->file;
  Log("Creat folder for file " + path);
  std::error_code error;
  // Folders that are there already are no error.
  std::filesystem::create_directories(std::filesystem::path(path).parent_path(), error);
  return error ? fail(error.message()) : path;
}

void CommonUtils::SetParentAsFirstSibling(Object& child, Object& parent) {
  // The parent comes first, since the index counts among its children.
  child.SetParent(&parent);
  child.SetSiblingIndex(0);
  child.scale = {1, 1};
}

void CommonUtils::RemoveAllChildren(Object& object) {
  for (Object* child : object.Children()) {
    Log("Remove child: " + child->name);
    child->Destroy();
  }
}

}  // namespace quorvel
