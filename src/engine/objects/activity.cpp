// Who is active. Every change of the tree ends here, in one function that brings each component below to the
// state it should have. Its hooks may therefore switch, add, move or destroy anything.
#include <utility>

#include "object.h"
#include "world.h"

namespace engine {

void Object::SetActive(bool active) {
  if (active_ == active) return;
  active_ = active;
  Refresh();
}

void Component::SetOn(bool on) {
  if (on_ == on) return;
  on_ = on;
  Object::Settle({this});
}

void Object::Refresh() {
  UpdateActive(!parent_ || parent_->activeInScene_);
  std::vector<Ref<Component>> found;
  Collect(found);
  Settle(found);
}

void Object::UpdateActive(bool parentActive) {
  const bool wasActive = std::exchange(activeInScene_, parentActive && active_ && !dying_);
  if (activeInScene_ && !wasActive) activeSince_ = Time().real;
  for (Object* child : children_) child->UpdateActive(activeInScene_);
}

void Object::Collect(std::vector<Ref<Component>>& found) const {
  found.insert(found.end(), components_.begin(), components_.end());
  for (Object* child : children_) child->Collect(found);
}

// First every Created, then every Enabled or Disabled, parents before their children.
void Object::Settle(const std::vector<Ref<Component>>& components) {
  for (auto& ref : components)
    if (Component* component = ref.Get()) Create(*component);
  for (auto& ref : components)
    if (Component* component = ref.Get()) SwitchEnabled(*component);
}

// Flags change before the hook is called, so a hook that leads back here does no harm.
void Object::Create(Component& component) {
  if (component.created_ || !component.owner_->activeInScene_) return;
  component.created_ = true;
  World::Guard(component, "Created", [&] { component.Created(); });
}

void Object::SwitchEnabled(Component& component) {
  bool active = component.owner_->activeInScene_;
  if (!active) component.StopRoutines();
  bool wanted = component.created_ && component.on_ && active;
  if (wanted == component.enabled_) return;
  component.enabled_ = wanted;
  if (wanted) {
    World::The().components_.Add(component);
    World::Guard(component, "Enabled", [&] { component.Enabled(); });
  } else {
    World::The().components_.Remove(component);
    World::Guard(component, "Disabled", [&] { component.Disabled(); });
  }
}

// ---- end of life ----

void Object::Destroy() { World::The().toDestroy_.push_back(this); }

void Object::DestroyNow() {
  if (dying_) return;
  dying_ = true;
  Refresh();  // Disabled
  CallDestroyed();
  Forget();
  Detach();
  World::The().graveyard_.emplace_back(this);  // its code may still be on the stack
}

// Hooks may move things out of here or into here, so this looks again until nothing is left to call.
void Object::CallDestroyed() {
  bool called = true;
  while (std::exchange(called, false)) {
    std::vector<Ref<Component>> found;
    Collect(found);
    for (auto& ref : found) {
      Component* component = ref.Get();
      if (!component || !component->created_ || !component->owner_->IsBelow(*this)) continue;
      End(*component);
      called = true;
    }
  }
}

void Object::End(Component& component) {
  component.created_ = false;
  World::Guard(component, "Destroyed", [&] { component.Destroyed(); });
}

void Object::Forget() {
  ForgetRefs();
  for (Component* component : components_) component->ForgetRefs();
  for (Object* child : children_) child->Forget();
}

void Object::RemoveNow(Component& component) {
  Ref<Component> alive = component;
  component.SetOn(false);
  component.StopRoutines();
  if (component.created_) End(component);
  if (!alive) return;  // a hook removed it already
  component.ForgetRefs();
  std::erase(components_, &component);
  if (dynamic_cast<const Anchoring*>(&component) == anchoring_) anchoring_ = nullptr;
  World::The().graveyard_.emplace_back(&component);
}

}  // namespace engine
