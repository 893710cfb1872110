// What a singer does. How it looks and where it stands is in character_looks.cpp.
#include "stage/character.h"

#include <algorithm>
#include <cmath>

#include "charts/lanes.h"
#include "charts/level_data.h"
#include "core/data/data_check.h"
#include "core/debug_log.h"
#include "engine/assets/assets.h"
#include "engine/assets/prepare.h"
#include "engine/assets/text_asset.h"
#include "engine/motion/figure.h"
#include "engine/objects/clock.h"
#include "engine/objects/random.h"
#include "engine/sound/mixer.h"
#include "stage/bpm_tick.h"
#include "stage/piano_sound_controller.h"
#include "stage/sound_delay.h"
#include "stage/sound_font_data.h"

namespace quorvel {

static const TemplateRule voices([](const Object& prototype) -> std::string {
  for (auto& singer : prototype.AllInChildren<Character>(true))
    if (!singer->voice.empty() && !Assets::Has(singer->voice + ".ogg"))
      return singer->Owner().Path() + ": there is no voice " + singer->voice;
  return "";
});

REGISTER(Character, SetTrigger, MissNote, PlayAnimationByName, PlayAnimation, SetMissMaterial,
         SetFocusTransform, ResetSpritePosition)

// ---- what its animator can do ----

bool Character::HasParameter(const std::string& name) const {
  return animator && animator->HasParameter(name);
}
bool Character::HasAnimation(const std::string& name) const { return animator && animator->FindClip(name); }

void Character::SetTrigger(const std::string& name) {
  if (IsPlayingAction() || !HasParameter(name)) return;
  animator->ResetTrigger(curAnim);  // of several wishes in one frame the last one counts
  animator->SetTrigger(name);
  curAnim = name;
  isAction_ = false;
}

void Character::ChangeAnimator(StateMachinePtr controller) {
  animator->controller = std::move(controller);
  lastBpm_ = 0;  // it has to be told the tempo anew
}

// ---- notes ----

int Character::MirrorDirection(int direction) const {
  const bool isSideways = Lanes::Of(direction) == 0 || Lanes::Of(direction) == Lanes::count - 1;
  return isSwapCharacter && isSideways ? direction ^ 3 : direction;
}

// Who has no other pose for a direction takes the usual one.
void Character::ShowPose(const std::string& action, int direction) {
  for (int pose : {direction, Lanes::Of(direction)}) {
    const std::string name = action + std::to_string(MirrorDirection(pose));
    if (HasParameter(name)) return SetTrigger(name);
  }
}

void Character::Sing(int direction) {
  if (IsPlayingAction()) return;
  isHolding_ = false;
  ShowPose("Sing", direction);
  Brighten();
}

void Character::SingLongStart(int direction) {
  if (IsPlayingAction()) return;
  isHolding_ = true;
  holdDirection_ = direction;
  holdTimer_ = 0;
  ShowPose("SingLongStart", direction);
  Brighten();
}

static bool IsFaintHold(const std::string& animation) { return animation.starts_with("SingLongFaint"); }

void Character::SingLongEnd(int direction) {
  if (IsPlayingAction()) return;
  isHolding_ = false;
  ShowPose(IsFaintHold(curAnim) ? "SingFaint" : "SingLongEnd", direction);
}

void Character::MissNote(int direction) {
  if (IsPlayingAction()) return;
  isHolding_ = false;
  const bool isShaken = animator && curAnim.starts_with("MissNote") && !IsAtRest();
  SetTrigger("MissNote" + std::to_string(MirrorDirection(direction)));
  Darken(isShaken ? 0.3f : 1);  // a row of misses would leave nothing but a dark shape
}

// The dark colour of a miss is a flash at the beginning of its pose, whose face tells the rest.
void Character::LateFrame() {
  if (!animator || !materialMiss_ || !curAnim.starts_with("MissNote")) return;
  constexpr float way = 0.4f;  // that part of the pose
  if (IsAtRest())
    Brighten();
  else if (animator->State() == curAnim)
    Darken(std::min(materialMiss_->Get("strength"), std::max(0.f, 1 - animator->Progress() / way)));
}

void Character::LookAt(const Character& singer) {
  const float way = (singer.GetFootPosition().x - GetFootPosition().x) * Owner().scale.x;
  gaze_ = &singer == this ? 0 : std::copysign(1.f, way);
}

void Character::TurnFace() {
  if (std::abs(gaze_ - face_) < 0.01f) return;
  const Ref<Figure> figure = Owner().Get<Figure>();
  if (!figure || !figure->rig || !figure->rig->FindPose("look")) return;
  constexpr float quickness = 14;  // most of the way within a sixth of a second
  face_ += (gaze_ - face_) * (1 - std::exp(-quickness * Time().step));
  figure->Blend("look", face_);
}

// A held note swells again and again, and a bad one stays faint.
void Character::Frame() {
  TurnFace();
  if (!isHolding_) return;
  holdTimer_ += Time().step;
  if (holdTimer_ <= SingTime()) return;
  const std::string before = curAnim;
  SingLongStart(holdDirection_);
  if (IsFaintHold(before)) SetTrigger(before);
}

float Character::SingTime() const {
  auto clock = BPMTick::OfSong;
  const float step = clock ? clock->stepCrochet() : 0.5f;
  return singDuration * 0.33f * step;
}

// ---- a voice of its own ----

bool Character::IsVoiceEnabled() const {
  return !voice.empty() && (isVoiceForced_ || (characterResource && characterResource->IsVoiceEnabled()));
}

void Character::InitSoundFont(const LevelData& voices, bool isForced) {
  isVoiceForced_ = isForced;
  if (IsVoiceEnabled()) TakeVoice(voices.averageBfMidi);
}

void Character::TakeVoice(int averageKey) {
  auto clip = Assets::Load<Clip>(voice);
  auto regions = Assets::Load<TextAsset>(voice);
  if (!clip || !regions) return;
  voice_ = std::make_shared<SoundFontData>(clip, regions->text);
  voice_->soundSampleRate = std::max(soundFontSampleRate, 1);
  voice_->PrepareForChart(averageKey);
}

void Character::Sing(const BoxBaseData& note) {
  const double untilHeard = SoundDelay() - Mixer::The().Output().latency;
  if (voice_) PianoSoundController::Instance().PlaySoundFont(note, *voice_, untilHeard);
}

// The first four that everybody learns here.
Routine Character::SingGreeting(float step) {
  constexpr int keys[] = {74, 76, 78, 81};
  if (!voice.empty()) {
    co_await Prepare({voice});
    TakeVoice(keys[1]);
  }
  for (int lane = 0; lane < Lanes::count; ++lane) {
    const float length = lane == Lanes::count - 1 ? step * 3 : step;
    Sing(lane);
    PianoSoundController::Instance().PlaySound({.length = length, .midi = keys[lane]}, Voice(), lane);
    co_await Seconds(step);
  }
}

// ---- actions ----

void Character::PlayAnimationByName(const std::string& name) {
  if (!animator || !Owner().IsActiveInScene()) return;
  auto clip = animator->FindClip(name);
  for (auto& other : animator->Clips())
    if (!clip && other->name.find(name) != std::string::npos) clip = other;
  if (!clip) return;
  animator->ResetTrigger(curAnim);
  animator->Play(clip->name);
  curAnim = clip->name;
  isAction_ = true;
  isHolding_ = false;
  Brighten();
}

void Character::PlayAnimation(AnimationClipPtr clip) {
  if (clip) PlayAnimationByName(clip->name);
}

bool Character::IsPlayingAction() const {
  return isAction_ && animator && animator->State() == curAnim && animator->Progress() < 1;
}

void Character::RandomAction() { SetTrigger("Sing" + std::to_string(Dice().Int(0, Lanes::count))); }

// ---- the beat ----

void Character::Tick(int bpm) {
  const int every = BeatsPerStep();
  auto clock = BPMTick::OfSong;
  if (every == 1 || !clock || (every > 1 && clock->beatIndex % every == 0)) Idle(bpm);
}

void Character::Idle(int bpm) {
  if (!animator || IsPlayingAction() || IsShowingPose()) return;
  SetTrigger(NextStep());
  ApplyTempo(float(bpm));
  Brighten();
}

// It comes to rest by itself.
bool Character::IsShowingPose() const {
  const bool isPose = curAnim.starts_with("Sing") || curAnim.starts_with("MissNote");
  return isPose && !curAnim.starts_with("SingLongEnd") && !IsAtRest();
}

bool Character::IsAtRest() const {
  static const std::string_view states[] = {"idle", "Idle", "idle_stop", "idle_stop 0", "idle_stop 1"};
  const bool isAboutToMove = animator->GetNumber(curAnim) != 0;
  return !isAboutToMove && std::ranges::find(states, animator->State()) != std::end(states);
}

bool Character::HasDanceSteps() const {
  return HasAnimation("danceLeft" + idleSuffix) && HasAnimation("danceRight" + idleSuffix);
}

int Character::BeatsPerStep() const {
  return danceEveryNumBeats != 1 && HasDanceSteps() ? danceEveryNumBeats / 2 : danceEveryNumBeats;
}

std::string Character::NextStep() {
  const std::string left = "danceLeft" + idleSuffix, right = "danceRight" + idleSuffix;
  const std::string& now = animator->State();
  if (!HasDanceSteps() || !(IsAtRest() || now == left || now == right)) return "Idle" + idleSuffix;
  danced_ = !danced_;
  return danced_ ? right : left;
}

// The clips are drawn for one beat a second. A dance step is over a little before the next one begins.
void Character::ApplyTempo(float bpm) {
  if (bpm == lastBpm_) return;
  lastBpm_ = bpm;
  const float beat = 60 / bpm;
  auto lengthOf = [&](const std::string& name) {
    auto clip = animator->FindClip(name);
    return clip ? clip->length : 0;
  };
  float speed = idleSpeedScale;
  if (float length = lengthOf((HasDanceSteps() ? "danceLeft" : "Idle") + idleSuffix)) speed *= length / beat;
  const float beats = float(std::max(1, BeatsPerStep())) - 0.15f;
  if (HasParameter("IdleSpeed"))
    animator->SetNumber("IdleSpeed", speed / beats);
  else
    DebugLog::LogError("Can not find parameter IdleSpeed in " + Owner().name);
  for (int direction = 0; direction < 2 * Lanes::count; ++direction) {
    const std::string number = std::to_string(direction);
    if (float length = lengthOf("SingLongStart" + number))
      animator->SetNumber("SingLongSpeed" + number, length / beat);
  }
}

}  // namespace quorvel
