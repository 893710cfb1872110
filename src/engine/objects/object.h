// Scene objects and their components.
#pragma once
#include <string>
#include <vector>

#include "event.h"
#include "reflect.h"
#include "routine.h"
#include "shapes.h"

namespace engine {

class Object;
class RunningRoutine;
using RoutineHandle = Ref<RunningRoutine>;

class Component : public Entity {
 public:
  // Hooks, in the order of a component's life. None runs while its object is inactive.
  virtual void Created() {}  // once, inside the call that makes or first activates it
  virtual void Enabled() {}  // at every activation, inside the activating call
  virtual void Started() {}  // once, just before its first frame
  virtual void FixedFrame() {}
  virtual void Frame() {}
  virtual void LateFrame() {}
  virtual void Disabled() {}
  virtual void Destroyed() {}
  virtual void AppPaused(bool) {}  // the game went to the background, or came back

  Object& Owner() const { return *owner_; }
  bool IsOn() const { return on_; }
  void SetOn(bool on);  // switches this component only

  RoutineHandle Run(Routine routine);  // runs to its first wait now; ends with this object's activity
  void StopRoutines();

  using FieldsOf = Component;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor) { visitor("on", on_); }

 private:
  friend class Object;
  friend class World;
  friend struct TreeCopy;
  Object* owner_ = nullptr;
  const ClassInfo* info_ = nullptr;
  bool on_ = true;
  bool created_ = false, enabled_ = false, started_ = false, hasRoutines_ = false;
  std::uint32_t frameIndex_ = 0;
};

// A component that gives its object an area and says where its position counts from: a widget's rectangle.
class Anchoring {
 public:
  virtual ~Anchoring() = default;
  virtual Vec2 Anchor() const = 0;  // in the parent's space
  virtual Rect Area() const = 0;    // in the object's own space
};

class Object final : public Entity {
 public:
  std::string name;
  std::string tag;
  int layer = 0;
  Vec3 position;
  float rotation = 0;
  Vec2 scale{1, 1};

  static Object& Make(std::string name, Object* parent = nullptr);      // no parent: the active scene
  static Object& Copy(const Object& source, Object* parent = nullptr);  // a template or a live object

  Object* Parent() const { return parent_; }
  const std::vector<Object*>& Children() const { return children_; }
  void SetParent(Object* parent);
  int SiblingIndex() const;
  void SetSiblingIndex(int index);

  Placement LocalPlacement() const;  // inside the parent
  Placement WorldPlacement() const;
  const Anchoring* Anchored() const { return anchoring_; }  // none for a plain object

  void SetActive(bool active);
  bool IsActive() const { return active_; }  // its own flag
  bool IsActiveInScene() const { return activeInScene_; }

  template <class T>
  T& Add() {
    return static_cast<T&>(Attach(ClassOf<T>()));
  }
  template <class T>
  T& Add(const std::function<void(T&)>& setUp) {  // sets fields before Created runs
    return static_cast<T&>(Attach(ClassOf<T>(), [&](Component& made) { setUp(static_cast<T&>(made)); }));
  }
  template <class T>
  Ref<T> Get() const {
    for (Component* component : components_)
      if (T* found = dynamic_cast<T*>(component)) return found;
    return nullptr;
  }
  template <class T>
  T& GetOrAdd() {
    Ref<T> found = Get<T>();
    return found ? *found : Add<T>();
  }
  template <class T>
  Ref<T> InParents() const {
    for (const Object* at = this; at; at = at->parent_)
      if (Ref<T> found = at->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  Ref<T> InChildren(bool alsoInactive = false) const {
    if (!alsoInactive && !activeInScene_) return nullptr;
    if (Ref<T> found = Get<T>()) return found;
    for (Object* child : children_)
      if (Ref<T> found = child->InChildren<T>(alsoInactive)) return found;
    return nullptr;
  }
  Ref<Object> Find(std::string_view path) const;  // "Frame/Title"

  void Destroy();     // at the end of this frame
  void DestroyNow();  // hooks and references now, memory at the end of the frame

  Component& Attach(const ClassInfo& info, const std::function<void(Component&)>& setUp = {});
  void RemoveNow(Component& component);
  const std::vector<Component*>& Components() const { return components_; }

  ~Object() override;
  using FieldsOf = Object;
  static ClassInfo& Class();
  void VisitOwnFields(auto&& visitor) {
    visitor("name, tag, layer, position, rotation, scale, active", name, tag, layer, position, rotation,
            scale, active_);
  }

 private:
  friend class World;
  friend class Component;
  friend struct TreeCopy;
  static void Refresh(Object& root);
  Object() = default;
  template <class S, class Base>
  friend ClassInfo MakeClass(std::string_view);
  void UpdateActive(bool parentActive, std::vector<Ref<Component>>& found);
  void Forget();
  void Own(Component& component, const ClassInfo& info);
  void Detach();
  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  const Anchoring* anchoring_ = nullptr;
  bool active_ = true, activeInScene_ = false, dying_ = false;
};

}  // namespace engine
