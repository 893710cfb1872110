// Downloads a bundle into a place on the device, unless it is there already.
#pragma once
#include <filesystem>

#include "core/asks.h"
#include "core/servers/http_results.h"
#include "engine/objects/routine.h"

namespace quorvel {

// Why a file did not come.
enum class NoFile { connection, disk, content };

class AssetClient {
 public:
  // Hands out progress, then how it went; the bytes are in the file only, which stays what it was until a
  // sound one has come whole. With `cachedHours` above 0 a file that is there counts, however old it is. The
  // backup address is asked when the first one fails, or when it takes long and the player wants to change.
  static Routine Download(std::string fileUrl, std::filesystem::path absoluteLocalFilePath, int cachedHours,
                          std::string backupUrl);

  // For those who tell the player: what went wrong when this one was asked for last.
  static NoFile WhyNot(const std::filesystem::path& file);
  // It came whole, but nobody can use it: it goes, so that the next one who asks gets it anew.
  static void Refuse(const std::filesystem::path& file);

  // A server takes long, and there is another one. Letting go of the question takes it back. None: something
  // else is being asked just now.
  using Question = std::shared_ptr<void>;
  static inline Asks<Question(std::function<void()> onYes)> AskToChangeServer{
      "AssetClient::AskToChangeServer"};
};

}  // namespace quorvel
