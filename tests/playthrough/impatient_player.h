// Somebody without patience, who taps whatever has a price three times. All that the wallet tells is counted
// in the same store, so that the books can be compared whenever the game was closed.
#pragma once
#include <thread>

#include "economy/wallet.h"
#include "engine/objects/background.h"
#include "engine/widgets/shown.h"
#include "played_song.h"
#include "ui/popups/ad_card.h"
#include "ui/scenes/screens.h"
#include "ui/ui_commands.h"

namespace quorvel {

inline void Count(const std::string& page, int more) { Keep(page, Kept<int>(page) + more); }

class ImpatientPlayer {
 protected:
  ImpatientPlayer(const std::filesystem::path& data, std::uint64_t seed)
      : engine_({.headless = true, .data = data, .seed = seed, .content = {"assets", "build/content"}}) {
    AddUiCommands();
    GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY = 0;
    AddPlayCommands();
    Workers::atOnce = true;
    AdCard::Offer();
    Wallet::changed.Add(World::The().Kept(), [](const Money& money, Id reason) {
      Count(Key("book ", money.currency, money.item), money.amount);
      if (money.amount < 0) Count("bought " + reason, 1);
    });
  }

  void Wait(float seconds) {
    for (int frames = 0; frames < seconds * 60; ++frames) engine_.Step(1 / 60.f);
  }
  bool Tap(const std::string& what, int times = 1) {
    Wait(0.4f);
    const auto shown = FindShown(what);
    for (int i = 0; shown && i < times; ++i)
      for (auto kind : {InputEvent::down, InputEvent::up}) {
        Input::The().Feed({.kind = kind, .position = shown->at});
        Wait(1 / 60.f);
      }
    return bool(shown);
  }
  bool Pay(const std::string& button) { return Tap(button, 3); }
  void Await(const std::string& what) {
    for (int i = 0; i < 40 && !FindShown(what); ++i) Wait(0.5f);
  }
  void GoToMenu() {
    Scenes::Load("ModeSelect5");
    Wait(0.5f);
    for (; Screens::IsAnyOpen(); Wait(0.5f)) Screens::Close();  // where the player was last
  }

  Engine engine_;
};

// What does not fit together in the purses of the present store.
inline std::string FaultsOfPurses() {
  std::string faults;
  auto compare = [&](const std::string& what, int has, int booked) {
    if (has != booked) faults += Key(what, ": ", has, " in place of ", booked, "\n");
  };
  compare("coins", PlayerData::GetCoin(), GameConfig.DEFAULT_PLAYER_COIN + Kept<int>("book coin"));
  compare("gems", PlayerData::GetGem(), Kept<int>("book gem"));
  for (Id ticket : {std::string("lantern-ticket"), std::string("pier-token")})
    compare(ticket, PlayerData::GetGachaItemCount(ticket), Kept<int>("book ticket" + ticket));
  return faults;
}

}  // namespace quorvel
