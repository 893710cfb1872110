/*
 * Starts work in the background from a routine, waits for it and keeps either its text or its
 * error. The test drives the world's frames until something is found, with real workers and with
 * work done at once.
 */
#include "engine/objects/background.h"

#include <gtest/gtest.h>

#include <chrono>
#include <stdexcept>
#include <thread>

using namespace engine;

namespace {

class Reader : public Component {
 public:
  Routine Read(bool fails) {
    Background<std::string> text = InBackground([fails] {
      if (fails) throw std::runtime_error("damaged");
      return std::string("a long text");
    });
    // Holds even when the work is done at once, so callers meet one and the same order of events.
    EXPECT_FALSE(text.IsDone());
    co_await Done(text);
    try {
      // An error thrown by the work comes out here, within the routine that asked.
      found = text.Result();
    } catch (const std::runtime_error& error) {
      found = error.what();
    }
  }
  std::string found;

  FIELDS(Reader, Component)
};
REGISTER(Reader)

}  // namespace

TEST(Background, GivesTheResultOrTheErrorInALaterFrame) {
  for (bool atOnce : {false, true})
    for (bool fails : {false, true}) {
      Workers::atOnce = atOnce;
      World world;
      Reader& reader = Object::Make("reader").Add<Reader>();
      reader.Run(reader.Read(fails));
      EXPECT_EQ(reader.found, "");
      int frames = 0;
      for (; reader.found.empty() && frames < 5000; ++frames) {
        world.Frame(0.01f);
        // Gives a real worker time to finish; 5000 frames are the limit.
        if (!atOnce) std::this_thread::sleep_for(std::chrono::milliseconds(1));
      }
      EXPECT_EQ(reader.found, fails ? "damaged" : "a long text");
      if (atOnce) EXPECT_EQ(frames, 1);
    }
  Workers::atOnce = false;
}
