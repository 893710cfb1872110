// What a thousand friends cost a player who has five: the board opens, and runs under a finger.
#include <benchmark/benchmark.h>
#include <fmt/format.h>
#include <unistd.h>

#include <filesystem>

#include "catalogue/level_controller.h"
#include "engine/driver/engine.h"
#include "engine/objects/background.h"
#include "engine/objects/scene.h"
#include "engine/widgets/list_view.h"
#include "engine/widgets/shown.h"
#include "online/client/scripted_server.h"
#include "ui/scenes/screens.h"

using namespace quorvel;

namespace {

// The lobby of a game without a window; only the work of the frame is measured.
struct Lobby {
  explicit Lobby(int friends) {
    Workers::atOnce = true;
    GameConfig.IS_ENABLE_ONLINE_MODE = 1;
    auto server = std::make_unique<ScriptedServer>();
    server->book.people = FriendBook::Some(friends);
    // The book is filled first, because the local pointer is empty after the move.
    ApplicationServerHost::server = std::move(server);
    Scenes::Load("Battle");
    for (int i = 0; i < 60; ++i) engine.Step(1 / 60.f);
    // Opened and closed once beforehand, so that the work of a very first opening stays out of the
    // figures.
    Open();
    Screens::Close();
    engine.Step(1 / 60.f);
  }
  // The server is held in a static and would outlive this lobby. The benchmark function may run
  // several times to find its iteration count, each time with a new lobby.
  ~Lobby() {
    ApplicationServerHost::server.reset();
    std::filesystem::remove_all(data);
  }
  void Open() {
    Screens::Open("friends");
    engine.Step(1 / 60.f);
  }

  const std::filesystem::path data =
      std::filesystem::temp_directory_path() / fmt::format("quorvel-bench-{}", getpid());
  Engine engine{{.headless = true, .data = data, .seed = 1, .content = {"assets", "build/content"}}};
};

void OpenFriends(benchmark::State& state) {
  Lobby lobby(int(state.range(0)));
  for (auto _ : state) {
    const auto start = std::chrono::steady_clock::now();
    lobby.Open();
    // The clock stops here: looking for the text, closing and the frame after it are not counted.
    state.SetIterationTime(std::chrono::duration<double>(std::chrono::steady_clock::now() - start).count());
    if (!IsTextShown("Ann")) state.SkipWithError("no friend shows");
    Screens::Close();
    lobby.engine.Step(1 / 60.f);
  }
}
BENCHMARK(OpenFriends)->Arg(5)->Arg(1000)->UseManualTime()->Unit(benchmark::kMillisecond);

void ScrollFriends(benchmark::State& state) {
  Lobby lobby(int(state.range(0)));
  lobby.Open();
  // Looked up once; the screen stays open for the whole loop.
  const auto list = World::The().ActiveScene().InChildren<ListView>();
  int row = 0;
  for (auto _ : state) {
    // Three rows further each time, starting over at the end: five friends give 3, 1, 4, 2, 0, and
    // with a thousand 999 is followed by 2. The number of friends must not be zero.
    list->JumpTo(row = (row + 3) % int(state.range(0)));
    lobby.engine.Step(1 / 60.f);
  }
}
BENCHMARK(ScrollFriends)->Arg(5)->Arg(1000)->Unit(benchmark::kMillisecond);

}  // namespace
