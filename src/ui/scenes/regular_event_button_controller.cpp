#include "ui/scenes/regular_event_button_controller.h"

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "engine/draw/label.h"
#include "engine/objects/world.h"
#include "ui/scenes/scene_controller.h"

namespace quorvel {

REGISTER(RegularEventButtonController, UpdateInfo, OnClick)

void RegularEventButtonController::Started() {
  UpdateInfo();
  RemoteConfig::onRemoteConfigLoad.Add(*this, [this] { UpdateInfo(); });
}

void RegularEventButtonController::UpdateInfo() {
  const EventPtr event =
      GameConfig.LOCAL_ADS_BANNER_ENABLE == 1 ? nullptr : EventService::FindEventByType(EventType::REGULAR);
  Owner().SetActive(bool(event));
  if (event && eventNameText) eventNameText->SetText(event->eventName);
  if (event && eventDescriptionText) eventDescriptionText->SetText(event->eventDescription);
}

void RegularEventButtonController::OnClick() {
  const EventPtr event = EventService::FindEventByType(EventType::REGULAR);
  auto controller = World::The().Find<SceneController>();
  if (!event || !controller || !LevelController::ins->eventService.SetCurrentEvent(event->eventId)) return;
  controller->LoadScene(SceneController::SCENE_EVENT_REGULAR);
}

}  // namespace quorvel
