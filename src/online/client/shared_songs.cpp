/*
 * Answers the questions about shared songs out of the game's own catalogue, dressed up with
 * owners, likes and file addresses. AllShared makes the songs, Counted adds what CountSongs
 * reports, and small functions then page, sort or filter them into each kind of response. Likes,
 * dislikes and plays travel the other way, as a SongOpinion handed to the same CountSongs. The
 * last part offers up to three of these songs as an event that is running whenever it is asked
 * for.
 */
#include "online/client/shared_songs.h"

#include "catalogue/level_controller.h"
#include "core/texts/text_utils.h"
#include "core/time/time_helper.h"
#include "online/client/friend_book.h"
#include "online/client/public_file.h"

namespace quorvel {

std::string HostOfSharedFiles() {
  const std::string& host = GameConfig.USER_CONTENT_URL;
  return host.empty() ? "http://127.0.0.1:4711" : host;  // where tools/serve begins, unless it is told more
}

// For a song "tide" and "-hard.json" this gives the host followed by
// /songs/tide/Level/tide-hard.json.
static std::string FileOf(const std::string& song, const std::string& file) {
  return HostOfSharedFiles() + "/songs/" + song + "/Level/" + song + file;
}

// One has no voices, one only a hard chart, one a stage and a singer that no game has.
static CloudSong SharedBy(const Friend& owner, const Song& song, int place) {
  CloudSong shared;
  shared.identifier = shared.songId = "shared-" + song.id;
  shared.owner = owner.name + "@friends.example";
  shared.playerId = owner.friendId;
  shared.songName = song.songName;
  // Likes and dislikes follow from the place alone, so they are the same at each call. Place 3 has
  // (111 + 11) % 90 = 32 likes and 21 % 12 = 9 dislikes.
  shared.like = (place * 37 + 11) % 90;
  shared.dislike = place * 7 % 12;
  // The remainders spread the odd cases over the list: places 3, 8 and 13 have only the hard
  // chart, 2, 6 and 10 no voices, 1, 6 and 11 the foreign stage and singer. Place 6 is thus two of
  // them at once.
  if (place % 5 != 3) shared.easyUrl = FileOf(song.id, "-easy.json");
  if (place % 5 != 3) shared.normalUrl = FileOf(song.id, ".json");
  shared.hardUrl = FileOf(song.id, "-hard.json");
  shared.audioUrl = FileOf(song.id, "_Inst.ogg");
  if (place % 4 != 2) shared.voiceUrl = FileOf(song.id, "_Voices.ogg");
  shared.character.avatarUrl = "characters/pip/icon.neutral";
  shared.opponent.avatarUrl = "characters/skipper/icon.neutral";
  shared.girlFriend.avatarUrl = "characters/miri/icon.neutral";
  shared.stage.avatarUrl = "ui/covers/" + song.weekId;
  if (place % 5 == 1) {
    shared.stage.stageId = "closing-time";
    shared.stage.assetBundleUrl = HostOfSharedFiles() + "/maps/closing-time";
    shared.character.characterId = "guest";
    shared.character.assetBundleUrl = HostOfSharedFiles() + "/singers/guest";
  }
  return shared;
}

static std::vector<CloudSong> AllShared() {
  // Owners take turns: with four people, place 5 belongs to people[1]. Before there is a
  // LevelController the list is empty.
  const auto people = FriendBook::Some(4);
  std::vector<CloudSong> songs;
  if (!LevelController::ins) return songs;
  for (auto& song : SongData::SongsOf(LevelController::ins->songData)) {
    const int place = int(songs.size());
    songs.push_back(SharedBy(people[std::size_t(place) % people.size()], *song, place));
  }
  return songs;
}

static GetCloudSongsResponse Page(const std::vector<CloudSong>& songs, const RequestFilter& filter) {
  GetCloudSongsResponse answer;
  const std::string wanted = TextUtils::ToSearchable(filter.keyword);
  // How many matching songs to skip: page 2 of size 10 passes over the first 20 matches.
  int left = filter.pageIndex * filter.pageSize;
  for (auto& song : songs) {
    // The order of the two tests matters. A song that does not match ends the test early and does
    // not use up a skip, so pages are counted in matches. An empty search text is found in each
    // name, which lists them all.
    if (TextUtils::ToSearchable(song.songName).find(wanted) == std::string::npos || left-- > 0) continue;
    if (int(answer.songs.size()) < filter.pageSize) answer.songs.push_back(song);
  }
  return answer;
}

template <class Song>
static std::vector<Song> MostLiked(std::vector<Song> songs) {
  // The list came by value, so the caller's stays as it was. Songs with equal likes keep their
  // order.
  std::ranges::stable_sort(songs, std::greater(), &CloudSong::like);
  return songs;
}

// The parameters are values, not references, because the coroutine still needs them after
// co_await, when the caller's own may be gone.
static Routine Fetch(std::string url, std::string path, ThenTake<std::string> onSuccess, Then onFailed) {
  const auto text = co_await FetchPublicFile(url, path);
  text ? onSuccess(*text) : onFailed();
}

// Counts are added to the made-up numbers, matched by songId. A song with 32 likes that five
// players liked shows 37, and one that nobody counted keeps its 32.
static std::vector<CloudSong> Counted(const SongCounts& counts) {
  auto songs = AllShared();
  for (auto& song : songs)
    for (auto& count : counts.songs)
      if (count.songId == song.songId) {
        song.like += count.like;
        song.dislike += count.dislike;
      }
  return songs;
}

static GetTrendingCloudSongsResponse Trending(const SongCounts& counts) {
  GetTrendingCloudSongsResponse answer;
  for (auto& song : Counted(counts)) {
    TrendingCloudSong& trending = answer.songs.emplace_back();
    static_cast<CloudSong&>(trending) = song;
    // Each like stands for 13 plays, counted likes included, and the counted plays come on top: 37
    // likes and 4 plays give 481 + 4 = 485.
    trending.totalPlayed = song.like * 13;
    for (auto& count : counts.songs)
      if (count.songId == song.songId) trending.totalPlayed += count.played;
  }
  std::ranges::stable_sort(answer.songs, std::greater(), &TrendingCloudSong::totalPlayed);
  return answer;
}

template <class Response>
static Response Listing(std::vector<CloudSong> songs) {
  Response answer;
  answer.songs = std::move(songs);
  return answer;
}

static GetFavoriteCloudSongsResponse Favorites(const GetFavoriteCloudSongsRequest& request,
                                               std::vector<CloudSong> songs) {
  // The result keeps the order of the catalogue, not that of the request, and identifiers that
  // match no song are passed over.
  std::erase_if(songs, [&](auto& song) {
    return std::ranges::find(request.identifiers, song.identifier) == request.identifiers.end();
  });
  return Listing<GetFavoriteCloudSongsResponse>(std::move(songs));
}

// Each list is made of what the counts are then.
template <class Response, class... Args>
static void List(ServerCall<Response(Args...)>& question, const CountSongs& count, auto make) {
  // An empty SongOpinion fetches the counts without changing them; make then gets them together
  // with what was asked. Everything is captured by copy, since the answer is called long after
  // List has returned. If counting fails, so does the question.
  question.answer = [=](const Args&... asked, const ThenTake<Response>& onSuccess, const Then& onFailed) {
    count(
        {}, [=](const SongCounts& now) { onSuccess(make(now, asked...)); }, onFailed);
  };
}

void ShareSongs(IApplicationServer& server, CountSongs count) {
  List(server.GetCloudSongs, count,
       [](auto& counts, auto& request) { return Page(Counted(counts), request.filter); });
  List(server.GetNewestCloudSongs, count, [](auto& counts) {
    auto songs = Counted(counts);
    // The later a song stands in the catalogue, the newer it counts.
    std::ranges::reverse(songs);
    return Listing<GetNewestCloudSongsResponse>(std::move(songs));
  });
  List(server.GetHottestCloudSongs, count,
       [](auto& counts) { return Listing<GetHottestCloudSongsResponse>(MostLiked(Counted(counts))); });
  List(server.GetTrendingCloudSongs, count, Trending);
  List(server.GetFavoriteCloudSongs, count,
       [](auto& counts, auto& request) { return Favorites(request, Counted(counts)); });

  // An opinion is answered with what all think then.
  const auto tell = [count](auto& question, int SongOpinion::*opinion, auto make) {
    // The member pointer chooses which count of the opinion becomes 1, so liking and disliking
    // share this code.
    question.answer = [=](const auto& request, const auto& onSuccess, const Then& onFailed) {
      SongOpinion said;
      said.playerId = BattleGameConfiguration::PlayerId();  // the request names the song's owner
      said.songId = request.songId;
      said.*opinion = 1;
      count(
          said,
          [=, id = request.songId](const SongCounts& counts) {
            // The songs are made again from the counts that came back, so the reply carries the
            // new total and not the one from before. An id that is not in the catalogue fails
            // here, after its opinion was already sent.
            const auto songs = Counted(counts);
            const auto song = std::ranges::find(songs, id, &CloudSong::songId);
            song == songs.end() ? onFailed() : onSuccess(make(*song));
          },
          onFailed);
    };
  };
  tell(server.LikeSong, &SongOpinion::like, [](const CloudSong& song) {
    LikeSongResponse answer;
    answer.identifier = song.identifier;
    answer.like = song.like;
    return answer;
  });
  tell(server.DislikeSong, &SongOpinion::dislike, [](const CloudSong& song) {
    DislikeSongResponse answer;
    answer.identifier = song.identifier;
    answer.dislike = song.dislike;
    return answer;
  });
  server.OnPlayedCloudSong.answer = [count](const PlayedCloudSongRequest& request) {
    SongOpinion sung;
    sung.playerId = BattleGameConfiguration::PlayerId();
    sung.songId = request.songId;
    sung.played = 1;
    // Nobody waits for the outcome of a reported play, so both callbacks are empty.
    count(
        sung, [](auto&) {}, [] {});
  };
  server.DownloadPublicFile.answer = [](const std::string& url, const std::string& path,
                                        const auto& onSuccess, const Then& onFailed) {
    ApplicationServerHost::Instance().Run(Fetch(url, path, onSuccess, onFailed));
  };
}

// ---- some of them for a few days, with prizes ----

static std::vector<CloudSong> SongsOfTheFair() {
  auto songs = AllShared();
  std::erase_if(songs, [](auto& song) { return song.normalUrl.empty(); });  // events are sung on normal
  // The minimum keeps resize from filling a shorter list up with blank songs.
  songs.resize(std::min<std::size_t>(songs.size(), 3));
  return songs;
}

static RawEvent Fair(const SongCharacter& prize) {
  const char* day = "yyyy-MM-dd HH:mm:ss";
  RawEvent fair;
  fair.eventId = "fair";
  fair.type = GameEvent::ModeEvent;
  fair.title = "Lantern Fair";
  fair.backgroundUrl = HostOfSharedFiles() + "/pictures/lamps.png";
  // Both dates are reckoned from now, so the fair began a day ago and has five days left whenever
  // it is built. They are written as text because GameEvent parses them from text.
  fair.publishDate = (TimeHelper::GetNow() - std::chrono::days(1)).Text(day);
  fair.expireDate = (TimeHelper::GetNow() + std::chrono::days(5)).Text(day);
  for (auto& song : SongsOfTheFair()) {
    SongEvent& row = fair.songs.emplace_back();
    row.identifier = song.identifier;
    row.songId = song.songId;
    row.songName = song.songName;
    // The row was added already, so the size counts it: the songs earn 40, 50 and 60 coins.
    row.coin = 30 + 10 * int(fair.songs.size());
  }
  // Only the last song brings the character, and back() needs a list that is not empty.
  if (!fair.songs.empty()) fair.songs.back().rewardCharacter = prize;
  return fair;
}

void ShareSongsInAnEvent(IEventServer& server, const SongCharacter& prize) {
  // A function rather than a finished answer, so that the dates and songs can be those of the
  // moment of asking.
  const auto events = [prize] {
    GetEventResponse answer;
    answer.events = {Fair(prize)};
    return answer;
  };
  server.GetUpToDateEvents.Answer(events);
  server.GetAllEvents.Answer(events);
  server.GetSongEvents.Answer([](const GetEventSongsRequest& request) {
    // Paged by the same rules as the shared songs, but without asking for counts: likes here are
    // the made-up ones.
    return Listing<GetEventSongsResponse>(Page(SongsOfTheFair(), request.filter).songs);
  });
}

}  // namespace quorvel
