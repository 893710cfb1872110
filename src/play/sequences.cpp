#include "play/sequences.h"

#include "catalogue/asset_delivery_download.h"
#include "core/modes.h"
#include "core/sounds/audio_manager2.h"
#include "core/values/base_storage.h"
#include "engine/assets/prepare.h"
#include "engine/objects/template.h"
#include "play/game_controller.h"
#include "play/play_flow.h"
#include "play/song_screen.h"
#include "stage/in_game_animation_control.h"
#include "stage/map_data.h"
#include "stage/youtube_video_player.h"

namespace quorvel {

static InGameAnimationControl& MarkOf(Object& object) { return object.GetOrAdd<InGameAnimationControl>(); }

// ==== starting ====

// In the story a song's opening belongs to it. Everywhere else each player hears it once.
static std::string OpeningHeard(const std::string& song) { return "opening-heard-" + song; }

static bool WasToldBefore(const GameController& game) {
  return game.play.isSungAgain || (!Of(game.play.mode).isStory && Kept<int>(OpeningHeard(game.songID)) == 1);
}

void Sequences::StartIntro() {
  if (sequenceRoutine) return;  // a downloaded song began its own while the stage was loading
  if (WasToldBefore(game_)) ClearStartAnimations();
  if (game_.mapData && startAnimations.empty()) startAnimations = game_.mapData->listStartAnimation;
  if (GameConfig.IS_SHOW_ANIMATION_START_END_IN_FREEPLAY == 0 && !Of(game_.play.mode).isStory)
    ClearEndAnimations();
  if (!startAnimations.empty()) Begin(startAnimations, game_.PlayStartAnimations());
}

void Sequences::StartEnd() {
  if (!game_.mapData || game_.mapData->listEndAnimation.empty()) return game_.OnEndAnimationsFinished();
  Begin(game_.mapData->listEndAnimation, PlayEndAnimations());
}

void Sequences::StartLose() {
  if (!game_.mapData || game_.mapData->listLoseAnimation.empty()) return game_.OnLoseAnimationsFinished();
  Begin(game_.mapData->listLoseAnimation, PlayLoseAnimations());
}

void Sequences::Add(Objects MapData::*list, const std::string& path) {
  if (!game_.mapData || !Assets::Has(path + ".json")) return;
  ((*game_.mapData).*list).push_back(Templates::Instantiate(path, &game_.mapData->Owner()));
}

void Sequences::Begin(const Objects& objects, Routine sequence) {
  Stop();
  game_.flow.isSequenceFinished = false;
  sequenceObjects = objects;
  sequenceRoutine = game_.Run(std::move(sequence));
}

// ==== the three of them ====

Routine Sequences::PlayStartAnimations() {
  if (game_.gameUI) game_.gameUI->StartAnimation();
  onSequenceFinished = [this] { game_.StartAnimationEnd(); };
  if (auto& music = game_.mapData->backgroundMusicStart)
    AudioManager2::Instance().PlayBGMusicTemp(music, true);
  co_await PlayAll();
}

Routine Sequences::PlayEndAnimations() {
  game_.ReturnNotes();  // of a song that was ended early
  onSequenceFinished = [this] { game_.OnEndAnimationsFinished(); };
  co_await PlayAfterSong();
}

Routine Sequences::PlayLoseAnimations() {
  onSequenceFinished = [this] { game_.OnLoseAnimationsFinished(); };
  co_await PlayAfterSong();
}

Routine Sequences::PlayAfterSong() {
  if (game_.gameUI) game_.gameUI->StartAnimation();
  game_.FocusCharacter(nullptr);
  if (auto& music = game_.mapData->backgroundMusicEnd) AudioManager2::Instance().PlayBGMusicTemp(music, true);
  co_await Seconds(GameConfig.ANIM_TIME);
  co_await PlayAll();
}

Routine Sequences::PlayAll() {
  for (std::size_t next = 0; next < sequenceObjects.size(); ++next)
    co_await PlayAnimationObject(sequenceObjects[next]);
  Finish();
}

void Sequences::Finish() {
  auto action = std::exchange(onSequenceFinished, nullptr);
  if (!action) return;
  if (game_.gameUI) game_.gameUI->EndAnimation();
  action();
}

void Sequences::StartAnimationEnd() {
  AudioManager2::Instance().StopBGM();
  game_.flow.isSequenceFinished = true;
  if (!startAnimations.empty()) Keep(OpeningHeard(game_.songID), 1);
  ClearStartAnimations();
  if (!game_.flow.isGameStarted) game_.flow.startGame(1);
}

// ==== one thing ====

Routine Sequences::PlayAnimationObject(Ref<Object> object) {
  if (!object || std::exchange(MarkOf(*object).isPlayed, true)) co_return;
  playing_ = object;
  try {
    const std::string ending = MarkOf(*object).ending;
    if (ending.empty())
      co_await PlayByKind(object);
    else
      co_await PlayEnding("dialogue/endings/" + ending, object);
  } catch (const std::exception& error) {  // the song must not wait for ever
    LogError((object ? object->Path() : "an animation") + " cannot be played: " + error.what());
  }
  playing_ = nullptr;
}

Routine Sequences::PlayByKind(Ref<Object> object) {
  if (object->Get<Animator>()) return PlayAnimator(object);
  if (object->Get<Told>()) return Tell(object);
  if (object->Get<YoutubeVideoPlayer>()) return PlayStreamed(object);
  if (object->Get<VideoPlayer>()) return PlayVideo(object);
  LogError("Animation object is null or invalid");
  return {};
}

Routine Sequences::PlayEnding(std::string path, Ref<Object> place) {
  co_await Prepare({path});
  if (place) co_await PlayByKind(&Templates::Instantiate(path, place.Get()));
}

// However long it says, unless it is gone before.
static Routine WaitWhile(Ref<Component> thing, double seconds) {
  for (double passed = 0; thing && passed < seconds; passed += Time().step) co_await NextFrame();
}

static void Hide(const Ref<Object>& object) {
  if (object) object->SetActive(false);
}

Routine Sequences::PlayAnimator(Ref<Object> object) {
  auto animator = object->Get<Animator>();
  if (!animator->Clip()) {
    LogError("Animator controller or clips are missing");
    co_return;
  }
  object->SetActive(true);
  co_await WaitWhile(animator, animator->Length());
  Hide(object);
}

Routine Sequences::Tell(Ref<Object> object) {
  const std::string& song = game_.songID;
  object->Get<Told>()->Load(AssetDeliveryDownload::Instance().PathOfText(song, "maps/" + song + "Dialogue"),
                            {});
  co_await Until([object] { return !object || !object->IsActive(); });
}

Routine Sequences::PlayStreamed(Ref<Object> object) {
  auto video = object->Get<YoutubeVideoPlayer>();
  object->SetActive(true);
  video->Preload();
  co_await Until(
      [video] { return !video || (video->isYoutubeReadyToStart && video->isVideoPlayerSeekComplete); });
  if (video && !video->isYoutubeLoadError) {
    video->Play();
    co_await WaitWhile(video, video->GetLength());
  }
  if (video) video->Pause();
  Hide(object);
}

Routine Sequences::PlayVideo(Ref<Object> object) {
  auto video = object->Get<VideoPlayer>();
  object->SetActive(true);
  video->Play();
  co_await Until([video] { return !video || video->IsReady() || !video->HasVideo(); });
  const float lastPicture = 1;
  if (video && video->HasVideo())
    co_await WaitWhile(video, video->Length() + lastPicture);
  else
    LogError("Video clip is null");
  if (video) video->Stop();
  Hide(object);
}

// ==== ending early ====

bool Sequences::MustBeSeen() const { return playing_ && !MarkOf(*playing_).canIgnore; }

void Sequences::SkipAnimation() {
  if (!sequenceRoutine || MustBeSeen()) return;
  for (auto& object : sequenceObjects) {
    if (!object) continue;
    auto& mark = MarkOf(*object);
    if (!mark.isPlayed && !mark.canIgnore) break;
    mark.isPlayed = true;
  }
  sequenceRoutine->Stop();
  sequenceRoutine = game_.Run(ContinueSequenceAfterSkip());
}

Routine Sequences::ContinueSequenceAfterSkip() {
  for (std::size_t next = 0; next < sequenceObjects.size(); ++next) {
    Ref<Object> object = sequenceObjects[next];
    if (!object) continue;
    if (MarkOf(*object).isPlayed)
      object->SetActive(false);
    else
      co_await PlayAnimationObject(object);
  }
  Finish();
}

void Sequences::SkipAnimationOld() {
  if (sequenceRoutine) sequenceRoutine->Stop();
  for (auto& object : sequenceObjects) Hide(object);
  Finish();
}

static void Destroy(Sequences::Objects& objects) {
  for (auto& object : std::exchange(objects, {}))
    if (object) object->Destroy();
}

void Sequences::ClearStartAnimations() {
  Destroy(startAnimations);
  if (game_.mapData) Destroy(game_.mapData->listStartAnimation);
}

void Sequences::ClearEndAnimations() {
  startAnimations.clear();
  if (!game_.mapData) return;
  game_.mapData->listEndAnimation.clear();
  game_.mapData->listLoseAnimation.clear();
}

void Sequences::Stop() {
  if (sequenceRoutine) sequenceRoutine->Stop();
  onSequenceFinished = nullptr;
  playing_ = nullptr;
}

}  // namespace quorvel
