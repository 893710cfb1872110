#include "object.h"

#include <algorithm>
#include <stdexcept>

#include "world.h"

namespace engine {

ClassInfo& Component::Class() {
  static ClassInfo info = MakeClass<Component, Entity>("Component");
  return info;
}
ClassInfo& Object::Class() {
  static ClassInfo info = MakeClass<Object, Entity>("Object");
  return info;
}

static const Registered componentRegistered(Component::Class(), {}), objectRegistered(Object::Class(), {});

void CopyEvent(void* to, const void* from) { CopyAs<EventBase>(to, from); }

void BoundCall::Invoke() const {
  if (target && operation) operation->call(*target, argument);
}

// ---- tree ----
Object& Object::Make(std::string name, Object* parent) {
  auto* object = new Object;
  object->name = std::move(name);
  object->SetParent(parent ? parent : &World::The().ActiveScene());
  return *object;
}

Object::~Object() {
  for (Object* child : children_) delete child;
  for (Component* component : components_) delete component;
}

void Object::Detach() {
  if (parent_) std::erase(parent_->children_, this);
  parent_ = nullptr;
}

void Object::SetParent(Object* parent) {
  Detach();
  parent_ = parent;
  parent->children_.push_back(this);
  Refresh(*this);
}

int Object::SiblingIndex() const {
  return int(std::ranges::find(parent_->children_, this) - parent_->children_.begin());
}

void Object::SetSiblingIndex(int index) {
  auto& siblings = parent_->children_;
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

Ref<Object> Object::Find(std::string_view path) const {
  const Object* at = this;
  while (!path.empty()) {
    auto end = path.find('/');
    auto child = std::ranges::find(at->children_, path.substr(0, end), &Object::name);
    if (child == at->children_.end()) return nullptr;
    at = *child;
    path.remove_prefix(end == path.npos ? path.size() : end + 1);
  }
  return const_cast<Object*>(at);
}

Placement Object::LocalPlacement() const {
  Vec3 from = anchoring_ ? Vec3(anchoring_->Anchor()) : Vec3();
  return Placement::Of(from + position, rotation, scale);
}

Placement Object::WorldPlacement() const {
  return parent_ ? parent_->WorldPlacement() * LocalPlacement() : LocalPlacement();
}

// ---- activity: bring every component below to the state it should have; hooks may change the tree meanwhile
// ----
void Object::UpdateActive(bool parentActive, std::vector<Ref<Component>>& found) {
  activeInScene_ = parentActive && active_ && !dying_;
  for (Component* component : components_) found.push_back(component);
  for (Object* child : children_) child->UpdateActive(activeInScene_, found);
}

void Object::Refresh(Object& root) {
  World& world = World::The();
  std::vector<Ref<Component>> found;
  root.UpdateActive(root.parent_ ? root.parent_->activeInScene_ : root.active_, found);
  for (auto& ref : found) {
    Component* c = ref.Get();
    if (!c || c->created_ || !c->owner_->activeInScene_) continue;
    c->created_ = true;
    World::Guard(*c, &Component::Created, "Created");
  }
  for (auto& ref : found) {
    Component* c = ref.Get();
    if (!c) continue;
    bool wanted = c->created_ && c->on_ && c->owner_->activeInScene_;
    if (!c->owner_->activeInScene_ && c->hasRoutines_) c->StopRoutines();
    if (wanted == c->enabled_) continue;
    c->enabled_ = wanted;
    if (wanted) {
      world.Enter(*c);
      World::Guard(*c, &Component::Enabled, "Enabled");
    } else {
      world.Leave(*c);
      World::Guard(*c, &Component::Disabled, "Disabled");
    }
  }
}

void Object::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  Refresh(*this);
}

void Component::SetOn(bool on) {
  if (on_ == on) return;
  on_ = on;
  Object::Refresh(*owner_);
}

void Object::Own(Component& component, const ClassInfo& info) {
  component.owner_ = this;
  component.info_ = &info;
  components_.push_back(&component);
  if (auto* anchoring = dynamic_cast<const Anchoring*>(&component)) anchoring_ = anchoring;
}

Component& Object::Attach(const ClassInfo& info, const std::function<void(Component&)>& setUp) {
  if (!info.make) throw std::logic_error(std::string(info.name) + " is not a component that can be made");
  auto* component = static_cast<Component*>(info.make());
  Own(*component, info);
  if (setUp) setUp(*component);
  if (activeInScene_) Refresh(*this);
  return *component;
}

// ---- end of life ----
void Object::Destroy() { World::The().toDestroy_.push_back(this); }

void Object::Forget() {
  ForgetRefs();
  for (Component* component : components_) component->ForgetRefs();
  for (Object* child : children_) child->Forget();
}

void Object::DestroyNow() {
  if (dying_) return;
  dying_ = true;
  Refresh(*this);  // Disabled
  std::vector<Ref<Component>> found;
  UpdateActive(false, found);
  for (auto& ref : found)
    if (Component* c = ref.Get(); c && c->created_) World::Guard(*c, &Component::Destroyed, "Destroyed");
  Forget();
  Detach();
  World::The().graveyard_.emplace_back(this);  // its code may still be on the stack
}

void Object::RemoveNow(Component& component) {
  component.on_ = false;
  Refresh(*this);
  component.StopRoutines();
  if (component.created_) World::Guard(component, &Component::Destroyed, "Destroyed");
  component.ForgetRefs();
  std::erase(components_, &component);
  if (dynamic_cast<const Anchoring*>(&component) == anchoring_) anchoring_ = nullptr;
  World::The().graveyard_.emplace_back(&component);
}

// ---- deep copy ----
struct TreeCopy {
  static void* Self(Entity* entity) { return dynamic_cast<void*>(entity); }
  static void CopyFields(const ClassInfo& info, Entity* to, Entity* from) {
    for (auto& field : info.Fields()) field.type->copy(field.In(Self(to)), field.In(Self(from)));
  }
  static Object* Clone(const Object& source) {
    auto* copy = new Object;
    auto& from = const_cast<Object&>(source);
    CopyFields(Object::Class(), copy, &from);
    from.twin_ = copy;
    copy->components_.reserve(source.components_.size());
    for (Component* old : source.components_) {
      auto* component = static_cast<Component*>(old->info_->make());
      copy->Own(*component, *old->info_);
      CopyFields(*old->info_, component, old);
      old->twin_ = component;
    }
    copy->children_.reserve(source.children_.size());
    for (Object* child : source.children_) {
      copy->children_.push_back(Clone(*child));
      copy->children_.back()->parent_ = copy;
    }
    return copy;
  }
  static void Remap(const TypeInfo& type, void* field) {
    switch (type.kind) {
      case Kind::Ref: {
        auto& ref = *static_cast<const RefOps*>(type.ops);
        if (Entity* target = ref.get(field); target && target->twin_) ref.set(field, target->twin_);
        break;
      }
      case Kind::Event:
        for (auto& call : static_cast<EventBase*>(field)->bound)
          if (call.target && call.target->twin_) call.target = static_cast<Component*>(call.target->twin_);
        break;
      case Kind::List: {
        auto& list = *static_cast<const ListOps*>(type.ops);
        for (std::size_t i = 0, n = list.size(field); i < n; ++i) Remap(*list.element, list.at(field, i));
        break;
      }
      case Kind::Record:
        for (auto& inner : type.record().Fields())
          if (inner.refers) Remap(*inner.type, inner.In(field));
        break;
      default: break;  // maps of references: as lists
    }
  }
  static void RemapTree(Object& copy) {
    for (Component* component : copy.components_)
      for (auto& field : component->info_->Fields())
        if (field.refers) Remap(*field.type, field.In(Self(component)));
    for (Object* child : copy.children_) RemapTree(*child);
  }
  static void ForgetTwins(const Object& source) {
    const_cast<Object&>(source).twin_ = nullptr;
    for (Component* component : source.components_) component->twin_ = nullptr;
    for (Object* child : source.children_) ForgetTwins(*child);
  }
};

Object& Object::Copy(const Object& source, Object* parent) {
  Object* copy = TreeCopy::Clone(source);
  TreeCopy::RemapTree(*copy);
  TreeCopy::ForgetTwins(source);
  copy->name += "(Clone)";
  copy->SetParent(parent ? parent : &World::The().ActiveScene());
  return *copy;
}

}  // namespace engine
