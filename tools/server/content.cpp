#include "content.h"

#include <algorithm>
#include <cstdlib>
#include <sstream>

#include "engine/assets/bundle_file.h"
#include "engine/objects/json_tree.h"
#include "engine/store/files.h"

namespace backend {

static constexpr const char *catalogue = "/SongData", *eventTime = "MM/dd/yyyy hh:mm:sstt";

std::string Content::Fill(std::string text, const std::string& host) const {
  const std::string server = "{server}", day = "{day", url = "http://" + host;
  for (auto at = text.find(server); at != text.npos; at = text.find(server, at + url.size()))
    text.replace(at, server.size(), url);
  for (auto at = text.find(day); at != text.npos; at = text.find(day, at + 1)) {
    const auto end = std::min(text.find('}', at), text.size() - 1);
    const int days = std::atoi(text.c_str() + at + day.size());
    text.replace(at, end + 1 - at, (firstDay_ + std::chrono::days(days)).Text(eventTime));
  }
  return text;
}

std::optional<std::string> Content::Read(const std::string& path, const std::string& host) const {
  if (path == catalogue) {  // it travels as a bundle, as songs do
    const auto text = Read(path + ".json", host);
    if (!text) return {};
    return engine::BundleFile::Pack("SongData", {{"SongData.asset.json", *text}});
  }
  std::filesystem::path file = folder_;
  std::istringstream steps(path.substr(1));
  for (std::string step; std::getline(steps, step, '/'); file /= step)
    if (!engine::IsFileName(step)) return {};
  auto content = engine::ReadFile(file);
  return content && file.extension() == ".json" ? Fill(std::move(*content), host) : content;
}

std::optional<quorvel::DateTime> Content::EndOfEvent(const std::string& boardKey) const {
  const auto text = Read(std::string(catalogue) + ".json", "");
  if (!text) return {};
  const std::string id = boardKey.substr(boardKey.find('_') + 1);  // behind that of the game
  const auto tree = engine::ReadJsonTree(*text);
  for (auto& event : tree.root["eventDataMasters"].Items())
    if (event["eventId"].Text() == id) return quorvel::DateTime::Parse(event["endTime"].Text(), eventTime);
  return {};
}

}  // namespace backend
