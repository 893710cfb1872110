// Scenes: templates named "scenes/<name>". A change happens between two frames.
#pragma once
#include "object.h"

namespace engine {

class SceneLoad : public Entity {  // a Ref to it reads as none once its scene is active
 public:
  bool Ready() const { return bool(prototype_); }
  void Activate() { held_ = false; }  // ends a hold; the scene changes after this frame
  bool IsDone() const { return false; }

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

  // The old scene is gone when `changing` comes; the new one is Created and Enabled when `loaded` comes, and
  // Started in the next frame.
  static inline Event<const std::string&> changing, loaded;  // with the new scene's name

 private:
  friend class World;
  static void Change();
  static void LetGo(const std::string& name);  // its template, when it is neither shown nor about to be
  static void Forget();                        // the world ends
  static inline std::unique_ptr<SceneLoad> pending_;
  static inline std::string active_;
};

}  // namespace engine
