/*
 * Carries out the events that a chart plans beside its notes. HandleEvent first calls what is
 * bound to the event itself, then Show picks by triggerType who acts: the camera, the scroll
 * speed, the singers or the screen. Values come as texts and are read here, each with its own
 * fallback. Without a stage nothing happens at all.
 */
#include "play/chart_events.h"

#include <fmt/format.h>

#include "charts/data_event_handler.h"
#include "core/read_number.h"
#include "core/texts/text_translator.h"
#include "core/values/setting_controller.h"
#include "engine/objects/log.h"
#include "play/game_controller.h"
#include "play/lyrics.h"
#include "play/scroll_speed.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

void ChartEvents::HandleEvent(const JOV::NoteEventItem& item) {
  if (!game_.mapData) return;
  auto answer = item.onTrigger;
  // With note splashes turned off, an event tagged as a flash skips what is bound to it, but Show
  // still runs for it.
  if (SettingController::IsShowNoteSplash || !IsFlash(item.noteTag)) answer();
  Show(item);
}

void ChartEvents::Show(const JOV::NoteEventItem& item) {
  const std::string &first = item.mappingEventData1, &second = item.mappingEventData2,
                    &third = item.mappingEventData3;
  // The length of a beat is the usual duration of a camera zoom; without a music controller it is
  // 0.
  const float beat = game_.musicController ? game_.musicController->timePerBeat : 0;
  StageCamera& camera = game_.camera;
  switch (item.triggerType) {
    case NoteTriggerType::Add_Camera_Zoom:
      // With "0.03", "0.2" and an unreadable third value, the camera gets 0.03, 0.2 and the length
      // of one beat.
      return camera.AddCameraZoom(ReadNumberOr(first, 0.015f), ReadNumberOr(second, 0),
                                  ReadNumberOr(third, beat));
    case NoteTriggerType::Set_Cam_Zoom:
      return camera.SetCameraZoom(ReadNumberOr(first, 1), ReadNumberOr(second, beat), EaseNamed(third));
    case NoteTriggerType::Add_Map_Zoom: return ZoomStage(item);
    case NoteTriggerType::Screen_Shake: return Shake(item);
    case NoteTriggerType::Change_Scroll_Speed:
      return game_.speed.ChangeScrollSpeed(ReadNumberOr(first, 1), ReadNumberOr(second, 0));
    case NoteTriggerType::Play_Animation: return game_.singers.PlayAnimation(item);
    case NoteTriggerType::Change_Character: return game_.singers.ChangeCharacter(item);
    case NoteTriggerType::Lyric: return ShowLyric(*game_.mapData, item);
    case NoteTriggerType::Minecraft_Chat:
      if (game_.gameUI) game_.gameUI->ShowChat(Translated(first), Translated(second));
      return;
    case NoteTriggerType::None: return TellUnknown(item);
  }
}

void ChartEvents::Shake(const JOV::NoteEventItem& item) {
  // Which of position, rotation and scale may shake is decided by the handler's plan. Without a
  // handler there is no shake.
  if (const auto plan = DataEventHandler::ins)
    game_.camera.ScreenShake(item.mappingEventData1, item.mappingEventData2, plan->isShakePostion,
                             plan->isShakeRotation, plan->isShakeScale);
}

void ChartEvents::ZoomStage(const JOV::NoteEventItem& item) {
  const float by = ReadNumberOr(item.mappingEventData1, 0.015f),
              back = ReadNumberOr(item.mappingEventData2, 0.03f);
  // The value -1 means no zoom here, and would make the divisor 0. With by = 0.1 and back = 0.25
  // the zoom is 0.1 - 0.25 / 1.25 = -0.1.
  if (back != -1) game_.camera.SetMapZoom(by - back / (back + 1), game_.musicController->timePerBeat);
}

// The stage itself may know what to do.
void ChartEvents::TellUnknown(const JOV::NoteEventItem& item) {
  // An event with something bound to it is not unknown, and its name is not noted either. For the
  // others, insert fails from the second time on, so that each name is logged once.
  if (item.onTrigger.bound.begin() != item.onTrigger.bound.end() || !unknown_.insert(item.eventName).second)
    return;
  LogWarning(fmt::format("{}: nobody knows the event \"{}\" at {:.2f} s. It is left out", game_.songID,
                         item.eventName, game_.GetCurrentTimePlay()));
}

void ChartEvents::ResetNoteEventItems() {
  if (!JOV::EventHandler::ins) return;
  for (auto& item : JOV::EventHandler::ins->noteEvents)
    if (item.eventType == NoteEventKind::TOUCHED_NOTE || item.eventType == NoteEventKind::MISS_NOTE) {
      // Changed in place, in the handler's own list. Events of other kinds stay as they are.
      item.eventType = NoteEventKind::NONE;
      item.ignoreGenerateNote = true;
    }
}

}  // namespace quorvel
