// What stands behind the lobby: the player's own singers dance there, on the stage of a week if the player
// wants to see it.
#pragma once
#include "content/look_kinds.h"
#include "engine/draw/label.h"
#include "stage/bpm_tick.h"
#include "stage/character.h"

namespace quorvel {

class MapData;

class LobbyStage : public Component {
 public:
  void ShowWeek(int week);    // tells of it; whatever was looked at before goes
  void PreviewMap(int week);  // with one of its stages

 private:
  void Started() override;
  Routine LoadCharactersRoutine();
  Routine PreviewMapRoutine(int week);
  void Hop();  // they come to their places
  void EndPreview();
  void MakeRoom(MapData& map);

  Ref<Object> background;              // holds the stage
  Ref<Object> bfPosition, gfPosition;  // where the player's singer and their companion stand
  Ref<Label> mapName;                  // the week
  std::vector<Ref<Object>> mapText;    // the songs that are sung there
  Ref<Object> card;                    // that shows them
  Ref<Object> prevWeek, nextWeek;
  Ref<Object> previewWeekBtn, circleLoading;
  Ref<BPMTick> bpmTick;

  Ref<Character> boyfriend, girlfriend;
  RoutineHandle preview;

  FIELDS(LobbyStage, Component, background, bfPosition, gfPosition, mapName, mapText, card, prevWeek,
         nextWeek, previewWeekBtn, circleLoading, bpmTick)
};

}  // namespace quorvel
