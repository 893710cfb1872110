// Renders sound effects and voices.
//   sfxc RECIPE OUT.ogg [--font FILE]
//   sfxc --voice SINGER OUT             OUT.ogg and the list of its notes, OUT.json
#include <iostream>
#include <stdexcept>
#include <vector>

#include "effect.h"
#include "font_player.h"
#include "sound_file.h"
#include "voice_bank.h"

using namespace sound;

int main(int count, char** values) try {
  std::vector<std::string> arguments(values + 1, values + count);
  if (arguments.size() == 3 && arguments[0] == "--voice") {
    VoiceBank bank = RecordVoice(arguments[1]);
    WriteText(arguments[2] + ".json", bank.regions);
    WriteOgg(arguments[2] + ".ogg", bank.clip, Channels::Mono);
    return 0;
  }
  bool hasFont = arguments.size() == 4 && arguments[2] == "--font";
  if (arguments.size() != 2 && !hasFont) throw std::runtime_error("usage: sfxc RECIPE OUT.ogg [--font FILE]");
  WriteOgg(arguments[1], RenderEffect(arguments[0], hasFont ? arguments[3] : FontPlayer::installedFont));
} catch (const std::exception& error) {
  std::cerr << "sfxc: " << error.what() << "\n";
  return 1;
}
