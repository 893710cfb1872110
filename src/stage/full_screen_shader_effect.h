// The effects over the whole picture of its camera, one after another.
#pragma once
#include "core/quorvel.h"
#include "engine/draw/camera.h"

namespace quorvel {

class FullScreenShaderEffect : public Component {
 public:
  void AddMaterial(const MaterialPtr& added);  // as the last one
  void RemoveMaterial(const MaterialPtr& gone);
  void ClearMaterials();
  bool IsEmpty() const { return materials.empty() && !material; }

 private:
  void Created() override { Show(); }
  void Destroyed() override;
  void Show();

  MaterialPtr material;  // alone, as long as there are no others
  std::vector<MaterialPtr> materials;

  FIELDS(FullScreenShaderEffect, Component, material)
};

}  // namespace quorvel
