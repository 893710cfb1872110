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
static const Registered componentRegistered(Component::Class(), {});
REGISTER(Object, SetActive, Destroy)

// ---- tree ----

Object& Object::Make(std::string name, Object* parent) {
  auto* object = new Object;
  object->name = std::move(name);
  object->SetParent(parent);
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
  if (!parent) parent = &World::The().ActiveScene();
  if (parent->IsBelow(*this)) throw std::logic_error("cannot put " + Path() + " into " + parent->Path());
  Detach();
  parent_ = parent;
  parent->children_.push_back(this);
  Refresh();
}

int Object::SiblingIndex() const {
  return parent_ ? int(std::ranges::find(parent_->children_, this) - parent_->children_.begin()) : 0;
}

void Object::SetSiblingIndex(int index) {
  if (!parent_) return;
  auto& siblings = parent_->children_;
  std::erase(siblings, this);
  siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), this);
}

bool Object::IsBelow(const Object& other) const {
  for (const Object* at = this; at; at = at->parent_)
    if (at == &other) return true;
  return false;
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

std::string Object::Path() const {
  if (parent_) return parent_->Path() + "/" + name;
  return name.empty() ? "" : "/" + name;  // the root of the world has no name
}

// ---- place ----

Placement Object::LocalPlacement() const {
  Vec3 from = anchoring_ ? Vec3(anchoring_->Anchor()) : Vec3();
  return Placement::Of(from + position, rotation, scale);
}

Placement Object::WorldPlacement() const {
  return parent_ ? parent_->WorldPlacement() * LocalPlacement() : LocalPlacement();
}

// ---- components ----

void Object::Own(Component& component, const ClassInfo& info) {
  component.owner_ = this;
  component.info_ = &info;
  components_.push_back(&component);
  if (auto* anchoring = dynamic_cast<const Anchoring*>(&component)) anchoring_ = anchoring;
}

Component& Object::Attach(const ClassInfo& info, const std::function<void(Component&)>& setUp) {
  if (!info.make || !info.Is(Component::Class()))
    throw std::logic_error(std::string(info.name) + " is not a component that can be made");
  auto* component = static_cast<Component*>(info.make());
  Own(*component, info);
  if (setUp) setUp(*component);
  if (activeInScene_) Settle({component});
  return *component;
}

}  // namespace engine
