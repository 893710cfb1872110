#include "screens/menu_music.h"

#include <set>

#include "core/sounds/audio_manager2.h"
#include "engine/objects/scene.h"

namespace quorvel {

REGISTER(MenuBeat)
REGISTER(MenuDancer, Greet)
REGISTER(MusicRest)

void MenuBeat::Started() {
  AddRange(dancers);
  usualBpm_ = bpm;
}

void MenuBeat::Frame() {
  const auto& music = AudioManager2::Instance();
  const float heard = music.HeardBgmTime();
  bpm = music.BgmBpm().value_or(usualBpm_);
  if (heard < heard_) beatIndex = 0;  // the music began again
  heard_ = heard;
  AnnounceBeat(heard * float(bpm) / 60);
}

// Until the game is closed: whoever comes back to a menu is no guest any more.
static bool MeetsPlayer(const Figure& dancer) {
  static std::set<std::string> met;
  return met.insert(Scenes::ActiveName() + " " + dancer.rig->drawing).second;
}

void MenuDancer::Tick(int bpm) {
  const Ref<Figure> figure = Owner().Get<Figure>();
  if (!figure->rig) return;  // still being loaded
  const int beat = beat_++;
  if (busy_ > 0 && --busy_ > 0) return;
  if (inBeats) figure->speed = float(bpm) / 60;
  const bool isHello = beat == 0 && MeetsPlayer(*figure);
  if (!special.empty() && (isHello || beat % specialBeats == specialBeats - 2))
    Cheer();
  else if (beat % stepBeats == 0)
    figure->Play(step);
}

void MenuDancer::Greet() {
  if (!Owner().Get<Figure>()->rig) return;
  Cheer();
  if (voice) AudioManager2::Instance().PlaySFX(voice);
}

void MenuDancer::Cheer() {
  Owner().Get<Figure>()->Play(special.empty() ? step : special);
  busy_ = 2;
}

void MusicRest::Enabled() {
  auto& music = AudioManager2::Instance();
  if (!music.IsPlayingBGM()) return;
  music.PauseBGM();
  resting_ = music;
}

void MusicRest::Disabled() {
  if (resting_) resting_->PlayBGM();
  resting_ = nullptr;
}

}  // namespace quorvel
