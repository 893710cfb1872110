/*
 * RefreshInfo only stores which score is meant; OnUpdateTextLandguage looks it up and builds the
 * text, so it can be called again by itself.
 */
#include "ui/widgets/high_score.h"

#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/player_data.h"
#include "engine/draw/label.h"

namespace quorvel {

REGISTER(HighScore)

void HighScore::RefreshInfo(GameMode mode, const std::string& id) {
  gameMode = mode;
  songId = id;
  OnUpdateTextLandguage();
}

void HighScore::OnUpdateTextLandguage() {
  // Without a song id the score counts as 0, which hides the object below.
  const int score = songId.empty() ? 0 : PlayerData::GetHighScore(gameMode, songId);
  Owner().SetActive(score >= 1);
  const std::string number = TextUtils::FormatThousands(score);
  textUI->SetText(hasPrefix ? Translated("{0}: {1}", Translated("HighScore"), number) : number);
}

}  // namespace quorvel
