// A singer of animated pictures, as players describe it: one picture for each pose. The file is theirs, and
// earlier versions read it, too: its keys stay as they are.
//
//   {"id": "sparky", "animations": [{"name": "Idle", "url": "https://pictures.example/dance.gif"},
//                                   {"name": "Sing0", "url": "file:///home/ann/left.gif", "scale": 1.2}]}
#pragma once
#include <optional>

#include "content/cloud_asset.h"
#include "engine/objects/routine.h"
#include "engine/objects/shapes.h"

namespace quorvel {

struct GifAnimation : Record, ICloudAsset {
  std::string name;  // what a singer is asked for: "Idle", "Sing3", "MissNote0" … (stage/character.h)
  std::string url;   // as GifPictures know it; empty: this pose is never seen
  float speed = 1, scale = 1, xOffset = 0, yOffset = 0;

  const std::string& Id() const override { return name; }
  const std::string& CloudAssetUrl() const override { return url; }
  void SetCloudAssetUrl(const std::string& to) override { url = to; }

  FIELDS(GifAnimation, Record, name, url, speed, scale, xOffset, yOffset)
};

struct CharacterGifData : Record {
  std::string id;  // its name, and that of its file
  std::vector<GifAnimation> animations;
  std::vector<float> footPosition;  // x, y: what stands on the floor
  std::string health_icon_url;      // one to three faces side by side
  std::string health_icon_die_url;
  bool is_boyfriend = false;                       // it looks as the player's side does
  std::vector<int> healthbar_colors, miss_colors;  // red, green, blue, from 0 to 255
  std::vector<float> camera_position;              // x, y: what the camera looks at
  float sing_duration = 0, scale = 0;              // 0: as usual
  float speed = 1;                                 // of all its pictures
  int danceEveryNumBeats = 2;

  // A held note is sung in the pose of a short one, unless it has a picture of its own.
  const GifAnimation* FindAnimation(const std::string& name) const;
  bool isGFOnly() const;  // it does not sing, so it can only be a companion
  Vec2 FootPosition() const;
  static std::optional<Color> ColorOf(const std::vector<int>& parts);  // none: three of them make a colour

  // ---- its pictures ----
  Routine Download() const;  // those that are missing here and can be had
  bool IsDownloaded() const;
  void DeleteCachedGifs(const std::vector<CharacterGifData>& but) const;  // which still need some of them

  // ---- its file ----
  static bool IsId(const std::string& id);  // that can be a file, and stand in a list
  static std::optional<CharacterGifData> Read(const std::string& json);  // none, with a line in the log
  static std::optional<CharacterGifData> LoadById(const std::string& id);
  std::string ToJson() const;
  bool Save() const;

  FIELDS(CharacterGifData, Record, id, animations, footPosition, health_icon_url, health_icon_die_url,
         is_boyfriend, healthbar_colors, miss_colors, camera_position, sing_duration, scale, speed,
         danceEveryNumBeats)
};

}  // namespace quorvel
