/*
 * Runs a word puzzle over a stage. Play picks a phrase, lays out its covered places and shuffled
 * buttons and starts the countdown; touches, typed letters and lane keys all end in TapLetter,
 * which asks puzzle_ whether the letter is the next one. A wrong letter, the last right one and
 * the end of time each lead to Close. No flag says that a puzzle is open: IsOpen asks whether the
 * panel, the owner's first child, is active. Meanwhile Frame keeps the lanes deaf, and Close lets
 * them hear again.
 */
#include "modes/word_game/text_game_controller.h"

#include <algorithm>

#include "core/sounds/audio_manager2.h"
#include "play/animation_tool.h"
#include "play/game_controller.h"
#include "play/game_input_manager.h"
#include "play/note_dealer.h"
#include "play/on_tap_sprite.h"
#include "play/play_flow.h"
#include "play/song_view.h"
#include "stage/music_controller.h"
#include "ui/widgets/time_count_down.h"

namespace quorvel {

REGISTER(TextGameController, Play, Close, OnTapSpriteDown)

static const auto plays = AnimationTool::ShowTextGame.Answer([](int seconds) {
  if (auto game = TextGameController::ins) game->Play(seconds);
});

Ref<Object> TextGameController::FirstChild(const Object& of) {
  return of.Children().empty() ? nullptr : of.Children().front();
}

static void Cover(const Ref<Object>& letter, bool covered) {
  if (letter) letter->SetActive(covered);
}

void TextGameController::Created() {
  // Kept this early because Started may find the buttons already moved.
  for (auto& button : textList) places_.push_back(button->Owner().position);
}

// It is part of the play field: the stage behind it moves and trembles. Wide songs have lifted its buttons
// above the lanes, as all that can be tapped on a stage; these take their place.
void TextGameController::Started() {
  ins = this;
  for (std::size_t i = 0; i < textList.size(); ++i) textList[i]->Owner().position = places_[i];
  Panel()->SetActive(false);
  if (!GameController::THIS) return;
  Owner().SetParent(&GameController::THIS->Owner());
  Owner().position = {};
  SongView::SetLayerRecursively(Owner(), 0, {});
}

void TextGameController::Destroyed() {
  // A puzzle destroyed while open does not pass through Close, and the lanes would stay deaf.
  if (IsOpen()) LetLanesHear(true);
}

// ==== a puzzle ====

bool TextGameController::AreHandsFree(float seconds) const {
  const Ref<GameController> game = GameController::THIS;
  if (!game || !game->musicController || !game->musicController->levelData) return true;
  const float now = game->GetCurrentTimePlay();
  // A note is in the way if it is not over yet, begins within the time and is for a person to hit.
  // At 10 with 8 seconds to go, a note held from 9 to 11 counts, and one that begins at 18 does
  // not.
  return std::ranges::none_of(game->musicController->levelData->boxes, [&](const NotePtr& note) {
    return note->IsInPlay() && note->end_time() > now && note->start_time < now + seconds &&
           (game->AreTwoPlaying() || game->dealer.IsPlayers(*note));
  });
}

// It is laid out for an upright one.
void TextGameController::FillScreen() {
  constexpr float halfHeight = 5, halfWidth = 5 * 9 / 16.f;
  const Ref<Camera> camera = GameController::THIS ? GameController::THIS->mainCamera : nullptr;
  if (!camera) return;
  const Vec2 picture = camera->PictureSize();
  // The smaller ratio wins, so the layout fits both ways. A camera of size 5 gives 1 on a 9:16
  // picture, and also on a 16:9 one, where the height decides.
  const float size = std::min(camera->size / halfHeight, camera->size * picture.x / picture.y / halfWidth);
  Owner().scale = {size, size};
}

void TextGameController::Play(int maxTime) {
  // The phrase brings its own time, at most maxTime if it comes from the pool; the check of the
  // notes and the countdown both go by that time.
  const ChosenText chosen = RandomText(dataConfig, float(maxTime));
  if (!AreHandsFree(float(chosen.seconds))) return;
  // Show uses one index for places and buttons, so the phrase may not be longer than the shorter
  // list.
  puzzle_ = WordPuzzle(chosen.text, std::min(missingTextList.size(), textList.size()));
  FillScreen();
  Panel()->SetActive(true);
  Show();
  timeCountDown->StartRun(chosen.seconds, [this](bool) {
    onOutOfTime();
    Close();
  });
}

// Clears what the last puzzle left, then fills as many places as there are letters. For "SING" the
// places hold S, I, N, G under their covers, while the buttons may read G, S, N, I.
void TextGameController::Show() {
  for (auto& place : missingTextList) {
    place->Owner().SetActive(false);
    Cover(FirstChild(place->Owner()), true);
  }
  for (auto& button : textList) button->Owner().SetActive(false);
  const std::string letters = puzzle_.Shuffled();
  for (std::size_t i = 0; i < letters.size(); ++i) {
    ShowLetter(i, puzzle_.Phrase()[i]);
    Object& button = textList[i]->Owner();
    button.SetActive(true);
    textList[i]->SetText(letters.substr(i, 1));
    if (auto tap = button.Get<OnTapSprite>()) tap->messageObject = Owner();
  }
}

// As high as its place, whatever its width.
void TextGameController::ShowLetter(std::size_t place, char letter) {
  const std::string name = letter == '?' ? "1QUESTION" : std::string(1, letter);
  std::vector<PicturePtr> pictures;
  // Names match by their beginning, so the pictures of several entries can join in one animation.
  for (auto& each : missingAlphaBet)
    if (each.name.starts_with(name))
      pictures.insert(pictures.end(), each.spriteList.begin(), each.spriteList.end());
  ImageAnimate& slot = *missingTextList[place];
  slot.Owner().SetActive(true);
  slot.UpdateSpriteList(pictures);
  const auto sprite = slot.Owner().Get<Sprite>();
  if (!sprite) return;
  // Otherwise the slot would keep the picture of an earlier letter.
  if (pictures.empty()) return void(sprite->picture = nullptr);
  if (pictures[0] && pictures[0]->size.y > 0)
    sprite->size.x = pictures[0]->size.x * sprite->size.y / pictures[0]->size.y;
}

void TextGameController::Close() {
  timeCountDown->Stop();
  Panel()->SetActive(false);
  LetLanesHear(true);
  // Comes last, so listeners find the panel closed and the lanes hearing.
  onClose();
}

// ==== hands ====

void TextGameController::LetLanesHear(bool on) {
  if (GameController::THIS) GameController::THIS->flow.canTouchedNote = on;
}

void TextGameController::Frame() {
  if (!IsOpen()) return;
  const bool isPlaying = !GameController::THIS || GameController::THIS->isPlaying();
  timeCountDown->Hold(!isPlaying);
  if (!isPlaying) return;
  // Repeated on each frame, so that a change made elsewhere does not outlast the next one.
  LetLanesHear(false);
  ReadKeys();
}

// Letters are typed. Arrows and the buttons of a pad press the letters as they press lanes.
void TextGameController::ReadKeys() {
  const auto isLetter = [](int key) { return 'a' <= key && key <= 'z'; };
  std::vector<Ref<Label>> tapped;
  for (int key : Input::The().KeysDown()) {
    // Buttons are compared with capitals: key 'g' looks for "G". Other keys become a blank, which
    // no button shows, as WordPuzzle drops blanks.
    const std::string letter(1, char(isLetter(key) ? key - 'a' + 'A' : ' '));
    const auto button = std::ranges::find_if(textList, [&](auto& each) {
      return each->Owner().IsActive() && each->text == letter &&
             std::ranges::find(tapped, each) == tapped.end();
    });
    if (button != textList.end()) tapped.push_back(*button);
  }
  // Letter keys are left out, since the loop above has read them. A negative lane becomes a huge
  // index and fails the comparison with the size.
  for (auto& key : JOV::GameInputManager::Instance().LaneKeys())
    if (key.phase == Phase::began && !isLetter(key.id) && std::size_t(key.lane) < textList.size())
      tapped.push_back(textList[std::size_t(key.lane)]);
  // Tapped after all are gathered. Each tap may close the puzzle or hide a button, so both are
  // asked again before the next.
  for (auto& button : tapped)
    if (IsOpen() && button->Owner().IsActive()) TapLetter(*button);
}

void TextGameController::OnTapSpriteDown(Ref<OnTapSprite> button) {
  if (auto letter = button ? button->Owner().Get<Label>() : nullptr; letter && IsOpen()) TapLetter(*letter);
}

void TextGameController::TapLetter(Label& button) {
  if (!puzzle_.Take(button.text)) {
    onWrongText();
    return Close();
  }
  // Take has already moved on, so after the first letter Found() is 1 and its place is 0.
  Cover(FirstChild(missingTextList[puzzle_.Found() - 1]->Owner()), false);
  AudioManager2::Instance().PlaySFX("clickText");
  button.Owner().SetActive(false);
  onTrueText();
  if (!puzzle_.IsSolved()) return;
  // Closed before the stage hears of it, so a listener that opens another puzzle does not have it
  // shut again here.
  Close();
  onCompleteText();
}

}  // namespace quorvel
