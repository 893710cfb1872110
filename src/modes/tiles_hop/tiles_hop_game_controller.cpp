#include "modes/tiles_hop/tiles_hop_game_controller.h"

#include <algorithm>
#include <cmath>

#include "catalogue/outcome.h"
#include "charts/lanes.h"
#include "charts/stage_records.h"
#include "content/look_kinds.h"
#include "core/values/player_data.h"
#include "economy/active_boosts.h"
#include "engine/motion/tween.h"
#include "lanes/note_object.h"
#include "modes/tiles_hop/hop.h"
#include "modes/tiles_hop/round_ring_effect.h"
#include "play/chart_events.h"
#include "play/health.h"
#include "play/hits.h"
#include "play/play_flow.h"
#include "play/scoring.h"
#include "play/sequences.h"
#include "play/song_looks.h"
#include "play/song_view.h"
#include "play/stage_camera.h"
#include "stage/map_data.h"
#include "stage/music_controller.h"

namespace quorvel::TilesHop {

REGISTER(TilesHopGameController)
REGISTER(TilesHopSceneController)

// ==== load ====

void TilesHopGameController::Started() {
  usualView_ = std::tan(Radians(roadCamera->fieldOfView) / 2) / mainCamera->size;
  plan_.TakeLaneConfig(PlayerData::GetPlayerExp());
  gameTheme->platforms = levelGenerator->Bodies();
  const int rings = 10, leaps = 16;  // as many as may be seen at the same time
  for (int i = 0; i < rings; ++i) roundRingPool_.CreateInstance(*ringTemplate, ringTemplate->Parent());
  for (int i = 0; i < leaps; ++i) leapPool_.CreateInstance(*leapTemplate, ringTemplate->Parent());
  const int roadLayer = 2;  // that the road's camera sees, and no other
  for (Object* all : {&roadCamera->Owner(), levelGenerator->Owner().Parent()})
    SongView::SetLayerRecursively(*all, roadLayer, {});
  GameController::Started();
}

void TilesHopGameController::BeginAnew() {
  GameController::BeginAnew();
  notes_ = {};
  ShowStars(0);
}

void TilesHopGameController::OnMapLoaded(MapData& map) {
  const float asSeenFromTheRoad = 1.3f;
  map.Owner().scale = map.Owner().scale * asSeenFromTheRoad;
}

// Platforms wear the arrows that the player has chosen, in the player's colours.
Routine TilesHopGameController::LoadNoteSkin() {
  const LookKind& kind = LookKind::Of(Look::notes);
  const Ref<NoteThemeData> theme = co_await LoadChosen<NoteThemeData>(kind);
  const Ref<Object> note = theme && theme->shortNote ? theme->shortNote : usualNote;
  const Ref<BoxBase> look = note->Get<BoxBase>();
  if (!look) co_return;
  dyes_ = NoteDyes(kind.InUse());
  doColorsGoRound_ = PlayerData::IsNoteColorChangingEnabled();
  levelGenerator->arrows = look->Icons();
  levelGenerator->dyes = dyes_.ByLane();
}

void TilesHopGameController::LoadDifficultyConfig(Difficulty difficulty) {
  GameController::LoadDifficultyConfig(difficulty);
  // There is one mistake here, to land beside a platform. As those are wide, it costs more from hard on.
  const float least = difficulty == Difficulty::hell ? 4 : difficulty == Difficulty::hard ? 2 : 1;
  health.damageReceivedWhenPressWrongNote = std::max(health.damageReceivedWhenMissNote, least);
}

void TilesHopGameController::StartIntro() {
  sequences.ClearStartAnimations();
  sequences.ClearEndAnimations();
}

void TilesHopGameController::OnGameReady() {
  GameController::OnGameReady();
  events.ResetNoteEventItems();
  ChangeSpeed();
  notes_.Take(musicController->levelData->boxes);
  if (play.isSwapCharacter != play.song->isDataSwap) notes_.SwapData();
  if (play.difficulty >= Difficulty::hard) notes_.AddSteps();
  if (play.difficulty == Difficulty::hell) notes_.AddSteps();  // between those, too
  LayRoad();
  gameTheme->RandomTheme();
  FocusCharacter(nullptr);
}

void TilesHopGameController::ChangeSpeed() {
  player->SpeedMoving = (TilesHopTuning::baseBallSpeed + musicController->levelData->offsetSpeed) *
                        play.song->GetSpeedMultiple(play.difficulty) * ActiveBoosts::GetSpeedRate();
}

void TilesHopGameController::LayRoad() {
  const float now = GetCurrentTimePlay();
  notes_.SeekNoteToTime(now);
  levelGenerator->Init(plan_, now, player->SpeedMoving);
  player->Reset(now);
}

// ==== flow ====

void TilesHopGameController::BeginPlay() {
  GameController::BeginPlay();
  player->StartMoving();
}

// Onto the platform that the ball has left last, and the song with it. What the other side has sung since
// then is heard again.
void TilesHopGameController::GoBackToPlatform() {
  if (!levelGenerator->IsLaid()) return;
  player->Revive();
  const float then = levelGenerator->From().plan.timePlay;
  musicController->SetTimePlayMusic(std::max(then, 0.f));
  notes_.ReturnOpNotes(then, true);
}

void TilesHopGameController::PauseGame() {
  GameController::PauseGame();
  if (flow.gameState == GameState::PAUSE) GoBackToPlatform();
}

void TilesHopGameController::PreGameOver() {
  GameController::PreGameOver();
  if (flow.IsOver()) player->StopMoving();
}

void TilesHopGameController::Revival(bool half) {
  GameController::Revival(half);
  GoBackToPlatform();
}

void TilesHopGameController::EndSong() {
  GameController::EndSong();
  player->StopMoving();
}

int TilesHopGameController::CalculateCoinBonus(GameResultType outcome) {
  if (outcome != GameResultType::WIN) return 0;
  return play.song->GetCoinBonus(play.difficulty).value_or(GetDefaultSongCoins(play.difficulty));
}

int TilesHopGameController::GetDefaultSongCoins(Difficulty difficulty) const {
  switch (difficulty) {
    case Difficulty::easy: return GameConfig.NUM_COIN_BONUS_EACH_SONG_TILE_HOP_EASY;
    case Difficulty::hard: return GameConfig.NUM_COIN_BONUS_EACH_SONG_TILE_HOP_HARD;
    case Difficulty::hell: return GameConfig.NUM_COIN_BONUS_EACH_SONG_TILE_HOP_HELL;
    default: return GameConfig.NUM_COIN_BONUS_EACH_SONG_TILE_HOP;
  }
}

// ==== notes ====

float TilesHopGameController::HeardTime() const { return flow.SongTime() - GetNoteTimeOffset(); }

void TilesHopGameController::StepNotes() {
  if (!levelGenerator->IsLaid()) return;
  const float heard = HeardTime();
  if (doColorsGoRound_) dyes_.GoRound();
  camera.focusIdleTime = 0;  // it turns with the notes alone
  SingTheirNote(heard);
  player->ReadHands();
  health.FollowHand(player->Hand(), false);  // it need not press for each platform
  PayStrayKey();
  while (player->MoveUntil(heard)) Arrive();
  levelGenerator->Show(heard);
  ShowStars(musicController->GetGameStarByNotePass());
  if (stars) stars->UpdateProgressStar(std::min(GetCurrentTimePlay() / musicController->totalTimePlay, 1.f));
}

// Keys lead to any lane at once, so that whoever rolls over them without looking would land everywhere. One
// that leads nowhere is a wrong press, as on the lanes.
void TilesHopGameController::PayStrayKey() {
  const std::optional<int> lane = player->PressedAstray();
  if (lane) hits.PressWrong({.lane = *lane, .songTime = flow.SongTime()});
}

void TilesHopGameController::ShowStars(int count) {
  if (stars && std::exchange(starCount_, count) != count) stars->UpdateStarUI(count);
}

void TilesHopGameController::ReturnNotes() { levelGenerator->Clear(); }

void TilesHopGameController::RepositionNotes() {
  if (flow.isMapLoaded && !levelGenerator->IsLaid()) LayRoad();
}

// One in each frame. What is heard again after a pause counts only once.
void TilesHopGameController::SingTheirNote(float heard) {
  const NoteDataPtr note = notes_.GetOpNoteByTime(heard, true);
  if (!note) return;
  const Hit hit{.note = note, .lane = Lanes::Of(note->note_id), .isOpponent = true};
  note->isTriggerPerfect ? SingNote(hit) : hits.Sing(hit);
  OnBoxTriggerPrefectLine(*note);
  Leap(hit.lane);
}

// Each of their notes leaps out of the water, ahead of the ball and on its own side of the road.
void TilesHopGameController::Leap(int lane) {
  static constexpr float places[] = {-9.5f, -7.5f, 7.5f, 9.5f};
  const float ahead = 1.6f;  // seconds until the ball passes it
  const Ref<Object> leap = leapPool_.Get(true);
  leap->position = {places[lane], player->Owner().position.y + ahead * player->SpeedMoving};
  if (const auto& arrows = levelGenerator->arrows; std::size_t(lane) < arrows.size())
    leap->Find("Up/Arrow")->Get<Sprite>()->picture = arrows[std::size_t(lane)];
  leap->Get<Animator>()->Play("Leap");
  leapPool_.Return(leap);
}

// The ball goes on in any case: a miss only hurts.
void TilesHopGameController::Arrive() {
  Platform& platform = levelGenerator->To();
  levelGenerator->GetNextPlatform();
  const bool isHit = platform.Touches(player->X());
  isHit ? Land(platform) : platform.PlayFailEff();
  const NoteDataPtr note = platform.plan.noteData;
  if (!note) return;  // before the player's first note, or long after the last one
  OnBoxTriggerPrefectLine(*note);
  Hit hit{.note = note, .lane = Lanes::Of(note->note_id), .songTime = flow.SongTime()};
  hit.judgement = JudgeLanding(player->DistanceTo(platform));
  isHit ? hits.Take(hit) : hits.PressWrong(hit);
  scoring.countBoxPass(*note, true);
}

void TilesHopGameController::Land(Platform& platform) {
  platform.Hit(player->DistanceTo(platform) < TilesHopTuning::perfectDistance);
  player->Land(platform);
  const Ref<Object> ring = roundRingPool_.Get(true);
  ring->position = platform.Owner().position;
  ring->Get<RoundRingEffect>()->Init(gameTheme->currentGameColor);
}

void TilesHopGameController::PlayBoxTouchedEffectText(const Hit& hit) {
  scoring.PlayBoxTouchedEffectTextByState(hit.judgement);
}

Ref<Object> TilesHopGameController::GetTextScoreBonusEffect(const Hit& hit) {
  const Ref<Object> word = GameController::GetTextScoreBonusEffect(hit);
  const float aboveFootlights = 1.3f;  // with the combo, which stands below it
  if (word) word->position.y = aboveFootlights;
  return word;
}

// By the combo before this landing, which has been counted by now.
int TilesHopGameController::CalculateScore(const Hit& hit) const {
  return scoring.card.GetScoreTouchedBonus(hit.judgement) - (hit.judgement == Judgement::PERFECT);
}

// Each piece of a long note has a platform, and the singers hold it from the first to the last.
void TilesHopGameController::SingNote(const Hit& hit) {
  const auto* note = static_cast<const NoteData*>(hit.note.get());
  if (!note || !note->IsHeld()) return GameController::SingNote(hit);
  const bool begins = !note->isCloneNote;
  if (!mapData || (!begins && !note->isLastCloneNote)) return;
  for (auto& singer : mapData->GetPlayers(*note))
    begins ? singer->SingLongStart(hit.lane) : singer->SingLongEnd(hit.lane);
}

// ==== the view ====

// It turns to whoever sings next.
void TilesHopGameController::OnBoxTriggerPrefectLine(NoteData& note) {
  if (std::exchange(note.isTriggerPerfect, true)) return;
  const BoxBaseData& next = note.nextNote ? *note.nextNote : note;
  const bool isTheirs = !next.mustHitSection;
  if (note.previousNote) return camera.CheckFocusCharacterChange(note, isTheirs);
  const Characters singers =
      isTheirs ? mapData->GetOpPlayer(note.note_tag) : mapData->GetMyPlayer(note.note_tag);
  if (!singers.empty()) FocusCharacter(singers.front());
}

// The road is as wide on every screen. Its horizon is always in the middle.
void TilesHopGameController::FitCameraToScreen() {
  GameController::FitCameraToScreen();
  roadCamera->fieldOfView = 2 * Degrees(std::atan(usualView_ * mainCamera->size));
}

void TilesHopGameController::OnSizeChange(float before, float now) {
  if (!background) return;
  background->scale = background->scale * (now / before);
  background->position = background->position * (now / before);
}

// The stage moves until the singer stands in the middle of its frame, with the feet on its edge.
void TilesHopGameController::FocusCharacter(Ref<Character> singer) {
  if (!background || !mapData || !mapData->myPlayer) return;
  camera.focusedCharacter = singer;
  const bool isMiddle = !singer || camera.isFocusLocked;
  const Character& stands = isMiddle ? *mapData->myPlayer : *singer;
  const Vec2 now = background->position.Flat(),
             frame = background->Parent()->WorldPlacement().Origin().Flat();
  const float x = isMiddle ? 0 : now.x - StageCamera::FocusOf(stands, *mapData, 0).x + frame.x;
  Tweens::Stop(background);
  MoveTo(background, {x, now.y - stands.GetFootPosition().y + frame.y}, 0.5f);
}

}  // namespace quorvel::TilesHop
