// Services of which there is one. They are components, and outlive the scene in which they were first needed:
//
//   class ToastManager : public Singleton<ToastManager> {
//     ...
//     FIELDS(ToastManager, Component, template)  // the base has no fields, so that its own base stands here
//   };
//   ToastManager::Instance().Show(text);
#pragma once
#include "core/quorvel.h"
#include "engine/objects/log.h"
#include "engine/objects/scene.h"
#include "engine/objects/world.h"

namespace quorvel {

// The latest one made is the one that counts.
template <class T>
class Singleton : public Component {
 public:
  static T& Instance() {
    if (!instance_) instance_ = Find();
    return instance_ ? *instance_ : Make();
  }
  virtual void OnCreated() {}  // of one that no scene brought along: loads what it works with

 protected:
  void Created() override { instance_ = static_cast<T*>(this); }

 private:
  static Ref<T> Find() {
    auto& world = World::The();
    Ref<T> found = world.Find<T>();
    if (!found) return nullptr;
    if (world.ActiveScene().AllInChildren<T>().size() + world.Kept().AllInChildren<T>().size() > 1)
      LogError(
          "[Singleton] Something went really wrong  - there should never be more than 1 singleton! "
          "Reopening the scene might fix it.");
    else
      Log("[Singleton] Using instance already created: " + found->Owner().name);
    Scenes::Keep(found->Owner());
    return found;
  }

  static T& Make() {
    std::string type(ClassOf<T>().name);
    T& made = Object::Make("(singleton) " + type, &World::The().Kept()).template Add<T>();
    made.OnCreated();
    Log("[Singleton] An instance of " + type + " is needed: " + made.Owner().name +
        " was created and survives scene changes");
    return made;
  }

  static inline Ref<T> instance_;
};

// The first one made is the one that counts: a second one removes itself.
template <class T>
class SingletonComponent : public Component {
 public:
  static T& Instance() {
    if (instance_) return *instance_;
    instance_ = World::The().Find<T>();
    if (!instance_) instance_ = Object::Make(std::string(ClassOf<T>().name)).template Add<T>();
    Scenes::Keep(instance_->Owner());
    return *instance_;
  }

 protected:
  void Created() override {
    if (&Instance() != this) Owner().RemoveNow(*this);
  }

 private:
  static inline Ref<T> instance_;
};

}  // namespace quorvel
