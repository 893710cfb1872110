/*
 * Changes a note as a stage's mapping asks: its id, tag and side, and whether it is left out.
 */
#include "charts/note.h"

#include "charts/lanes.h"

namespace quorvel {

// What a stage's mapping (note_mapping.h) makes of a note.

void NoteMappingItem::ApplyTo(BoxBaseData& note) const {
  // An item for all notes leaves each its own id, but the tag is replaced in any case.
  if (mappingId != NoteMappingData::ID_FOR_ALL_NOTE) note.note_id = mappingId;
  note.note_tag = mappingTag;
  if (mappingNoteType == dropped) note.isSkip = true;
  if (mappingNoteType == opponentSide || mappingNoteType == playerSide)
    note.mustHitSection = mappingNoteType == playerSide;
  note.isMapped = true;
  note.mappingItem = *this;
}

void NoteMappingData::ConvertSideForIds4To7(BoxBaseData& note) const {
  bool changes = note.mustHitSection ? isConvertBfToOpId4_7 : isConvertOpToBfId4_7;
  // The division gives 1 from Lanes::count up to just below twice that; other ids keep their side.
  if (changes && note.note_id / Lanes::count == 1) note.mustHitSection = !note.mustHitSection;
}

}  // namespace quorvel
