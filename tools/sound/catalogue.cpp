#include "catalogue.h"

#include <algorithm>
#include <cctype>
#include <map>
#include <nlohmann/json.hpp>
#include <set>
#include <stdexcept>

#include "chart.h"
#include "source_error.h"
#include "source_files.h"
#include "words.h"

namespace sound {

namespace {

using Json = nlohmann::ordered_json;

std::string Pretty(const Json& json) { return json.dump(1) + "\n"; }

// "Snuffer's Hollow" -> "snuffers-hollow"
std::string IdOf(const std::string& name) {
  std::string id;
  for (char c : name) {
    if (std::isalnum(static_cast<unsigned char>(c)))
      id += char(std::tolower(c));
    else if (c == ' ' && !id.empty())
      id += '-';
  }
  return id;
}

std::string Icon(const std::string& character) { return "@characters/" + character + "/icon.neutral"; }

std::string ChartAsset(const Score& score, Level level) { return "@Level/" + score.id + Suffix(level); }

}  // namespace

std::string CatalogueRecord(const Score& score) {
  Json song = {{"modId", IdOf(score.mod)},
               {"modName", score.mod},
               {"songName", score.title},
               {"singer", score.week},
               {"id", score.id},
               {"speedMultipleEasy", 0.9},
               {"speedMultiple", 1.0},
               {"speedMultipleHard", 1.1},
               {"speedMultipleHell", 1.25},
               {"hasVocal", true},
               {"weekId", IdOf(score.week)},
               {"myCharacterIcon", Icon(score.player)},
               {"opCharacterIcon", Icon(score.opponent)},
               {"isIncludeInBuild", true},
               {"unlock", score.open},
               {"createdDate", score.added},
               {"bpm", score.timeline.BpmAt(0)}};
  return Pretty(song);
}

// ---- events ----

namespace {

// Its stages a song has in a list of their own.
bool IsNewStage(const StageEvent& event) { return event.name == "Stage"; }

bool IsWordGame(const StageEvent& event) { return event.name == "Words"; }

// By which it acts on the song itself.
bool UsesTool(const StageEvent& event) {
  return std::ranges::any_of(event.calls, [](auto& call) { return call.on == "/Tool"; });
}

// The game finds what an event does by this text.
std::string TagOf(const StageEvent& event) {
  return event.name + "-" + event.values[0] + "-" + event.values[1];
}

// Who stands on the mark of a role at that moment.
std::string SingerAt(const Score& score, const std::string& role, double step) {
  const auto& [mark, first] = role == "bf"    ? std::pair("/Player/", score.player)
                              : role == "dad" ? std::pair("/Opponent/", score.opponent)
                                              : std::pair("/Companion/", score.companion);
  std::string singer = first;
  for (const StageEvent& event : score.events)
    if (event.name == "Change Character" && event.values[0] == role && event.step <= step)
      singer = event.values[1];
  return mark + singer;
}

// As templates write it: a number is none in quotes.
Json ValueOf(const std::string& text) try {
  const Json value = Json::parse(text, nullptr, false);
  return value.is_number() ? value : Json(Number(text));
} catch (const std::exception&) {
  return text;
}

Json Calls(const Score& score, const StageEvent& event) {
  Json calls = Json::array();
  for (auto& call : event.calls) {
    calls.push_back({{"on", call.on}, {"do", call.action}});
    if (!call.with.empty()) calls.back()["with"] = ValueOf(call.with);
  }
  if (event.name == "Echo")
    calls.push_back({{"on", SingerAt(score, event.values[0], event.step)},
                     {"do", "EchoFX.EchoFor"},
                     {"with", std::stod(event.values[1])}});
  if (IsWordGame(event))
    calls.push_back({{"on", "/Words"},
                     {"do", "AnimationTool.ShowTextGameController"},
                     {"with", std::stoi(event.values[0])}});
  return calls;
}

// The game's own name for what it does by itself (src/charts/note_events.h). Whatever calls the stage does
// the rest.
std::string TriggerOf(const StageEvent& event, const Json& calls) {
  if (!calls.empty()) return "None";
  std::string trigger = event.name;
  std::ranges::replace(trigger, ' ', '_');
  return trigger;
}

Json EventItem(const Score& score, const StageEvent& event) {
  constexpr int comesDueByTime = 2, anyNote = -2;
  const Json calls = Calls(score, event);
  Json item = {{"name", TagOf(event)},
               {"eventType", comesDueByTime},
               {"noteID", anyNote},
               {"noteTag", TagOf(event)},
               {"eventName", event.name},
               {"eventData1", event.values[0]},
               {"eventData2", event.values[1]},
               {"eventData3", event.values[2]},
               {"mappingEventData1", event.values[0]},
               {"mappingEventData2", event.values[1]},
               {"mappingEventData3", event.values[2]},
               {"mustHitSection", true},
               {"triggerType", TriggerOf(event, calls)}};
  if (!calls.empty()) item["onTrigger"] = calls;
  return item;
}

// One item for each kind of event, however often it happens.
Json EventItems(const Score& score) {
  Json items = Json::array();
  std::map<std::string, Json> known;
  for (const StageEvent& event : score.events) {
    if (IsNewStage(event)) continue;
    Json item = EventItem(score, event);
    auto [first, isNew] = known.emplace(TagOf(event), item);
    if (first->second != item)
      throw SourceError(
          score.file, event.line,
          "the events '" + TagOf(event) + "' do different things: give one another first or second value");
    if (!isNew) continue;
    item["name"] = score.file + ":" + std::to_string(event.line);
    items.push_back(std::move(item));
  }
  return items;
}

}  // namespace

std::string EventsText(const Score& score) {
  std::map<double, Json> byTime;
  for (const StageEvent& event : score.events) {
    if (IsNewStage(event)) continue;
    Json entry = Json::array({event.name, event.values[0], event.values[1]});
    if (!event.values[2].empty()) entry.push_back(event.values[2]);
    Json& list = byTime[score.timeline.Seconds(event.step) * 1000];
    if (list.is_null()) list = Json::array();
    list.push_back(entry);
  }
  Json events = Json::array();
  for (auto& [time, list] : byTime) events.push_back(Json::array({time, list}));
  Json song;
  song["song"]["events"] = events;
  return song.dump() + "\n";
}

// ---- the stage map ----

namespace {

// Who can stand on the opponent's or the companion's mark: the first from the start, the others when an event
// calls them.
std::vector<std::string> CastOf(const Score& score, const std::string& first, const std::string& role) {
  std::vector<std::string> cast = {first};
  for (const StageEvent& event : score.events)
    if (event.name == "Change Character" && event.values[0] == role &&
        std::find(cast.begin(), cast.end(), event.values[1]) == cast.end())
      cast.push_back(event.values[1]);
  return cast;
}

// A mark is a place on the scenery; characters stand on it.
Json Mark(const std::string& name, const std::vector<std::string>& cast) {
  Json characters = Json::array();
  for (const std::string& character : cast) {
    Json entry = {{"name", character}, {"extends", "characters/" + character}};
    if (character != cast.front()) entry["active"] = false;
    characters.push_back(entry);
  }
  return {{"name", name}, {"children", characters}};
}

Json Paths(const std::string& mark, const std::vector<std::string>& cast) {
  Json paths = Json::array();
  for (const std::string& character : cast) paths.push_back("/" + mark + "/" + character);
  return paths;
}

// Whoever is on the stage can speak, before the song or after it. The name of a text of its own may follow.
void AddDialogue(Json& map, const char* list, const std::string& name,
                 const std::vector<std::vector<std::string>>& casts, const std::string& text = "") {
  const std::string group = "Speakers";
  Json speakers = Json::array(), paths = Json::array();
  for (auto& cast : casts)
    for (auto& character : cast) {
      speakers.push_back({{"name", character}, {"extends", "dialogue/" + character}});
      paths.push_back("/" + name + "/" + group + "/" + character);
    }
  Json dialog = {{"type", "Dialog"}, {"listCustomPlayer", paths}};
  if (!text.empty()) dialog["dialogTextId"] = text;
  map["components"][0][list].push_back("/" + name);
  map["children"].push_back({{"name", name},
                             {"extends", "dialogue/box"},
                             {"components", {dialog}},
                             {"children", {{{"name", group}, {"children", speakers}}}}});
}

void AddEnding(Json& map, const std::string& ending) {
  map["components"][0]["listEndAnimation"].push_back("/Ending");
  map["children"].push_back(
      {{"name", "Ending"}, {"components", {{{"type", "InGameAnimationControl"}, {"ending", ending}}}}});
}

// From which second on which scenery is seen. Empty: one for the whole song.
Json Sceneries(const Score& score) {
  Json list = Json::array();
  auto add = [&](double time, const std::string& stage) {
    list.push_back({{"time", time}, {"mapId", "scenery/" + stage}});
  };
  for (const StageEvent& event : score.events) {
    if (!IsNewStage(event)) continue;
    if (list.empty()) add(0, score.stage);
    add(score.timeline.Seconds(event.step), event.values[0]);
  }
  return list;
}

// So many notes are hit there that one of health for each miss would never be felt.
constexpr int hellDamage = 3;

}  // namespace

std::string StageMap(const Score& score) {
  auto players = CastOf(score, score.player, "bf");
  auto opponents = CastOf(score, score.opponent, "dad");
  auto companions = CastOf(score, score.companion, "gf");

  Json charts = Json::array();
  for (Level level : {Level::Easy, Level::Normal, Level::Hard}) charts.push_back(ChartAsset(score, level));
  if (score.HasHell()) charts.push_back(ChartAsset(score, Level::Hell));

  Json map = {{"type", "MapData"},
              {"myPlayer", "/Player/" + score.player},
              {"opPlayer", "/Opponent/" + score.opponent},
              {"girlFriendPlayer", "/Companion/" + score.companion},
              {"myPlayers", Paths("Player", players)},
              {"opPlayers", Paths("Opponent", opponents)},
              {"girlFriendPlayers", Paths("Companion", companions)},
              {"musicInst", "@Level/" + score.id + "_Inst"},
              {"musicVoice", "@Level/" + score.id + "_Voices"},
              {"noteDatas", charts},
              {"voiceData", ChartAsset(score, Level::Voice)},
              {"mapDataConfig", {{"damageReceivedWhenMissNoteHell", hellDamage}}},
              {"bpm", score.timeline.BpmAt(0)},
              {"lastChorus", score.timeline.Seconds(score.lastChorus)}};
  Json components = Json::array({map});
  if (!score.events.empty())
    components.push_back({{"type", "DataEventHandler"},
                          {"eventJsonV2", "@Level/" + score.id + "-events"},
                          {"listNoteEvents", EventItems(score)}});
  const Json sceneries = Sceneries(score);
  const int atOnce = 2;  // the present one and the next
  if (!sceneries.empty())
    components.push_back({{"type", "AllModLoader"}, {"mapPoolSize", atOnce}, {"listMapId", sceneries}});
  Json stage = {{"extends", "stages/" + (sceneries.empty() ? score.stage : "marks")},
                {"name", score.id},
                {"components", components},
                {"children", Json::array({Mark("Companion", companions), Mark("Opponent", opponents),
                                          Mark("Player", players)})}};
  const std::vector<std::vector<std::string>> casts = {players, opponents, companions};
  const std::string music = "Audio/" + score.stage;  // of the place, under the words
  if (std::filesystem::exists(SourceFile(music + ".song"))) {
    if (score.talk) stage["components"][0]["backgroundMusicStart"] = "@" + music;
    if (score.farewell) stage["components"][0]["backgroundMusicEnd"] = "@" + music;
  }
  if (score.talk) AddDialogue(stage, "listStartAnimation", "Dialogue", casts);
  if (score.farewell)
    AddDialogue(stage, "listEndAnimation", "Farewell", casts, score.id + "-farewellDialogue");
  if (!score.ending.empty()) AddEnding(stage, score.ending);
  if (std::ranges::any_of(score.events, UsesTool))
    stage["children"].push_back({{"name", "Tool"}, {"components", {{{"type", "AnimationTool"}}}}});
  if (std::ranges::any_of(score.events, IsWordGame))
    stage["children"].push_back({{"name", "Words"}, {"extends", "stages/words"}});
  return Pretty(stage);
}

// ---- the song list ----

namespace {

// The game shows a week for each run of songs that name it.
void CheckWeeks(const Json& songs) {
  std::set<std::string> weeks;
  std::string last;
  for (const Json& song : songs) {
    const std::string week = song["weekId"];
    if (week != last && !weeks.insert(week).second)
      throw std::runtime_error("songs/*-" + song["id"].get<std::string>() +
                               ".song stands apart from its week '" + week +
                               "': give it a number next to the others");
    last = week;
  }
}

}  // namespace

std::string Catalogue(const std::vector<std::string>& records) {
  Json songs = Json::array(), mods = Json::array();
  std::set<std::string> ids;
  for (const std::string& record : records) {
    Json song = Json::parse(record);
    if (!ids.insert(song["id"]).second)
      throw std::runtime_error("two songs are called " + song["id"].get<std::string>());
    auto mod =
        std::find_if(mods.begin(), mods.end(), [&](const Json& m) { return m["modId"] == song["modId"]; });
    if (mod == mods.end()) {
      mods.push_back({{"modId", song["modId"]}, {"modName", song["modName"]}, {"listWeekId", Json::array()}});
      mod = mods.end() - 1;
    }
    Json& weeks = (*mod)["listWeekId"];
    if (std::find(weeks.begin(), weeks.end(), song["weekId"]) == weeks.end()) weeks.push_back(song["weekId"]);
    songs.push_back(std::move(song));
  }
  CheckWeeks(songs);
  return Pretty(
      {{"listSong", songs}, {"modInfos", mods}, {"numSongBuild", songs.size()}, {"songDataVersion", "4.0"}});
}

}  // namespace sound
