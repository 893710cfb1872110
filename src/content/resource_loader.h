// What fetches one character, skin or effect by name. Where it comes from is the loader's own matter, and how
// it went is handed out:
//
//   ResourcesFolderLoader loader("characters/pip");  // stays until its load is over
//   Routine load = loader.Load<Character>();
//   while (co_await load.Next()) {
//     if (auto* loaded = load.Item<LoadedResult>()) Place(*loaded->As<Character>());
//     if (load.Item<LoadFailed>()) PlaceUsualOne();
//   }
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

struct LoadedResult {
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
struct LoadFailed {};

class IResourceLoader {
 public:
  using OnFailed = std::function<void()>;
  virtual ~IResourceLoader() = default;

  // T is a component of the template that the loader names, engine::Object for the template itself, or a kind
  // of data. Other items than the two above tell of a download; hand them on.
  template <class T>
  Routine Load(std::function<void(Loaded<T>)> onSuccess = {}, OnFailed onFailed = {}) {
    auto tell = [onSuccess = std::move(onSuccess)](const LoadedResult& loaded) {
      if (onSuccess) onSuccess(loaded.As<T>());
    };
    if (!onFailed) onFailed = [] {};
    return Fetch(Wanted::Of<T>(), std::move(tell), std::move(onFailed));
  }
  Routine LoadObject(std::function<void(Ref<Object>)> onSuccess = {}, OnFailed onFailed = {}) {
    return Load<Object>(std::move(onSuccess), std::move(onFailed));
  }

 protected:
  using OnSuccess = std::function<void(const LoadedResult&)>;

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
  virtual Routine Fetch(Wanted wanted, OnSuccess onSuccess, OnFailed onFailed) = 0;

  static LoadedResult Load(const std::string& path, const Wanted& wanted);  // empty: it cannot be had
  static LoadedResult Load(const AssetBundle& bundle, const std::string& assetName, const Wanted& wanted);
  static std::any Tell(const LoadedResult& loaded, const OnSuccess& onSuccess, const OnFailed& onFailed);
};

}  // namespace quorvel
