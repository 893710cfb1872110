// The screen "player-name": what the player is called on boards and in battles.
//
//   PlayerNamePopup::Open([] { Screens::Open("leaderboard"); });  // for whoever needs one first
#pragma once
#include "engine/widgets/input_field.h"
#include "ui/scenes/screens.h"

namespace quorvel {

class PlayerNamePopup : public Page {
 public:
  static void Open(std::function<void()> onClose = {});  // with a name or without
  void Show(const std::string& about) override;
  void SaveName();
  void TellWhatFits();  // when a letter is refused

  static inline Event<const std::string&> ChangePlayerNameEvent;

 private:
  Ref<InputField> nameField;  // takes only letters that every board can show: "ö" becomes "o"
  bool isTelling_ = false;

  FIELDS(PlayerNamePopup, Page, nameField)
};

}  // namespace quorvel
