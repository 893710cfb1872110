// Who sings a song: those whom the player has chosen take the parts of the stage's own singers.
#pragma once
#include "charts/note_events.h"
#include "charts/stage_records.h"
#include "content/custom_object_resource.h"

namespace quorvel {

class Character;
class GameController;
class MapData;

class SongSingers {
 public:
  explicit SongSingers(GameController& game) : game_(game) {}

  void Hide();  // until each has been loaded
  // When the player has chosen nobody, those of another stage may come here.
  Routine Load(CharacterRole role, Ref<MapData> others);
  // Somebody for this song alone; none: the stage's own.
  Routine LoadGuest(CharacterRole role, std::optional<CharacterResource> guest);
  Routine LoadGuest(CharacterRole role, Ref<Object> guest);  // whom the song has brought along

  void DebugChangeCharacter();  // others sing the song from the start, or the usual ones again

  // ---- what charts plan for them ----
  void PlayAnimation(const JOV::NoteEventItem& item);    // "Hey", "gf"
  void ChangeCharacter(const JOV::NoteEventItem& item);  // "dad", "hush": who waits there sings on
  static bool MatchCharacterName(const std::string& wanted, const Character& singer);

 private:
  Routine LoadChosen(CharacterRole role);
  Routine Enter(CharacterRole role);
  Routine PlaceLoadedCharacter(CharacterRole role, Ref<Object> loaded,
                               std::optional<CharacterResource> resource);
  Ref<Character> Main(CharacterRole role) const;
  void Show(CharacterRole role, bool on);

  static inline bool isDebugRandomCharacters = false;
  static inline int debugCharacterIndex = 0;

  GameController& game_;
};

}  // namespace quorvel
