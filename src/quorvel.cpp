// The game.
#include <algorithm>
#include <cstdio>

#include "battle/fight/battle_commands.h"
#include "core/data/data_check.h"
#include "core/texts/text_translator.h"
#include "core/time/clock_commands.h"
#include "core/values/player_data.h"
#include "engine/driver/console.h"
#include "engine/driver/console_view.h"
#include "engine/driver/engine.h"
#include "engine/objects/scene.h"
#include "engine/objects/world.h"
#include "online/client/server_clients.h"
#include "online/client/server_commands.h"
#include "play/beatmap_command.h"
#include "play/play_commands.h"
#include "play/player_commands.h"
#include "screens/home_controller.h"
#include "screens/shop/shop_commands.h"
#include "ui/popups/ad_card.h"
#include "ui/popups/saving_notice.h"
#include "ui/popups/sound_notice.h"
#include "ui/ui_commands.h"

static int CheckData(engine::Options options) {
  options.headless = true;
  engine::Engine engine(options);
  const auto faults = quorvel::CheckData(options.content.front());
  constexpr std::size_t told = 40;  // most of so many come from the first ones
  for (std::size_t i = 0; i < std::min(told, faults.size()); ++i)
    std::fprintf(stderr, "%s\n", faults[i].c_str());
  if (faults.size() > told) std::fprintf(stderr, "and %zu more\n", faults.size() - told);
  return faults.empty() ? 0 : 1;
}

// What the title does while it gets ready would undo these.
static void WaitForTitle(const std::string& word) {
  using engine::Console;
  Console::Command command = *std::ranges::find(Console::Commands(), word, &Console::Command::word);
  command.run = [run = command.run](std::span<const std::string> arguments) {
    const auto title = engine::World::The().Find<quorvel::HomeController>();
    if (engine::Scenes::ActiveName().empty() || (title && !title->IsReady()))
      throw Console::Later("the game is still getting ready");
    run(arguments);
  };
  Console::Add(command);
}

int main(int count, char** arguments) try {
  auto options = engine::Options::Read(count, arguments);
  options.first = {quorvel::TextTranslator::path, "scenes/Home"};
  if (options.check) return CheckData(options);
  engine::Engine engine(options);
  quorvel::PlayerData::IsDebugMode = options.debug;
  engine::ConsoleView::Offer([] { return quorvel::PlayerData::IsDebugMode; });
  quorvel::ConnectToServers();
  quorvel::AddClockCommands();
  quorvel::AddServerCommands();
  quorvel::AddUiCommands();
  quorvel::AddPlayCommands();
  quorvel::AddBattleCommands();
  quorvel::AddPlayerCommands();
  quorvel::AddShopCommands();
  quorvel::AddBeatmapCommand();
  for (const char* word : {"play", "battle", "company", "config", "turn"}) WaitForTitle(word);
  quorvel::AdCard::Offer();
  quorvel::SavingNotice::Instance();
  if (!options.headless) quorvel::SoundNotice::Instance();
  engine::Scenes::Load("Home");
  return engine.Run();
} catch (const std::exception& error) {
  std::fprintf(stderr, "%s\n", error.what());
  return 2;
}
