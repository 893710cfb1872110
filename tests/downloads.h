// A player with a connection: what waits for the web or for other threads is run to its end.
#pragma once
#include <gmock/gmock.h>

#include <chrono>

#include "core/new_player.h"
#include "core/step_routine_runner.h"
#include "engine/assets/assets.h"
#include "engine/assets/bundle_file.h"
#include "engine/objects/world.h"
#include "engine/store/files.h"
#include "engine/web/web.h"
#include "server/local_server.h"

namespace quorvel {

using backend::Fault;

class Downloads : public NewPlayer {
 protected:
  Downloads() {
    SetDataFolder(home / "player");
    Assets::Reset();
    Assets::AddRoot(home / "game");
  }
  ~Downloads() override { Assets::Reset(); }

  void Frame() {
    web.Frame();
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
    world.Frame(0.02f);
  }
  template <class T>
  T Ask(Answer<T> question) {
    std::optional<T> answer;
    Run(Hear<T>(std::move(question), answer));
    EXPECT_TRUE(answer);
    return answer.value_or(T());
  }
  // Gives what the routine has handed out.
  std::vector<std::any> Run(Routine routine) {
    std::vector<std::any> items;
    RoutineHandle running = StepRoutineRunner::Instance().Run(Collect(std::move(routine), items));
    for (int frames = 0; frames < 5000 && running; ++frames) Frame();
    EXPECT_FALSE(running);
    return items;
  }
  template <class T>
  static std::optional<T> Find(const std::vector<std::any>& items) {
    for (auto& item : items)
      if (auto* found = std::any_cast<T>(&item)) return *found;
    return {};
  }

  // What the server has from now on.
  void Offer(const std::string& file, const std::string& content) {
    EXPECT_TRUE(WriteFile(home / "server" / file, content));
  }
  backend::LocalServer server{{.content = home / "server"}};

  LogCapture log;
  World world;
  WebClient web;

 private:
  template <class T>
  static Routine Hear(Answer<T> question, std::reference_wrapper<std::optional<T>> answer) {
    answer.get() = co_await std::move(question);
  }
  static Routine Collect(Routine routine, std::reference_wrapper<std::vector<std::any>> items) {
    while (co_await routine.Next()) items.get().push_back(*routine.LastItem());
  }
};

}  // namespace quorvel
