#include "modes/two_vimmer_game_controller.h"

#include <array>
#include <cmath>

#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/input/window_input.h"
#include "engine/motion/tween.h"
#include "lanes/board_layout.h"
#include "lanes/note_object.h"
#include "play/chart_events.h"
#include "play/game_input_manager.h"
#include "play/health_bar.h"
#include "play/scroll_speed.h"
#include "play/song_singers.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(TwoVimmerHealthBar)
REGISTER(TwoVimmerGameController)

// ==== who sits where ====

// The template has two boards for the upper half: one is turned round, for whoever sits at the other end of
// the device. Before a screen that nobody touches both sit on the same side, and its notes rise instead.
void TwoVimmerGameController::Created() {
  std::erase_if(boards, [](auto& board) {
    const bool isTurned = board && board->Owner().scale.y < 0;
    const bool isForUpperHalf = board && (isTurned || board->rises);
    const bool isLeftOut = isForUpperHalf && isTurned != WindowInput::isTouched;
    if (isLeftOut) board->Owner().SetActive(false);
    return isLeftOut;
  });
  JOV::GameInputManager::Instance().matchOfTwo = this;
  LaneGameController::Created();
  if (auto* bar = dynamic_cast<TwoVimmerHealthBar*>(healthBar.Get()))
    bar->Seat(play.isSelectPlayer1, WindowInput::isTouched);
  if (play.isSelectPlayer1) return;
  for (auto& board : boards)
    board->side = board->hands = board->side == Side::player ? Side::opponent : Side::player;
}

float TwoVimmerGameController::CalculateTapAreaPositionY(const Board& board) const {
  const float away = GameConfig.ENABLE_BANNER_IN_TWO_VIMMER >= 1 ? GameConfig.TWO_VIMMER_HAS_BANNER_LINE_POS_Y
                                                                 : GameConfig.TWO_VIMMER_LINE_POS_Y;
  return (board.rises ? away : -away) / std::abs(board.size);
}

// ==== the match ====

Routine TwoVimmerGameController::LoadMapData(SongPtr song) {
  co_await LaneGameController::LoadMapData(song);
  StartMatch();
}

void TwoVimmerGameController::StartMatch() {
  if (!mapData || !musicController || !musicController->levelData) return;  // the load has told why
  const TwoVimmerChartSplit split(musicController->levelData->boxes,
                                  play.isSwapCharacter != play.song->isDataSwap, speed.boxSpeed);
  const auto iconOf = [](const Ref<Character>& singer) { return singer ? singer->icon : nullptr; };
  const int first = play.isSelectPlayer1 ? 1 : 2;
  match = std::make_shared<TwoVimmerMatch>(TwoVimmerMatch{
      {first, split.firstUnits, split.firstNotes, iconOf(mapData->CurrentMyPlayer()), split.firstMultiplier},
      {3 - first, split.secondUnits, split.secondNotes, iconOf(mapData->CurrentOpPlayer()),
       split.secondMultiplier}});
  ShowScores();
}

// What a stage plans for hits and misses would strike or spare one of the two.
void TwoVimmerGameController::OnGameReady() {
  LaneGameController::OnGameReady();
  events.ResetNoteEventItems();
}

void TwoVimmerGameController::ShowScores() {
  if (auto* bar = dynamic_cast<TwoVimmerHealthBar*>(healthBar.Get()); bar && match) bar->UpdateBar(*match);
}

void TwoVimmerGameController::HandleTouchSuccessNote(const Hit& hit) {
  if (!match) return;
  match->Of(hit.isOpponent).AddNoteResult(hit.pieces, hit.judgement);
  ShowScores();
}

// The target gives way as to a hit: with two at one device, it only says which finger was felt.
void TwoVimmerGameController::MissPressButton(const Hit& hit) {
  if (const Ref<Board> board = lanes.BoardOf(hit.isOpponent)) PlayTouchAnim(*board, hit.lane);
  GameController::MissPressButton(hit);
}

void TwoVimmerGameController::ProcessMiss(const Hit& hit) {
  LaneGameController::ProcessMiss(hit);
  if (!match) return;
  match->Of(hit.isOpponent).RegisterMiss();
  ShowScores();
}

// In the half of whoever sang the note, and turned to that player.
Ref<Object> TwoVimmerGameController::GetTextScoreBonusEffect(const Hit& hit) {
  const Ref<Object> word = LaneGameController::GetTextScoreBonusEffect(hit);
  const Ref<Board> board = hit.note ? lanes.BoardOf(hit.isOpponent) : nullptr;
  if (!word || !board) return word;
  const bool isTurned = board->size < 0;
  const float fromMiddle = 1.9f, size = 0.6f;  // between the notes' way in and their targets
  word->position = {0, isTurned || board->rises ? fromMiddle : -fromMiddle};
  word->scale = isTurned ? Vec2(-size, -size) : Vec2(size, size);
  return word;
}

// ==== the stage ====

// It turns ahead of the notes, to whoever is next, since both players have notes all the time.
void TwoVimmerGameController::OnBoxTriggerPrefectLine(BoxBase& note) {
  if (note.isTriggerPerfect) return;
  const bool mayTurn = Time().now - lastFocusTime_ > GameConfig.TWO_VIMMER_MIN_TIME_CHANGE_FOCUS;
  const Ref<BoxBase> next = note.nextBox;
  const bool isTurnOver = next && next->isOpponent != note.isOpponent &&
                          (next->noteStartTime - note.noteStartTime) * speed.boxSpeed >
                              GameConfig.TWO_VIMMER_MIN_DIS_CHANGE_FOCUS;
  if (!note.previousBox || (mayTurn && isTurnOver))
    LookAtSingerOf(next ? *next : note);
  else if (mayTurn && focusOnOpponent_ != note.isOpponent)
    LookAtSingerOf(note);
  note.OnTriggerPerfect();
}

void TwoVimmerGameController::LookAtSingerOf(const BoxBase& note) {
  focusOnOpponent_ = note.isOpponent;
  lastFocusTime_ = Time().now;
  const auto singers =
      note.isOpponent ? mapData->GetOpPlayer(note.noteTag) : mapData->GetMyPlayer(note.noteTag);
  if (!singers.empty()) FocusCharacter(singers.front());
}

// Both play, so both are felt, and neither silences the other.
void TwoVimmerGameController::TruePressButton(bool) { LaneGameController::TruePressButton(false); }

// ==== the end ====

void TwoVimmerGameController::ShowWinResult() {
  if (match) match->DecideWinner();
  RecordFinishedGame();
  LaneGameController::ShowWinResult();
}

void TwoVimmerGameController::GoToResultScreen(GameResultType outcome) {
  onResult(int(outcome));
  LoadScene(Of(play.mode).result);
}

// ==== the bar ====

// The template has the player's texts below. Each score stands at the own end of the bar.
void TwoVimmerHealthBar::Seat(bool isPlayerBelow, bool isUpperTurned) {
  if (!isPlayerBelow) {
    std::swap(txtPlayerHealth, txtOpponentHealth);
    std::swap(txtPlayerScoreRatio, txtOpponentScoreRatio);
    for (auto& text : {txtPlayerHealth, txtOpponentHealth, txtPlayerScoreRatio, txtOpponentScoreRatio})
      if (text) text->Owner().position.x *= -1;
  }
  for (auto& text : isPlayerBelow ? std::array{txtOpponentHealth, txtOpponentScoreRatio}
                                  : std::array{txtPlayerHealth, txtPlayerScoreRatio})
    if (text && isUpperTurned) text->Owner().rotation = 180;
}

void TwoVimmerHealthBar::UpdateBar(const TwoVimmerMatch& match) {
  currentHealth = match.Share() * MAX_HEALTH;
  HealthBar::UpdateBar();
  auto show = [](const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
  };
  show(txtPlayerHealth, std::to_string(match.first.score));
  show(txtOpponentHealth, std::to_string(match.second.score));
  show(txtPlayerScoreRatio, Translated("Score x{0}", match.first.scoreMultiplier));
  show(txtOpponentScoreRatio, Translated("Score x{0}", match.second.scoreMultiplier));
}

}  // namespace quorvel
