/*
 * Keeps two lists of animated singers and turns both into looks. The player's own are ids joined
 * into one kept text, and their descriptions are loaded again by id at each call. Those of others
 * live in `others`, which stays empty until DownloadCustomCharacterCor has read a list from the
 * server or the device. LookOf writes an icon address with the singer's id in it, and LoadFace
 * takes that id out again when ImageDownloader wants the face.
 */
#include "content/custom_character_list.h"

#include <algorithm>
#include <map>

#include "content/file_downloader_client.h"
#include "content/gif_pictures.h"
#include "content/image_downloader.h"
#include "content/web_http_client.h"
#include "core/debug_log.h"
#include "core/id_list.h"
#include "core/texts/text_utils.h"
#include "core/values/feature_storages.h"
#include "core/values/game_config.h"
#include "core/values/kept_values.h"
#include "core/values/local_file_system.h"
#include "engine/objects/json_tree.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

namespace quorvel {

// ==== the player's own ====

static const std::string key = "GifBoyfriends";

static std::vector<std::string> OwnIds(const char* asks) {
  const auto ids = Kept<std::string>(key);
  DebugLog::Log(asks, " GifBoyfriends: ", ids);
  return SplitIds(ids);
}

// A new id goes to the front: adding c to a, b keeps c, a, b. A known one keeps its place and
// nothing is written.
void CustomCharacterList::AddNewCharacter(const std::string& id) {
  auto ids = OwnIds("AddNewCharacter");
  if (CharacterGifData::IsId(id) && std::ranges::find(ids, id) == ids.end()) {
    ids.insert(ids.begin(), id);
    Keep(key, JoinIds(ids));
  }
  changed(id);  // one that was there before may look different now
}

void CustomCharacterList::RemoveCharacter(const std::string& id) {
  auto ids = OwnIds("RemoveCharacter");
  if (std::erase(ids, id) > 0) Keep(key, JoinIds(ids));
  changed(id);
}

// An id whose description cannot be loaded is left out here but stays in the kept list.
std::vector<CharacterGifData> CustomCharacterList::LoadCharacterList() {
  std::vector<CharacterGifData> singers;
  for (auto& id : OwnIds("LoadCharacterList"))
    if (auto singer = CharacterGifData::LoadById(id)) {
      // The kept id outranks one inside the description, so a look can be found and removed by the
      // id it shows.
      singer->id = id;
      singers.push_back(std::move(*singer));
    }
  return singers;
}

// ==== of others ====

namespace {
struct Other {
  CharacterGifData singer;
  std::string name;  // with its maker's
};
}  // namespace
static std::vector<Other> others;

static Other ReadOther(const JsonValue& entry) {
  // "Data" is a text that holds a whole description of its own, so it is parsed a second time.
  // ReadOthers judges by the id whether the result goes into the list.
  auto singer = CharacterGifData::Read(entry["Data"].Text());
  if (!singer) return {};
  // The id of the entry wins. Without one, the id inside the description stays.
  if (const std::string id = entry["ID"].Text(); !id.empty()) singer->id = id;
  if (entry["GF Only"].Text() == "1")
    std::erase_if(singer->animations, [](auto& animation) {
      // Capitals do not matter: "singLEFT" and "LeftMiss" go, "idle" stays.
      const std::string name = TextUtils::ToLower(animation.name);
      return name.find("sing") != name.npos || name.find("miss") != name.npos;
    });
  return {std::move(*singer), entry["Name"].Text() + "\nby " + entry["Creator"].Text()};
}

// False: it cannot be read. An entry that cannot is left out.
static bool ReadOthers(const std::string& list) {
  const JsonTree tree = ReadJsonTree(list);
  const JsonValue& entries = tree.root["data"];
  if (!tree.fault.empty() || !entries.IsList()) {
    DebugLog::LogError("the list of custom characters is damaged: ", tree.fault);
    return false;
  }
  // Cleared only once the text has proved to be a list, so a damaged one leaves the singers read
  // before in place.
  others.clear();
  for (auto& entry : entries.Items())
    if (Other other = ReadOther(entry); CharacterGifData::IsId(other.singer.id))
      others.push_back(std::move(other));
  return true;
}

// A fresh file saves asking the server. If the server fails or sends something unreadable, the
// file on the device is read after all, however old it is.
Routine CustomCharacterList::DownloadCustomCharacterCor() {
  const std::string url = GameConfig.CUSTOM_CHARACTER_CLOUD_URL;
  const std::filesystem::path file = FileDownloaderClient::GetLocalPath(url);
  if (file.empty()) co_return;
  if (!FileDownloaderClient::HasValidCache(url, true, GameConfig.NUM_HOUR_EXPIRE_SONGDATA)) {
    Routine answer = WebHttpClient::Get(url);
    co_await answer;
    if (auto* list = answer.Item<HttpSuccessResult>(); list && ReadOthers(list->text)) {
      // The text has been read before it is written, so a damaged answer cannot replace a good
      // file. The time is set only after a successful write; otherwise the file would count as
      // fresh with old content.
      if (WriteFile(file, list->text)) CachedAssetStorage::SetCachedTime(DateTime::UtcNow(), url);
      co_return;
    }
  }
  const auto list = ReadFile(file);
  // A damaged file has to go: while it exists and is fresh, HasValidCache would keep the server
  // from being asked.
  if (list && !ReadOthers(*list)) LocalFileSystem::DeleteFile(file);
}

// ==== as looks ====

static CharacterResource LookOf(const CharacterGifData& singer, const std::string& name) {
  CharacterResource look;
  look.id = singer.id;
  look.characterName = name;
  look.iconSprite = std::string(ImageDownloader::ofSinger) + singer.id;
  look.prefabFolder = CustomCharacterList::folder;
  return look;
}

std::vector<CharacterResource> CustomCharacterList::OwnLooks() {
  std::vector<CharacterResource> looks;
  // With no name given, GetDisplayName falls back to the id with a capital letter.
  for (auto& singer : LoadCharacterList()) looks.push_back(LookOf(singer, ""));
  return looks;
}

std::vector<CharacterResource> CustomCharacterList::LooksOfOthers() {
  std::vector<CharacterResource> looks;
  for (auto& other : others) looks.push_back(LookOf(other.singer, other.name));
  // Prices follow from the place in the list, so all looks must be in it first.
  AssignPricesOfOthers(looks);
  return looks;
}

// The player's own come first, so they win where an id is in both lists. Each call builds both
// lists anew and loads every description of the player's own.
std::optional<CharacterResource> CustomCharacterList::Find(const std::string& id) {
  for (auto& looks : {OwnLooks(), LooksOfOthers()})
    if (const auto look = std::ranges::find(looks, id, &CharacterResource::id); look != looks.end())
      return *look;
  return {};
}

std::optional<CharacterGifData> CustomCharacterList::GetCharacterGifData(const std::string& id) {
  const auto own = SplitIds(Kept<std::string>(key));
  const auto other = std::ranges::find(others, id, [](auto& each) { return each.singer.id; });
  // An id in neither list counts as own, too: the file of a removed singer stays, so LoadById may
  // still find it.
  const bool isOwn = other == others.end() || std::ranges::find(own, id) != own.end();
  return isOwn ? CharacterGifData::LoadById(id) : other->singer;
}

// One for each singer: two of them in a song would otherwise look alike.
Ref<Object> CustomCharacterList::TemplateOf(const std::string& id) {
  const auto singer = GetCharacterGifData(id);
  if (!singer) return nullptr;
  static std::map<std::string, Ref<Object>> templates;
  Ref<Object>& made = templates[id];
  // Copied once for each id and kept in the map. The description below is set at every call, so a
  // singer that has changed since is up to date.
  if (!made) made = Object::Copy(Templates::Load(folder), &World::The().Templates());
  made->name = id;
  made->Get<GifCharacter>()->characterData = *singer;
  return made;
}

// ==== their faces ====

static Answer<PicturePtr> LoadFace(std::string address) {
  // The address must begin with the prefix that LookOf has put there; it is cut off by length,
  // without a comparison.
  const std::string id = address.substr(ImageDownloader::ofSinger.size());
  const auto singer = CustomCharacterList::GetCharacterGifData(id);
  if (!singer) co_return nullptr;
  if (const PicturePtr icon = co_await GifPictures::FetchIcon(singer->health_icon_url))
    co_return GifFaces(icon).icon;
  // Without an icon, the first picture of the first pose that loads stands in. Poses are fetched
  // one after another, so later ones are not loaded in vain.
  for (std::size_t i = 0; i < singer->animations.size(); ++i) {
    const std::string url = singer->animations[i].url;
    std::vector<std::string> only{url};
    const auto loaded = co_await GifPictures::Load(std::move(only));
    if (const auto& pose = loaded.at(url); pose.picture) co_return pose.picture->first;
  }
  co_return nullptr;
}

static const auto faceAnswer = ImageDownloader::FaceOf.Answer(LoadFace);

}  // namespace quorvel
