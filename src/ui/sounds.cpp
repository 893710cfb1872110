/*
 * Plays interface sounds through audio sources that sit on one object under the world's Kept(),
 * reusing idle sources so that sounds may overlap.
 */
#include "ui/sounds.h"

#include "core/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/objects/world.h"
#include "engine/sound/audio_source.h"

namespace quorvel {

void PlaySound(const std::string& name) {
  if (!name.empty()) PlaySound(Assets::Load<Clip>("Audio/" + name));
}

void PlaySound(const ClipPtr& clip) {
  if (!clip || !SettingController::isSfxOn) return;
  Object& kept = World::The().Kept();
  Ref<Object> place = kept.Find("Interface sounds");
  if (!place) place = Object::Make("Interface sounds", &kept);

  Ref<AudioSource> free;
  for (auto& source : place->AllInChildren<AudioSource>())
    if (!source->IsPlaying()) free = source;
  // A new source is added only while all are busy, so their number follows the most sounds heard
  // at once.
  if (!free) free = place->Add<AudioSource>();
  free->SetClip(clip);
  free->SetVolume(SettingController::CurrentVolume);
  free->Play();
}

}  // namespace quorvel
