// A song that changes its stage on the way: stages of the game, "maps/<mapId>", one after the other. The next
// ones wait loaded. One without singers of its own is scenery and comes behind those who stand there.
#pragma once
#include "core/quorvel.h"
#include "engine/objects/object.h"

namespace quorvel {

class GameController;
class MapData;

struct TimingMap : Record {
  float time = 0;     // of the song, from which on this stage is seen
  std::string mapId;  // "scenery/clock-hill"
  Ref<Object> map;    // once it is loaded

  FIELDS(TimingMap, Record, time, mapId, map)
};

class AllModLoader : public Component {
 public:
  bool IsCurrentLoaded() const;  // or there is none
  void SetCurrentMap();          // puts it into play, if it is loaded
  const TimingMap* GetCurrentMap() const { return At(currentMapIndex); }
  const TimingMap* GetNextMap() const { return At(currentMapIndex + 1); }  // none after the last

  std::vector<TimingMap> listMapId;
  int mapPoolSize = 5;  // how many stay loaded, from the present one on
  bool isLoadMapDone = false;
  int currentMapIndex = 0;
  bool isChangingMap = false;

  FIELDS(AllModLoader, Component, listMapId, mapPoolSize)

 private:
  void Started() override;
  void Frame() override;
  void Destroyed() override;
  const TimingMap* At(int index) const;
  Routine LoadAhead();
  Routine ChangeMap();
  void TellProgress(int loaded, int wanted) const;
  void LetGoOfFormer() const;
  void TakeSingers(GameController& game, const MapData& from);

  bool isInPlay_ = false;  // the present one
};

}  // namespace quorvel
