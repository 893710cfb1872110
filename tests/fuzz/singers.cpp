// Any text as the description of a singer: it is kept, read again, and the singer sings.
#include <unistd.h>

#include <cstdlib>

#include "core/values/player_data.h"
#include "engine/assets/assets.h"
#include "engine/objects/background.h"
#include "engine/objects/log.h"
#include "engine/objects/template.h"
#include "engine/objects/world.h"
#include "engine/sound/mixer.h"
#include "engine/store/files.h"
#include "engine/web/web.h"
#include "stage/character_gif.h"

using namespace quorvel;

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static const auto home =
      std::filesystem::temp_directory_path() / ("quorvel-fuzz-" + std::to_string(getpid()));
  static Preferences preferences(home);
  SetDataFolder(home);
  Workers::atOnce = true;
  LogCapture quiet;
  Mixer mixer;
  World world;
  const auto singer = CharacterGifData::Read({reinterpret_cast<const char*>(data), size});
  // Text that is no singer ends here, before an asset root is added or a file is kept, so there is
  // nothing to clear away.
  if (!singer) return 0;
  // Two texts are compared, not text and input, because the input may be spelt in another way than
  // ToJson writes it. Reading what was written must lose and change nothing.
  if (CharacterGifData::Read(singer->ToJson())->ToJson() != singer->ToJson()) std::abort();
  // Saving must succeed exactly where the id is a valid one: a refused good id aborts as much as a
  // kept bad one.
  if (singer->Save() != CharacterGifData::IsId(singer->id)) std::abort();

  Assets::AddRoot("assets");
  Assets::AddRoot("tests/engine/media/files");  // "squares.gif" is one of the words
  CharacterGif& made = *Templates::Instantiate("characters/gif").Get<CharacterGif>();
  made.characterData = *singer;
  made.Run(made.LoadCharacterResource());
  // Singing, idling and missing follow each other on the same singer with frames between them, so
  // that each change starts from the state the last one left.
  for (int direction : {0, 3, 5}) {
    made.Sing(direction);
    made.Idle(120);
    for (float seconds : {0.02f, 0.5f}) world.Frame(seconds);
    made.MissNote(direction);
    world.Frame(0.02f);
  }
  Assets::Reset();
  // Singers kept by Save would otherwise pile up from input to input.
  std::filesystem::remove_all(home / "characters");
  return 0;
}
