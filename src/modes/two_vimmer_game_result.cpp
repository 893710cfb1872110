/*
 * Shows the result of the match that the song's scene left in a static pointer, and offers another
 * round. Show sets up the buttons and the places of the cards, then starts a routine that fills in
 * the texts, reveals the parts in turn and ends with the celebration. The match is only read here,
 * so its winner has to be decided before this scene starts.
 */
#include "modes/two_vimmer_game_result.h"

#include "core/debug_log.h"
#include "core/sounds/audio_manager2.h"
#include "core/texts/text_translator.h"
#include "engine/draw/screen.h"
#include "engine/motion/tween.h"
#include "engine/widgets/rect_transform.h"
#include "hud/ways_on.h"
#include "modes/two_vimmer_game_controller.h"
#include "play/data_transaction.h"

namespace quorvel {

REGISTER(TwoVimmerGameResult, OnClickBtnReplay, OnClickBtnUnlockAndReplay)
REGISTER(TwoVimmerGameResultController)

void TwoVimmerGameResultController::OnResultSceneStarted() {
  if (!TwoVimmerGameController::match) return OnBtnHomeClick();  // there is nothing to tell
  twoVimmerGameResult->Show(TwoVimmerGameController::match);
}

// ==== what is told, one after the other ====

void TwoVimmerGameResult::Show(TwoVimmerMatchPtr match) {
  DebugLog::Log("FIRST PLAYER RESULT: ", match->first.ToString());
  DebugLog::Log("SECOND PLAYER RESULT: ", match->second.ToString());
  // Just one of the two buttons is on, by whether the song may be played again as it is.
  const bool isOpen = !WaysOn(*DataTransaction::Instance().outcome).again.IsClosed();
  btnReplay->SetActive(isOpen);
  btnUnlockAndReplay->SetActive(!isOpen);
  // The stats are ordered by character, and the tag tells the seat. Swapping the references once
  // lets all later code fill the first player's widgets without asking who sits where.
  if (match->first.tag == "P2") {  // each card lies where its player sits, whoever they have sung as
    std::swap(firstPlayerContainer, secondPlayerContainer);
    std::swap(firstPlayerIcon, secondPlayerIcon);
    std::swap(txtFirstPlayerTag, txtSecondPlayerTag);
    std::swap(firstPlayerGameInformation, secondPlayerGameInformation);
  }
  Owner().SetActive(true);
  if (match->outcome != TwoVimmerOutcome::Draw) AudioManager2::Instance().PlaySFX("cheeringppl");
  Run(Tell(match));
}

// The routine runs on after Show has returned. Its own copy of the shared pointer keeps the match
// alive, and with it the reference to the winner.
Routine TwoVimmerGameResult::Tell(TwoVimmerMatchPtr match) {
  const auto outcome = match->outcome;
  // A draw falls to the first player here, but its text names nobody.
  const auto& winner = outcome == TwoVimmerOutcome::SecondPlayerWin ? match->second : match->first;
  gameResult->SetText(outcome == TwoVimmerOutcome::Draw
                          ? Translated("DRAW")
                          : Translated("{0}: {1}", Translated("WIN"), winner.tag));
  ShowPlayer(match->first, outcome == TwoVimmerOutcome::SecondPlayerWin, *firstPlayerIcon, *txtFirstPlayerTag,
             *firstPlayerGameInformation);
  ShowPlayer(match->second, outcome == TwoVimmerOutcome::FirstPlayerWin, *secondPlayerIcon,
             *txtSecondPlayerTag, *secondPlayerGameInformation);
  // The wait follows the last part too: at the default 0.5 seconds, four parts take 2 seconds
  // before the celebration.
  for (auto& part :
       {Ref<Object>(gameResult->Owner()), firstPlayerContainer, secondPlayerContainer, buttonContainer}) {
    part->SetActive(true);
    AudioManager2::Instance().PlaySFX("clickText");
    co_await Seconds(animTime);
  }
  if (outcome == TwoVimmerOutcome::Draw) co_return;
  // Cards and icons were swapped together in Show, so this one answer picks the matching card and
  // face.
  const bool isFirst = outcome == TwoVimmerOutcome::FirstPlayerWin;
  Celebrate(isFirst ? *firstPlayerContainer : *secondPlayerContainer,
            isFirst ? *secondPlayerContainer : *firstPlayerContainer);
  Hop(isFirst ? *firstPlayerIcon : *secondPlayerIcon);
}

void TwoVimmerGameResult::Celebrate(Object& winner, Object& loser) {
  constexpr float time = 0.35f;
  // Half the card's size, taken from its position, leads towards a corner: a card of 400 by 200
  // gives 200 by 100, and the cup goes to 94 percent of that, 188 by 94.
  const Vec2 size = winner.scale, corner = winner.Get<RectTransform>()->Size() * 0.5f;
  ScaleTo(winner, size * 1.05f, time).With(Ease::outBack);
  ScaleTo(loser, loser.scale * 0.9f, time);
  // This is called again after Celebrate has returned, so it holds the card by a Ref of its own
  // and not by the parameter.
  const auto place = [this, corner, card = Ref<Object>(winner)] {
    cup->position = card->position.Flat() + corner * 0.94f;
  };
  Screen::The().resized.Add(*this, place);  // the cards have moved then
  place();
  cup->SetActive(true);
  confetti->SetActive(true);
  AudioManager2::Instance().PlaySFX("ratingGreat");
}

void TwoVimmerGameResult::Hop(Image& face) {
  constexpr float height = 34, time = 0.27f;
  MoveTo(face, face.Owner().position + Vec3(0, height), time).With(Ease::outQuad).ThereAndBack();
}

// A loser's picture is dimmed to half; in a draw neither is, as hasLost is false for both. The
// line break goes before each count but the first, so the text has no empty line at either end.
void TwoVimmerGameResult::ShowPlayer(const TwoVimmerPlayerStats& stats, bool hasLost, Image& icon, Label& tag,
                                     Label& counts) {
  icon.picture = stats.icon;
  icon.color = hasLost ? Color(0.5f, 0.5f, 0.5f) : Color(1, 1, 1);
  tag.SetText(stats.tag);
  std::string text;
  for (auto& [name, count] :
       {std::pair("Score", stats.score), std::pair("Perfect", stats.perfects), std::pair("Good", stats.goods),
        std::pair("Cool", stats.cools), std::pair("Bad", stats.bads), std::pair("Miss", stats.misses)})
    text += (text.empty() ? "" : "\n") + Translated("{0}: {1}", Translated(name), std::to_string(count));
  counts.SetText(text);
}

// ==== once more ====

void TwoVimmerGameResult::OnClickBtnReplay() { GameResultSceneController::ins->ReplayLevel(); }

void TwoVimmerGameResult::OnClickBtnUnlockAndReplay() {
  // The replay is handed over and not called here: WatchAdFor decides when it runs.
  GameResultSceneController::ins->WatchAdFor(DataTransaction::Instance().outcome->play,
                                             &GameResultSceneController::ReplayLevel);
}

}  // namespace quorvel
