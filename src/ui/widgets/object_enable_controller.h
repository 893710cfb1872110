// Parts of a screen that come and go with a feature that can be switched from afar.
#pragma once
#include "content/remote_config.h"
#include "core/base_object_enable_condition.h"

namespace quorvel {

// {"type": "ObjectEnableController", "name": "PRACTICE_MODE_ENABLE", "defaultVariableName":
// "PRACTICE_MODE_ENABLE"}
class ObjectEnableController : public Component {
 public:
  void Refresh();
  bool Evaluate() const;

 private:
  void Started() override;
  virtual bool IsOnWith(int value) const { return value > 0; }

  int DEFAULT = 1;                  // without a remote value
  FeatureFlag name{};               // whose value decides
  std::string defaultVariableName;  // a field of GameConfig that replaces DEFAULT
  std::vector<Ref<BaseObjectEnableCondition>> othersObjectEnableCondition;  // which have to hold, too

  FIELDS(ObjectEnableController, Component, DEFAULT, name, defaultVariableName, othersObjectEnableCondition)
};

// One of several things, of which each has its values.
class GroupObjectEnableController : public ObjectEnableController {
  bool IsOnWith(int value) const override;

  std::vector<int> objectEnableConfigValues;
  std::string note;  // for whoever edits the screen

  FIELDS(GroupObjectEnableController, ObjectEnableController, objectEnableConfigValues, note)
};

ENUM(EnableConditionMode, AND, OR)

class ObjectEnableByMultiGameConfig : public BaseObjectEnableCondition {
 public:
  bool IsEnabled() const override;

 private:
  std::vector<std::string> gameConfigVariableName;  // fields that are on from 1
  EnableConditionMode conditionMode{};

  FIELDS(ObjectEnableByMultiGameConfig, BaseObjectEnableCondition, gameConfigVariableName, conditionMode)
};

// What leads to an address, or asks our servers, is hidden until the configuration knows one of these:
// {"type": "OnlyWith", "values": ["DISCORD_URL", "IS_CALL_API_REQUEST"]}
class OnlyWith : public Component {
  void Enabled() override;

  std::vector<std::string> values;

  FIELDS(OnlyWith, Component, values)
};

}  // namespace quorvel
