// Some compilers destroy unnamed values in waiting statements twice, which silently damages memory. Every
// compiler that builds the game has to pass this.
#include <gtest/gtest.h>

#include <functional>

#include "engine/objects/routine.h"

using namespace engine;

namespace {

// Goes up with each construction or copy and down with each destruction. Zero at the end means
// that they balance; a value destroyed twice would leave it at -1.
int living;

struct Counted {
  Counted() { ++living; }
  Counted(const Counted&) { ++living; }
  // Assignment makes no new object, so the count stays.
  Counted& operator=(const Counted&) = default;
  ~Counted() { --living; }
};
struct Plain {  // no constructor: made from its parts
  Counted first;
  std::string text;
};

Routine Nested(Plain plain) {
  // Waiting first keeps the parameter alive across a stop, and the yield then copies it at a
  // second one.
  co_await NextFrame();
  co_yield plain;
}
Routine Calls(std::function<std::string()> call) {
  co_await NextFrame();
  co_yield call();
}

// The long text needs memory of its own, so destroying it twice would also free that memory twice.
std::string longText(bool other) { return other ? "another text that is too long to be kept inside" : ""; }

Routine AwaitsAPlainStruct() { co_await Nested(Plain{{}, "a text that is too long to be kept inside"}); }
Routine YieldsAPlainStruct() { co_yield Plain{{}, "a text that is too long to be kept inside"}; }
Routine AwaitsWithALambda() {
  std::string text = longText(true);
  Counted counted;
  co_await Calls([text, counted] { return text; });
}
Routine AwaitsAChoiceOfTexts() {
  // One branch calls a function and the other converts a literal, so which unnamed values exist
  // depends on the choice made while running. Both are tried.
  for (bool other : {true, false})
    co_await Nested(Plain{{}, other ? longText(true) : "one more text that is too long to be kept inside"});
}
Routine YieldsAChoiceOfTexts() {
  for (bool other : {true, false}) co_yield other ? longText(true) : std::string(50, 'x');
}
Routine YieldsFromALambda() {
  Counted counted;
  co_yield [counted] { return Plain{counted, longText(true)}; }();
}

TEST(Compiler, DestroysEverythingOnceWhereverARoutineIsDropped) {
  struct {
    const char* what;
    Routine (*make)();
  } cases[] = {
      {"await with a plain struct", AwaitsAPlainStruct},
      {"yield a plain struct", YieldsAPlainStruct},
      {"await with a lambda", AwaitsWithALambda},
      {"await with ?:", AwaitsAChoiceOfTexts},
      {"yield ?:", YieldsAChoiceOfTexts},
      {"yield from a lambda", YieldsFromALambda},
  };
  for (auto& each : cases)
    for (int steps = 0; steps < 7; ++steps) {
      SCOPED_TRACE(std::string(each.what) + ", dropped after " + std::to_string(steps));
      living = 0;
      {
        // Lives in an inner block, so that it is destroyed, with all that it holds, before the
        // count is read.
        Routine routine = each.make();
        for (int i = 0; i < steps; ++i) routine.Step();
      }
      EXPECT_EQ(living, 0);
    }
}

}  // namespace
