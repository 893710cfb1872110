// Where play tells what has happened, and achievements, challenges and events hear of it:
//
//   class Trophies : public Component, public IGameActivityHandler {
//     void Started() override { GameActivityCenter::Instance().Register(*this); }
//     ActivityTypes Accepted() const override { return {typeid(FinishedSongActivity)}; }
//     void Handle(const GameActivity& activity) override;
//   };
#pragma once
#include <typeindex>
#include <vector>

#include "achievements/game_activity.h"
#include "core/singleton.h"

namespace quorvel {

using ActivityTypes = std::vector<std::type_index>;

class IGameActivityHandler {
 public:
  virtual ~IGameActivityHandler() = default;
  virtual ActivityTypes Accepted() const = 0;  // these kinds exactly, not those that derive from them
  virtual void Handle(const GameActivity& activity) = 0;
};

class GameActivityCenter : public Singleton<GameActivityCenter> {
 public:
  // It is told at the end of this frame, or of the next one if others are just being told. As long as nobody
  // accepts its kind it waits, also for another scene.
  void PushActivity(std::shared_ptr<const GameActivity> activity);

  void Register(Ref<IGameActivityHandler> handler);  // until it is destroyed, if nothing else
  void Unregister(const Ref<IGameActivityHandler>& handler) { std::erase(handlers, handler); }

  const auto& PendingActivities() const { return pendingActivities; }

 private:
  void LateFrame() override { DeliverActivities(); }  // what a frame has earned is kept with it
  void DeliverActivities();
  bool Deliver(const GameActivity& activity);  // false: nobody cares

  std::vector<std::shared_ptr<const GameActivity>> pendingActivities;
  std::vector<Ref<IGameActivityHandler>> handlers;

  FIELDS(GameActivityCenter, Component)
};

}  // namespace quorvel
