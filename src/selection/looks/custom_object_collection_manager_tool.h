// A tool for authors: photographs every health bar of a list, so that lists can show them. In a scene with a
// canvas, {"on": "/Tool", "do": "CustomObjectCollectionManagerTool.MakeListHealthBarAvatar"} begins it.
#pragma once
#include <filesystem>

#include "content/custom_object_resource.h"
#include "engine/draw/camera.h"

namespace quorvel {

class CustomObjectCollectionManagerTool : public Component {
 public:
  void MakeListHealthBarAvatar();  // into the folder "healthbars/avatars" of the player's data
  // What a player sees around this object, as soon as this frame is over.
  static Routine Capture(Ref<Object> target, std::filesystem::path savePath, int w, int h);

 private:
  Routine MakeAvatars(std::filesystem::path folder);
  Routine MakeAvatar(CustomObjectResource look, std::filesystem::path folder);

  std::shared_ptr<BaseCustomObjectCollection> listHealthBars;
  Ref<Object> rootTransform;
  Ref<Object> hudContainer;  // hides meanwhile
  Ref<Camera> mainCamera;

  FIELDS(CustomObjectCollectionManagerTool, Component, listHealthBars, rootTransform, hudContainer,
         mainCamera)
};

}  // namespace quorvel
