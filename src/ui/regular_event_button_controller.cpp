/*
 * Shows a button for the regular event of the current song and opens the event's scene on a click.
 * UpdateInfo runs at the start and again when the remote configuration has loaded, and hides the
 * object if there is no event. Find searches afresh for each update and each click, so nothing is
 * kept between them.
 */
#include "ui/regular_event_button_controller.h"

#include <algorithm>

#include "catalogue/level_controller.h"
#include "content/remote_config.h"
#include "engine/draw/label.h"
#include "engine/objects/world.h"
#include "ui/scene_controller.h"

namespace quorvel {

REGISTER(RegularEventButtonController, UpdateInfo, OnClick)

EventPtr RegularEventButtonController::Find() {
  auto level = LevelController::ins;
  if (!level || !level->songData) return nullptr;
  auto& events = level->songData->eventDataMasters;
  auto found = std::ranges::find(events, EventType::REGULAR, &EventDataMaster::eventType);
  // Hands out a copy of the first match, so the result does not depend on the song's list staying
  // as it is.
  return found == events.end() ? nullptr : std::make_shared<EventDataMaster>(*found);
}

void RegularEventButtonController::Started() {
  UpdateInfo();
  RemoteConfig::onRemoteConfigLoad.Add(*this, [this] { UpdateInfo(); });
}

void RegularEventButtonController::UpdateInfo() {
  // A value of 1 hides the button even if the song has an event.
  const EventPtr event = GameConfig.LOCAL_ADS_BANNER_ENABLE == 1 ? nullptr : Find();
  Owner().SetActive(bool(event));
  if (event && eventNameText) eventNameText->SetText(event->eventName);
  if (event && eventDescriptionText) eventDescriptionText->SetText(event->eventDescription);
}

void RegularEventButtonController::OnClick() {
  const EventPtr event = Find();
  auto controller = World::The().Find<SceneController>();
  if (!event || !controller) return;
  // Find gives an event only if LevelController::ins is set, so it needs no test of its own here.
  // The event is stored before the scene change begins.
  LevelController::ins->eventService.currentRegularEvent = event;
  controller->LoadScene(SceneController::SCENE_EVENT_REGULAR);
}

}  // namespace quorvel
