// What becomes of the audio that players bring.
#include "selection/songs/rhythm_data_converter.h"

#include "catalogue/level_controller.h"
#include "content/look_kinds.h"
#include "downloads.h"

using namespace quorvel;

using OwnMusic = Downloads;

TEST_F(OwnMusic, ComesFromTheWebAndFromThisDevice) {
  const std::string sound = ReadFile("tests/engine/media/files/click.ogg").value();
  auto& converter = Object::Make("screen").Add<RhythmDataConverter>();
  Offer("click.ogg", sound);
  EXPECT_TRUE(Ask(converter.LoadAudioClip(server.Url() + "/click.ogg")));
  ASSERT_TRUE(WriteFile(home / "my tune #1.ogg", sound));
  EXPECT_TRUE(Ask(converter.LoadAudioClip("file://" + (home / "").string() + "my%20tune%20%231.ogg")));
  for (const std::string& url : {server.Url() + "/nowhere.mp3", std::string("file:///nowhere.mp3")}) {
    log.lines.clear();
    EXPECT_FALSE(Ask(converter.LoadAudioClip(url)));
    EXPECT_TRUE(log.Has("File load error.\n")) << url;
  }
}
