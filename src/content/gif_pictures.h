// The animated pictures of singers that players have made. An address of the web is fetched once. One that
// begins with "file://" names a copy of what the player has picked on this device: no file is ever opened
// because a description says so. All others come with the game.
#pragma once
#include <filesystem>
#include <map>
#include <memory>
#include <string>
#include <vector>

#include "core/quorvel.h"
#include "engine/draw/picture.h"
#include "engine/objects/routine.h"

namespace quorvel {

struct GifPicture {
  std::shared_ptr<const std::string> file;
  PicturePtr first;  // at hand, so that a pose is seen at once
  float length = 0;  // seconds of one round
  std::size_t Memory() const { return file->size() + std::size_t(first->size.x * first->size.y) * 4; }
};
using GifPicturePtr = std::shared_ptr<const GifPicture>;

enum class PictureKind { animated, still };  // a pose, or a face on the health bar

struct GifPictures {
  // What players are told of one that cannot be shown, in English; empty: all is well.
  using Fault = std::string;
  struct Loaded {
    GifPicturePtr picture;
    Fault fault;
  };

  static Answer<std::map<std::string, Loaded>> Load(std::vector<std::string> urls);  // what is on this device
  static Answer<Fault> Fetch(std::string url);  // from the web, unless it is here
  // What the player has picked. Its address is GalleryUtils::AddressOf that file.
  static Answer<Fault> Copy(std::filesystem::path file, PictureKind kind);
  static bool IsKept(const std::string& url);
  static bool CanBeFetched(const std::string& url);  // again, when it has been deleted
  static void Delete(const std::string& url);

  // The same for still ones. None: it is not here.
  static Answer<PicturePtr> LoadIcon(std::string url);
  static Answer<PicturePtr> FetchIcon(std::string url);
};

// A picture may hold up to three faces side by side: usually, losing, winning.
struct GifFaces {
  explicit GifFaces(const PicturePtr& picture);
  PicturePtr icon, iconDie, iconFull;
};

}  // namespace quorvel
