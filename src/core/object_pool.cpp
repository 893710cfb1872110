#include "core/object_pool.h"

#include <algorithm>

#include "core/step_routine_runner.h"

namespace quorvel {

REGISTER(PoolItemComponent)

static void ForgetGone(std::vector<Ref<Object>>& objects) {
  std::erase_if(objects, [](const Ref<Object>& object) { return !object; });
}

int ObjectPool::InUse() {
  ForgetGone(used_);
  return int(used_.size());
}

Ref<Object> ObjectPool::Get(bool create) {
  ForgetGone(free_);
  if (free_.empty() && !(create && Grow())) return nullptr;
  Ref<Object> next = free_.front();
  free_.erase(free_.begin());
  used_.push_back(next);
  next->SetActive(true);
  return next;
}

bool ObjectPool::Grow() {
  ForgetGone(used_);
  Ref<Object> first = used_.empty() ? nullptr : used_.front();
  Ref<Object> source = template_ ? template_ : first;
  if (!source) return false;
  Object* parent = first ? first->Parent() : source->Parent();
  if (parent->IsBelow(World::The().Templates())) return false;  // what is made there is never seen
  CreateInstance(*source, parent);
  return true;
}

void ObjectPool::AddInUse(Ref<Object> object) { used_.push_back(object); }

void ObjectPool::Return(Ref<Object> object) {
  std::erase(used_, object);
  if (object && std::ranges::find(free_, object) == free_.end()) free_.push_back(object);
}

void ObjectPool::ReturnAndSetActive(Ref<Object> object, bool active) {
  if (object) object->SetActive(active);
  Return(object);
}

void ObjectPool::ReturnAfterDelay(Ref<Object> object, float seconds) {
  if (seconds <= 0) return;
  StepRoutineRunner::Instance().After(seconds, [pool = Ref<ObjectPool>(*this), object] {
    if (pool) pool->Return(object);
  });
}

void ObjectPool::ReturnAll() {
  for (auto& object : std::exchange(used_, {})) ReturnAndSetActive(object, false);
}

void ObjectPool::DestroyAll() {
  for (auto* objects : {&used_, &free_})
    for (auto& object : std::exchange(*objects, {}))
      if (object) object->DestroyNow();
}

void ObjectPool::CreateInstance(Object& source, Object* parent) {
  Object& made = Object::Copy(source, parent);
  made.SetActive(false);
  free_.push_back(made);
  if (auto item = made.Get<PoolItemComponent>()) item->pool = this;
  if (onCreate_) onCreate_(made);
  template_ = source;
}

Routine ObjectPool::Prewarm(Ref<Object> source, Ref<Object> parent, int count) {
  if (int(free_.size()) >= count) co_return;
  const Ref<ObjectPool> self = *this;  // its owner may let go of it meanwhile
  for (int made = 0; made < count && self && source && parent; ++made) {
    CreateInstance(*source, parent.Get());
    co_await NextFrame();
  }
}

ObjectPool& ObjectPools::Of(const std::string& id, Object& look, Object* parent) {
  const auto [entry, isNew] = pools_.try_emplace(id);
  if (isNew) entry->second.CreateInstance(look, parent);
  return entry->second;
}

void ObjectPools::Clear() {
  for (auto& [id, pool] : pools_) pool.DestroyAll();
  pools_.clear();
}

}  // namespace quorvel
