/*
 * Switches objects by configuration. ObjectEnableController tests a remote number, together with
 * further conditions, at the start and after each remote load; the group variant replaces only the
 * test of that number. The other two components read fields of GameConfig directly.
 */
#include "ui/widgets/object_enable_controller.h"

#include <algorithm>

#include "core/values/game_config.h"

namespace quorvel {

REGISTER(ObjectEnableController, Refresh)
REGISTER(GroupObjectEnableController, Refresh)
REGISTER(ObjectEnableByMultiGameConfig)
REGISTER(OnlyWith)

// None when there is no such number.
static std::optional<int> ValueOf(const std::string& field) {
  const auto value = GetField(GameConfig.Class(), &GameConfig, field);
  const double* number = value ? std::get_if<double>(&*value) : nullptr;
  // The fraction is cut off, so 0.5 becomes 0 and counts as off.
  return number ? std::optional(int(*number)) : std::nullopt;
}

void ObjectEnableController::Started() {
  // Comes before Refresh, which uses DEFAULT as the fallback; a missing field or one that is no
  // number leaves it as it was.
  DEFAULT = ValueOf(defaultVariableName).value_or(DEFAULT);
  Refresh();
  RemoteConfig::onRemoteConfigLoad.Add(this, [this] { Refresh(); });
}

void ObjectEnableController::Refresh() { Owner().SetActive(Evaluate()); }

bool ObjectEnableController::Evaluate() const {
  return IsOnWith(RemoteConfig::GetRemoteInt(KeyOf(name), DEFAULT)) &&
         std::ranges::all_of(othersObjectEnableCondition, [](auto& other) { return other->IsEnabled(); });
}

bool GroupObjectEnableController::IsOnWith(int value) const {
  return std::ranges::find(objectEnableConfigValues, value) != objectEnableConfigValues.end();
}

bool ObjectEnableByMultiGameConfig::IsEnabled() const {
  // OR answers true at the first value above 0, AND answers false at the first that is not. Fields
  // without a number are skipped; if none decides, AND gives true and OR false.
  const bool wanted = conditionMode == EnableConditionMode::OR;  // the first such value decides
  for (auto& name : gameConfigVariableName)
    if (auto value = ValueOf(name); value && (*value > 0) == wanted) return wanted;
  return !wanted;
}

void OnlyWith::Enabled() {
  Owner().SetActive(std::ranges::any_of(values, [](const std::string& name) {
    const auto value = GetField(GameConfig.Class(), &GameConfig, name);
    const auto text = value ? std::get_if<std::string>(&*value) : nullptr;
    return text ? !text->empty() : ValueOf(name).value_or(0) > 0;
  }));
}

}  // namespace quorvel
