// Scene objects: a tree of named things that have a place, and components for their behaviour.
#pragma once
#include <string>
#include <vector>

#include "component.h"
#include "shapes.h"

namespace engine {

// A component that gives its object an area and says where its position counts from: a widget's rectangle.
class Anchoring {
 public:
  virtual ~Anchoring() = default;
  virtual Vec2 Anchor() const = 0;  // in the parent's space
  virtual Rect Area() const = 0;    // in the object's own space
  virtual void Stretch() = 0;       // as large as the parent, and ever with it; "stretch": true in templates
};

class Object final : public Entity {
 public:
  std::string name;
  std::string tag;
  int layer = 0;
  Vec3 position;
  float rotation = 0;
  Vec2 scale{1, 1};

  // ---- making ----
  static Object& Make(std::string name, Object* parent = nullptr);      // no parent: the active scene
  static Object& Copy(const Object& source, Object* parent = nullptr);  // a template or a live object

  // ---- tree ----
  Object* Parent() const { return parent_; }
  const std::vector<Object*>& Children() const { return children_; }
  void SetParent(Object* parent);  // as its last child; none: the active scene
  int SiblingIndex() const;
  void SetSiblingIndex(int index);
  bool IsBelow(const Object& other) const;        // or is that very object
  Ref<Object> Find(std::string_view path) const;  // "Frame/Title"
  std::string Path() const;                       // "/Home/Frame/Title", for messages

  // ---- place ----
  Placement LocalPlacement() const;  // inside the parent
  Placement WorldPlacement() const;
  const Anchoring* Anchored() const { return anchoring_; }  // none for a plain object

  // ---- activity ----
  void SetActive(bool active);
  bool IsActive() const { return active_; }                // its own flag
  bool IsActiveInScene() const { return activeInScene_; }  // with all its parents
  double ActiveSince() const { return activeSince_; }      // on the clock that never stops

  // ---- components ----
  template <class T>
  T& Add() {
    return static_cast<T&>(Attach(ClassOf<T>()));
  }
  template <class T>
  T& Add(const std::function<void(T&)>& setUp) {  // sets fields before Created runs
    return static_cast<T&>(Attach(ClassOf<T>(), [&](Component& made) { setUp(static_cast<T&>(made)); }));
  }
  // T may be a base class or an interface. Keep the result: searching a large tree in every frame is slow.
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
  Ref<T> InParents() const {  // begins with this object
    for (const Object* at = this; at; at = at->parent_)
      if (Ref<T> found = at->Get<T>()) return found;
    return nullptr;
  }
  template <class T>
  Ref<T> InChildren(bool alsoInactive = false) const {  // begins with this object
    if (!alsoInactive && !activeInScene_) return nullptr;
    if (Ref<T> found = Get<T>()) return found;
    for (Object* child : children_)
      if (Ref<T> found = child->InChildren<T>(alsoInactive)) return found;
    return nullptr;
  }
  template <class T>
  std::vector<Ref<T>> AllInChildren(bool alsoInactive = false) const {
    std::vector<Ref<Component>> all;
    Collect(all);
    std::vector<Ref<T>> found;
    for (auto& component : all)
      if (T* typed = dynamic_cast<T*>(component.Get()))
        if (alsoInactive || component->Owner().activeInScene_) found.push_back(typed);
    return found;
  }
  const std::vector<Component*>& Components() const { return components_; }
  Component& Attach(const ClassInfo& info, const std::function<void(Component&)>& setUp = {});
  void RemoveNow(Component& component);
  // In a tree that does not live yet: a component gives way to one of a derived class, which inherits its
  // place, its fields, and all references from this tree.
  Component& Replace(Component& below, const ClassInfo& heir);

  // ---- end ----
  void Destroy();     // at the end of this frame; until then it lives on
  void DestroyNow();  // hooks and references now, memory at the end of the frame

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
  friend class TreeCopier;
  template <class S, class Base>
  friend ClassInfo MakeClass(std::string_view);

  Object() = default;
  void Own(Component& component, const ClassInfo& info);
  void Detach();

  void Refresh();
  void UpdateActive(bool parentActive);
  void Collect(std::vector<Ref<Component>>& found) const;
  static void Settle(const std::vector<Ref<Component>>& components);
  static void Create(Component& component);
  static void SwitchEnabled(Component& component);

  void CallDestroyed();
  static void End(Component& component);
  void Forget();

  Object* parent_ = nullptr;
  std::vector<Object*> children_;
  std::vector<Component*> components_;
  const Anchoring* anchoring_ = nullptr;
  bool active_ = true, activeInScene_ = false, dying_ = false;
  double activeSince_ = 0;
};

}  // namespace engine
