// Any text as what a server answers, to whatever it was asked.
#include <unistd.h>

#include "ads/banner_data.h"
#include "core/date_time.h"
#include "core/servers/leaderboard_records.h"
#include "core/values/kept_values.h"
#include "engine/objects/json_tree.h"
#include "engine/objects/log.h"
#include "engine/objects/world.h"
#include "online/client/application_server_records.h"

using namespace quorvel;

template <class Response>
static Response Read(const std::string& text) try {
  return FromJson<Response>(text).value_or(Response());
} catch (const std::exception&) {
  return {};
}

extern "C" int LLVMFuzzerTestOneInput(const std::uint8_t* data, std::size_t size) {
  static Preferences preferences(std::filesystem::temp_directory_path() /
                                 ("quorvel-fuzz-" + std::to_string(getpid())));
  const std::string text(reinterpret_cast<const char*>(data), size);
  LogCapture quiet;
  World world;
  for (auto& place : Read<GetLeaderboardResponse>(text).board)
    (void)(place.PlayerId() + place.Name() + place.AvatarId() + place.FrameId()),
        (void)place.EventRankReward();
  for (auto& song : Read<GetPlayerPPLeaderboardResponse>(text).board)
    (void)(song.SongId() + song.Speed()), (void)(song.GameDifficult() + song.MaxScore() / 2);
  for (auto& row : Read<GetPlayerInfoResponse>(text).board) row.ReadUserKey(), (void)row.UserKey();
  for (auto& entry : Read<RestoreDataResponse>(text).backupDatas) entry.Restore();
  for (auto& event : Read<GetEventResponse>(text).ModeGameEvents())
    (void)event.Published(), (void)event.GetCurrentSongEvent().Rewards();
  for (auto& song : Read<GetCloudSongsResponse>(text).songs)
    (void)(song.GetChartPath(Difficulty::normal) + song.GetInstPath() + song.GetVoicesPath());
  (void)DateTime::Parse(Read<GetServerTimeResponse>(text).utcTime, "yyyy-MM-ddTHH:mm:ss.fffZ");
  (void)Read<CloudAdsBannerCollection>(text);
  (void)Read<BannerDataList>(text);
  (void)Read<UploadAvatarResponse>(text);
  (void)Read<SendFeedbackResponse>(text);
  (void)Read<GetUserInformationResponse>(text);
  (void)ReadJsonTree(text).root["countryCode"].Text();
  preferences.DeleteAll();
  return 0;
}
