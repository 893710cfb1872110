// The lists in which the player chooses how songs look.
#pragma once
#include "selection/base_object_list_controller.h"

namespace quorvel {

class CountDownStartGameListController : public BaseObjectListController {
 public:
  void SetupPreviewObject(Object& look) override;
  FIELDS(CountDownStartGameListController, BaseObjectListController)
};

class HealthBarListController : public BaseObjectListController {
 public:
  void SetupPreviewObject(Object& look) override;
  FIELDS(HealthBarListController, BaseObjectListController)
};

}  // namespace quorvel
