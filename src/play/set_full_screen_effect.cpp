#include "play/set_full_screen_effect.h"

#include <algorithm>

#include "core/debug_log.h"
#include "core/given.h"
#include "core/values/setting_controller.h"
#include "engine/objects/clock.h"
#include "play/game_controller.h"
#include "stage/action_text.h"

namespace quorvel {

REGISTER(SetFullScreenEffect, AddEffect, RemoveEffect, ThemHaiHieuUng, ThemNhieuHieuUng, SetShaderProperty,
         AddShaderPropertyValue, SetShaderPropertyAutoResetValueToDefaultData)

void SetFullScreenEffect::Created() {
  if (material) material = std::make_shared<Material>(*material);
  if (const auto amount = Given(startAmount); amount && material) material->Set("amount", *amount);
}

// A stage may leave in the middle of a song.
void SetFullScreenEffect::Destroyed() { RemoveEffect(); }

// ---- on and off ----

Ref<Camera> SetFullScreenEffect::Target() const {
  auto game = GameController::THIS;
  if (!game) return nullptr;
  return cameraType == CameraKind::MainCamera ? game->mainCamera : game->mapCamera;
}

bool SetFullScreenEffect::IsAllowed() const {
  const auto quality = QualityLevel(int(SettingController::Quality));
  return qualityLevels.empty() || std::ranges::count(qualityLevels, quality) > 0;
}

void SetFullScreenEffect::AddEffect() {
  if (!Target()) return LogWarning("AddEffect: Camera is null");
  if (!IsAllowed()) return DebugLog::LogWarning("AddEffect: Quality level not supported");
  if (!material) return LogError(Owner().Path() + ": AddEffect: Material is null");
  RemoveEffect();
  Add({});
}

void SetFullScreenEffect::Add(const std::vector<MaterialPtr>& further) {
  const Ref<Camera> camera = Target();
  if (!camera || !IsAllowed()) return;
  effect_ = camera->Owner().GetOrAdd<FullScreenShaderEffect>();
  added_.push_back(material);
  added_.insert(added_.end(), further.begin(), further.end());
  for (auto& one : added_) effect_->AddMaterial(one);
}

void SetFullScreenEffect::RemoveEffect() {
  const Ref<FullScreenShaderEffect> left = std::exchange(effect_, nullptr);
  for (auto& one : std::exchange(added_, {}))
    if (left) left->RemoveMaterial(one);
  if (left && left->IsEmpty()) left->Owner().RemoveNow(*left);
}

// ---- its numbers ----

SetFullScreenEffect::ShaderPropertyState& SetFullScreenEffect::Property(const std::string& name) {
  auto found = std::ranges::find(properties_, name, &ShaderPropertyState::name);
  if (found != properties_.end()) return *found;
  ShaderPropertyState& made = properties_.emplace_back(ShaderPropertyState{.name = name});
  made.isKnown =
      material && std::ranges::count(material->GetShader()->Numbers(), name, &Shader::Number::name) > 0;
  if (!made.isKnown) LogWarning(Owner().Path() + ": its shader has no number \"" + name + "\"");
  return made;
}

void SetFullScreenEffect::Animate(const std::string& text, bool isAdded) {
  const ActionText wish(text, "name:seconds:value");
  if (wish.Count() < 3)
    return DebugLog::Log("SetShaderProperty :: \"", text, "\" must be name:seconds:value");
  if (!effect_ || !material) return;
  const std::string& name = wish.Field(0);
  ShaderPropertyState& property = Property(name);
  if (!property.isKnown) return;
  const float seconds = wish.Number(1, 0), value = wish.Number(2, 0), now = material->Get(name);
  if (property.routine) property.routine->Stop();
  property.routine = Change(this, now, isAdded ? now + value : value, std::max(seconds, 0.f),
                            [own = material, name](float to) { own->Set(name, to); })
                         .With(Ease::linear);
}

void SetFullScreenEffect::SetShaderPropertyAutoResetValueToDefaultData(const std::string& text) {
  const ActionText wish(text, "name:value:speed:enabled");
  if (wish.Count() < 4)
    return DebugLog::Log("SetShaderPropertyAutoResetValueToDefaultData :: paramStr must has 4 params");
  ShaderPropertyState& state = Property(wish.Field(0));
  state.defaultValue = wish.Number(1, 0);
  state.resetSpeed = wish.Number(2, 0.5f);
  state.autoReset = wish.Number(3, 1) > 0;
}

void SetFullScreenEffect::Frame() {
  if (!effect_ || !material) return;
  for (auto& state : properties_) {
    if (!state.autoReset || !state.isKnown) continue;
    const float now = material->Get(state.name);
    const float part = std::clamp(state.resetSpeed * Time().step, 0.f, 1.f);
    if (now != state.defaultValue) material->Set(state.name, Between(now, state.defaultValue, part));
  }
}

}  // namespace quorvel
