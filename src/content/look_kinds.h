// Every kind of look that the player can choose for songs is a row of one table. Lists, songs, rewards,
// backups and downloads all go by it:
//
//   const LookKind& notes = LookKind::Of(Look::notes);
//   if (notes.IsUnlocked("neon")) notes.Use("neon");
#pragma once
#include <optional>

#include "content/custom_object_resource.h"
#include "core/values/game_config.h"

namespace quorvel {

ENUM(Look, player, partner, opponent, notes, stage, song, bar, hits, words, countdown, turns, pause)

struct LookKind {
  Look look;
  const char* selectId;                   // the keys under which the player's choice is kept begin with it
  const char* usual;                      // the id of the one that everybody has
  const char* collection;                 // where they are listed; none: they are songs of the catalogue
  config::Text config::Values::*address;  // where a newer list may be had
  int config::Values::*enabled;           // above 0: songs use them; none: always

  static constexpr const LookKind& Of(Look look);
  bool IsOn() const;  // players can choose among them, and songs use what they chose
  bool IsSinger() const { return look == Look::player || look == Look::partner || look == Look::opponent; }

  // ---- what there is ----
  // The newest list that we have, with what each look asks for. None for songs.
  std::shared_ptr<const BaseCustomObjectCollection> Looks() const;
  void SetLooks(
      std::shared_ptr<BaseCustomObjectCollection> newer) const;  // none: those that the game brought along
  // Those that a server has for this player alone. The game knows them again after a restart.
  std::vector<CustomObjectResource> Received() const;
  void Receive(const std::vector<CustomObjectResource>& looks) const;
  // Those that chance may still open.
  std::vector<const CustomObjectResource*> GetAdUnlockableLocked() const;

  // ---- what the player has of it ----
  bool IsUnlocked(const std::string& id) const;
  bool Unlock(const std::string& id) const;  // false: it was open before

  // ---- what the player plays with ----
  std::string InUse() const;
  bool IsCustomInUse() const { return InUse() != usual; }
  void Use(const std::string& id) const;
  void Reset() const;  // back to the usual one
  // Songs read some choices from places of their own, which a backup leaves out.
  void PassOn() const;
  // None: the usual one, or one that the game does not know.
  std::optional<CustomObjectResource> Chosen() const;
  // The template of the chosen one for a song, which waits for no server: one that is still to be fetched
  // gives none, as a damaged one does, and is there for the next song.
  Answer<Ref<Object>> Load() const;
};

// clang-format off
inline constexpr LookKind lookKinds[] = {  // by Look
    {Look::player,    "",                   "default-bf",                    "characters/collections/boyfriends",                       &config::Values::CHARACTER_CLOUD_URL,             nullptr},
    {Look::partner,   "GF-",                "default-gf",                    "characters/collections/girlfriends",                      &config::Values::CHARACTER_CLOUD_URL,             nullptr},
    {Look::opponent,  "OP-",                "default-op",                    "characters/collections/opponents",                        &config::Values::CHARACTER_CLOUD_URL,             nullptr},
    {Look::notes,     "NOTE-",              "default-note",                  "notes/ListNoteResourceCollection",                        &config::Values::NOTE_CLOUD_URL,                  nullptr},
    {Look::stage,     "MAP-",               "default-map",                   nullptr,                                                   nullptr,                                          nullptr},  // for one song
    {Look::song,      "SONG-",              "default-song",                  nullptr,                                                   nullptr,                                          nullptr},  // for one song
    {Look::bar,       "healthbar-",         "default-health-bar",            "healthbars/HealthBarResourceCollection",                  &config::Values::HEALTHBAR_CLOUD_URL,             &config::Values::CUSTOM_HEALTH_BAR_ENABLE},
    {Look::hits,      "toucheffect-",       "default-touch-effect",          "toucheffects/TouchEffectResourceCollection",              &config::Values::TOUCH_EFFECT_CLOUD_URL,          &config::Values::CUSTOM_TOUCH_EFFECT_ENABLE},
    {Look::words,     "combotext-",         "default-combo-text",            "combotexts/ComboTextResourceCollection",                  &config::Values::COMBO_TEXT_EFFECT_CLOUD_URL,     &config::Values::CUSTOM_COMBO_TEXT_ENABLE},
    {Look::countdown, "countdown-",         "default-count-down-start-game", "countdownstartgame/CountDownStartGameResourceCollection", &config::Values::COUNT_DOWN_START_GAME_CLOUD_URL, &config::Values::COUNT_DOWN_START_GAME_ENABLE},
    {Look::turns,     "combotexteachturn-", "default-combo-text-each-turn",  "ComboTextEachTurns/ComboTextEachTurnResourceCollection",  &config::Values::COMBO_TEXT_EACH_TURN_CLOUD_URL,  &config::Values::CUSTOM_COMBO_TEXT_EACH_TURN_ENABLE},
    {Look::pause,     "customPause-",       "default",                       "CustomPause/CustomPauseResourceCollection",               nullptr,                                          &config::Values::CUSTOM_PAUSE_ENABLE},
};
// clang-format on

constexpr const LookKind& LookKind::Of(Look look) { return lookKinds[std::size_t(look)]; }

std::vector<CustomObjectResource> SelectedCharacters();  // whoever can be chosen for any part, each once
// Which part this singer has: the player's, the companion's or the opponent's.
std::optional<Look> GetSelectedCharacterType(const std::string& id);

}  // namespace quorvel
