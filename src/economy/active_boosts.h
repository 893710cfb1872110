// What helps in a song. The player switches it on in the menus, but it stays in the stock until play begins:
// whoever switches it off, leaves before the first note or closes the game has lost nothing.
#pragma once
#include <array>

#include "core/values/game_config.h"
#include "core/values/player_data.h"
#include "economy/wallet.h"

namespace quorvel {

// What players are told of it. Its rate fills the effect.
struct BoostText {
  BoostType boost;
  const char *name, *effect;
  float config::Values::*rate = nullptr;
};
inline constexpr BoostText boostTexts[] = {
    {BoostType::Health, "Boost Health", "Start with {0}x health", &config::Values::BOOST_HEALTH_RATE},
    {BoostType::GhostTap, "Ghost Tap", "Two wrong taps in a row cost no health"},
    {BoostType::LuckyStar, "Lucky Star", "Tap it during the song for double points"},
    {BoostType::Speed, "Item Speed", "Faster notes, and more points for each"}};
// Nobody has these in stock, buys them or switches them on: a row only tells whether one is on.
inline constexpr BoostText speedVariants[] = {
    {BoostType::SpeedDown, "Item Speed", "x{0}", &config::Values::BOOST_SPEED_DOWN_RATE},
    {BoostType::SpeedUp, "Item Speed", "x{0}", &config::Values::BOOST_SPEED_UP_RATE}};
const BoostText& TextOf(BoostType boost);
std::string EffectOf(BoostType boost);  // translated
std::string PictureOf(BoostType boost);
Money PriceOfBoosts(int quantity);  // the same wherever they are sold

class ActiveBoosts {
 public:
  static bool Exists(BoostType boost);  // in the present way to play
  static bool HasStock(BoostType boost) {
    return boost != BoostType::SpeedDown && boost != BoostType::SpeedUp;
  }
  static bool Has(BoostType boost) { return StateOf(boost) != off && Exists(boost); }
  static void Set(BoostType boost, bool on) { StateOf(boost) = on ? chosen : off; }
  static int GetLeft(BoostType boost);  // in the stock, besides one that is chosen
  static void Spend();                  // play begins, perhaps once more in the same song
  static void Reset() { states_ = {}; }

  static float GetHealthRate() { return Has(BoostType::Health) ? GameConfig.BOOST_HEALTH_RATE : 1; }
  static float GetSpeedRate() {
    return Has(BoostType::Speed) ? PlayerData::GetCustomBoostSpeedRate() : 1;  // of the notes, and of scores
  }

 private:
  enum State { off, chosen, spent };
  static State& StateOf(BoostType boost) { return states_[std::size_t(boost)]; }
  static inline std::array<State, 6> states_{};
};

}  // namespace quorvel
