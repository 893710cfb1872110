// An effect over the whole picture, which charts, clips and buttons bring, change and take away again:
//
//   {"on": "/Effects/Wave", "do": "SetFullScreenEffect.SetShaderProperty", "with": "amount:2:0.02"}
//
// The material is its own, whoever else names the same shader. With the number `amount` at 0 it costs
// nothing.
#pragma once
#include "core/quorvel.h"
#include "engine/motion/tween.h"
#include "stage/full_screen_shader_effect.h"

namespace quorvel {

ENUM(CameraKind, MainCamera, MapCamera)  // everything but the interface; the stage without notes
ENUM(QualityLevel, VeryLow, Low, Normal, High)

class SetFullScreenEffect : public Component {
 public:
  void AddEffect();  // as the last one; nothing happens at a quality that it is not for
  void RemoveEffect();
  void ThemHaiHieuUng(MaterialPtr second) { Add({second}); }  // its own and another one
  void ThemNhieuHieuUng() { Add(others); }                    // its own and all others

  // "name:seconds:value": to that value, or by so much from what it is
  void SetShaderProperty(const std::string& text) { Animate(text, false); }
  void AddShaderPropertyValue(const std::string& text) { Animate(text, true); }
  // "name:value:speed:enabled": by itself it always returns there
  void SetShaderPropertyAutoResetValueToDefaultData(const std::string& text);

  CameraKind cameraType = CameraKind::MainCamera;
  std::vector<QualityLevel> qualityLevels{QualityLevel::High, QualityLevel::Normal};  // none: all
  MaterialPtr material;
  std::vector<MaterialPtr> others;
  float startAmount = -1;  // of the effect, before anybody changes it; -1: as the shader says

  FIELDS(SetFullScreenEffect, Component, cameraType, qualityLevels, material, others, startAmount)

 private:
  struct ShaderPropertyState {
    std::string name;
    float defaultValue = 0, resetSpeed = 0;
    bool autoReset = false;
    bool isKnown = false;  // to the shader
    TweenHandle routine;
  };

  void Created() override;
  void Frame() override;
  void Destroyed() override;
  Ref<Camera> Target() const;
  void Add(const std::vector<MaterialPtr>& further);
  bool IsAllowed() const;
  void Animate(const std::string& text, bool isAdded);
  ShaderPropertyState& Property(const std::string& name);

  Ref<FullScreenShaderEffect> effect_;  // where it has been added
  std::vector<MaterialPtr> added_;
  std::vector<ShaderPropertyState> properties_;
};

}  // namespace quorvel
