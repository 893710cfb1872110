/*
 * Builds the keys of the player's values and reads or writes them directly in the preferences.
 * Unlocks, watched ads and high scores can lie under two keys: the getters take the larger value,
 * while the setters write the present key only. A high score or rating has to beat what the getter
 * finds before it is stored. Note colours are three numbers whose keys depend on the skin and its
 * slot.
 */
#include "core/values/player_data.h"

#include "core/debug_log.h"
#include "core/id_list.h"
#include "core/modes.h"
#include "core/read_number.h"
#include "core/values/application.h"
#include "core/values/game_static.h"
#include "core/values/main_storage.h"

namespace quorvel {

static std::string SongPPKey(Id player) { return "ListSongPPCached_" + player; }
std::string PlayerData::GetListSongPPCached(Id player, Id missing) {
  return Kept(SongPPKey(player), missing);
}
void PlayerData::SetListSongPPCached(Id player, Id json) {
  // Deleting the key lets the next reading return the caller's "missing" again, where a stored
  // empty text would count as a value.
  json.empty() ? Preferences::The().Delete(SongPPKey(player)) : Keep(SongPPKey(player), json);
}

std::vector<std::string> PlayerData::GetUnlockedFrameIds() {
  // Until a list is kept, it holds just the frame that CurrentLocalFrameId also starts with.
  return SplitIds(Kept<std::string>("ListFrameIdUnlocked", "default"));
}

bool PlayerData::IsAvatarIdUnlocked(Id avatar) { return Kept<int>(Key("AvatarIdStatus_", avatar)) > 0; }
void PlayerData::SetAvatarIdStatus(Id avatar, int value) { Keep(Key("AvatarIdStatus_", avatar), value); }

bool PlayerData::GetSongOption(GameMode mode, Id option) {
  return Kept(Key("SongOption-", mode, "-", option), GameConfig.UNLOCK_CUSTOM_SONG_OPTION_DEFAULT) > 0;
}
void PlayerData::SetSongOption(GameMode mode, Id option, int value) {
  Keep(Key("SongOption-", mode, "-", option), value);
}

// ---- songs ----

// In the character test, a song belongs to one character.
static std::string TestedSong(Id song, Id character) {
  // The character stands before the song: for song "s" and character "c" the key ends in "_c_s".
  // Getters and setters share this function, so a change here loses what is already kept.
  return Key(GameMode::CharacterTest, "_", character, "_", song);
}

// The same value under its present name and the one that older versions gave it: the larger counts.
static int Larger(const std::string& prefix, const std::string& present, const std::string& old) {
  // With 3 under the present key and 5 under the old one the result is 5, so a smaller value
  // written later does not show.
  return std::max(Kept<int>(prefix + present), Kept<int>(prefix + old));
}

static bool AdsOpenAllSongs() { return GameConfig.NUMBER_ADS_TO_UNLOCK_SONG <= 0; }

static bool IsMarkedUnlocked(GameMode mode, Id song) {
  return Larger("unlock_song_", Key(mode, "_", song), PlayerData::MakeModeSongKey(mode, song)) > 0;
}

bool PlayerData::IsSongUnlocked(GameMode mode, Id song) {
  return AdsOpenAllSongs() || IsMarkedUnlocked(mode, song);
}

bool PlayerData::IsSongUnlockedForSong(GameMode mode, const SongEntry& song) {
  // Songs for all and songs opened by ads are open as soon as the configuration asks for 0 ads.
  // Every other type counts as having a price and needs its own mark even then.
  bool hasPrice = song.unlockType != SongUnlockType::ALL && song.unlockType != SongUnlockType::BY_ADS;
  return hasPrice ? IsMarkedUnlocked(mode, song.id) : IsSongUnlocked(mode, song.id);
}
void PlayerData::SetSongUnlocked(GameMode mode, Id song, int value) {
  Keep(Key("unlock_song_", mode, "_", song), value);
}

int PlayerData::GetAdsSongWatched(GameMode mode, Id song) {
  return Larger("ads_song_", Key(mode, "_", song), MakeModeSongKey(mode, song));
}
void PlayerData::SetAdsSongWatched(GameMode mode, Id song, int count) {
  Keep(Key("ads_song_", mode, "_", song), count);
}

bool PlayerData::IsCharacterTestSongUnlocked(Id song, Id character) {
  return AdsOpenAllSongs() || Larger("unlock_song_", TestedSong(song, character),
                                     GameStatic::MakeKeyForCharacterTestMode(song, character)) > 0;
}
void PlayerData::SetCharacterTestSongUnlocked(Id song, Id character, int value) {
  Keep("unlock_song_" + TestedSong(song, character), value);
}

int PlayerData::GetCharacterTestAdsSongWatched(Id song, Id character) {
  return Larger("ads_song_", TestedSong(song, character),
                GameStatic::MakeKeyForCharacterTestMode(song, character));
}
void PlayerData::SetCharacterTestAdsSongWatched(Id song, Id character, int count) {
  Keep("ads_song_" + TestedSong(song, character), count);
}

// A way to play that older versions did not know has only its present key.
static std::string OldKey(std::string pattern, GameMode mode, Id song) {
  // Old and present key are then the same, and Larger compares a value with itself.
  if (pattern.empty()) return Key(mode, "_", song);
  // Puts the song in place of the first "{}": "x_{}_y" with song "s" gives "x_s_y". A pattern that
  // is not empty must contain "{}", or replace throws std::out_of_range.
  return pattern.replace(pattern.find("{}"), 2, song);
}

std::string PlayerData::MakeModeSongKey(GameMode mode, Id song) {
  return OldKey(Of(mode).oldKeys.song, mode, song);
}

std::string PlayerData::MakeOldHighScoreKey(GameMode mode, Id song) {
  return OldKey(Of(mode).oldKeys.score, mode, song);
}

// ---- scores ----

int PlayerData::GetHighScore(GameMode mode, Id song) {
  return Larger("high_score_", Key(mode, "_", song), MakeOldHighScoreKey(mode, song));
}
bool PlayerData::SetHighScore(GameMode mode, Id song, int score) {
  // Scores under the old key count too: with 900 there and nothing under the present one, 900 is
  // refused and 901 is stored.
  if (score <= GetHighScore(mode, song)) return false;
  Keep(Key("high_score_", mode, "_", song), score);
  return true;
}

bool PlayerData::IsHighScorePosted(GameMode mode, Id song, int score) {
  // A posted score covers the lower ones: after 500, 400 counts as posted and 501 does not.
  return Kept<int>(Key("post_high_score_", mode, "_", song)) >= score;
}
void PlayerData::SetHighScorePosted(GameMode mode, Id song, int score) {
  Keep(Key("post_high_score_", mode, "_", song), score);
}

static std::string RatingKey(Id song, Difficulty difficulty, GameMode mode) {
  return Key("Rating_", mode, "_", song, "_", difficulty);
}
int PlayerData::GetRating(Id song, Difficulty difficulty, GameMode mode) {
  return Kept<int>(RatingKey(song, difficulty, mode));
}
bool PlayerData::SetRating(Id song, Difficulty difficulty, int rating, GameMode mode) {
  int current = GetRating(song, difficulty, mode);
  // After the first rating only a larger one is stored: 3 replaces 2, but not another 3.
  if (current != 0 && current >= rating) return false;  // 0: never rated
  Keep(RatingKey(song, difficulty, mode), rating);
  return true;
}

// ---- dates ----

DateTime PlayerData::GetLastTimeUseItem(Id item) {
  const std::string text = Kept<std::string>("LastTimeUseItem-" + item);
  const auto time = DateTime::Parse(text);
  // An empty text means that no time was kept, so only text that cannot be parsed is logged. Both
  // give DateTime().
  if (!time && !text.empty()) DebugLog::LogError("Failed to parse date string in GetLastTimeUseItem: ", text);
  return time.value_or(DateTime());
}
void PlayerData::SetLastTimeUseItem(Id item, DateTime time) {
  Keep("LastTimeUseItem-" + item, time.Text("yyyy-MM-dd HH:mm:ss"));
}

Ticks PlayerData::GetDebugOffsetTime() {
  std::string text = Kept<std::string>("debug-offset-time");
  // Ticks are kept as text and read as a 64-bit number; text that is no number means no offset.
  return Ticks(ReadNumber<std::int64_t>(text).value_or(0));
}
void PlayerData::SetDebugOffsetTime(Id ticks) { Keep("debug-offset-time", ticks); }

// ---- colours of notes ----

std::array<std::string, 3> PlayerData::GetNoteColorKeys(Id name) {
  return {"NOTE-Color-R-" + name, "NOTE-Color-G-" + name, "NOTE-Color-B-" + name};
}

// The skins "arrow_1" and "arrow_2" share the slot that was chosen for "arrow".
static int ChosenSlot(Id skin) {
  auto end = skin.rfind('_');
  // Only the last part is cut off: "big_arrow_2" asks for "big_arrow". Without "_" rfind gives
  // npos, and substr returns the whole name. A "_" at the very start is kept, as the name would
  // otherwise be empty.
  return PlayerData::GetNoteColorSlot(end == 0 ? skin : skin.substr(0, end));
}

static std::array<std::string, 3> SlotColorKeys(Id skin, std::optional<int> wanted) {
  const int slot = wanted.value_or(ChosenSlot(skin));
  // Slot 0 has the plain skin name, and others add their number: red in slot 2 of "arrow_1" is
  // "NOTE-Color-R-arrow_1_2". The choice of slot is shared, but the colours belong to each skin.
  return PlayerData::GetNoteColorKeys(slot == 0 ? skin : Key(skin, "_", slot));
}

Color PlayerData::GetNoteColor(Id skin, std::optional<int> slot) {
  auto share = [](Id key) {
    const float kept = Kept<float>(key, 1);
    // Each share is judged alone, so one bad value leaves the other two as they are. NaN fails
    // both comparisons and becomes 1 as well.
    return kept >= 0 && kept <= 1 ? kept : 1;  // a damaged one is white
  };
  auto [red, green, blue] = SlotColorKeys(skin, slot);
  return {share(red), share(green), share(blue)};
}
void PlayerData::SetNoteColor(Id skin, const Color& color, std::optional<int> slot) {
  auto [red, green, blue] = SlotColorKeys(skin, slot);
  Keep(red, color.r);
  Keep(green, color.g);
  Keep(blue, color.b);
}

// ---- the whole ----

bool PlayerData::IsSameAppVersionAsLastRun() {
  const std::string key = "LogCurrentEngineVersion";
  // After a change of version only the first call returns false, because it stores the new one.
  // Whoever needs the answer twice in a run must remember it.
  if (Kept<std::string>(key) == Application::version) return true;
  Keep(key, Application::version);
  return false;
}

}  // namespace quorvel
