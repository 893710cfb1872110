// Renders sound effects and voices.
//   sfxc RECIPE OUT.ogg USED     names in USED the voices that it has heard, for the build
//   sfxc --voice SINGER OUT      OUT.ogg and the list of its notes, OUT.json
//   sfxc --piano FOLDER          21.ogg to 108.ogg, a file for each key
#include <iostream>
#include <stdexcept>
#include <vector>

#include "effect.h"
#include "font_player.h"
#include "sound_file.h"
#include "voice.h"
#include "voice_bank.h"

using namespace sound;

namespace {

void WriteEffect(const std::string& recipe, const std::string& out, const std::string& used) {
  WriteOgg(out, RenderEffect(recipe, FontPlayer::installedFont));
  WriteVoicesUsed(used, out);
}

void WriteVoice(const std::string& singer, const std::string& out) {
  VoiceBank bank = RecordVoice(singer);
  WriteText(out + ".json", bank.regions);
  WriteOgg(out + ".ogg", bank.clip, Channels::Mono);
}

void WritePiano(const std::string& folder) {
  int key = lowestPianoKey;
  for (const Stereo& sound : RecordPiano(FontPlayer::installedFont))
    WriteOgg(folder + "/" + std::to_string(key++) + ".ogg", sound, Channels::Mono);
}

}  // namespace

int main(int count, char** values) try {
  std::vector<std::string> arguments(values + 1, values + count);
  if (arguments.size() == 3 && arguments[0] == "--voice")
    WriteVoice(arguments[1], arguments[2]);
  else if (arguments.size() == 2 && arguments[0] == "--piano")
    WritePiano(arguments[1]);
  else if (arguments.size() == 3)
    WriteEffect(arguments[0], arguments[1], arguments[2]);
  else
    throw std::runtime_error("usage: sfxc RECIPE OUT.ogg USED");
} catch (const std::exception& error) {
  std::cerr << "sfxc: " << error.what() << "\n";
  return 1;
}
