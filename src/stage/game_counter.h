// A number that a stage counts by itself: lamps that are lit, crates that are left.
#pragma once
#include "core/do_trigger.h"
#include "engine/draw/label.h"
#include "engine/widgets/image.h"

namespace quorvel {

// What happens when the count comes into a band; both ends belong to it.
struct GameCounterEvent : Record {
  float countMin = 0, countMax = 0;
  Ref<DoTrigger> trigger;

  FIELDS(GameCounterEvent, Record, countMin, countMax, trigger)
};

class GameCounter : public Component {
 public:
  void SetCount(float value);
  void Count(float by);  // and lets happen what belongs to the new count

  std::string counterID;
  Ref<Label> counterText;
  Ref<Image> progressBar;
  float minCount = 0, maxCount = 0, currentCount = 0;
  std::string prefixCounterText, afterFixCounterText;
  float offsetCountDisplay = 0;  // comes on top where the count is shown
  std::vector<GameCounterEvent> listEvents;
  bool isSaveCount = false;  // goes on in the next song
  bool isCallEventOnStart = false;

  FIELDS(GameCounter, Component, counterID, counterText, progressBar, minCount, maxCount, currentCount,
         prefixCounterText, afterFixCounterText, offsetCountDisplay, listEvents, isSaveCount,
         isCallEventOnStart)

 private:
  void Started() override;
  void TriggerEvent(float count) const;
  void ShowCount() const;
};

}  // namespace quorvel
