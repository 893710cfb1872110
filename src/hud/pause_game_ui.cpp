/*
 * Opens and closes the pause panel and puts the player's chosen look in its place. A look is a
 * PauseGameUI too, copied beside this panel and shown and hidden together with it. Its buttons
 * pass their clicks on to the namesakes here, so this panel has to stay alive behind it. Replaying
 * runs as a routine outside the panel.
 */
#include "hud/pause_game_ui.h"

#include "content/look_kinds.h"
#include "core/data/data_check.h"
#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "core/step_routine_runner.h"
#include "core/values/main_storage.h"
#include "engine/assets/assets.h"
#include "engine/objects/clock.h"
#include "engine/objects/template.h"
#include "engine/widgets/button.h"
#include "play/game_controller.h"
#include "ui/widgets/button_controller.h"
#include "ui/widgets/wide.h"

namespace quorvel {

REGISTER(PauseGameUI, Show, Hide, OnBtnReplayClick)

// ==== coming and going ====

// This panel stays open behind another look, too small to be seen: what its buttons do still counts.
void PauseGameUI::Show() {
  const std::string look = LookKind::Of(Look::pause).IsOn() ? MainStorage::GetCustomGamePause() : "";
  Log("customGamePause: " + CustomPauseId);
  // A look that still matches the choice is kept for the next pause. PutOn() gets no empty name,
  // so an empty choice differs from every id and removes the copy too. It must be gone at once,
  // since the next line asks whether there is one.
  if (customPauseInstance && customPauseInstance->CustomPauseId != look)
    customPauseInstance->Owner().DestroyNow();
  if (!customPauseInstance && !look.empty()) PutOn(look);
  // Comes after PutOn(), which may have found nothing; then this panel gets its full size back.
  Owner().scale = customPauseInstance ? Vec2() : Vec2(1, 1);
  Panel().Show();
  if (customPauseInstance) customPauseInstance->Panel().Show();
}

void PauseGameUI::Hide() {
  Panel().Hide();
  if (customPauseInstance) customPauseInstance->Panel().Hide();
}

void PauseGameUI::Disabled() {
  // The copy is a sibling and not a child, so it has to be switched off separately.
  if (customPauseInstance) customPauseInstance->Owner().SetActive(false);
}

// ==== looks ====

static Ref<PauseGameUI> LoadLook(const std::string& path) try {
  // A missing file gives null without a word, a broken one gives null and a line in the log.
  // Either way FindLook() can go on to the next form.
  return Assets::Has(path + ".json") ? Templates::Load(path).Get<PauseGameUI>() : nullptr;
} catch (const std::exception& error) {
  DebugLog::LogError(error.what());
  return nullptr;
}

Ref<PauseGameUI> PauseGameUI::FindLook(const std::string& look) const {
  const std::string folder = "CustomPause/Prefabs/", path = folder + look;
  // On a wide screen "sea" is sought as "sea_landscape" and then as "sea". Elsewhere both forms
  // are the same path.
  for (auto& form : {path + (isLandscape || IsWide(Owner()) ? "_landscape" : ""), path})
    if (auto found = LoadLook(form)) return found;
  DebugLog::LogError("Failed to load custom pause prefab: " + path + ". Using default pause UI instead.");
  return LoadLook(folder + "default");
}

void PauseGameUI::PutOn(const std::string& look) {
  Ref<PauseGameUI> found = FindLook(look);
  if (!found) {
    DebugLog::LogError("Failed to load default pause prefab. Using current pause UI.");
    // Empties the choice, so that the next pause does not search for the same look again.
    return MainStorage::SetCustomGamePause("");
  }
  customPauseInstance = Object::Copy(found->Owner(), Owner().Parent()).Get<PauseGameUI>();
  // The name that was asked for, even if FindLook() fell back to the default. With another id
  // Show() would throw the copy away and build it anew at every pause.
  customPauseInstance->CustomPauseId = look;
  customPauseInstance->TakePlaceOf(*this);
  customPauseInstance->HandClicksTo(*this);
}

void PauseGameUI::TakePlaceOf(const PauseGameUI& panel) {
  Owner().position = panel.Owner().position;
  Owner().rotation = panel.Owner().rotation;
  // Not taken from the panel, which may still have the zero scale that an earlier look left it
  // with.
  Owner().scale = {1, 1};
  Owner().SetSiblingIndex(panel.Owner().SiblingIndex() + 1);
}

// Buttons are matched by the names of their objects alone, so renaming one in the panel cuts off
// the looks that use the old name. The namesake's whole event is called, with whatever is bound to
// it at the time of the click.
template <class Clicked>
static void HandClicks(Object& look, Object& panel, Event<> Clicked::*click) {
  const auto known = panel.AllInChildren<Clicked>(true);
  for (auto& button : look.AllInChildren<Clicked>(true))
    for (auto& namesake : known)
      if (namesake->Owner().name == button->Owner().name)
        ((*button).*click).Add(namesake, [namesake, click] { ((*namesake).*click)(); });
}

// One that has no namesake and calls nothing itself would be dead.
static const TemplateRule buttons([](const Object& look) -> std::string {
  if (!look.Get<PauseGameUI>() || !Assets::Has("hud/pause.json")) return "";
  std::vector<std::string> known;
  for (auto& button : Templates::Load("hud/pause").AllInChildren<Button>(true))
    known.push_back(button->Owner().name);
  for (auto& button : look.AllInChildren<Button>(true))
    if (const std::string& name = button->Owner().name;
        !button->onTap.bound.Now() && std::ranges::find(known, name) == known.end())
      return DataRules::NoSuch(name, known);
  return "";
});

void PauseGameUI::HandClicksTo(const PauseGameUI& panel) {
  // Each kind is matched only with its own: a Button finds no namesake among the
  // ButtonControllers.
  HandClicks(Owner(), panel.Owner(), &Button::onTap);
  HandClicks(Owner(), panel.Owner(), &ButtonController::onClickEvent);
}

// ==== the song once more ====

static Routine Replay(Ref<GameController> game) {
  AudioManager2::Instance().StopBGM();
  game->StartLoadNextLevel();
  co_await Seconds(GameConfig.ANIM_TIME);
  // The game may have gone during the wait, so the Ref is asked again.
  if (game) game->ReplayLevel();
}

void PauseGameUI::OnBtnReplayClick() {
  if (!GameController::THIS) return;
  Time().scale = 1;
  StepRoutineRunner::Instance().Run(Replay(GameController::THIS));
}

}  // namespace quorvel
