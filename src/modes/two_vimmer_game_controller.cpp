#include "modes/two_vimmer_game_controller.h"

#include <cmath>

#include "core/modes.h"
#include "core/texts/text_translator.h"
#include "engine/input/window_input.h"
#include "engine/motion/tween.h"
#include "engine/widgets/canvas.h"
#include "lanes/board_layout.h"
#include "lanes/note_object.h"
#include "play/chart_events.h"
#include "play/game_input_manager.h"
#include "play/health_bar.h"
#include "play/scroll_speed.h"
#include "play/song_screen.h"
#include "play/song_singers.h"
#include "play/song_view.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(TwoVimmerHealthBar)
REGISTER(TwoVimmerGameController)

// ==== who sits where ====

void TwoVimmerGameController::Created() {
  areOpposite_ = WindowInput::isTouched;
  if (areOpposite_) std::swap(boards, oppositeBoards);
  for (auto& other : oppositeBoards)
    if (other) other->Owner().SetActive(false);
  // A device that lies between two people has no upper edge: all that they read keeps to the middle.
  if (Ref<Canvas> canvas = gameUI->HudContainer()->InParents<Canvas>(); canvas && areOpposite_)
    canvas->match = 1;
  view.hasBarInMiddle = areOpposite_;
  JOV::GameInputManager::Instance().matchOfTwo = this;
  LaneGameController::Created();
  if (auto* bar = dynamic_cast<TwoVimmerHealthBar*>(healthBar.Get()))
    bar->Seat(play.isSelectPlayer1, areOpposite_);
  if (play.isSelectPlayer1) return;
  for (auto& board : boards)
    board->side = board->hands = board->side == Side::player ? Side::opponent : Side::player;
}

// Lanes that stand beside each other leave the middle of a wide window to the singers.
void TwoVimmerGameController::FitCameraToScreen() {
  LaneGameController::FitCameraToScreen();
  if (areOpposite_) return;
  const Vec2 screen = mainCamera->PictureSize();
  const float half = view.mainCameraSize * screen.x / screen.y;
  constexpr float width = 5.5f, singers = 2.7f, pauseButton = 0.9f, comesFrom = 5.8f;
  const float outside = view.isWide ? pauseButton : 0, inside = view.isWide ? singers : 0;
  const float size = std::min(0.95f, (half - outside - inside) / width),
              x = half - outside - size * width / 2;
  for (auto& board : boards) {
    board->Owner().position = {board == boards[0] ? x : -x, 0};
    board->Owner().scale = {size, size};
    for (auto& lane : board->lanes) lane->position.y = comesFrom / size;
    board->exit->position.y = -comesFrom / size;
  }
  lanes.RecordPlaces();
  UpdateTapAreaPosition(0);
}

float TwoVimmerGameController::CalculateTapAreaPositionY(const Board& board) const {
  if (!areOpposite_) return GameConfig.LINE_POS_Y / board.size;
  const float away = GameConfig.ENABLE_BANNER_IN_TWO_VIMMER >= 1 ? GameConfig.TWO_VIMMER_HAS_BANNER_LINE_POS_Y
                                                                 : GameConfig.TWO_VIMMER_LINE_POS_Y;
  return -away / std::abs(board.size);
}

// With half of the screen for each of them, notes need more time to be read.
void TwoVimmerGameController::resetSpeed() {
  constexpr float slower = 0.75f;
  if (areOpposite_) speed.speedMultiple *= slower;
  LaneGameController::resetSpeed();
}

// ==== the match ====

Routine TwoVimmerGameController::LoadMapData(SongPtr song) {
  co_await LaneGameController::LoadMapData(song);
  StartMatch();
}

void TwoVimmerGameController::StartMatch() {
  if (!mapData || !musicController || !musicController->levelData) return;  // the load has told why
  EvenOut(musicController->levelData->boxes);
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
  const float size = board->size < 0 ? -0.6f : 0.6f;
  constexpr float betweenSingers = -1.9f, belowCompanion = 1.3f, besideLanes = 1.9f;
  word->position = areOpposite_ ? Vec2(0, size < 0 ? belowCompanion : betweenSingers)
                                : Vec2(board->Owner().position.x, besideLanes);
  word->scale = Vec2(size, size);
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

// The template has the player's texts below, or at the right end. Each score stands at the own end of the
// bar.
void TwoVimmerHealthBar::Seat(bool isPlayersFirst, bool areOpposite) {
  if (areOpposite)
    for (auto& text : {txtOpponentHealth, txtOpponentScoreRatio}) text->Owner().rotation = 180;
  if (isPlayersFirst) return;
  std::swap(txtPlayerHealth, txtOpponentHealth);
  std::swap(txtPlayerScoreRatio, txtOpponentScoreRatio);
  if (!areOpposite) {  // the bar turns round instead
    for (Component* part :
         std::initializer_list<Component*>{fillImage.Get(), myHealthImage.Get(), iconSlider.Get()})
      part->Owner().scale.x *= -1;
    return;
  }
  for (auto& text : {txtPlayerHealth, txtPlayerScoreRatio, txtOpponentHealth, txtOpponentScoreRatio})
    text->Owner().position.x *= -1;
}

void TwoVimmerHealthBar::UpdateBar(const TwoVimmerMatch& match) {
  currentHealth = match.Share() * MAX_HEALTH;
  HealthBar::UpdateBar();
  auto show = [](const Ref<Label>& label, const std::string& text) {
    if (label) label->SetText(text);
  };
  show(txtPlayerHealth, std::to_string(match.first.score));
  show(txtOpponentHealth, std::to_string(match.second.score));
  const auto ratio = [](double multiplier) {
    return Translated("Score x{0}", std::round(multiplier * 100) / 100);
  };
  show(txtPlayerScoreRatio, ratio(match.first.scoreMultiplier));
  show(txtOpponentScoreRatio, ratio(match.second.scoreMultiplier));
}

}  // namespace quorvel
