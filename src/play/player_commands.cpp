#include "play/player_commands.h"

#include <fmt/format.h>

#include <span>
#include <stdexcept>

#include "catalogue/level_controller.h"
#include "content/look_kinds.h"
#include "core/modes.h"
#include "core/read_number.h"
#include "core/values/feature_storages.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "core/values/setting_controller.h"
#include "engine/driver/console.h"
#include "engine/objects/log.h"
#include "play/play_commands.h"

namespace quorvel {

REGISTER(DebugList, UnlockStoryModeWeek)

void DebugList::Created() {
  for (auto& object : listTestObjects) object->SetActive(PlayerData::IsDebugMode);
}

// ---- weeks ----

static void UnlockWeeks(GameMode mode, int last) {
  auto& weeks = HaveLevel().weeks;
  for (int week = 0; week <= std::min(last, weeks.GetMaxWeek()); ++week) {
    weeks.SetWeekCompleteStatus(mode, week, 1);
    weeks.SetWeekUnlockStatus(mode, week, 1);
  }
}

static void UnlockStoryMode(int last) {
  MainStorage::SetCurrentWeekUnlock(last);
  auto& weeks = HaveLevel().weeks;
  for (auto& info : weeks.weeksInfo)
    if (info.week <= last) weeks.UnlockWeek(info.week, GameMode::StoryMode);
}

static void UnlockNoteUpModeWeek(int week) {
  MainStorage::SetCurrentWeekUnlockNoteUp(week);
  UnlockWeeks(GameMode::StoryModeNoteUp, week);
}

void DebugList::UnlockStoryModeWeek(int week) {
  MainStorage::SetCurrentWeekUnlock(week);
  UnlockWeeks(GameMode::StoryMode, week);
}

// ---- looks, singers and songs ----

static constexpr const char* unlockable[] = {  // by Look
    "BF character", "GF character",          "OP character",        "note theme",
    "custom map",   "custom song",           "health bar",          "touch effect",
    "combotext",    "count down start game", "combo text each turn"};

static void DebugUnlockAllCharacter(int number) {
  if (number < 0 || number >= std::ssize(unlockable))
    throw std::invalid_argument("there are only the kinds 0 to 10");
  const LookKind& kind = LookKind::Of(Look(number));
  if (const auto all = kind.Looks())
    for (auto& look : all->collection) kind.Unlock(look.id);
  else
    for (auto& song : HaveLevel().songs.allSongs) kind.Unlock(song->id);
  Log(std::string("Unlock all ") + unlockable[number]);
}

static void UnlockAllSong() {
  for (auto& song : HaveLevel().listSong()) PlayerData::SetSongUnlocked(GameMode::FreePlay, song->id, 1);
}

// ---- stored values ----

static void DebugGetPreferenceInfo(const std::string& key) {
  Log("(int)" + key + "=" + std::to_string(Kept<int>(key)));
  Log("(float)" + key + "=" + fmt::format("{}", Kept<float>(key)));
  Log("(string)" + key + "=" + Kept<std::string>(key));
}

static void DebugSetPreferenceInfo(const std::string& key, const std::string& value) {
  if (const auto whole = ReadNumber<int>(value)) return Keep(key, *whole);
  if (const auto number = ReadNumber<float>(value)) return Keep(key, *number);
  Keep(key, value);
}

void AddPlayerCommands() {
  Console::Add("us", "Unlock Week in story mode, and all before it: us 3", UnlockStoryMode);
  Console::Add("un", "Unlock Note Up Mode, up to a week: un 3", UnlockNoteUpModeWeek);
  Console::Add("uac", "Unlock all Challenge", ChallengeStorage::UnlockAllChallenges);
  Console::Add("dsc", "Debug Set Player Coin: dsc 500", PlayerData::SetCoin);
  Console::Add(
      "duac",
      "Debug Unlock All Character: duac 0 (players, 1 companions, 2 opponents, 3 notes, 4 maps, 5 "
      "songs, 6 health bars, 7 touch effects, 8 combo texts, 9 countdowns, 10 combo texts of a turn)",
      DebugUnlockAllCharacter);
  Console::Add("duas", "Debug Unlock All Songs", UnlockAllSong);
  Console::Add("dgpp", "Show a stored value: dgpp PlayerCoin", DebugGetPreferenceInfo);
  Console::Add("dsp", "Store a value: dsp PlayerCoin 12", DebugSetPreferenceInfo);
  Console::Add("dgvi", "Debug Log Volume Info",
               [] { Log("gameVolume = " + fmt::format("{}", SettingController::CurrentVolume)); });
}

}  // namespace quorvel
