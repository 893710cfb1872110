/*
 * Plays a silent clip, calls onBeat by hand after frames of uneven length and reads back the times
 * that were stored under the song's id. Only beats between StartGenerateData and
 * FinishGenerateData count.
 */
#include "core/new_player.h"
#include "core/values/binary_file_store.h"
#include "engine/sound/studio.h"
#include "stage/dnb_generate_data_controller.h"

using namespace quorvel;

using BeatRecorder = NewPlayer;

// However long a frame takes.
TEST_F(BeatRecorder, KeepsWhenBeatsAreHeard) {
  Studio studio;
  LogCapture log;
  Object& desk = Object::Make("desk");
  auto& source = desk.Add<AudioSource>();
  auto& processor = desk.Add<AudioProcessor>();
  source.SetClip(Clicks(5, {}));
  auto& recorder = desk.Add<DNBGenerateDataController>([&](auto& made) {
    made.songID = "tune";
    made.audioSource = source;
    made.audioProcessor = processor;
  });
  auto pass = [&](float seconds) { studio.Frame(seconds, [&] { studio.world.Frame(seconds); }); };
  pass(0.1f);
  processor.onBeat();  // nobody records yet
  recorder.StartGenerateData();
  for (float frame : {0.5f, 0.02f, 0.02f}) {
    pass(frame);
    processor.onBeat();
  }
  // Read before the recording is finished, because that stops the source.
  const double heard = source.HeardTime();
  recorder.FinishGenerateData();
  EXPECT_FALSE(source.IsPlaying());
  const auto beats = BinaryFileStore::Load<std::vector<float>>("tune");
  ASSERT_TRUE(beats && beats->size() == 3);
  EXPECT_FLOAT_EQ(beats->back(), float(heard));
  // 0.52 is the long frame and a short one, 0.5 + 0.02, so the long frame must not be lost between
  // the beats.
  EXPECT_NEAR(beats->back() - beats->front(), 0.52, 0.03);
  EXPECT_TRUE(log.Has("numNote :: 3"));
}
