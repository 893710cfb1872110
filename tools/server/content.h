// What the servers hand out: the files of a folder. A .json may speak of them: {server} is their address, and
// {day+3} the third day after their first one.
#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "core/date_time.h"

namespace backend {

class Content {
 public:
  Content(std::filesystem::path folder, quorvel::DateTime firstDay)
      : folder_(std::move(folder)), firstDay_(firstDay) {}

  // None for what is not there, or would lead out of the folder. The host is what the servers are called.
  std::optional<std::string> Read(const std::string& path, const std::string& host) const;
  // When the event of a board ends; none for all other boards.
  std::optional<quorvel::DateTime> EndOfEvent(const std::string& boardKey) const;

 private:
  std::string Fill(std::string text, const std::string& host) const;

  const std::filesystem::path folder_;
  const quorvel::DateTime firstDay_;
};

}  // namespace backend
