// Scenes: templates named "scenes/<name>". A change happens between two frames.
#pragma once
#include "object.h"

namespace engine {

class SceneLoad : public Entity {  // a Ref to it reads as none once its scene is active
 public:
  bool Ready() const { return prototype_ != nullptr; }
  void Activate() { held_ = false; }  // ends a hold; the scene changes after this frame

 private:
  friend class Scenes;
  std::string name_;
  Ref<Object> prototype_;
  bool held_ = false;
};

class Scenes {
 public:
  enum class Activation { whenReady, held };
  // A new load drops a pending one. An unknown name is logged and gives none.
  static Ref<SceneLoad> Load(const std::string& name, Activation activation = Activation::whenReady);
  static const std::string& ActiveName() { return active_; }
  static void Keep(Object& object);  // survives scene changes

  static inline Event<const std::string&> changing;  // new name; before anything of the new scene is created
  static inline Event<const std::string&> loaded;    // after Created and Enabled, before any Started

 private:
  friend class World;
  static void Change();
  static inline std::unique_ptr<SceneLoad> pending_;
  static inline std::string active_;
};

}  // namespace engine
