// The game.
#include <cstdio>

#include "engine/driver/engine.h"
#include "engine/objects/scene.h"
#include "play/play_commands.h"
#include "ui/ui_commands.h"

int main(int count, char** arguments) try {
  engine::Engine engine(engine::Options::Read(count, arguments));
  quorvel::AddUiCommands();
  quorvel::AddPlayCommands();
  engine::Scenes::Load("Home");
  return engine.Run();
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 2;
}
