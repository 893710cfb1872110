/*
 * Registers the component NoteThemeData, whose methods are complete in the header.
 */
#include "stage_records.h"

#include "engine/objects/object.h"

namespace quorvel {

REGISTER(NoteThemeData)

}  // namespace quorvel
