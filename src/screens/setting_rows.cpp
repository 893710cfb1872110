/*
 * Two tables, one for switches and one for steppers, say what each row can set, how it is shown
 * and what a change does. A row finds its entry by the text in `setting` when it is enabled, and
 * hides if there is no such entry or the entry says it does not belong here. A change first writes
 * the setting, then runs what the entry adds, and last lets ApplySettingsToSong pass it to a
 * loaded song. Steppers read their text anew each frame, so rows need not tell each other of
 * changes. A template rule checks the names against the same tables.
 */
#include "screens/setting_rows.h"

#include <algorithm>
#include <cmath>

#include "charts/level_data.h"
#include "core/data/data_check.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/setting_controller.h"
#include "engine/draw/label.h"
#include "engine/driver/engine.h"
#include "hud/game_ui.h"
#include "lanes/lane_game_controller.h"
#include "play/game_input_manager.h"
#include "play/play_flow.h"
#include "play/song_load.h"
#include "play/song_screen.h"
#include "play/stage_camera.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(SettingSwitch)
REGISTER(SettingStepper, Next, Previous)

using Settings = SettingController;

// ==== the song behind the screen ====

void ApplySettingsToSong() {
  const Ref<GameController> game = GameController::THIS;
  if (!game || !game->flow.isMapLoaded) return;  // it will read them when it loads
  game->load.LoadNoteTimeDelayConfig();
  game->RepositionNotes();
  game->camera.UpdateMapSize();
  game->camera.ApplySetting();
  // The HUD is only told once the game has started; the note delay, notes and camera above follow
  // as soon as the map is loaded.
  const Ref<GameUI> around = game->gameUI ? game->gameUI->Owner().Get<GameUI>() : nullptr;
  if (around && game->flow.isGameStarted) around->ApplySetting();
}

static void MoveTapLine() {
  if (LaneGameController::THIS) LaneGameController::THIS->UpdateTapAreaPosition(0.5f);
}

static void ShowTapLine() {
  if (LaneGameController::THIS) LaneGameController::THIS->SetTapAreaTransparent();
}

// Outside a song one of these links can be empty, so each is checked before the next is followed,
// and nothing happens then.
static void TellNotesApart() {
  const Ref<GameController> game = GameController::THIS;
  if (game && game->musicController && game->musicController->levelData)
    game->musicController->levelData->SetupNoteMainOrSub();
}

// ==== what can be set ====

namespace {

// An entry that names only its option gets a `then` that does nothing and an `isHere` that is
// always true. `then` takes no argument: it runs after the option was written and reads the new
// value from Settings.
struct SwitchRow {
  const char* name;
  PlayerSwitch option;
  void (*then)() = [] {};
  bool (*isHere)() = [] { return true; };
};

// The names must equal the `setting` texts in the templates letter for letter. Renaming one here
// without the templates makes the rule at the end of this namespace report their rows.
const SwitchRow switches[] = {
    {"isSfxOn", Settings::isSfxOn, [] { AudioManager2::Instance().EffectOn(Settings::isSfxOn); }},
    {"isBgMusicOn", Settings::isBgMusicOn, [] { AudioManager2::Instance().MusicOn(Settings::isBgMusicOn); }},
    {"IsGunSFXOn", Settings::IsGunSFXOn},
    {"isVibration", Settings::isVibration,
     [] {
       // A sample of the vibration, given only when it is switched on. The row itself needs a
       // connected controller.
       if (Settings::isVibration) Vibrate(0.2f);
     },
     [] { return JOV::GameInputManager::Instance().IsControllerConnected(); }},
    {"IsShowHUD", Settings::IsShowHUD},
    {"IsShowRating", Settings::IsShowRating},
    {"IsShowCombo", Settings::IsShowCombo},
    {"IsShowSongLength", Settings::IsShowSongLength},
    {"IsShowFPS", Settings::IsShowFPS},
    {"isDisplayOpNote", Settings::isDisplayOpNote},
    {"IsCombineNote", Settings::IsCombineNote},
    {"MultiNoteHitEffectEnable", Settings::MultiNoteHitEffectEnable, TellNotesApart},
    {"IsShowNoteSplash", Settings::IsShowNoteSplash},
    {"IsTouchEffectRepeatingEnable", Settings::IsTouchEffectRepeatingEnable},
    {"IsContinuosComboEffectEnable", Settings::IsContinuosComboEffectEnable},
    {"TapAreaTransparentEnabled", Settings::TapAreaTransparentEnabled, ShowTapLine},
    {"isFlashLightEnable", Settings::isFlashLightEnable},
    {"IsCameraEffectEnable", Settings::IsCameraEffectEnable},
    {"IsCameraMoveEffectEnable", Settings::IsCameraMoveEffectEnable},
};

// `shown` runs every frame and should stay cheap and change nothing. `step` gets 1 from Next and
// -1 from Previous, and decides itself whether to stop at the ends, wrap round or ignore the
// direction.
struct StepperRow {
  const char* name;
  std::string (*shown)();
  void (*step)(int by);
  bool (*isHere)() = [] { return true; };
};

// The remainder of a negative number is negative in C++, hence the second one. Stepping back from
// 0 among 4: -1 % 4 is -1, plus 4 is 3. `count` must be above 0.
int Around(int place, int count) { return (place % count + count) % count; }

// ---- sound ----

void StepVolume(int by) {
  Settings::VolumeLevel = std::clamp(Settings::VolumeLevel + by, 0, Settings::MAX_VOLUME_LEVEL);
  // The level is the value that is stepped, the volume is derived from it. Without the cast,
  // whole-number division would give 0 for every level below the highest.
  Settings::CurrentVolume = float(Settings::VolumeLevel) / Settings::MAX_VOLUME_LEVEL;
  Settings::ApplyVolume();
}

std::string OutputName() {
  return Translated(Settings::CurrentAudioOutputDeviceSelected.empty() ? "Speaker" : "Bluetooth");
}

// With two outputs both buttons do the same, so the direction is ignored. The delay row reads and
// changes the delay of the output chosen here, so its value changes along with this one.
void StepOutput(int) {
  std::string& output = Settings::CurrentAudioOutputDeviceSelected;
  output = output.empty() ? "bluetooth" : "";
}

std::string Delay() {
  const float delay = Settings::GetTimeNoteDelay(Settings::CurrentAudioOutputDeviceSelected);
  return Translated("{0} ms", TextUtils::FormatNumber(delay, "0.#"));
}

void StepDelay(int by) {
  const std::string& output = Settings::CurrentAudioOutputDeviceSelected;
  const float most = float(GameConfig.MAX_LATENCY_AUDIO_TIME);
  // The delay may be negative, down to the same distance from 0 as it may rise. With a limit of
  // 500 and a step of 20, stepping up from 490 stops at 500.
  const float wanted = Settings::GetTimeNoteDelay(output) + float(by * GameConfig.ADJUST_LATENCY_TIME_STEP);
  Settings::SetTimeNoteDelay(std::clamp(wanted, -most, most), output);
}

// ---- picture ----

constexpr const char* qualities[] = {"Very low", "Low", "Medium", "High"};

std::string QualityName() {
  // The clamp keeps a stored value outside the table from reading past its ends. The casts are
  // needed because std::clamp wants three values of one type.
  return Translated(qualities[std::clamp(int(Settings::Quality), 0, int(std::size(qualities)) - 1)]);
}

void StepFPS(int by) {
  std::vector<int> choices{30, 60};
  if (Settings::maxFPS() > 60) choices.push_back(*Settings::maxFPS());
  const auto found = std::ranges::find(choices, int(Settings::FPS));
  // A rate that is not among the choices still leads to an end of the list. With 30, 60 and 120 to
  // choose from and 45 set, Next starts from -1 and gives 30, Previous starts from 0 and wraps to
  // 120.
  const int place = found != choices.end() ? int(found - choices.begin()) : by > 0 ? -1 : 0;
  Settings::FPS = choices[std::size_t(Around(place + by, int(choices.size())))];
  Settings::SetFPS();
}

// ---- where notes are tapped ----

std::string TapLine() {
  const int place = Settings::TapAreaPositionSetting;
  // Place 3 is the custom position and is shown as a number. If there is none, 3 falls through to
  // the names below, where everything outside 0 to 2 reads "Low".
  if (place == 3 && Settings::HasCustomTapAreaPosition())
    return TextUtils::FormatNumber(Settings::GetCustomTapAreaPosition(), "0.#");
  constexpr const char* names[] = {"Low", "Medium", "High"};
  return Translated(names[place >= 0 && place < 3 ? place : 0]);
}

void StepTapLine(int by) {
  // The fourth place can only be reached while a custom position exists; otherwise Next goes from
  // 2 straight to 0.
  const int places = Settings::HasCustomTapAreaPosition() ? 4 : 3;
  Settings::TapAreaPositionSetting = Around(Settings::TapAreaPositionSetting + by, places);
  MoveTapLine();
}

// ---- which way notes move, in songs that have both ----

std::string NoteDirectionName() {
  return Translated(Settings::CurrentNoteDirection == 1 ? "Notes rise" : "Notes fall");
}

void OnNoteDirectionClick(int) {
  Settings::CurrentNoteDirection = Settings::CurrentNoteDirection == 1 ? 0 : 1;
}

// ---- how far a finger leads the ball ----

void StepSensitivity(int by) {
  // Counting in whole tenths keeps rounding errors from piling up over many steps: 1.2 becomes 12,
  // then 13, then 1.3. The result stays between 0.5 and 10.
  Settings::PlayerSensitivity =
      std::clamp(std::round(Settings::PlayerSensitivity * 10 + float(by)) / 10, 0.5f, 10.f);
}

// ---- how near the stage is ----

float Zoomed(float zoom, int by) { return std::max(0.f, std::round(zoom * 10 + float(by)) / 10); }
// This needs a GameController. MapZoomSetting, the one row that uses it, therefore hides when it
// is enabled without one.
const std::string& Song() { return GameController::THIS->songID; }

// Volume, delay and sensitivity stop at both ends, the zooms only at 0, while quality, frame rate
// and tap line wrap round.
const StepperRow steppers[] = {
    {"VolumeLevel", [] { return TextUtils::FormatPercent(Settings::VolumeLevel * 10); }, StepVolume},
    {"CurrentAudioOutputDeviceSelected", OutputName, StepOutput,
     [] { return GameConfig.ADJUST_LATENCY_ENABLE >= 1; }},
    {"TimeNoteDelay", Delay, StepDelay},
    {"Quality", QualityName,
     [](int by) { Settings::Quality = Around(Settings::Quality + by, int(std::size(qualities))); }},
    {"FPS", [] { return std::to_string(Settings::FPS); }, StepFPS},
    {"TapAreaPositionSetting", TapLine, StepTapLine},
    {"CurrentNoteDirection", NoteDirectionName, OnNoteDirectionClick},
    {"PlayerSensitivity", [] { return TextUtils::FormatNumber(Settings::PlayerSensitivity, "0.0"); },
     StepSensitivity},
    {"CommonMapZoom", [] { return TextUtils::FormatNumber(Settings::CommonMapZoom, "0.0"); },
     [](int by) { Settings::CommonMapZoom = Zoomed(Settings::CommonMapZoom, by); }},
    {"MapZoomSetting", [] { return TextUtils::FormatNumber(Settings::GetMapZoomSetting(Song()), "0.0"); },
     [](int by) { Settings::SetMapZoomSetting(Song(), Zoomed(Settings::GetMapZoomSetting(Song()), by)); },
     [] { return bool(GameController::THIS); }},
    {"IsUseMainServer", [] { return std::string(Settings::IsUseMainServer ? "S1" : "S2"); },
     [](int) { Settings::IsUseMainServer = !Settings::IsUseMainServer; }},
};

// Taking the table by reference keeps its length known. The pointer returned leads into a table
// that lives as long as the program, so callers may keep it.
template <class Row, std::size_t count>
const Row* Find(const Row (&rows)[count], const std::string& name, Object& place) {
  const auto found = std::ranges::find_if(rows, [&](const Row& row) { return row.name == name; });
  if (found != std::end(rows)) return found;
  LogError(place.Path() + ": there is nothing to set that is called \"" + name + "\"");
  place.SetActive(false);
  return nullptr;
}

template <class Setter, class Row, std::size_t count>
std::string FaultOfRows(const Object& prototype, const Row (&rows)[count]) {
  std::vector<std::string> known;
  for (auto& row : rows) known.emplace_back(row.name);
  for (auto& setter : prototype.AllInChildren<Setter>(true)) {
    // `setting` is private, so it is read by its name in FIELDS; whoever renames the field must
    // change this text too. A row whose setting is empty is passed over below, and only the first
    // unknown name is told.
    const auto name = engine::GetField(engine::ClassInfo::Of(typeid(Setter)), setter.Get(), "setting");
    const std::string& wanted = std::get<std::string>(*name);
    if (!wanted.empty() && std::ranges::find(known, wanted) == known.end())
      return DataRules::NoSuch(wanted, known);
  }
  return "";
}

const TemplateRule settings([](const Object& prototype) {
  const std::string fault = FaultOfRows<SettingSwitch>(prototype, switches);
  return fault.empty() ? FaultOfRows<SettingStepper>(prototype, steppers) : fault;
});

}  // namespace

// ==== the rows ====

void SettingSwitch::Enabled() {
  const SwitchRow* row = Find(switches, setting, Owner());
  if (!row) return;
  if (!row->isHere()) return Owner().SetActive(false);
  control->Set(row->option, false);
  // Enabled can run again on the same row. Without this, every run would add another listener, and
  // one tap would run `then` and the update of the song several times.
  control->onChange.Clear();
  control->onChange.Add(*this, [row](bool on) {
    // The option has to be written first, because both calls below read it from Settings.
    row->option = on;
    row->then();
    ApplySettingsToSong();
  });
}

void SettingStepper::Enabled() {
  const StepperRow* row = Find(steppers, setting, Owner());
  if (!row) return;
  if (!row->isHere()) return Owner().SetActive(false);
  // Fills in the text at once instead of leaving the old one until the next frame.
  Frame();
}

void SettingStepper::Frame() { value->SetText(Find(steppers, setting, Owner())->shown()); }

void SettingStepper::Step(int by) const {
  // The step comes first, so that the song takes up the new value. The row's own text follows with
  // the next Frame.
  Find(steppers, setting, Owner())->step(by);
  ApplySettingsToSong();
}

}  // namespace quorvel
