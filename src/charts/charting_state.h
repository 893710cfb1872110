// The shell of an editor for charts: its controls are there and bound, but nothing behind them works yet.
// What counts is `defaultEvents`, the names that chart events have, each with what it does.
#pragma once
#include <any>
#include <array>
#include <optional>

#include "charts/lanes.h"
#include "core/quorvel.h"
#include "engine/draw/label.h"
#include "engine/draw/sprite.h"
#include "engine/widgets/drop_down.h"
#include "engine/widgets/input_field.h"
#include "engine/widgets/slider.h"
#include "engine/widgets/switch.h"

namespace quorvel {

class MusicBeatState : public Component {
  FIELDS(MusicBeatState, Component)
};

// What its operations will work on.
struct EditorNote {};
struct EditorNoteData {};
struct EditorChart {};
struct EditorSubScreen {};
struct EditorSound {};
struct EditorCharacterFile {};
struct EditorScratch {};

enum class EditorUndoAction { ADD_NOTE, DELETE_NOTE, MOVE_NOTE, SELECT_NOTE };

struct UndoStruct {
  EditorUndoAction Action = EditorUndoAction::ADD_NOTE;
  std::any Data;
};

class ChartingState : public MusicBeatState {
 public:
  static const std::vector<std::array<std::string, 2>> defaultEvents;  // name, help

  static constexpr bool SHOW_EVENT_COLUMN = true;
  static constexpr int GRID_COLUMNS_PER_PLAYER = Lanes::count, GRID_PLAYERS = 2;
  static constexpr float GRID_SIZE = 40;

  void Create();
  void BindEditorControls();
  void UpdateChartingState(float elapsed);  // the time for an automatic save comes and goes

  // ---- undoing: only the place in the list moves ----
  void AddUndoAction(EditorUndoAction action, std::any data);  // whatever was undone is forgotten
  void Undo();
  void Redo();

  void ShowOutput(const std::string& message, bool isError) const;
  void SetPitch(std::optional<float> rate = {});  // of the whole game
  int CurQuant() const { return curQuant; }
  void SetCurQuant(int to) { curQuant = to; }
  void ResetSelectedNotes() { selectedNotes.clear(); }
  void OnSongComplete() { songCompleted = true; }

  EditorCharacterFile LoadCharacterFile(const std::string& /*path*/) const { return {}; }
  std::vector<std::string> LoadFileList(const std::string&, const std::string&,
                                        const std::vector<std::string>&) const {
    return {};
  }
  using Waveform = std::vector<std::vector<std::vector<float>>>;
  Waveform WaveformData(const EditorSound&, const std::vector<std::uint8_t>&, float, float, float,
                        const Waveform&, float) const {
    return {};
  }
  float GetMaxNoteTime(int) const { return 0; }
  float GetMinNoteTime(int) const { return 0; }

  // ---- nothing yet ----
  // clang-format off
  void CreateNote() {}            void PrepareReload() {}         void UIEvent() {}
  void OnSelectNote() {}          void LoadMusic() {}             void AddEventsTab() {}
  void AdaptNotesToNewTimes() {}  void CreateGrids() {}           void Destroy() {}
  void GoToPlayState() {}         void LoadChart() {}             void UpdateWaveform() {}
  void OnChartLoaded() {}         void SetSongPlaying() {}        void UpdateUpperBoxBg() {}
  void ReloadNotesDropdowns() {}  void AddViewTab() {}            void AddChartingTab() {}
  void ActionReplaceNotes() {}    void AddDataTab() {}            void SaveChart() {}
  void UpdateSelectionBox() {}    void SoftReloadNotes() {}       void UpdateSelectedEventText() {}
  void AddEditTab() {}            void UpdateChartData() {}       void UpdateScrollY() {}
  void UpdateNotesRGB() {}        void OverwriteCheck() {}        void CloseSubState() {}
  void PasteCopiedNotesToSection() {}                             void AddSongTab() {}
  void StopMovingNotes() {}       void ReloadNotes() {}           void UpdateJsonData() {}
  void OpenSubState() {}          void OpenEditorPlayState() {}   void ActionRemoveNotes() {}
  void MakeNoteDataCopy() {}      void AddFileTab() {}            void AddSectionTab() {}
  void UpdateGridVisibility() {}  void UpdateHeads() {}           void PositionNoteXByData() {}
  void AddNoteTab() {}            void ActionPushNotes() {}       void CreateEvent() {}
  void UpdateAudioVolume() {}     void MoveSelectedNotes() {}     void OpenNewChart() {}
  void PositionNoteYOnTime() {}   void LoadSection() {}
  void OnPlaybackSliderChanged(float) {}    void OnMouseSnapToggleChanged(bool) {}
  void OnIgnoreProgressToggleChanged(bool) {}
  void OnShowLastGridButtonClicked() {}     void OnShowNextGridButtonClicked() {}
  void OnNoteTypeLabelsButtonClicked() {}   void OnVortexEditorButtonClicked() {}
  // clang-format on

  int curQuant = 16;  // the finest step of the grid
  std::vector<UndoStruct> undoActions;
  int undoCursor = 0;
  float playbackRate = 1;
  float autosaveTimer = 0;  // seconds
  int autosaveMinutes = 2;
  bool songCompleted = false;
  std::vector<EditorNote> selectedNotes;
  std::vector<std::vector<std::string>> eventsList;
  std::vector<std::string> noteTypes;
  EditorScratch scratch;

 private:
  void Started() override { Create(); }
  void Frame() override;

  Ref<Sprite> sprite_;

  Ref<Slider> playbackSlider;
  Ref<Switch> mouseSnapToggle, ignoreProgressToggle, instMuteToggle, playerMuteToggle, opponentMuteToggle,
      noRGBToggle, mustHitToggle, gfSectionToggle, altAnimSectionToggle, changeBpmToggle, allowVocalsToggle;
  Ref<InputField> hitsoundPlayerInput, hitsoundOpponentInput, metronomeInput, instVolumeInput,
      playerVolumeInput, opponentVolumeInput, gameOverSndInputText, gameOverLoopInputText,
      gameOverRetryInputText, noteTextureInputText, noteSplashesInputText, value1InputText, value2InputText,
      susLengthInput, strumTimeInput, changeBpmInput, beatsPerSecInput, songNameInputText, bpmInput,
      scrollSpeedInput, audioOffsetInput;
  Ref<DropDown> gameOverCharDropDown, eventDropDown, noteTypeDropDown, stageDropDown, playerDropDown,
      opponentDropDown, girlfriendDropDown;
  Ref<Label> selectedEventText, eventDescriptionText;
  Ref<Button> showLastGridButton, showNextGridButton, noteTypeLabelsButton, vortexEditorButton;

  FIELDS(ChartingState, MusicBeatState, playbackSlider, mouseSnapToggle, ignoreProgressToggle,
         hitsoundPlayerInput, hitsoundOpponentInput, metronomeInput, instVolumeInput, instMuteToggle,
         playerVolumeInput, playerMuteToggle, opponentVolumeInput, opponentMuteToggle, gameOverCharDropDown,
         gameOverSndInputText, gameOverLoopInputText, gameOverRetryInputText, noRGBToggle,
         noteTextureInputText, noteSplashesInputText, eventDropDown, value1InputText, value2InputText,
         selectedEventText, eventDescriptionText, susLengthInput, strumTimeInput, noteTypeDropDown,
         mustHitToggle, gfSectionToggle, altAnimSectionToggle, changeBpmToggle, changeBpmInput,
         beatsPerSecInput, stageDropDown, playerDropDown, opponentDropDown, girlfriendDropDown,
         songNameInputText, allowVocalsToggle, bpmInput, scrollSpeedInput, audioOffsetInput,
         showLastGridButton, showNextGridButton, noteTypeLabelsButton, vortexEditorButton)
};

}  // namespace quorvel
