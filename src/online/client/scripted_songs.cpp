// What the scripted server has of songs that players share: ours, with the names of friends on them.
#include "catalogue/level_controller.h"
#include "core/texts/text_utils.h"
#include "core/time/time_helper.h"
#include "online/client/public_file.h"
#include "online/client/scripted_server.h"

namespace quorvel {

std::string ScriptedServer::HostOfFiles() {
  const std::string& host = GameConfig.USER_CONTENT_URL;
  return host.empty() ? "http://127.0.0.1:4711" : host;  // where tools/serve begins, unless it is told more
}

static std::string FileOf(const std::string& song, const std::string& file) {
  return ScriptedServer::HostOfFiles() + "/songs/" + song + "/Level/" + song + file;
}

// One has no voices, one only a hard chart, one a stage and a singer that no game has.
static CloudSong SharedBy(const Friend& owner, const Song& song, int place) {
  CloudSong shared;
  shared.identifier = shared.songId = "shared-" + song.id;
  shared.owner = owner.name + "@friends.example";
  shared.playerId = owner.friendId;
  shared.songName = song.songName;
  shared.like = (place * 37 + 11) % 90;
  shared.dislike = place * 7 % 12;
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
    shared.stage.assetBundleUrl = ScriptedServer::HostOfFiles() + "/maps/closing-time";
    shared.character.characterId = "guest";
    shared.character.assetBundleUrl = ScriptedServer::HostOfFiles() + "/singers/guest";
  }
  return shared;
}

static std::vector<CloudSong> AllShared() {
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
  int left = filter.pageIndex * filter.pageSize;
  for (auto& song : songs) {
    if (TextUtils::ToSearchable(song.songName).find(wanted) == std::string::npos || left-- > 0) continue;
    if (int(answer.songs.size()) < filter.pageSize) answer.songs.push_back(song);
  }
  return answer;
}

template <class Song>
static std::vector<Song> MostLiked(std::vector<Song> songs) {
  std::ranges::stable_sort(songs, std::greater(), &CloudSong::like);
  return songs;
}

static Routine Fetch(std::string url, std::string path, ThenTake<std::string> onSuccess, Then onFailed) {
  const auto text = co_await FetchPublicFile(url, path);
  text ? onSuccess(*text) : onFailed();
}

void ScriptedServer::HaveSongs() {
  auto all = AllShared;
  auto find = [all](const std::string& songId) {
    const auto songs = all();
    const auto found = std::ranges::find(songs, songId, &CloudSong::songId);
    return found == songs.end() ? CloudSong() : *found;
  };
  GetCloudSongs.Answer([all](const GetCloudSongsRequest& request) { return Page(all(), request.filter); });
  GetNewestCloudSongs.Answer([all] {
    GetNewestCloudSongsResponse answer;
    answer.songs = all();
    std::ranges::reverse(answer.songs);
    return answer;
  });
  GetHottestCloudSongs.Answer([all] {
    GetHottestCloudSongsResponse answer;
    answer.songs = MostLiked(all());
    return answer;
  });
  GetTrendingCloudSongs.Answer([all] {
    GetTrendingCloudSongsResponse answer;
    for (auto& song : all()) {
      TrendingCloudSong& trending = answer.songs.emplace_back();
      static_cast<CloudSong&>(trending) = song;
      trending.totalPlayed = song.like * 13;
    }
    answer.songs = MostLiked(std::move(answer.songs));
    return answer;
  });
  GetFavoriteCloudSongs.Answer([all](const GetFavoriteCloudSongsRequest& request) {
    GetFavoriteCloudSongsResponse answer;
    for (auto& song : all())
      if (std::ranges::find(request.identifiers, song.identifier) != request.identifiers.end())
        answer.songs.push_back(song);
    return answer;
  });
  LikeSong.Answer([find](const LikeSongRequest& request) {
    const CloudSong song = find(request.songId);
    LikeSongResponse answer;
    answer.identifier = song.identifier;
    answer.like = song.like + 1;
    return answer;
  });
  DislikeSong.Answer([find](const DislikeSongRequest& request) {
    const CloudSong song = find(request.songId);
    DislikeSongResponse answer;
    answer.identifier = song.identifier;
    answer.dislike = song.dislike + 1;
    return answer;
  });
  DownloadPublicFile.answer = [](const std::string& url, const std::string& path, const auto& onSuccess,
                                 const Then& onFailed) {
    ApplicationServerHost::Instance().Run(Fetch(url, path, onSuccess, onFailed));
  };
}

// ---- some of them for a few days, with prizes ----

static std::vector<CloudSong> SongsOfTheFair() {
  auto songs = AllShared();
  std::erase_if(songs, [](auto& song) { return song.normalUrl.empty(); });  // events are sung on normal
  songs.resize(std::min<std::size_t>(songs.size(), 3));
  return songs;
}

static RawEvent Fair(const SongCharacter& prize) {
  const char* day = "yyyy-MM-dd HH:mm:ss";
  RawEvent fair;
  fair.eventId = "fair";
  fair.type = GameEvent::ModeEvent;
  fair.title = "Lantern Fair";
  fair.backgroundUrl = ScriptedServer::HostOfFiles() + "/pictures/lamps.png";
  fair.publishDate = (TimeHelper::GetNow() - std::chrono::days(1)).Text(day);
  fair.expireDate = (TimeHelper::GetNow() + std::chrono::days(5)).Text(day);
  for (auto& song : SongsOfTheFair()) {
    SongEvent& row = fair.songs.emplace_back();
    row.identifier = song.identifier;
    row.songId = song.songId;
    row.songName = song.songName;
    row.coin = 30 + 10 * int(fair.songs.size());
  }
  if (!fair.songs.empty()) fair.songs.back().rewardCharacter = prize;
  return fair;
}

void ScriptedServer::HaveEvent() {
  auto events = [] {
    GetEventResponse answer;
    answer.events = {Fair(Prize())};
    return answer;
  };
  EventServer.GetUpToDateEvents.Answer(events);
  EventServer.GetAllEvents.Answer(events);
  EventServer.GetSongEvents.Answer([](const GetEventSongsRequest& request) {
    GetEventSongsResponse answer;
    answer.songs = Page(SongsOfTheFair(), request.filter).songs;
    return answer;
  });
}

}  // namespace quorvel
