// What fetches one character, skin or effect by name. Where it comes from is the loader's own matter:
//
//   ResourcesFolderLoader loader("characters/pip");  // stays until its load is over
//   Ref<Character> singer = co_await loader.Load<Character>();  // none: it cannot be had
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"
#include "engine/objects/routine.h"

namespace engine {
class AssetBundle;
}

namespace quorvel {

// How something loaded is kept: data as shared_ptr<T>, all else as Ref<T>.
template <class T>
using Loaded = std::conditional_t<std::is_base_of_v<Asset, T>, std::shared_ptr<T>, Ref<T>>;

struct LoadedResult {           // empty: it cannot be had
  Ref<Entity> Object;           // the template, or the component of it that was asked for
  std::shared_ptr<Asset> data;  // or the data

  explicit operator bool() const { return Object || data; }
  template <class T>
  Loaded<T> As() const {
    if constexpr (std::is_base_of_v<Asset, T>)
      return std::dynamic_pointer_cast<T>(data);
    else
      return dynamic_cast<T*>(Object.Get());
  }
};

class IResourceLoader {
  friend class ResourceLoaderChain;

 public:
  virtual ~IResourceLoader() = default;

  // T is a component of the template that the loader names, engine::Object for the template itself, or a kind
  // of data. The items on the way tell of a download.
  template <class T>
  Answer<Loaded<T>> Load() {
    auto fetch = Fetch(Wanted::Of<T>());
    while (co_await fetch.Next()) co_yield *fetch.LastItem();
    const LoadedResult loaded = co_await std::move(fetch);
    co_return loaded.As<T>();
  }

 protected:
  struct Wanted {
    const std::type_info* type;
    Entity* (*in)(Object& root);  // finds it in a template; none: it is data

    template <class T>
    static Wanted Of() {
      if constexpr (std::is_base_of_v<Asset, T>)
        return {&typeid(T), nullptr};
      else if constexpr (std::is_same_v<T, Object>)
        return {&typeid(T), [](Object& root) -> Entity* { return &root; }};
      else
        return {&typeid(T), [](Object& root) -> Entity* { return root.Get<T>().Get(); }};
    }
  };
  virtual Answer<LoadedResult> Fetch(Wanted wanted) = 0;

  static LoadedResult Load(const std::string& path, const Wanted& wanted);
  static LoadedResult Load(const AssetBundle& bundle, const std::string& assetName, const Wanted& wanted);
};

}  // namespace quorvel
