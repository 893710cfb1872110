/*
 * Plays a song with a gun whose sight has to meet the notes. Each frame HandleTouch moves the
 * sight, asks whether it has come to rest, shoots while the hand holds, and then counts presses
 * that hit nothing. The notes answer through the touch animation methods, which drive the gun's
 * shots. A missing gun does not stop the song, so the entry points ask for it first.
 */
#include "modes/shooting/shotting_game_controller.h"

#include <algorithm>

#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/draw/screen.h"
#include "engine/objects/clock.h"
#include "engine/objects/template.h"
#include "lanes/board.h"
#include "lanes/note_field.h"
#include "lanes/note_object.h"
#include "modes/shooting/gun_controller.h"
#include "play/health.h"
#include "play/hits.h"
#include "play/lucky_items.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/scroll_speed.h"
#include "stage/music_controller.h"

namespace quorvel {

REGISTER(ShottingGameController)

// ==== load ====

Routine ShottingGameController::LoadMapData(SongPtr song) {
  co_await LaneGameController::LoadMapData(song);
  CreateGun();
  hits.forgivesSlips = true;  // somebody was early, or corrects the sight
  health.forNothing = 4;      // which meets more by chance than a finger does
  if (!musicController || !musicController->levelData) co_return;  // the load has told why
  BringTogether(musicController->levelData->boxes, play.isSwapCharacter == play.song->isDataSwap);
}

void ShottingGameController::CreateGun() {
  const std::string path = "guns/" + PlayerData::GetCurrentGunId();
  if (gun) gun->Owner().DestroyNow();
  if (!Assets::Has(path + ".json")) return LogError("There is no gun " + path + "; the song goes on without");
  gun = Templates::Instantiate(path, gunContainerTrans.Get()).Get<GunController>();
  if (!gun) return LogError(path + " is no gun");
  GunController::ins = gun;
  // A camera size of 5 lets the sight go 2.5 to each side.
  gun->SetGunPosXConfig(-mainCamera->size / 2, mainCamera->size / 2);
  // The field may be hidden already when the gun arrives, and the gun must not show without it.
  gunContainerTrans->SetActive(boards.front()->line->IsActive());
}

// ==== the screen ====

void ShottingGameController::Frame() {
  LaneGameController::Frame();
  if (gunContainerTrans && !boards.empty()) gunContainerTrans->position.y = boards.front()->lineY;
}

void ShottingGameController::ShowField(bool shown) {
  LaneGameController::ShowField(shown);
  if (gunContainerTrans) gunContainerTrans->SetActive(shown);
}

float ShottingGameController::CalculateTapAreaPositionY(const Board&) const {
  return GameConfig.SHOTTING_GAME_LINE_POS_Y;
}

int ShottingGameController::GetDefaultSongCoins(Difficulty difficulty) const {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_EASY;
    case Difficulty::hard: return GameConfig.NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HARD;
    case Difficulty::hell: return GameConfig.NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME_HELL;
    default: return GameConfig.NUM_COIN_BONUS_EACH_SONG_SHOOTING_GAME;
  }
}

// ==== hands ====

void ShottingGameController::HandleTouch() {
  if (!gun || play.isBotPlay) return;
  steering_.Frame();
  Aim();
  // The order counts: rest_ hears of the sight's place after Aim has moved it, and a lane key
  // calls Begin before IsThere is asked, so both readers below get the answer of this frame.
  rest_.Follow(gun->SightAt().x, Time().step);
  if (steering_.lane) rest_.Begin();
  gun->ShowRest(rest_.IsThere());
  health.FollowHand(steering_.hand, rest_.IsThere());
  const bool hasHit = steering_.isHeld && ShootFrame();
  // Only in the frame in which the hold ends; isShooting_ still tells of the frame before.
  if (isShooting_ && !steering_.isHeld) ReleaseAllNotes();
  isShooting_ = steering_.isHeld;
  if (!hasHit) PayBlindShots();
}

// Keys take the sight to any lane at once, so that one which hits nothing is a wrong press, as on the lanes.
void ShottingGameController::PayBlindShots() {
  // With none of the player's notes on the screen, a press costs nothing.
  if (GameConfig.AUTO_PLAY || !notes.HasPlayerNoteOnScreen(*boards.front())) return;
  // Several keys may go down in one frame, and each counts. Whenever pressed is above 0,
  // steering_.lane must be set.
  for (int i = 0; i < steering_.pressed; ++i)
    hits.PressWrong({.lane = *steering_.lane, .songTime = flow.SongTime()});
}

void ShottingGameController::Aim() {
  if (!steering_.lane) return gun->DragSight(steering_.moved.x / Screen::The().Size().x);
  const Board& board = *boards.front();
  const int lane = *steering_.lane;
  // Two lanes pressed side by side put the sight between them: 1 and 2 give 1.5. A single lane is
  // averaged with itself and stays where it is.
  gun->AimAt((board.LaneX(lane) + board.LaneX(steering_.beside.value_or(lane))) / 2);
}

float ShottingGameController::Tolerance() const { return SightTolerance(hitToleranceFactor, speed.boxSpeed); }

bool ShottingGameController::IsSightOnNote(const BoxBase& note) const {
  // The namespace is needed, since the plain name would find this method instead of the free
  // function.
  return quorvel::IsSightOnNote(gun->SightAt(), {note.boxPosition.Flat(), note.sizeY}, Tolerance());
}
bool ShottingGameController::IsSightNearNote(const BoxBase& note) const {
  return quorvel::IsSightNearNote(gun->SightAt(), {note.boxPosition.Flat(), note.sizeY}, Tolerance());
}

// The sight was somewhere else.
void ShottingGameController::MissNote(const Hit& hit) {
  if (!hit.isOpponent) health.MeetNothing();
  LaneGameController::MissNote(hit);
}

bool ShottingGameController::ShootFrame() {
  bool hasHit = false;
  // Walks over a copy, because a note that is hit or let go may change the list.
  for (auto& note : std::vector(notes.Alive())) {
    if (!note || !note->IsForHands() || !note->IsMustTouch() || note->isMissHandled) continue;
    // A held note ends as soon as the sight leaves it. One already touched goes on without the
    // sight being at rest, but a new one needs that, so sweeping across the lanes hits nothing.
    if (!IsSightOnNote(*note) && !IsSightNearNote(*note)) {
      note->touchEnd();
    } else if (note->isTouched) {
      note->longTouchedBox(note->PastLine());
    } else if (rest_.IsThere()) {
      scoring.CardOf(note->isOpponent).AddPressedLane(note->lane);
      // Unlike ||, this calls touchedBox even after an earlier hit, so notes side by side are all
      // hit in one frame.
      hasHit |= note->touchedBox(flow.SongTime());
    }
  }
  // Meeting an item counts as a hit, which spares the press from being wrong.
  if (LuckyItemManager::ins && LuckyItemManager::ins->HandleTouch(gun->SightAt(), false)) {
    gun->PlayShotEff();
    hasHit = true;
  }
  return hasHit;
}

void ShottingGameController::ReleaseAllNotes() {
  for (auto& note : std::vector(notes.Alive()))
    if (note && note->IsForHands()) note->touchEnd();
  if (gun) gun->StopShotEffLoop();
}

void ShottingGameController::PauseGame() {
  // Before the pause, so that no held note or looping shot lasts into it.
  ReleaseAllNotes();
  LaneGameController::PauseGame();
}
void ShottingGameController::EndHolds() {
  ReleaseAllNotes();
  LaneGameController::EndHolds();
}

// ==== answers ====

// It shows what the game plays by itself, too.
void ShottingGameController::FollowAutoPlay(const Board& board, int lane) {
  // Callers have made sure that there is a gun.
  if (GameConfig.AUTO_PLAY || play.isBotPlay) gun->AimAt(board.LaneX(lane));
}

void ShottingGameController::PlayTouchAnim(const Board& board, int lane) {
  // The base class is not called: the gun's shot takes the place of its animation.
  if (!gun) return;
  FollowAutoPlay(board, lane);
  gun->PlayShotEff();
}

void ShottingGameController::StartLoopTouchAnim(const Board& board, int lane) {
  if (!gun) return;
  FollowAutoPlay(board, lane);
  gun->PlayShotEffLoop();
  onLongShot();
}

void ShottingGameController::StopLoopTouchAnime(const Board&, int lane) {
  // Another long note may still be held, and its shots must go on. The lane that ends is left out,
  // since its own note may still look held at this moment.
  const bool isAnyHeld = std::ranges::any_of(notes.Alive(), [=](auto& note) {
    return note && note->IsForHands() && note->canTouchLong && note->lane != lane;
  });
  if (gun && !isAnyHeld) gun->StopShotEffLoop();
}

}  // namespace quorvel
