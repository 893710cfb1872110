#include "functions.h"

#include "core/id_list.h"
#include "core/unique_id.h"
#include "core/values/backup_data.h"
#include "engine/objects/json_tree.h"
#include "memory.h"

namespace backend {

namespace {

using engine::Record;
using quorvel::DateTime;

// ---- what is asked and answered, as far as it matters here ----

struct Done : Record {
  bool success = true;
  std::string id, avatarId, message;
  FIELDS(Done, Record, success, id, avatarId, message)
};

struct Time : Record {
  std::string utcTime;
  std::int64_t utcTimestamp = 0;
  FIELDS(Time, Record, utcTime, utcTimestamp)
};

struct Posted : Record {
  std::string leaderboardKey, userKey;
  double value = 0;
  FIELDS(Posted, Record, leaderboardKey, userKey, value)
};

struct KeptValue : Record {
  std::string data, key;
  int typeCode = 0;
  FIELDS(KeptValue, Record, data, key, typeCode)
};
struct SentParcel : Record {
  std::vector<KeptValue> backupDatas;
  std::string backupDataId;
  FIELDS(SentParcel, Record, backupDatas, backupDataId)
};
struct KeptParcel : Record {
  std::vector<KeptValue> values;  // none once a later parcel has taken them along
  std::string id, deviceId;       // whose it is; nobody's until the first device asks
  FIELDS(KeptParcel, Record, values, id, deviceId)
};
struct KeptParcels : Record {
  std::vector<KeptParcel> parcels;
  std::vector<KeptValue> backupDatas;  // what earlier servers have stored
  FIELDS(KeptParcels, Record, parcels, backupDatas)
};

struct Feedback : Record {
  std::string userId, email, content;
  int type = 0;
  FIELDS(Feedback, Record, userId, email, content, type)
};
struct SentFeedback : Record {
  Feedback feedback;
  FIELDS(SentFeedback, Record, feedback)
};

struct Follower : Record {
  std::string deviceId, email;
  bool success = true, subscribed = false;
  FIELDS(Follower, Record, deviceId, email, success, subscribed)
};

struct Counter : Record {
  std::string bannerId;
  int clicked = 0, viewed = 0;
  FIELDS(Counter, Record, bannerId, clicked, viewed)
};
struct Counters : Record {
  std::string bannerId;  // of a click
  std::vector<Counter> bannerCounters;
  FIELDS(Counters, Record, bannerId, bannerCounters)
};

// ---- small helpers ----

template <class T>
T Read(const Request& request) {
  return engine::FromJson<T>(request.body).value_or(T());
}
Reply Say(const auto& record) { return {.body = engine::ToJson(record)}; }
Reply Refuse(int status, const std::string& why) {
  Done answer;
  answer.success = false;
  answer.message = why;
  return {.status = status, .body = engine::ToJson(answer)};
}

}  // namespace

const Functions::Route Functions::routes[] = {
    {"GET", "/time/now", &Settings::TIME_TOKEN, &Functions::Now},
    {"GET", "/songLeaderboard/leaderboard", &Settings::SONG_LEADERBOARD_TOKEN, &Functions::ReadBoard},
    {"POST", "/songLeaderboard/leaderboard", &Settings::SONG_LEADERBOARD_TOKEN, &Functions::PostToBoard},
    {"POST", "/userAsset/avatar/file", &Settings::USER_ASSET_TOKEN, &Functions::KeepAvatar},
    {"GET", "/avatars/", nullptr, &Functions::ShowAvatar},
    {"POST", "/clientData/backup", &Settings::CLIENT_DATA_TOKEN, &Functions::Backup},
    {"GET", "/clientData/restore", &Settings::CLIENT_DATA_TOKEN, &Functions::Restore},
    {"POST", "/supporter/feedback", &Settings::SUPPORTER_TOKEN, &Functions::KeepFeedback},
    {"POST", "/supporter/follow-us", &Settings::SUPPORTER_TOKEN, &Functions::FollowUs},
    {"POST", "/supporter/subscribe", &Settings::SUPPORTER_TOKEN, &Functions::Subscribe},
    {"POST", "/supporter/unsubscribe", &Settings::SUPPORTER_TOKEN, &Functions::Unsubscribe},
    {"GET", "/supporter/user-information", &Settings::SUPPORTER_TOKEN, &Functions::UserInformation},
    {"GET", "/adsBanners", &Settings::CLIENT_DATA_TOKEN, &Functions::Banners},
    {"POST", "/adsBanners/", &Settings::CLIENT_DATA_TOKEN, &Functions::CountBanners},
    {"GET", "/songEvents/events", &Settings::CLIENT_DATA_TOKEN, &Functions::SongEvents},
    {"GET", "/songEvents/events/", &Settings::CLIENT_DATA_TOKEN, &Functions::SongEvents},
    {"GET", "/songEvents/songs/eventSong", &Settings::CLIENT_DATA_TOKEN, &Functions::SongsOfEvents},
    {"POST", "/matches/exchange", &Settings::CLIENT_DATA_TOKEN, &Functions::Exchange},
    {"POST", "/sharedSongs/count", &Settings::CLIENT_DATA_TOKEN, &Functions::CountSongs},
    {"GET", "/json", nullptr, &Functions::Country},
    {"POST", "/", &Settings::CLIENT_DATA_TOKEN, &Functions::Hosted},
};

Functions::Functions(std::filesystem::path folder, const Content& content, const Settings& settings,
                     const Clock& clock)
    : folder_(std::move(folder)),
      content_(content),
      settings_(settings),
      clock_(clock),
      boards_(folder_ / "boards"),
      battles_(folder_, clock),
      matches_(clock) {}

std::optional<Reply> Functions::Answer(const Request& request) const {
  for (auto& route : routes) {
    const std::string_view path = route.path;
    const bool isMeant = path.ends_with('/') ? request.path.starts_with(path) : request.path == path;
    if (!isMeant || request.method != route.method) continue;
    if (request.body.size() > 4 << 20) return Refuse(413, "too much at once");
    if (route.answer == &Functions::Backup && HasParcel(request)) return Say(Done());
    if (route.token && request.Header("cloudtoken") != settings_.*route.token)
      return Refuse(401, "no access");
    try {
      return (this->*route.answer)(request);
    } catch (const std::exception& error) {
      return Refuse(400, error.what());
    }
  }
  return {};
}

std::string Functions::Asks(const Request& request) const {
  const std::string id = request.Header("playerid");
  return players_.Is(id, request.Header("playersecret")) ? id : "";
}

// ---- the time ----

Reply Functions::Now(const Request&) const {
  const DateTime now = clock_.Now();
  Time time;
  time.utcTime = now.Text("yyyy-MM-ddTHH:mm:ss.fffZ");
  time.utcTimestamp = (now - DateTime(1970, 1, 1)) / std::chrono::seconds(1);
  return Say(time);
}

// ---- boards ----

bool Functions::IsOver(const std::string& boardKey) const {
  const auto end = content_.EndOfEvent(boardKey);
  return end && *end <= clock_.Now();
}

Reply Functions::ReadBoard(const Request& request) const {
  const std::string key = request.Query("leaderboardKey");
  return Say(boards_.Read({.key = key,
                           .deviceId = request.Query("deviceId"),
                           .top = std::atoi(request.Query("top").c_str()),
                           .before = std::atoi(request.Query("before").c_str()),
                           .isOver = IsOver(key)}));
}

Reply Functions::PostToBoard(const Request& request) const {
  const auto post = Read<Posted>(request);
  // On boards of their own, what players enter is named after songs.
  const std::string player = Asks(request);
  const bool isOwn =
      post.leaderboardKey.ends_with("_" + player) || BoardEntry::PosterOf(post.userKey) == player;
  if (player.empty() || !isOwn) return Refuse(401, "who is that?");
  if (IsOver(post.leaderboardKey)) return Refuse(403, "this event has ended");
  const bool isKept = boards_.Post(post.leaderboardKey, post.userKey, post.value);
  return isKept ? Say(Done()) : Refuse(400, "nobody can stand there");
}

// ---- players' pictures ----

Reply Functions::KeepAvatar(const Request& request) const {
  const std::string picture = request.Part("avatar");
  if (!picture.starts_with("\xff\xd8")) return Refuse(415, "that is no JPEG");
  Done answer;
  answer.avatarId = "custom-" + quorvel::NewUniqueId();
  answer.success = engine::WriteFile(folder_ / "avatars" / (answer.avatarId + ".jpeg"), picture);
  return Say(answer);
}

Reply Functions::ShowAvatar(const Request& request) const {
  auto picture =
      engine::ReadFile(FileOf(folder_ / "avatars", request.path.substr(request.path.rfind('/') + 1)));
  return picture ? Reply{.body = std::move(*picture)} : Reply{.status = 404};
}

// ---- backups ----

// A parcel begins with a label: its id, and those of the parcels that have gone into it.
static constexpr const char* label = "Parcel";

static std::vector<std::string> IdsOf(const std::vector<KeptValue>& values) {
  const bool isLabelled = !values.empty() && values.front().key == label;
  return isLabelled ? quorvel::SplitIds(values.front().data) : std::vector<std::string>();
}

static void Add(KeptParcels& kept, std::vector<KeptValue> values) {
  KeptParcel parcel;
  const auto ids = IdsOf(values);
  parcel.id = ids.empty() ? quorvel::NewUniqueId() : ids.front();
  if (ids.empty()) {
    KeptValue about;
    about.key = label;
    about.data = parcel.id;
    about.typeCode = quorvel::TypeCode::Text;
    values.insert(values.begin(), about);
  }
  for (auto& earlier : kept.parcels)
    if (std::ranges::find(ids, earlier.id) != ids.end()) earlier.values.clear();
  parcel.values = std::move(values);
  kept.parcels.push_back(std::move(parcel));
}

static KeptParcels Parcels(const std::filesystem::path& file) {
  auto kept = Remember<KeptParcels>(file);
  if (!kept.backupDatas.empty()) Add(kept, std::exchange(kept.backupDatas, {}));
  return kept;
}

// Whoever sends a parcel again has not heard of its arrival. Any other answer would bring its progress back
// to where it came from, so that this is asked before anything is refused.
bool Functions::HasParcel(const Request& request) const try {
  const auto sent = Read<SentParcel>(request);
  const auto ids = IdsOf(sent.backupDatas);
  if (ids.empty()) return false;
  const auto kept = Remember<KeptParcels>(FileOf(folder_ / "backups", sent.backupDataId));
  return std::ranges::find(kept.parcels, ids.front(), &KeptParcel::id) != kept.parcels.end();
} catch (const std::exception&) {
  return false;
}

Reply Functions::Backup(const Request& request) const {
  const auto sent = Read<SentParcel>(request);
  const auto file = FileOf(folder_ / "backups", sent.backupDataId);
  auto kept = Parcels(file);
  Add(kept, sent.backupDatas);
  return Keep(file, kept) ? Say(Done()) : Refuse(507, "there is no room");
}

// A parcel is for the device that asks first, which may not hear the answer and ask again.
Reply Functions::Restore(const Request& request) const {
  const std::string deviceId = request.Query("deviceId");
  if (deviceId.empty() || deviceId != Asks(request)) return Refuse(401, "who is that?");
  const auto file = FileOf(folder_ / "backups", request.Query("backupDataId"));
  auto kept = Parcels(file);
  SentParcel answer;
  for (auto& parcel : kept.parcels) {
    if (parcel.deviceId.empty()) parcel.deviceId = deviceId;
    if (parcel.deviceId == deviceId)
      answer.backupDatas.insert(answer.backupDatas.end(), parcel.values.begin(), parcel.values.end());
  }
  if (!answer.backupDatas.empty() && !Keep(file, kept)) return Refuse(507, "there is no room");
  return Say(answer);
}

// ---- support ----

Reply Functions::KeepFeedback(const Request& request) const {
  const auto sent = Read<SentFeedback>(request);
  if (sent.feedback.content.empty()) return Refuse(200, "Please input your feedback!");
  Done answer;
  answer.id = quorvel::NewUniqueId();
  answer.success = Keep(folder_ / "feedback" / answer.id, sent.feedback);
  return Say(answer);
}

static Reply Change(const std::filesystem::path& folder, const Request& request, const std::string& player,
                    const auto& change) {
  const auto sent = Read<Follower>(request);
  if (sent.deviceId != player) return Refuse(401, "who is that?");
  const auto file = FileOf(folder / "followers", sent.deviceId);
  auto follower = Remember<Follower>(file);
  change(follower, sent);
  follower.success = Keep(file, follower);
  return Say(follower);
}

Reply Functions::FollowUs(const Request& request) const {
  return Change(folder_, request, Asks(request), [](Follower& follower, const Follower& sent) {
    follower.email = sent.email;
    follower.subscribed = true;
  });
}
Reply Functions::Subscribe(const Request& request) const {
  return Change(folder_, request, Asks(request),
                [](Follower& follower, auto&) { follower.subscribed = true; });
}
Reply Functions::Unsubscribe(const Request& request) const {
  return Change(folder_, request, Asks(request),
                [](Follower& follower, auto&) { follower.subscribed = false; });
}
Reply Functions::UserInformation(const Request& request) const {
  const std::string player = request.Query("deviceId");
  if (player != Asks(request)) return Refuse(401, "who is that?");
  return Say(Remember<Follower>(FileOf(folder_ / "followers", player)));
}

// ---- promotion banners ----

Reply Functions::Banners(const Request& request) const {
  return {.body = content_.Read("/banners.json", request.Header("host")).value_or(R"({"banners": []})")};
}

Reply Functions::CountBanners(const Request& request) const {
  auto sent = Read<Counters>(request);
  if (!sent.bannerId.empty()) {
    Counter click;
    click.bannerId = sent.bannerId;
    click.clicked = 1;
    sent.bannerCounters.push_back(click);
  }
  const auto file = folder_ / "banners";
  auto kept = Remember<Counters>(file);
  for (auto& news : sent.bannerCounters) {
    auto sum = std::ranges::find(kept.bannerCounters, news.bannerId, &Counter::bannerId);
    if (sum == kept.bannerCounters.end()) {
      kept.bannerCounters.push_back(news);
      continue;
    }
    sum->clicked += news.clicked;
    sum->viewed += news.viewed;
  }
  return Keep(file, kept) ? Say(Done()) : Refuse(507, "there is no room");
}

// ---- events with songs ----

static bool IsAskedFor(const engine::JsonValue& event, std::string_view path, DateTime now) {
  const auto end = DateTime::Parse(event["expireDate"].Text());
  const bool isOver = !end || *end <= now;
  if (path.ends_with("/upToDate")) return !isOver;
  return isOver || !path.ends_with("/expired");
}

Reply Functions::SongEvents(const Request& request) const {
  const auto tree = engine::ReadJsonTree(content_.Read("/events.json", request.Header("host")).value_or(""));
  std::string events;
  for (auto& event : tree.root["events"].Items())
    if (IsAskedFor(event, request.path, clock_.Now())) events += (events.empty() ? "" : ",") + event.Json();
  return {.body = R"({"events": [)" + events + "]}"};
}

Reply Functions::SongsOfEvents(const Request& request) const {
  return {.body = content_.Read("/event-songs.json", request.Header("host")).value_or(R"({"songs": []})")};
}

// ---- where the player is ----

Reply Functions::Country(const Request&) const {
  return {.body = R"({"status": "success", "countryCode": "GB"})"};
}

// ---- battles and friends ----

Reply Functions::Hosted(const Request& request) const {
  const auto asked = engine::ReadJsonTree(request.body);
  if (!asked.fault.empty()) return Refuse(400, asked.fault);
  auto answer = battles_.Answer(std::string_view(request.path).substr(1), asked.root["data"], Asks(request));
  if (!answer) return Refuse(404, "there is no such function");
  quorvel::FirebaseApiResponse envelope;
  envelope.result = std::move(*answer);
  return Say(envelope);
}

Reply Functions::CountSongs(const Request& request) const {
  const auto said = Read<quorvel::SongOpinion>(request);
  if (!said.OnlyAsks() && (said.playerId.empty() || said.playerId != Asks(request)))
    return Refuse(401, "who is that?");
  return Say(battles_.Count(said));
}

// Many of them come every second.
Reply Functions::Exchange(const Request& request) const {
  constexpr std::size_t longest = 16 << 10;
  if (request.body.size() > longest) return Refuse(413, "too much at once");
  const auto said = Read<quorvel::LiveState>(request);
  if (said.playerId != Asks(request)) return Refuse(401, "who is that?");
  auto answer = matches_.Exchange(said);
  if (said.battle.gameId.empty()) answer.friendInvitations = battles_.FriendInvitations(said.playerId);
  return Say(answer);
}

}  // namespace backend
