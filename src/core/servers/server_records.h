// What our servers are sent, and what they answer. Names and order of the fields are theirs.
#pragma once
#include "core/date_time.h"
#include "core/values/backup_data.h"
#include "core/values/game_player.h"
#include "engine/media/pictures.h"

namespace quorvel {

struct ExtendedRequest : Record {  // says who asks
  std::string deviceId = GamePlayer::CachedDeviceId(), gamePackageId = GamePlayer::GamePackageId();
  std::string os = "android";

  FIELDS(ExtendedRequest, Record, deviceId, gamePackageId, os)
};

// An answer that says no more than that it has come.
struct Arrived : Record {
  FIELDS(Arrived, Record)
};
// Where it is all that a server says, a question that was not a success has failed.
struct GeneralResponse : Record {
  bool success = false;

  FIELDS(GeneralResponse, Record, success)
};

// ---- the time ----

struct GetServerTimeResponse : Record {
  std::string utcTime;  // 2026-12-24T18:00:00.000Z
  std::int64_t utcTimestamp = 0;

  FIELDS(GetServerTimeResponse, Record, utcTime, utcTimestamp)
};

// ---- backups ----

struct BackupDataCollection : ExtendedRequest {
  std::vector<BackupData> backupDatas;
  std::string backupDataId;

  FIELDS(BackupDataCollection, ExtendedRequest, backupDatas, backupDataId)
};
struct RestoreDataResponse : Record {
  std::vector<BackupData> backupDatas;

  FIELDS(RestoreDataResponse, Record, backupDatas)
};

// ---- players' pictures ----

struct UploadAvatarRequest {  // a form, no record
  std::string deviceId = GamePlayer::CachedDeviceId();
  std::string fileName;
  Bitmap picture;
};
struct UploadAvatarResponse : GeneralResponse {
  std::string avatarId;

  FIELDS(UploadAvatarResponse, GeneralResponse, avatarId)
};

// ---- support ----

struct Feedback : Record {
  std::string userId = GamePlayer::CachedDeviceId();
  int type = 0;  // 0 others, 1 a fault, 2 a wish
  std::string gamePackageId = GamePlayer::GamePackageId(), email, content;

  FIELDS(Feedback, Record, userId, type, gamePackageId, email, content)
};
struct SendFeedbackRequest : Record {
  Feedback feedback;

  FIELDS(SendFeedbackRequest, Record, feedback)
};
struct SendFeedbackResponse : GeneralResponse {
  std::string id, message;  // why it was refused

  FIELDS(SendFeedbackResponse, GeneralResponse, id, message)
};

struct FollowUsRequest : ExtendedRequest {
  std::string email;

  FIELDS(FollowUsRequest, ExtendedRequest, email)
};
struct FollowUsResponse : GeneralResponse {
  bool subscribed = false;

  FIELDS(FollowUsResponse, GeneralResponse, subscribed)
};
struct GetUserInformationResponse : Record {
  std::string email;
  bool subscribed = false;

  FIELDS(GetUserInformationResponse, Record, email, subscribed)
};

// ---- our own promotion banners ----

struct RawCloudAdsBanner : Record {
  std::string id, adsId, text, url, bgUrl, imageUrl;
  std::vector<std::string> gamePackageIds;
  std::string gameVersion, screenId, screenName;
  int screenType = 0;
  std::string description;

  FIELDS(RawCloudAdsBanner, Record, id, adsId, text, url, bgUrl, imageUrl, gamePackageIds, gameVersion,
         screenId, screenName, screenType, description)
};
struct CloudAdsBannerCollection : Record {
  std::vector<RawCloudAdsBanner> banners;
  std::vector<std::string> bannerOrders;
  std::string savedDate = DateTime::Now().Text("MM/dd/yyyy HH:mm:ss");  // unless the server says another

  FIELDS(CloudAdsBannerCollection, Record, banners, bannerOrders, savedDate)
};

struct BannerCounter : Record {
  std::string bannerId;
  int clicked = 0, viewed = 0;

  FIELDS(BannerCounter, Record, bannerId, clicked, viewed)
};
struct AdsBannerEventRequest : ExtendedRequest {
  std::vector<BannerCounter> bannerCounters;

  FIELDS(AdsBannerEventRequest, ExtendedRequest, bannerCounters)
};
struct OnAdsBannerClickedRequest : ExtendedRequest {
  std::string bannerId;
  std::vector<BannerCounter> bannerCounters;

  FIELDS(OnAdsBannerClickedRequest, ExtendedRequest, bannerId, bannerCounters)
};
struct OnAdsBannerViewedRequest : ExtendedRequest {
  std::string rawBannerIds;
  std::vector<BannerCounter> bannerCounters;

  FIELDS(OnAdsBannerViewedRequest, ExtendedRequest, rawBannerIds, bannerCounters)
};

}  // namespace quorvel
