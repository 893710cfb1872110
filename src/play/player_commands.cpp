#include "play/player_commands.h"

#include <fmt/format.h>

#include <span>
#include <stdexcept>

#include "catalogue/level_controller.h"
#include "content/selected_looks.h"
#include "core/feature_storages.h"
#include "core/main_storage.h"
#include "core/player_data.h"
#include "core/read_number.h"
#include "core/setting_controller.h"
#include "engine/assets/assets.h"
#include "engine/driver/console.h"
#include "engine/objects/log.h"
#include "play/play_commands.h"

namespace quorvel {

// ---- weeks ----

static void UnlockWeeks(GameMode mode, int last) {
  auto& weeks = HaveLevel().weeks;
  for (int week = 0; week <= std::min(last, weeks.GetMaxWeek()); ++week) {
    weeks.SetWeekCompleteStatus(mode, week, 1);
    weeks.SetWeekUnlockStatus(mode, week, 1);
  }
}

static void UnlockNoteUpModeWeek(int week) {
  MainStorage::SetCurrentWeekUnlockNoteUp(week);
  UnlockWeeks(GameMode::StoryModeNoteUp, week);
}

// ---- looks, singers and songs ----

static std::vector<std::string> AllSongs() {
  std::vector<std::string> ids;
  for (auto& song : HaveLevel().songs.allSongs) ids.push_back(song->id);
  return ids;
}

static std::vector<std::string> LooksOf(const std::string& file) {
  const auto looks = Assets::Has(file + ".json") ? Assets::Load<BaseCustomObjectCollection>(file) : nullptr;
  if (!looks) throw std::runtime_error("there is no collection " + file);
  std::vector<std::string> ids;
  for (auto& look : looks->collection) ids.push_back(look.id);
  return ids;
}

static void DebugUnlockAllCharacter(int kind) {
  struct Kind {
    const char *prefix, *collection, *told;  // without a collection it is the songs
  };
  // clang-format off
  static constexpr Kind kinds[] = {
      {"",                   "characters/collections/boyfriends",            "BF character"},
      {"GF-",                "characters/collections/girlfriends",           "GF character"},
      {"OP-",                "characters/collections/opponents",             "OP character"},
      {"NOTE-",              SelectedNoteResource::collection,               "note theme"},
      {"MAP-",               nullptr,                                        "custom map"},
      {"SONG-",              nullptr,                                        "custom song"},
      {"healthbar-",         SelectedHealthBarResource::collection,          "health bar"},
      {"toucheffect-",       SelectedTouchEffectResource::collection,        "touch effect"},
      {"combotext-",         SelectedComboTextResource::collection,          "combotext"},
      {"countdown-",         SelectedCountDownStartGameResource::collection, "count down start game"},
      {"combotexteachturn-", SelectedComboTextEachTurnResource::collection,  "combo text each turn"}};
  // clang-format on
  if (kind < 0 || kind >= std::ssize(kinds)) throw std::invalid_argument("there are only the kinds 0 to 10");
  const auto& [prefix, collection, told] = kinds[kind];
  for (auto& id : collection ? LooksOf(collection) : AllSongs())
    PlayerData::SetCharacterUnlocked(prefix, id, 1);
  Log(std::string("Unlock all ") + told);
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
  Console::Add("us", "Unlock Week in story mode: us 3", MainStorage::SetCurrentWeekUnlock);
  Console::Add("un", "Unlock Note Up Mode, up to a week: un 3", UnlockNoteUpModeWeek);
  Console::Add("uac", "Unlock all Challenge", ChallengeStorage::UnlockAllChallenges);
  Console::Add("dsc", "Debug Set Player Coin: dsc 500", PlayerData::SetCoin);
  Console::Add(
      "duac",
      "Debug Unlock All Character: duac 0 (players, 1 companions, 2 opponents, 3 notes, 4 maps, 5 "
      "songs, 6 health bars, 7 touch effects, 8 combo texts, 9 countdowns, 10 combo texts of a turn)",
      DebugUnlockAllCharacter);
  Console::Add("dgpp", "Show a stored value: dgpp PlayerCoin", DebugGetPreferenceInfo);
  Console::Add("dsp", "Store a value: dsp PlayerCoin 12", DebugSetPreferenceInfo);
  Console::Add("dgvi", "Debug Log Volume Info",
               [] { Log("gameVolume = " + fmt::format("{}", SettingController::CurrentVolume)); });
}

}  // namespace quorvel
