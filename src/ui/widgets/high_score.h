// The player's best score of a song or a week. It hides until there is one.
#pragma once
#include "core/texts/text_translator_ui.h"

namespace quorvel {

enum class GameMode;

class HighScore : public TextTranslatorUI {
 public:
  void RefreshInfo(GameMode mode, const std::string& id);
  void OnUpdateTextLandguage() override;

 private:
  bool hasPrefix = true;  // says what the number is
  GameMode gameMode{};
  std::string songId;

  FIELDS(HighScore, TextTranslatorUI, hasPrefix)
};

}  // namespace quorvel
