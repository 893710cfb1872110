// How much the player has of something: coins and gems in the head of a screen, tickets beside a draw. The
// number follows the wallet. What is paid runs out of it, and what is earned runs in when it has flown there.
#pragma once
#include "content/icon.h"
#include "economy/wallet.h"
#include "engine/objects/object.h"

namespace engine {
class Label;
}

namespace quorvel {

class Purse : public Component {
 public:
  // Earned already, but left out of what is shown for as long as this is held.
  [[nodiscard]] static std::shared_ptr<const Money> HoldBack(Money money);
  static Ref<Purse> Of(Currency currency);  // the one on top; may be none
  Ref<Object> icon;
  static inline float counterDuration = 0.5f;  // seconds in which the number runs

  void Count(const Money& kind, const Icon& picture);  // from now on this, whatever its template says
  void OnAddMore();                                    // opens the shop

 private:
  void Created() override;
  void Started() override;
  void Enabled() override;
  void Disabled() override;
  void Frame() override;
  int Seen() const;
  void Show(int amount);

  Currency currency = Currency::coin;
  std::string item;
  Ref<Label> text;
  Ref<Object> more;  // leads to the shop, where there is one

  int seen_ = 0, shown_ = 0;  // while the number runs, it shows less or more than is seen
  static inline std::vector<Ref<Purse>> purses_;
  static inline std::vector<std::weak_ptr<const Money>> coming_;

  FIELDS(Purse, Component, icon, currency, item, text, more)
};

}  // namespace quorvel
