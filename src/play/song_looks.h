// What words and bars look like in a song: as the player has chosen, else as its stage brings them along,
// else as the scene has them. A look that is gone or damaged gives way to the next, and the song goes on.
#pragma once
#include "content/look_kinds.h"
#include "engine/objects/log.h"
#include "engine/objects/object.h"
#include "engine/objects/routine.h"

namespace quorvel {

class GameController;
class MapData;

class SongLooks {
 public:
  explicit SongLooks(GameController& game) : game_(game) {}

  // ---- while a song loads ----
  Routine LoadCountDownSkin(Ref<MapData> stage);
  Routine LoadHealthBarSkin(Ref<MapData> stage);
  Routine LoadComboTextSkin(Ref<MapData> stage);
  Routine LoadComboTurnTextSkin();
  void ApplyCustomTimeBar();

  bool hasChosenCountdown = false;  // else it is the stage's, or ours

  Ref<Object> Take(const Object& look);  // a copy for this song, which stays when the template goes

 private:
  void PutTimeBar(Object& look);

  GameController& game_;
  bool hasOtherTurnText_ = false;  // than the scene
  Ref<Object> taken_;
};

// What the player has chosen. Without the component that makes it one, a look is of no use.
template <class T>
Answer<Ref<T>> LoadChosen(LookKind kind) {
  const Ref<Object> look = co_await kind.Load();
  const Ref<T> found = look ? look->Get<T>() : nullptr;
  if (look && !found) LogError(look->Path() + " cannot be used as a look; the usual one stays");
  co_return found;
}

// The look, or a copy of it when it is a template, stands where something else does, which can go now.
Object& TakePlace(Object& look, const Object& of);

}  // namespace quorvel
