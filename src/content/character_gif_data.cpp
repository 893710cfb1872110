#include "content/character_gif_data.h"

#include <algorithm>
#include <set>

#include "content/gif_pictures.h"
#include "core/data/data_asset.h"
#include "core/debug_log.h"
#include "core/step_routine_runner.h"
#include "engine/objects/json.h"
#include "engine/store/files.h"

namespace quorvel {

// ==== what it says ====

const GifAnimation* CharacterGifData::FindAnimation(const std::string& name) const {
  const auto found = std::ranges::find(animations, name, &GifAnimation::name);
  if (found != animations.end()) return &*found;
  const std::string held = "SingLongStart";
  return name.starts_with(held) ? FindAnimation("Sing" + name.substr(held.size())) : nullptr;
}

bool CharacterGifData::isGFOnly() const { return !FindAnimation("Sing0"); }

Vec2 CharacterGifData::FootPosition() const {
  return footPosition.size() == 2 ? Vec2(footPosition[0], footPosition[1]) : Vec2();
}

// Of larger numbers the low 8 bits count, as they always have.
std::optional<Color> CharacterGifData::ColorOf(const std::vector<int>& parts) {
  if (parts.size() != 3) return {};
  auto part = [&](std::size_t place) { return float(std::uint8_t(parts[place])) / 255; };
  return Color(part(0), part(1), part(2));
}

// ==== its pictures ====

static std::set<std::string> PicturesOf(const CharacterGifData& singer) {
  std::set<std::string> pictures;
  for (auto& animation : singer.animations)
    for (auto& address : animation.Addresses()) pictures.insert(address);
  return pictures;
}

// The next one that nobody has asked for yet, until there is none.
static Routine FetchSome(std::shared_ptr<std::set<std::string>> wanted) {
  while (!wanted->empty()) {
    const std::string url = wanted->extract(wanted->begin()).value();
    const GifPictures::Fault fault = co_await GifPictures::Fetch(url);
    if (!fault.empty()) LogWarning(url + ": " + fault);
  }
}

static Routine FetchAll(CharacterGifData singer) {
  const auto wanted = std::make_shared<std::set<std::string>>(PicturesOf(singer));
  constexpr int atOnce = 4;
  std::vector<RoutineHandle> fetching;
  for (int i = 0; i < atOnce; ++i) fetching.push_back(StepRoutineRunner::Instance().Run(FetchSome(wanted)));
  const std::string icons[] = {singer.health_icon_url, singer.health_icon_die_url};
  for (auto& url : icons)
    if (!url.empty() && !GifPictures::IsKept(url)) co_await GifPictures::FetchIcon(url);
  for (auto& each : fetching)
    while (each) co_await NextFrame();
}

Routine CharacterGifData::Download() const { return FetchAll(*this); }

bool CharacterGifData::IsDownloaded() const {
  return std::ranges::all_of(PicturesOf(*this), &GifPictures::IsKept);
}

void CharacterGifData::DeleteCachedGifs(const std::vector<CharacterGifData>& but) const {
  std::set<std::string> pictures = PicturesOf(*this);
  for (auto& other : but)
    for (auto& needed : PicturesOf(other)) pictures.erase(needed);
  for (auto& url : pictures)
    if (GifPictures::CanBeFetched(url)) GifPictures::Delete(url);
}

// ==== its file ====

static const DataKind example("characters/wicklet/singer", &CharacterGifData::Class);

static std::filesystem::path PathOf(const std::string& id) {
  return DataFolder() / "characters" / "gif" / (id + ".json");
}

bool CharacterGifData::IsId(const std::string& id) { return IsFileName(id) && id.find(',') == id.npos; }

std::optional<CharacterGifData> CharacterGifData::Read(const std::string& json) try {
  auto singer = FromJson<CharacterGifData>(json);
  constexpr std::size_t mostPoses = 200;  // each has a row on the maker's screen
  if (singer && singer->animations.size() > mostPoses) throw std::runtime_error("it has too many poses");
  return singer;
} catch (const std::exception& error) {
  DebugLog::LogError("no description of a singer: ", error.what());
  return {};
}

std::optional<CharacterGifData> CharacterGifData::LoadById(const std::string& id) {
  if (!IsId(id)) return {};
  const auto text = ReadFile(PathOf(id));
  if (!text) {
    LogWarning("CharacterGifData not found at " + PathOf(id).string());
    return {};
  }
  return Read(*text);
}

std::string CharacterGifData::ToJson() const { return engine::ToJson(*this, Layout::indented); }

bool CharacterGifData::Save() const { return IsId(id) && WriteFile(PathOf(id), ToJson()); }

}  // namespace quorvel
