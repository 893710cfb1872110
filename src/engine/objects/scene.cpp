#include "scene.h"

#include "log.h"
#include "template.h"
#include "world.h"

namespace engine {

Ref<SceneLoad> Scenes::Load(const std::string& name, Activation activation) {
  auto load = std::make_unique<SceneLoad>();
  try {
    load->prototype_ = &Templates::Load("scenes/" + name);
  }  // in the real one: assets first, in the background
  catch (const std::exception& error) {
    LogError(error.what());
    return nullptr;
  }
  load->name_ = name;
  load->held_ = activation == Activation::held;
  pending_ = std::move(load);
  return pending_.get();
}

void Scenes::Keep(Object& object) { object.SetParent(&World::The().Kept()); }

void Scenes::Change() {
  if (!pending_ || pending_->held_) return;
  auto load = std::move(pending_);
  World& world = World::The();
  world.scene_->DestroyNow();
  active_ = load->name_;
  changing(active_);
  world.scene_ = &Object::Copy(*load->prototype_, world.root_);
  world.scene_->name = active_;
  loaded(active_);
}

}  // namespace engine
