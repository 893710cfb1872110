/*
 * Keeps the list of effects and hands it to the camera on the same object after each change;
 * without a camera only the list is kept. The single material is used just while the list is
 * empty.
 */
#include "stage/full_screen_shader_effect.h"

namespace quorvel {

REGISTER(FullScreenShaderEffect, AddMaterial, RemoveMaterial, ClearMaterials)

void FullScreenShaderEffect::Show() {
  const Ref<Camera> camera = Owner().Get<Camera>();
  if (!camera) return;
  camera->effects = materials;
  if (materials.empty() && material) camera->effects = {material};
}

void FullScreenShaderEffect::AddMaterial(const MaterialPtr& added) {
  if (!added) return;
  // Taken out first, so that a material stands in the list once and an added one always goes last.
  std::erase(materials, added);
  materials.push_back(added);
  Show();
}

void FullScreenShaderEffect::RemoveMaterial(const MaterialPtr& gone) {
  std::erase(materials, gone);
  if (material == gone) material = nullptr;
  Show();
}

void FullScreenShaderEffect::ClearMaterials() {
  materials.clear();
  Show();
}

void FullScreenShaderEffect::Destroyed() {
  // Before the clearing, or Show would put the single material back on the camera.
  material = nullptr;
  ClearMaterials();
}

}  // namespace quorvel
