// Where the template of a look comes from: a server, this device, or pictures that somebody has drawn.
#include "content/asset_bundle_center.h"
#include "content/custom_character_list.h"
#include "content/file_downloader_client.h"
#include "content/resource_loader_chain.h"
#include "content/resource_loaders.h"
#include "core/values/game_config.h"
#include "core/values/player_data.h"
#include "engine/assets/prepare.h"

namespace quorvel {

static CloudBundleLoader FromServer(const CustomObjectResource& look) {
  return {look.cloudAssetUrl, look.TemplatePath(), false, true, GameConfig.NUM_HOUR_EXPIRE_DOWNLOAD_DATA};
}

static bool IsOfPictures(const CustomObjectResource& look) {
  return look.prefabFolder == CustomCharacterList::folder;
}

bool CustomObjectResource::IsDownloaded() const {
  if (!IsOfPictures(*this)) return cloudAssetUrl.empty() || FromServer(*this).IsCached();
  const auto singer = CustomCharacterList::GetCharacterGifData(id);
  return singer && singer->IsDownloaded();
}

// Developers try out an installed bundle in place of what the game has.
static ResourceLoaderChain OnThisDevice(const CustomObjectResource& look, Ref<Component> host) {
  const std::string name = look.assetId.empty() ? look.id : look.assetId;
  auto chain = ResourceLoaderChain::Create(std::move(host));
  if (PlayerData::IsDebugMode)
    chain.Add(LocalAssetBundleFileLoader::FromStreamingAssets(look.assetBundleFilePath, name));
  if (look.IsBundled()) chain.Add(AssetPackLoader(look.assetBundleFilePath, name));
  chain.Add(ResourcesFolderLoader(look.TemplatePath()));
  return chain;
}

// Without it, nobody knows whether a file is damaged.
static bool IsThereRoom() try {
  const std::size_t ofSome = 16 << 20;
  Room::ForStrangers().Take(ofSome);
  return true;
} catch (const NoRoom&) {
  return false;
}

// Its bundle has come whole, but without a template that can be used. One that did not even open, as on a
// slow device, may be good.
static void Refuse(const CustomObjectResource& look) {
  const auto path = FileDownloaderClient::GetLocalPath(look.cloudAssetUrl);
  if (AssetBundleCenter::Instance().UnloadAssetBundle(path, false)) AssetClient::Refuse(path);
}

static Answer<Ref<Object>> LoadTemplate(CustomObjectResource look) {
  if (IsOfPictures(look)) co_return CustomCharacterList::TemplateOf(look.id);
  if (look.cloudAssetUrl.empty()) {
    ResourceLoaderChain chain = OnThisDevice(look, nullptr);
    co_return co_await chain.LoadObject();
  }
  CloudBundleLoader loader = FromServer(look);
  const Ref<Object> loaded = co_await loader.Load<Object>();
  if (!loaded && IsThereRoom()) Refuse(look);
  co_return loaded;
}

static Answer<Ref<Object>> PrepareAndLoad(CustomObjectResource look) {
  const auto singer = IsOfPictures(look) ? CustomCharacterList::GetCharacterGifData(look.id) : std::nullopt;
  if (singer)
    co_await singer->Download();
  else if (look.cloudAssetUrl.empty())
    co_await Prepare({look.TemplatePath()});
  co_return co_await LoadTemplate(look);
}

Answer<Ref<Object>> CustomObjectResource::Load() const { return PrepareAndLoad(*this); }
Answer<Ref<Object>> CustomObjectResource::LoadNow() const { return LoadTemplate(*this); }
void CustomObjectResource::Load(Ref<Component> host, std::function<void(Ref<Object>)> onSuccess,
                                std::function<void()> onFailed) const {
  OnThisDevice(*this, std::move(host)).LoadObject(std::move(onSuccess), std::move(onFailed));
}

NoFile CustomObjectResource::WhyNot() const {
  return cloudAssetUrl.empty() ? NoFile::content
                               : AssetClient::WhyNot(FileDownloaderClient::GetLocalPath(cloudAssetUrl));
}

void CustomObjectResource::LetGo() const {
  if (cloudAssetUrl.empty()) return Templates::LetGo(TemplatePath());
  AssetBundleCenter::Instance().UnloadAssetBundle(FileDownloaderClient::GetLocalPath(cloudAssetUrl), true);
}

// Pictures that the player's own singers need are theirs.
void CustomObjectResource::DeleteDownloaded() const {
  for (auto& address : Addresses()) FileDownloaderClient::DeleteCachedFile(address);
  const auto singer = IsOfPictures(*this) ? CustomCharacterList::GetCharacterGifData(id) : std::nullopt;
  if (singer) singer->DeleteCachedGifs(CustomCharacterList::LoadCharacterList());
}

}  // namespace quorvel
