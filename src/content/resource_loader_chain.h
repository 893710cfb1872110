// Tries several places, one after the other, until one of them has what is wanted:
//
//   auto chain = ResourceLoaderChain::Create(host);
//   chain.Add(AssetPackLoader(pack, "neon")).Add(ResourcesFolderLoader("healthbars/neon"));
//   Ref<Object> bar = co_await chain.LoadObject();  // none: nowhere
#pragma once
#include "content/resource_loader.h"

namespace quorvel {

class ResourceLoaderChain : public IResourceLoader {
 public:
  // The host runs those loads that report by callbacks.
  static ResourceLoaderChain Create(Ref<Component> host) { return ResourceLoaderChain(std::move(host)); }

  template <class Loader>
  ResourceLoaderChain& Add(Loader loader) {
    loaders.push_back(std::make_shared<Loader>(std::move(loader)));
    return *this;
  }

  Answer<Ref<Object>> LoadObject() { return Load<Object>(); }
  template <class T>
  Answer<Loaded<T>> LoadFrom(std::size_t index) {  // those before it are left out
    first = index;
    return Load<T>();
  }

  using IResourceLoader::Load;
  template <class T>
  void Load(std::function<void(Loaded<T>)> onSuccess, std::function<void()> onFailed) const {
    if (host) host->Run(Report<T>(*this, std::move(onSuccess), std::move(onFailed)));
  }
  void LoadObject(std::function<void(Ref<Object>)> onSuccess, std::function<void()> onFailed) const {
    Load<Object>(std::move(onSuccess), std::move(onFailed));
  }

 private:
  explicit ResourceLoaderChain(Ref<Component> host) : host(std::move(host)) {}
  Answer<LoadedResult> Fetch(Wanted wanted) override;

  template <class T>
  static Routine Report(ResourceLoaderChain chain, std::function<void(Loaded<T>)> onSuccess,
                        std::function<void()> onFailed) {
    const Loaded<T> loaded = co_await chain.template Load<T>();
    if (loaded && onSuccess) onSuccess(loaded);
    if (!loaded && onFailed) onFailed();
  }

  Ref<Component> host;
  std::vector<std::shared_ptr<IResourceLoader>> loaders;
  std::size_t first = 0;
};

}  // namespace quorvel
