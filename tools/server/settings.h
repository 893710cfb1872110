// How a game finds these servers: it reads this from servers.json beside its content. The names are those of
// its configuration.
#pragma once
#include <filesystem>

#include "engine/objects/reflect.h"

namespace backend {

struct Settings : engine::Record {
  int IS_ENABLE_ONLINE_MODE = 1;  // battles are fought here, too
  int IS_CALL_API_REQUEST = 1,
      IS_USE_BACKUP_SERVER = 1;  // where the banners of the older service lie as a file
  std::string CLOUD_FUNCTIONS_URL, TIME_FUNCTION_URL, LEADERBOARD_FUNCTIONS_URL, USER_CONTENT_URL;
  std::string GEO_COUNTRY_URL, REST_BACKUP_URL, SONG_DATA_URL;
  std::string CLIENT_DATA_TOKEN, SUPPORTER_TOKEN, TIME_TOKEN, SONG_LEADERBOARD_TOKEN, USER_ASSET_TOKEN;
  std::string firstDay;  // of these servers; games pass over it

  FIELDS(Settings, engine::Record, IS_ENABLE_ONLINE_MODE, IS_CALL_API_REQUEST, IS_USE_BACKUP_SERVER,
         CLOUD_FUNCTIONS_URL, TIME_FUNCTION_URL, LEADERBOARD_FUNCTIONS_URL, USER_CONTENT_URL, GEO_COUNTRY_URL,
         REST_BACKUP_URL, SONG_DATA_URL, CLIENT_DATA_TOKEN, SUPPORTER_TOKEN, TIME_TOKEN,
         SONG_LEADERBOARD_TOKEN, USER_ASSET_TOKEN, firstDay)

  // Tokens and the first day stay what they were when the servers first started.
  static Settings Remembered(const std::filesystem::path& file);
  void MoveTo(const std::string& url);
};

}  // namespace backend
