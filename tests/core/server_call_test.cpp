#include "core/servers/server_call.h"

#include "core/quorvel.h"
#include "engine/objects/world.h"
#include "gtest/gtest.h"

using namespace quorvel;

namespace {

struct Library : ServerPart {
  ServerCall<std::string(std::string song)> GetAuthor{this, "GetAuthor"};
};

// A screen that waits for a name.
struct Reader : Component {
  Routine Read() {
    const auto author = co_await Ask(library->GetAuthor, "Lantern Quay");
    *shown = author.value_or("nobody knows");
  }
  Library* library = nullptr;
  std::string* shown = nullptr;

  FIELDS(Reader, Component)
};
REGISTER(Reader)

struct Questions : testing::Test {
  // What the screen shows at once.
  std::string Open() {
    shown = "waiting";
    reader = &Object::Make("screen").Add<Reader>();
    reader->library = &library;
    reader->shown = &shown;
    reader->Run(reader->Read());
    return shown;
  }

  World world;
  Library library;
  Ref<Reader> reader;
  std::string shown;
};

}  // namespace

TEST_F(Questions, EndAtOnceWhereNobodyCanAnswerAndWaitForWhoeverWill) {
  EXPECT_EQ(Open(), "nobody knows");
  library.GetAuthor.Answer([](auto& song) { return song + "'s"; });
  EXPECT_EQ(Open(), "Lantern Quay's");

  ThenTake<std::string> answer;
  library.GetAuthor.answer = [&](auto&, auto& onSuccess, auto&) { answer = onSuccess; };
  EXPECT_EQ(Open(), "waiting");
  answer("Ann");
  world.Frame(0.02f);
  EXPECT_EQ(shown, "Ann");

  EXPECT_EQ(Open(), "waiting");
  reader->Owner().Destroy();
  world.Frame(0.02f);
  answer("Ann");  // too late: the screen is gone
  world.Frame(0.02f);
  EXPECT_EQ(shown, "waiting");
}
