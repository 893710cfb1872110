// What a stage does when the player's health or accuracy comes into a band of values.
#pragma once
#include "charts/stage_records.h"
#include "engine/objects/object.h"

namespace quorvel {

class GameValueChangeEventHandler : public Component {
 public:
  virtual void OnGameValueChange(float value);
  virtual void TriggerEvent();  // of the band that holds the last value

  float lastValue = 0;
  std::vector<GameValueChangeEventData> listEvents;

  FIELDS(GameValueChangeEventHandler, Component, listEvents)

 protected:
  void Enter(float value);  // fires only when this is another band

 private:
  GameValueChangeEventData* BandOf(float value);
};

// Of the health, from 0 to 1.
class GameHealthChangeEventHandler : public GameValueChangeEventHandler {
 public:
  void OnGameValueChange(float value) override { Enter(value); }
  FIELDS(GameHealthChangeEventHandler, GameValueChangeEventHandler)

 private:
  void Started() override;
};

// Of the accuracy, in percent.
class GameAccuracyHandler : public GameValueChangeEventHandler {
 public:
  void OnGameValueChange(float value) override { Enter(value); }
  FIELDS(GameAccuracyHandler, GameValueChangeEventHandler)

 private:
  void Started() override;
};

// All of one kind on a stage that are awake.
template <class Handler>
void TellHandlers(const Object& stage, float value) {
  for (auto& handler : stage.AllInChildren<Handler>()) handler->OnGameValueChange(value);
}

}  // namespace quorvel
