/*
 * Describes the ranking screens in one table: what titles them, whether they are on, how their
 * places are read and what choosing a place opens. BoardKind::Of picks a row by the screen's name.
 * The Read coroutines ask a server and turn its differing replies into BoardPlaces, or give
 * nullopt when no answer came. Those for modes and songs may post the player's best score first,
 * so that the board can include it. Points and the songs behind them are also kept in
 * KnownRankings, from which the Known functions answer without waiting.
 */
#include "online/features/board_kinds.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <set>

#include "catalogue/events.h"
#include "catalogue/level_controller.h"
#include "core/modes.h"
#include "core/read_number.h"
#include "core/texts/text_translator.h"
#include "core/texts/text_utils.h"
#include "core/values/main_storage.h"
#include "core/values/player_data.h"
#include "engine/objects/world.h"
#include "online/client/application_server.h"
#include "online/client/battle_game_configuration.h"
#include "online/client/game_mode_leaderboard.h"
#include "online/client/known_rankings.h"
#include "online/client/player_pp_system.h"
#include "online/features/player_statistics_canvas_manager.h"
#include "ui/scenes/scene_controller.h"
#include "ui/scenes/screens.h"

namespace quorvel {

// A player without an index above zero is ranked by where they stand: the third row gets 3.
static BoardPlaces PlacesOf(const LeaderboardPlayers& players) {
  BoardPlaces places;
  for (auto& player : players)
    places.push_back({.rank = player.index > 0 ? player.index : int(places.size()) + 1,
                      .playerId = player.PlayerId(),
                      .name = TextUtils::NameToShow(player.Name()),
                      .avatarId = player.AvatarId(),
                      .frameId = player.FrameId(),
                      .score = TextUtils::FormatThousands(player.score),
                      .isMine = player.IsMainPlayer()});
  return places;
}

BoardPlace BoardPlace::Mine(float score) {
  LeaderboardPlayer player;
  player.InitializeLocal();
  // Above zero, so PlacesOf shows it as the rank just as it is.
  player.index = 9999;
  player.score = score;
  return PlacesOf({player}).front();
}

// One sees one's neighbours, too, however far below the best ones.
static BoardPlaces PlacesOf(const GetLeaderboardResponse& answer) {
  BoardPlaces places = PlacesOf(answer.board);
  std::set<std::string> known;
  for (auto& place : places) known.insert(place.playerId);
  // The insert succeeds only for an id not seen before, so a neighbour who is also among the best
  // appears once. Neighbours come after the board and keep the rank of their own index.
  for (auto& near : PlacesOf(answer.playerPosition))
    if (known.insert(near.playerId).second) places.push_back(near);
  return places;
}

static void OpenPlayer(const std::string&, const BoardPlace& place) {
  if (place.playerId.empty()) return;  // nobody knows who it is; the page would be one's own
  if (place.avatar)
    PlayerStatisticsCanvasManager::Open(place.playerId, place.name, place.frameId, place.avatar);
  else
    PlayerStatisticsCanvasManager::Open(place.playerId, place.name, place.frameId, place.avatarId);
}

static bool IsOnline() { return GameConfig.IS_CALL_API_REQUEST > 0; }

// ---- ways to play ----

static GameMode ModeOf(const std::string& name) {
  for (auto mode : {GameMode::FreePlay, GameMode::FreePlayNoteUp, GameMode::TilesHopFreePlay})
    if (NameOf(mode) == name) return mode;
  // A name that is unknown or empty means the story.
  return GameMode::StoryMode;
}

static std::string TitleOfMode(const std::string&) { return Translated("Leaderboard"); }
static int BestInMode(const std::string& about) {
  return PlayerData::GetHighScore(ModeOf(about), "mode-story");
}

// The player's best run is on it before it is read.
static Answer<std::optional<BoardPlaces>> ReadMode(std::string about) {
  const auto board = GameModeLeaderboardRegistry::GetByGameMode(ModeOf(about));
  // Only the story's best is posted here, and only for a player who has a name.
  if (board->GameMode() == GameMode::StoryMode && MainStorage::HasPlayerName()) {
    // The callback holds its own share of the flag, so it may still run after this coroutine is
    // gone. The waiting function needs just a plain pointer, since the coroutine keeps the flag
    // alive while it waits.
    const auto isOver = std::make_shared<bool>();
    board->PostScore(float(BestInMode(about)), [isOver] { *isOver = true; });
    co_await Until([over = isOver.get()] { return *over; });
  }
  const auto answer = co_await board->GetBoard();
  // No value means that the read failed; a board without players would be an empty list.
  if (!answer) co_return std::nullopt;
  co_return PlacesOf(*answer);
}

// ---- songs: the story sings the same ones as free play, on the same boards ----

static constexpr auto songMode = GameMode::FreePlay;

static std::string TitleOfSong(const std::string& songId) {
  const SongPtr song = LevelController::ins->songs.GetSongOfAnyMode(songId);
  return song ? song->songName : "";
}
static int BestInSong(const std::string& songId) { return PlayerData::GetHighScore(songMode, songId); }

static Answer<std::optional<BoardPlaces>> ReadSong(std::string songId) {
  const auto& server = ApplicationClient::LeaderboardClient();
  const int best = BestInSong(songId);
  // A best score goes out once: not without a name, not when it is zero, and not when this same
  // score was posted before.
  if (MainStorage::HasPlayerName() && best >= 1 && !PlayerData::IsHighScorePosted(songMode, songId, best)) {
    const auto posted =
        co_await Ask(server.PostSongScore, PostSongScoreRequest(songId, songMode, float(best)));
    // Noted only after the post arrived, so a failed one is tried again the next time the board is
    // read. The board is read in either case.
    if (posted) PlayerData::SetHighScorePosted(songMode, songId, best);
  }
  const auto answer = co_await Ask(server.GetSongLeaderboard, GetSongLeaderboardRequest(songId, songMode));
  if (!answer) co_return std::nullopt;
  co_return PlacesOf(answer->board);
}

// ---- events ----

static std::string NameOfEvent(const std::string& eventId, const std::string& otherwise) {
  // An id that belongs to no event falls back to the other title, which is how the points of all
  // songs get theirs.
  const EventPtr event = EventService::FindEventById(eventId);
  return Translated(event ? event->eventName : otherwise);
}
static std::string TitleOfEvent(const std::string& eventId) { return NameOfEvent(eventId, "Leaderboard"); }

// For the panel of the event. Points whose post never arrived still count.
static void KeepStanding(const std::string& eventId, const GetLeaderboardResponse& answer) {
  // The player's own position is searched before the board, and the first row of theirs settles
  // it. Without such a row, the stored standing stays as it was.
  for (auto* players : {&answer.playerPosition, &answer.board}) {
    const auto own = std::ranges::find_if(*players, &LeaderboardPlayer::IsMainPlayer);
    if (own == players->end()) continue;
    PlayerData::SetEventRank(eventId, std::max(0, own->index));
    // If this device knows 500 points and the server 450, 500 stays.
    return PlayerData::SetEventPoint(eventId, std::max(PlayerData::GetEventPoint(eventId), own->Points()));
  }
}

static Answer<std::optional<BoardPlaces>> ReadEvent(std::string eventId) {
  const auto answer = co_await EventService::GetEventLeaderboard(eventId);
  if (!answer) co_return std::nullopt;
  KeepStanding(eventId, *answer);
  co_return PlacesOf(*answer);
}

// ---- performance points: of all songs, or of those of an event ----

static std::string TitleOfPoints(const std::string& table) {
  return NameOfEvent(table, "Performance points");
}

static std::optional<BoardPlaces> KnownPoints(const std::string& table) {
  // Gives what an earlier ReadPoints kept for the same table, or nothing before the first one.
  const auto known = KnownRankings::OfPlayers(table);
  return known ? std::optional(PlacesOf(*known)) : std::nullopt;
}

static Answer<std::optional<BoardPlaces>> ReadPoints(std::string table) {
  const auto answer = co_await Ask(ApplicationClient::LeaderboardClient().GetTotalPPLeaderboard,
                                   GetTotalPPLeaderboardRequest(table));
  if (!answer) co_return std::nullopt;
  // The table may also stand for all songs, and then there is no event whose standing could be
  // kept.
  if (EventService::FindEventById(table)) KeepStanding(table, *answer);
  KnownRankings::KeepPlayers(table, *answer);
  co_return PlacesOf(*answer);
}

// ---- the songs that brought them ----

// The screen is about a ranking and one of its players, as boards name players.
struct RankedPlayer {
  std::string table;
  LeaderboardPlayer player;

  explicit RankedPlayer(const std::string& about) {
    // The text is a table, a line break and a player: "fair\np7_Ann" gives "fair" and "p7_Ann".
    // Without a line break the whole text is the table and the player is empty; both minimums keep
    // substr from starting past the end, where it would throw.
    const auto end = std::min(about.find('\n'), about.size());
    table = about.substr(0, end);
    player.playerId = about.substr(std::min(end + 1, about.size()));
  }
};

static void OpenSongsOfPlayer(const std::string& table, const BoardPlace& place) {
  if (place.playerId.empty()) return;
  // Id, name, avatar and frame are packed into one text behind the table, which lets TitleOfPlayer
  // and OpenOwnerOf show the player without asking a server. RankedPlayer takes it apart again, so
  // the two must change together.
  Screens::Open("player-songs",
                Key(table, "\n", place.playerId, "_", place.name, "_", place.avatarId, "|", place.frameId));
}
void BoardKind::OpenOwnerOf(const std::string& songs) {
  // Going through PlacesOf gives the page the same cleaned name and the same ids as a row of a
  // board.
  OpenPlayer({}, PlacesOf({RankedPlayer(songs).player}).front());
}
static std::string TitleOfPlayer(const std::string& about) { return RankedPlayer(about).player.Name(); }

static std::string DifficultyOf(const LeaderboardSongPP& song) {
  struct Word {
    const char *text, *color;
  };
  constexpr Word usual[] = {{"EASY", "#23691A"}, {"NORMAL", "#8A5A00"}, {"HARD", "#C02A2A"}};
  const int difficulty = song.GameDifficult();
  // 0, 1 and 2 choose a word from the table; a number outside it, negative ones too, gets the last
  // word instead of reading past the array.
  const bool isUsual = difficulty >= 0 && difficulty < int(std::size(usual));
  const auto [text, color] = isUsual ? usual[difficulty] : Word{"HELL", "#A3229E"};
  return fmt::format("<color={}>{}</color>", color, Translated(text));
}

static std::string DetailsOf(const LeaderboardSongPP& song) {
  // Dividing as double keeps the fraction: 9000 of 12000 is 75. A song without a highest score
  // counts as 0 instead of being divided by zero, and a score above the highest is held at 100
  // below.
  const double whole = song.MaxScore() > 0 ? double(song.score) / song.MaxScore() * 100 : 0;
  const double complete = std::clamp(whole, 0., 100.);
  // A speed that cannot be read as a number is shown as 1.
  const std::string speed = TextUtils::FormatNumber(ReadNumberOr(song.Speed(), 1), "0.##");
  return Translated("{0} - {1}:x{2}", DifficultyOf(song), Translated("Speed"), speed) + "\n" +
         Translated("{0}: {1}", Translated("COMPLETE"), TextUtils::FormatPercent(complete, "F2")) + " PP " +
         Translated("MAX");
}

// The best song counts whole, each next one less.
static BoardPlace PlaceOf(const LeaderboardSongPP& entry, int before) {
  // The place carries the song's id in playerId, and OpenSong reads it from there.
  const std::string id = entry.SongId();
  const SongPtr song = LevelController::ins->songs.GetSongOfAnyMode(id);
  // With a step of 5, the third song has two before it and weighs 100 - 2 * 5 = 90, so 200 points
  // show as 180pp/200pp. Far down the list the weight stops at 0 and does not turn negative.
  const float weight = std::max(100 - float(before) * PlayerPPSystem::GetRankWeightStep(), 0.f);
  return {.rank = before + 1,
          .playerId = id,
          .name = song ? song->songName : TextUtils::NameToShow(id),
          .score = fmt::format("{:.0f}pp/{:.0f}pp", std::ceil(entry.score * weight / 100), entry.score),
          .details = DetailsOf(entry),
          .share = Translated("{0}: {1}", Translated("WEIGHT"), TextUtils::FormatPercent(weight))};
}

static BoardPlaces PlacesOf(const GetPlayerPPLeaderboardResponse& songs) {
  BoardPlaces places;
  // The size before each push is the number of songs ahead, so rank and weight rest on the order
  // in which the server sent them.
  for (auto& song : songs.board) places.push_back(PlaceOf(song, int(places.size())));
  return places;
}

static std::optional<BoardPlaces> KnownSongsOfPlayer(const std::string& about) {
  const RankedPlayer of(about);
  // The same table and player id under which ReadSongsOfPlayer keeps its answer; a change to one
  // must be made to both.
  const auto known = KnownRankings::OfSongs(of.table, of.player.PlayerId());
  return known ? std::optional(PlacesOf(*known)) : std::nullopt;
}

static Answer<std::optional<BoardPlaces>> ReadSongsOfPlayer(std::string about) {
  const RankedPlayer of(about);
  const auto answer = co_await Ask(ApplicationClient::LeaderboardClient().GetPlayerPPLeaderboard,
                                   GetPlayerPPLeaderboardRequest(of.table, of.player.PlayerId()));
  if (!answer) co_return std::nullopt;
  KnownRankings::KeepSongs(of.table, of.player.PlayerId(), *answer);
  co_return PlacesOf(*answer);
}

// One that this game lacks leads nowhere.
static void OpenSong(const std::string&, const BoardPlace& place) {
  const SongPtr song = LevelController::ins->songs.GetSongOfAnyMode(place.playerId);
  if (!song) return;
  // Where songs are chosen, the list opens right away. From another scene one has to go there
  // first, so the screen and the song's name travel along; without a SceneController nothing
  // happens.
  if (Scenes::ActiveName() == SceneController::SCENE_MODE_SELECT) {
    Screens::Open("songs", song->songName);
  } else if (const auto scene = World::The().ActiveScene().Get<SceneController>()) {
    scene->GoTo({SceneController::SCENE_MODE_SELECT, "songs", song->songName});
  }
}

// ---- trophies of battles ----

static std::string TitleOfTrophies(const std::string&) { return Translated("Trophies"); }
static bool HasBattles() { return GameConfig.IS_ENABLE_ONLINE_MODE > 0; }
static int TrophiesOfPlayer(const std::string&) {
  return BattleGameConfiguration::Instance().Player->TotalTrophy();
}

static BoardPlace PlaceOf(const TopPlayer& player, int rank) {
  // The own row is recognised by the id used in battles but handed on with the device's id, so
  // what it opens is asked for under that one.
  const bool isMine = player.playerId == BattleGameConfiguration::PlayerId();
  return {.rank = rank,
          .playerId = isMine ? GamePlayer::CachedDeviceId() : player.playerId,
          .name = TextUtils::NameToShow(player.name),
          .avatarId = player.avatarId,
          .frameId = player.frameId,
          .score = TextUtils::FormatThousands(player.trophy),
          .isMine = isMine};
}

static Answer<std::optional<BoardPlaces>> ReadTrophies(std::string) {
  auto answer = co_await Ask(ApplicationServerHost::Server().GetLeaderBoard);
  if (!answer) co_return std::nullopt;
  // Ranks are counted from the sorted order, not taken from the server. Players with equal
  // trophies keep the order they came in and get different ranks, such as 4 and 5.
  std::ranges::stable_sort(answer->topRank, std::greater(), &TopPlayer::trophy);
  BoardPlaces places;
  for (auto& player : answer->topRank) places.push_back(PlaceOf(player, int(places.size()) + 1));
  co_return places;
}

static Answer<std::optional<GetPlayerRankResponse>> AskTrophyRank() {
  GetPlayerRankRequest request;
  // ReadTrophies lists only the top players, so the player's own rank is a question of its own,
  // asked under the id used in battles.
  request.playerId = BattleGameConfiguration::PlayerId();
  return Ask(ApplicationServerHost::Server().GetPlayerRank, request);
}

// ---- all of them ----

static constexpr BoardKind kinds[] = {
    {"leaderboard", TitleOfMode, IsOnline, ReadMode, BestInMode, OpenPlayer},
    {"song-leaderboard", TitleOfSong, Scores::IsSongLeaderboardEnable, ReadSong, BestInSong, OpenPlayer},
    {"pp-ranking", TitleOfPoints, PlayerPPSystem::IsPPRankingEnabled, ReadPoints,
     PlayerPPSystem::GetWeightedTotalPP, OpenSongsOfPlayer, KnownPoints},
    {"event-leaderboard", TitleOfEvent, IsOnline, ReadEvent, PlayerData::GetEventPoint, OpenPlayer},
    {"trophies", TitleOfTrophies, HasBattles, ReadTrophies, TrophiesOfPlayer, OpenPlayer, nullptr,
     AskTrophyRank},
    {"player-songs", TitleOfPlayer, PlayerPPSystem::IsPPRankingEnabled, ReadSongsOfPlayer, nullptr, OpenSong,
     KnownSongsOfPlayer, nullptr, "No song has brought points yet."},
};

const BoardKind& BoardKind::Of(const std::string& screen) {
  // A name that no row has gets the first row, so the general leaderboard must stay at the top of
  // the table.
  const auto kind = std::ranges::find(kinds, screen, &BoardKind::screen);
  return kind == std::end(kinds) ? kinds[0] : *kind;
}

}  // namespace quorvel
