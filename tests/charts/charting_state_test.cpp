#include "charts/charting_state.h"

#include "engine/objects/clock.h"
#include "song.h"

using namespace quorvel;

using ChartEditor = SongTest;

TEST_F(ChartEditor, ForgetsWhatWasUndone) {
  auto& editor = Make<ChartingState>();
  for (int i = 0; i < 3; ++i) editor.AddUndoAction(EditorUndoAction::ADD_NOTE, i);
  editor.Undo();
  editor.Undo();
  editor.AddUndoAction(EditorUndoAction::MOVE_NOTE, 3);
  EXPECT_EQ(editor.undoActions.size(), 2u);
  editor.Redo();
  EXPECT_EQ(editor.undoCursor, 2);
}

TEST_F(ChartEditor, PlaysSlowerAndSaysWhatHappened) {
  auto& editor = Make<ChartingState>();
  editor.SetPitch(0.5f);
  editor.SetPitch();
  EXPECT_EQ(engine::Time().scale, 0.5f);
  editor.SetPitch(1);
  LogCapture log;
  editor.ShowOutput("no chart", true);
  EXPECT_TRUE(log.Has("Error: no chart"));
}

TEST_F(ChartEditor, CountsToTheNextAutomaticSave) {
  auto& editor = Make<ChartingState>();
  for (int second = 0; second < 119; ++second) editor.UpdateChartingState(1);
  EXPECT_EQ(editor.autosaveTimer, 119);
  editor.UpdateChartingState(1);
  EXPECT_EQ(editor.autosaveTimer, 0);
}
