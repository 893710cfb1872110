#include "stage/song_detail.h"

#include "song_on_stage.h"

using namespace quorvel;

static NotePtr MakeNote(float time, int lane, bool isPlayers, float length = 0, const std::string& tag = "") {
  BoxBaseData note{
      .note_id = lane, .mustHitSection = isPlayers, .note_tag = tag, .length = length, .start_time = time};
  return std::make_shared<BoxBaseData>(note);
}

TEST(SongDetail, CountsTheNotesThatPlayWouldShow) {
  const Notes notes = {MakeNote(1, 0, true),     MakeNote(1.005f, 0, true),      // the same press twice
                       MakeNote(2, 1, true, 2),  MakeNote(2.5f, 1, true, 0.5f),  // inside a long one
                       MakeNote(3, 2, true),     MakeNote(3.1f, 2, true),        // too soon
                       MakeNote(3.2f, -1, true),                                 // an event
                       MakeNote(1, 0, false),    MakeNote(1.005f, 0, false),    MakeNote(5, 3, false, 1)};
  // 2 s of a long note are 12.5 units, in which 8 notes of 1.6 have room; 1 s has room for 4.
  const SongDetail detail = GetSongDetail(notes, false, nullptr, {.boxSpeed = 6.25f, .minGapNote = 0.2f});
  EXPECT_EQ(detail.TotalPlayerUncombinedNotes, 3);
  EXPECT_EQ(detail.TotalPlayerNotes, 10);
  EXPECT_EQ(detail.TotalFoeUncombinedNotes, 3);
  EXPECT_EQ(detail.TotalFoeNotes, 6);
  EXPECT_FALSE(detail.GenerateSameNote);
  EXPECT_EQ(GetSongDetail(notes, true, nullptr, {6.25f, 0.2f}).TotalFoeNotes, 10);
}

TEST(SongDetail, BothSidesGetTheSameWhereOneHasNothing) {
  const SongDetail detail =
      GetSongDetail({MakeNote(1, 0, true), MakeNote(2, 0, true)}, false, nullptr, {6.25f});
  EXPECT_TRUE(detail.GenerateSameNote);
  EXPECT_EQ(detail.TotalFoeNotes, 2);
  EXPECT_EQ(detail.TotalFoeUncombinedNotes, 2);
}

TEST(SongDetail, KnowsHowManyNotesShareTheScreen) {
  const Notes notes = {MakeNote(1, 0, true), MakeNote(1.4f, 0, true, 1), MakeNote(1.9f, 1, true),
                       MakeNote(2.1f, 0, true), MakeNote(9, 0, true, 0, "bomb")};
  EXPECT_EQ(GetMaxNoteByTag(notes, "", anyNote, 1), 4);
  EXPECT_EQ(GetMaxNoteByTag(notes, "", shortNote, 0.5f), 3);
  EXPECT_EQ(GetMaxNoteByTag(notes, "", longNote, 9), 2);
  EXPECT_EQ(GetMaxNoteByTag(notes, "bomb", anyNote, 9), 2);
  EXPECT_EQ(GetMaxNoteByTag(notes, "none", anyNote, 9), 2);
}
