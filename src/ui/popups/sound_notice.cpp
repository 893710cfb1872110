/*
 * Adds up the time without an output device and shows one toast when it reaches two seconds; a
 * device that returns resets both the count and the flag.
 */
#include "ui/popups/sound_notice.h"

#include "core/texts/text_translator.h"
#include "engine/sound/mixer.h"
#include "ui/popups/toast_manager.h"

namespace quorvel {

REGISTER(SoundNotice)

void SoundNotice::Frame() {
  constexpr double patience = 2;  // while the player plugs in something else
  silentFor = Mixer::The().Output().HasDevice() ? 0 : silentFor + Time().unscaledStep;
  if (silentFor == 0) isTold = false;
  // The exchange runs only once patience is used up, so a short gap does not mark the silence as
  // told.
  if (silentFor < patience || std::exchange(isTold, true)) return;
  ToastTranslated("No sound! Are speakers or headphones connected?");
}

}  // namespace quorvel
