// Scene objects that come and go often during a song: notes, hit effects, judgements, toasts. They are used
// again instead of being made anew.
//
//   pool.CreateInstance(Templates::Load("hud/splash"), &notes);
//   Ref<Object> splash = pool.Get(true);
//   pool.ReturnAfterDelay(splash, 0.4f);
#pragma once
#include <functional>
#include <map>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

// A pool belongs to the component that uses it; its objects belong to their scene. Those that are gone with
// it are forgotten.
class ObjectPool : public Entity {
 public:
  using OnCreate = std::function<void(Object&)>;
  explicit ObjectPool(OnCreate onCreate = {}) : onCreate_(std::move(onCreate)) {}

  // A free one, switched on. With `create` a pool that has none copies its template, or the first object that
  // is in use. None when there is nothing to copy.
  Ref<Object> Get(bool create);
  int InUse();
  void AddInUse(Ref<Object> object);  // one that its owner made
  void Return(Ref<Object> object);    // leaves it switched on or off
  void ReturnAndSetActive(Ref<Object> object, bool active);
  void ReturnAfterDelay(Ref<Object> object, float seconds);  // of game time; 0: never
  void ReturnAll();                                          // and switches them off
  void DestroyAll();

  void CreateInstance(Object& source, Object* parent);  // a free one; the source becomes the template
  // Makes that many more, one in each frame, unless as many are free already.
  Routine Prewarm(Ref<Object> source, Ref<Object> parent, int count);

 private:
  bool Grow();

  Ref<Object> template_;
  std::vector<Ref<Object>> free_, used_;  // the first free one is the next to go
  OnCreate onCreate_;
};

// For what has several looks: a pool for each, by its id.
class ObjectPools {
 public:
  ObjectPool& Of(const std::string& id, Object& look, Object* parent);
  void Clear();  // and destroys what they have made

 private:
  std::map<std::string, ObjectPool> pools_;
};

// What finds its own way back: pool->Return(Owner()).
class PoolItemComponent : public Component {
 public:
  Ref<ObjectPool> pool;  // that made it

  FIELDS(PoolItemComponent, Component)
};

}  // namespace quorvel
