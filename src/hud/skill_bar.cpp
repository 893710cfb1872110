#include "hud/skill_bar.h"

#include <algorithm>
#include <cmath>

#include "core/debug_log.h"
#include "engine/input/keys.h"
#include "engine/input/window_input.h"
#include "engine/objects/clock.h"
#include "engine/widgets/late_picture.h"
#include "lanes/board_layout.h"
#include "play/game_controller.h"
#include "play/game_input_manager.h"
#include "play/health_bar.h"
#include "play/hits.h"
#include "play/pad_parts.h"
#include "stage/map_data.h"

namespace quorvel {

REGISTER(SkillItemController, OnClick)
REGISTER(SkillContainerController)

// ==== one skill ====

void SkillItemController::Show(const Skill& of, std::string keySign, Use does) {
  skill = of;
  use = std::move(does);
  for (auto& picture : {icon, imgRefill}) LatePicture::Show(*picture, skill.icon);
  extraInfo->SetText(skill.ExtraInfo());
  imgRefill->SetAmount(0);
  countDown->Owner().SetActive(false);
  keyCap->SetActive(!keySign.empty());
  keyCap->Find("Text")->Get<Label>()->SetText(keySign);
}

void SkillItemController::OnClick() {
  if (isInUse) return;
  DebugLog::Log("Trigger ", NameOf(skill.type), " skill");
  isInUse = isActing = true;
  time = 0;
  use(skill, true);
  countDown->Owner().SetActive(skill.EffectionDuration() > 0);
  Frame();
}

void SkillItemController::Frame() {
  if (!isInUse) return;
  time += Time().step;
  const float left = float(skill.EffectionDuration()) - time;
  countDown->SetText(std::to_string(int(std::ceil(left))));
  imgRefill->SetAmount(1);
  if (left >= 0) return;
  End();
  imgRefill->SetAmount(1 - std::min(1.f, -left / float(std::max(1, skill.refillTimeInSeconds))));
  if (-left > float(skill.refillTimeInSeconds)) isInUse = false;
}

void SkillItemController::End() {
  if (!std::exchange(isActing, false)) return;
  use(skill, false);
  countDown->Owner().SetActive(false);
}

// ==== all of them ====

static constexpr const char* padParts[] = {"Left trigger+", "Right trigger+"};  // which no lane has at first

static std::string KeySignOf(std::size_t place) {
  if (JOV::GameInputManager::Instance().IsUsingControllerInput() && place < std::size(padParts))
    return PadSign(padParts[place]);
  return WindowInput::isTouched ? "" : KeySign('1' + int(place));
}

static void UseSkill(const Skill& skill, bool begins) {
  const auto game = GameController::THIS;
  if (!game) return;
  if (skill.type == SkillType::AutoPlaySkill) begins ? game->hits.AutoPlay() : game->hits.StopAutoPlay();
  if (skill.type == SkillType::HealingSkill && begins && game->healthBar)
    game->healthBar->RefillHealth(skill.refillRate);
}

void SkillContainerController::ShowThoseOfTheSinger() {
  for (auto& item : items)
    if (item) item->Owner().DestroyNow();
  items.clear();
  const auto singer = stage ? stage->myPlayer : nullptr;
  const bool isAgainstOther = GameController::THIS->AreTwoPlaying();  // who has none
  if (!singer || !singer->characterResource || isAgainstOther) return;
  for (auto& skill : singer->characterResource->Skills()) {
    if (!skill.IsActive()) continue;
    Object& made = Object::Copy(*itemPrefab, container.Get());
    made.name = NameOf(skill.type);
    made.SetActive(true);
    const auto item = made.Get<SkillItemController>();
    item->Show(skill, KeySignOf(items.size()), UseSkill);
    items.push_back(item);
  }
}

// A key that the player has given to a lane plays the lane.
static bool IsPressed(std::size_t place) {
  const Input& input = Input::The();
  const auto& lanes = JOV::GameInputManager::Instance().LaneKeys();
  const int key = '1' + int(place);
  if (input.KeyDown(key)) return std::ranges::none_of(lanes, [&](auto& lane) { return lane.id == key; });
  return place < std::size(padParts) && lanes.empty() && input.ButtonDown(ButtonNamed(padParts[place]));
}

void SkillContainerController::Frame() {
  const auto game = GameController::THIS;
  if (!game || !game->isPlaying()) return;
  if (stage != game->mapData) {  // another song
    stage = game->mapData;
    ShowThoseOfTheSinger();
  }
  for (std::size_t place = 0; place < items.size(); ++place)
    if (items[place] && IsPressed(place)) items[place]->OnClick();
}

}  // namespace quorvel
