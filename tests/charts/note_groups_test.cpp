#include "charts/note_groups.h"

#include <cmath>

#include "song.h"

using namespace quorvel;
using testing::ElementsAre;

TEST(NoteGroups, DenseOnesKeepTwoNotes) {
  auto window = [](float) { return 0.18f; };
  for (int attempt = 0; attempt < 20; ++attempt) {
    Notes notes = {MakeNote(10),
                   MakeNote(10.05f),
                   MakeNote(10.1f),
                   MakeNote(20),
                   MakeNote(20.1f),
                   MakeNote(30),
                   MakeNote(30.1f, true, 0, "Hey"),
                   MakeNote(30.1f)};
    CombineNotes(notes, window);
    EXPECT_NE(notes[0]->isSkip, notes[1]->isSkip) << "one of the first two stays";
    EXPECT_THAT(Each(notes, &BoxBaseData::isCombineNote),
                ElementsAre(true, true, true, false, false, false, false, false));
    EXPECT_FALSE(notes[2]->isSkip);
  }
}

TEST(NoteGroups, TheLongestOfNotesHitTogetherIsTheMainOne) {
  Notes notes = {MakeNote(1), MakeNote(1.05f, true, 0.5f), MakeNote(1.05f, false),
                 MakeNote(1.05f, true, 0, "Hey"), MakeNote(2)};
  SetupNoteMainOrSub(notes, true);
  EXPECT_THAT(Each(notes, &BoxBaseData::isMainNote), ElementsAre(false, true, true, true, true));
  SetupNoteMainOrSub(notes, false);
  EXPECT_THAT(Each(notes, &BoxBaseData::isMainNote), ElementsAre(true, true, true, true, true));
  GameConfig.MIN_TIME_SHOW_MULTI_NOTE_HIT_FADE_EFFECT = -1;
  SetupNoteMainOrSub(notes, true);  // none is near another, but each is where it is
  GameConfig = {};
  EXPECT_THAT(Each(notes, &BoxBaseData::isMainNote), ElementsAre(true, true, true, true, true));
}

TEST(NoteGroups, ATurnEndsBeforeALongerRest) {
  Notes notes = {MakeNote(0), MakeNote(1), MakeNote(2, false), MakeNote(3.5f), MakeNote(4), MakeNote(4.5f)};
  notes[5]->isSkip = true;  // nobody would see the end of the turn on it
  SetupTurnInfo(notes);
  EXPECT_THAT(Each(notes, &BoxBaseData::turnIndex), ElementsAre(0, 0, 0, 1, 1, 0));
  EXPECT_THAT(Each(notes, &BoxBaseData::isLastNoteOfTurn),
              ElementsAre(false, true, true, false, true, false));
}

TEST(NoteGroups, CloseNotesOfALaneLieOneAboveTheOther) {
  Notes notes = {MakeNote(0),    MakeNote(1),           MakeNote(1.1f),
                 MakeNote(1.2f), MakeNote(1.2f, false), MakeNote(1.3f)};
  notes[3]->note_id = -5;
  notes[5]->note_id = 4;  // the same lane as 0
  Notes original = notes;
  CalculateOffsetSortingOrderForEachNote(original, notes, 6.25f);
  EXPECT_THAT(Each(notes, &BoxBaseData::offsetSortingOrder), ElementsAre(0, 2, 1, 0, 0, 0));
}

TEST(NoteGroups, MeanTimeFromNoteToNote) {
  Notes notes = {MakeNote(1), MakeNote(2), MakeNote(5), MakeNote(6)};
  EXPECT_FLOAT_EQ(CalculateAvarageTimeBetweenTwoNote(notes), 5 / 3.f);
  notes[1]->note_id = notes[2]->note_id = -1;
  EXPECT_TRUE(std::isnan(CalculateAvarageTimeBetweenTwoNote(notes)));
}
