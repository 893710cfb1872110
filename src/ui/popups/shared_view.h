// Views that every scene shares, such as the loading overlay. Each has a template of its own, is made when it
// is first needed, and outlives scene changes:
//
//   class SceneLoading : public SharedView<SceneLoading> {
//     static constexpr const char* path = "ui/SceneLoadingCanvas";
//     ...
//     FIELDS(SceneLoading, Component, bg)  // the base has no fields, so that its own base stands here
//   };
#pragma once
#include "core/quorvel.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"

namespace quorvel {

template <class T>
class SharedView : public Component {
 public:
  static T& Instance() {
    if (!instance_) Templates::Instantiate(T::path, &World::The().Kept());
    return *instance_;
  }
  static bool Exists() { return bool(instance_); }

 protected:
  void Created() override {
    if (!instance_) instance_ = static_cast<T*>(this);
  }

 private:
  static inline Ref<T> instance_;
};

}  // namespace quorvel
