#include "charts/charting_state.h"

#include <algorithm>

#include "engine/objects/clock.h"
#include "engine/objects/log.h"

namespace quorvel {

REGISTER(MusicBeatState)
REGISTER(ChartingState)

const std::vector<std::array<std::string, 2>> ChartingState::defaultEvents{
    {"", "Nothing happens."},
    {"Stage Spotlight",
     "Used by one song.\nValue 1: 0 or 1 is on or off, 2 lights the opponent, 3 the player."},
    {"Hey!",
     "The cheer animation.\nValue 1: the player only, the girlfriend only, anything else: both.\n"
     "Value 2: its duration, 0.6 seconds when blank."},
    {"Set GF Speed",
     "How fast the girlfriend bops her head.\nValue 1: 1 normal, 2 half, 4 a quarter.\n"
     "It must be an integer."},
    {"City Glow", "The glow of one week's stage.\nValue 1: 0 off, 1 on, 2 resets the gradient."},
    {"Clear Stage Crowd", "The background effect of one stage.\nNo values."},
    {"Add Camera Zoom",
     "Value 1: the camera zoom to add, 0.015 when blank.\n"
     "Value 2: the interface zoom to add, 0.03 when blank."},
    {"Crowd Expression", "Only for one stage."},
    {"Trigger Stage Ghosts", "Only for one stage."},
    {"Play Animation",
     "A character returns to idle when it ends.\nValue 1: the animation.\n"
     "Value 2: the opponent, the player or the girlfriend."},
    {"Camera Follow Pos",
     "The camera keeps this follow point.\nValue 1: X.\nValue 2: Y.\nBoth blank: the normal one again."},
    {"Alt Idle Animation",
     "Value 1: the character.\n"
     "Value 2: what is appended to the name of its idle animation; blank turns it off."},
    {"Screen Shake",
     "Value 1: the camera.\nValue 2: the interface.\nEach as a duration and an intensity: \"1, 0.05\"."},
    {"Change Character",
     "Value 1: the opponent, the player or the girlfriend.\nValue 2: the name of the new character."},
    {"Change Scroll Speed",
     "Value 1: the multiplier, 1 is the default.\nValue 2: the seconds that the change takes."},
    {"Set Property", "Value 1: the name of a variable.\nValue 2: its new value."},
    {"Play Sound", "Value 1: the name of a sound file.\nValue 2: the volume from 0 to 1, 1 when blank."}};

void ChartingState::Create() {
  sprite_ = Owner().Get<Sprite>();
  BindEditorControls();
}

void ChartingState::BindEditorControls() {
  auto bind = [this](auto& control, auto event, auto handler) {
    if (control)
      ((*control).*event).Add(this, [this, handler](auto... value) { (this->*handler)(value...); });
  };
  using State = ChartingState;
  bind(playbackSlider, &Slider::onChange, &State::OnPlaybackSliderChanged);
  bind(mouseSnapToggle, &Switch::onChange, &State::OnMouseSnapToggleChanged);
  bind(ignoreProgressToggle, &Switch::onChange, &State::OnIgnoreProgressToggleChanged);
  bind(showLastGridButton, &Button::onTap, &State::OnShowLastGridButtonClicked);
  bind(showNextGridButton, &Button::onTap, &State::OnShowNextGridButtonClicked);
  bind(noteTypeLabelsButton, &Button::onTap, &State::OnNoteTypeLabelsButtonClicked);
  bind(vortexEditorButton, &Button::onTap, &State::OnVortexEditorButtonClicked);
}

void ChartingState::Frame() { UpdateChartingState(Time().step); }

void ChartingState::UpdateChartingState(float elapsed) {
  autosaveTimer += elapsed;
  if (autosaveTimer >= float(autosaveMinutes) * 60) autosaveTimer = 0;
}

// ---- undoing ----

void ChartingState::AddUndoAction(EditorUndoAction action, std::any data) {
  undoActions.resize(std::size_t(undoCursor));
  undoActions.push_back({action, std::move(data)});
  ++undoCursor;
}

void ChartingState::Undo() { undoCursor = std::max(undoCursor - 1, 0); }
void ChartingState::Redo() { undoCursor = std::min(undoCursor + 1, int(undoActions.size())); }

void ChartingState::ShowOutput(const std::string& message, bool isError) const {
  Log((isError ? "Error: " : "Info: ") + message);
}

void ChartingState::SetPitch(std::optional<float> rate) {
  if (rate) Time().scale = playbackRate = *rate;
}

}  // namespace quorvel
