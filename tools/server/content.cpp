/*
 * Serves the files below a folder by their paths and fills the marks in JSON files with the
 * server's address and with times. Read packs the catalogue as a bundle, calling itself for the
 * JSON text. EndOfEvent searches that same filled text, so it agrees with what games are told.
 */
#include "content.h"

#include <algorithm>
#include <cstdlib>
#include <functional>
#include <sstream>

#include "engine/assets/bundle_file.h"
#include "engine/objects/json_tree.h"
#include "engine/store/files.h"

namespace backend {

static constexpr const char *catalogue = "/SongData", *eventTime = "MM/dd/yyyy hh:mm:sstt";

// Every "{name+3}" becomes the value for 3; a "{name}" the one for 0.
static void Replace(std::string& text, const std::string& name,
                    const std::function<std::string(int)>& value) {
  const std::string mark = "{" + name;
  for (auto at = text.find(mark); at != text.npos; at = text.find(mark, at + 1)) {
    // Without a closing brace, everything to the end of the text is replaced. atoi starts behind
    // the name: "+3}" gives 3, "-1}" gives -1 and "}" gives 0.
    const auto end = std::min(text.find('}', at), text.size() - 1);
    text.replace(at, end + 1 - at, value(std::atoi(text.c_str() + at + mark.size())));
  }
}

std::string Content::Fill(std::string text, const std::string& host) const {
  Replace(text, "server", [&](int) { return "http://" + host; });
  Replace(text, "day", [&](int days) { return (firstDay_ + std::chrono::days(days)).Text(eventTime); });
  Replace(text, "minute",
          [&](int minutes) { return (start_ + std::chrono::minutes(minutes)).Text(eventTime); });
  Replace(text, "start", [&](int) { return start_.Text("yyyyMMdd-HHmmss"); });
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
  // Each step must be a plain file name, which keeps the path below the folder.
  for (std::string step; std::getline(steps, step, '/'); file /= step)
    if (!engine::IsFileName(step)) return {};
  auto content = engine::ReadFile(file);
  return content && file.extension() == ".json" ? Fill(std::move(*content), host) : content;
}

std::optional<quorvel::DateTime> Content::EndOfEvent(const std::string& boardKey) const {
  const auto text = Read(std::string(catalogue) + ".json", "");
  if (!text) return {};
  // "tilt_spring" gives "spring". Without a "_", npos + 1 is 0, so the whole key is the id.
  const std::string id = boardKey.substr(boardKey.find('_') + 1);  // behind that of the game
  const auto tree = engine::ReadJsonTree(*text);
  for (auto& event : tree.root["eventDataMasters"].Items())
    if (event["eventId"].Text() == id) return quorvel::DateTime::Parse(event["endTime"].Text(), eventTime);
  return {};
}

}  // namespace backend
