#include "scene.h"

#include "log.h"
#include "template.h"
#include "world.h"

namespace engine {

Ref<SceneLoad> Scenes::Load(const std::string& name, Activation activation) {
  Ref<Object> prototype;
  try {
    prototype = Templates::Load("scenes/" + name);
  } catch (const std::exception& error) {
    LogError(error.what());
    return nullptr;
  }
  auto dropped = std::exchange(pending_, std::make_unique<SceneLoad>());
  pending_->name_ = name;
  pending_->prototype_ = prototype;
  pending_->held_ = activation == Activation::held;
  if (dropped) LetGo(dropped->name_);
  return pending_.get();
}

void Scenes::Keep(Object& object) { object.SetParent(&World::The().Kept()); }

void Scenes::Change() {
  if (!pending_ || pending_->held_) return;
  std::unique_ptr<SceneLoad> load = std::move(pending_);
  World& world = World::The();
  world.scene_->DestroyNow();
  Object& between = Object::Make("", world.root_);  // what listeners make already belongs to the new scene
  world.scene_ = &between;
  const std::string before = std::exchange(active_, load->name_);
  LetGo(before);
  Templates::LetGoOfScene();
  changing(active_);

  world.scene_ = &Object::Copy(*load->prototype_, world.root_);
  world.scene_->name = active_;
  for (auto children = between.Children(); Object * child : children) child->SetParent(world.scene_);
  between.DestroyNow();
  loaded(active_);
}

void Scenes::LetGo(const std::string& name) {
  if (name != active_ && !(pending_ && pending_->name_ == name)) Templates::LetGo("scenes/" + name);
}

void Scenes::Forget() {
  pending_.reset();
  active_.clear();
}

}  // namespace engine
