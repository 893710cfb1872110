#include "settings.h"

#include "core/date_time.h"
#include "core/unique_id.h"
#include "memory.h"

namespace backend {

Settings Settings::Remembered(const std::filesystem::path& file) {
  auto settings = Remember<Settings>(file);
  for (auto token : {&Settings::CLIENT_DATA_TOKEN, &Settings::SUPPORTER_TOKEN, &Settings::TIME_TOKEN,
                     &Settings::SONG_LEADERBOARD_TOKEN, &Settings::USER_ASSET_TOKEN})
    if ((settings.*token).empty()) settings.*token = quorvel::NewUniqueId();
  if (settings.firstDay.empty()) settings.firstDay = quorvel::DateTime::UtcNow().Text("yyyy-MM-dd");
  return settings;
}

void Settings::MoveTo(const std::string& url) {
  for (auto host :
       {&Settings::CLOUD_FUNCTIONS_URL, &Settings::TIME_FUNCTION_URL, &Settings::REST_BACKUP_URL,
        &Settings::LEADERBOARD_FUNCTIONS_URL, &Settings::USER_CONTENT_URL, &Settings::GEO_COUNTRY_URL})
    this->*host = url;
  SONG_DATA_URL = url + "/SongData";
}

}  // namespace backend
