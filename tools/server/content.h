// What the servers hand out: the files of a folder. A .json may speak of them:
//
//   {server}       their address
//   {day+3}        the third day after their first one
//   {minute+5}     five minutes after they have started this time
//   {start}        when that was: in the id of what nobody shall mix up with that of the last time
#pragma once
#include <filesystem>
#include <optional>
#include <string>

#include "core/date_time.h"

namespace backend {

class Content {
 public:
  Content(std::filesystem::path folder, quorvel::DateTime firstDay, quorvel::DateTime start)
      : folder_(std::move(folder)), firstDay_(firstDay), start_(start) {}

  // None for what is not there, or would lead out of the folder. The host is what the servers are called.
  std::optional<std::string> Read(const std::string& path, const std::string& host) const;
  // When the event of a board ends; none for all other boards.
  std::optional<quorvel::DateTime> EndOfEvent(const std::string& boardKey) const;

 private:
  std::string Fill(std::string text, const std::string& host) const;

  const std::filesystem::path folder_;
  const quorvel::DateTime firstDay_, start_;
};

}  // namespace backend
